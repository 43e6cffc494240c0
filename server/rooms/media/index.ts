import { ROLE_RANK } from '@/lib/core/roles'
import { MEDIA_KINDS, type MediaKind, type MediaUpload } from '@/lib/media/files'
import { defaultOrganisation, memberOf, reachable } from '../../access'
import { asyncRoute, type Call } from '../../app'
import { forbidden, invalid } from '../../errors'
import { type Upload, uploads } from '../../files'

// A few minutes of phone video.
const MAX_UPLOAD_BYTES = 500 * 1024 * 1024
const LONGEST_LINK_MINUTES = 24 * 60

asyncRoute('POST', '/media/upload', 'member', (call) =>
  call.files.receive(call.request, MAX_UPLOAD_BYTES, ({ fields, file }): MediaUpload => {
    if (!file) throw invalid('file', 'Please choose a file.')
    const orgId = fields.organization_id || defaultOrganisation(call)
    memberOf(call, orgId)
    const folder = MEDIA_KINDS.includes(fields.type as MediaKind) ? fields.type : 'other'
    const upload = call.files.keep(call.store, file, { org_id: orgId, uploaded_by: call.user?.id, folder })
    return {
      path: upload.id,
      url: call.files.publicUrl(call.origin, upload),
      original_name: upload.original_name,
      mime_type: upload.mime_type,
      size: upload.size,
    }
  }),
)

/** The stored file that a path of two segments names, when the caller may read it. */
const uploadAsked = (call: Call): Upload =>
  reachable(call, uploads, `${call.params.folder}/${call.params.name}`, undefined, true)

asyncRoute('GET', '/media/url/:folder/:name', async (call) => {
  const upload = uploadAsked(call)
  const minutes = Math.min(Math.max(Number(call.query.expires) || 60, 1), LONGEST_LINK_MINUTES)
  const until = new Date(call.now.getTime() + minutes * 60_000)
  return { url: call.files.signedUrl(call.origin, upload, until) }
})

asyncRoute('GET', '/media/raw/:folder/:name', async (call) => call.files.send(call.request, uploadAsked(call)))

asyncRoute('DELETE', '/media/:folder/:name', 'member', async (call) => {
  const upload = uploadAsked(call)
  const { role } = memberOf(call, upload.org_id)
  const isOwn = upload.uploaded_by === call.user?.id
  if (!isOwn && ROLE_RANK[role] < ROLE_RANK.coach) throw forbidden()
  await call.files.remove(call.store, upload)
  return null
})
