import { imports, readFiles } from '../rooms/import/records'
import { collection, type Row, type Store } from '../store'

const lastProgram = collection<Row & { program: string }>('import_reader', {})

/**
 * Each version of the server may find other tables, days and people in a file. So after an update nothing holds that an
 * earlier one has read: what waits for its review is read anew at once, anything else when it is tried again.
 */
export function readImportsAnew(store: Store, program: string) {
  if (store.get(lastProgram, 'last')?.program === program) return
  store.transaction(() => {
    store.removeWhere(readFiles, {})
    for (const { id } of store.pick(imports, { status: 'ready_for_review' }, ['id']))
      store.update(imports, id, { status: 'pending', mapping: null, preview: null })
    store.put(lastProgram, { id: 'last', program })
  })
}
