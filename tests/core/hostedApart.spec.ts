/*
 * Builds the workspace into a temporary folder, serves it from a bare file host and runs the API
 * on another port, which makes it another origin to the browser. The order is fixed: the API needs
 * the host's port for SITE_ORIGINS, and the build needs the API's address, which it takes in
 * through VITE_API_BASE_URL. Only then can a page sign in, read clients and send a file.
 */
import { execFileSync } from 'node:child_process'
import { createReadStream, existsSync, mkdtempSync, rmSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { extname, join } from 'node:path'
import { COACH, expect, startServer, test } from '../support/journey'

const TYPES: Record<string, string> = { '.js': 'text/javascript', '.css': 'text/css', '.svg': 'image/svg+xml' }

test('The workspace works as plain files on another origin than its API', async ({ browser, server }) => {
  const folder = mkdtempSync(join(tmpdir(), 'kalvoro-apart-'))
  // Any host of static files will do, as long as a path without a file answers with the page.
  const host = createServer((request, response) => {
    const file = join(folder, new URL(request.url!, 'http://host').pathname)
    // A path such as /clients has no extension and gets index.html, and so does a file that does
    // not exist.
    const isFile = extname(file) && existsSync(file)
    response.setHeader('content-type', isFile ? (TYPES[extname(file)] ?? 'application/octet-stream') : 'text/html')
    createReadStream(isFile ? file : join(folder, 'index.html')).pipe(response)
  })
  // Port 0 lets the system choose a free one, which can be read only once the host listens.
  await new Promise<void>((resolve) => host.listen(0, '127.0.0.1', resolve))
  const site = `http://127.0.0.1:${(host.address() as AddressInfo).port}`
  // The second server takes over the same data directory, so the first has to let go of it.
  await server.stop()
  const api = await startServer(server.dataDir, { SITE_ORIGINS: site })
  const build = ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn', '--bypass-lock', '--outDir', folder]
  // Blocks until the build is done, so the page never meets a half-filled folder.
  execFileSync(process.execPath, [...build, '--emptyOutDir'], {
    env: { ...process.env, VITE_API_BASE_URL: `${api.url}/api` },
    stdio: 'inherit',
  })
  const page = await browser.newPage()
  try {
    await page.goto(`${site}/login`)
    await page.getByLabel('Email').fill(COACH.email)
    await page.getByLabel('Password').fill(COACH.password)
    await page.getByRole('button', { name: 'Sign in' }).click()
    await expect(page).toHaveURL(`${site}/`)
    await page.goto(`${site}/clients`)
    await expect(page.getByText('Anna Keller').first()).toBeVisible()

    // An upload, its URL in the answer, and reading it back.
    await page.getByRole('link', { name: /^Inbox/ }).click()
    const conversations = page.getByRole('region', { name: 'Conversations' }).getByRole('listitem')
    await conversations.getByRole('button').first().click()
    // The wait begins before the click, or the event could pass unheard.
    const chooser = page.waitForEvent('filechooser')
    await page.getByRole('button', { name: 'Attach file' }).click()
    await (await chooser).setFiles({ name: 'week.txt', mimeType: 'text/plain', buffer: Buffer.from('Rest on Friday') })
    await page.getByTitle('Preview week.txt').click()
    await expect(page.getByRole('dialog').getByText('Rest on Friday')).toBeVisible()
  } finally {
    await page.close()
    await api.stop()
    host.close()
    rmSync(folder, { recursive: true, force: true })
  }
})
