/*
 * Takes in signed tax forms and hands them out again. An upload is read into memory, recognised by
 * its first bytes, encrypted and stored as base64 text; a download goes the same way back. The
 * callers look up the account and pass its id, under which the form is kept.
 */
import type { Call } from '../../../app'
import { piecesOf } from '../../../body'
import { invalid } from '../../../errors'
import { imageKindOf } from '../../../images'
import { decryptBytes, encryptBytes } from '../../../secrets'
import { refuseLockedOut } from '../../../sessions'
import { signedForms } from './records'

const MAX_BYTES = 5 * 1024 * 1024

/** The parts of a form with a file. It stays in memory, since nothing unencrypted may reach the data folder. */
export async function readUpload(call: Call): Promise<{ file: Uint8Array; fields: FormData }> {
  const { request } = call
  const pieces: Uint8Array[] = []
  for await (const piece of piecesOf(request, MAX_BYTES)) pieces.push(piece)
  // Asked after the body has arrived, because other requests may have run during that wait.
  refuseLockedOut(call)
  // The content type carries the boundary between the parts, without which the body could not be
  // taken apart. A body that cannot be parsed becomes null and is refused like one without a file.
  const headers = { 'content-type': request.headers.get('content-type') ?? '' }
  const fields = await new Response(Buffer.concat(pieces), { headers }).formData().catch(() => null)
  const file = fields?.get('file')
  if (!fields || !file || typeof file === 'string') throw invalid('file', 'There is no file.')
  return { file: new Uint8Array(await file.arrayBuffer()), fields }
}

const PDF = { type: 'application/pdf', extension: 'pdf' }
const isPdf = (bytes: Uint8Array) => Buffer.from(bytes.subarray(0, 5)).toString('latin1') === '%PDF-'

/** Keeps a signed form, judged by its content and not by its name. */
export function keepForm({ store }: Call, id: string, bytes: Uint8Array, accepts: 'pdf' | 'pdf or picture') {
  // A PDF passes in both modes. A picture is looked at only where one is accepted, so a PNG sent
  // as "pdf" is refused.
  const kind = isPdf(bytes) ? PDF : accepts === 'pdf' ? undefined : imageKindOf(bytes)
  if (!kind) throw invalid('file', accepts === 'pdf' ? 'This is no PDF file.' : 'This is neither a PDF nor a picture.')
  const { type, extension } = kind
  store.put(signedForms, { id, sealed: encryptBytes(bytes).toString('base64'), type, extension })
}

export function sendForm({ store }: Call, id: string): Response {
  const { sealed, type, extension } = store.must(signedForms, id)
  const bytes = decryptBytes(Buffer.from(sealed, 'base64'))
  if (!bytes) throw invalid('file', 'This form was encrypted with another SECRETS_KEY and cannot be read.')
  // The browser saves the form as a file, keeps to the type given and stores no copy in its cache.
  return new Response(new Uint8Array(bytes), {
    headers: {
      'content-type': type,
      'content-disposition': `attachment; filename="form.${extension}"`,
      'cache-control': 'no-store',
      'x-content-type-options': 'nosniff',
    },
  })
}
