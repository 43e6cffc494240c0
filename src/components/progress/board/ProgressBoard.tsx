/*
 * Lays the widgets out in a grid and, while the board is arranged, lets them be dragged, resized
 * and removed. It keeps no layout of its own: a change goes up through `onChange` as a function
 * from the whole layout to a new one, and returns as new `widgets`. The reorder hook supplies the
 * ids in the order to show, which are matched back to widgets here. A memoized slot then builds
 * the chrome for its card, and a switch on the widget's type picks the component that receives it.
 */
import { type ComponentProps, type CSSProperties, memo, type ReactElement, useRef } from 'react'
import { useCardReorder } from '@/components/ui/board/useCardReorder'
import { cn } from '@/lib/base/classes'
import { WIDGET_COLUMN_SPANS } from '@/lib/home/layout'
import { catalogueWidget } from '@/lib/progress/board'
import { changeWidget, type ProgressLayout, type ProgressWidget } from '@/lib/progress/layout'
import { WeekGlanceWidget } from '../glance/WeekGlanceWidget'
import {
  CycleBoardWidget,
  DailyDataWidgetSlot,
  GenericBoardWidget,
  HiddenWidgetPlaceholder,
  MetricBoardWidget,
  TechniqueVideosBoardWidget,
  WIDGET_REGISTRY,
} from './BoardWidgets'
import { NutritionBoardWidget, TrainingBoardWidget } from './CenterWidgets'
import { WidgetEditControls } from './WidgetEditControls'
import { WIDGET_ICONS, WIDGET_TONES, type WidgetChrome } from './widgetChrome'

/**
 * One column, and three from the `lg` breakpoint up; the slots set their spans from the same
 * breakpoint, so the two must change together.
 */
export const BOARD_CLASS = 'relative grid grid-cols-1 gap-4 lg:grid-cols-3'

/** Above the other cards, with an outline where a drop lands. */
const CARRIED_SLOT_CLASS =
  'relative z-20 before:absolute before:inset-0 before:rounded-panel before:border-2 before:border-primary/50 before:border-dashed before:bg-primary/5'

interface ProgressBoardProps {
  clientId: string
  orgId: string
  /** What is shown of the layout; all of it while the board is arranged. */
  widgets: ProgressLayout
  /**
   * Without a cycle, the cycle widget is drawn as a placeholder.
   */
  hasCycle: boolean
  editing: boolean
  /** Edits the whole layout, with what isn't shown. */
  onChange: (edit: (layout: ProgressLayout) => ProgressLayout) => void
}

export function ProgressBoard({ widgets, editing, onChange, ...client }: ProgressBoardProps) {
  const board = useRef<HTMLDivElement>(null)
  const widgetOf = (id: string) => widgets.find((widget) => widget.id === id)
  // `arrangement` joins the sizes into one string, so that a resize shows even though the ids keep
  // their order: two cards of size S give `SS`, and another size for either changes it.
  const reorder = useCardReorder({
    board,
    order: widgets.map(({ id }) => id),
    arrangement: widgets.map(({ size }) => size).join(''),
    // Holds only for ids in `widgets`; for another one the lookup gives undefined and reading
    // `type` throws.
    titleOf: (id) => catalogueWidget(widgetOf(id)!.type).title,
    // Sorts the whole layout by each id's place in the dropped order: with order b, a, c the
    // layout a, b, c gets the ranks 1, 0, 2 and becomes b, a, c. An id missing from the order
    // ranks as -1 and would move to the front, so this relies on `widgets` being the full layout
    // during arranging.
    onDrop: (order) => onChange((layout) => layout.toSorted((a, b) => order.indexOf(a.id) - order.indexOf(b.id))),
  })

  return (
    <>
      {/* Packed densely, a card may stand before those it follows. While it is arranged the order seen is the order saved. */}
      <div ref={board} className={cn(BOARD_CLASS, !editing && 'lg:grid-flow-dense')}>
        {reorder.shown.map((id) => {
          // An id in the shown order may have no widget in `widgets`; nothing is drawn for it.
          const widget = widgetOf(id)
          return (
            widget && (
              <BoardSlot
                key={id}
                {...client}
                widget={widget}
                editing={editing}
                isCarried={reorder.carriedId === id}
                handleProps={reorder.handleProps}
                onChange={onChange}
              />
            )
          )
        })}
      </div>
      {editing && (
        <p role="status" className="sr-only">
          {reorder.announcement}
        </p>
      )}
    </>
  )
}

interface BoardSlotProps extends Omit<ProgressBoardProps, 'widgets'> {
  widget: ProgressWidget
  isCarried: boolean
  /**
   * Compared by reference, as `onChange` and `widget` are: a new object on each render would
   * defeat the memo and draw all slots again during a drag.
   */
  handleProps: ComponentProps<'button'>
}

/** Renders again only when its own widget changes: the others stand still while one is carried past them. */
const BoardSlot = memo(function BoardSlot(props: BoardSlotProps) {
  const { widget, editing, isCarried, handleProps, onChange, ...client } = props
  const { id, type, size } = widget
  const colSpan = WIDGET_COLUMN_SPANS[size]
  // Outside arranging, the handle props are undefined and the controls `false`, which React draws
  // as nothing. The edits find the widget by id in the layout they are given, not by its position,
  // so they still hit the right one after a move.
  const chrome: WidgetChrome = {
    editing,
    colSpan,
    size,
    className: cn(isCarried ? 'shadow-float ring-2 ring-primary/60' : editing && 'border-primary/30'),
    dragHandleProps: editing ? { ...handleProps, 'aria-pressed': isCarried } : undefined,
    editControls: editing && (
      <WidgetEditControls
        size={size}
        minSize={catalogueWidget(type).minSize}
        onSize={(next) => onChange((layout) => changeWidget(layout, id, { size: next }))}
        onRemove={() => onChange((layout) => layout.filter((one) => one.id !== id))}
      />
    ),
  }
  // The span travels in a CSS variable because Tailwind needs whole class names in the source: a
  // `colSpan` of 2 sets `--span` to 2, which the one fixed class reads from `lg` up.
  // `data-carried` falls back to undefined because React would write `false` out as an attribute.
  return (
    <div
      data-slot={id}
      data-item
      role="group"
      aria-label={catalogueWidget(type).title}
      data-carried={isCarried || undefined}
      style={{ '--span': colSpan } as CSSProperties}
      className={cn('min-w-0 lg:col-[span_var(--span)]', isCarried && CARRIED_SLOT_CLASS)}
    >
      <div className="h-full">
        <BoardWidget
          {...client}
          widget={widget}
          chrome={chrome}
          onSettings={(settings) => onChange((layout) => changeWidget(layout, id, { settings }))}
        />
      </div>
    </div>
  )
})

interface BoardWidgetProps extends Pick<ProgressBoardProps, 'clientId' | 'orgId' | 'hasCycle'> {
  widget: ProgressWidget
  chrome: WidgetChrome
  onSettings: (settings: ProgressWidget['settings']) => void
}

/**
 * There is no default case: with `ReactElement` as the return type, a new widget type fails the
 * type check until it gets a case here.
 */
function BoardWidget({ widget, chrome, hasCycle, onSettings, ...client }: BoardWidgetProps): ReactElement {
  const { type, settings } = widget
  switch (type) {
    case 'glance': {
      const Icon = WIDGET_ICONS.glance
      return (
        <WeekGlanceWidget
          {...client}
          {...chrome}
          widget={widget}
          icon={<Icon />}
          tone={WIDGET_TONES.glance}
          onSettingsChange={(next) => onSettings({ ...next })}
        />
      )
    }
    case 'daily':
      return <DailyDataWidgetSlot {...client} chrome={chrome} />
    case 'training':
      return <TrainingBoardWidget {...client} chrome={chrome} />
    case 'nutrition':
      return <NutritionBoardWidget {...client} chrome={chrome} />
    case 'videos':
      return <TechniqueVideosBoardWidget {...client} chrome={chrome} />
    // The old settings are spread first, so that a change of metric keeps the others.
    case 'metric':
      return (
        <MetricBoardWidget
          {...client}
          widget={widget}
          chrome={chrome}
          onMetricKeyChange={(metric) => onSettings({ ...settings, metric })}
        />
      )
    // The placeholder gets the chrome too, so the card can still be moved or removed while the
    // board is arranged.
    case 'cycle':
      return hasCycle ? (
        <CycleBoardWidget {...client} chrome={chrome} />
      ) : (
        <HiddenWidgetPlaceholder type={type} chrome={chrome} />
      )
    case 'checkin':
    case 'photos':
      return <GenericBoardWidget def={WIDGET_REGISTRY[type]} type={type} clientId={client.clientId} chrome={chrome} />
  }
}
