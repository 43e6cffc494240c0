/*
 * These tests check that a client's week reads the same wherever a coach can see it. figuresOf
 * visits the screens one after another and gathers weight, steps, sleep and workouts into one
 * object, which is compared with the figures written down for each person in PEOPLE. The last test
 * changes a weight, a workout, a step target and the start of the week, and follows each change to
 * other screens by links and tabs. Its steps share one page and build on each other, so their
 * order matters.
 */
import type { Page } from '@playwright/test'
import { clientLocalDate } from '@/lib/base/clientDates'
import { shiftIsoDate } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { ask, expect, test } from '../support/journey'
import { addBodyWeeks, type BodyWeeks, type Somebody, weekdayOf } from './bodyWeeks'
import { assistantSays, cardOfLastWeek, openTab } from './screens'

const slotOf = (page: Page, name: string) => page.locator(`[data-slot="${name}"]`)

/** What a pattern finds in a text, or the text itself, so that a failure shows what stood there. */
const found = (text: string, pattern: RegExp) => pattern.exec(text)?.[1] ?? text

/** What every screen says of one whole week, read as a coach would: from the screens. */
async function figuresOf(page: Page, { id, full_name, week }: BodyWeeks) {
  await page.goto(`/clients/${id}?tab=cockpit`)
  const card = (slot: string) => cardOfLastWeek(page, full_name, slot)
  const glanceCard = await card('glance')
  // innerText reads once without waiting, so the card must first show its finished content. The
  // same holds for the waits before the reads further down.
  await expect(glanceCard.getByText('1 missed')).toBeVisible()
  // Line breaks become spaces, so that a pattern can reach from a label to the value below it.
  const glance = (await glanceCard.innerText()).replaceAll('\n', ' ')
  const average = (await card('daily')).locator('tr.dd-avg').last()
  // Keeps what stands before the first space, so that a unit behind the number falls away.
  const mean = async (metric: string) => found(await average.locator(`[data-col="${metric}"]`).innerText(), /^(\S+)/)
  const daily = { weight: await mean('sys-weight'), steps: await mean('sys-steps'), sleep: await mean('sys-sleep') }
  const logged = (await card('training')).getByRole('button', { name: /^Full Body/ })
  await expect(logged.first()).toBeVisible()
  const training = await logged.count()

  await openTab(page, full_name, 'Roadmap')
  const row = (await page.locator(`tr[data-week="${week}"]`).innerText()).replaceAll('\t', ' ')

  await openTab(page, full_name, 'Calendar')
  // The third day of the week is the one with the missed workout.
  const missed = page.locator(`[data-day="${shiftIsoDate(week, 2)}"]`)
  await expect(page.locator('[data-day]').first()).toBeVisible()
  // If the week lies in the month before, its day may not be on the page yet. The first day cell
  // is waited for beforehand, or an empty calendar would be taken for the wrong month.
  if ((await missed.count()) === 0) await page.getByRole('button', { name: 'Previous month' }).click()
  await expect(missed).toContainText('Missed')

  await openTab(page, full_name, 'Metrics')
  await expect(page.getByText('vs week before')).toBeVisible()
  const metrics = (await page.getByRole('main').innerText()).replaceAll('\n', ' ')
  await page.getByRole('button', { name: 'Training Center' }).click()
  await openTab(page, full_name, 'Workouts')
  const center = await page.getByRole('list', { name: 'Weeks' }).innerText()

  const { clients } = await ask(page, '/dashboard/consistency')
  const home = clients.find((client: { client_id: string }) => client.client_id === id)
  const overview = await assistantSays(page, id, 'Summary of the last month')
  // Each value is cut out of its screen's text by the words around it. For the roadmap, whatever
  // follows the date is split at spaces and the pieces with a digit are kept, which drops loose
  // units and keeps "3/4" and "0'".
  return {
    glance: {
      weight: found(glance, /Weight ([\d.]+ \w+)/),
      change: found(glance, /([−+]\S+ \w+) vs week before/),
      steps: found(glance, /Steps (\S+)/),
      sleep: found(glance, /Sleep (\S+ h)/),
      workouts: found(glance, /Workouts (\S+)/),
    },
    daily,
    roadmap: found(row, /\d{1,2} \w{3}\s+([\s\S]+?)\s*$/)
      .split(/\s+/)
      .filter((text) => /\d/.test(text)),
    trainingCard: training,
    trainingCenter: found(center, /1 week ago\s+(.+)/),
    // The week that runs has one weight: held against it, the whole week shows in the difference.
    metrics: found(metrics, /This week average (.+?) Trend/),
    coachsHome: `${home?.training.history.at(-1)}%`,
    assistant: found(overview, /Weight: .*, (.+) on/),
  }
}

/**
 * The expected figures fit these averages: the first two weights give 81.1 for the week before,
 * the third, fifth and sixth give 80.17 for the whole week, and the last stands alone in the
 * running week. The fourth, 80.7, does not enter.
 */
const KILOGRAMS: Somebody['weights'] = [81.3, 80.9, 80.4, 80.7, 80.2, 79.9, 79.6]
/**
 * From 81.1 to 80.17 is −0.93, or −1.15%, and the glance rounds the same change to −0.9. The
 * running week's 79.6 lies 0.57 below, shown as −0.6. Three of four workouts make the 75%. People
 * whose figures differ override single entries of this object, so a change here reaches all of
 * them.
 */
const IN_KILOGRAMS = {
  glance: { weight: '80.2 kg', change: '−0.9 kg', steps: '8.1k', sleep: '7.2 h', workouts: '3/4' },
  daily: { weight: '80.2', steps: '8,133', sleep: '7.2' },
  roadmap: ['80.2', '−0.93', '−1.15%', '8.1k', "0'", '3/4'],
  trainingCard: 3,
  trainingCenter: '3 / 4 workouts',
  metrics: '79.6kg vs week before −0.6kg',
  coachsHome: '75%',
  assistant: '79.6 kg',
}

// At any hour it is another day than in Greenwich for one of the last two.
const PEOPLE: [Somebody, Awaited<ReturnType<typeof figuresOf>>][] = [
  [
    {
      full_name: 'Mette Falk',
      timezone: 'Europe/Athens',
      unit_system: 'metric',
      // Their week comes to 80.05, which binary numbers miss by a hair.
      weights: [81.3, 80.9, 80.3, 80.7, 80.05, 79.8, 79.6],
    },
    {
      ...IN_KILOGRAMS,
      glance: { ...IN_KILOGRAMS.glance, weight: '80.1 kg', change: '−1.0 kg' },
      daily: { ...IN_KILOGRAMS.daily, weight: '80.1' },
      roadmap: ['80.1', '−1.05', '−1.29%', '8.1k', "0'", '3/4'],
      metrics: '79.6kg vs week before −0.5kg',
    },
  ],
  [
    {
      full_name: 'Aroha Reed',
      timezone: 'Pacific/Kiritimati',
      unit_system: 'metric',
      check_in_day: 'Sunday',
      weights: KILOGRAMS,
    },
    IN_KILOGRAMS,
  ],
  [
    {
      full_name: 'Iggy Stone',
      timezone: 'Pacific/Pago_Pago',
      unit_system: 'imperial',
      check_in_day: 'Thursday',
      weights: [179.2, 178.4, 177.3, 177.9, 176.8, 176.1, 175.5],
    },
    {
      ...IN_KILOGRAMS,
      glance: { ...IN_KILOGRAMS.glance, weight: '176.7 lb', change: '−2.1 lb' },
      // Daily Data and the roadmap are in kilograms, and say so.
      roadmap: ['80.2', '−0.94', '−1.16%', '8.1k', "0'", '3/4'],
      metrics: '175.5lb vs week before −1.2lb',
      assistant: '175.5 lb',
    },
  ],
]

// One test for each person. The time zone is part of the title, so two people in the same zone
// would clash.
for (const [person, figures] of PEOPLE) {
  test(`every screen tells the same week of a client in ${person.timezone}`, async ({ coach }) => {
    // The whole object is compared at once, so a failure lists each screen that disagrees, not
    // just the first.
    expect(await figuresOf(coach, await addBodyWeeks(coach, person))).toEqual(figures)
  })
}

test('what changes on one screen shows on the others without a reload', async ({ coach }) => {
  test.setTimeout(240_000)
  const timezone = 'Pacific/Pago_Pago'
  // Today in the client's zone, which can be another date than on the machine that runs the test.
  const today = clientLocalDate(timezone)
  // Their week began two days ago, whatever day it is.
  const { id } = await addBodyWeeks(coach, {
    full_name: 'Iggy Stone',
    timezone,
    unit_system: 'imperial',
    check_in_day: weekdayOf(shiftIsoDate(today, -2)),
    weights: [179.2, 178.4, 177.3, 177.9, 176.8, 176.1, 175.5],
  })
  await ask(coach, `/clients/${id}/forms`, 'POST', {
    name: 'Weekly',
    category: 'check_in',
    replace: true,
    source_form_id: null,
    fields_json: [{ id: 'mood', type: 'text', label: 'How was your week?' }],
    check_in_day: weekdayOf(shiftIsoDate(today, -2)),
  })
  await ask(coach, '/dashboard/layout', 'PUT', { widgets: [{ type: 'comp', size: 'L' }] })
  // Both locators are looked up anew at each use, so they stay valid while the steps move between
  // screens.
  const glance = slotOf(coach, 'glance')
  const dialog = coach.getByRole('dialog')
  /** The client's line in a band of the coach's home, reached by a link. */
  async function lineAtHome(band: 'Low' | 'High') {
    // Goes by the link and not by address: a fresh page load would fetch everything again and hide
    // a screen that kept old figures.
    await coach.getByRole('link', { name: 'Dashboard' }).click()
    await coach.getByRole('button', { name: 'View clients' }).click()
    await dialog.getByRole('button', { name: band }).first().click()
    return dialog.getByRole('row', { name: /Iggy Stone/ })
  }
  // The data above was written past the page, so one reload brings it in. It has to come before
  // the first change, as none is allowed afterwards.
  await coach.reload()
  const line = await lineAtHome('Low')
  await expect(line).toContainText('0%')
  await line.getByRole('button', { name: 'Open profile' }).click()
  await openTab(coach, 'Iggy Stone', 'Progress')
  // The s flag lets the dot cross line breaks between the workouts and the weight.
  await expect(glance).toContainText(/0\/1.*175.5 lb/s)

  await test.step('a weight, late in the evening or early in the morning', async () => {
    await openTab(coach, 'Iggy Stone', 'Metrics')
    await coach.getByRole('button', { name: 'Add Entry' }).click()
    // The running week now holds 175.5 and 172, which average 173.75: 173.8 lb at a glance and
    // 78.8 kg in Daily Data and the roadmap.
    await dialog.getByLabel('Weight (lb)').fill('172')
    await dialog.getByRole('button', { name: 'Save' }).click()
    await expect(coach.getByText(`Weight on ${formatDayLabel(today)}`)).toBeVisible()
    await expect(dialog).toHaveCount(0)
    await openTab(coach, 'Iggy Stone', 'Progress')
    await expect(glance).toContainText('173.8 lb')
    await expect(slotOf(coach, 'daily').locator('tr.dd-avg [data-col="sys-weight"]').first()).toContainText('78.8')
    await openTab(coach, 'Iggy Stone', 'Roadmap')
    await expect(coach.getByRole('row', { name: /This week/ })).toContainText('78.8')
  })

  await test.step('a workout', async () => {
    await openTab(coach, 'Iggy Stone', 'Calendar')
    const workout = coach
      .locator(`[data-day="${shiftIsoDate(today, -2)}"]`)
      .getByRole('button', { name: /^Full Body/ })
      .first()
    // The pointer is put on the workout before its actions are used; their button is found through
    // the parent element.
    await workout.hover()
    await workout.locator('..').getByRole('button', { name: 'Actions' }).click()
    await coach.getByRole('menuitem', { name: 'Log workout' }).click()
    await coach.getByRole('button', { name: 'Save workout' }).click()
    await expect(coach.getByText('Workout logged')).toBeVisible()
    await openTab(coach, 'Iggy Stone', 'Roadmap')
    await expect(coach.getByRole('row', { name: /This week/ })).toContainText('1/1')
    await openTab(coach, 'Iggy Stone', 'Progress')
    await expect(glance).toContainText('1/1')
    // The client has moved from the low band to the high one with the workout logged. Opening the
    // profile from there also puts the page where the next step begins.
    await (await lineAtHome('High')).getByRole('button', { name: 'Open profile' }).click()
  })

  await test.step('a step target', async () => {
    await coach.getByRole('button', { name: 'Edit Steps' }).click()
    // Entered in thousands. The new target counts from today, the third day of the week, so the
    // lower bound is (2 × 8,000 + 5 × 11,000) / 7 = 10,143, shown as 10.1.
    await coach.getByLabel('Min').fill('11')
    await coach.getByRole('button', { name: 'Save', exact: true }).click()
    // Leaving while it is saved would be asked about.
    await expect(coach.getByLabel('Min')).toHaveCount(0)
    await openTab(coach, 'Iggy Stone', 'Progress')
    // Two days at 8,000 and five at 11,000.
    await expect(glance).toContainText('goal 10.1-12k')
  })

  await test.step('the day on which weeks begin', async () => {
    await openTab(coach, 'Iggy Stone', 'Dashboard')
    await coach
      .getByRole('button', { name: /Check-in/ })
      .first()
      .click()
    await coach.getByRole('combobox', { name: 'Check-in Day' }).click()
    // With the week starting today, the earlier weight of 175.5 falls into the week before, and
    // today's 172 is left as the average.
    await coach.getByRole('option', { name: weekdayOf(today) }).click()
    await expect(coach.getByText('Check-in day updated')).toBeVisible()
    // The closing list gives the focus back first.
    await expect(coach.getByRole('combobox', { name: 'Check-in Day' })).toBeFocused()
    await coach.keyboard.press('Escape')
    await expect(dialog).toHaveCount(0)
    await openTab(coach, 'Iggy Stone', 'Progress')
    await expect(glance).toContainText('172.0 lb')
  })
})
