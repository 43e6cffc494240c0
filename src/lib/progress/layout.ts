import { isRecord } from '@/lib/base/objects'
import { WIDGET_SIZES, type WidgetSize } from '@/lib/home/layout'
import { catalogueWidget, DEFAULT_WIDGET_METRIC, isWidgetType, type ProgressWidgetType } from './board'
import {
  DEFAULT_GLANCE_SETTINGS,
  GLANCE_PARTS,
  type GlancePart,
  type GlanceQuestionChoice,
  normalizeGlanceSettings,
} from './glance/settings'

/** One widget on a client's progress board. */
export interface ProgressWidget {
  /** Unique on the board, and the same from one save to the next. */
  id: string
  type: ProgressWidgetType
  size: WidgetSize
  /** `{ metric }` of a chart, `GlanceSettings` of the week at a glance, and nothing of the others. */
  settings: Record<string, unknown>
}

/** In reading order. An empty list is a board too. */
export type ProgressLayout = ProgressWidget[]

/** The settings of a widget, complete, whatever was stored. */
function settingsOf(type: ProgressWidgetType, stored?: unknown): ProgressWidget['settings'] {
  const given = isRecord(stored) ? stored : {}
  if (type === 'glance') return { ...normalizeGlanceSettings(given) }
  if (type !== 'metric') return {}
  const { metric } = given
  return { metric: typeof metric === 'string' && metric ? metric : DEFAULT_WIDGET_METRIC }
}

const ofType = (type: ProgressWidgetType): ProgressWidget => ({
  id: type,
  type,
  size: catalogueWidget(type).defaultSize,
  settings: settingsOf(type, type === 'glance' ? DEFAULT_GLANCE_SETTINGS : {}),
})

/** The board of a coach who has arranged none. Three columns wide, it has no holes. */
export const DEFAULT_PROGRESS_LAYOUT: ProgressLayout = (
  ['glance', 'checkin', 'training', 'photos', 'nutrition', 'videos', 'daily', 'metric', 'cycle'] as const
).map(ofType)

/** Whether a widget would be too small to show everything. */
function isBelowMinSize(type: ProgressWidgetType, size: WidgetSize): boolean {
  const { minSize } = catalogueWidget(type)
  return minSize !== undefined && WIDGET_SIZES.indexOf(size) < WIDGET_SIZES.indexOf(minSize)
}

/** A stored board as it can be shown: what is unknown is left out, and what is missing gets its default. */
export function normalizeProgressLayout(stored: unknown): ProgressLayout {
  const layout: ProgressLayout = []
  for (const [place, entry] of (Array.isArray(stored) ? stored : []).entries()) {
    if (!isRecord(entry) || !isWidgetType(entry.type)) continue
    const { type } = entry
    const { defaultSize, minSize, isRepeatable } = catalogueWidget(type)
    if (!isRepeatable && layout.some((widget) => widget.type === type)) continue

    const size = WIDGET_SIZES.find((one) => one === entry.size) ?? defaultSize
    layout.push({
      id: freeId(typeof entry.id === 'string' && entry.id ? entry.id : `${type}-${place}`, `-${place}`, layout),
      type,
      size: isBelowMinSize(type, size) ? minSize! : size,
      settings: settingsOf(type, entry.settings),
    })
  }
  return layout
}

function freeId(wanted: string, suffix: string, layout: ProgressLayout): string {
  let id = wanted
  while (layout.some((widget) => widget.id === id)) id += suffix
  return id
}

export const createWidget = (type: ProgressWidgetType, layout: ProgressLayout, now = Date.now()): ProgressWidget => ({
  ...ofType(type),
  id: freeId(`${type}-${now.toString(36)}`, 'x', layout),
})

/** What the client isn't shown of their week; null where the board doesn't say. */
export function hiddenParts(layout: ProgressLayout): GlancePart[] | null {
  const glance = layout.find(({ type }) => type === 'glance')
  return glance ? GLANCE_PARTS.filter((part) => !normalizeGlanceSettings(glance.settings).show[part]) : null
}

/** The board with exactly these parts of the week hidden from the client. */
export const hiding = (layout: ProgressLayout, hidden: GlancePart[]): ProgressLayout =>
  layout.map((widget) => {
    if (widget.type !== 'glance') return widget
    const show = Object.fromEntries(GLANCE_PARTS.map((part) => [part, !hidden.includes(part)]))
    return { ...widget, settings: { ...widget.settings, show } }
  })

/** The questions that somebody has chosen for the week at a glance; null while nobody has. */
export function chosenQuestions(layout: ProgressLayout): GlanceQuestionChoice[] | null {
  const glance = layout.find(({ type }) => type === 'glance')
  return glance ? normalizeGlanceSettings(glance.settings).questions : null
}

/** The board with these questions chosen for the week at a glance. */
export const choosing = (layout: ProgressLayout, questions: GlanceQuestionChoice[] | null): ProgressLayout =>
  layout.map((widget) =>
    widget.type === 'glance' ? { ...widget, settings: { ...widget.settings, questions } } : widget,
  )

/** The board without what is said of one client alone: what is hidden from them, and which questions tell how they feel. */
export const forAllClients = (layout: ProgressLayout): ProgressLayout => choosing(hiding(layout, []), null)

export const changeWidget = (
  layout: ProgressLayout,
  id: string,
  changes: Partial<Pick<ProgressWidget, 'size' | 'settings'>>,
): ProgressLayout => layout.map((widget) => (widget.id === id ? { ...widget, ...changes } : widget))
