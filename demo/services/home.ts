/*
 * Supplies the home tab: banners, a popup, linked programs, the modules a user may open and the
 * opening hours of the user's unit. Pictures are drawn as SVG on the spot and leave in one of two
 * forms, either as a data address inside the reply or as a stored file that the record names by
 * id. It also serves the small web pages that stand behind some of the links.
 */
import { modules } from '../modules.ts'
import { hoursOf } from '../opening-hours.ts'
import { rightsOf } from '../rights.ts'
import { openService, service } from '../service.ts'
import { cell, newId } from '../store.ts'
import { escapeHtml, webPage } from '../web-page.ts'
import { storedFiles } from './files.ts'

// ---- pictures with a text, as the operators of the app upload them ---------------------------------

interface Poster {
  title: string
  /**
   * Second, smaller line under the title; left out, it is drawn as empty text.
   */
  text?: string
  /**
   * Angle on the colour wheel in degrees, as hsl takes it.
   */
  hue: number
  /**
   * Width and height set the drawing's own units and default to 702 by 280.
   */
  width?: number
  height?: number
}

function draw({ title, text = '', hue, width = 702, height = 280 }: Poster) {
  // Type and circles scale with the shorter side, so a tall poster does not outgrow its width. At
  // the default size step is 280, which makes the title 47.6 high and the text 28.
  const step = Math.min(width, height)
  // White writing needs a darker green than blue.
  const light = hue > 40 && hue < 200 ? 30 : 54
  // The gradient ends 14 degrees and 14 points of lightness further on: hue 160 runs from 30% to
  // 44%, hue 214 from 54% to 68%. The markup contains # signs, which would cut a data address
  // short, so posterAddress encodes the whole of it.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" font-family="sans-serif">
    <defs><linearGradient id="a" x2="1" y2="1"><stop stop-color="hsl(${hue} 82% ${light}%)"/><stop offset="1" stop-color="hsl(${hue + 14} 88% ${light + 14}%)"/></linearGradient></defs>
    <path fill="url(#a)" d="M0 0h${width}v${height}H0z"/>
    <g fill="#fff"><circle cx="${width * 0.86}" cy="${height * 0.7}" r="${step * 0.6}" opacity=".12"/><circle cx="${width * 0.92}" cy="${height * 0.8}" r="${step * 0.36}" opacity=".16"/>
    <text x="${width * 0.07}" y="${height * 0.46}" font-size="${step * 0.17}" font-weight="600">${escapeHtml(title)}</text>
    <text x="${width * 0.07}" y="${height * 0.46 + step * 0.19}" font-size="${step * 0.1}" opacity=".9">${escapeHtml(text)}</text></g></svg>`
}
/** A ready address. */
const posterAddress = (poster: Poster) => `data:image/svg+xml,${encodeURIComponent(draw(poster))}`
/** A file of the file service, as records name it. */
function storePoster(poster: Poster) {
  // An empty title, as the icons have, gives the name ".svg", so such files differ by fileId
  // alone.
  const fileName = `${poster.title}.svg`
  const stored = {
    fileId: newId(), fileName, ext: 'svg', createUser: '',
    file: new File([draw(poster)], fileName, { type: 'image/svg+xml' }),
  }
  // The file has to be in storedFiles before a record names it. The reference goes back as JSON
  // text of a one-item array, not as an object.
  storedFiles.push(stored)
  return JSON.stringify([{ fileId: stored.fileId, fileName }])
}

// getAvailableList below links to train.html by its full path, so the two must change together.
openService('/mp-static', {
  'GET course.html': () => webPage('安全微课堂', '<h1>安全微课堂</h1><p>今日一课：灭火器每月检查三处——压力表、铅封、喷管。</p>'),
  'GET product.html': () => webPage('Norvane', '<h1>Norvane</h1><p>让每一座广场安全运行。</p>'),
  'GET train.html': () => webPage('培训系统', '<h1>培训系统</h1><p>您已通过统一登录进入。</p>'),
  'GET nvyindex/h5/norvy/': () => webPage('智能助手', '<h1>智能助手</h1><p>您好，请问有什么可以帮您？</p><input placeholder="输入您的问题">'),
})

// ---- what the home tab shows and keeps -------------------------------------------------------------

const icon = (hue: number) => storePoster({ title: '', hue, width: 100, height: 100 })
/**
 * Building this value stores files and draws new ids as a side effect, which is why the handlers
 * read home.value instead of putting the data together themselves.
 */
const home = cell(() => ({
  miniPrograms: [
    { appletName: '广场会员', hue: 262 }, { appletName: '停车缴费', hue: 214 },
  ].map(({ appletName, hue }) => ({ appletId: newId(), appletName, icon: icon(hue) })),
  popup: {
    id: '1', frequency: 'one', type: 'picture',
    picture: storePoster({ title: '安全生产月', text: '人人讲安全', hue: 4, width: 600, height: 720 }),
  },
  parkingIcon: icon(160),
}))

// The popup goes to the admin account and others get null. The training link takes its origin from
// the request, so it points to the host the caller has reached.
service('/api/api-construction/construction/core', {
  'POST bannerManage/queryBanner': () => [
    { customBanner: '/static/common/img/tabBarServer/banner.svg' },
    { customBanner: posterAddress({ title: '岁末年初安全检查', text: '查通道 · 查用电 · 查餐饮后厨', hue: 14 }) },
  ],
  // A campaign for headquarters only.
  'GET popManage/getOnline': ({ user }) => (user.account === 'admin' ? home.value.popup : null),
  'GET appCrossSystemRouter/getInfo': () => [
    { pageCode: 'bms_train_check', pageName: '店铺检查', pageUrl: '/pages/subsystem/bms-train/shop-check/shop-check' },
  ],
  'GET wWechatApplet/getWechatAvailable': () => home.value.miniPrograms,
  'GET wHomePageService/getAvailableList': ({ request }) => [
    {
      applicationType: '2',
      outsideChain: `${new URL(request.url).origin}/mp-static/train.html?from=app`,
      icon: '',
      filePath: posterAddress({ title: '培训系统', text: '课程与考试', hue: 214, width: 339, height: 160 }),
    },
    {
      applicationType: '3',
      outsideChain: 'plazaparking',
      packageId: 'com.example.plazaparking',
      packageName: '智慧停车',
      appIcon: home.value.parkingIcon,
      icon: '',
      filePath: posterAddress({ title: '智慧停车', text: '车位与收费', hue: 160, width: 339, height: 160 }),
    },
  ],
})

// Modules without a PERMISSION_KEY_ go to everyone. Entries of MODULE_TYPE_ '1' pass unchanged;
// for the others the address is resolved against the request's URL, in a copy, so that the shared
// entry keeps its own address for callers on another host.
service('/api/api-form/form/core/formBoList/function_module_scheme_list', {
  /** Only what the user may open. */
  'POST getData': ({ request, user }) => ({
    data: modules.filter(({ PERMISSION_KEY_: right }) => !right || rightsOf(user).includes(String(right)))
      .map(entry => (entry.MODULE_TYPE_ === '1' ? entry : {
        ...entry, ACCESS_ADDRESS_: new URL(entry.ACCESS_ADDRESS_, request.url).href,
      })),
  }),
})

service('/api/api-user/user/core', { 'GET appGroupMenu/getMenuByCurrUser': ({ user }) => rightsOf(user) })
service(
  '/api/api-security-duty-app/securityDuty/app/sgys/portalTask',
  {
    'POST getOpenTime'({ user }) {
      // The hours belong to the user's own unit, and the closing time is renamed to bizCloseTime
      // for the reply.
      const { storeOpenTime, storeCloseTime } = hoursOf(user.unitId)
      return { openTime: storeOpenTime, bizCloseTime: storeCloseTime }
    },
  },
)
