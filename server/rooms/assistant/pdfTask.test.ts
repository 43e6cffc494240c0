/*
 * Posts handmade PDFs to the migrate route and checks what comes back: a program read from the
 * good file, the damaged one named as unclear, and a refusal for too much text.
 */
import { expect, test } from 'vitest'
import { practice } from '../../testing'

/** One page, on which each line stands below the last, and the 60th at the top again. */
function pdfOf(lines: string[]) {
  const placed = lines.map((line, at) => `1 0 0 1 50 ${700 - (at % 60) * 10} Tm (${line}) Tj`)
  const content = `BT /F1 9 Tf ${placed.join('\n')} ET`
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Count 1/Kids[3 0 R]>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 600 800]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>',
    `<</Length ${content.length}>>stream\n${content}\nendstream`,
    '<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>',
  ]
  const file = objects.map((object, at) => `${at + 1} 0 obj\n${object}\nendobj`).join('\n')
  return `data:application/pdf;base64,${btoa(`%PDF-1.4\n${file}\ntrailer<</Root 1 0 R>>`)}`
}

test('a PDF of a program is read; a damaged one is named, and one without end is refused', async () => {
  const { owner } = practice()
  // Keeps the 28 characters of the data URL's prefix and 32 of base64, so it still arrives as a
  // PDF but breaks off within the first object.
  const damaged = pdfOf([]).slice(0, 60)
  const read = await owner.post('/ai/migrate', { images: [damaged, pdfOf(['Day 1', 'Bench press 3x10', 'Squat 5x5'])] })
  expect(read.data).toMatchObject({
    document: { workouts: [{ name: 'Day 1', exercises: [{ name: 'Bench press' }, { name: 'Squat' }] }] },
    unclear: ['image 1'],
  })
  // 16 characters on each of 100,000 lines make 1.6 million, all on one page.
  const endless = await owner.post('/ai/migrate', { images: [pdfOf(Array(100_000).fill('Bench press 3x10'))] })
  expect([endless.status, endless.body.message]).toEqual([422, 'This file holds too much text.'])
})
