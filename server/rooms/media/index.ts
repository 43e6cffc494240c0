/*
 * Takes in uploaded files, hands out links to them, sends their bytes and deletes them. An upload
 * is checked against membership of the organisation it is meant for. Reading and deleting start
 * from reachableUpload, which finds the stored file and refuses callers who may not reach it;
 * deleting then adds checks of its own.
 */
import { ROLE_RANK } from '@/lib/core/roles'
import { MEDIA_KINDS, type MediaKind, type MediaUpload } from '@/lib/media/files'
import { defaultOrganisation, memberOf } from '../../access'
import { asyncRoute, type Call, route } from '../../app'
import { conflict, forbidden, invalid } from '../../errors'
import { recordsNaming, type Upload, uploads } from '../../files'
import { isInLibrary, reachableUpload } from './access'

// A few minutes of phone video.
const MAX_UPLOAD_BYTES = 500 * 1024 * 1024
const LONGEST_LINK_MINUTES = 24 * 60

asyncRoute('POST', '/media/upload', 'member', (call) =>
  call.files.receive(call, MAX_UPLOAD_BYTES, ({ fields, file }): MediaUpload => {
    if (!file) throw invalid('file', 'Please choose a file.')
    const orgId = fields.organization_id || defaultOrganisation(call)
    // Must come before keep, so that nothing is stored for an organisation that the caller is no
    // member of.
    memberOf(call, orgId)
    // The kind becomes the first segment of the path, so a value outside the list, such as
    // "../../etc", turns into "other".
    const folder = MEDIA_KINDS.includes(fields.type as MediaKind) ? fields.type : 'other'
    const upload = call.files.keep(call.store, file, { org_id: orgId, uploaded_by: call.user?.id, folder })
    return {
      path: upload.id,
      url: call.files.publicUrl(upload),
      original_name: upload.original_name,
      mime_type: upload.mime_type,
      size: upload.size,
    }
  }),
)

/** The stored file that a path of two segments names, when the caller may read it. */
const uploadAsked = (call: Call): Upload => reachableUpload(call, `${call.params.folder}/${call.params.name}`)

route('GET', '/media/url/:folder/:name', (call) => {
  const upload = uploadAsked(call)
  // Missing, zero or unreadable values give 60 minutes, -5 gives 1 and 5000 gives 1440.
  const minutes = Math.min(Math.max(Number(call.query.expires) || 60, 1), LONGEST_LINK_MINUTES)
  const until = new Date(call.now.getTime() + minutes * 60_000)
  return { url: call.files.signedUrl(upload, until) }
})

route('GET', '/media/raw/:folder/:name', (call) => call.files.send(call.request, uploadAsked(call)))

/** The same for the path of a file's lasting URL, which is all that a screen may know of it. */
route('GET', '/media/raw/api/files/:key/:name', (call) => {
  const upload = call.store.first(uploads, { public_key: call.params.key! })
  return call.files.send(call.request, reachableUpload(call, upload?.id ?? ''))
})

route('DELETE', '/media/:folder/:name', 'member', (call) => {
  const upload = uploadAsked(call)
  // A library file asks for the right to manage clients, any other file for membership alone.
  const { role } = memberOf(call, upload.org_id, isInLibrary(call.store, upload) ? 'can_manage_clients' : 'member')
  const isOwn = upload.uploaded_by === call.user?.id
  // Members may delete what they uploaded themselves; for the files of others they need at least
  // the rank of a coach.
  if (!isOwn && ROLE_RANK[role] < ROLE_RANK.coach) throw forbidden()
  if (recordsNaming(call.store, upload).length > 0) throw conflict('This file is still in use.')
  call.files.remove(call.store, upload)
  return null
})
