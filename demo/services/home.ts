import { modules } from '../modules.ts'
import { rightsOf } from '../rights.ts'
import { openService, service } from '../service.ts'
import { newId, table } from '../store.ts'
import { escapeHtml, webPage } from '../web-page.ts'

// ---- pictures with a text, as the operators of the app upload them ---------------------------------

const picture = (title: string, text: string, hue: number, size = '702x280') =>
  `/mp-static/picture.svg?${new URLSearchParams({ title, text, hue: String(hue), size })}`

openService('/mp-static', {
  'GET picture.svg'({ query }) {
    const [width = 702, height = 280] = (query.size ?? '').split('x').map(Number)
    const hue = Number(query.hue)
    const step = Math.min(width, height)
    return new Response(
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" font-family="sans-serif">
        <defs><linearGradient id="a" x2="1" y2="1"><stop stop-color="hsl(${hue} 82% 56%)"/><stop offset="1" stop-color="hsl(${hue + 14} 88% 74%)"/></linearGradient></defs>
        <path fill="url(#a)" d="M0 0h${width}v${height}H0z"/>
        <g fill="#fff"><circle cx="${width * 0.86}" cy="${height * 0.7}" r="${step * 0.6}" opacity=".12"/><circle cx="${width * 0.92}" cy="${height * 0.8}" r="${step * 0.36}" opacity=".16"/>
        <text x="${width * 0.07}" y="${height * 0.46}" font-size="${step * 0.17}" font-weight="600">${escapeHtml(query.title ?? '')}</text>
        <text x="${width * 0.07}" y="${height * 0.46 + step * 0.19}" font-size="${step * 0.1}" opacity=".9">${escapeHtml(query.text ?? '')}</text></g></svg>`,
      { headers: { 'content-type': 'image/svg+xml' } },
    )
  },
  'GET course.html': () => webPage('安全微课堂', '<h1>安全微课堂</h1><p>今日一课：灭火器每月检查三处——压力表、铅封、喷管。</p>'),
  'GET product.html': () => webPage('Norvane', '<h1>Norvane</h1><p>让每一座广场安全运行。</p>'),
  'GET train.html': () => webPage('培训系统', '<h1>培训系统</h1><p>您已通过统一登录进入。</p>'),
  'GET nvyindex/h5/norvy/': () => webPage('智能助手', '<h1>智能助手</h1><p>您好，请问有什么可以帮您？</p><input placeholder="输入您的问题">'),
})

// ---- what the home tab shows and keeps -------------------------------------------------------------

const icon = (fileName: string) => JSON.stringify([{ fileId: newId(), fileName }])
const miniPrograms = table(() => ['广场会员', '停车缴费'].map(appletName => ({ appletId: newId(), appletName, icon: icon(`${appletName}.png`) })))

service('/api/api-construction/construction/core', {
  'POST bannerManage/queryBanner': () => [
    { customBanner: '/static/common/img/tabBarServer/banner.svg' },
    { customBanner: picture('岁末年初安全检查', '查通道 · 查用电 · 查餐饮后厨', 14) },
  ],
  // A campaign for headquarters only.
  'GET popManage/getOnline': ({ user }) => (user.account === 'admin' ? { id: '1', frequency: 'one', type: 'picture', picture: icon('安全月.png') } : null),
  'GET appCrossSystemRouter/getInfo': () => [
    { pageCode: 'bms_train_check', pageName: '店铺检查', pageUrl: '/pages/subsystem/bms-train/shop-check/shop-check' },
  ],
  'GET wWechatApplet/getWechatAvailable': () => miniPrograms,
  'GET wHomePageService/getAvailableList': ({ request }) => [
    { applicationType: '2', outsideChain: `${new URL(request.url).origin}/mp-static/train.html?from=app`, icon: '', filePath: picture('培训系统', '课程与考试', 214, '339x160') },
    { applicationType: '3', outsideChain: 'plazaparking', packageId: 'com.example.plazaparking', packageName: '智慧停车', appIcon: icon('停车.png'), icon: '', filePath: picture('智慧停车', '车位与收费', 160, '339x160') },
  ],
})

service('/api/api-form/form/core/formBoList/function_module_scheme_list', {
  'POST getData': ({ request }) => ({
    data: modules.map(entry => (entry.MODULE_TYPE_ === '1' ? entry : { ...entry, ACCESS_ADDRESS_: new URL(entry.ACCESS_ADDRESS_, request.url).href })),
  }),
})

service('/api/api-user/user/core', { 'GET appGroupMenu/getMenuByCurrUser': ({ user }) => rightsOf(user) })
service('/api/api-security-duty-app/securityDuty/app/sgys/portalTask', { 'POST getOpenTime': () => ({ openTime: '10:00', bizCloseTime: '22:00' }) })
