import { hashString } from '@/lib/base/names'
import type { Group } from './records'

/** Stored as they stand in a group's `cover_image_url`. */
export const GROUP_COVER_PRESETS = [
  'linear-gradient(135deg, hsl(221 83% 53%) 0%, hsl(262 83% 58%) 100%)',
  'linear-gradient(135deg, hsl(142 71% 45%) 0%, hsl(173 80% 40%) 100%)',
  'linear-gradient(135deg, hsl(330 81% 60%) 0%, hsl(280 70% 55%) 100%)',
  'linear-gradient(135deg, hsl(25 95% 53%) 0%, hsl(45 93% 47%) 100%)',
  'linear-gradient(135deg, hsl(199 89% 48%) 0%, hsl(221 83% 53%) 100%)',
  'linear-gradient(135deg, hsl(346 84% 61%) 0%, hsl(15 90% 55%) 100%)',
]

/** A gradient of numbers, colours and percentages: nothing in it can load anything. */
export const GRADIENT = /^(linear|radial)-gradient\([\w\s.,%()-]*\)$/

export interface GroupCover {
  isImage: boolean
  /** A gradient, or the address of a picture. */
  value: string
}

type Covered = Partial<Pick<Group, 'id' | 'name' | 'cover_image_url'>>

/** What a group's cover is painted with. One without a cover gets a preset that follows from its id and name. */
export function resolveGroupCover({ id = '', name = '', cover_image_url: stored }: Covered): GroupCover {
  if (stored && GRADIENT.test(stored)) return { isImage: false, value: stored }
  if (stored && !/^(linear|radial)-gradient/.test(stored)) return { isImage: true, value: stored }
  return { isImage: false, value: GROUP_COVER_PRESETS[hashString(id + name) % GROUP_COVER_PRESETS.length]! }
}

/** The letter on a group's button. */
export function groupInitial(name: string): string {
  const rest = name.replace(/^demo:\s*/i, '').trim()
  return ([...(rest || name.trim())][0] ?? '').toUpperCase()
}
