import type { Page } from '@playwright/test'

const MOST_OF_A_PAGE = 4

/**
 * Opens some dialogs, popovers and menus of the page as it stands, by keyboard, and closes them again; what stands on
 * several pages, once. Lists what the fault finder sees meanwhile, and from where the focus doesn't return.
 */
export function openPopups(page: Page, faultsSoFar: () => Promise<string[]>): () => Promise<string[]> {
  const opened: string[] = []
  return async () => {
    const faults = await faultsSoFar()
    const place = await page.evaluate(placeOnScreen)
    for (const ofPage: string[] = []; ofPage.length < MOST_OF_A_PAGE; ) {
      const name = await page.evaluate(focusNextOpener, { opened, ofPage })
      if (!name) break
      opened.push(name)
      ofPage.push(name)
      await page.keyboard.press('Enter')
      await page.evaluate(untilOpen)
      const found = await faultsSoFar()
      // Some buttons lead to another page, or to an editor of the whole screen, which Escape doesn't close.
      if ((await page.evaluate(placeOnScreen)) !== place) break
      await page.keyboard.press('Escape')
      found.push(...(await page.evaluate(faultsOfClosing)))
      faults.push(...found.map((fault) => `"${name}": ${fault}`))
    }
    return faults
  }
}

const placeOnScreen = () => location.pathname + (document.querySelector('[data-fills-screen]') ? ', editor' : '')

/** Of "Actions for Ana" and "Actions for Ben" it takes one. */
function focusNextOpener({ opened, ofPage }: { opened: string[]; ofPage: string[] }) {
  const kindOf = (name: string) => name.split(/\s+/, 2).join(' ')
  // In an editor such buttons add a row, or create the record.
  const isEditor = /\/(new|edit|builder)\b/.test(location.pathname)
  document.querySelector('[data-opener]')?.removeAttribute('data-opener')
  for (const button of document.querySelectorAll<HTMLButtonElement>('button:not(:disabled)')) {
    const name = (button.ariaLabel ?? button.textContent).trim()
    const isOpener = button.ariaHasPopup || (!isEditor && /^(add|assign|compare|invite|new) /i.test(name))
    if (!isOpener || opened.includes(name) || ofPage.some((other) => kindOf(other) === kindOf(name))) continue
    button.focus()
    if (document.activeElement !== button) continue
    button.setAttribute('data-opener', '')
    return name
  }
  return null
}

/** Before its code has loaded, a dialog doesn't hear Escape. Some buttons open nothing. */
async function untilOpen() {
  const limit = Date.now() + 2000
  while (document.activeElement?.matches('[data-opener]:not([aria-expanded="true"])') && Date.now() < limit) {
    await new Promise((resolve) => setTimeout(resolve, 10))
  }
}

/** The focus goes back to the button, or on to a field that the choice is for. */
async function faultsOfClosing() {
  const limit = Date.now() + 3000
  const hasReturned = ({ activeElement }: Document) =>
    activeElement?.hasAttribute('data-opener') ||
    !(activeElement === document.body || activeElement?.closest('[role="dialog"], [role="menu"], [role="listbox"]'))
  while (!hasReturned(document)) {
    if (Date.now() > limit) return ['Escape does not bring the focus back']
    await new Promise((resolve) => setTimeout(resolve, 10))
  }
  return []
}
