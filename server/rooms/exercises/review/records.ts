import type { CatalogueDecision, CatalogueReference } from '@/lib/exercises/review/records'
import { PLATFORM_ORG_ID } from '../../../accounts'
import { notFound } from '../../../errors'
import { collection, type Row, type Store } from '../../../store'
import { type ExerciseRow, exercises } from '../records'

/** The names of the outside catalogue, cached here so that searching them costs nothing. One record holds them all. */
interface CatalogueNames extends Row {
  /** Where they were read, and when. */
  address: string | null
  read_at: string
  names: { id: string; name: string }[]
}
export const catalogueNames = collection<CatalogueNames>('catalogue_names', { label: 'Catalogue' })
export const NAMES_ID = 'names'

/** Entries whose clips are stored here. Their URLs begin with "/api". */
export const catalogueEntries = collection<CatalogueReference & Row>('catalogue_entries', { label: 'Catalogue entry' })

interface StoredDecision extends Row, CatalogueDecision {
  exercise_id: string
}
export const catalogueDecisions = collection<StoredDecision>('catalogue_decisions', {
  parent: 'exercise_id',
  key: 'mw_id',
  label: 'Decision',
})

/** A video that somebody linked because the catalogue has none that fits. */
export interface VideoLink extends Row {
  exercise_id: string
  video_id: string
  url: string
  title: string
  start: number
  note: string | null
  /** The stored copy, and its URL below this site. */
  upload_id?: string | null
  file_path?: string | null
}
export const videoLinks = collection<VideoLink>('exercise_video_links', { parent: 'exercise_id', label: 'Video link' })

/** What belongs to one exercise and one entry or video has one record. */
export const pairId = (exerciseId: string, otherId: string) => `${exerciseId}:${otherId}`

export function platformExercise(store: Store, id: string): ExerciseRow {
  const exercise = store.must(exercises, id)
  if (exercise.org_id !== PLATFORM_ORG_ID) throw notFound(exercises.label)
  return exercise
}

export const entryName = (store: Store, entryId: string): string | undefined =>
  store.get(catalogueEntries, entryId)?.name ??
  store.get(catalogueNames, NAMES_ID)?.names.find(({ id }) => id === entryId)?.name
