import { expect, test } from 'vitest'
import { imports } from '../rooms/import/records'
import { collection, type Row } from '../store'
import { practice } from '../testing'
import { importer } from '../testing/imports'
import { MIGRATIONS, migrate } from '.'

test.each(['workout-places', 'food-tags'])(
  'an import that waits in a folder as it was after "%s" is read anew, and one that is done stays',
  async (last) => {
    const here = practice()
    const { review, confirm } = importer(here)
    const file = 'Date,Name,Weight (kg)\n2026-01-13,Anna Berg,70'
    const done = await confirm(await review('a.csv', file))
    const waiting = await review('b.csv', file)
    const names = MIGRATIONS.map(({ name }) => name)
    for (const id of names.slice(0, names.indexOf(last) + 1))
      here.store.insert(collection<Row>('migrations', {}), { id })
    migrate(here.store, here.server.files)
    expect(here.store.get(imports, waiting.id)).toMatchObject({ status: 'pending', mapping: null, preview: null })
    expect(here.store.get(imports, done.id)).toMatchObject({ status: 'completed' })
  },
)
