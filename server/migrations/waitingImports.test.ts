/*
 * Uploads files, runs the migration with a version name and lets the analysis job read them again.
 * The first test swaps what was read for rows that the file does not hold, so that only a new
 * reading can bring the right day. The second watches which of several waiting files is done
 * first.
 */
import { expect, test, vi } from 'vitest'
import type { ImportStatus } from '@/lib/import/jobs/records'
import { takeBackBrokenOff } from '../rooms/import/confirm'
import { analyseImports } from '../rooms/import/job'
import { imports, readFiles } from '../rooms/import/records'
import { practice } from '../testing'
import { importer } from '../testing/imports'
import { readImportsAnew } from './waitingImports'

test.each<ImportStatus>(['ready_for_review', 'cancelled', 'importing'])(
  'after an update an import that is "%s" has the days that today’s version finds in its file',
  async (status) => {
    const here = practice()
    const { store, server, owner, orgId } = here
    const { confirm, values } = importer(here)
    readImportsAnew(store, 'earlier')
    const form = new FormData()
    form.append('org_id', orgId)
    form.append('file', new File(['Date,Name,Weight (kg)\n2026-01-13,Anna Berg,70'], 'a.csv'))
    const { id } = (await owner.post('/imports', form)).data
    const read = () =>
      vi.waitFor(() => expect(store.must(imports, id).status).toBe('ready_for_review'), { timeout: 30_000 })
    await read()
    // The file has 13 January; these rows have 25 December, like a reading that went wrong.
    const sheets = [
      {
        name: 'a',
        rows: [
          ['Date', 'Name', 'Weight (kg)'],
          ['2025-12-25', 'Anna Berg', 70],
        ],
      },
    ]
    store.update(readFiles, id, { sheets })
    store.update(imports, id, { status })

    readImportsAnew(store, 'today')
    // A cancelled import comes back to review through a retry; the other two need no request.
    if (status === 'cancelled') await owner.post(`/imports/${id}/retry`)
    await takeBackBrokenOff(server.jobContext())
    await analyseImports(server.jobContext())
    await read()
    const kept = store.must(readFiles, id)
    readImportsAnew(store, 'today')
    expect(store.get(readFiles, id), 'the same version reads it once').toEqual(kept)

    expect(await confirm((await owner.get(`/imports/${id}`)).data)).toMatchObject({ status: 'completed' })
    // A value on 2025-12-25 would mean that the swapped rows were imported.
    expect(values()).toEqual({ 'sys-weight 2026-01-13': 70 })
  },
)

test('a file that is uploaded after an update does not wait for all that are read anew', async () => {
  const { store, server, owner, orgId } = practice()
  const upload = async (name: string) => {
    const form = new FormData()
    form.append('org_id', orgId)
    form.append('file', new File(['Date,Name,Weight (kg)\n2026-01-13,Anna Berg,70'], name))
    const { id } = (await owner.post('/imports', form)).data
    await vi.waitFor(() => expect(store.must(imports, id).status).toBe('ready_for_review'), { timeout: 30_000 })
    return id as string
  }
  // The uploads are awaited one after the other, so the last id is the newest import.
  const ids = [await upload('oldest.csv'), await upload('old.csv'), await upload('new.csv')]
  readImportsAnew(store, 'today')
  // Not awaited, because the statuses have to be seen while the job is still at work.
  void analyseImports(server.jobContext())
  const statuses = () => ids.map((id) => store.must(imports, id).status)
  // The short interval is there to catch the moment when the first file is done; once all are
  // ready, the check below would pass in any order.
  await vi.waitFor(() => expect(statuses()).toContain('ready_for_review'), { timeout: 30_000, interval: 5 })
  expect(statuses()[2]).toBe('ready_for_review')
})
