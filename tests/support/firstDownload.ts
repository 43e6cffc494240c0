import { brotliCompressSync } from 'node:zlib'
import type { BrowserContext, Response } from '@playwright/test'

/** The JavaScript that a browser with an empty cache asks for until the page stands, in KB, compressed as the server does. */
export async function firstDownload(context: BrowserContext, path: string, stands: string): Promise<number> {
  const page = await context.newPage()
  const scripts: Response[] = []
  page.on('response', (response) => response.request().resourceType() === 'script' && scripts.push(response))
  await page.goto(path)
  const moment = await page.waitForFunction(
    (stands) => document.querySelector(stands) && !document.querySelector('main .animate-pulse') && Date.now(),
    stands,
    { polling: 'raf' },
  )
  const stood = (await moment.jsonValue()) as number
  await page.waitForLoadState('networkidle')
  const needed = scripts.filter((script) => script.request().timing().startTime < stood)
  const sizes = await Promise.all(needed.map(async (script) => brotliCompressSync(await script.body()).length))
  await page.close()
  return sizes.reduce((sum, size) => sum + size, 0) / 1000
}

/** In KB. */
export const MOST_JAVASCRIPT = { signIn: 130, dashboard: 200 }
