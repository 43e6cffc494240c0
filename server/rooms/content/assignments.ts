/*
 * Gives library files and folders to clients, takes them back, and answers who holds an item and
 * what its deletion would touch. Gifts are made in a bulk call, which can also take some back,
 * while the declared resource covers listing and single removal. Handlers turn ids into rows
 * through access checks before they read or change gifts. Who holds an item is worked out from
 * gifts on it and on the folders around it; usage also looks down into what a folder contains.
 */
import { z } from 'zod'
import type { ContentRecipient } from '@/lib/content/records'
import { clientOf, memberOf, reachable, visibleClients } from '../../access'
import { type Call, route } from '../../app'
import { invalid, notFound } from '../../errors'
import { type Resource, resource } from '../../resource'
import { doneAnew } from '../../undo'
import { groupResources } from '../groups/records'
import { assignItem, foldersAround, insideFolder } from './assign'
import { type AssignmentRow, contentAssignments, contentFiles, contentFolders } from './records'

const declared: Resource<AssignmentRow> = {
  path: '/content-assignments',
  of: contentAssignments,
  write: 'can_manage_clients',
  only: ['list', 'remove'],
  filters: ['content_file_id', 'content_folder_id', 'target_type', 'target_id'],
  // Loads the files and folders of all found assignments with one list call each instead of a
  // lookup per row. An assignment without one of the two ids adds nothing to that list, and an
  // item that isn't found is answered as null.
  present: (found, { store }) => {
    const idsOf = (field: 'content_file_id' | 'content_folder_id') => [
      ...new Set(found.flatMap((one) => one[field] ?? [])),
    ]
    const files = new Map(store.list(contentFiles, { id: idsOf('content_file_id') }).map((file) => [file.id, file]))
    const folders = new Map(store.list(contentFolders, { id: idsOf('content_folder_id') }).map((one) => [one.id, one]))
    return found.map((assignment) => ({
      ...assignment,
      file: files.get(assignment.content_file_id ?? '') ?? null,
      folder: folders.get(assignment.content_folder_id ?? '') ?? null,
    }))
  },
}
resource(declared)

/**
 * The file wins when both ids are named. An empty id counts as not given, just like null.
 */
const itemAsked = (call: Call, fileId?: string | null, folderId?: string | null) => {
  if (fileId) return reachable(call, contentFiles, fileId)
  if (folderId) return reachable(call, contentFolders, folderId)
  throw invalid('content_file_id', 'Please name a file or a folder.')
}

const gift = z.object({
  content_file_id: z.string().nullish(),
  content_folder_id: z.string().nullish(),
  target_id: z.string(),
})
type Gift = z.infer<typeof gift>

const bulk = z.object({
  org_id: z.string(),
  adds: z.array(gift).max(10_000).default([]),
  removes: z.array(z.string()).max(10_000).default([]),
})

route('POST', '/content-assignments/bulk', 'can_manage_clients', (call) => {
  const { org_id, adds, removes } = bulk.parse(call.body)
  memberOf(call, org_id)
  // The filters do the work: `give` and `takeBack` run for their effect, and the count is of those
  // that returned true. Adds come before removes, and an error thrown by one entry ends the loop.
  return doneAnew(call, { org_id }, () => ({
    created: adds.filter((one) => give(call, org_id, one)).length,
    removed: removes.filter((id) => takeBack(call, id)).length,
  }))
})

function give(call: Call, org_id: string, { content_file_id, content_folder_id, target_id }: Gift) {
  const item = itemAsked(call, content_file_id, content_folder_id)
  const client = clientOf(call, target_id)
  // Being in reach isn't enough: both must lie in the organisation that the body names, so that a
  // gift never joins two organisations.
  if (item.org_id !== org_id || client.org_id !== org_id) throw notFound('Client')
  return assignItem(call.store, item, client.id)
}

function takeBack(call: Call, id: string) {
  // Somebody else may have taken it back a moment ago.
  if (!call.store.get(contentAssignments, id)) return false
  // Called for its access check, not its result, so it has to stand before the removal.
  reachable(call, contentAssignments, id)
  call.store.remove(contentAssignments, id)
  return true
}

/** Who holds a file or folder: through the nearest given folder around it, else by a gift of its own. */
function recipients(call: Call, item: ReturnType<typeof itemAsked>): ContentRecipient[] {
  const folders = foldersAround(call.store, item)
  // One query fetches the gifts of the item and of the folders around it; they are divided by
  // client below.
  const gifts = call.store.list(contentAssignments, { item_id: [item.id, ...folders.map((folder) => folder.id)] })
  return visibleClients(call, item.org_id)
    .flatMap((client): ContentRecipient[] => {
      const own = gifts.filter((gift) => gift.target_id === client.id)
      const direct = own.find((gift) => gift.item_id === item.id)
      // The folders run from the nearest outwards, so the first match is the closest given one.
      // For a file in Food, which lies in Guides, with both folders given, this is Food.
      const around = folders.find((folder) => own.some((gift) => gift.item_id === folder.id))
      const holder = { client_id: client.id, full_name: client.full_name }
      // Taking back their own gift would leave them what the folder gives.
      if (around) return [{ ...holder, direct: false, via_folder: around.name }]
      return direct ? [{ ...holder, direct: true, assignment_id: direct.id }] : []
    })
    .sort((a, b) => a.full_name.localeCompare(b.full_name))
}

route('GET', '/content-assignments/recipients', (call) =>
  recipients(call, itemAsked(call, call.query.content_file_id, call.query.content_folder_id)),
)

/** Who loses something when it is deleted: also those whom the caller doesn't see, and whoever has only a part of it. */
function usage({ store }: Call, item: ReturnType<typeof itemAsked>) {
  // For a file both lists are empty, as nothing lies inside it, so its usage reports 0 files and 0
  // folders.
  const { folders, files } = insideFolder(store, item.id)
  const around = foldersAround(store, item)
  const gifts = store.list(contentAssignments, {
    item_id: [item, ...around, ...folders, ...files].map(({ id }) => id),
  })
  const shown = store.list(groupResources, { content_file_id: [item, ...files].map(({ id }) => id) })
  // The sets count people and groups, not links: a client who was given both a folder and a file
  // in it counts once.
  return {
    clients: new Set(gifts.map((gift) => gift.target_id)).size,
    groups: new Set(shown.map((resource) => resource.group_id)).size,
    files: files.length,
    folders: folders.length,
  }
}

route('GET', '/content-files/:id/usage', (call) => usage(call, itemAsked(call, call.params.id)))
route('GET', '/content-folders/:id/usage', (call) => usage(call, itemAsked(call, null, call.params.id)))
