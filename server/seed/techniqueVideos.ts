/*
 * Gives one client a history of technique videos, each a media entry with a date, an optional note
 * and a path to the film. Clips are read from disk and saved through the file store, whose public
 * URL goes into the entry; an item without a clip gets a fixed address instead and saves no file.
 * If no client is both gaining and thriving, nothing is written.
 */
import { readFileSync } from 'node:fs'
import { shiftIsoDate } from '@/lib/base/dates'
import { mediaEntries } from '../rooms/progress/mediaEntries'
import type { Practice } from './practice'

interface Sent {
  clip?: string
  name: string
  note?: string
}

/** The newest first. One is gone with the storage that it was in. */
const SENT: Sent[] = [
  {
    clip: 'squat-side',
    name: 'Squat 3x5 top set.mp4',
    note: 'Third rep felt slow.\nIs my depth good enough now?\nThe left knee was fine this time.',
  },
  {
    clip: 'hinge-side',
    name: 'RDL from the side.mp4',
    note: 'Back looks round to me at the bottom. What do you think?',
  },
  { clip: 'press-front', name: 'IMG_4410.mp4' },
  { name: 'Deadlift new belt.mp4', note: 'First time with the belt.' },
  {
    clip: 'squat-front',
    name: 'Squat from the front.mp4',
    note: 'Knees in?\n\nI filmed it from the front as you asked.',
  },
  { clip: 'curl-side', name: 'IMG_4372.mp4' },
  { clip: 'press-side', name: 'Overhead press.mp4', note: '   ' },
  { clip: 'hinge-front', name: 'IMG_4318.mp4' },
]

/** One client sends a video now and then, to have the technique looked at. */
export function seedTechniqueVideos({ store, files, orgId, people }: Practice) {
  const client = people.find(({ aim, story }) => aim === 'gaining' && story === 'thriving')
  if (!client) return
  for (const [index, { clip, name, note }] of SENT.entries()) {
    // Counts back from the client's last day in steps of six: the first video is 2 days old, the
    // eighth 2 + 7 * 6 = 44.
    const day = shiftIsoDate(client.lastDay, -2 - index * 6)
    // Stays undefined without a clip, which selects the fixed address below. A clip that is named
    // but missing on disk throws.
    const bytes = clip && readFileSync(new URL(`./exercises/clips/${clip}.mp4`, import.meta.url))
    const storage_path = bytes
      ? files.publicUrl(files.save(store, { name, type: 'video/mp4', bytes }, { org_id: orgId, folder: 'videos' }))
      : 'https://old.file-storage.invalid/storage/v1/object/public/technique/deadlift.mp4'
    store.insert(mediaEntries, {
      org_id: orgId,
      client_id: client.clientId,
      media_type: 'video',
      storage_path,
      recorded_date: day,
      source_type: 'manual',
      client_note: note ?? null,
      metadata_json: { original_name: name },
      created_at: `${day}T18:00:00.000Z`,
    })
  }
}
