import { execFileSync } from 'node:child_process'
import {
  copyFileSync, cpSync, existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync,
} from 'node:fs'
import { createRequire } from 'node:module'
import { dirname, join, relative, resolve } from 'node:path'
import {
  androidPermissionReasons, iosPermissionReasons,
} from '../src/catalogue/permission-texts.ts'

export type Platform = 'android' | 'ios'

export interface NativeProject {
  platform: Platform
  /** Where the project lies; made, or renewed. */
  folder: string
  /** The built app. */
  www: string
  version: string
  /** As the stores know the app. */
  appId: string
  /** Of the push service; without one the app goes without. */
  pushKey?: string
  /** Of the other apps that an iPhone may be asked for. */
  schemes?: string[]
}

const common = [
  '@aparajita/capacitor-secure-storage', '@capacitor-community/bluetooth-le', '@capacitor-community/file-opener',
  '@capacitor-community/speech-recognition', '@capacitor/app', '@capacitor/app-launcher', '@capacitor/device',
  '@capacitor/filesystem', '@capacitor/screen-orientation', '@capawesome/capacitor-badge', '@capgo/inappbrowser',
  'cordova.plugins.diagnostic',
]
const pushPlugins = ['jpush-phonegap-plugin', 'cordova-plugin-jcore']
const pluginsOf = ({ platform, pushKey }: NativeProject) => [
  ...common,
  // Later versions of geolocation put their question once, and wait for ever where it was never shown.
  ...(platform === 'ios' ? ['@capacitor/geolocation', 'cordova-plugin-ibeacon'] : [
    '@capgo/capacitor-nfc', '@capawesome-team/capacitor-android-battery-optimization', ...(pushKey ? pushPlugins : []),
  ]),
]

const change = (file: string, edit: (text: string) => string) => writeFileSync(file, edit(readFileSync(file, 'utf8')))
/** Edits a file as the project's maker left it: a renewed project is then what a new one would be. */
function shape(folder: string, name: string, edit: (text: string) => string) {
  const [file, first] = [join(folder, name), join(folder, 'first', name)]
  if (!existsSync(first)) {
    mkdirSync(dirname(first), { recursive: true })
    copyFileSync(file, first)
  }
  writeFileSync(file, edit(readFileSync(first, 'utf8')))
}
/** A template that has changed must not lose a line in silence. */
function replaced(text: string, from: string | RegExp, to: string) {
  if (typeof from === 'string' ? !text.includes(from) : !from.test(text)) throw new Error(`Not in the template: ${from}`)
  return text.replace(from, () => to)
}
/** In a list of pairs: what has to be there, and what takes its place. */
const edited = (text: string, edits: (readonly [string | RegExp, string])[]) =>
  edits.reduce((result, [from, to]) => replaced(result, from, to), text)
const escaped = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/"/g, '&quot;')

/** A number that rises with every version, as the stores want it. */
export const versionCode = (version: string) =>
  version.split('.').reduce((code, part) => code * 100 + Number(part), 0)

/** Some plugins bring parts that the app has no use for, and which would need reasons in the stores. */
function chooseParts(parts: string[]) {
  const folder = dirname(createRequire(resolve('package.json')).resolve('cordova.plugins.diagnostic/package.json'))
  const wishes = join(folder, '../../config.xml')
  writeFileSync(wishes, `<widget><preference name="cordova.plugins.diagnostic.modules" value="${parts.join(' ')}"/></widget>`)
  try {
    execFileSync(process.execPath, ['scripts/apply-modules.js'], { cwd: folder })
  } finally {
    rmSync(wishes)
  }
}

// ---- Android ---------------------------------------------------------------------------------------

/** What the app itself asks for, beside what its plugins need. */
const wanted = [
  'INTERNET', 'ACCESS_NETWORK_STATE', 'CAMERA', 'RECORD_AUDIO', 'MODIFY_AUDIO_SETTINGS', 'ACCESS_FINE_LOCATION',
  'ACCESS_COARSE_LOCATION', 'POST_NOTIFICATIONS', 'NFC', 'VIBRATE', 'BLUETOOTH', 'BLUETOOTH_ADMIN', 'BLUETOOTH_SCAN',
  'BLUETOOTH_CONNECT',
]
/** What plugins ask for without a reason that the app could give. */
const unwanted = [
  'ACCESS_BACKGROUND_LOCATION', 'ACCESS_LOCATION_EXTRA_COMMANDS', 'CHANGE_NETWORK_STATE', 'CHANGE_WIFI_STATE',
  'GET_TASKS', 'MOUNT_UNMOUNT_FILESYSTEMS', 'QUERY_ALL_PACKAGES', 'READ_PHONE_STATE', 'REQUEST_INSTALL_PACKAGES',
  'SYSTEM_ALERT_WINDOW',
]
/** What the user saves lies among his documents; up to this level of Android that takes a right. */
const lastWithStorageRight = 29

/** Android's own form of the app's icon, sharp in every size. */
const iconParts = {
  'drawable/ic_launcher_background.xml': `<?xml version="1.0" encoding="utf-8"?>
<shape xmlns:android="http://schemas.android.com/apk/res/android">
    <gradient android:angle="315" android:startColor="#5b97ff" android:endColor="#2160e6" />
</shape>
`,
  'drawable-v24/ic_launcher_foreground.xml': `<?xml version="1.0" encoding="utf-8"?>
<vector xmlns:android="http://schemas.android.com/apk/res/android"
    android:width="108dp" android:height="108dp" android:viewportWidth="108" android:viewportHeight="108">
    <group android:scaleX="0.72" android:scaleY="0.72" android:translateX="19.4" android:translateY="19.4">
        <path android:pathData="M30,69V29l36,40V47" android:strokeColor="#ffffff" android:strokeWidth="11.5"
            android:strokeLineCap="round" android:strokeLineJoin="round" />
        <path android:pathData="M58.5,28a7.5,7.5 0,1 1,15 0a7.5,7.5 0,1 1,-15 0" android:fillColor="#ffab45" />
    </group>
</vector>
`,
  'mipmap-anydpi-v26/ic_launcher.xml': `<?xml version="1.0" encoding="utf-8"?>
<adaptive-icon xmlns:android="http://schemas.android.com/apk/res/android">
    <background android:drawable="@drawable/ic_launcher_background" />
    <foreground android:drawable="@drawable/ic_launcher_foreground" />
</adaptive-icon>
`,
}
const adaptive = iconParts['mipmap-anydpi-v26/ic_launcher.xml']
const densities = ['mdpi', 'hdpi', 'xhdpi', 'xxhdpi', 'xxxhdpi']

export function androidManifest(text: string) {
  const permissions = [
    ...wanted.filter(name => name !== 'INTERNET').map(name => `<uses-permission android:name="android.permission.${name}" />`),
    ...unwanted.map(name => `<uses-permission android:name="android.permission.${name}" tools:node="remove" />`),
    ...['READ_EXTERNAL_STORAGE', 'WRITE_EXTERNAL_STORAGE'].map(name =>
      `<uses-permission android:name="android.permission.${name}" android:maxSdkVersion="${lastWithStorageRight}" />`),
    // Phones without these parts may install the app, too.
    ...['camera', 'nfc', 'bluetooth_le', 'location.gps', 'microphone'].map(name =>
      `<uses-feature android:name="android.hardware.${name}" android:required="false" />`),
  ]
  const queries = [
    ['MAIN', '<category android:name="android.intent.category.LAUNCHER" />'],
    ['VIEW', '<data android:scheme="https" />'],
    ['DIAL', ''],
  ].map(([action, detail]) => `<intent><action android:name="android.intent.action.${action}" />${detail}</intent>`)
  return edited(text, [
    ['xmlns:android="http://schemas.android.com/apk/res/android"',
      'xmlns:android="http://schemas.android.com/apk/res/android" xmlns:tools="http://schemas.android.com/tools"'],
    // A copy of the phone must not carry the token away.
    ['android:allowBackup="true"', [
      'android:allowBackup="false"', 'android:dataExtractionRules="@xml/no_backup"',
      'android:requestLegacyExternalStorage="true"',
    ].join('\n        ')],
    ['<activity', ['<activity', 'android:screenOrientation="portrait"', 'android:windowSoftInputMode="adjustResize"']
      .join('\n            ')],
    ['</manifest>', `    ${[...permissions, '<queries>', ...queries, '</queries>'].join('\n    ')}\n</manifest>`],
  ])
}

const androidStyles = (text: string) => edited(text, [
  ['<resources>', '<resources xmlns:tools="http://schemas.android.com/tools">'],
  // The app is light in the phone's dark mode, too, with a clock that can be read.
  ['parent="Theme.AppCompat.DayNight.NoActionBar">', [
    'parent="Theme.AppCompat.Light.NoActionBar">',
    '<item name="android:windowBackground">@android:color/white</item>',
    '<item name="android:statusBarColor">@android:color/white</item>',
    '<item name="android:forceDarkAllowed" tools:targetApi="29">false</item>',
  ].join('\n        ')],
  ['parent="Theme.SplashScreen">', [
    'parent="Theme.SplashScreen">', '<item name="windowSplashScreenBackground">@android:color/white</item>',
  ].join('\n        ')],
])

/**
 * The push service's entries come without its key, and with parts that other apps may call: one takes a message as
 * if the server had sent it. The app's own notifications open them all the same.
 */
export const pluginManifest = (text: string, pushKey: string) =>
  replaced(
    text, /android:name="JPUSH_APPKEY" android:value="[^"]*/,
    `android:name="JPUSH_APPKEY" android:value="${escaped(pushKey)}`,
  ).replaceAll('android:exported="true"', 'android:exported="false"')

/**
 * It hands messages over as script in an address. That is decoded before it runs: a "%22" in a merchant's name would
 * end the text, and what follows would act as the app.
 */
export function pushScript(text: string) {
  const [all, known] = [/"javascript:"/g, /("javascript:" \+ js(?:Event)?)\)/g].map(call => text.match(call)?.length)
  if (all !== 5 || known !== 5) throw new Error('The push service hands its messages over in another way')
  return text.replace(/("javascript:" \+ js(?:Event)?)\)/g, '$1.replace("%", "%25"))')
}

/**
 * The shell would serve every file that it can read as a part of the app: a document that the user has saved could
 * act in his name. And the app would lie behind clock and keyboard.
 */
const mainActivity = (text: string) => edited(text, [
  ['import com.getcapacitor.BridgeActivity;', `import android.graphics.Color;
import android.graphics.Insets;
import android.net.Uri;
import android.os.Build;
import android.os.Bundle;
import android.view.WindowInsets;
import android.webkit.WebResourceRequest;
import android.webkit.WebResourceResponse;
import android.webkit.WebView;
import com.getcapacitor.Bridge;
import com.getcapacitor.BridgeActivity;
import com.getcapacitor.BridgeWebViewClient;
import java.io.ByteArrayInputStream;
import java.util.HashMap;`],
  ['extends BridgeActivity {}', `extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        super.onCreate(savedInstanceState);
        if (bridge != null) {
            bridge.setWebViewClient(new AppOnly(bridge));
            // Any page in a frame could plant its own session at the identity provider.
            bridge.getWebView().removeJavascriptInterface("CapacitorCookiesAndroidInterface");
        }
        if (Build.VERSION.SDK_INT >= 35) {
            // Windows no longer stay beside them. The page isn't told of them: it would leave room as well.
            int bars = WindowInsets.Type.systemBars() | WindowInsets.Type.displayCutout() | WindowInsets.Type.ime();
            findViewById(android.R.id.content).setOnApplyWindowInsetsListener((content, insets) -> {
                Insets room = insets.getInsets(bars);
                content.setPadding(room.left, room.top, room.right, room.bottom);
                return new WindowInsets.Builder(insets).setInsets(bars, Insets.NONE).setDisplayCutout(null).build();
            });
        } else if (Build.VERSION.SDK_INT >= 26) {
            getWindow().setNavigationBarColor(Color.WHITE);
        }
    }

    /**
     * Neither the phone's files nor other pages stand in the app's place. When a page in a frame opens a new window,
     * that is the app's own: the shell hands links to the phone's browser, but knows neither forms nor blobs.
     */
    private static class AppOnly extends BridgeWebViewClient {

        AppOnly(Bridge bridge) {
            super(bridge);
        }

        @Override
        public WebResourceResponse shouldInterceptRequest(WebView view, WebResourceRequest request) {
            Uri address = request.getUrl();
            String path = address.getPath();
            if (path != null && (path.startsWith("/_capacitor_file_") || path.startsWith("/_capacitor_content_"))) {
                return refusal(404, "Not Found");
            }
            // Without content the app stays as it is.
            if (request.isForMainFrame() && !"localhost".equals(address.getHost())) {
                return refusal(204, "No Content");
            }
            return super.shouldInterceptRequest(view, request);
        }

        @Override
        public boolean shouldOverrideUrlLoading(WebView view, WebResourceRequest request) {
            boolean isBlob = "blob".equals(request.getUrl().getScheme());
            return (isBlob && request.isForMainFrame()) || super.shouldOverrideUrlLoading(view, request);
        }

        private static WebResourceResponse refusal(int status, String reason) {
            return new WebResourceResponse(
                "text/plain", "utf-8", status, reason, new HashMap<>(), new ByteArrayInputStream(new byte[0])
            );
        }
    }
}`],
])

/**
 * The sign-in window's plugin writes each address to the phone's log, in releases, too, and so does the web view
 * when a page writes to its console. The last address holds the token.
 */
const signInWindow = (text: string) => edited(text, [
  ['Log.d("InAppBrowser", "shouldOverrideUrlLoading: " + url);', ''],
  ['return super.onConsoleMessage(consoleMessage);', 'return true;'],
])

/** Each has to be named: none of them holds the others. */
const noData = ['root', 'file', 'database', 'sharedpref', 'external'].map(name => `<exclude domain="${name}" />`).join('')

function finishAndroid({ folder, version, appId, pushKey }: NativeProject) {
  const resources = join(folder, 'android/app/src/main/res')
  shape(folder, 'android/app/src/main/AndroidManifest.xml', androidManifest)
  const sources = 'android/app/src/main/java'
  const activity = readdirSync(join(folder, sources), { recursive: true, encoding: 'utf8' })
    .find(name => name.endsWith('MainActivity.java'))
  shape(folder, join(sources, activity!), mainActivity)
  shape(folder, 'android/app/src/main/res/values/styles.xml', androidStyles)
  writeFileSync(join(resources, 'xml/no_backup.xml'), `<?xml version="1.0" encoding="utf-8"?>
<data-extraction-rules>
    <cloud-backup>${noData}</cloud-backup>
    <device-transfer>${noData}</device-transfer>
</data-extraction-rules>
`)
  change(join(folder, 'android/app/build.gradle'), text => edited(text, [
    [/applicationId ".*?"/, `applicationId "${appId}"`],
    [/versionCode \d+/, `versionCode ${versionCode(version)}`],
    [/versionName ".*?"/, `versionName "${version}"`],
  ]))
  for (const [file, text] of Object.entries(iconParts)) writeFileSync(join(resources, file), text)
  writeFileSync(join(resources, 'mipmap-anydpi-v26/ic_launcher_round.xml'), adaptive)
  for (const density of densities) {
    rmSync(join(resources, `mipmap-${density}/ic_launcher_foreground.png`), { force: true })
    for (const name of ['ic_launcher', 'ic_launcher_round']) {
      const file = join(resources, `mipmap-${density}/${name}.png`)
      if (density === 'xxxhdpi') copyFileSync('public/static/common/img/icon-512.png', file)
      else rmSync(file, { force: true })
    }
  }
  const signIn = join(folder, 'android/sign-in-window')
  rmSync(signIn, { recursive: true, force: true })
  cpSync('node_modules/@capgo/inappbrowser/android', signIn, { recursive: true })
  change(join(signIn, 'src/main/java/ee/forgr/capacitor_inappbrowser/WebViewDialog.java'), signInWindow)
  change(join(folder, 'android/capacitor.settings.gradle'), text =>
    replaced(text, /'[^']+\/@capgo\/inappbrowser\/android'/, "'./sign-in-window'"))
  if (pushKey) {
    const plugin = join(folder, 'android/capacitor-cordova-android-plugins/src/main')
    change(join(plugin, 'AndroidManifest.xml'), text => pluginManifest(text, pushKey))
    change(join(plugin, 'java/cn/jiguang/cordova/push/JPushPlugin.java'), pushScript)
  }
}

// ---- iPhones ---------------------------------------------------------------------------------------

const purposes = {
  NSBluetoothAlwaysUsageDescription: androidPermissionReasons.BLUETOOTH!,
  NSCameraUsageDescription: iosPermissionReasons.camera!,
  NSLocationAlwaysAndWhenInUseUsageDescription: iosPermissionReasons.location!,
  NSLocationWhenInUseUsageDescription: iosPermissionReasons.location!,
  NSMicrophoneUsageDescription: iosPermissionReasons.record!,
  NSPhotoLibraryAddUsageDescription: iosPermissionReasons.photoLibrary!,
  NSPhotoLibraryUsageDescription: iosPermissionReasons.photoLibrary!,
  NSSpeechRecognitionUsageDescription: iosPermissionReasons.record!,
}

export function infoPlist(text: string, schemes: string[]) {
  const entries = [
    ...Object.entries(purposes).map(([key, reason]) => `<key>${key}</key>\n\t<string>${escaped(reason)}</string>`),
    // As the app: else the clock would be white on white in dark mode.
    '<key>UIUserInterfaceStyle</key>\n\t<string>Light</string>',
    // What the user has saved, he finds among his files.
    '<key>UIFileSharingEnabled</key>\n\t<true/>', '<key>LSSupportsOpeningDocumentsInPlace</key>\n\t<true/>',
    `<key>LSApplicationQueriesSchemes</key>\n\t<array>${schemes.map(one => `<string>${escaped(one)}</string>`).join('')}</array>`,
  ]
  return edited(text, [
    // The system's own sheets speak it, too.
    [/(?<=<key>CFBundleDevelopmentRegion<\/key>\s*<string>)en/, 'zh_CN'],
    // From a storyboard the system would make a second, unguarded window beside that of `SceneDelegate`.
    [/\s*<key>UISceneStoryboardFile<\/key>\s*<string>Main<\/string>/, ''],
    [/\s*<key>UIMainStoryboardFile<\/key>\s*<string>Main<\/string>/, ''],
    [/<\/dict>\s*<\/plist>/, `\t${entries.join('\n\t')}\n</dict>\n</plist>`],
  ])
}

/** The store wants to know why plugins read the times of files and the app's own settings. */
const apiReasons = { FileTimestamp: 'C617.1', UserDefaults: 'CA92.1' }
const privacyManifest = `<?xml version="1.0" encoding="UTF-8"?>
<!DOCTYPE plist PUBLIC "-//Apple//DTD PLIST 1.0//EN" "http://www.apple.com/DTDs/PropertyList-1.0.dtd">
<plist version="1.0">
<dict>
	<key>NSPrivacyAccessedAPITypes</key>
	<array>${Object.entries(apiReasons).map(([name, reason]) => `
		<dict>
			<key>NSPrivacyAccessedAPIType</key>
			<string>NSPrivacyAccessedAPICategory${name}</string>
			<key>NSPrivacyAccessedAPITypeReasons</key>
			<array><string>${reason}</string></array>
		</dict>`).join('')}
	</array>
</dict>
</plist>
`

/** Names a file of the app's folder in the Xcode project, beside its Info.plist, and packs it into the app. */
function withResource(text: string, name: string) {
  if (text.includes(name)) return text
  const [file, build] = ['4E5256414E45000000000001', '4E5256414E45000000000002']
  return [
    ['/* End PBXBuildFile section */',
      `\t\t${build} /* ${name} in Resources */ = {isa = PBXBuildFile; fileRef = ${file} /* ${name} */; };\n`],
    ['/* End PBXFileReference section */',
      `\t\t${file} /* ${name} */ = {isa = PBXFileReference; lastKnownFileType = text.xml; path = ${name}; sourceTree = "<group>"; };\n`],
    ['\t\t\t\t504EC3131FED79650016851F /* Info.plist */,', `\t\t\t\t${file} /* ${name} */,\n`],
    ['\t\t\t\t504EC30D1FED79650016851F /* Main.storyboard in Resources */,',
      `\t\t\t\t${build} /* ${name} in Resources */,\n`],
  ].reduce((result, [before, line]) => replaced(result, before!, line! + before!), text)
}

/** Foreign pages stand in frames of the same web view: their calls are dropped. */
const mainFrameOnly = `
/// The app's own page alone may call the phone's services, no page in a frame.
class AppViewController: CAPBridgeViewController {
    /// The web view doesn't keep it.
    private var dialogs: WithoutPrompts?

    override func capacitorDidLoad() {
        guard let calls = webView?.configuration.userContentController,
              let handler = webView?.navigationDelegate as? WKScriptMessageHandler,
              let shell = webView?.uiDelegate as? NSObject else {
            fatalError("No bridge to guard")
        }
        calls.removeScriptMessageHandler(forName: "bridge")
        calls.add(MainFrameOnly(handler), name: "bridge")
        dialogs = WithoutPrompts(shell)
        webView?.uiDelegate = dialogs
    }
}

class MainFrameOnly: NSObject, WKScriptMessageHandler {
    private weak var handler: WKScriptMessageHandler?

    init(_ handler: WKScriptMessageHandler) {
        self.handler = handler
    }

    func userContentController(_ calls: WKUserContentController, didReceive message: WKScriptMessage) {
        guard message.frameInfo.isMainFrame else { return }
        handler?.userContentController(calls, didReceive: message)
    }
}

/// The shell takes a prompt for an order to set cookies, whichever frame it comes from. All else is left to it.
class WithoutPrompts: NSObject, WKUIDelegate {
    private let shell: NSObject

    init(_ shell: NSObject) {
        self.shell = shell
    }

    override func responds(to selector: Selector!) -> Bool {
        super.responds(to: selector) || shell.responds(to: selector)
    }

    override func forwardingTarget(for selector: Selector!) -> Any? {
        shell
    }

    func webView(
        _ webView: WKWebView, runJavaScriptTextInputPanelWithPrompt prompt: String, defaultText: String?,
        initiatedByFrame frame: WKFrameInfo, completionHandler: @escaping (String?) -> Void
    ) {
        completionHandler(nil)
    }
}
`

function finishApple({ folder, version, appId, schemes = [] }: NativeProject) {
  const app = join(folder, 'ios/App/App')
  shape(folder, 'ios/App/App/Info.plist', text => infoPlist(text, schemes))
  shape(folder, 'ios/App/App/SceneDelegate.swift', text => edited(text, [
    ['import Capacitor', 'import Capacitor\nimport WebKit'], ['CAPBridgeViewController()', 'AppViewController()'],
  ]) + mainFrameOnly)
  // The plugin would ask for Bluetooth as the app starts, before anybody needs it.
  change(join(folder, 'ios/capacitor-cordova-ios-plugins/sources/CordovaPluginIbeacon/CDVLocationManager.m'), text =>
    replaced(text, /^ *\[self initPeripheralManager\];\n/m, ''))
  writeFileSync(join(app, 'PrivacyInfo.xcprivacy'), privacyManifest)
  change(join(folder, 'ios/App/App.xcodeproj/project.pbxproj'), text => withResource(text, 'PrivacyInfo.xcprivacy')
    .replace(/IPHONEOS_DEPLOYMENT_TARGET = .*?;/g, 'IPHONEOS_DEPLOYMENT_TARGET = 15.4;')
    .replace(/PRODUCT_BUNDLE_IDENTIFIER = .*?;/g, `PRODUCT_BUNDLE_IDENTIFIER = ${appId};`)
    .replace(/MARKETING_VERSION = .*?;/g, `MARKETING_VERSION = ${version};`)
    .replace(/CURRENT_PROJECT_VERSION = .*?;/g, `CURRENT_PROJECT_VERSION = ${versionCode(version)};`))
  copyFileSync('scripts/phone/icon.png', join(app, 'Assets.xcassets/AppIcon.appiconset/AppIcon-512@2x.png'))
}

// ---- both ------------------------------------------------------------------------------------------

/** Its maker's mark would greet the user. */
function clearSplash(folder: string) {
  for (const name of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
    if (/splash[^/\\]*\.png$/.test(name)) copyFileSync('scripts/phone/splash.png', join(folder, name))
  }
}

/** Pictures that a server names by http stay blank beside an app that counts as secure. */
const secure = '<meta http-equiv="Content-Security-Policy" content="upgrade-insecure-requests">'

/** Renewing keeps the build files, and with those of another major version the plugins don't compile. */
export function capacitorFor(folder: string) {
  const read = (file: string) => JSON.parse(readFileSync(file, 'utf8')) as Record<string, unknown>
  const version = `${parseInt(read('node_modules/@capacitor/core/package.json').version as string)}.x`
  const made = join(folder, 'package.json')
  if (existsSync(made) && (read(made).dependencies as Record<string, string>)['@capacitor/core'] !== version) {
    throw new Error(`Another version of Capacitor has made the projects in ${folder}/: delete it, and make them anew`)
  }
  return version
}

/** Makes or renews the project that Android Studio or Xcode compiles. */
export function makeNativeProject(project: NativeProject) {
  const { platform, folder, www, version, appId } = project
  const plugins = pluginsOf(project)
  const capacitor = capacitorFor(folder)
  mkdirSync(folder, { recursive: true })
  const write = (name: string, content: object) =>
    writeFileSync(join(folder, name), `${JSON.stringify(content, undefined, 2)}\n`)
  write('package.json', {
    name: 'norvane-phone', private: true, version,
    dependencies: { '@capacitor/core': capacitor, ...Object.fromEntries(plugins.map(name => [name, '*'])) },
  })
  write('capacitor.config.json', {
    appId, appName: 'Norvane', webDir: relative(folder, www), includePlugins: plugins, loggingBehavior: 'debug',
    android: { minWebViewVersion: 100 },
    // Dark signs in dark mode, too. Its own handling would take the keyboard's room twice on Android 10.
    plugins: { SystemBars: { style: 'LIGHT', insetsHandling: 'disable' } },
  })
  chooseParts(platform === 'ios' ? ['LOCATION', 'CAMERA', 'MICROPHONE', 'NOTIFICATIONS'] : ['LOCATION'])
  const command = existsSync(join(folder, platform))
    ? ['sync', platform]
    // Dictation comes as no Swift package.
    : ['add', platform, '--packagemanager', 'CocoaPods']
  // Its own start file turns Node 20 away, on which it works as well.
  execFileSync(process.execPath, ['-e', 'require("@capacitor/cli").run()', 'capacitor', ...command], {
    cwd: folder, encoding: 'utf8', stdio: ['ignore', 'pipe', 'pipe'],
  })
  if (platform === 'android') finishAndroid(project)
  else finishApple(project)
  const [pages, pictures] = platform === 'android'
    ? ['android/app/src/main/assets/public', 'android/app/src/main/res']
    : ['ios/App/App/public', 'ios/App/App/Assets.xcassets']
  change(join(folder, pages, 'index.html'), text => replaced(text, '<head>', `<head>${secure}`))
  clearSplash(join(folder, pictures))
}
