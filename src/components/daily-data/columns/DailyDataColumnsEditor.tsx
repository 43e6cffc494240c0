/*
 * A popover in which a coach arranges the metric columns shown for one client. All layout state
 * comes from the controller; what is held here is only whether the templates menu is open, plus
 * the drag state of useColumnsDrag. A finished drag comes back through drop, which turns a place
 * on screen into a moveColumn or moveGroup call on the layout. The toggle, nudge and hide
 * callbacks reach the same layout object by way of ColumnGroupBlock. The week setting sits in the
 * same popover but goes through weekDisplay, apart from the columns.
 */
import { ChevronDown, Columns3, X } from 'lucide-react'
import { type ReactElement, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { clientFirstName } from '@/hooks/daily-data/useDailyDataLayout'
import { cn } from '@/lib/base/classes'
import { ColumnGroupBlock } from './ColumnGroupBlock'
import { DailyDataLayoutBadge } from './DailyDataLayoutBadge'
import { LayoutTemplatesMenu } from './LayoutTemplatesMenu'
import { type DraggedThing, type DropPlace, useColumnsDrag } from './useColumnsDrag'
import { WeekRuns } from './WeekRuns'

/**
 * The parent owns the open state, and the close button inside only reports false through
 * onOpenChange. The trigger is rendered with asChild, so it has to be a single element that
 * accepts the props and ref it is given.
 */
interface DailyDataColumnsEditorProps {
  ctrl: DailyDataController
  open: boolean
  onOpenChange: (open: boolean) => void
  trigger: ReactElement
}

/** Which columns a client's Daily Data shows, in what order, and for whom that holds. */
export function DailyDataColumnsEditor({ ctrl, open, onOpenChange, trigger }: DailyDataColumnsEditorProps) {
  return (
    <Popover open={open} onOpenChange={onOpenChange}>
      <PopoverTrigger asChild>{trigger}</PopoverTrigger>
      <PopoverContent
        tall
        data-testid="dd-columns"
        onOpenAutoFocus={(event) => event.preventDefault()}
        className="flex max-h-[min(640px,80dvh,var(--radix-popover-content-available-height))] w-90 max-w-[calc(100vw-32px)] flex-col gap-2 overflow-hidden p-3"
      >
        <ColumnsEditor ctrl={ctrl} onClose={() => onOpenChange(false)} />
      </PopoverContent>
    </Popover>
  )
}

function ColumnsEditor({ ctrl, onClose }: { ctrl: DailyDataController; onClose: () => void }) {
  const { layout, newKeys, weekDisplay, model } = ctrl
  // Until ready is true the list is inert and dimmed, and both default buttons are disabled, so no
  // column can be moved before its layout is there. A failure adds a retry row and hides the
  // sentence that says which layout the client follows.
  const { groups, isCustom, ready, failure } = layout
  const first = clientFirstName(model.clientName)
  const [isMenuOpen, setIsMenuOpen] = useState(false)

  // The kind of place follows from what was dragged: a column yields 'col' or 'end', a group only
  // 'group'. So the last two branches can take both keys for group keys. Since moveGroup takes the
  // group to stand before, "after" is expressed as "before the next one": with groups A, B, C,
  // dropping A after B calls moveGroup(A, C), and dropping A after C passes undefined, as no group
  // follows.
  function drop(dragged: DraggedThing, place: DropPlace) {
    // For 'end' the key names a group, for 'col' it names another column. Swapping the two would
    // look up a key of the wrong kind.
    if (place.type === 'end') layout.moveColumn(dragged.key, { type: 'end', group: place.key })
    else if (place.type === 'col') layout.moveColumn(dragged.key, { type: place.side, key: place.key })
    else if (place.side === 'before') layout.moveGroup(dragged.key, place.key)
    else layout.moveGroup(dragged.key, groups[groups.findIndex((group) => group.key === place.key) + 1]?.key)
  }
  // The same element is given to the drag hook, which measures it, scrolls it and ignores whatever
  // lies outside it. It must therefore stay on the element that has the overflow.
  const list = useRef<HTMLDivElement>(null)
  const drag = useColumnsDrag({ list, onDrop: drop })

  // Make default and Reset need a custom layout to work on, so they are disabled while the client
  // follows the default. The Templates button has no such condition. The drag object is spread
  // into each group, which hands on dragged, place and handleOf together.
  return (
    <>
      <div className="flex shrink-0 items-center gap-2">
        <Columns3 className="size-4 text-muted-foreground" />
        <span className="font-semibold text-heading">Columns</span>
        <DailyDataLayoutBadge ctrl={ctrl} />
        <Button variant="ghost" size="icon-sm" aria-label="Close" className="ml-auto" onClick={onClose}>
          <X />
        </Button>
      </div>
      <p className="shrink-0 text-caption text-muted-foreground leading-4">
        {isCustom
          ? `Changes apply to ${first} only.`
          : `Changing anything here gives ${first} a custom layout. Your default stays as it is.`}{' '}
        Drag to reorder, or to move a metric to another group. Alt + arrow moves one place.
      </p>
      <WeekRuns weekDisplay={weekDisplay} />
      {failure && (
        <LoadFailed inline what="The column layout" busy={failure.isFetching} onRetry={() => failure.refetch()} />
      )}
      <div
        ref={list}
        data-testid="dd-columns-list"
        inert={!ready}
        className={cn(
          '-mx-1 min-h-24 flex-1 overflow-y-auto border-border border-y px-1 py-1',
          drag.dragged && 'select-none',
          !ready && 'opacity-50',
        )}
      >
        {groups.map((group) => (
          <ColumnGroupBlock
            key={group.key}
            group={group}
            newKeys={newKeys}
            {...drag}
            onToggleGroup={() => layout.toggleGroup(group.key)}
            onNudgeGroup={(delta) => layout.nudgeGroup(group.key, delta)}
            onHide={layout.setHidden}
            onNudgeColumn={layout.nudgeColumn}
          />
        ))}
      </div>
      {!failure && (
        <p data-testid="dd-layout-sentence" className="shrink-0 text-caption text-muted-foreground leading-4">
          {isCustom
            ? `${first} has a custom layout. Keep it for ${first}, or make it your default.`
            : `${first} follows your default layout.`}
        </p>
      )}
      <div className="flex shrink-0 flex-wrap gap-1.5 *:px-2 *:text-caption">
        <Button
          size="sm"
          variant="outline"
          data-testid="dd-make-default"
          title="Every client who follows your default gets this layout"
          disabled={!isCustom || !ready}
          onClick={layout.makeDefault}
        >
          Make my default
        </Button>
        <Button
          size="sm"
          variant="outline"
          data-testid="dd-reset-default"
          title={`Drop the custom layout for ${first}`}
          disabled={!isCustom || !ready}
          onClick={layout.resetToDefault}
        >
          Reset to default
        </Button>
        <Button
          size="sm"
          variant="ghost"
          data-testid="dd-templates"
          aria-expanded={isMenuOpen}
          onClick={() => setIsMenuOpen(!isMenuOpen)}
        >
          Templates
          <ChevronDown className={cn(isMenuOpen && 'rotate-180')} />
        </Button>
      </div>
      {isMenuOpen && <LayoutTemplatesMenu layout={layout} firstName={first} onClose={() => setIsMenuOpen(false)} />}
    </>
  )
}
