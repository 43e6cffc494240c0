/*
 * Stores two things that a coach adds to a client's roadmap: which columns it shows and notes on
 * its weeks. Requests pass through `clientOf` before the store is touched, and what they write
 * takes its org_id from the client found there. Both PUT routes look for a record in the same
 * place first and update it, which is what keeps places unique.
 */
import { z } from 'zod'
import type { RoadmapColumnConfig, RoadmapWeekNote } from '@/lib/goals/roadmap/records'
import { clientOf } from '../../access'
import { route } from '../../app'
import { isoDay, notStored } from '../../fields'
import { collection, type Row } from '../../store'

type ColumnsRow = RoadmapColumnConfig & Row
/** One for each client; the record has the client's id. */
const roadmapColumns = collection<ColumnsRow>('roadmap_columns', {
  org: 'org_id',
  client: 'client_id',
  label: 'Columns',
})

type WeekNoteRow = RoadmapWeekNote & Row & { org_id: string; client_id: string }
export const weekNotes = collection<WeekNoteRow>('roadmap_week_notes', {
  org: 'org_id',
  client: 'client_id',
  day: 'week_start_date',
  key: 'column_key',
  label: 'Week note',
})

route('GET', '/clients/:id/roadmap-column-config', (call) => {
  const client = clientOf(call, call.params.id!)
  // The PUT route below keeps one record for a client, so the first is the only one; null means
  // that nothing was chosen yet.
  return call.store.list(roadmapColumns, { client_id: client.id })[0] ?? null
})

const columnsBody = z.object({
  client_id: z.string(),
  columns_json: z.array(z.string().max(100)).max(100),
  ...notStored('org_id'),
})

route('PUT', '/roadmap-column-config', 'member', (call) => {
  const { client_id, columns_json } = columnsBody.parse(call.body)
  const { org_id } = clientOf(call, client_id)
  const [known] = call.store.list(roadmapColumns, { client_id })
  // Without this look-up a second choice would be inserted behind the first, and the GET route
  // reads just one of them.
  if (known) return call.store.update(roadmapColumns, known.id, { columns_json })
  return call.store.insert(roadmapColumns, { client_id, org_id, columns_json })
})

route('GET', '/clients/:id/roadmap-week-notes', (call) => {
  const client = clientOf(call, call.params.id!)
  return call.store.list(weekNotes, { client_id: client.id }, { order: 'week_start_date' })
})

const noteBody = z.object({
  client_id: z.string(),
  week_start_date: isoDay,
  column_key: z.string().min(1).max(100),
  value: z.string().max(20_000),
  ...notStored('org_id'),
})

/** There is one note for each client, week and column: a later one replaces it. */
route('PUT', '/roadmap-week-notes', 'member', (call) => {
  const { client_id, week_start_date, column_key, value } = noteBody.parse(call.body)
  const { org_id } = clientOf(call, client_id)
  const place = { client_id, week_start_date, column_key }
  const [known] = call.store.list(weekNotes, place)
  // Only the text changes; the client, week and column by which the note was found stay as they
  // are.
  if (known) return call.store.update(weekNotes, known.id, { value })
  return call.store.insert(weekNotes, { ...place, org_id, value })
})
