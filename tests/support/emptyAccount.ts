import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { test as base, type Page } from '@playwright/test'
import { startServer } from './server'

/** `coach` is the page of somebody who has just signed up, on a server that held nothing before. */
export const test = base.extend<{ coach: Page }>({
  coach: async ({ browser, contextOptions }, use) => {
    const dataDir = mkdtempSync(join(tmpdir(), 'kalvoro-empty-'))
    const server = await startServer(dataDir, { DEMO: 'off' })
    const context = await browser.newContext({ ...contextOptions, baseURL: server.url })
    const page = await context.newPage()
    await page.goto('/register')
    await page.getByLabel('Full name').fill('Nora Lind')
    await page.getByLabel('Email').fill('nora@example.com')
    await page.getByLabel('Password', { exact: true }).fill('long enough')
    await page.getByLabel('Confirm password').fill('long enough')
    await page.getByRole('button', { name: 'Create account' }).click()
    await use(page)
    await context.close()
    await server.stop()
    rmSync(dataDir, { recursive: true, force: true })
  },
})
