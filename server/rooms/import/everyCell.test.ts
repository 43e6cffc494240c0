import { expect, test } from 'vitest'
import { sumOf } from '@/lib/base/numbers'
import { practice } from '../../testing'
import { importer } from '../../testing/imports'
import { metricEntries } from '../metrics/entries'

/** Tables of measurements as coaches have them, each with something that can't come in. */
const FILES: Record<string, string> = {
  'a scale':
    'Date,Weight(kg),BMI,Body Fat(%),Visceral Fat,Protein(%)\n14/12/2026,82.1,25.4,21.4,9,17.9\n21/12/2026,0,0,0,0,0',
  'a band': 'Body\nDate,Weight,Fat\n2026-12-14,82.1,21.4\n\nFoods\nDate,Calories In\n2026-12-14,"1,950"\n2026-12-15,?',
  'one value a row': 'Day,Time,Metric,Unit,Amount\n2026-12-14,07:12,Weight,kg,82.1\n2026-12-14,07:12,Ferritin,ng/mL,90',
  'a week in a row': 'Weight\nWeek of,Mon,Tue,Wed,Thu,Fri,Sat,Sun,Average\n2026-12-14,82,81.9,,82,81.8,90000,81.7,82',
  'several people':
    'Date,Name,Weight,Steps\n2026-12-14,Anna Berg,61,8000\n2026-12-14,Boris Dahl,90,\n2026-12-14,Boris Dahl,91,\n,Anna Berg,60,\n2026-12-15,,60,9000',
  'ratings and glasses':
    'Date,Mood,Water,Hunger,Weight\n2026-12-14,4,8,low,120\n2026-12-15,5,7,so so,121\nAverage,4.5,7.5,,120',
  'no headings': '14/12/2026,82.1\n15/12/2026,82.0',
}

// `review` adds up for every file of the tests what is imported and what is named with its reason.
test.each(Object.entries(FILES))('of %s every filled cell is stored, or named with its reason', async (_, file) => {
  const here = practice()
  const { review, confirm } = importer(here)
  const job = await review('Anna Berg.csv', file)
  for (const { action, skip_reason } of job.mapping!.sheets) if (action === 'skip') expect(skip_reason).toMatch(/\w{3}/)
  for (const { problem } of job.preview!.column_issues!) expect(problem).toMatch(/\w{3}/)
  const announced = sumOf(job.preview!.stats!.map(({ cells_used = 0 }) => cells_used))
  if (announced > 0) await confirm(job)
  expect(here.store.count(metricEntries, {})).toBe(announced)
})
