import { expect, test } from 'vitest'
import { imports } from '../rooms/import/records'
import { practice } from '../testing'
import { importer } from '../testing/imports'
import { readImportsAnew } from './waitingImports'

test('an import that waited for its review is read anew, and one that is done stays', async () => {
  const here = practice()
  const { review, confirm } = importer(here)
  const file = 'Date,Name,Weight (kg)\n2026-01-13,Anna Berg,70'
  const done = await confirm(await review('a.csv', file))
  const waiting = await review('b.csv', file)
  readImportsAnew(here.store)
  expect(here.store.get(imports, waiting.id)).toMatchObject({ status: 'pending', mapping: null, preview: null })
  expect(here.store.get(imports, done.id)).toMatchObject({ status: 'completed' })
})
