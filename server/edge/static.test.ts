/*
 * Calls createSite and publicFormPage with hand-made requests, without a server, on a temporary
 * folder that stands for the build. The tests share that folder, and the second overwrites the
 * index.html of the first.
 */
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { brotliDecompressSync } from 'node:zlib'
import { afterAll, expect, test, vi } from 'vitest'
import { publicFormPage } from './publicForms'
import { createSite } from './static'

const folder = mkdtempSync(join(tmpdir(), 'kalvoro-site-'))
afterAll(() => rmSync(folder, { recursive: true, force: true }))

test('a built file stays the same text once its smaller copy has been made', async () => {
  const script = 'export const answer = 42\n'.repeat(500)
  mkdirSync(join(folder, 'assets'))
  writeFileSync(join(folder, 'index.html'), '<title>Workspace</title>')
  writeFileSync(join(folder, 'assets/start-1.js'), script)
  const site = createSite(folder)
  // With both codings accepted br wins, as it is looked for first, which is why textOf undoes
  // brotli.
  const get = (path: string) =>
    site(new Request(`http://localhost${path}`, { headers: { 'accept-encoding': 'gzip, br' } }))
  const textOf = async (response: Response) => brotliDecompressSync(await response.arrayBuffer()).toString()

  expect(await textOf(await get('/assets/start-1.js'))).toBe(script)
  // The first answer was compressed in memory at quality 5. This copy is made in the background
  // and renamed into place whole, so once it exists the next request is answered from it.
  await vi.waitFor(() => expect(existsSync(join(folder, 'assets/start-1.js.br'))).toBe(true))
  expect(await textOf(await get('/assets/start-1.js'))).toBe(script)

  // A path without an extension gets index.html, but a missing asset must not, or a page would
  // arrive in place of a script.
  expect(await textOf(await get('/clients/7'))).toContain('Workspace')
  expect((await get('/assets/gone-1.js')).status).toBe(404)
})

test('a page lets only our own scripts run, its inline ones included, and no other site frame it', async () => {
  writeFileSync(join(folder, 'index.html'), '<script>start()</script><script src="/assets/start-1.js"></script>')
  const { headers } = await createSite(folder)(new Request('http://localhost/clients/7'))
  const hash = createHash('sha256').update('start()').digest('base64')
  // The second script has no text of its own, so it adds no hash and is covered by 'self'.
  expect(headers.get('content-security-policy')?.split('; ')).toEqual(
    expect.arrayContaining([`script-src 'self' 'wasm-unsafe-eval' 'sha256-${hash}'`, "frame-ancestors 'self'"]),
  )
})

test('a public form can be framed by any site, and its page says the same for every form', async () => {
  const get = (id: string) => publicFormPage(new Request(`http://localhost/forms/public/${id}`))
  expect(await get('one').text()).toBe(await get('two').text())
  expect(get('one').headers.get('content-security-policy')).toContain('frame-ancestors *')
})
