export type WidgetType = 'who' | 'day' | 'leads' | 'plans' | 'perf' | 'comp' | 'tasks'
export type WidgetSize = 'S' | 'M' | 'L'

/** One widget on a coach's dashboard. Their order is the order of the grid. */
export interface DashboardLayoutEntry {
  type: WidgetType
  size: WidgetSize
}

export type DashboardLayout = DashboardLayoutEntry[]

interface CatalogueWidget {
  type: WidgetType
  title: string
  description: string
  defaultSize: WidgetSize
}

/** Everything that can stand on the dashboard, in the order of the Widgets menu. */
export const DASHBOARD_WIDGETS: CatalogueWidget[] = [
  {
    type: 'who',
    title: 'Who needs you today',
    description: 'Four counters for the clients who need you, and the three to start with. Opens to the full list.',
    defaultSize: 'L',
  },
  {
    type: 'day',
    title: 'Your day',
    description: 'Your own work: check-ins to review, tasks, assistant suggestions. Today or this week.',
    defaultSize: 'M',
  },
  {
    type: 'leads',
    title: 'Leads',
    description: 'New leads, waiting for your reply, calls booked, became clients. Mock data for now.',
    defaultSize: 'S',
  },
  {
    type: 'plans',
    title: 'Plans ending',
    description: 'Training programs and nutrition plans that end within 14 days or have ended.',
    defaultSize: 'S',
  },
  {
    type: 'perf',
    title: 'Coach performance',
    description: 'Review time, reply time, check-ins waiting, work hours. Opens to charts and insights.',
    defaultSize: 'M',
  },
  {
    type: 'comp',
    title: 'Weekly consistency',
    description: 'Clients low or high on training or nutrition this week.',
    defaultSize: 'S',
  },
  { type: 'tasks', title: 'Tasks', description: 'Your own to-do list, always open.', defaultSize: 'S' },
]

export const WIDGET_SIZES: WidgetSize[] = ['S', 'M', 'L']

/** How many of the three columns a widget takes. */
export const WIDGET_COLUMN_SPANS: Record<WidgetSize, 1 | 2 | 3> = { S: 1, M: 2, L: 3 }

export const WIDGET_SIZE_TITLES: Record<WidgetSize, string> = {
  S: 'Small: a third of the width',
  M: 'Medium: two thirds',
  L: 'Large: the full width',
}

export const DEFAULT_DASHBOARD_LAYOUT: readonly DashboardLayoutEntry[] = [
  { type: 'who', size: 'L' },
  { type: 'day', size: 'M' },
  { type: 'leads', size: 'S' },
]

export const defaultLayout = (): DashboardLayout => DEFAULT_DASHBOARD_LAYOUT.map((entry) => ({ ...entry }))

const catalogueWidget = (type: unknown) => DASHBOARD_WIDGETS.find((widget) => widget.type === type)

export const widgetTitle = (type: WidgetType) => catalogueWidget(type)?.title ?? ''

export const newWidgetEntry = (type: WidgetType): DashboardLayoutEntry => ({
  type,
  size: catalogueWidget(type)?.defaultSize ?? 'S',
})

/** A stored layout as it can be shown. Whatever is no list means that the coach has not chosen yet. */
export function sanitizeDashboardLayout(stored: unknown): DashboardLayout {
  if (!Array.isArray(stored)) return defaultLayout()
  const layout: DashboardLayout = []
  for (const { type, size } of stored.filter(isObject)) {
    const widget = catalogueWidget(type)
    if (!widget || layout.some((entry) => entry.type === widget.type)) continue
    const knownSize = WIDGET_SIZES.find((one) => one === size)
    layout.push({ type: widget.type, size: knownSize ?? widget.defaultSize })
  }
  return layout
}

const isObject = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null

/** Swaps a widget with its neighbour: the one before (-1) or after (1). The same layout when there is none. */
export function moveWidget(layout: DashboardLayout, type: WidgetType, delta: -1 | 1): DashboardLayout {
  const from = layout.findIndex((entry) => entry.type === type)
  const neighbour = layout[from + delta]
  if (from < 0 || !neighbour) return layout
  return layout.with(from, neighbour).with(from + delta, layout[from]!)
}

/** Takes a widget out and puts it next to another one. The same layout when it stands there already. */
export function moveWidgetNextTo(
  layout: DashboardLayout,
  type: WidgetType,
  targetType: WidgetType,
  side: 'before' | 'after',
): DashboardLayout {
  const moved = layout.find((entry) => entry.type === type)
  const others = layout.filter((entry) => entry !== moved)
  const target = others.findIndex((entry) => entry.type === targetType)
  if (!moved || target < 0) return layout
  const next = others.toSpliced(side === 'after' ? target + 1 : target, 0, moved)
  return sameLayout(next, layout) ? layout : next
}

export const withoutWidget = (layout: DashboardLayout, type: WidgetType): DashboardLayout =>
  layout.filter((entry) => entry.type !== type)

export const resizeWidget = (layout: DashboardLayout, type: WidgetType, size: WidgetSize): DashboardLayout =>
  layout.map((entry) => (entry.type === type ? { ...entry, size } : entry))

export const sameLayout = (a: DashboardLayout, b: DashboardLayout) =>
  a.length === b.length && a.every(({ type, size }, index) => type === b[index]!.type && size === b[index]!.size)
