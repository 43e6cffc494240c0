import type { IsoDay } from '@/lib/base/dates'
import { formatPhotoDay } from './texts'

/** A day that the coach compares with: any number of favourites, and one pin. */
export interface ProgressPhotoMark {
  recorded_date: IsoDay
  kind: 'favourite' | 'pin'
}

/** What is known about the day of some photos. */
export interface PhotoDateContext {
  /** Kilograms. */
  day_weight?: number
  /** In kilograms; `nearest` when that week has no weigh-ins and another one stands in. */
  week_avg?: { value: number; nearest: boolean; week_start: IsoDay }
  phase?: { label: string; week: number }
}

export interface ProgressPhotoContext {
  marks: ProgressPhotoMark[]
  sets: Record<IsoDay, PhotoDateContext>
}

export const EMPTY_PHOTO_CONTEXT: ProgressPhotoContext = { marks: [], sets: {} }

export const favouriteDays = (marks: ProgressPhotoMark[]) =>
  marks.filter(({ kind }) => kind === 'favourite').map(({ recorded_date }) => recorded_date)

export const pinnedDay = (marks: ProgressPhotoMark[]) => marks.find(({ kind }) => kind === 'pin')?.recorded_date

type Pair = [from: IsoDay, to: IsoDay, label: string]

/** The comparisons that a coach's marks suggest, for days in ascending order. */
export function quickComparePairs(days: IsoDay[], marks: ProgressPhotoMark[]): Pair[] {
  const latest = days.at(-1)
  if (!latest || days.length < 2) return []
  const marked = new Set(favouriteDays(marks))
  const favourites = days.filter((day) => marked.has(day))
  const pinned = days.find((day) => day === pinnedDay(marks))

  const pairs: Pair[] = []
  if (pinned && pinned !== latest) pairs.push([pinned, latest, `Pinned ${formatPhotoDay(pinned)} vs latest`])
  for (const day of favourites) {
    if (day !== latest) pairs.push([day, latest, `★ ${formatPhotoDay(day)} vs latest`])
  }
  for (const day of favourites) {
    if (!pinned || day === pinned) continue
    if (day < pinned) pairs.push([day, pinned, `★ ${formatPhotoDay(day)} vs pinned`])
    else pairs.push([pinned, day, `Pinned vs ★ ${formatPhotoDay(day)}`])
  }
  return pairs.filter((pair, index) => index === pairs.findIndex(([from, to]) => from === pair[0] && to === pair[1]))
}

/** What a comparison opens with: the latest day, and before it the oldest favourite or else the oldest day. */
export function defaultComparePair(days: IsoDay[], marks: ProgressPhotoMark[]): [left: IsoDay, right: IsoDay] | null {
  const [oldest, latest] = [days[0], days.at(-1)]
  if (!oldest || !latest) return null
  const marked = new Set(favouriteDays(marks))
  return [days.find((day) => marked.has(day) && day !== latest) ?? oldest, latest]
}
