import AxeBuilder from '@axe-core/playwright'
import type { Page } from '@playwright/test'

/** What axe rates as critical on the page as it stands, and dialogs without a name: a line for each rule. */
export async function criticalFindings(page: Page): Promise<string[]> {
  // Loading axe's script takes longer than running it, so a document gets it once.
  const axeSource = (await page.evaluate(() => 'axe' in window)) ? ';' : undefined
  const { violations } = await new AxeBuilder({ page, axeSource })
    // Otherwise each run opens a second tab, which is needed only for frames from other origins.
    .setLegacyMode()
    .options({ resultTypes: ['violations'], iframes: false })
    // Never critical, and most of the time of a run.
    .disableRules(['color-contrast', 'region'])
    .analyze()
  return violations
    .filter(({ id, impact }) => impact === 'critical' || id === 'aria-dialog-name')
    .map(({ id, help, nodes }) => `${id} (${nodes.length}×): ${help}: ${nodes[0]?.html.slice(0, 300)}`)
}
