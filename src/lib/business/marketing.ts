/*
 * Supplies the choice lists, record shapes and new ids that the marketing pages and their store
 * build on. The value types are derived from the lists, so a choice added to a list is at once
 * allowed in the records that use its type. The types describe the records only while compiling
 * and check nothing that is read back from storage. Ids come from a clock value that the module
 * remembers between calls.
 */
import type { IsoDay } from '@/lib/base/dates'

/** Words that the marketing pages share. Each list is in the order of its selects. */

const choices = <const Labels extends Record<string, string>>(labels: Labels) =>
  Object.entries(labels).map(([value, label]) => ({ value: value as keyof Labels & string, label }))

/**
 * `choices` keeps the order written here, because `Object.entries` returns text keys in the order
 * they were added; keys that look like whole numbers would move to the front. Its `const` type
 * parameter keeps the keys as literals, without which `PostPlatform` would be any string.
 */
export const POST_PLATFORMS = choices({
  instagram: 'Instagram',
  tiktok: 'TikTok',
  youtube: 'YouTube',
  facebook: 'Facebook',
  linkedin: 'LinkedIn',
  twitter: 'Twitter/X',
})
/**
 * Only an idea can be for 'all': a `PostSlot` takes a `PostPlatform`, so a concrete platform has
 * to be chosen when an idea becomes a post.
 */
export const IDEA_PLATFORMS = [{ value: 'all', label: 'All Platforms' } as const, ...POST_PLATFORMS]
export const CONTENT_FORMATS = choices({
  reel: 'Reel',
  carousel: 'Carousel',
  story: 'Story',
  post: 'Post',
  live: 'Live',
  other: 'Other',
})
export const IDEA_STATUSES = choices({
  new: 'New',
  developing: 'Developing',
  ready: 'Ready',
  posted: 'Posted',
  archived: 'Archived',
})
export const SLOT_STATUSES = choices({ draft: 'Draft', scheduled: 'Scheduled', posted: 'Posted', missed: 'Missed' })
export const COPY_TYPES = choices({ hook: 'Hook', caption: 'Caption', cta: 'CTA', bio: 'Bio', other: 'Other' })

/**
 * Hooks store these words themselves, not a key as with `choices`, so a reworded category no
 * longer matches the records saved under its old text. The same goes for `SWIPE_CATEGORIES`.
 */
export const HOOK_CATEGORIES = [
  'Scroll stopper',
  'Curiosity',
  'Relatable',
  'POV',
  'Controversial',
  'Question',
  'Story',
  'Tutorial',
  'Other',
] as const
export const SWIPE_CATEGORIES = [
  'Hooks',
  'Captions',
  'Visual Styles',
  'Carousel Layouts',
  'Reel Formats',
  'Story Ideas',
  'Ad Copy',
  'Landing Pages',
  'Other',
] as const
export const LANGUAGES = ['English', 'Spanish', 'French', 'German', 'Portuguese'] as const

/**
 * Turns a list of choices into the union of its values, for example 'draft' | 'scheduled' |
 * 'posted' | 'missed' for `SLOT_STATUSES`.
 */
type ValueOf<List extends readonly { value: string }[]> = List[number]['value']
export type PostPlatform = ValueOf<typeof POST_PLATFORMS>
export type IdeaPlatform = ValueOf<typeof IDEA_PLATFORMS>
export type ContentFormat = ValueOf<typeof CONTENT_FORMATS>
export type IdeaStatus = ValueOf<typeof IDEA_STATUSES>
export type SlotStatus = ValueOf<typeof SLOT_STATUSES>
export type CopyType = ValueOf<typeof COPY_TYPES>

export const MIN_PILLARS = 4
export const MAX_PILLARS = 8
/**
 * Ten colors for at most eight pillars, so a full set can still have a different color for each.
 */
export const PILLAR_COLORS = [
  '#3B82F6',
  '#10B981',
  '#F59E0B',
  '#8B5CF6',
  '#EC4899',
  '#EF4444',
  '#06B6D4',
  '#84CC16',
  '#F97316',
  '#6366F1',
] as const

/** A theme that ideas and posts belong to. */
export interface MarketingPillar {
  id: string
  name: string
  color: string
  description: string
  createdAt: string
}

export interface MarketingIdea {
  id: string
  title: string
  description: string
  pillarId: string | null
  format: ContentFormat
  status: IdeaStatus
  platform: IdeaPlatform
  script?: string
  createdAt: string
  /**
   * `saveIdea` sets this anew when the idea is already stored; a new idea keeps the time its page
   * gave it.
   */
  updatedAt: string
}

/** A planned post. */
export interface PostSlot {
  id: string
  date: IsoDay
  /** "09:30", or empty. */
  time?: string
  platform: PostPlatform
  format: ContentFormat
  pillarId: string | null
  title: string
  status: SlotStatus
  linkedIdeaId: string | null
  notes?: string
  createdAt: string
}

/** The opening line of a post. */
export interface MarketingHook {
  id: string
  text: string
  category: (typeof HOOK_CATEGORIES)[number]
  createdAt: string
}

export interface CopyAsset {
  id: string
  type: CopyType
  content: string
  tags: string[]
  createdAt: string
}

/** Somebody else's content, worth learning from. */
export interface SwipeItem {
  id: string
  title: string
  source: string
  notes: string
  category: (typeof SWIPE_CATEGORIES)[number]
  createdAt: string
}

export interface BrandBasics {
  brandName: string
  tagline: string
  mission: string
  colors: string[]
  fonts: string[]
  logoDescription: string
}

/** How generated marketing texts should sound. Nothing reads it yet. */
export interface MarketingAiSettings {
  brandVoice: { tone: string; wordsToUse: string[]; wordsToAvoid: string[]; ctaStyle: string; language: string }
  idealClient: { level: string; goals: string[]; painPoints: string[]; objections: string[] }
  contentFocus: {
    platforms: string[]
    frequency: string
    preferredFormats: string[]
    /** Whole percentages by the pillars' ids. */
    pillarWeighting: Record<string, number>
  }
  coachingConstraints: { trainingStyle: string; nutritionStance: string; disclaimerTemplate: string }
}

export interface ReferralOffer {
  id: string
  name: string
  referrerReward: string
  refereeReward: string
  isActive: boolean
  createdAt: string
}

export interface ReferralCode {
  id: string
  code: string
  offerId: string
  /** Who shares it. */
  clientName: string
  /**
   * `saveReferralLog` raises this by one for a log that isn't stored yet. Deleting a log leaves it
   * as it is.
   */
  usageCount: number
  createdAt: string
}

export interface ReferralLog {
  id: string
  codeId: string
  referredName: string
  referredEmail?: string
  status: 'pending' | 'converted' | 'rewarded'
  createdAt: string
  convertedAt?: string
  rewardedAt?: string
}

/**
 * The last number given out, shared by the ids of all prefixes. At 0 the first call takes the
 * clock's time.
 */
let lastTime = 0

/** The id of a new marketing record: a prefix and the time, which is never the same twice. */
export function newMarketingId(prefix: string): string {
  // Two calls within the same millisecond, say at 1000, give 1000 and 1001. The number also keeps
  // rising when the clock is set back, since it never falls below the last one plus one.
  lastTime = Math.max(Date.now(), lastTime + 1)
  return `${prefix}_${lastTime}`
}

const CODE_CHARACTERS = '0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ'

/** "REF" and six random characters. */
export function newReferralCode(): string {
  // `Math.random` stays below 1, so the index runs from 0 to 35 and fits the 36 characters.
  const random = () => CODE_CHARACTERS[Math.floor(Math.random() * CODE_CHARACTERS.length)]
  return `REF${Array.from({ length: 6 }, random).join('')}`
}
