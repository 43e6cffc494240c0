import type { WidgetSize } from '@/lib/home/layout'

interface CatalogueWidget {
  title: string
  defaultSize: WidgetSize
  /** Below it the card can't show everything. */
  minSize?: WidgetSize
  /** A board may hold several of them. */
  isRepeatable?: boolean
  hint?: string
  isNew?: boolean
}

/** Everything that can stand on a client's progress board, in the order of the Widgets menu. */
export const WIDGET_CATALOG = {
  glance: {
    title: 'Your week at a glance',
    defaultSize: 'M',
    hint: 'Wellness, workouts, nutrition, steps and one chart for the week; the client sees the same',
    isNew: true,
  },
  daily: { title: 'Daily Data', defaultSize: 'L', minSize: 'M' },
  checkin: { title: 'Latest Check-in', defaultSize: 'S' },
  photos: { title: 'Progress Photos', defaultSize: 'S' },
  videos: { title: 'Technique Videos', defaultSize: 'S' },
  training: { title: 'Training', defaultSize: 'M' },
  nutrition: { title: 'Nutrition', defaultSize: 'M' },
  metric: {
    title: 'Metric chart',
    defaultSize: 'L',
    isRepeatable: true,
    hint: 'One metric per chart, add as many as you need',
  },
  cycle: { title: 'Cycle', defaultSize: 'M', hint: 'Shown only for female clients with cycle tracking on' },
} satisfies Record<string, CatalogueWidget>

export type ProgressWidgetType = keyof typeof WIDGET_CATALOG

export const WIDGET_TYPES = Object.keys(WIDGET_CATALOG) as ProgressWidgetType[]

export const isWidgetType = (value: unknown): value is ProgressWidgetType =>
  typeof value === 'string' && Object.hasOwn(WIDGET_CATALOG, value)

export const catalogueWidget = (type: ProgressWidgetType): CatalogueWidget => WIDGET_CATALOG[type]

const HEIGHTS: Record<string, number | Record<WidgetSize, number>> = {
  daily: 410,
  metric: 410,
  glance: { S: 801, M: 691, L: 605 },
  checkin: 575,
  training: 575,
  photos: 575,
  nutrition: 575,
  videos: 575,
}

/** The height in pixels of a widget on the progress board; none for those that take the room they need. */
export function widgetCardHeight(type: string, size: WidgetSize = 'L'): number | undefined {
  const height = HEIGHTS[type]
  return typeof height === 'object' ? height[size] : height
}

/** What the board's chart and the Metrics tab show before anybody has chosen a metric. */
export const DEFAULT_WIDGET_METRIC = 'sys-weight'
