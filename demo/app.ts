import { Hono } from 'hono'
import { answer, routes } from './service.ts'
import { world } from './store.ts'

// Every file in services/ adds its requests.
import.meta.glob('./services/*.ts', { eager: true })
world.isOpen = true

export const demo = new Hono()
/** `VITE_DELAY=800 npm start`: every reply takes as many milliseconds, half of them on its way there. */
const delay = Number(import.meta.env.VITE_DELAY ?? 0)
const half = () => new Promise(resolve => setTimeout(resolve, delay / 2))
if (delay) demo.use(async (_, next) => {
  await half()
  await next()
  await half()
})
// Fixed paths first: "things/all" must not be taken for the thing with the id "all".
const ordered = [...routes.values()].sort((a, b) => Number(a.path.includes(':')) - Number(b.path.includes(':')))
for (const route of ordered) demo.on(route.method, route.path, context => answer(context, route))

demo.notFound(context => {
  const request = `${context.req.method} ${new URL(context.req.url).pathname}`
  console.warn('The stand-in back end does not know', request)
  return context.json({ code: 404, success: false, message: `没有这个接口: ${request}` }, 404)
})
