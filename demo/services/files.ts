/*
 * Stores uploads and shows them again, along two separate ways. The system's own upload makes a
 * new id and keeps the file in storedFiles; the object store takes a form whose key is fixed by a
 * signed policy and keeps the file in objects. Both fall back to a drawn picture when nothing is
 * found. The last service builds an HTML page that shows a picture or video by its address.
 */
import { hmac } from '@noble/hashes/hmac.js'
import { sha1 } from '@noble/hashes/legacy.js'
import { utf8ToBytes } from '@noble/hashes/utils.js'
import { shootTimeOf } from '../photo-time.ts'
import { drawnPicture } from '../pictures.ts'
import { openService, service } from '../service.ts'
import { newId, table } from '../store.ts'
import { hoursAgo } from '../time.ts'

interface Stored {
  fileId: string
  fileName: string
  ext: string
  file: File
  createUser: string
  createBy?: string
}
export const storedFiles = table<Stored>(() => [])

/**
 * A form field can also be plain text; that counts as no file, and the callers answer with an
 * empty list or a 403.
 */
const fileOf = (value: unknown) => (value instanceof File ? value : undefined)
/** Whatever somebody has uploaded, it acts for nobody. */
const bytesOf = (file: Blob) => new Response(file, {
  headers: { 'content-type': file.type || 'application/octet-stream', 'content-security-policy': 'sandbox' },
})

/**
 * Serves both picture addresses below. An unknown or missing id still gets a drawn picture, so an
 * image on a page does not break.
 */
const preview = ({ query }: { query: Record<string, string> }) => {
  const found = storedFiles.find(({ fileId }) => fileId === query.fileId)
  return found ? bytesOf(found.file) : drawnPicture(query.fileId ?? '')
}

service('/api/api-system/system/core/sysFile', {
  async 'POST upload'({ user, body }) {
    const file = fileOf(body.file)
    if (!file) return []
    // The extension is what follows the last dot, so "a.tar.gz" gives "gz"; a name without a dot
    // is its own extension.
    const stored: Stored = {
      fileId: newId(), fileName: file.name, ext: file.name.split('.').at(-1)!, file, createUser: user.fullName,
      createBy: user.userId,
    }
    storedFiles.push(stored)
    // The file stays in the table but is left out of the answer, because a File has no useful JSON
    // form.
    const { file: _, ...record } = stored
    const createTime = hoursAgo()
    // The answer is a list even for one file. The content is read only when isGetExif is '1';
    // otherwise the spread of false adds no shootTime.
    return [{
      ...record, totalBytes: file.size, createTime, updateTime: createTime,
      ...(body.isGetExif === '1' && { shootTime: shootTimeOf(await file.arrayBuffer()) }),
    }]
  },
})
// Pictures are shown by addresses alone, without a token.
openService('/api/api-system/system/core/sysFile', { 'GET previewPublicFile': preview, 'GET previewImg': preview })

// ---- the object store --------------------------------------------------------------------------

const env = import.meta.env as unknown as Record<string, string>
const objects = table<{ key: string; file: File }>(() => [])
/**
 * Signs the policy exactly as it was sent, still in base64, so encoding the same content
 * differently gives another signature. The bytes go through a string with one character per byte,
 * the input btoa expects.
 */
const signatureOf = (policy: string) =>
  btoa(String.fromCharCode(...hmac(sha1, utf8ToBytes(env.VITE_OBJECTS_SECRET!), utf8ToBytes(policy))))

/**
 * The conditions are read by position, bucket first and key second, so whoever builds the policy
 * has to keep that order. The key of the form must equal the signed one, which ties a signature to
 * a single key until it expires.
 */
function isAllowed({ policy, signature, key, AccessKeyID }: Record<string, string>) {
  const { expiration, conditions } =
    JSON.parse(atob(policy!)) as { expiration: string; conditions: Record<string, string>[] }
  return signature === signatureOf(policy!)
    && AccessKeyID === env.VITE_OBJECTS_KEY_ID
    && new Date(expiration) > new Date()
    && conditions[0]?.bucket === env.VITE_OBJECTS_BUCKET && conditions[1]?.key === key
}

openService('', {
  'POST obs'({ body }) {
    const file = fileOf(body.file)
    const fields = body as Record<string, string>
    // The file is tested first, so a form without one is refused before its policy is decoded.
    if (!file || !isAllowed(fields)) return new Response('<Error><Code>AccessDenied</Code></Error>', { status: 403 })
    objects.push({ key: fields.key!, file })
    return new Response(null, { status: 204 })
  },
  'GET obs/*'({ request }) {
    // The key is the whole rest of the path, slashes included: /obs/a/b%20c.png looks for "a/b
    // c.png". For an unknown key the last segment alone is passed to the drawing.
    const key = decodeURIComponent(new URL(request.url).pathname.slice('/obs/'.length))
    const found = objects.find(object => object.key === key)
    return found ? bytesOf(found.file) : drawnPicture(key.split('/').at(-1)!)
  },
})

/** What somebody has uploaded runs there: the browser keeps it from acting as the user, however it was opened. */
const inert = 'sandbox allow-scripts allow-forms allow-popups allow-modals allow-downloads'

/** Documents are rendered by the server; here the page only names them. */
openService('/preview', {
  'GET onlinePreview'({ query }) {
    // Covers text and attributes in double quotes, the two places where it is used. Single quotes
    // pass unchanged, so attributes here must not be written with them.
    const escape = (text: string) => text.replace(/[&<>"]/g, char => `&#${char.charCodeAt(0)};`)
    // atob gives one character per byte; without decoding these bytes as UTF-8, Chinese file names
    // would come out garbled.
    const address = new TextDecoder().decode(Uint8Array.from(atob(query.url!), char => char.charCodeAt(0)))
    // The name is all that follows the 13 digits, up to the end of the address, so fullfilename
    // has to be the last parameter. Without a match the name is empty and the page shows the
    // placeholder text.
    const name = decodeURIComponent(/fullfilename=\d{13}(.*)$/.exec(address)?.[1] ?? '')
    const source = `style="max-width:100%" src="${escape(address)}"`
    // The ending of the name decides how it is shown, in upper or lower case; the file's content
    // type plays no part.
    const shown = /\.(png|jpe?g|gif|svg|webp)$/i.test(name)
      ? `<img ${source}>`
      : /\.(mp4|webm|mov)$/i.test(name) ? `<video ${source} controls></video>` : '<p>文档预览（演示）</p>'
    return new Response(`<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><body style="font:16px sans-serif;margin:0;padding:16px;color:#333">
      <h3 style="word-break:break-all">${escape(name)}</h3>${shown}
      <p style="position:fixed;bottom:8px;color:#aaa">${escape(query.watermarkTxt ?? '')}</p>`, {
      headers: { 'content-type': 'text/html; charset=utf-8', 'content-security-policy': inert },
    })
  },
})
