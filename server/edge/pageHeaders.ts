import { createHash } from 'node:crypto'

/**
 * Only our own scripts run. Images, media, frames and requests may go anywhere: coaches link and embed what they like,
 * and the API may stand on another origin.
 */
const POLICY = {
  'script-src': "'self' 'wasm-unsafe-eval'",
  'worker-src': "'self' blob:",
  'object-src': "'none'",
  'base-uri': "'self'",
  'form-action': "'self'",
  'frame-ancestors': "'self'",
}

/** The headers of a page. One that other sites may embed passes `{ 'frame-ancestors': '*' }`. */
export function pageHeaders(html: string, exceptions: Partial<typeof POLICY> = {}): Record<string, string> {
  const policy = { ...POLICY, ...exceptions }
  policy['script-src'] = [policy['script-src'], ...inlineScriptHashes(html)].join(' ')
  return {
    'content-security-policy': Object.entries(policy)
      .map((directive) => directive.join(' '))
      .join('; '),
    // Paths hold tokens and ids, so they stay here; video players refuse to play without at least the origin.
    'referrer-policy': 'strict-origin-when-cross-origin',
  }
}

/** The scripts that the built page itself holds are ours too. */
const inlineScriptHashes = (html: string) =>
  [...html.matchAll(/<script\b[^>]*>([\s\S]*?)<\/script>/g)].flatMap(([, script]) =>
    script ? `'sha256-${createHash('sha256').update(script).digest('base64')}'` : [],
  )
