/*
 * Puts the widgets of the progress board into their cards. The cards built here get their common
 * frame from `cardOf`, which turns the board's `chrome` into card props. Widgets that need no more
 * than that are entries of `WIDGET_REGISTRY`, drawn by `GenericBoardWidget`; videos and metrics
 * have components of their own because the card and its large view share state. The daily data
 * widget takes the chrome directly, and the placeholder builds a plain row from it.
 */
import { GripVertical } from 'lucide-react'
import { type ComponentType, useState } from 'react'
import { DailyDataWidget } from '@/components/daily-data/DailyDataWidget'
import { MetricsWidget } from '@/components/metrics/MetricsWidget'
import { WidgetCard } from '@/components/ui/board/WidgetCard'
import { useMetricChartView } from '@/hooks/metrics/useMetricChartView'
import { cn } from '@/lib/base/classes'
import type { WidgetSize } from '@/lib/home/layout'
import { catalogueWidget, type ProgressWidgetType, widgetCardHeight } from '@/lib/progress/board'
import type { ProgressWidget } from '@/lib/progress/layout'
import { LatestCheckInWidget } from '../checkIns/LatestCheckInWidget'
import { CycleWidget } from '../cycle/CycleWidget'
import { ProgressPhotosWidget, ProgressPhotosWidgetMaximized } from '../photos/ProgressPhotosWidget'
import { TechniqueVideosWidget } from '../videos/TechniqueVideosWidget'
import type { ClientWidgetProps } from './CenterWidgets'
import { WIDGET_ICONS, WIDGET_TONES, type WidgetChrome } from './widgetChrome'

/** The large view of pictures takes nearly the whole window. */
const WIDE_VIEW_CLASS = 'h-[95vh] w-[95vw]'

/** What all cards of a type have in common. */
function cardOf(type: ProgressWidgetType, { editing, editControls, size, ...card }: WidgetChrome) {
  // The fields taken out in the signature don't reach the card under their own names: `size`
  // becomes a height, and `editControls` become header actions while editing. The rest passes
  // through. The capital letter matters, since JSX reads a lowercase name as an HTML tag.
  const Icon = WIDGET_ICONS[type]
  return {
    ...card,
    icon: <Icon />,
    tone: WIDGET_TONES[type],
    cardHeight: widgetCardHeight(type, size),
    headerActions: editing ? editControls : undefined,
  }
}

/**
 * Bypasses `cardOf`, so the widget receives the chrome's fields unchanged as props.
 */
export const DailyDataWidgetSlot = ({ clientId, orgId, chrome }: ClientWidgetProps) => (
  <DailyDataWidget clientId={clientId} orgId={orgId} {...chrome} />
)

/**
 * The registry is checked against this with `satisfies`, which keeps its exact keys: its type
 * knows `checkin` and `photos` and no other widget.
 */
interface WidgetDefinition {
  /**
   * Gets the size chosen on the board; the large view gets none.
   */
  Body: ComponentType<{ clientId: string; size?: WidgetSize }>
  /** In the large view, in place of the body. */
  Large?: ComponentType<{ clientId: string }>
  largeClassName?: string
  scrollBody?: boolean
}

/** Cards that are no more than a frame around their widget. */
export const WIDGET_REGISTRY = {
  checkin: {
    Body: LatestCheckInWidget,
    // The same widget serves both views, told apart by `maximized`.
    Large: (props) => <LatestCheckInWidget {...props} maximized />,
    scrollBody: true,
  },
  photos: {
    Body: ProgressPhotosWidget,
    Large: ProgressPhotosWidgetMaximized,
    largeClassName: WIDE_VIEW_CLASS,
  },
} satisfies Partial<Record<ProgressWidgetType, WidgetDefinition>>

/**
 * `def` must be the registry's entry for `type`: the body comes from the one, but icon, tone,
 * height and title come from the other.
 */
interface GenericBoardWidgetProps {
  def: WidgetDefinition
  type: ProgressWidgetType
  clientId: string
  chrome: WidgetChrome
}

export function GenericBoardWidget({ def, type, clientId, chrome }: GenericBoardWidgetProps) {
  // Without `Large` the card gets undefined as its large content.
  const { Body, Large, largeClassName, scrollBody } = def
  return (
    <WidgetCard
      {...cardOf(type, chrome)}
      title={catalogueWidget(type).title}
      scrollBody={scrollBody}
      maximizedContent={Large && <Large clientId={clientId} />}
      maximizedClassName={largeClassName}
    >
      <Body clientId={clientId} size={chrome.size} />
    </WidgetCard>
  )
}

export function TechniqueVideosBoardWidget({ clientId, chrome }: ClientWidgetProps) {
  // Held here and not left to the card, because opening a video inside the small view must also
  // open the large one.
  const [isLarge, setIsLarge] = useState(false)
  return (
    <WidgetCard
      {...cardOf('videos', chrome)}
      title="Technique Videos"
      maximizedContent={<TechniqueVideosWidget clientId={clientId} maximized />}
      maximizedClassName={WIDE_VIEW_CLASS}
      maximizedOpen={isLarge}
      onMaximizedOpenChange={setIsLarge}
    >
      <TechniqueVideosWidget clientId={clientId} size={chrome.size} onOpenVideo={() => setIsLarge(true)} />
    </WidgetCard>
  )
}

/**
 * `widget` supplies the chosen metric, and a new choice goes out through `onMetricKeyChange`; this
 * component keeps no copy of the key.
 */
interface MetricBoardWidgetProps extends ClientWidgetProps {
  widget: ProgressWidget
  onMetricKeyChange: (key: string) => void
}

/** The card and its large view show the same metric and period. */
export function MetricBoardWidget({ widget, clientId, orgId, chrome, onMetricKeyChange }: MetricBoardWidgetProps) {
  // Called once and handed to both charts. A call in each would give them separate views that
  // could drift apart.
  const view = useMetricChartView()
  // Reported by the charts through `onUnavailableChange`; while false, the subtitle renders
  // nothing.
  const [isUnavailable, setIsUnavailable] = useState(false)
  // One set of props for both charts, which then differ only in `maximized`. A metric widget must
  // carry its key as text in `settings.metric`, since the cast checks nothing at run time.
  const chart = {
    clientId,
    orgId,
    view,
    metricKey: widget.settings.metric as string,
    editing: chrome.editing,
    size: chrome.size,
    onMetricKeyChange,
    onUnavailableChange: setIsUnavailable,
  }
  return (
    <WidgetCard
      {...cardOf('metric', chrome)}
      title="Metrics"
      growsWithBody
      subtitle={isUnavailable && '· metric no longer available'}
      maximizedContent={<MetricsWidget {...chart} maximized />}
    >
      <MetricsWidget {...chart} />
    </WidgetCard>
  )
}

/**
 * `embedded` leaves out the widget's own card, which would otherwise stand as a second frame
 * inside this one.
 */
export function CycleBoardWidget({ clientId, orgId, chrome }: ClientWidgetProps) {
  return (
    <WidgetCard {...cardOf('cycle', chrome)} title="Menstrual Cycle" expandedHeight="auto">
      <CycleWidget clientId={clientId} orgId={orgId} embedded />
    </WidgetCard>
  )
}

interface HiddenWidgetPlaceholderProps {
  type: ProgressWidgetType
  chrome: WidgetChrome
}

/** Stands on a board that is being arranged for a widget that this client doesn't have. */
export function HiddenWidgetPlaceholder({ type, chrome }: HiddenWidgetPlaceholderProps) {
  const { title, hint } = catalogueWidget(type)
  const Icon = WIDGET_ICONS[type]
  // Takes the board's class, drag handle and edit controls from the chrome, so the row can be
  // arranged like a real card. The controls are shown without asking for `editing`, so it belongs
  // only on a board in that mode. `touch-none` keeps a finger on the handle from scrolling the
  // page instead of dragging.
  return (
    <div
      className={cn(
        'flex flex-wrap items-center gap-x-2.5 gap-y-1 rounded-panel border border-input border-dashed bg-card px-3 py-2 text-muted-foreground text-sm',
        chrome.className,
      )}
    >
      <button
        type="button"
        aria-label={`Move ${title}`}
        {...chrome.dragHandleProps}
        className="finger-margin relative -ml-1 flex cursor-grab touch-none"
      >
        <GripVertical className="size-4" />
      </button>
      <Icon className="size-4 shrink-0" aria-hidden />
      <p className="min-w-40 flex-1">
        <span className="font-medium text-foreground">{title}</span> · not shown for this client. {hint}
      </p>
      <span className="ml-auto flex items-center gap-0.5">{chrome.editControls}</span>
    </div>
  )
}
