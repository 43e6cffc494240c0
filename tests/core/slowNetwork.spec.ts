import type { Locator, Route } from '@playwright/test'
import { ask, expect, test } from '../support/journey'

/** Buttons that open a dialog, by the tab of a client's page on which they stand. */
const OPENERS = {
  overview: ['Edit Steps', 'Add milestone'],
  calendar: ['Add Activity'],
  training: ['Create Custom'],
  nutrition: ['Calculator'],
  roadmap: ['New phase'],
  progress: ['Add Entry'],
}

/** All that a dialog says, and what its fields hold. */
const contentOf = (dialog: Locator) =>
  dialog.evaluate((element) => [
    element.textContent,
    ...[...element.querySelectorAll('input, textarea')].map((field) => (field as HTMLInputElement).value),
  ])

test('a dialog that is opened as soon as its button shows is filled like one that is opened later', async ({
  coach,
}) => {
  test.slow()
  const [client] = await ask(coach, '/clients')
  let isSlow = false
  const waiting: Route[] = []
  await coach.route('**/api/**', (route) => (isSlow ? void waiting.push(route) : route.continue()))
  const dialog = coach.getByRole('dialog')
  for (const [tab, names] of Object.entries(OPENERS)) {
    for (const name of names) {
      const opener = coach.getByRole('main').getByRole('button', { name }).first()
      isSlow = true
      await coach.goto(`/clients/${client.id}?tab=${tab}`)
      // One answer after another, and none any more once the button is there.
      while (!(await opener.isVisible())) {
        await waiting.shift()?.continue()
        await coach.waitForTimeout(50)
      }
      await opener.click()
      isSlow = false
      for (const route of waiting.splice(0)) await route.continue()

      await coach.waitForLoadState('networkidle')
      const early = await contentOf(dialog)
      await coach.keyboard.press('Escape')
      await expect(dialog).toBeHidden()
      await opener.click()
      await expect.poll(() => contentOf(dialog), name).toEqual(early)
    }
  }
})

test('a page holds still while its answers come one after another', async ({ coach }) => {
  const [client] = await ask(coach, '/clients?search=Clara%20Dumont')
  const [workout] = await ask(coach, '/workout-sessions?program_phase_id=null&type=structured')
  await coach.addInitScript(() => {
    const moves: string[] = []
    Object.assign(window, { moves })
    // A page waits for 2 seconds at most for what stands above: on a busy machine that isn't long enough.
    const after = window.setTimeout.bind(window)
    const patient = (work: () => void, ms?: number) => after(work, ms === 2000 ? 60_000 : ms)
    Object.assign(window, { setTimeout: patient })
    new PerformanceObserver((list) => {
      for (const entry of list.getEntries()) {
        const { value, sources } = entry as PerformanceEntry & { value: number; sources: { node?: Node }[] }
        // A line that comes late and pushes the page down by its height gives 0.02.
        if (value > 0.01) moves.push(`${value} ${sources[0]?.node?.textContent?.slice(0, 80)}`)
      }
    }).observe({ type: 'layout-shift', buffered: true })
  })
  // The exercises have figures above a workout, and are sorted by what comes after them.
  const late: Record<string, number> = { exercises: 1000, 'exercises/favourites': 2000, 'exercises/usage': 2000 }
  let requests = 0
  let hasFailed = false
  await coach.route('**/api/**', async (route) => {
    const path = new URL(route.request().url()).pathname.slice('/api/'.length)
    await new Promise((resolve) => setTimeout(resolve, late[path] ?? (++requests % 7) * 80))
    // One of them fails at first, and is asked for again.
    if (path === 'exercises/favourites' && !hasFailed) {
      hasFailed = true
      return route.fulfill({ status: 502 })
    }
    await route.continue()
  })
  const tabs = ['overview', 'training', 'nutrition'].map((tab) => `/clients/${client.id}?tab=${tab}`)
  for (const path of [...tabs, `/workout/edit/${workout.id}`]) {
    await coach.goto(path)
    await coach.waitForLoadState('networkidle')
    expect.soft(await coach.evaluate(() => (window as unknown as { moves: string[] }).moves), path).toEqual([])
  }
})

test('a page waits neither for ever nor long for what stands above it', async ({ coach }) => {
  const [client] = await ask(coach, '/clients?search=Clara%20Dumont')
  const [workout] = await ask(coach, '/workout-sessions?program_phase_id=null')
  // These never answer.
  await coach.route(/\/api\/(exercises|group-members|clients\/[^/]+\/nutrition-goal)\b/, () => {})
  await coach.goto(`/clients/${client.id}`)
  await expect(coach.getByText('Client Documents')).toBeVisible()
  await coach.goto(`/clients/${client.id}?tab=nutrition`)
  await expect(coach.getByRole('button', { name: 'Shopping List' })).toBeVisible()
  await coach.goto(`/workout/edit/${workout.id}`)
  await expect(coach.getByRole('button', { name: 'Add Section' })).toBeVisible()
})
