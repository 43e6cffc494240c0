import type { Page, Request } from '@playwright/test'
import { criticalFindings } from './accessibility'

export const LOADING_SIGNS = '.animate-pulse, .animate-spin'
const LOAD_LIMIT_MS = 30_000

/** Watches a page from now on. The function returned waits until it has filled, and lists what is wrong since its last call. */
export function watchForFaults(page: Page): () => Promise<string[]> {
  const faults: string[] = []
  const pending = new Set<Request>()
  page.on('pageerror', (error) => faults.push(`script error: ${error.message}`))
  page.on('console', (message) => {
    // React and the router catch errors and only log them. "Not found" is logged too, and is often the right answer.
    const isScriptError = message.type() === 'error' && !/^(Failed to load resource|404 Error)/.test(message.text())
    if (isScriptError) faults.push(`script error: ${message.text().slice(0, 300)}`)
  })
  page.on('response', (response) => {
    if (response.status() >= 500) faults.push(`${response.status()} from ${new URL(response.url()).pathname}`)
  })
  page.on('request', (request) => ['fetch', 'script'].includes(request.resourceType()) && pending.add(request))
  page.on('requestfinished', (request) => pending.delete(request))
  page.on('requestfailed', (request) => pending.delete(request))
  // The requests of a document that was left never end.
  page.on('request', (request) => request.isNavigationRequest() && !request.frame().parentFrame() && pending.clear())

  return async () => {
    const limit = Date.now() + LOAD_LIMIT_MS
    // Twice in a row, since one response often leads to the next request.
    for (let quiet = 0; quiet < 2; ) {
      quiet = (await page.evaluate(showsContent, LOADING_SIGNS)) && pending.size === 0 ? quiet + 1 : 0
      if (quiet === 0 && Date.now() > limit) return [...faults.splice(0), 'never finishes loading']
    }
    faults.push(...(await page.evaluate(sidewaysOverflow)), ...(await criticalFindings(page)))
    return faults.splice(0)
  }
}

export async function showsContent(loadingSigns: string) {
  await new Promise((resolve) => setTimeout(resolve, 25))
  const isLoading = [...document.querySelectorAll(loadingSigns)].some((sign) => sign.checkVisibility())
  // An editor that opens as a dialog leaves the page behind it empty.
  const content = document.querySelector('[role="dialog"]') ?? document.querySelector('main') ?? document.body
  return !isLoading && content.textContent.trim() !== ''
}

/** In the shell `main` is what scrolls, and it cuts off what is too wide. */
function sidewaysOverflow() {
  for (const animation of document.getAnimations()) {
    if (Number.isFinite(animation.effect?.getComputedTiming().endTime)) animation.finish()
  }
  return [...document.querySelectorAll('html, main')]
    .filter((area) => area.scrollWidth > area.clientWidth + 1)
    .map((area) => `<${area.localName}> is ${area.scrollWidth - area.clientWidth} px too wide`)
}
