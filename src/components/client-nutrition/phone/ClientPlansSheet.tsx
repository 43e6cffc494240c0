/*
 * Lists a client's plans in a bottom sheet, grouped into current plans, strategy overrides and
 * past ones, with buttons to assign a template or create a plan. It works for different kinds of
 * plan: the caller supplies the look of a row through rowOf and the actions as callbacks, while
 * the sheet handles grouping, marking the shown plan and closing itself. Past plans stay folded
 * until asked for.
 */
import { Check, ChevronDown, ChevronRight, Ellipsis, Library, Plus } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow, type SheetRowProps, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'

interface ClientPlansSheetProps<Plan> extends DialogProps {
  title: string
  /** Begins the test ids. */
  name: string
  /**
   * Used as the section heading and, in lower case, in the subtitle.
   */
  currentLabel: 'Active' | 'Current'
  current: Plan[]
  /**
   * Left out by callers without overrides; the section is then not rendered.
   */
  overrides?: Plan[]
  past: Plan[]
  /** The plan on the page behind. */
  shownId: string | null | undefined
  /**
   * Covers appearance alone. The name, the click and the test id of a row are set by the sheet.
   */
  rowOf: (plan: Plan) => Pick<SheetRowProps, 'icon' | 'tone' | 'selected' | 'sublabel' | 'trailing' | 'className'>
  onSelect: (plan: Plan) => unknown
  /**
   * Unlike the other actions, this one isn't wrapped in closing, so whether the sheet stays open
   * behind the actions is up to the caller.
   */
  onOpenActions: (plan: Plan) => void
  onAssign: () => unknown
  isAssigning?: boolean
  createLabel: string
  onCreate: () => unknown
  isCreating?: boolean
}

/** A client's plans on a phone: to show another one, to do something with one, and to start a new one. */
export function ClientPlansSheet<Plan extends { id: string; name: string }>(props: ClientPlansSheetProps<Plan>) {
  const { open, onOpenChange, title, name, current, overrides = [], past, shownId } = props
  const [showsPast, setShowsPast] = useState(false)
  // Returns a click handler that asks for the sheet to close before it runs the action. What the
  // action returns isn't awaited, so a slow assignment doesn't hold the sheet open.
  const closing = (act: () => unknown) => () => {
    onOpenChange(false)
    act()
  }
  // Used for all three groups, so they look and behave the same.
  const rows = (plans: Plan[]) =>
    plans.map((plan) => {
      // With no shown plan the id is null or undefined, which matches no row, and no check mark
      // appears.
      const isShown = plan.id === shownId
      // These two are taken out because they are merged with the sheet's own: the check mark goes
      // after the caller's trailing content, and the caller's classes are added to the layout
      // ones. The rest is spread first, so the props set after it win.
      const { trailing, className, ...row } = props.rowOf(plan)
      return (
        <div key={plan.id} className="flex items-center gap-1">
          <SheetRow
            {...row}
            data-testid={`${name}-row`}
            data-selected={isShown}
            aria-current={isShown || undefined}
            label={plan.name}
            trailing={
              (trailing || isShown) && (
                <span className="flex items-center gap-2">
                  {trailing}
                  {isShown && <Check className="size-4.5 text-primary" aria-label="Shown" />}
                </span>
              )
            }
            onClick={closing(() => props.onSelect(plan))}
            className={cn('min-w-0 flex-1', className)}
          />
          <Button
            variant="ghost"
            size="icon"
            data-testid={`${name}-row-menu`}
            aria-label={`Actions for ${plan.name}`}
            className="shrink-0 rounded-full text-muted-foreground"
            onClick={() => props.onOpenActions(plan)}
          >
            <Ellipsis />
          </Button>
        </div>
      )
    })

  // The subtitle counts current and past plans but not overrides: two active and three past give
  // "2 active · 3 past", and without past plans that part is dropped.
  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      data-testid={`${name}-sheet`}
      title={title}
      subtitle={`${current.length} ${props.currentLabel.toLowerCase()}${past.length > 0 ? ` · ${past.length} past` : ''}`}
      footer={
        <div className="flex gap-2">
          <Button
            variant="outline"
            className="flex-1"
            data-testid={`${name}-assign`}
            busy={props.isAssigning}
            onClick={closing(props.onAssign)}
          >
            <Library />
            Assign template
          </Button>
          <Button
            className="flex-1"
            data-testid={`${name}-create`}
            busy={props.isCreating}
            onClick={closing(props.onCreate)}
          >
            <Plus />
            {props.createLabel}
          </Button>
        </div>
      }
    >
      <SheetSectionLabel>{props.currentLabel} plans</SheetSectionLabel>
      {current.length === 0 && <p className="px-2 py-3 text-muted-foreground text-sm">No active plan.</p>}
      {rows(current)}
      {overrides.length > 0 && (
        <>
          <SheetSectionLabel>Strategy overrides</SheetSectionLabel>
          {rows(overrides)}
        </>
      )}
      {past.length > 0 && (
        <SheetRow
          label="Past plans"
          data-testid={`${name}-past-toggle`}
          aria-expanded={showsPast}
          onClick={() => setShowsPast(!showsPast)}
          trailing={
            <span className="flex items-center gap-1.5">
              {past.length}
              {showsPast ? <ChevronDown className="size-4" /> : <ChevronRight className="size-4" />}
            </span>
          }
        />
      )}
      {showsPast && rows(past)}
    </BottomSheet>
  )
}
