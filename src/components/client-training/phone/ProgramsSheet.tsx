/*
 * Switches between a client's programs and opens a sheet of actions for any one of them. The plan
 * on view comes first, then the other active ones, then the past ones, which stay folded until
 * asked for. Rows and action sheet share `closing`, so choosing something in either dismisses both
 * sheets before it takes effect. Folding and the plan whose actions are open are local state;
 * everything else is read from `program`.
 */
import { ClipboardList, Eye, Library, Plus, RotateCcw, Star, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import type { ClientProgram } from '@/hooks/client-training/useClientProgram'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import type { ClientPlanSummary } from '@/lib/client-training/plans'
import { SheetItem } from './SheetItem'

interface ProgramsSheetProps extends DialogProps {
  program: ClientProgram
}

export function ProgramsSheet({ program, ...sheet }: ProgramsSheetProps) {
  const { plans, onView, statusLine, describe, onSwitchPlan } = program
  // Past programs start folded. The toggle row flips this flag directly, without `closing`, so the
  // sheet stays open while the list unfolds.
  const [showsPast, setShowsPast] = useState(false)
  const actions = useDialog<ClientPlanSummary>()
  // Leaves out the plan on view, which has its own section at the top, so no plan is listed twice.
  // With A on view, B active and C archived, `others` is B and C, `otherActive` is B and
  // `otherPast` is C.
  const others = plans.filter((plan) => plan.id !== onView.id)
  const otherActive = others.filter((plan) => plan.status === 'active')
  const otherPast = others.filter((plan) => plan.status !== 'active')
  const activeCount = plans.filter((plan) => plan.status === 'active').length
  const close = () => {
    actions.close()
    sheet.onOpenChange(false)
  }
  // Handed to `PlanActionsSheet` as well, since a choice made there has to close the list
  // underneath too.
  const closing = (act: () => void) => () => {
    close()
    act()
  }

  // Builds the same row for all sections; `className` lets past programs be dimmed. The star needs
  // both an active status and `is_main`, so a past plan that still carries the flag gets the plain
  // icon. A tap on the plan already on view only closes the sheets: the `!isShown` check keeps
  // `onSwitchPlan` from being called for it.
  const row = (plan: ClientPlanSummary, className?: string) => {
    const isShown = plan.id === onView.id
    const isMain = plan.status === 'active' && plan.is_main
    return (
      <SheetItem
        key={plan.id}
        data-testid="program-sheet-row"
        icon={isMain ? <Star className="fill-current" /> : <ClipboardList />}
        tone={isMain ? 'primary' : 'default'}
        label={plan.name}
        sublabel={[isShown && statusLine, describe(plan)].filter(Boolean).join(' · ')}
        selected={isShown}
        className={className}
        onClick={closing(() => !isShown && onSwitchPlan(plan.id))}
        onActions={() => actions.show(plan)}
      />
    )
  }

  return (
    <>
      <BottomSheet
        {...sheet}
        data-testid="program-sheet"
        title="Programs"
        subtitle={`${activeCount} active · ${otherPast.length} past`}
        footer={
          <div className="flex gap-2 *:flex-1">
            <Button variant="outline" onClick={closing(program.onAssign)}>
              <Library />
              Assign program
            </Button>
            <Button variant="outline" onClick={closing(program.onCreateCustom)}>
              <Plus />
              Create custom
            </Button>
          </div>
        }
      >
        <SheetSectionLabel>{onView.status === 'active' ? 'Current' : 'Viewing (past)'}</SheetSectionLabel>
        {row(onView)}
        {otherActive.length > 0 && (
          <>
            <SheetSectionLabel>Other active</SheetSectionLabel>
            {otherActive.map((plan) => row(plan))}
          </>
        )}
        {otherPast.length > 0 && (
          <SheetRow
            data-testid="program-sheet-past-toggle"
            aria-expanded={showsPast}
            label={`Past programs (${otherPast.length})`}
            sublabel={showsPast ? 'Tap to fold' : 'Tap to show'}
            onClick={() => setShowsPast(!showsPast)}
          />
        )}
        {showsPast && otherPast.map((plan) => row(plan, 'opacity-70'))}
      </BottomSheet>
      {actions.subject && (
        <PlanActionsSheet {...actions.props} program={program} plan={actions.subject} closing={closing} />
      )}
    </>
  )
}

/**
 * `closing` is the list's own wrapper and closes both sheets, whereas the dialog props inherited
 * here control the actions sheet alone.
 */
interface PlanActionsSheetProps extends ProgramsSheetProps {
  plan: ClientPlanSummary
  closing: (act: () => void) => () => void
}

/**
 * Shows only what applies to the plan: View and Delete for one that is not on view, Reactivate for
 * one that is not active, Set as main where `canBeMain` allows it. An active plan on view that
 * cannot be made main matches none of these, and exactly that combination gets the explanatory
 * text, so the sheet does not open empty. A past plan on view still has Reactivate and needs no
 * text.
 */
function PlanActionsSheet({ program, plan, closing, ...sheet }: PlanActionsSheetProps) {
  const { onView, lifecycle, onSwitchPlan, describe } = program
  const isShown = plan.id === onView.id
  const isActive = plan.status === 'active'
  return (
    <BottomSheet {...sheet} data-testid="program-actions-row-sheet" title={plan.name} subtitle={describe(plan)}>
      {!isShown && <SheetRow icon={<Eye />} label="View" onClick={closing(() => onSwitchPlan(plan.id))} />}
      {program.canBeMain(plan) && (
        <SheetRow
          icon={<Star />}
          label="Set as main"
          sublabel="The Roadmap and calendar follow it"
          onClick={closing(() => lifecycle.setMain(plan.id))}
        />
      )}
      {!isActive && (
        <SheetRow
          icon={<RotateCcw />}
          label="Reactivate"
          sublabel="Current again from a start date"
          onClick={closing(() => lifecycle.reactivate(plan.id))}
        />
      )}
      {!isShown && (
        <SheetRow
          icon={<Trash2 />}
          destructive
          label="Delete program"
          onClick={closing(() => lifecycle.remove(plan))}
        />
      )}
      {isShown && isActive && !program.canBeMain(plan) && (
        <p className="px-2 py-3 text-muted-foreground text-sm">
          {plan.is_main && 'This is the main program. '}Its actions are under the dots chip.
        </p>
      )}
    </BottomSheet>
  )
}
