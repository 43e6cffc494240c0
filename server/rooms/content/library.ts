/*
 * Keeps the folders and files of the content library: creating, changing, listing, replacing and
 * deleting them. Both are declared as resources whose hooks check parents and uploads before a
 * write and clear what depends on a row before its removal. The list routes are written
 * separately, as they choose by place or search. Files are deleted through one helper, whether
 * alone or with a folder around them, and a replacement passes the same checks as an update.
 */
import { z } from 'zod'
import { matchesSearch } from '@/lib/base/search'
import { contentFileType, MAX_CONTENT_BYTES, MAX_CONTENT_MB } from '@/lib/content/records'
import { reachable } from '../../access'
import { type Call, route } from '../../app'
import { invalid } from '../../errors'
import { notStored } from '../../fields'
import { uploads } from '../../files'
import { refuseUnseen } from '../../overwriting'
import { organisationAsked, type Resource, resource, updateRecord } from '../../resource'
import { groupResources } from '../groups/records'
import { isInLibrary, reachableUpload } from '../media/access'
import { insideFolder } from './assign'
import { contentAssignments, contentFiles, contentFolders, type FileRow, type FolderRow } from './records'

const name = z.string().trim().min(1, 'Please give a name.').max(255)
/**
 * Runs of digits compare as numbers, so "Menu 9" comes before "Menu 10".
 */
const byName = (a: { name: string }, b: { name: string }) => a.name.localeCompare(b.name, undefined, { numeric: true })

/**
 * The counts are taken anew for each answer and cover direct children only, not what lies deeper.
 */
const withCounts = (found: FolderRow[], { store }: Call) =>
  found.map((folder) => ({
    ...folder,
    file_count: store.count(contentFiles, { folder_id: folder.id }),
    subfolder_count: store.count(contentFolders, { parent_folder_id: folder.id }),
  }))

resource<FolderRow>({
  path: '/content-folders',
  of: contentFolders,
  write: 'can_manage_clients',
  only: ['create', 'read', 'update', 'remove'],
  fields: z.object({
    name,
    parent_folder_id: z.string().max(200).nullable().default(null),
    give_to_new_clients: z.boolean().default(false),
  }),
  notStored: ['file_count', 'subfolder_count'],
  present: withCounts,
  beforeWrite: (changes, call, before) => {
    // An existing folder's own organisation wins; the one in the request matters only on creation,
    // when there is no `before`.
    const orgId = before?.org_id ?? changes.org_id
    const parentId = changes.parent_folder_id
    if (parentId) {
      checkFolder(call, parentId, orgId!)
      // A folder moved into itself or into one below it would form a loop, and the walks in
      // `insideFolder` and `foldersAround` would never end.
      const isInside = before && insideFolder(call.store, before.id).folders.some((folder) => folder.id === parentId)
      if (isInside || parentId === before?.id) throw invalid('parent_folder_id', 'A folder cannot lie inside itself.')
    }
    return changes
  },
  beforeRemove: (folder, call) => {
    // Collected before any row goes, since the tree is walked through those rows. `removeFiles`
    // clears the gifts of the files; those of the folders, this one included, are cleared below.
    const { folders, files } = insideFolder(call.store, folder.id)
    removeFiles(call, folder.org_id, files)
    for (const below of folders) call.store.remove(contentFolders, below.id)
    const ids = [folder, ...folders].map((one) => one.id)
    call.store.removeWhere(contentAssignments, { item_id: ids })
  },
})

route('GET', '/content-folders', (call) => {
  const orgId = organisationAsked(call)
  // Missing and empty both mean the top level, which is stored as null.
  const parent = call.query.parent_folder_id || null
  return withCounts(call.store.list(contentFolders, { org_id: orgId, parent_folder_id: parent }), call).sort(byName)
})

/**
 * Besides being in reach, the folder must belong to the same organisation as whatever is put into
 * it.
 */
function checkFolder(call: Call, folderId: string, orgId: string) {
  const folder = reachable(call, contentFolders, folderId)
  if (folder.org_id !== orgId) throw invalid('folder_id', 'This folder belongs to another organization.')
}

/** The kind of a file follows its type, whatever the request says; its bytes are the caller's own upload, or the library's. */
function checkContent(call: Call, orgId: string, changes: Partial<FileRow>) {
  const upload = call.store.get(uploads, changes.storage_path!)
  const isTheirs = upload && (upload.uploaded_by === call.user?.id || isInLibrary(call.store, upload))
  // An unknown upload, somebody else's outside the library and one of another organisation all get
  // the same answer.
  if (!isTheirs || upload.org_id !== orgId) throw invalid('storage_path', 'Please upload the file first.')
  if (upload.size > MAX_CONTENT_BYTES)
    throw invalid('storage_path', `${upload.original_name} is larger than ${MAX_CONTENT_MB} MB.`)
  reachableUpload(call, upload.id)
  // A type in the request comes before that of the upload; an empty one counts as none.
  const mime_type = changes.mime_type || upload.mime_type
  return { ...changes, mime_type, file_type: contentFileType(mime_type), file_size: upload.size }
}

const fileFields = z.object({
  name,
  folder_id: z.string().max(200).nullable().default(null),
  storage_path: z.string().max(200),
  mime_type: z.string().max(255).optional(),
  upload_batch: z.string().max(200).nullish(),
  give_to_new_clients: z.boolean().default(false),
  allow_download: z.boolean().default(true),
})

const declaredFile: Resource<FileRow> = {
  path: '/content-files',
  of: contentFiles,
  write: 'can_manage_clients',
  only: ['create', 'read', 'update', 'remove'],
  fields: fileFields,
  notStored: ['file_type', 'file_size'],
  beforeWrite: (changes, call, before) => {
    const orgId = before?.org_id ?? changes.org_id!
    if (changes.folder_id) checkFolder(call, changes.folder_id, orgId)
    // Only a new path has its upload checked, so a rename or a move leaves type and size as they
    // are.
    return changes.storage_path && changes.storage_path !== before?.storage_path
      ? checkContent(call, orgId, changes)
      : changes
  },
  beforeRemove: (file, call) => removeFiles(call, file.org_id, [file]),
}
resource(declaredFile)

route('GET', '/content-files', (call) => {
  const orgId = organisationAsked(call)
  const { search, folder_id } = call.query
  // A search covers the whole organisation and ignores `folder_id`. Otherwise only files directly
  // in the folder are listed, or those at the top level if none is named.
  const found = search
    ? call.store.list(contentFiles, { org_id: orgId }).filter((file) => matchesSearch(search, file.name))
    : call.store.list(contentFiles, { org_id: orgId, folder_id: folder_id || null })
  return found.sort(byName)
})

route('POST', '/content-files/:id/replace', 'can_manage_clients', (call) => {
  const content = fileFields.pick({ storage_path: true, mime_type: true }).extend(notStored('replaces'))
  const { storage_path, mime_type } = content.parse(call.body)
  const file = reachable(call, contentFiles, call.params.id!)
  // What stood there is gone for good. One's own version may be that of an earlier try.
  if (call.store.get(uploads, file.storage_path)?.uploaded_by !== call.user?.id) refuseUnseen(call, file.storage_path)
  const name = withEndingOf(storage_path, file.name)
  // Runs the update of the declared resource, so the new upload passes `checkContent` and sets
  // type and size anew.
  return updateRecord(declaredFile, call, call.params.id, { storage_path, mime_type, name })
})

/**
 * A dot and a letter, then one to seven letters or digits up to the end. "Plan.pdf" and "clip.mp4"
 * have an ending; "Menu v1.2" has none, as a digit follows the dot.
 */
const ENDING = /\.[a-z][a-z0-9]{1,7}$/i

/** By the ending of its name a file is shown and, once downloaded, opened. */
function withEndingOf(storagePath: string, name: string): string {
  // Without a match the ending is undefined and the name stays as it is. "Plan.csv" with a path in
  // ".pdf" loses its last 4 characters and becomes "Plan.pdf"; "PLAN.PDF" is kept, as only the
  // case differs.
  const [before] = ENDING.exec(name) ?? []
  const [now] = ENDING.exec(storagePath) ?? []
  return before && now && before.toLowerCase() !== now ? name.slice(0, -before.length) + now : name
}

function removeFiles({ store, files }: Call, orgId: string, found: FileRow[]) {
  const ids = found.map((file) => file.id)
  store.removeWhere(contentAssignments, { item_id: ids })
  store.removeWhere(groupResources, { content_file_id: ids })
  store.removeWhere(contentFiles, { id: ids })
  const paths = found.map((file) => file.storage_path)
  // Comes last, because the rows removed above would still count as a use of these bytes.
  files.removeUnused(store, orgId, paths)
}
