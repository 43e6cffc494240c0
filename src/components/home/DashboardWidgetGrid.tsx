import { Suspense, useEffect, useRef, useState } from 'react'
import { Card } from '@/components/ui/Card'
import { Skeleton } from '@/components/ui/Skeleton'
import { useDashboardLayout } from '@/hooks/home/useDashboardLayout'
import {
  type DashboardLayout,
  type DashboardLayoutEntry,
  DEFAULT_DASHBOARD_LAYOUT,
  moveWidget,
  resizeWidget,
  type WidgetType,
} from '@/lib/home/layout'
import { CustomiseBanner, DashboardWidgetControls, WidgetDragging } from './customiseMode'
import { SortableWidgetSlot } from './SortableWidgetSlot'
import { DASHBOARD_WIDGET_VIEWS } from './widgets'
import type { WidgetActions, WidgetChrome } from './widgets/widget'

const GRID_CLASS = 'relative grid grid-cols-1 gap-3 min-[1100px]:grid-cols-3'

/** A widget in the coach's hand, and the order that the grid would have after a drop. */
export interface WidgetDrag {
  type: WidgetType
  preview: DashboardLayout
}

interface DashboardWidgetGridProps extends WidgetActions {
  editing: boolean
}

export function DashboardWidgetGrid({ editing, ...actions }: DashboardWidgetGridProps) {
  const { ready, layout, change, save, removeWidget } = useDashboardLayout()
  const grid = useRef<HTMLDivElement>(null)
  const [drag, setDrag] = useState<WidgetDrag | null>(null)
  const shown = drag?.preview ?? layout

  if (!ready) return <GridPlaceholder />

  const move = (type: WidgetType, delta: -1 | 1) => {
    change((current) => moveWidget(current, type, delta))
    requestAnimationFrame(() =>
      grid.current?.querySelector(`[data-slot="${type}"]`)?.scrollIntoView({ block: 'nearest', behavior: 'smooth' }),
    )
  }

  const editControls = ({ type, size }: DashboardLayoutEntry, index: number) => (
    <Suspense>
      <DashboardWidgetControls
        index={index}
        count={shown.length}
        size={size}
        onMove={(delta) => move(type, delta)}
        onSize={(newSize) => change((current) => resizeWidget(current, type, newSize))}
        onRemove={() => removeWidget(type)}
      />
    </Suspense>
  )

  return (
    <>
      {editing && (
        <Suspense>
          <CustomiseBanner />
        </Suspense>
      )}
      {shown.length === 0 && (
        <Card className="border-dashed px-6 py-16 text-center text-muted-foreground shadow-none">
          {editing
            ? 'No widgets on the dashboard. Tick them in Widgets.'
            : 'No widgets on the dashboard. Use Customize, then tick them in Widgets.'}
        </Card>
      )}
      <div ref={grid} className={GRID_CLASS}>
        {shown.map((entry, index) => (
          <SortableWidgetSlot key={entry.type} widget={entry} editing={editing} isDragged={drag?.type === entry.type}>
            {(dragHandleProps) => (
              <WidgetView
                entry={entry}
                chrome={{
                  editing,
                  dragHandleProps,
                  className: editing ? 'ring-1 ring-primary/25' : undefined,
                  editControls: editing && editControls(entry, index),
                }}
                {...actions}
              />
            )}
          </SortableWidgetSlot>
        ))}
      </div>
      {editing && (
        <Suspense>
          <WidgetDragging
            grid={grid}
            layout={layout}
            drag={drag}
            onDrag={setDrag}
            onDrop={save}
            copyOf={(entry, chrome) => <WidgetView entry={entry} chrome={chrome} {...actions} />}
          />
        </Suspense>
      )}
    </>
  )
}

interface WidgetViewProps extends WidgetActions {
  entry: DashboardLayoutEntry
  chrome: WidgetChrome
}

/** Waits for its code by itself: React would hold it back, and with it the request for its figures. */
function WidgetView({ entry, ...props }: WidgetViewProps) {
  const View = DASHBOARD_WIDGET_VIEWS[entry.type]
  const [hasCode, setHasCode] = useState(View.isLoaded)
  useEffect(() => {
    // What can't be loaded is tried again when it is rendered, and reported there.
    Promise.allSettled([View.preload()]).then(() => setHasCode(true))
  }, [View])
  const placeholder = <Skeleton className="h-full min-h-60 rounded-panel" />
  return <Suspense fallback={placeholder}>{hasCode ? <View size={entry.size} {...props} /> : placeholder}</Suspense>
}

/** In the shape of the default layout, whose widgets most coaches have: their code comes while the layout is asked for. */
function GridPlaceholder() {
  useEffect(() => {
    // A moment later, so that the layout is asked for first and doesn't wait behind the figures.
    queueMicrotask(() => {
      for (const { type } of DEFAULT_DASHBOARD_LAYOUT) DASHBOARD_WIDGET_VIEWS[type].preload().catch(() => {})
    })
  }, [])
  return (
    <div className={GRID_CLASS}>
      <Skeleton className="h-[350px] rounded-panel min-[1100px]:col-span-3 phone:h-[493px]" />
      <Skeleton className="h-80 rounded-panel min-[1100px]:col-span-2" />
      <Skeleton className="h-80 rounded-panel" />
    </div>
  )
}
