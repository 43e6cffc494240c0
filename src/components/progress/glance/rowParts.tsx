/*
 * The shapes of a table row and its cells, with the small makers the row builders share. A builder
 * spreads a ready-made cell or summary into its own object and adds what is particular to it, such
 * as the date.
 */
import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import type { IsoDay } from '@/lib/base/dates'
import type { GlancePart } from '@/lib/progress/glance/settings'
import { formatShare, type TooltipLine } from '@/lib/progress/glance/texts'
import type { GlanceTrend, GlanceUsualDay } from '@/lib/progress/glance/week'
import type { DayTone, UsualTone } from './GlanceTableCells'
import { GlanceBar } from './GlanceTile'

export interface DayCell {
  date: IsoDay
  tone: DayTone
  content: ReactNode
  /** What follows the day in its tooltip. */
  about?: string
}

interface UsualCell {
  tone: UsualTone
  content: ReactNode
  about: string
}

export interface GlanceRow {
  /**
   * Part rows use the name of their part; question rows put a prefix before theirs, so that a
   * question cannot clash with a part.
   */
  key: string
  /** Questions of the night stand under their part, without an icon. */
  part?: GlancePart
  label: string
  sub?: string | null
  days: DayCell[]
  week: { value: ReactNode; trend?: GlanceTrend; usual?: string | null; tooltip?: TooltipLine[] }
  /**
   * A function, so that a row can be built without knowing which usual days will be asked for.
   */
  usualDay: (day: GlanceUsualDay) => UsualCell
}

/** Small enough on a phone for a seventh of its width. */
export const word = (text: string) => <span className="phone:text-micro">{text}</span>
export const muted = (text: string) => <span className="text-muted-foreground">{word(text)}</span>
export const check = <Check className="size-4" strokeWidth={2.5} aria-hidden="true" />
export const noData = (about: string): UsualCell => ({ tone: 'nd', content: '-', about })

/**
 * One shared object: spread it next to a date, never change it.
 */
export const NO_ENTRY: Omit<DayCell, 'date'> = { tone: null, content: muted('-'), about: 'no entry' }

/** A share of the week next to the usual one. */
export function sharesOf(
  label: string,
  compared: { trend: GlanceTrend; week_pct: number | null; usual_pct: number | null } | null | undefined,
): Pick<GlanceRow['week'], 'trend' | 'usual' | 'tooltip'> {
  // An empty object lets the caller spread the result either way, adding nothing to the week.
  if (!compared) return {}
  const { trend, week_pct, usual_pct } = compared
  const usual = formatShare(usual_pct)
  return { trend, usual, tooltip: [{ label, value: `${formatShare(week_pct)} · usual ${usual}` }] }
}

/**
 * The bar gets the raw value and the text is formatted beforehand, so rounding in the text does
 * not shift the bar.
 */
export const withBar = (part: GlancePart, text: string, value: number, bound: number | null) => (
  <>
    {text}
    <GlanceBar part={part} value={value} bound={bound} className="my-0 mt-1 h-1 w-4/5" />
  </>
)
