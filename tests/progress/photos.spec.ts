/*
 * Covers the photo comparison: automatic alignment by a model in the browser, hiding faces, and
 * exporting before and after pictures. Requests are intercepted throughout, to block the outside
 * world, to take the model away, or to serve made-up photos. Routes have to be in place before the
 * comparison is opened, because it starts its work at once.
 */
import { readFileSync } from 'node:fs'
import type { Page } from '@playwright/test'
import { criticalFindings } from '../support/accessibility'
import { ask, expect, test } from '../support/journey'

/** Opens the comparison of a client's photos, which looks for bodies at once. */
async function compare(coach: Page, name: string) {
  const [client] = (await ask(coach, '/clients')).filter((one: { full_name: string }) => one.full_name === name)
  await coach.goto(`/clients/${client.id}?tab=cockpit`)
  await coach.locator('[data-slot="photos"]').getByRole('button', { name: 'Compare' }).click()
  await expect(coach.getByRole('dialog', { name: 'Compare progress photos' })).toBeVisible()
}

/**
 * Answers requests for the model file with 404, so the page has to manage without it.
 */
const withoutModel = (coach: Page) => coach.route('**/*.tflite', (route) => route.fulfill({ status: 404 }))

/**
 * Gives the height on screen of the shoulder line in each photo, in page order. Equal numbers mean
 * that the shoulders are level.
 */
const shoulders = (coach: Page) =>
  coach.getByTestId('line-Shoulders').evaluateAll((lines) => lines.map((line) => line.getBoundingClientRect().top))

test('photos from two distances come to one shoulder line without the internet, and are saved as one picture', async ({
  coach,
  baseURL,
}) => {
  // The model runs on the processor here, and is held up by whatever runs beside it.
  test.slow()
  const elsewhere: string[] = []
  // Requests to other hosts are noted and cut off. Data and blob URLs have other protocols and
  // pass, so pictures made in the page still load.
  await coach.route(
    (url) => !url.href.startsWith(baseURL!) && url.protocol.startsWith('http'),
    (route) => {
      elsewhere.push(route.request().url())
      return route.abort()
    },
  )
  await compare(coach, 'Anna Keller')
  const align = coach.getByRole('button', { name: 'Auto-aligned · see original' })
  await expect(align).toBeVisible({ timeout: 60_000 })

  await coach.getByRole('button', { name: 'Lines' }).click()
  const [left, right] = await shoulders(coach)
  // Aligned lines may differ by rounding, not by more.
  expect(Math.abs(left! - right!)).toBeLessThan(1.5)
  await align.click()
  const [leftAsTaken, rightAsTaken] = await shoulders(coach)
  // The photos as taken must be clearly apart, or the check above would also pass if nothing had
  // been aligned.
  expect(Math.abs(leftAsTaken! - rightAsTaken!)).toBeGreaterThan(10)
  await coach.getByRole('button', { name: 'Original · auto-align' }).click()

  await coach.getByRole('button', { name: 'Hide face' }).click()
  await coach.getByLabel('Darken background').fill('60')
  await expect(coach.getByTestId('hidden-face')).toHaveCount(2)
  await expect(coach.getByTestId('darkened-background')).toHaveCount(2)
  // Filling the slider leaves the focus on it, where arrow keys would change its value. Tab moves
  // on first, so that the arrows change the pose.
  await coach.keyboard.press('Tab')
  await coach.keyboard.press('ArrowDown')
  await expect(coach.getByRole('tab', { name: 'Side, relaxed' })).toHaveAttribute('aria-selected', 'true')
  // Back to the first pose, which the file name below expects.
  await coach.keyboard.press('ArrowUp')
  expect(await criticalFindings(coach)).toEqual([])

  await coach.getByRole('button', { name: 'Before / After' }).click()
  const panel = coach.getByRole('dialog', { name: 'Before and after images' })
  const save = panel.getByRole('button', { name: 'Download PNG' })
  await expect(save).toBeEnabled({ timeout: 60_000 })
  // The download is awaited before the click is made, as the event could otherwise pass unnoticed.
  const [download] = await Promise.all([coach.waitForEvent('download'), save.click()])
  expect(download.suggestedFilename()).toBe('before-after_front-relaxed_4x5.png')
  const png = readFileSync(await download.path())
  // A PNG starts with 8 bytes of signature, then 4 of length and 4 of chunk type, so the width
  // stands at byte 16 and the height at 20. 1080 by 1350 is the 4x5 of the name.
  expect([png.readUInt32BE(16), png.readUInt32BE(20)]).toEqual([1080, 1350])
  await coach.keyboard.press('Escape')
  await expect(panel).toBeHidden()
  await expect(coach.getByRole('button', { name: 'Hide face' })).toHaveAttribute('aria-pressed', 'true')

  const models: string[] = []
  // Registered after the first run, so it counts model requests of the second opening alone. That
  // one must find the alignment without loading the model, while elsewhere has been collecting
  // since the start.
  coach.on('request', (request) => request.url().includes('tflite') && models.push(request.url()))
  await compare(coach, 'Anna Keller')
  await expect(align).toBeVisible()
  expect([models, elsewhere]).toEqual([[], []])
})

test('without the model photos show as they were uploaded', async ({ coach }) => {
  // Any native browser dialog fails the test; trouble has to be told within the page.
  coach.on('dialog', (dialog) => {
    throw new Error(`The browser says: ${dialog.message()}`)
  })
  await withoutModel(coach)
  await compare(coach, 'Anna Keller')
  await expect(coach.getByRole('button', { name: 'Original', exact: true })).toBeDisabled({ timeout: 30_000 })
  await expect(coach.getByRole('img', { name: /^Front, relaxed/ })).toHaveCount(2)
  await coach.getByRole('button', { name: 'Hide face' }).click()
  await coach.getByRole('button', { name: 'Before / After' }).click()
  // A picture that still shows a face says so.
  await expect(coach.getByText(/^No face .* to hide in these photos:/)).toBeVisible()
})

test('each pose has its own picture, also in Greek; one that fails is told, and what is shown keeps its name', async ({
  coach,
}) => {
  const [client] = (await ask(coach, '/clients')).filter(
    (one: { full_name: string }) => one.full_name === 'Δήμητρα Παπακωνσταντίνου',
  )
  await withoutModel(coach)
  // Read anew at each request, so changing it later lets the same photo load.
  let areLungesGone = true
  // Stands in for the photo host. The header for other origins lets a page that asks for it draw
  // the picture on a canvas and still read the result.
  await coach.route('https://photos.example/**', (route) =>
    areLungesGone && route.request().url().includes('Lunge')
      ? route.abort()
      : route.fulfill({
          contentType: 'image/svg+xml',
          headers: { 'access-control-allow-origin': '*' },
          body: '<svg xmlns="http://www.w3.org/2000/svg" width="30" height="40"/>',
        }),
  )
  for (const name of ['Μπροστά', 'Πλάι', 'Lunge']) {
    const pose = await ask(coach, '/pose-library', 'POST', { name })
    // Two dates for each pose, since a comparison needs a before and an after.
    for (const recorded_date of ['2026-11-02', '2026-12-07']) {
      const storage_path = `https://photos.example/${encodeURIComponent(name)}-${recorded_date}.svg`
      const photo = { client_id: client.id, media_type: 'photo', pose_id: pose.id, recorded_date, storage_path }
      await ask(coach, '/client-media-entries', 'POST', photo)
    }
  }
  await compare(coach, client.full_name)
  await coach.getByRole('button', { name: 'Before / After' }).click()
  const panel = coach.getByRole('dialog', { name: 'Before and after images' })
  await expect(panel.getByRole('img', { name: 'Μπροστά' })).toBeVisible()
  await panel.getByText('Lunge').click()
  // Lunge was added and the first pose is now taken away, which leaves a pose whose photos do not
  // load. The earlier picture stays visible beside the error.
  await panel.getByText('Μπροστά').click()
  await expect(panel.getByRole('alert')).toContainText('Could not draw the image')
  const [download] = await Promise.all([
    coach.waitForEvent('download'),
    panel.getByRole('button', { name: 'Download PNG' }).click(),
  ])
  // The middle of the name belongs to the pose, as in front-relaxed above. It is empty here
  // because the picture still shown has a Greek name; the failed Lunge must not lend it its own.
  expect(download.suggestedFilename()).toBe('before-after__4x5.png')
  areLungesGone = false
  await panel.getByRole('button', { name: 'Try again' }).click()
  await expect(panel.getByRole('img', { name: 'Lunge' })).toBeVisible()

  await panel.getByRole('button', { name: 'All poses', exact: true }).click()
  await expect(panel.getByRole('img', { name: 'Μπροστά' })).toBeVisible()
  // Separate pictures at first; the next click joins them into a single one.
  await expect(panel.getByRole('img', { name: 'Πλάι' })).toHaveCount(1)
  await panel.getByText('All poses in one').click()
  await expect(panel.getByRole('img')).toHaveCount(1)
  await expect(panel.getByRole('img', { name: 'All poses' })).toBeVisible()
})
