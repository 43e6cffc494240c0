import { createReadStream, createWriteStream, rmSync } from 'node:fs'
import { open } from 'node:fs/promises'
import { pipeline } from 'node:stream/promises'
import { z } from 'zod'
import { VIDEO_PIECE_BYTES } from '@/lib/exercises/review/records'
import { PLATFORM_ORG_ID } from '../../../accounts'
import type { Call } from '../../../app'
import { conflict, invalid } from '../../../errors'
import { type Files, type ReceivedFile, uploads } from '../../../files'
import { job } from '../../../jobs'
import { collection, type Row, type Store } from '../../../store'
import { type VideoLink, videoLinks } from './records'
import { videoType } from './videoType'

/** A video on its way here, under the id of its link. It is remembered for a day after its last piece. */
interface VideoUpload extends Row {
  disk_name: string
  name: string
  type: string
  pieces: number
  /** How many pieces are here, from the first on. */
  received: number
  is_complete: boolean
  last_piece_at: string
}
export const videoUploads = collection<VideoUpload>('exercise_video_uploads', { label: 'Upload' })

const MAX_PIECES = 100
const DAY_MS = 86_400_000

const pieceFields = z.object({
  chunk: z.coerce.number().int().min(0),
  chunks: z.coerce.number().int().min(1).max(MAX_PIECES, 'Το βίντεο είναι πολύ μεγάλο: έως 2 GB.'),
  name: z.string().max(300).default('video'),
})
type Piece = z.output<typeof pieceFields>

/** Takes one piece of a video. The first starts afresh; the last makes the video the stored copy of its link. */
export function receivePiece(call: Call, link: VideoLink) {
  // The reader of forms calls a file too large that fills its limit exactly.
  return call.files.receive(call, VIDEO_PIECE_BYTES + 1, async ({ fields, file }) => {
    const piece = pieceFields.parse(fields)
    const isLast = piece.chunk === piece.chunks - 1
    if (!file || piece.chunk >= piece.chunks) throw invalid('video', 'Λείπει το βίντεο.')
    if (!isLast && file.size !== VIDEO_PIECE_BYTES) throw invalid('video', 'Ένα κομμάτι του βίντεο έφτασε μισό.')
    if (piece.chunk === 0) await begin(call, link.id, piece, file)
    else await goOn(call, link.id, piece, file)
    if (isLast) complete(call, link.id, VIDEO_PIECE_BYTES * piece.chunk + file.size)
  })
}

async function begin({ store, files, now }: Call, id: string, piece: Piece, file: ReceivedFile) {
  const type = videoType(await firstBytes(files.pathOf(file)))
  if (!type) throw invalid('video', 'Αυτό το αρχείο δεν είναι βίντεο (mp4, webm, mov ή mkv).')
  store.transaction(() => {
    forgetUpload({ store, files }, id)
    // The first piece becomes the file that the others are written into.
    files.hold(store, file)
    store.put(videoUploads, {
      id,
      disk_name: file.disk_name,
      name: piece.name,
      type,
      pieces: piece.chunks,
      received: 1,
      is_complete: false,
      last_piece_at: now.toISOString(),
    })
  })
}

async function goOn({ store, files, now }: Call, id: string, piece: Piece, file: ReceivedFile) {
  const upload = store.get(videoUploads, id)
  const isSame = upload && upload.pieces === piece.chunks && upload.name === piece.name
  if (!isSame || piece.chunk > upload.received) throw conflict('Το ανέβασμα διακόπηκε. Ξεκίνα το από την αρχή.')
  if (upload.is_complete) return
  // Each piece has its place, so one that is sent again changes nothing.
  const place = createWriteStream(files.pathOf(upload), { flags: 'r+', start: piece.chunk * VIDEO_PIECE_BYTES })
  await pipeline(createReadStream(files.pathOf(file)), place)
  const received = Math.max(upload.received, piece.chunk + 1)
  store.update(videoUploads, id, { received, last_piece_at: now.toISOString() })
}

function complete({ store, files, user }: Call, id: string, size: number) {
  const before = store.transaction(() => {
    const { is_complete, disk_name, name, type } = store.must(videoUploads, id)
    if (is_complete) return
    const link = store.must(videoLinks, id)
    const file = { field: 'video', disk_name, name, type, size }
    const copy = files.keep(store, file, { org_id: PLATFORM_ORG_ID, uploaded_by: user?.id, folder: 'reference' })
    store.update(videoLinks, id, { upload_id: copy.id, file_path: files.publicUrl(copy) })
    store.update(videoUploads, id, { is_complete: true })
    return link.upload_id
  })
  if (before) removeFile({ store, files }, before)
}

async function firstBytes(path: string) {
  const file = await open(path)
  try {
    const { buffer, bytesRead } = await file.read(Buffer.alloc(64), 0, 64, 0)
    return buffer.subarray(0, bytesRead)
  } finally {
    await file.close()
  }
}

interface Place {
  store: Store
  files: Files
}

function removeFile({ store, files }: Place, uploadId: string) {
  const upload = store.get(uploads, uploadId)
  if (upload) files.remove(store, upload)
}

function forgetUpload({ store, files }: Place, id: string) {
  const upload = store.get(videoUploads, id)
  if (!upload) return
  store.remove(videoUploads, id)
  if (!upload.is_complete) store.afterCommit(() => rmSync(files.pathOf(upload), { force: true }))
}

/** Removes the stored copy of a linked video, and what is still on its way. */
export function removeCopy(place: Place, link: VideoLink) {
  forgetUpload(place, link.id)
  if (link.upload_id) removeFile(place, link.upload_id)
}

/** Nobody cancels an upload that broke off: its pieces go after a day. */
export const removeOldUploads = job({
  name: 'Abandoned video uploads',
  everySeconds: 3600,
  due: ({ store, now }) =>
    store.idsOf(videoUploads, { last_piece_at: { to: new Date(now.getTime() - DAY_MS).toISOString() } }),
  each: forgetUpload,
})
