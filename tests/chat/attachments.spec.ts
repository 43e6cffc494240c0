/*
 * Sends files and a voice message through a conversation and checks what comes back from the
 * server. Previews are opened from the sent message, with contents made to test them: markup, a
 * long table and a page with a known picture. Uploads are made to fail or hang by catching
 * requests, and the microphone is replaced inside the page, so no device is needed.
 */
import type { Page } from '@playwright/test'
import { breakOnce, expect, test } from '../support/journey'

/**
 * Each line of markup would leave a trace if it were taken over as it stands: a blank page, a
 * password field, a foreign frame or a changed title.
 */
const NOTES = `# Week one
<style>body { display: none }</style>
<form><input name="password"></form>
<iframe src="https://elsewhere.example"></iframe>
<img src="missing.png" onerror="document.title = 'taken over'">
`
/**
 * A header and 2500 days, well above the 2000 rows that the preview shows. With the header
 * counted, day 1999 is row 2000.
 */
const WEIGHTS = ['day,kg', ...Array.from({ length: 2500 }, (_, day) => `day ${day + 1},80`)].join('\n')
/** One page with a black square on it. */
const PLAN = `%PDF-1.4
1 0 obj <</Type/Catalog/Pages 2 0 R>> endobj
2 0 obj <</Type/Pages/Kids[3 0 R]/Count 1>> endobj
3 0 obj <</Type/Page/Parent 2 0 R/MediaBox[0 0 200 100]/Contents 4 0 R>> endobj
4 0 obj <</Length 16>> stream
0 0 100 100 re f
endstream endobj
trailer <</Root 1 0 R>>
%%EOF`

/** An empty one: whose conversation stands first, and what is in it, depends on the hour. */
async function openConversation(page: Page) {
  await page.getByRole('link', { name: /^Inbox/ }).click()
  await page.getByRole('region', { name: 'Conversations' }).getByText('Jana Ritter').click()
}

/**
 * Returns the preview as a locator named after the file, so a caller can close the dialog, open it
 * again and go on using the same constant.
 */
async function sendAndOpen(page: Page, name: string, mimeType: string, text: string) {
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: 'Attach file' }).click()
  await (await chooser).setFiles({ name, mimeType, buffer: Buffer.from(text) })
  await page.getByTitle(`Preview ${name}`).click()
  return page.getByRole('dialog', { name })
}

test('files are read without leaving the chat, and nothing in them gets at the page', async ({ coach }) => {
  await openConversation(coach)

  const notes = await sendAndOpen(coach, 'notes.md', 'text/markdown', NOTES)
  await expect(notes.getByRole('heading', { name: 'Week one' })).toBeVisible()
  // Looks within the preview only, as the page around it has inputs and styles of its own.
  await expect(notes.locator('style, form, input, iframe, [onerror]')).toHaveCount(0)
  await coach.keyboard.press('Escape')

  // The first attempt to read the file fails and must say so; opening the preview again has to
  // load it afresh and not repeat the error.
  await breakOnce(coach, 'GET', /\/media\/raw\//)
  const weights = await sendAndOpen(coach, 'weights.csv', 'text/csv', WEIGHTS)
  await expect(weights.getByText('The preview could not be loaded.')).toBeVisible()
  await coach.keyboard.press('Escape')
  await coach.getByTitle('Preview weights.csv').click()
  await weights.getByText('Showing the first 2000 rows.').scrollIntoViewIfNeeded()
  await expect(weights.getByRole('cell', { name: 'day 1999' })).toBeVisible()
  await coach.keyboard.press('Escape')

  const plan = await sendAndOpen(coach, 'plan.pdf', 'application/pdf', PLAN)
  // Runs in the browser on the canvas element. The square fills the left half of a page of 200 by
  // 100, so at a scale of one the point 50, 50 is its middle. The last value tells black from
  // nothing: an unpainted canvas gives 0, 0, 0, 0.
  const pixel = (page: HTMLCanvasElement) => [...page.getContext('2d')!.getImageData(50, 50, 1, 1).data]
  await expect.poll(() => plan.locator('canvas').evaluate(pixel)).toEqual([0, 0, 0, 255])
})

test('a file that was on its way when the phone ended the application goes out when it opens again, once', async ({
  coach,
  context,
}) => {
  await openConversation(coach)
  // A handler that does nothing leaves the request without an answer. It belongs to this page
  // alone, so the one opened later can upload.
  await coach.route('**/media/upload*', () => {})
  const chooser = coach.waitForEvent('filechooser')
  await coach.getByRole('button', { name: 'Attach file' }).click()
  await (await chooser).setFiles({ name: 'week.txt', mimeType: 'text/plain', buffer: Buffer.from('Rest on Friday') })
  const kept = (page: Page) => page.evaluate(() => Object.keys(localStorage).filter((key) => /^chat-unsent/.test(key)))
  // Closing the page earlier could end it before the file was noted in the storage, and there
  // would be nothing to send again.
  await expect.poll(() => kept(coach)).toHaveLength(1)
  await coach.close()

  const again = await context.newPage()
  await again.goto('/')
  // The entry has to go without anyone opening the conversation: loading the application is
  // enough.
  await expect.poll(() => kept(again)).toEqual([])
  await openConversation(again)
  await again.getByTitle('Preview week.txt').click()
  await expect(again.getByRole('dialog', { name: 'week.txt' }).getByText('Rest on Friday')).toBeVisible()
  await expect(again.getByTitle('Preview week.txt')).toHaveCount(1)
})

test('a voice message is recorded, sent and reacted to', async ({ coach }) => {
  // A steady tone stands in for the microphone.
  await coach.evaluate(() => {
    // Lasts only until the next full page load, so the conversation is then reached through links
    // and not by address.
    navigator.mediaDevices.getUserMedia = async () => {
      const sound = new AudioContext()
      const [tone, microphone] = [sound.createOscillator(), sound.createMediaStreamDestination()]
      tone.connect(microphone)
      tone.start()
      return microphone.stream
    }
  })
  await openConversation(coach)
  await coach.getByRole('button', { name: 'Record a voice message' }).click()
  // Waits until the clock shows at least one second, so that the recording has some length.
  await expect(coach.getByText(/^0:0[1-9]$/)).toBeVisible()
  await coach.getByRole('button', { name: 'Stop and send voice message' }).click()
  // A source starting with "blob:" is the copy held in the browser. Leaving it out makes the test
  // wait for the message as the server delivers it.
  await coach.locator('audio:not([src^="blob:"])').hover()

  await coach.getByRole('button', { name: 'React with an emoji' }).last().click()
  await coach.getByRole('dialog').getByRole('button', { name: '🥗' }).click()
  const reaction = coach.getByRole('button', { name: '🥗 by You' })
  // A click on one's own reaction takes it back.
  await reaction.click()
  await expect(reaction).toBeHidden()
})
