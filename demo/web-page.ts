const names: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
export const escapeHtml = (text: string) => text.replace(/[&<>"]/g, sign => names[sign]!)

/** A page that the server shows inside the app; `body` is HTML. */
export const webPage = (title: string, body: string, headers: Record<string, string> = {}) =>
  new Response(
    `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
    <title>${title}</title><style>body{font:16px/1.8 sans-serif;color:#333;margin:0;padding:8px 20px}h1{font-size:20px}
    input,button{box-sizing:border-box;width:100%;height:46px;margin:8px 0;padding:0 14px;border:1px solid #d8dce3;border-radius:8px;font:inherit;background:#fff}
    button{border:0;background:#1f6f5c;color:#fff}[role=alert]{color:#c22}</style>
    ${body}</html>`,
    { headers: { 'content-type': 'text/html; charset=utf-8', ...headers } },
  )

/** Sends the web view on to another page of this server. */
export const sendOn = (address: string, headers: Record<string, string> = {}) =>
  new Response(null, { status: 302, headers: { location: address, 'referrer-policy': 'no-referrer', ...headers } })
