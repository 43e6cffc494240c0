/*
 * Checks that unsaved workouts outlive their tabs. Drafts lie in `localStorage`, which the tabs of
 * one context share, so the untouched `page` can watch what the others write. Two tabs are lost in
 * different ways, and later tabs are offered their work, bring it back and save it. The steps
 * depend on each other: a draft has to be written before its tab goes, and its tab has to be gone
 * before it is offered.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { ask, expect, test } from '../support/journey'

const name = (tab: Page) => tab.getByPlaceholder('Workout name')
const offer = (tab: Page) => tab.getByRole('alertdialog', { name: 'Unsaved changes found' })
/**
 * Searches the stored values for the text, whatever their keys. Closing a tab before this holds
 * could lose the draft.
 */
const inBrowser = (page: Page, text: string) =>
  page.waitForFunction((text) => Object.values(localStorage).some((value) => value.includes(text)), text)

async function openBuilder(context: BrowserContext) {
  const tab = await context.newPage()
  await tab.goto('/workout/new/structured')
  await name(tab).waitFor()
  return tab
}

test('two new workouts, one in a closed tab and one in a crashed tab, are both offered again', async ({
  coach: page,
  context,
}) => {
  test.slow()
  const closed = await openBuilder(context)
  await name(closed).fill('Closed by mistake')
  await inBrowser(page, 'Closed by mistake')

  // Work that is still being edited is not offered to another tab.
  const crashed = await openBuilder(context)
  await name(crashed).fill('Lost in a crash')
  await crashed.getByRole('button', { name: 'Add Back Squat', exact: true }).click()
  await inBrowser(page, 'Back Squat')
  await expect(offer(crashed)).toBeHidden()

  await closed.close()
  // Listens before the crash is set off, or the event could pass unnoticed.
  const crash = crashed.waitForEvent('crash')
  ;(await context.newCDPSession(crashed)).send('Page.crash').catch(() => {})
  await crash
  // `waitForFunction` would take the promise itself for a yes.
  await expect.poll(() => page.evaluate(async () => (await navigator.locks.query()).held)).toEqual([])

  const first = await openBuilder(context)
  const rows = offer(first).getByRole('listitem')
  await expect(rows).toHaveCount(2)
  await rows.filter({ hasText: 'Lost in a crash' }).getByRole('button', { name: 'Bring back' }).click()
  await expect(first.locator('[data-exercise-row-id]')).toContainText(['Back Squat'])
  await first.keyboard.press('Control+s')
  await expect(first).toHaveURL('/master-workouts')

  const second = await openBuilder(context)
  // One entry is left: saving the first workout took its draft away and left the other alone.
  await expect(offer(second).getByRole('listitem')).toHaveText([/Closed by mistake/])
  await offer(second).getByRole('button', { name: 'Bring back' }).click()
  await second.getByRole('button', { name: 'Save Workout' }).click()
  await expect(second).toHaveURL('/master-workouts')

  const library: { name: string }[] = await ask(page, '/workout-sessions?program_phase_id=null')
  // Two in total, so neither was lost or stored twice.
  expect(library.filter((workout) => /crash|mistake/.test(workout.name))).toHaveLength(2)
  expect(await page.evaluate(() => Object.keys(localStorage).filter((key) => key.startsWith('unfinished:')))).toEqual(
    [],
  )
})
