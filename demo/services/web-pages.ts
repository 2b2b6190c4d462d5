/*
 * Serves a few fixed HTML pages through openService: two texts on privacy and a drawing of a
 * system. The drawing places three boxes of width 120 at x = 30, 240 and 450, so its lines run
 * from 150 to 240 and from 360 to 450, with a return line below.
 */
import { openService } from '../service.ts'
import { webPage } from '../web-page.ts'

/**
 * Returns a handler, not a page: the HTML is put together when the path is called.
 */
const page = (title: string, paragraphs: string[]) => () =>
  webPage(title, `<h1>${title}</h1>${paragraphs.map(text => `<p>${text}</p>`).join('')}`)

openService('/mp-static', {
  'GET privacy.html': page('隐私政策', [
    '本页面为演示后台提供的示例文本。',
    '我们仅在您授权后收集完成安全管理工作所必需的信息，包括账号、姓名、所在单位、位置与您上传的照片。',
    '您可以随时在系统设置中关闭相机、位置等权限；关闭后相应功能不可用，其余功能不受影响。',
  ]),
  'GET info.html': page('个人信息收集清单', ['账号信息：用于登录。', '设备信息：用于保障账号安全。', '位置信息：用于签到。', '照片与视频：用于隐患上报与整改。']),
})

/** Stands for the diagram of any system of a plaza. */
openService('/nrvnSystemsPage', {
  'GET ': () => webPage('系统图', `<h1>系统图</h1>
    <svg viewBox="0 0 640 170" font-size="16" text-anchor="middle" fill="none" stroke="#2563eb" stroke-width="2">
    <path d="M150 60h90M360 60h90M510 90v60H90V90"/>
    ${['机组', '循环水泵', '末端'].map((text, at) => `<rect x="${30 + at * 210}" y="30" width="120" height="60" rx="8" fill="#eaf1ff"/>
      <text x="${90 + at * 210}" y="66" fill="#1f2329" stroke="none">${text}</text>`).join('')}</svg>`),
})
