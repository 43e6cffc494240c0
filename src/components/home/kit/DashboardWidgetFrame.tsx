import { GripVertical, type LucideIcon, Maximize2 } from 'lucide-react'
import { type ReactNode, Suspense, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { preloadable } from '@/components/ui/preloadable'
import { cn } from '@/lib/base/classes'
import type { WidgetType } from '@/lib/home/layout'
import type { WidgetChrome } from '../widgets/widget'
import { IconChip } from './IconChip'
import { HintTooltip } from './notes'
import type { WidgetLink } from './WidgetLargeView'

const WidgetLargeView = preloadable(async () => (await import('./WidgetLargeView')).WidgetLargeView)

interface DashboardWidgetFrameProps {
  type: WidgetType
  title: string
  icon: LucideIcon
  subtitle?: ReactNode
  /** After the title. */
  badge?: ReactNode
  /** In the header, outside customise mode. */
  headerExtra?: ReactNode
  /** Where the large view leads on to. */
  goTo?: WidgetLink
  chrome: WidgetChrome
  bodyClassName?: string
  maximized: boolean
  onMaximizedChange: (open: boolean) => void
  maximizedTitle?: string
  maximizedMeta?: ReactNode
  /** Rendered only while the large view is open. */
  maximizedContent: ReactNode
  /** Fetches the code of that content, as soon as the coach comes near the widget. */
  preloadMaximized?: () => Promise<unknown>
  /** Another greatest width of the large view. */
  maximizedClassName?: string
  children: ReactNode
}

/** What every widget stands in: header, body, edit controls and the large view. */
export function DashboardWidgetFrame(props: DashboardWidgetFrameProps) {
  const { type, title, icon, subtitle, badge, headerExtra, chrome, bodyClassName, children } = props
  const { maximized, onMaximizedChange, maximizedTitle = title, maximizedMeta, maximizedContent, goTo } = props
  // Once open it stays mounted, so that it can close with its motion.
  const [hasBeenOpen, setHasBeenOpen] = useState(maximized)
  if (maximized && !hasBeenOpen) setHasBeenOpen(true)
  const { editing, dragHandleProps, editControls } = chrome
  const fetchLargeView = () => void Promise.allSettled([WidgetLargeView.preload(), props.preloadMaximized?.()])
  const canDrag = editing && Object.keys(dragHandleProps).length > 0

  return (
    <section
      aria-label={title}
      data-widget={type}
      onPointerEnter={fetchLargeView}
      onFocus={fetchLargeView}
      className="@container/frame h-full min-w-0"
    >
      <Card className={cn('flex h-full flex-col overflow-hidden', chrome.className)}>
        <header
          className={cn(
            'flex min-h-15 shrink-0 items-center gap-x-3 gap-y-1 py-2 pr-2 pl-4',
            // The edit controls go below a title that they leave no room for.
            editing && 'flex-wrap justify-end',
          )}
        >
          {canDrag && (
            <button
              type="button"
              title="Drag to reorder"
              aria-label={`Drag ${title} to reorder`}
              {...dragHandleProps}
              className="-mr-1 -ml-2 flex h-9 w-6 shrink-0 cursor-grab touch-none items-center justify-center rounded-[6px] text-muted-foreground hover:bg-accent active:cursor-grabbing touch:size-11 phone:-mr-2 phone:-ml-3"
            >
              <GripVertical className="size-4" />
            </button>
          )}
          <IconChip icon={icon} size="md" className="@min-[300px]/frame:inline-flex hidden" />
          <div className={cn('flex-1', editing ? 'min-w-40' : 'min-w-0')}>
            <div className="flex items-center gap-2">
              <h2 className="truncate font-semibold text-heading leading-5">{title}</h2>
              {badge}
            </div>
            {/* Its line is kept while the figures in it are on their way. */}
            <p className="truncate text-muted-foreground text-xs leading-4">{subtitle ?? '\u00a0'}</p>
          </div>
          <div className="flex shrink-0 items-center gap-1">
            {editing ? (
              editControls
            ) : (
              <>
                {headerExtra}
                <HintTooltip label="Open large">
                  <Button
                    variant="ghost"
                    size="icon-sm"
                    aria-label={`Open ${title} large`}
                    onClick={() => onMaximizedChange(true)}
                    className="text-muted-foreground"
                  >
                    <Maximize2 className="size-3.5" />
                  </Button>
                </HintTooltip>
              </>
            )}
          </div>
        </header>
        <div className={cn('flex min-h-0 flex-1 flex-col gap-3 px-4 pb-4', bodyClassName)}>{children}</div>
      </Card>
      {hasBeenOpen && (
        <Suspense>
          <WidgetLargeView
            open={maximized}
            onOpenChange={onMaximizedChange}
            icon={icon}
            title={maximizedTitle}
            meta={maximizedMeta}
            goTo={goTo}
            className={props.maximizedClassName}
          >
            {maximizedContent}
          </WidgetLargeView>
        </Suspense>
      )}
    </section>
  )
}
