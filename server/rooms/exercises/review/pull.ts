/*
 * Fetches a catalogue entry with its clips and stores them together. A request is answered from
 * the store if the entry is there, else joins a pull already running for the same id, else starts
 * one. All downloads are held in memory and checked before the first write, so a failed download
 * leaves nothing behind.
 */
import type { CatalogueClip, CatalogueReference, PullResult } from '@/lib/exercises/review/records'
import { PLATFORM_ORG_ID } from '../../../accounts'
import { Refusal } from '../../../errors'
import type { Files } from '../../../files'
import type { Store } from '../../../store'
import { CatalogueVisit } from './catalogue'
import { catalogueEntries } from './records'
import { videoType } from './videoType'

interface Place {
  store: Store
  files: Files
}

/**
 * Running pulls are kept per store, so two stores in one process never share one, and the weak key
 * lets a discarded store go.
 */
const pulls = new WeakMap<Store, Map<string, Promise<PullResult>>>()

/** Brings an entry and its clips here, once: whoever asks while that runs waits for the same clips. */
export async function pullEntry(place: Place, entryId: string): Promise<PullResult> {
  const { store } = place
  const stored = store.get(catalogueEntries, entryId)
  if (stored) return { already: true, name: stored.name, videos: stored.videos.length, api_calls: 0 }

  const running = pulls.get(store) ?? new Map<string, Promise<PullResult>>()
  pulls.set(store, running)
  const same = running.get(entryId)
  // The first caller's result already reports the API calls, so this one reports none. If the
  // shared pull fails, it fails for both.
  if (same) return { ...(await same), already: true, api_calls: 0 }
  // Runs after failure too, so that a failed pull can be tried again. Nothing is awaited between
  // looking in the map and the set below, so two callers cannot both start.
  const pull = fetchEntry(place, entryId).finally(() => running.delete(entryId))
  running.set(entryId, pull)
  return pull
}

async function fetchEntry(place: Place, entryId: string): Promise<PullResult> {
  const visit = new CatalogueVisit()
  const { name, muscles, category, steps, videos } = await visit.entry(entryId)
  const clips: NewClip[] = []
  for (const { url, poster, gender, angle } of videos) {
    clips.push({ gender, angle, bytes: await visit.clip(url), poster: await visit.picture(poster) })
  }
  if (clips.some(({ bytes }) => !videoType(bytes))) {
    throw new Refusal(502, 'Το MuscleWiki έστειλε κάτι που δεν είναι βίντεο.')
  }
  // All or nothing: an entry with half of its clips would count as fetched for ever.
  place.store.transaction(() =>
    storeEntry(place, { id: entryId, name, muscles, category: category ?? undefined, steps }, clips),
  )
  return { already: false, name, videos: clips.length, api_calls: visit.calls }
}

export interface NewClip {
  gender: string
  angle: string
  bytes: Uint8Array
  poster: { type: string; bytes: Uint8Array } | null
}

export function storeEntry({ store, files }: Place, entry: Omit<CatalogueReference, 'videos'>, clips: NewClip[]) {
  const save = (name: string, type: string, bytes: Uint8Array) =>
    files.publicUrl(files.save(store, { name, type, bytes }, { org_id: PLATFORM_ORG_ID, folder: 'reference' }))
  const videos = clips.map(({ gender, angle, bytes, poster }): CatalogueClip => {
    // Empty parts are dropped: entry K1 with "male" and "side" becomes "K1-male-side", and without
    // a gender "K1-side".
    const name = [entry.id, gender, angle].filter(Boolean).join('-')
    return {
      url: save(`${name}.mp4`, videoType(bytes) ?? 'video/mp4', bytes),
      poster: poster && save(`${name}.${poster.type.split('/')[1]}`, poster.type, poster.bytes),
      gender,
      angle,
    }
  })
  return store.insert(catalogueEntries, { ...entry, videos })
}
