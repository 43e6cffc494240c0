/*
 * Serves the pose library of an organisation and each user's favourites among its poses. Whether a
 * pose counts as a system one follows from the organisation that owns it, not from the request.
 * Favourites are rows of their own, so removing a pose also has to clear them and release the
 * media entries that point to it.
 */
import { z } from 'zod'
import { memberOf, reachable } from '../../access'
import { PLATFORM_ORG_ID } from '../../accounts'
import { route } from '../../app'
import { typedNumber } from '../../fields'
import { organisationAsked, resource } from '../../resource'
import { mediaEntries } from '../progress/mediaEntries'
import { type PoseRow, poseFavourites, poses } from './records'

resource<PoseRow>({
  path: '/pose-library',
  of: poses,
  only: ['list', 'create', 'update', 'remove'],
  fields: z.object({
    name: z.string().trim().min(1, 'Please give the pose a name.').max(200),
    description: z.string().max(2000).nullish(),
    order_index: typedNumber.int().default(100),
  }),
  notStored: ['category', 'is_system'],
  // One that was added after another was deleted can share its index with a third.
  order: ['order_index', 'created_at'],
  withPlatform: true,
  write: 'can_respond_check_ins',
  beforeWrite: (changes, _call, before) => {
    // On an update the stored row decides, whatever organisation the changes name; on a create
    // there is no `before`, so the new values do.
    const is_system = (before ?? changes).org_id === PLATFORM_ORG_ID
    return { ...changes, category: is_system ? 'system' : 'custom', is_system }
  },
  beforeRemove: (pose, { store }) => {
    store.removeWhere(poseFavourites, { pose_id: pose.id })
    // Its photos stay, without a pose.
    for (const { id } of store.list(mediaEntries, { pose_id: pose.id }))
      store.update(mediaEntries, id, { pose_id: null })
  },
})

route('GET', '/coach-favorite-poses', (call) =>
  call.store.list(poseFavourites, { org_id: organisationAsked(call), user_id: call.user!.id }),
)

route('POST', '/coach-favorite-poses/toggle', 'member', (call) => {
  const { org_id, pose_id } = z.object({ org_id: z.string(), pose_id: z.string() }).parse(call.body)
  memberOf(call, org_id)
  reachable(call, poses, pose_id, undefined, true)
  // Organisation, user and pose make up the id, so the toggle finds an existing favourite without
  // a search.
  const id = `${org_id}:${call.user!.id}:${pose_id}`
  const was = call.store.remove(poseFavourites, id)
  if (!was) call.store.insert(poseFavourites, { id, org_id, user_id: call.user!.id, pose_id })
  return { is_favorite: !was }
})
