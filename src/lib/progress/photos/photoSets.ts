import type { IsoDay } from '@/lib/base/dates'
import { groupBy, isRecord } from '@/lib/base/objects'
import type { Pose } from '@/lib/forms/library/poses'
import { type MediaEntry, usableUrl } from '../media'
import type { BodyAnalysis } from './bodyAnalysis'

/** One photo of a set, or the empty slot of a pose that has none on that day. */
export interface ProgressPhoto {
  id: string
  photoSetId: string
  /** The pose; null for a photo without one. */
  slotId: string | null
  slotNameSnapshot: string
  /** Empty for a photo that can't be shown. */
  url: string
  createdAt: string
  /** There is nothing to show in this slot. */
  missing: boolean
  /** A photo was uploaded, but no longer has a usable URL. */
  unavailable?: boolean
  /** Its media entry. */
  mediaId?: string
  /** What the analysis found; null when it found nobody, undefined until the photo was analysed. */
  body?: BodyAnalysis | null
}

/** The progress photos of one day. */
export interface ProgressPhotoSet {
  /** The day, like `capturedAt`. */
  id: IsoDay
  clientId: string
  capturedAt: IsoDay
  notes?: string
  /** A slot for each pose that the client has ever used, then the photos without a pose. */
  photos: ProgressPhoto[]
}

export interface ProgressPhotos {
  /** Newest first. */
  photoSets: ProgressPhotoSet[]
  slotNames: string[]
}

export const NO_PHOTOS: ProgressPhotos = { photoSets: [], slotNames: [] }

const UNCATEGORIZED = 'Uncategorized'

/** Sorts a client's photos into days and poses. Of two photos of one pose and day the later in the list counts. */
export function photoSetsOf(clientId: string, entries: MediaEntry[], poses: Pick<Pose, 'id' | 'name'>[]) {
  const usedIds = new Set(entries.map(({ pose_id }) => pose_id))
  const used = poses.filter(({ id }) => usedIds.has(id))
  const days = groupBy(entries, (entry) => entry.recorded_date.slice(0, 10))
  const photoSets = [...days]
    .sort(([a], [b]) => b.localeCompare(a))
    .map(([day, taken]): ProgressPhotoSet => {
      const inSlots = used.map((pose) => {
        const entry = taken.findLast(({ pose_id }) => pose_id === pose.id)
        return entry ? photoOf(entry, day, pose) : emptySlot(day, pose)
      })
      const others = taken.filter(({ pose_id }) => !used.some(({ id }) => id === pose_id))
      return { id: day, clientId, capturedAt: day, photos: [...inSlots, ...others.map((one) => photoOf(one, day))] }
    })
  return { photoSets, slotNames: used.map(({ name }) => name) }
}

function photoOf(entry: MediaEntry, day: IsoDay, pose?: Pick<Pose, 'id' | 'name'>): ProgressPhoto {
  const url = usableUrl(entry)
  return {
    id: entry.id,
    photoSetId: day,
    slotId: pose?.id ?? null,
    slotNameSnapshot: pose?.name ?? UNCATEGORIZED,
    url,
    createdAt: entry.created_at ?? day,
    missing: !url,
    unavailable: !url,
    mediaId: entry.id,
    body: storedBody(entry),
  }
}

const emptySlot = (day: IsoDay, pose: Pick<Pose, 'id' | 'name'>): ProgressPhoto => ({
  id: `missing-${day}-${pose.id}`,
  photoSetId: day,
  slotId: pose.id,
  slotNameSnapshot: pose.name,
  url: '',
  createdAt: day,
  missing: true,
})

function storedBody({ ai_meta_json }: MediaEntry): BodyAnalysis | null | undefined {
  const body = ai_meta_json?.body
  if (!isRecord(body)) return undefined
  return body.ok === true ? (body as unknown as BodyAnalysis) : null
}

export const isPhotoShowable = (photo: ProgressPhoto | null | undefined): photo is ProgressPhoto =>
  Boolean(photo && !photo.unavailable && photo.url)

/** The photos that the large view steps through. */
export const showablePhotos = ({ photos }: ProgressPhotoSet) =>
  photos.filter((photo) => !photo.missing && isPhotoShowable(photo))

/** Whether anything was uploaded on that day, loadable or not. */
export const photoSetHasPhotos = ({ photos }: ProgressPhotoSet) =>
  photos.some(({ missing, unavailable }) => !missing || unavailable)

export const photoInSlot = (set: ProgressPhotoSet | null | undefined, pose: string | null | undefined) =>
  set?.photos.find((photo) => photo.slotNameSnapshot === pose && !photo.missing) ?? null
