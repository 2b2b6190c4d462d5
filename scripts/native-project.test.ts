import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { makeNativeProject, pluginManifest, pushScript } from './native-project'

// Below the packages, where its plugins are found.
const folder = mkdtempSync('node_modules/.phone-')
afterAll(() => rmSync(folder, { recursive: true }))
const read = (path: string) => readFileSync(join(folder, path), 'utf8')
const project = { folder, www: join(folder, 'www'), version: '3.2.1', schemes: ['other'] }

beforeAll(() => {
  mkdirSync(project.www)
  writeFileSync(join(project.www, 'index.html'), '<!doctype html><head><title>Norvane</title></head>')
  // Renewing a project changes nothing twice, and gives it its new id.
  for (const platform of ['android', 'ios'] as const) {
    for (const appId of ['app.first', 'app.test']) makeNativeProject({ ...project, platform, appId })
  }
}, 120_000)

const readActivity = () => read('android/app/src/main/java/app/first/MainActivity.java')

test('a project that another Capacitor has made is not renewed into one that can’t be compiled', () => {
  const old = join(folder, 'old')
  mkdirSync(old)
  writeFileSync(join(old, 'package.json'), '{"dependencies":{"@capacitor/core":"7.x"}}')
  expect(() => makeNativeProject({ ...project, folder: old, platform: 'android', appId: 'app.test' })).toThrow('delete')
})

const namesIn = (manifest: string) =>
  [...manifest.matchAll(/<uses-permission\s+android:name="([\w.]+)"([^>]*)>/g)]
    .map(([, name, rest]) => ({ name: name!.split('.').at(-1)!, isRemoved: rest!.includes('tools:node="remove"') }))

test('the Android app asks for what it has a reason for, whatever its plugins want', () => {
  const manifest = read('android/app/src/main/AndroidManifest.xml')
  const own = namesIn(manifest)
  const removed = own.filter(({ isRemoved }) => isRemoved).map(({ name }) => name)
  const plugins = (JSON.parse(read('android/app/src/main/assets/capacitor.plugins.json')) as { pkg: string }[])
    .map(({ pkg }) => `node_modules/${pkg}/android/src/main/AndroidManifest.xml`)
  const foreign = [
    read('android/capacitor-cordova-android-plugins/src/main/AndroidManifest.xml'),
    ...plugins.map(path => readFileSync(path, 'utf8')),
  ].flatMap(namesIn)
  const asked = [...own, ...foreign].map(({ name }) => name).filter(name => !removed.includes(name))
  expect([...new Set(asked)].sort()).toEqual([
    'ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION', 'ACCESS_NETWORK_STATE', 'BLUETOOTH', 'BLUETOOTH_ADMIN',
    'BLUETOOTH_CONNECT', 'BLUETOOTH_SCAN', 'CAMERA', 'INTERNET', 'MODIFY_AUDIO_SETTINGS', 'NFC', 'POST_NOTIFICATIONS',
    'READ_EXTERNAL_STORAGE', 'RECORD_AUDIO', 'VIBRATE', 'WRITE_EXTERNAL_STORAGE',
  ])
  expect(manifest.match(/EXTERNAL_STORAGE" android:maxSdkVersion="29"/g)).toHaveLength(2)
  expect(own).toHaveLength(new Set(own.map(({ name }) => name)).size)
  for (const line of [
    'android:allowBackup="false"', 'android:dataExtractionRules="@xml/no_backup"',
    'android:requestLegacyExternalStorage="true"', 'android:windowSoftInputMode="adjustResize"',
  ]) expect(manifest).toContain(line)
  // Moved to another phone, the locked key could never be opened again.
  expect(read('android/app/src/main/res/xml/no_backup.xml').match(/"sharedpref"/g)).toHaveLength(2)
  expect(plugins.join()).not.toContain('ibeacon')
  expect(read('android/app/build.gradle')).toMatch(/versionCode 30201\s+versionName "3.2.1"/)
  expect(read('android/app/build.gradle')).toContain('applicationId "app.test"')
})

test('no other app can speak for the push service, and no message runs as script', () => {
  const manifest = (exported: boolean, key: string) =>
    `<activity android:exported="${exported}"/><meta-data android:name="JPUSH_APPKEY" android:value="${key}"/>`
  expect(pluginManifest(manifest(true, 'undefined'), 'a"b')).toBe(manifest(false, 'a&quot;b'))
  const call = (name: string) => `instance.webView.loadUrl("javascript:" + ${name});\n`
  const source = call('js').repeat(4) + call('jsEvent')
  const safe = (name: string) => call(`${name}.replace("%", "%25")`)
  expect(pushScript(source)).toBe(safe('js').repeat(4) + safe('jsEvent'))
  for (const other of [source + call('js'), source.replace('jsEvent', 'event')]) {
    expect(() => pushScript(other)).toThrow()
  }
})

test('on Android the page stands between clock and keyboard, which nothing else makes room for', () => {
  const activity = readActivity()
  expect(activity).toMatch(/SDK_INT >= 35\) \{[^}]+content\)\.setOnApplyWindowInsetsListener/)
  expect(activity).toContain('Type.systemBars() | WindowInsets.Type.displayCutout() | WindowInsets.Type.ime()')
  expect(activity).toContain('setInsets(bars, Insets.NONE)')
  expect(JSON.parse(read('android/app/src/main/assets/capacitor.config.json')))
    .toMatchObject({ plugins: { SystemBars: { style: 'LIGHT', insetsHandling: 'disable' } } })
})

test('neither a saved document nor a foreign page stands in the place of the Android app', () => {
  const activity = readActivity()
  expect(activity).toContain('bridge.setWebViewClient(new AppOnly(bridge))')
  expect(activity).toContain('request.isForMainFrame() && !"localhost".equals(address.getHost())')
  expect(activity).toContain('(isBlob && request.isForMainFrame()) || super.shouldOverrideUrlLoading')
  const shell = 'node_modules/@capacitor/android/capacitor/src/main/java/com/getcapacitor'
  const served = [...readFileSync(`${shell}/Bridge.java`, 'utf8').matchAll(/CAPACITOR_(?:FILE|CONTENT)_START = ("[^"]+")/g)].map(([, path]) => path!)
  expect(served).toHaveLength(2)
  for (const path of served) expect(activity).toContain(`path.startsWith(${path})`)
})

test('the phone’s log never has the address that holds the token', () => {
  expect(read('android/capacitor.settings.gradle')).toContain(
    "project(':capgo-inappbrowser').projectDir = new File('./sign-in-window')"
  )
  const plugin = read('android/sign-in-window/src/main/java/ee/forgr/capacitor_inappbrowser/WebViewDialog.java')
  const [opening] = /boolean shouldOverrideUrlLoading\(WebView view, WebResource[^]+?\/\/ Handle/.exec(plugin) ?? []
  expect(opening).not.toMatch(/Log\.\w\(.*\burl\b/)
  expect(plugin).not.toContain('super.onConsoleMessage')
})

test('no page in a frame reaches what the phone’s shell can do', () => {
  const plugins = 'node_modules/@capacitor/android/capacitor/src/main/java/com/getcapacitor/plugin'
  const openToFrames = readdirSync(plugins, { recursive: true, encoding: 'utf8' })
    .filter(name => name.endsWith('.java')).sort()
    .flatMap(name => [...readFileSync(join(plugins, name), 'utf8').matchAll(/addJavascriptInterface\(this, "(\w+)"/g)])
    .map(([, name]) => name)
  // The second tells no more than whether it is in use.
  expect(openToFrames).toEqual(['CapacitorCookiesAndroidInterface', 'CapacitorHttpAndroidInterface'])
  expect(readActivity()).toContain(`removeJavascriptInterface("${openToFrames[0]}")`)

  const start = read('ios/App/App/SceneDelegate.swift')
  for (const line of [
    'rootViewController = AppViewController()', 'removeScriptMessageHandler(forName: "bridge")',
    'calls.add(MainFrameOnly(handler), name: "bridge")', 'guard message.frameInfo.isMainFrame else { return }',
    'webView?.uiDelegate = dialogs', 'completionHandler(nil)',
  ]) expect(start.split(line), line).toHaveLength(2)
  // What answers a prompt in the shell's place has to bear the same name and types: else nobody calls it.
  const shell = readFileSync('node_modules/@capacitor/ios/Capacitor/Capacitor/WebViewDelegationHandler.swift', 'utf8')
  const [own, theirs] = [start, shell].map(text =>
    /runJavaScriptTextInputPanelWithPrompt prompt[^{]+/.exec(text)?.[0].replace(/\s+/g, ' ').replace(' ) ', ') '))
  expect(own).toBe(theirs)
  // A storyboard would bring the shell's own, unguarded page.
  expect(read('ios/App/App/Info.plist').match(/\w+StoryboardFile/g)).toBeNull()
})

test('an iPhone reads a reason for each right, in its user’s language', () => {
  const texts = read('ios/App/App/Info.plist')
  const reasons = [...texts.matchAll(/<key>(NS\w+UsageDescription)<\/key>\s*<string>([^<]+)</g)]
  expect(reasons.map(([, key]) => key)).toEqual([
    'NSBluetoothAlwaysUsageDescription', 'NSCameraUsageDescription', 'NSLocationAlwaysAndWhenInUseUsageDescription',
    'NSLocationWhenInUseUsageDescription', 'NSMicrophoneUsageDescription', 'NSPhotoLibraryAddUsageDescription',
    'NSPhotoLibraryUsageDescription', 'NSSpeechRecognitionUsageDescription',
  ])
  expect(texts).toContain('<string>other</string>')
  expect(texts).toMatch(/<key>CFBundleDevelopmentRegion<\/key>\s*<string>zh_CN</)
  expect(read('ios/App/App.xcodeproj/project.pbxproj').match(/PrivacyInfo\.xcprivacy in Resources/g)).toHaveLength(2)
  expect(read('ios/App/App.xcodeproj/project.pbxproj').match(/PRODUCT_BUNDLE_IDENTIFIER = app\.test;/g)).toHaveLength(2)
  // Parts of a plugin that would need reasons of their own stay out.
  const sources = join(folder, 'ios/capacitor-cordova-ios-plugins/sources')
  const files = readdirSync(sources, { recursive: true }).join()
  expect(files).toContain('Diagnostic_Location')
  expect(files).not.toMatch(/Diagnostic_(Contacts|Calendar|Motion|Reminders)/)
  // Bluetooth is asked for where it is needed, not as the app starts.
  const beacons = read('ios/capacitor-cordova-ios-plugins/sources/CordovaPluginIbeacon/CDVLocationManager.m')
  expect(beacons.match(/initPeripheralManager/g)).toHaveLength(1)
  expect(read('ios/App/Podfile')).toMatch(/'CapacitorCommunitySpeechRecognition'[^]*'CapacitorGeolocation'/)
})

test('the app has its own first screen, a clock that can be read, and pictures with old addresses', () => {
  const white = readFileSync('scripts/phone/splash.png')
  for (const [pages, pictures, count] of [
    ['android/app/src/main/assets/public', 'android/app/src/main/res', 11],
    ['ios/App/App/public', 'ios/App/App/Assets.xcassets', 3],
  ] as const) {
    expect(read(`${pages}/index.html`).match(/<head><meta [^>]*"upgrade-insecure-requests">/g)).toHaveLength(1)
    const splashes = readdirSync(join(folder, pictures), { recursive: true, encoding: 'utf8' })
      .filter(name => /splash[^/]*png$/.test(name))
    expect(splashes).toHaveLength(count)
    for (const name of splashes) expect(readFileSync(join(folder, pictures, name))).toEqual(white)
  }
  expect(read('ios/App/App/Info.plist')).toMatch(/<key>UIUserInterfaceStyle<\/key>\s*<string>Light</)
  const styles = read('android/app/src/main/res/values/styles.xml')
  for (const line of [
    '"AppTheme.NoActionBar" parent="Theme.AppCompat.Light.NoActionBar"',
    '"android:windowBackground">@android:color/white<', '"android:statusBarColor">@android:color/white<',
    '"windowSplashScreenBackground">@android:color/white<',
  ]) expect(styles).toContain(line)
})
