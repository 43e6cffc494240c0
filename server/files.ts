import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'
import { createReadStream, mkdirSync, readdirSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { appendFile, rm } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import busboy from 'busboy'
import { PLATFORM_ORG_ID } from './accounts'
import { Refusal } from './errors'
import { type Arriving, refuseLockedOut } from './sessions'
import { collection, type Row, type Store } from './store'

/** A stored file. Its `id` is the storage path that records keep: a key of this table, never joined to a folder. */
export interface Upload extends Row {
  org_id: string
  /** Part of the public URL, unguessable, since pictures are shown without a token. */
  public_key: string
  disk_name: string
  original_name: string
  mime_type: string
  size: number
  uploaded_by?: string | null
}

export const uploads = collection<Upload>('uploads', { org: 'org_id', key: 'public_key', label: 'File' })

export interface ReceivedFile {
  field: string
  disk_name: string
  name: string
  /** As the browser names it; judge by content where it matters. */
  type: string
  size: number
  isStored?: boolean
}

export interface ReceivedForm {
  fields: Record<string, string>
  /** Fields named "…[]" come as often as they have values. */
  lists: Record<string, string[]>
  file: ReceivedFile | null
}

interface Owner {
  org_id: string
  uploaded_by?: string | null
  /** First part of the storage path. */
  folder?: string
}

type WebStream = import('node:stream/web').ReadableStream

// What a browser may show in place; everything else, pages and SVG included, is only ever downloaded.
const SHOWN_IN_PLACE = /^(image\/(png|jpeg|gif|webp|avif|heic)|(audio|video)\/[a-z0-9.-]+|application\/pdf)$/

const MAX_NAME_LENGTH = 255

/** Browsers write a quotation mark in the name of a file as "%22", and leave every other "%" as it is. */
const withQuotes = (filename: string | undefined) => filename?.replaceAll('%22', '"')

/** The subfolder of files that are still arriving. */
const INCOMING = 'incoming'

/** The folder of uploaded files beside the database, and the URLs under which they are read. */
export class Files {
  readonly folder: string
  private readonly secret: Buffer

  constructor(folder: string, secret: Buffer) {
    this.folder = folder
    this.secret = secret
    mkdirSync(join(folder, INCOMING), { recursive: true })
  }

  /** At the start: removes the uploads that were under way when the last process was killed. */
  clearIncoming() {
    const incoming = join(this.folder, INCOMING)
    for (const name of readdirSync(incoming)) rmSync(join(incoming, name), { force: true })
  }

  /**
   * Reads a multipart form. Its file goes to disk while it arrives, since a minute of phone video can be 400 MB,
   * and is gone again after `use` unless that has kept it.
   */
  async receive<T>(call: Arriving, maxBytes: number, use: (form: ReceivedForm) => Promise<T> | T): Promise<T> {
    const { request } = call
    const megabytes = Math.floor(maxBytes / 1024 / 1024)
    const tooLarge = () => new Refusal(413, `This file is too large. At most ${megabytes} MB can be uploaded.`)
    if (Number(request.headers.get('content-length') ?? 0) > maxBytes + 64 * 1024) throw tooLarge()
    const form: ReceivedForm = { fields: {}, lists: {}, file: null }
    const disk_name = join(INCOMING, randomBytes(16).toString('hex'))
    let written: Promise<void> | undefined
    try {
      try {
        const parser = busboy({
          headers: { 'content-type': request.headers.get('content-type') ?? '' },
          defParamCharset: 'utf8',
          // The parser cuts a file off on reaching its limit, so one byte more tells "too large" from "just fits".
          limits: { files: 1, fileSize: maxBytes + 1, fields: 100 },
        })
        parser.on('field', (name, value) => {
          form.fields[name] = value
          if (name.endsWith('[]')) form.lists[name] = [...(form.lists[name] ?? []), value]
        })
        parser.on('file', (field, stream, { filename, mimeType }) => {
          // The name goes into URLs and headers. Its end is kept, for the extension.
          const name = [...(withQuotes(filename) || 'file')].slice(-MAX_NAME_LENGTH).join('')
          const file: ReceivedFile = { field, disk_name, name, type: mimeType, size: 0 }
          form.file = file
          written = pipeline(stream, (chunks: AsyncIterable<Buffer>) => this.write(file, chunks))
          written.catch(() => {})
        })
        await pipeline(Readable.fromWeb(request.body as WebStream), parser)
      } catch {
        throw new Refusal(400, 'The form cannot be read.')
      }
      await written
      refuseLockedOut(call)
      if (form.file && form.file.size > maxBytes) throw tooLarge()
      return await use(form)
    } finally {
      await written?.catch(() => {})
      if (form.file && !form.file.isStored) await rm(this.pathOf(form.file), { force: true })
    }
  }

  /** After a full disk the rest is still read: a browser may miss an answer that comes before it has sent everything. */
  private async write(file: ReceivedFile, chunks: AsyncIterable<Buffer>) {
    const path = this.pathOf(file)
    const append = async (chunk: Buffer | '') => {
      try {
        await appendFile(path, chunk)
      } catch (error) {
        // Others need the room meanwhile.
        await rm(path, { force: true })
        return error
      }
    }
    let failure = await append('')
    for await (const chunk of chunks) {
      file.size += chunk.length
      failure ??= await append(chunk)
    }
    if (failure) throw failure
  }

  /** Makes a received file a stored one. Without its record, as when the disk has just become full, it goes again. */
  keep(store: Store, file: ReceivedFile, owner: Owner): Upload {
    return store.transaction(() => {
      this.hold(store, file)
      return this.record(store, file, owner)
    })
  }

  /** Lets a received file outlast its request, for a caller who stores its `disk_name` in a record of their own. */
  hold(store: Store, file: ReceivedFile) {
    const disk_name = basename(file.disk_name)
    renameSync(this.pathOf(file), this.pathOf({ disk_name }))
    file.disk_name = disk_name
    store.afterCommit(() => {
      file.isStored = true
    })
  }

  /** Stores bytes that the server made itself. */
  save(store: Store, file: { name: string; type: string; bytes: Uint8Array }, owner: Owner): Upload {
    const disk_name = randomBytes(16).toString('hex')
    try {
      writeFileSync(this.pathOf({ disk_name }), file.bytes)
      return this.record(store, { disk_name, name: file.name, type: file.type, size: file.bytes.length }, owner)
    } catch (error) {
      rmSync(this.pathOf({ disk_name }), { force: true })
      throw error
    }
  }

  private record(store: Store, file: Omit<ReceivedFile, 'field'>, owner: Owner): Upload {
    const extension = /\.[a-z0-9]{1,8}$/i.exec(file.name)?.[0].toLowerCase() ?? ''
    return store.insert(uploads, {
      id: `${owner.folder ?? 'uploads'}/${randomBytes(12).toString('hex')}${extension}`,
      org_id: owner.org_id,
      uploaded_by: owner.uploaded_by ?? null,
      public_key: randomBytes(24).toString('base64url'),
      disk_name: file.disk_name,
      original_name: file.name,
      mime_type: file.type || 'application/octet-stream',
      size: file.size,
    })
  }

  /** Where a file lies, for those who must look at its bytes. */
  pathOf(file: { disk_name: string }) {
    return join(this.folder, file.disk_name)
  }

  /** The bytes go last, after the commit: a file without a record is wasted space, a record without its file a fault. */
  remove(store: Store, upload: Upload) {
    // The records that name it may come back. It goes once they can't.
    if (store.isReversible) return
    store.remove(uploads, upload.id)
    store.afterCommit(() => rmSync(this.pathOf(upload), { force: true }))
  }

  /**
   * After records were removed or changed: removes the files that these texts name, by storage path or public URL,
   * unless another record still names them. A message to many clients, for one, shares its file. Those of the platform
   * stay: every practice may have copies that show them.
   */
  removeUnused(store: Store, orgId: string, texts: string[]) {
    if (orgId === PLATFORM_ORG_ID) return
    const named = new Set(texts.flatMap(fileNamesIn))
    if (named.size === 0) return
    const others = store.namingFiles(orgId).filter(({ kind }) => kind !== uploads.name)
    const used = new Set(others.flatMap(({ body }) => fileNamesIn(body)))
    for (const name of named) {
      const upload = store.get(uploads, name) ?? uploadAt(store, orgId, name)
      if (upload?.org_id === orgId && !namesOf(upload).some((one) => used.has(one))) this.remove(store, upload)
    }
  }

  /** After a record was changed: the same for the files that it no longer names. */
  removeReplaced(store: Store, orgId: string, before: Row, after: Row) {
    const former = fileNamesIn(JSON.stringify(before))
    const kept = new Set(former.length > 0 ? fileNamesIn(JSON.stringify(after)) : [])
    this.removeUnused(
      store,
      orgId,
      former.filter((name) => !kept.has(name)),
    )
  }

  /**
   * The lasting URL, for pictures and clips that records show. It has no origin, so that it survives a move of the
   * server: the browser adds that of its API (`request.ts`), and `withoutFileOrigins` takes it off again.
   */
  publicUrl(upload: Upload) {
    return `/api/files/${upload.public_key}/${encodeURIComponent(upload.original_name)}`
  }

  /** A URL that works until the given moment, and does not give away the lasting one. */
  signedUrl(upload: Upload, until: Date) {
    const expires = String(Math.floor(until.getTime() / 1000))
    const query = new URLSearchParams({ path: upload.id, expires, signature: this.sign(`${upload.id}:${expires}`) })
    return `/api/signed-file?${query}`
  }

  isSigned(path: string, expires: string, signature: string, now: Date) {
    const expected = Buffer.from(this.sign(`${path}:${expires}`))
    const given = Buffer.from(signature)
    return (
      expected.length === given.length && timingSafeEqual(expected, given) && Number(expires) * 1000 > now.getTime()
    )
  }

  /** Sends the bytes, or the part of them that a player asks for. The browser may cache them while their link lasts. */
  send(request: Request, upload: Upload, cacheSeconds = 0): Response {
    const file = join(this.folder, upload.disk_name)
    let size: number
    try {
      size = statSync(file).size
    } catch {
      throw new Refusal(404, 'File not found')
    }
    const isDownload = new URL(request.url).searchParams.has('download')
    const inPlace = !isDownload && SHOWN_IN_PLACE.test(upload.mime_type)
    // The viewer that a browser has for them is a page too, and can stay empty in a sandbox.
    const isPdf = inPlace && upload.mime_type === 'application/pdf'
    const headers = new Headers({
      'content-type': inPlace ? upload.mime_type : 'application/octet-stream',
      'content-disposition': `${inPlace ? 'inline' : 'attachment'}; filename*=UTF-8''${encodeURIComponent(upload.original_name)}`,
      // A clip opened in a tab of its own is played by a page that the browser makes; that page may load it.
      'content-security-policy': `default-src 'none'; media-src 'self'; style-src 'unsafe-inline'${isPdf ? '' : '; sandbox'}`,
      'x-content-type-options': 'nosniff',
      'access-control-allow-origin': '*',
      'cross-origin-resource-policy': 'cross-origin',
      'accept-ranges': 'bytes',
      'cache-control': cacheSeconds > 0 ? `private, max-age=${cacheSeconds}, immutable` : 'no-store',
    })
    const range = /^bytes=(\d*)-(\d*)$/.exec(request.headers.get('range') ?? '')
    if (!range || (!range[1] && !range[2])) {
      headers.set('content-length', String(size))
      return new Response(bytes(file), { headers })
    }
    const start = range[1] ? Number(range[1]) : Math.max(0, size - Number(range[2]))
    const end = range[1] && range[2] ? Math.min(Number(range[2]), size - 1) : size - 1
    if (start > end) return new Response(null, { status: 416, headers: { 'content-range': `bytes */${size}` } })
    headers.set('content-range', `bytes ${start}-${end}/${size}`)
    headers.set('content-length', String(end - start + 1))
    return new Response(bytes(file, start, end), { status: 206, headers })
  }

  private sign(text: string) {
    return createHmac('sha256', this.secret).update(text).digest('base64url')
  }
}

const bytes = (file: string, start?: number, end?: number) =>
  Readable.toWeb(createReadStream(file, { start, end })) as unknown as ReadableStream<Uint8Array>

// After a quote: a whole value, or an attribute in formatted text.
const FILE_URL = /(?<=")https?:\/\/[^/"\\]+(\/api\/files\/([\w-]{32})\/)/g

/** A JSON text with the URLs of this server's files as they are stored. Those of another installation stay whole. */
export const withoutFileOrigins = (store: Store, json: string) =>
  json.replace(FILE_URL, (url, path: string, public_key: string) => (store.count(uploads, { public_key }) ? path : url))

/** The stored file behind a public URL, when it belongs to the organisation. */
export function uploadAt(store: Store, orgId: string, url: string): Upload | undefined {
  const key = /\/api\/files\/([\w-]+)\//.exec(url)?.[1]
  const upload = key && store.first(uploads, { public_key: key })
  return upload && upload.org_id === orgId ? upload : undefined
}

// Records name a file by its storage path ("chat/<24 hexadecimal digits>.png") or by its public URL.
// A search that began anew at each letter of a long word would take as long as the square of its length.
const FILE_NAME = /(?<![a-z_])[a-z_]+\/[0-9a-f]{24}(?:\.[a-z0-9]{1,8})?|\/api\/files\/[\w-]{32}\//g

const fileNamesIn = (text: string): string[] => text.match(FILE_NAME) ?? []
const namesOf = (upload: Upload) => [upload.id, `/api/files/${upload.public_key}/`]

/** The records of a file's organisation that name it. */
export const recordsNaming = (store: Store, upload: Upload) =>
  namesOf(upload)
    .flatMap((name) => store.namingFiles(upload.org_id, name))
    .filter(({ kind }) => kind !== uploads.name)
