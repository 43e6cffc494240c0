import type { MergedExercise } from './records'
import { titleCaseSlug } from './taxonomy'
import { videoPageUrl, youtubeThumbnailUrl } from './videoLinks'

/** A clip of the outside catalogue that the operator approved for an exercise. */
export interface PlatformReferenceClip {
  url: string
  poster: string | null
  gender: string
  angle: string
}

export interface PlatformReference {
  /** Number of the entry in the outside catalogue. */
  source_id: number | string
  source_name: string
  steps: string[]
  videos: PlatformReferenceClip[]
}

/** Exercise id -> its references. */
export type PlatformReferences = Record<string, PlatformReference[]>

const isMaleSideView = (clip: PlatformReferenceClip) => clip.gender === 'male' && clip.angle === 'side'

/** The clip that a reference starts with. */
export const firstClip = ({ videos }: PlatformReference): PlatformReferenceClip | undefined =>
  videos.find(isMaleSideView) ?? videos[0]

export const clipName = (clip: PlatformReferenceClip) => [clip.gender, clip.angle].filter(Boolean).join(' · ')

export const countClips = (references: PlatformReference[]) =>
  references.reduce((sum, reference) => sum + reference.videos.length, 0)

/** The picture of an exercise on the library page; the organisation's own video comes first. */
export function exerciseThumbnailUrl(exercise: MergedExercise, references: PlatformReference[] = []): string | null {
  const clips = references.flatMap((reference) => reference.videos)
  const clip = clips.find(isMaleSideView) ?? clips.find(({ poster }) => poster)
  return (
    youtubeThumbnailUrl(exercise.override_youtube_url) ||
    clip?.poster ||
    exercise.image_url ||
    youtubeThumbnailUrl(exercise.youtube_url)
  )
}

/** What a click on the picture plays: the organisation's own link, else the references, else the platform's link. */
export function exerciseVideo(exercise: MergedExercise, references: PlatformReference[] = []) {
  const own = videoPageUrl(exercise.override_youtube_url)
  if (own) return { link: own }
  if (references.length > 0) return 'references'
  const link = videoPageUrl(exercise.youtube_url)
  return link ? { link } : null
}

/** "vertical-push" reads "Vertical Push"; without a pattern "-". */
export const formatMovementPattern = (pattern: string | null | undefined): string =>
  pattern ? titleCaseSlug(pattern) : '-'
