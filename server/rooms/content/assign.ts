import type { ClientRow } from '../../accounts'
import type { Store } from '../../store'
import { contentAssignments, contentFiles, contentFolders, type FileRow, type FolderRow } from './records'

type Item = FileRow | FolderRow

const isFile = (item: Item): item is FileRow => 'storage_path' in item

/** Assigns a file or folder to a client; false when the client has it already. */
export function assignItem(store: Store, item: Item, clientId: string): boolean {
  if (store.count(contentAssignments, { item_id: item.id, target_id: clientId }) > 0) return false
  store.insert(contentAssignments, {
    org_id: item.org_id,
    item_id: item.id,
    content_file_id: isFile(item) ? item.id : null,
    content_folder_id: isFile(item) ? null : item.id,
    target_type: 'client',
    target_id: clientId,
  })
  return true
}

/** What the coach marked for every client from now on. */
export function assignMaterialToNewClient(store: Store, client: ClientRow) {
  const marked = { org_id: client.org_id, give_to_new_clients: true }
  for (const item of [...store.list(contentFolders, marked), ...store.list(contentFiles, marked)]) {
    assignItem(store, item, client.id)
  }
}

/** Everything inside a folder, at any depth. */
export function insideFolder(store: Store, folderId: string) {
  const folders: FolderRow[] = []
  const files: FileRow[] = []
  let level = [folderId]
  while (level.length > 0) {
    files.push(...store.list(contentFiles, { folder_id: level }))
    const below = store.list(contentFolders, { parent_folder_id: level })
    folders.push(...below)
    level = below.map((folder) => folder.id)
  }
  return { folders, files }
}

/** The folders that a file or folder lies in, nearest first. */
export function foldersAround(store: Store, item: Item): FolderRow[] {
  const around: FolderRow[] = []
  let next = isFile(item) ? item.folder_id : item.parent_folder_id
  while (next) {
    const folder = store.get(contentFolders, next)
    if (!folder) break
    around.push(folder)
    next = folder.parent_folder_id
  }
  return around
}
