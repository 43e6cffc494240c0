import { createHash } from 'node:crypto'
import { readFile, rename, rm, writeFile } from 'node:fs/promises'
import { extname, join, normalize } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'
import { pageHeaders } from './pageHeaders'

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.webmanifest': 'application/manifest+json',
  '.csv': 'text/csv; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.wasm': 'application/wasm',
}
const COMPRESSED = /^(text\/|application\/(json|manifest|wasm)|image\/svg)/

const brotli = (bytes: Buffer, quality: number) =>
  promisify(brotliCompress)(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: quality } })

const squeeze = {
  br: (bytes: Buffer) => brotli(bytes, 5),
  gzip: promisify(gzip) as (bytes: Buffer) => Promise<Buffer>,
}

/** Serves the built workspace. Every path that is no file is a page of the application. */
export function createSite(folder: string) {
  const compressed = new Map<string, Promise<Buffer>>()
  const smallest = createSmallest()

  return async function site(request: Request): Promise<Response> {
    if (request.method !== 'GET' && request.method !== 'HEAD') return new Response(null, { status: 405 })
    const asked = pathAsked(new URL(request.url).pathname)
    let file = join(folder, asked)
    let content: Buffer | null = extname(file) ? await read(file) : null
    if (!content) {
      if (asked.startsWith('/assets/')) return new Response('Not found', { status: 404 })
      file = join(folder, 'index.html')
      content = await read(file)
      if (!content) return new Response('The workspace has not been built yet: run "npm start".', { status: 503 })
    }
    const type = TYPES[extname(file)] ?? 'application/octet-stream'
    const headers = new Headers({
      ...(extname(file) === '.html' && pageHeaders(content.toString())),
      'content-type': type,
      'x-content-type-options': 'nosniff',
      // Built files carry a fingerprint in their names; everything else is asked for anew.
      'cache-control': asked.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
    })
    const accepted = request.headers.get('accept-encoding') ?? ''
    const coding = COMPRESSED.test(type) ? (['br', 'gzip'] as const).find((one) => accepted.includes(one)) : undefined
    if (coding) {
      // By content: a rebuilt page of the same length names other files.
      const key = `${coding}:${createHash('sha1').update(content).digest('base64')}`
      const best = coding === 'br' && asked.startsWith('/assets/') ? await smallest(file, content) : null
      if (!best && !compressed.has(key)) compressed.set(key, squeeze[coding](content))
      content = best ?? (await compressed.get(key)) ?? content
      headers.set('content-encoding', coding)
      headers.set('vary', 'accept-encoding')
    }
    headers.set('content-length', String(content.length))
    return new Response(request.method === 'HEAD' ? null : new Uint8Array(content), { headers })
  }
}

/** What cannot be read, or leads out of the site, is a page like any other: the one that isn't found. */
function pathAsked(pathname: string) {
  try {
    const path = normalize(decodeURIComponent(pathname))
    return path.includes('..') || path.includes('\0') ? '/index.html' : path
  } catch {
    return '/index.html'
  }
}

const read = (file: string) => readFile(file).catch(() => null)

/**
 * Built files as small as they get, a tenth smaller than what can be made while someone waits. The first request for a
 * file has it made, in the background and one at a time; it is cached beside the file for as long as the build stands.
 */
function createSmallest() {
  const asked = new Set<string>()
  let queue = Promise.resolve()

  return async (file: string, content: Buffer) => {
    const cachedFile = `${file}.br`
    const made = await read(cachedFile)
    if (made || asked.has(file)) return made
    asked.add(file)
    const unfinished = `${cachedFile}.${process.pid}`
    queue = queue.then(async () => {
      await writeFile(unfinished, await brotli(content, constants.BROTLI_MAX_QUALITY))
      await rename(unfinished, cachedFile)
    })
    // A build that can't be written to, or has just been replaced, is served as before.
    queue = queue.catch(() => rm(unfinished, { force: true })).catch(() => {})
    return null
  }
}
