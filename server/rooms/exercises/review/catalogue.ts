import { z } from 'zod'
import { Refusal } from '../../../errors'
import type { Store } from '../../../store'
import { catalogueNames, NAMES_ID } from './records'

/**
 * The outside exercise catalogue: its URL in EXERCISE_CATALOGUE_URL, our key in EXERCISE_CATALOGUE_KEY.
 * It responds to `/exercises` with all names and `/exercises/<id>` with one entry. Everything is asked for with the key,
 * and nothing is ever asked of another URL than this one.
 */
function settings() {
  const { EXERCISE_CATALOGUE_URL: url, EXERCISE_CATALOGUE_KEY: key } = process.env
  return url && key ? { address: url.replace(/\/$/, ''), key } : null
}

const PATIENCE_MS = 30_000
const MAX_CLIP_BYTES = 50 * 1024 * 1024
const DAY_MS = 86_400_000
const RETRY_MS = 5 * 60_000

const id = z.union([z.string(), z.number()]).transform(String)
const nameList = z.array(z.object({ id, name: z.string().min(1) }))
const entry = z.object({
  id,
  name: z.string().min(1),
  muscles: z.array(z.string()).default([]),
  category: z.string().nullish(),
  steps: z.array(z.string()).default([]),
  videos: z.array(
    z.object({
      url: z.string(),
      poster: z.string().nullish(),
      gender: z.string().default(''),
      angle: z.string().default(''),
    }),
  ),
})
export type OutsideEntry = z.output<typeof entry>

const failed = (message: string) => new Refusal(502, message)

/** One visit to the catalogue, which counts what it costs. */
export class CatalogueVisit {
  /** Calls that the catalogue charges for: entries and clips, but not their still pictures. */
  calls = 0
  private readonly service = settings()

  async entry(entryId: string): Promise<OutsideEntry> {
    this.calls++
    const reply = await this.ask(`exercises/${encodeURIComponent(entryId)}`)
    const found = entry.safeParse(await reply.json().catch(() => null))
    if (!found.success) throw failed('Η απάντηση του MuscleWiki δεν διαβάζεται.')
    return found.data
  }

  async clip(url: string): Promise<Uint8Array> {
    this.calls++
    return bytesOf(await this.ask(url))
  }

  /** A clip does without its still picture when that cannot be had. */
  async picture(url: string | null | undefined): Promise<{ type: string; bytes: Uint8Array } | null> {
    if (!url) return null
    try {
      const reply = await this.ask(url)
      const type = reply.headers.get('content-type')?.split(';')[0] ?? ''
      return /^image\/(png|jpeg|webp)$/.test(type) ? { type, bytes: await bytesOf(reply) } : null
    } catch {
      return null
    }
  }

  async names() {
    return nameList.parse(await (await this.ask('exercises')).json())
  }

  /** URLs inside entries are the catalogue's word: one that leads elsewhere would carry our key there. */
  private async ask(url: string): Promise<Response> {
    if (!this.service) {
      throw new Refusal(503, 'Ο κατάλογος MuscleWiki δεν έχει ρυθμιστεί σε αυτόν τον server: λείπει το κλειδί.')
    }
    const { address, key } = this.service
    const target = URL.canParse(url, `${address}/`) ? new URL(url, `${address}/`) : null
    if (target?.origin !== new URL(address).origin) throw failed('Το MuscleWiki έδωσε διεύθυνση έξω από τον κατάλογο.')
    const reply = await fetch(target, {
      headers: { authorization: `Bearer ${key}` },
      redirect: 'error',
      signal: AbortSignal.timeout(PATIENCE_MS),
    }).catch(() => {
      throw failed('Το MuscleWiki δεν απαντά.')
    })
    if (reply.ok) return reply
    await reply.body?.cancel()
    if (reply.status === 401 || reply.status === 403) throw failed('Το MuscleWiki δεν δέχεται το κλειδί του server.')
    if (reply.status === 404) throw failed('Το MuscleWiki δεν έχει πια αυτή την άσκηση.')
    throw failed(`Το MuscleWiki απάντησε με σφάλμα ${reply.status}.`)
  }
}

async function bytesOf(reply: Response): Promise<Uint8Array> {
  const pieces: Uint8Array[] = []
  let size = 0
  for await (const piece of reply.body ?? []) {
    size += piece.length
    if (size > MAX_CLIP_BYTES) throw failed('Ένα κλιπ του MuscleWiki είναι πολύ μεγάλο.')
    pieces.push(piece)
  }
  return Buffer.concat(pieces)
}

const lastTries = new WeakMap<Store, number>()

/** Reads the list of names anew once a day. Without the catalogue the names known before stay. */
export async function refreshNames(store: Store, now: Date) {
  const address = settings()?.address
  const known = store.get(catalogueNames, NAMES_ID)
  const isFresh = known?.address === address && now.getTime() - Date.parse(known?.read_at ?? '') < DAY_MS
  const hasJustTried = now.getTime() - (lastTries.get(store) ?? 0) < RETRY_MS
  if (!address || isFresh || hasJustTried) return
  lastTries.set(store, now.getTime())
  try {
    const names = await new CatalogueVisit().names()
    store.put(catalogueNames, { id: NAMES_ID, address, read_at: now.toISOString(), names })
  } catch (error) {
    console.error('The names of the exercise catalogue could not be read:', (error as Error).message)
  }
}
