/*
 * Opens pages with long names on a tablet and a phone and checks that no text is cut off. The same
 * test runs once for each viewport, and expectWhole compares the size of each text with that of
 * its box.
 */
import type { Locator } from '@playwright/test'
import { expect, test } from '../support/journey'

const LONG_NAME = 'Ιωάννης-Αλέξανδρος Τριανταφυλλόπουλος'

/** Neither an ellipsis nor a limit of lines hides a part of any of these texts. */
async function expectWhole(texts: Locator) {
  // Reading all the texts does not wait, and an empty list would pass, so one has to be visible
  // first.
  await expect(texts.first()).toBeVisible()
  // A little slack allows for rounding: in a box 200 px wide, a text of 201 passes and one of 202
  // counts as cut.
  const cut = await texts.evaluateAll((all) =>
    all
      .filter((text) => text.scrollWidth > text.clientWidth + 1 || text.scrollHeight > text.clientHeight + 2)
      .map((text) => text.textContent),
  )
  expect(cut).toEqual([])
}

for (const [device, viewport] of Object.entries({
  tablet: { width: 1024, height: 768 },
  phone: { width: 390, height: 844 },
})) {
  test.describe(`on a ${device}`, () => {
    test.use({ viewport, hasTouch: true, isMobile: true })

    test('long names can be read in full, since a finger gets no tooltip', async ({ coach }) => {
      // The search has neither capitals nor accents, yet has to find the accented name.
      await coach.goto('/clients?q=τριανταφυλλοπουλος')
      await coach.getByRole('link', { name: LONG_NAME }).first().tap()
      await expect(coach.getByRole('heading', { name: LONG_NAME })).toBeVisible()
      await expectWhole(coach.getByText(LONG_NAME, { exact: true }).filter({ visible: true }))
      if (device === 'tablet') {
        await expect(coach.getByRole('button', { name: `Close ${LONG_NAME}` })).toBeInViewport({ ratio: 1 })
        await expect(coach.getByRole('tab').last()).toBeInViewport({ ratio: 1 })
      }

      await coach.goto('/messages')
      await coach.getByRole('searchbox').fill('τριανταφυλλοπουλος')
      await expectWhole(coach.getByText(LONG_NAME, { exact: true }))

      await coach.goto('/exercise-library')
      await expectWhole(coach.getByRole('heading', { name: /^Alternating/ }))

      await coach.goto('/master-workouts')
      await coach.getByRole('button', { name: /list/i }).tap()
      await expectWhole(coach.getByRole('table').getByText(/^Ενδυνάμωση/))
    })
  })
}
