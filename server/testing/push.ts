/*
 * Plays a push service on a local port, together with the browsers registered there. A request
 * must first name an acceptable contact in its signature, then get past any refusal set in `busy`;
 * only then is its encrypted body kept in `received`. Each browser holds its own key pair and
 * secret, with which `messages` decrypts what came to its path. Tests steer the answers through
 * `gone` and `busy`, both keyed by a path such as `/phone`.
 */
import { createECDH, randomBytes } from 'node:crypto'
import { createServer } from 'node:http'
import { createRequire } from 'node:module'
import type { AddressInfo } from 'node:net'

const { decrypt } = createRequire(import.meta.url)('http_ece')

/** What a real service reads of the signature: whom it may write to, if there is such a name. */
function contactIn(authorization = '') {
  // The middle part of the token holds the claims as base64url JSON. A header of another form ends
  // in null, which the server answers with 403.
  const claims = /^vapid t=[\w-]+\.([\w-]+)\./.exec(authorization)?.[1]
  const { sub = '' } = claims ? JSON.parse(Buffer.from(claims, 'base64url').toString()) : {}
  return /^(mailto:\S+@|https:\/\/)/.test(sub) && !sub.endsWith('.invalid') ? sub : null
}

/** A browser maker's push service, and browsers that can read what it passes on. */
export async function pushService() {
  const received: { path: string; body: Buffer }[] = []
  const gone = new Set<string>()
  /** What it answers for now, by path. */
  const busy = new Map<string, { status: number; retryAfter?: string }>()
  const contacts: string[] = []
  const server = createServer((request, reply) => {
    const chunks: Buffer[] = []
    request.on('data', (chunk) => chunks.push(chunk))
    request.on('end', () => {
      const contact = contactIn(request.headers.authorization)
      if (!contact) return reply.writeHead(403).end('{"reason":"BadJwtToken"}')
      const refusal = busy.get(request.url!)
      if (refusal) return reply.writeHead(refusal.status, { 'retry-after': refusal.retryAfter ?? '0' }).end()
      contacts.push(contact)
      received.push({ path: request.url!, body: Buffer.concat(chunks) })
      // A path in `gone` gets 410, but its message is already recorded by then and still shows up
      // in `messages`.
      reply.writeHead(gone.has(request.url!) ? 410 : 201).end()
    })
  })
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening))
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  const browser = (name: string) => {
    const keys = createECDH('prime256v1')
    const auth = randomBytes(16).toString('base64url')
    return {
      registration: {
        endpoint: `${address}/${name}`,
        keys: { p256dh: keys.generateKeys('base64url'), auth },
        platform: 'web',
        transport: 'webpush',
        label: `${name} on Linux`,
      },
      messages: () =>
        received
          .filter(({ path }) => path === `/${name}`)
          .map(({ body }) =>
            JSON.parse(decrypt(body, { version: 'aes128gcm', privateKey: keys, authSecret: auth }).toString()),
          ),
    }
  }
  return { browser, gone, busy, contacts, close: () => server.close() }
}
