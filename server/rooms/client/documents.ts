import { z } from 'zod'
import { contentFileType } from '@/lib/content/records'
import { clientOf } from '../../access'
import type { ClientRow } from '../../accounts'
import { type Call, route } from '../../app'
import { conflict, invalid } from '../../errors'
import { uploads } from '../../files'
import { resource } from '../../resource'
import { reachableUpload } from '../media/access'
import { clientFiles, clientFolders, type FileRow, type FolderRow } from './records'

const name = z.string().trim().min(1, 'Please give a name.').max(255)

/** A folder's content lies with the same client. */
function checkFolder(call: Call, clientId: string, folderId: string | null | undefined) {
  if (folderId && call.store.get(clientFolders, folderId)?.client_id !== clientId) {
    throw invalid('folder_id', 'This client has no such folder.')
  }
}

resource<FolderRow>({
  path: '/clients/:client_id/folders',
  itemPath: '/client-folders/:id',
  of: clientFolders,
  write: 'can_manage_clients',
  only: ['create', 'read', 'remove'],
  fields: z.object({ name, parent_folder_id: z.string().max(200).nullable().default(null) }),
  beforeWrite: (folder, call, before) => {
    checkFolder(call, (before ?? folder).client_id!, folder.parent_folder_id)
    return folder
  },
  beforeRemove: (folder, { store }) => {
    const holds =
      store.count(clientFolders, { parent_folder_id: folder.id }) + store.count(clientFiles, { folder_id: folder.id })
    if (holds > 0) throw conflict('Only an empty folder can be deleted.')
  },
  undoable: true,
})

route('GET', '/clients/:id/folders', (call) => {
  const client = clientOf(call, call.params.id!)
  const here = { client_id: client.id, parent_folder_id: call.query.parent_folder_id || null }
  return call.store.list(clientFolders, here).sort((a, b) => a.name.localeCompare(b.name, undefined, { numeric: true }))
})

/** The record's file is an upload made for a client that no other record has, since it goes with the record. */
function contentOf(call: Call, client: Pick<ClientRow, 'org_id'>, storagePath: string) {
  const upload = call.store.get(uploads, storagePath)
  const isForClients = upload?.org_id === client.org_id && upload.id.startsWith('client/')
  if (!isForClients || call.store.count(clientFiles, { storage_path: upload.id }) > 0) {
    throw invalid('storage_path', 'Please upload the file first.')
  }
  return reachableUpload(call, upload.id)
}

resource<FileRow>({
  path: '/clients/:client_id/files',
  itemPath: '/client-files/:id',
  of: clientFiles,
  write: 'can_manage_clients',
  only: ['create', 'remove'],
  fields: z.object({
    name,
    folder_id: z.string().max(200).nullable().default(null),
    mime_type: z.string().max(255).optional(),
    storage_path: z.string().max(200),
  }),
  notStored: ['file_type', 'file_size', 'created_by'],
  beforeWrite: (file, call) => {
    checkFolder(call, file.client_id!, file.folder_id)
    const upload = contentOf(call, clientOf(call, file.client_id!), file.storage_path!)
    const mime_type = file.mime_type || upload.mime_type
    return { ...file, mime_type, file_type: contentFileType(mime_type), file_size: upload.size }
  },
  undoable: true,
})

route('GET', '/clients/:id/files', (call) => {
  const client = clientOf(call, call.params.id!)
  const here = { client_id: client.id, folder_id: call.query.folder_id || null }
  return call.store.list(clientFiles, here, { order: '-created_at' })
})
