const env = import.meta.env as unknown as Record<string, string | undefined>
const setting = (name: string) => env[`VITE_${name}`] ?? ''

/** Where the app comes from; a native shell has it on the phone, and knows only the server. */
const home = import.meta.env.MODE === 'phone' ? setting('SERVER_ORIGIN') : location.origin
/** Without an origin of its own, each part of the back end is asked for there. */
const origin = (name: string) => setting(name) || home

export const serverOrigin = origin('SERVER_ORIGIN')
export const cityListOrigin = origin('CITY_LIST_ORIGIN')
/** The group's own web pages: they may use camera, microphone and position, and act in the app's name. */
export const groupOrigins = [
  serverOrigin, ...setting('GROUP_PAGE_ORIGINS').split(',').map(text => text.trim()),
].filter(Boolean)
/** Whose archive opens where no building is named. */
export const defaultBuilding = setting('DEFAULT_BUILDING')
/** The map service that turns positions into addresses. */
export const mapOrigin = origin('MAP_ORIGIN')

/** The object store's settings are never shown or logged. */
export const objectStore = {
  bucket: setting('OBJECTS_BUCKET'),
  endpoint: setting('OBJECTS_ENDPOINT') || `${home}/obs`,
  publicOrigin: setting('OBJECTS_PUBLIC_ORIGIN') || `${home}/obs`,
  keyId: setting('OBJECTS_KEY_ID'),
  secret: setting('OBJECTS_SECRET'),
}

/** Scrambles a new password on its way; the server holds the same. */
export const passwordKey = setting('PASSWORD_KEY')

/** Telephone numbers of the merchants' people come enciphered: a key of eight characters, and 16 hexadecimal digits. */
export const phoneNumberCipher = { key: setting('PHONE_NUMBER_KEY'), iv: setting('PHONE_NUMBER_IV') }

/** Registration number of the web site, shown on the About page. */
export const siteRegistration = setting('SITE_REGISTRATION')

/** Product web site, opened by the banner of the service tab. */
export const productSite = setting('PRODUCT_SITE') || `${serverOrigin}/mp-static/product.html`

/** The building whose statistics are shown to who names none. */
export const defaultStatisticsBuildingId = setting('DEFAULT_STATISTICS_BUILDING_ID')
/** Whose energy items are offered while no project has been chosen. */
export const defaultEnergyOrganisation = setting('DEFAULT_ENERGY_ORGANISATION')

/** The plaza whose building services are shown first, if the user may see it. */
export const preferredMachineProject = setting('PREFERRED_MACHINE_PROJECT')
/** Draws the diagrams of their systems. It gets the user's token: only https, or this machine itself. */
export const diagramOrigin = origin('DIAGRAM_ORIGIN')

/** Whose ledgers of devices and alarm points are kept where no plaza has been chosen. */
export const defaultLedgerProject = {
  projectId: setting('LEDGER_PROJECT'), projectName: setting('LEDGER_PROJECT_NAME'),
}

/** Who approves every request for qualification documents; ids and names stand in the same order. */
export const defaultApproveUsers = {
  ids: setting('DOCUMENT_APPROVER_IDS'), names: setting('DOCUMENT_APPROVER_NAMES'),
}
/** They see the costs and profits of single contracts in the business report. */
export const allDataUserNames = setting('ALL_DATA_USERS').split(',').filter(Boolean)

/** The one user who may change who reviews and interviews a candidate; '' for nobody. */
export const interviewerEditorUserId = setting('INTERVIEWER_EDITOR_USER_ID')

type Environment = 'dev' | 'test' | 'prod'
type AddressTable = Record<Environment, string>

const environments: Environment[] = ['dev', 'test', 'prod']
const addressTable = (address: (environment: Environment) => string) =>
  Object.fromEntries(environments.map(name => [name, address(name)])) as AddressTable

const provider = (idp: string, clientId: string, production: string, redirectPath: string, signOutPath: string) => {
  const home = { dev: origin('DEV_ORIGIN'), test: origin('TEST_ORIGIN'), prod: production }
  return {
    signIn: addressTable(name =>
      `${origin(name === 'prod' ? `${idp}_IDP_ORIGIN` : `${idp}_IDP_DEV_ORIGIN`)}/idp/oauth2/authorize` +
      `?redirect_uri=${home[name]}${redirectPath}&state=${home[name]}/jpaas/&client_id=${clientId}&response_type=code`),
    // The caller adds the encoded address to return to.
    signOut: addressTable(name => `${home[name]}${signOutPath}?redirectUrl=`),
  }
}
const group =
  provider('GROUP', 'kd_zhxf', origin('GROUP_ORIGIN'), '/jpaas/user/qrcodeLogin', '/api/api-uaa/oauth/iam/logout')
const commercial =
  provider(
    'COMMERCIAL', 'kdp_vek', serverOrigin, '/api/api-uaa/oauth/user/LoginBySgLkCode', '/api/api-uaa/oauth/iamcm/logout',
  )

/** Application ids are texts: they are longer than a number can hold. */
const appIdDict: Record<string, string> = {
  '0': 'ko-middle',
  '1601185649340866561': 'bms-performance',
  '1631950052733186050': 'bms-task',
  '1593863542950993922': 'bms-project',
}

export const appConfig = {
  $appName: 'Norvane',
  $appCode: 'NV_APP',
  $SERVER_AK: setting('MAP_KEY'),
  $loadingText: '正在加载...',
  $submitText: '正在提交',
  $submitSuc: '提交成功',
  $pageSize: 10,
  $netWorkErrorTip: '网络开小差了',
  $appIdDict: appIdDict,
  $appDictToId: Object.fromEntries(Object.entries(appIdDict).map(([id, code]) => [code, id])) as Record<string, string>,
  $iam_login: group.signIn,
  $iamcm_login: commercial.signIn,
  $iam_out: group.signOut,
  $iamcm_out: commercial.signOut,
  /** Several operators with a server each: the user chooses a city first. */
  $isSaas: false,
}
