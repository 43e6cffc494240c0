/*
 * Serves the exercise library of a practice: the platform's shared exercises together with its
 * own, and what it adds to either. Shared exercises are one record for everybody, so
 * customizations, favourites and aliases are separate records that carry an org_id, and tags are
 * told apart by the organisation that owns them. Handlers first settle which exercise and
 * organisation the caller may use and only then write. Exercises themselves are written through
 * one declaration, whose beforeWrite decides the platform flag and the video. Importing the muscle
 * map and the references registers their routes too.
 */
import { z } from 'zod'
import { EXERCISE_TAXONOMY } from '@/data/exercises/taxonomy'
import { coachMemberships, memberOf, reachable } from '../../access'
import { PLATFORM_ORG_ID } from '../../accounts'
import { type Call, cachedRoute, Reply, route } from '../../app'
import { invalid } from '../../errors'
import { keyed, typedNumber } from '../../fields'
import { uploads } from '../../files'
import { createOrCorrect, organisationAsked, type Resource, resource, updateRecord } from '../../resource'
import { ifGiven } from '../../store'
import { addTags, removeTags, tagIdsOf, tags } from '../tags/links'
import { chosenTags } from '../tags/routes'
import { type ExerciseRow, exerciseAliases, exerciseFavourites, exerciseOverrides, exercises } from './records'
import { exerciseUsage } from './usage'
import './muscleMap'
import './references'
import './review'

/**
 * Both null and a missing field pass, so a detail can be emptied on purpose or simply not
 * mentioned.
 */
const text = z.string().max(20_000).nullish()
const texts = z.array(z.string().max(500)).max(200).nullish()

/**
 * Shared by the exercise and by an organisation's customization: a field added here can be set in
 * both.
 */
const detailFields = {
  youtube_url: text,
  youtube_explanation_url: text,
  exercise_type: text,
  mechanics: text,
  primary_muscle: text,
  primary_muscles_json: texts,
  secondary_muscles_json: texts,
  equipment_json: texts,
  movement_pattern: text,
  secondary_patterns_json: texts,
  aliases_json: texts,
  difficulty: text,
  instructions: text,
  suggested_swaps_json: texts,
  volume_allocation_json: keyed(100, z.string().max(100), typedNumber).nullish(),
}

const declared: Resource<ExerciseRow> = {
  path: '/exercises',
  of: exercises,
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the exercise a name.').max(300),
    ...detailFields,
    image_url: text,
    is_archived: z.boolean().optional(),
    video_asset_id: text,
  }),
  notStored: ['is_platform'],
  write: 'can_edit_training',
  defaults: () => ({ is_archived: false, image_url: null }),
  // The platform flag is taken from the stored record, or is false for a new one, so no request
  // can change it. The result of uploadedVideo is spread last because its youtube_url has to win
  // over the one in the request.
  beforeWrite: (changes, call, before) => {
    const { video_asset_id, ...rest } = changes as Partial<ExerciseRow> & { video_asset_id?: string | null }
    return { ...rest, is_platform: before?.is_platform ?? false, ...uploadedVideo(call, video_asset_id, rest, before) }
  },
}

/** An uploaded clip becomes the exercise's video, unless the coach has linked another one. */
function uploadedVideo(
  { store }: Call,
  url: string | null | undefined,
  changes: Partial<ExerciseRow>,
  before?: ExerciseRow,
): Partial<ExerciseRow> {
  if (!url) return {}
  // Undefined means that the request does not mention the link, so the stored one counts. Null or
  // an empty text means that it was cleared, and the stored one must not come back.
  const link = changes.youtube_url === undefined ? before?.youtube_url : changes.youtube_url
  const key = /\/api\/files\/([\w-]+)/.exec(link ?? '')?.[1]
  const isOlderUpload = key !== undefined && store.count(uploads, { public_key: key }) > 0
  // A link of the coach's stays and the upload is ignored. A blank link or an earlier upload gives
  // way to the new clip.
  return link?.trim() && !isOlderUpload ? {} : { youtube_url: url }
}

// Customizations are sent beside the exercises and not merged into them, so the platform's own
// values stay visible. Archived exercises are not filtered out here.
route('GET', '/exercises', (call) => {
  const orgId = organisationAsked(call)
  return {
    exercises: call.store.list(exercises, { org_id: [PLATFORM_ORG_ID, orgId] }, { order: 'name' }),
    overrides: call.store.list(exerciseOverrides, { org_id: orgId }),
  }
})

route('POST', '/exercises', 'can_edit_training', (call) => createOrCorrect(declared, call))
// The last argument also admits platform exercises, which belong to another organisation than the
// caller's. Handlers that change the exercise itself leave it out.
route('GET', '/exercises/:id', (call) => reachable(call, exercises, call.params.id!, undefined, true))
route('PATCH', '/exercises/:id', 'can_edit_training', (call) => updateRecord(declared, call))

/** Exercises are never removed: workouts and logs go on naming them. */
route('DELETE', '/exercises/:id', 'can_edit_training', (call) => {
  const exercise = reachable(call, exercises, call.params.id!)
  call.store.update(exercises, exercise.id, { is_archived: true })
  return null
})

route('POST', '/exercises/bulk-delete', 'operator', (call) => {
  const { ids } = z.object({ ids: z.array(z.string()).max(5000) }).parse(call.body)
  // Unknown ids and exercises already archived drop out here, so the reply counts real changes:
  // one open exercise and one unknown id give 1, and the same request again gives 0.
  const found = call.store.list(exercises, { id: ids }).filter((exercise) => !exercise.is_archived)
  for (const exercise of found) call.store.update(exercises, exercise.id, { is_archived: true })
  return new Reply(null, { archived: found.length })
})

route('GET', '/exercises/taxonomy', () => EXERCISE_TAXONOMY)

/** The names of any exercises that the caller may read, archived ones included. */
route('GET', '/exercise-names', (call) => {
  const own = coachMemberships(call).map((member) => member.org_id)
  // Without the parameter the split yields one empty text, which the filter drops.
  const ids = (call.query.ids ?? '').split(',').filter(Boolean)
  // The organisations are part of the search, so ids of other practices are missing from the reply
  // without an error.
  const found = call.store.list(exercises, { id: ids, org_id: [PLATFORM_ORG_ID, ...own] })
  return Object.fromEntries(found.map((exercise) => [exercise.id, exercise.name]))
})

/**
 * Name, picture and archive state are not among these fields, and zod drops keys it does not know,
 * so a customization cannot carry them.
 */
const overrideBody = z.object({ org_id: z.string(), ...detailFields })

/** What the organisation changes of a platform exercise, always as a whole: nothing falls back, an empty list does not. */
route('PUT', '/exercises/:id/override', 'can_edit_training', (call) => {
  const exercise = reachable(call, exercises, call.params.id!, undefined, true)
  const { org_id, ...details } = overrideBody.parse(call.body)
  // The organisation comes from the body, so the caller's membership is checked before anything is
  // stored under it.
  memberOf(call, org_id)
  if (!exercise.is_platform) throw invalid('platform_exercise_id', 'Only platform exercises can be customized.')
  // The id is built from both ids, so a second PUT replaces the first record, and DELETE can name
  // it without a search.
  return call.store.put(exerciseOverrides, {
    ...details,
    id: `${org_id}:${exercise.id}`,
    org_id,
    platform_exercise_id: exercise.id,
  })
})

route('DELETE', '/exercises/:id/override', 'can_edit_training', (call) => {
  const orgId = organisationAsked(call)
  // The organisation that was asked for is part of the id, so another one's customization of the
  // same exercise is out of reach.
  call.store.remove(exerciseOverrides, `${orgId}:${call.params.id}`)
  return null
})

/** Platform exercises carry the tags of every organisation; a caller sees and changes only their own. */
function ownTagsOf(call: Call, exerciseId: string) {
  const own = coachMemberships(call).map((member) => member.org_id)
  // The lookup relies on tagIdsOf having an entry for each exercise it is asked about, even one
  // without tags.
  const ids = tagIdsOf(call.store, [exerciseId]).get(exerciseId)!
  return call.store.list(tags, { id: ids, org_id: own })
}

const linksOf = (call: Call, exerciseId: string) =>
  ownTagsOf(call, exerciseId).map((tag) => ({ exercise_id: exerciseId, tag_id: tag.id }))

route('GET', '/exercises/:id/tags', (call) => {
  const exercise = reachable(call, exercises, call.params.id!, undefined, true)
  return linksOf(call, exercise.id)
})

route('PUT', '/exercises/:id/tags', 'can_edit_training', (call) => {
  const { id } = reachable(call, exercises, call.params.id!, undefined, true)
  const before = ownTagsOf(call, id)
  const tagIds = chosenTags(
    call,
    before.map((tag) => tag.id),
  )
  // One may have been deleted while the exercise was edited.
  const wanted = tagIds.filter((tagId) => call.store.get(tags, tagId)).map((tagId) => reachable(call, tags, tagId))
  // The wanted tags have been checked by now, so a refused one leaves the links as they were. With
  // a and b linked and b and c chosen, a is removed here. Links of other practices are not in the
  // earlier list and stay.
  for (const tag of before.filter((one) => !tagIds.includes(one.id))) {
    memberOf(call, tag.org_id)
    removeTags(call.store, id, [tag.id])
  }
  // The tag's organisation is passed on, not the exercise's, which for a shared exercise would be
  // the platform.
  for (const tag of wanted) addTags(call.store, { id, org_id: tag.org_id }, [tag.id])
  return linksOf(call, id)
})

route('GET', '/exercises/favourites', (call) =>
  call.store.list(exerciseFavourites, { org_id: organisationAsked(call) }).map((favourite) => favourite.exercise_id),
)

// Membership is enough here, unlike for changes to the exercise. The id made of organisation and
// exercise keeps one favourite however often it is marked.
route('POST', '/exercises/:id/favourite', 'member', (call) => {
  const exercise = reachable(call, exercises, call.params.id!, undefined, true)
  const orgId = organisationAsked(call)
  call.store.put(exerciseFavourites, { id: `${orgId}:${exercise.id}`, org_id: orgId, exercise_id: exercise.id })
  return null
})

route('DELETE', '/exercises/:id/favourite', 'member', (call) => {
  call.store.remove(exerciseFavourites, `${organisationAsked(call)}:${call.params.id}`)
  return null
})

cachedRoute('/exercises/usage', (call) => exerciseUsage(call.store, organisationAsked(call)))

route('GET', '/exercise-aliases', (call) => {
  // Naming an exercise narrows the list; otherwise it covers the whole organisation.
  const where = { org_id: organisationAsked(call), exercise_id: ifGiven(call.query.exercise_id) }
  return call.store.list(exerciseAliases, where)
})

/**
 * The trim comes before the length check, so a text of spaces is refused, and stored aliases have
 * none at their ends.
 */
const aliasBody = z.object({
  org_id: z.string(),
  exercise_id: z.string(),
  alias_text: z.string().trim().min(1, 'Please type a name.').max(300),
})

route('POST', '/exercise-aliases', 'can_edit_training', (call) => {
  const alias = aliasBody.parse(call.body)
  memberOf(call, alias.org_id)
  // Being allowed to read the exercise is enough, so a practice can give its own aliases to
  // platform exercises.
  reachable(call, exercises, alias.exercise_id, undefined, true)
  // A request that is sent again after a lost response makes no double.
  // Other capitals are another text: the old spelling may be on its way out at the same moment.
  const { alias_text, ...place } = alias
  // The search stays within one organisation and exercise and compares exactly: after "Knee bend",
  // a repeated "Knee bend " finds that record, while "Knee Bend" is inserted as a new one.
  const same = call.store.list(exerciseAliases, place).find((one) => one.alias_text === alias_text)
  return same ?? call.store.insert(exerciseAliases, alias)
})

// Only removal is left to the general routes; listing and creating have their own handlers above.
resource({ path: '/exercise-aliases', of: exerciseAliases, only: ['remove'], write: 'can_edit_training' })
