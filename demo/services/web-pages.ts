import { openService } from '../service.ts'
import { webPage } from '../web-page.ts'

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
