import type { WidgetSize } from '@/lib/home/layout'

interface CatalogueWidget {
  title: string
  defaultSize: WidgetSize
  /** Below it the card can't show everything. */
  minSize?: WidgetSize
  /** In pixels. Without one the card takes the room it needs. */
  height?: number | Record<WidgetSize, number>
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
    height: { S: 801, M: 691, L: 605 },
    hint: 'Wellness, workouts, nutrition, steps and one chart for the week; the client sees the same',
    isNew: true,
  },
  daily: { title: 'Daily Data', defaultSize: 'L', minSize: 'M', height: 410 },
  checkin: { title: 'Latest Check-in', defaultSize: 'S', height: 575 },
  photos: { title: 'Progress Photos', defaultSize: 'S', height: 575 },
  videos: { title: 'Technique Videos', defaultSize: 'S', height: 575 },
  training: { title: 'Training', defaultSize: 'M', height: 575 },
  nutrition: { title: 'Nutrition', defaultSize: 'M', height: 575 },
  metric: {
    title: 'Metric chart',
    defaultSize: 'L',
    height: 410,
    isRepeatable: true,
    hint: 'One metric per chart, add as many as you need',
  },
  cycle: { title: 'Cycle', defaultSize: 'M', hint: 'Shown only for female clients with a daily log' },
} satisfies Record<string, CatalogueWidget>

export type ProgressWidgetType = keyof typeof WIDGET_CATALOG

export const WIDGET_TYPES = Object.keys(WIDGET_CATALOG) as ProgressWidgetType[]

export const isWidgetType = (value: unknown): value is ProgressWidgetType =>
  typeof value === 'string' && Object.hasOwn(WIDGET_CATALOG, value)

export const catalogueWidget = (type: ProgressWidgetType): CatalogueWidget => WIDGET_CATALOG[type]

export function widgetCardHeight(type: ProgressWidgetType, size: WidgetSize = 'L'): number | undefined {
  const { height } = catalogueWidget(type)
  return typeof height === 'object' ? height[size] : height
}

/** What the board's chart and the Metrics tab show before anybody has chosen a metric. */
export const DEFAULT_WIDGET_METRIC = 'sys-weight'
