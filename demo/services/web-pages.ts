import { openService } from '../service.ts'

/** Pages that the server shows inside the app. */
const page = (title: string, paragraphs: string[]) => () =>
  new Response(
    `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
    <title>${title}</title><style>body{font:16px/1.8 sans-serif;color:#333;padding:8px 20px}h1{font-size:20px}</style>
    <h1>${title}</h1>${paragraphs.map(text => `<p>${text}</p>`).join('')}</html>`,
    { headers: { 'content-type': 'text/html; charset=utf-8' } },
  )

openService('/mp-static', {
  'GET privacy.html': page('隐私政策', [
    '本页面为演示后台提供的示例文本。',
    '我们仅在您授权后收集完成安全管理工作所必需的信息，包括账号、姓名、所在单位、位置与您上传的照片。',
    '您可以随时在系统设置中关闭相机、位置等权限；关闭后相应功能不可用，其余功能不受影响。',
  ]),
  'GET info.html': page('个人信息收集清单', ['账号信息：用于登录。', '设备信息：用于保障账号安全。', '位置信息：用于签到。', '照片与视频：用于隐患上报与整改。']),
})
