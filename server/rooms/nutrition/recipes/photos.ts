/*
 * Gives recipes their pictures: uploaded by hand, made singly on request, or made in a run over an
 * organisation's recipes that have none. A run is a stored record whose waiting list holds the
 * recipe ids still to do. A route inserts it, workOffPhotoRuns picks it up, and makeNext takes one
 * id off the list at a time until it is empty. Making a picture takes a while and requests go on
 * meanwhile, so recipe and run are read again after each picture.
 */
import { memberOf, reachable } from '../../../access'
import { AiFailure, drawPicture, hasPictureAi, notConfigured, picturesWait } from '../../../ai'
import { asyncRoute, type Call, route } from '../../../app'
import { invalid } from '../../../errors'
import { imageKind } from '../../../images'
import { asyncJob, type JobContext } from '../../../jobs'
import { refuseUnseen } from '../../../overwriting'
import { organisationAsked } from '../../../resource'
import type { Store } from '../../../store'
import { type PhotoRun, photoRuns, type RecipeRow, recipes } from './records'

const MAX_PHOTO_BYTES = 15 * 1024 * 1024

/** The new picture takes the old one's place; the old file stays for plans that show it. */
const showPhoto = (store: Store, recipeId: string, image_url: string) =>
  store.transaction(() => store.update(recipes, recipeId, { image_url }))

asyncRoute('POST', '/recipes/:id/image', 'can_edit_nutrition', (call) => {
  const recipe = reachable(call, recipes, call.params.id!)
  // The recipe is checked before the body is received, so a caller who can't reach it is turned
  // away first.
  return call.files.receive(call, MAX_PHOTO_BYTES, async ({ fields, file }) => {
    // Judged by what it holds: other kinds, such as HEIC, would be stored and then seen by few.
    const isPhoto = file?.field === 'image' && (await imageKind(call.files.pathOf(file)))
    if (!file || !isPhoto) throw invalid('image', 'Please choose a JPEG, PNG, WebP or GIF picture.')
    const owner = { org_id: recipe.org_id, uploaded_by: call.user?.id, folder: 'nutrition' }
    // A colleague may have given it one while this one was on its way.
    refuseUnseen({ body: fields }, call.store.must(recipes, recipe.id).image_url || null)
    const upload = call.store.transaction(() => call.files.keep(call.store, file, owner))
    return showPhoto(call.store, recipe.id, call.files.publicUrl(upload))
  })
})

/**
 * Lines without a foodName are dropped, and with no names left the sentence about ingredients is
 * omitted.
 */
const promptFor = ({ name, ingredients_json }: RecipeRow) => {
  const foods = ingredients_json.map((line) => line.foodName).filter(Boolean)
  return `A photo of the dish "${name}", freshly served, in daylight. ${foods.length ? `It is made of: ${foods.join(', ')}.` : ''}`
}

async function photograph({ store, files }: JobContext, recipe: RecipeRow, user: Call['user'] = null) {
  const about = { feature: 'recipe_photo', orgId: recipe.org_id, description: promptFor(recipe) }
  const picture = await drawPicture({ store, user }, about)
  // It may have been deleted while its picture was made, or have got somebody's own photo.
  const now = store.get(recipes, recipe.id)
  // The recipe passed in is as it was before drawing, so a differing image_url means somebody
  // changed the photo since. The picture is then dropped without an error, and makeNext counts the
  // recipe as done.
  if (!now || now.image_url !== recipe.image_url) return
  const owner = { org_id: recipe.org_id, folder: 'nutrition' }
  const upload = store.transaction(() => files.save(store, { name: 'recipe.png', ...picture }, owner))
  showPhoto(store, recipe.id, files.publicUrl(upload))
}

asyncRoute('POST', '/recipes/:id/generate-image', 'can_edit_nutrition', async (call) => {
  const recipe = reachable(call, recipes, call.params.id!)
  refuseUnseen(call, recipe.image_url || null)
  await photograph(call, recipe, call.user)
  // Read afresh, because photograph returns nothing and the recipe above still has its old
  // image_url.
  return call.store.get(recipes, recipe.id)
})

const isActive = (run: PhotoRun) => run.status === 'queued' || run.status === 'running'

/**
 * The waiting list is taken out of the answer. The queue spans the runs of all organisations,
 * oldest first, and a running one holds a place: queued behind one running run gives position 2.
 */
function present({ store }: Pick<Call, 'store'>, { waiting: _, ...run }: PhotoRun) {
  const before = store.list(photoRuns, { status: ['queued', 'running'] }, { order: 'created_at' })
  const place = before.findIndex((one) => one.id === run.id)
  return { ...run, queue_position: run.status === 'queued' ? place + 1 : null }
}

const latestRun = (store: Store, org_id: string) =>
  store.list(photoRuns, { org_id }, { order: '-created_at', limit: 1 })[0]

route('GET', '/recipes/image-job', (call) => {
  const orgId = organisationAsked(call)
  // This route is declared without a permission, so membership is checked here.
  memberOf(call, orgId)
  const run = latestRun(call.store, orgId)
  return run ? present(call, run) : null
})

route('GET', '/recipe-image-jobs/:id', (call) => present(call, reachable(call, photoRuns, call.params.id!)))

route('POST', '/recipes/generate-images', 'can_edit_nutrition', (call) => {
  const org_id = organisationAsked(call)
  const running = latestRun(call.store, org_id)
  // An organisation has one active run at a time; asking again returns that one instead of queuing
  // the same recipes twice.
  if (running && isActive(running)) return present(call, running)
  const waiting = call.store
    .list(recipes, { org_id }, { order: 'name' })
    .filter((recipe) => !recipe.image_url)
    .map((recipe) => recipe.id)
  // A run is stored even when there is nothing to work off, so that the client can read the
  // outcome: "failed" with a message when no picture AI is set up, "done" when no recipe lacks a
  // photo.
  const outcome = hasPictureAi()
    ? { status: waiting.length ? ('queued' as const) : ('done' as const), error: null }
    : { status: 'failed' as const, error: notConfigured().message }
  const counts = { done: 0, failed: 0, total: waiting.length }
  return present(call, call.store.insert(photoRuns, { org_id, waiting, ...counts, ...outcome }))
})

/** The picture being made is finished first. */
route('POST', '/recipes/image-job/:id/cancel', 'can_edit_nutrition', (call) => {
  const run = reachable(call, photoRuns, call.params.id!)
  if (!isActive(run)) return present(call, run)
  // A running run keeps its status and only loses its list. makeNext then settles it: with 2 of 5
  // made and a third under way, it ends as "cancelled" at 3; if the last one was under way, it
  // ends as "done".
  const status = run.status === 'queued' ? 'cancelled' : run.status
  return present(call, call.store.update(photoRuns, run.id, { status, waiting: [] }))
})

/**
 * Works off the runs, one picture after another. A run cut short by a restart, or by a provider that takes only some
 * pictures a minute, goes on where it was.
 */
export const workOffPhotoRuns = asyncJob({
  name: 'Recipe photos',
  everySeconds: 3,
  due: ({ store }) => store.list(photoRuns, { status: ['running', 'queued'] }),
  each: async (context, { id }) => {
    const current = () => context.store.must(photoRuns, id)
    // An empty list never waits for the provider, so a run that only has to be closed is closed at
    // once.
    const mustWait = () => current().waiting.length > 0 && picturesWait(context.store)
    // Three recipes take four rounds: one for each picture, and a last one that finds the list
    // empty and sets the final status.
    while (isActive(current()) && !mustWait()) await makeNext(context, current())
  },
})

async function makeNext(context: JobContext, { id, waiting, total }: PhotoRun) {
  const { store } = context
  const change = (changes: Partial<PhotoRun>) => store.transaction(() => store.update(photoRuns, id, changes))
  // A recipe deleted since the run began is undefined here, and is counted as failed below without
  // an error message.
  const recipe = waiting[0] ? store.get(recipes, waiting[0]) : undefined
  if (!waiting.length) {
    const { done, failed } = store.must(photoRuns, id)
    // Fewer handled than planned means that the list was emptied by a cancellation.
    return void change({ status: done + failed < (total ?? 0) ? 'cancelled' : 'done' })
  }
  change({ status: 'running' })
  // One that has got a photo since the run began keeps it.
  const failure =
    recipe &&
    !recipe.image_url &&
    (await photograph(context, recipe).then(
      () => null,
      (error: Error) => error,
    ))
  const isLimited = failure instanceof AiFailure && failure.kind === 'rate_limited'
  // Returns before anything is counted or taken off the list, so the same recipe is tried again
  // once the wait is over. A rate limit without a wait ends the run instead.
  if (isLimited && picturesWait(store)) return
  // Read again because a cancellation may have emptied the list while the picture was made;
  // slicing the old list would bring the remaining recipes back.
  const { done, failed, waiting: left } = store.must(photoRuns, id)
  const isMade = recipe && !failure
  // The others would fail alike.
  const isOver = isLimited || (failure instanceof AiFailure && failure.isLasting)
  // An ordinary failure leaves its message on the run, but the run goes on. When it is over, the
  // recipe at hand counts as failed and those behind it are dropped uncounted, so done and failed
  // can add up to less than total.
  change({
    ...(isMade ? { done: done + 1 } : { failed: failed + 1 }),
    ...(failure && { error: failure.message }),
    ...(isOver && { status: 'failed' }),
    waiting: isOver ? [] : left.slice(1),
  })
}
