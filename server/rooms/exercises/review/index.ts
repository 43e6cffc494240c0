/*
 * Registers the operator's routes for reviewing exercises against an outside catalogue: browse,
 * pull an entry, decide on it, or link a video instead. A decision and the reference it puts in
 * the library are two records under the same pair id, so the routes can change them together.
 * Approval needs the entry to have been pulled first, while a rejection needs only its name.
 */
import { z } from 'zod'
import type { CatalogueName } from '@/lib/exercises/review/records'
import { REVIEW_FILTERS } from '@/lib/exercises/review/records'
import { searchableList } from '@/lib/exercises/search'
import { asyncRoute, type Call, type Method, route } from '../../../app'
import { invalid, notFound } from '../../../errors'
import type { Immediate } from '../../../store'
import { exerciseReferences } from '../references'
import { refreshNames } from './catalogue'
import { pullEntry } from './pull'
import {
  catalogueDecisions,
  catalogueEntries,
  catalogueNames,
  entryName,
  NAMES_ID,
  pairId,
  platformExercise,
  videoLinks,
} from './records'
import { reviewOf } from './review'
import { receivePiece, removeCopy } from './videoUpload'
import { saveVideoLink } from './youtube'

const MOST_NAMES = 50

/** The operator's endpoints. They return the bare value, without the usual envelope. */
const bare = (value: unknown) => Response.json(value ?? {}, { headers: { 'cache-control': 'no-store' } })
const operatorRoute = <Result>(method: Method, path: string, handler: (call: Call) => Result & Immediate<Result>) =>
  route(method, `/admin/musclewiki${path}`, 'operator', (call) => bare(handler(call)))
const asyncOperatorRoute = (method: Method, path: string, handler: (call: Call) => Promise<unknown>) =>
  asyncRoute(method, `/admin/musclewiki${path}`, 'operator', async (call) => bare(await handler(call)))

/**
 * Query values arrive as text, so the numbers are coerced: "2" passes as page 2, while "0" and
 * "1.5" are refused.
 */
const reviewQuery = z.object({
  filter: z.enum(REVIEW_FILTERS.map(({ value }) => value)).default('pending'),
  q: z.string().default(''),
  page: z.coerce.number().int().min(1).default(1),
  per_page: z.coerce.number().int().min(1).max(100).default(40),
})

asyncOperatorRoute('GET', '/review', async ({ store, query, now }) => {
  const { filter, q, page, per_page } = reviewQuery.parse(query)
  // Must finish before reviewOf, which reads the names from the store without waiting.
  await refreshNames(store, now)
  return reviewOf(store, { filter, search: q, page, perPage: per_page })
})

operatorRoute('GET', '/names', ({ store, query }): CatalogueName[] => {
  const search = query.q?.trim()
  if (!search) return []
  const names = store.get(catalogueNames, NAMES_ID)?.names ?? []
  // Cut to 50 before the next step, so the lookup of pulled entries stays small however many names
  // fit.
  const found = searchableList(names, () => ({}))(search).slice(0, MOST_NAMES)
  const pulled = new Set(store.list(catalogueEntries, { id: found.map(({ id }) => id) }).map(({ id }) => id))
  return found.map(({ id, name }) => ({ id, name, pulled: pulled.has(id) }))
})

asyncOperatorRoute('POST', '/pull/:mwId', (call) => pullEntry(call, call.params.mwId!))

operatorRoute('GET', '/reference/:mwId', ({ store, params }) => {
  const entry = store.must(catalogueEntries, params.mwId!)
  return entry
})

const decisionBody = z.object({ exercise_id: z.string(), status: z.enum(['approved', 'rejected']) })

operatorRoute('POST', '/:mwId/decision', ({ store, params, body }) => {
  const { exercise_id, status } = decisionBody.parse(body)
  const mw_id = params.mwId!
  // Called for its check alone: an exercise of another organisation is refused before anything is
  // written.
  platformExercise(store, exercise_id)
  // The name comes from the pulled entry or else from the cached list, which is what lets an entry
  // be rejected without pulling it.
  const mw_name = entryName(store, mw_id)
  if (!mw_name) throw notFound('Catalogue entry')
  const id = pairId(exercise_id, mw_id)
  const entry = store.get(catalogueEntries, mw_id)
  if (status === 'rejected') {
    // A rejection that follows an approval also has to take the entry out of the library.
    store.remove(exerciseReferences, id)
  } else if (entry) {
    const { name, steps, videos } = entry
    // Steps and videos are copied into the reference, under the same id as the decision.
    store.put(exerciseReferences, { id, exercise_id, source_id: mw_id, source_name: name, steps, videos })
  } else {
    throw invalid('status', 'Κατέβασε πρώτα το υλικό του MuscleWiki.')
  }
  return store.put(catalogueDecisions, { id, exercise_id, mw_id, mw_name, status })
})

operatorRoute('DELETE', '/:mwId/decision/:exerciseId', ({ store, params }) => {
  const id = pairId(params.exerciseId!, params.mwId!)
  // With both gone the exercise is pending again, unless another decision or a linked video
  // remains.
  store.remove(catalogueDecisions, id)
  store.remove(exerciseReferences, id)
})

asyncOperatorRoute('POST', '/youtube', saveVideoLink)

const linkOf = ({ store, params }: Call) => store.must(videoLinks, pairId(params.exerciseId!, params.videoId!))

operatorRoute('DELETE', '/youtube/:exerciseId/:videoId', (call) => {
  // Read before the record is removed, because removeCopy still needs the link.
  const link = linkOf(call)
  call.store.remove(videoLinks, link.id)
  removeCopy(call, link)
})

asyncOperatorRoute('POST', '/youtube/:exerciseId/:videoId/file', (call) => receivePiece(call, linkOf(call)))

operatorRoute('DELETE', '/youtube/:exerciseId/:videoId/file', (call) => {
  const link = linkOf(call)
  // Only the copy goes. The link stays, so the exercise still counts as approved.
  call.store.update(videoLinks, link.id, { upload_id: null, file_path: null })
  removeCopy(call, link)
})
