/*
 * Lists vitals and custom goals as phone rows, where a tap opens a sheet of actions instead of
 * showing buttons in the row. The dialog states live in the list and hold the vital or goal that
 * was tapped. A choice in an action sheet closes that sheet and then starts the next step: the
 * range sheet, the history in the parent card, the removal question or the change itself. Changes
 * go through the targets object that the parent hands in.
 */
import { History, Pencil, Target, Trash2 } from 'lucide-react'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import {
  MobileList,
  MobileListAddRow,
  MobileListEmpty,
  MobileListIcon,
  MobileListRow,
} from '@/components/ui/phone/MobileList'
import { keepKeyboardOpen } from '@/components/ui/phone/phoneKeyboard'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import { ToneIcon } from '@/components/ui/ToneIcon'
import { TONE_SOFT_BG_CLASSES, TONE_TEXT_CLASSES } from '@/components/ui/tones'
import { deleteForGood } from '@/hooks/editing/toastDeleted'
import type { DailyTargets } from '@/hooks/goals/useDailyTargets'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { type ClientGoal, clientGoalRange } from '@/lib/goals/clientGoals'
import { formatVitalRange, type Vital } from '@/lib/goals/coreVitals'
import type { DailyTargetsListProps } from './DailyTargetsCard'
import { VitalRangeSheet } from './VitalRangeSheet'
import { VITAL_ICONS } from './vitalIcons'

/**
 * The current range, not the default one. The row and the subtitle of its action sheet both use
 * it, so they read alike.
 */
const rangeOf = (vital: Vital) => formatVitalRange(vital, vital.targetMin, vital.targetMax)

/**
 * An empty unit is filtered out before joining, so no space is left at the end: "2" and "fruit"
 * give "2 fruit", while "2" without a unit stays "2".
 */
const goalText = (goal: ClientGoal) => [clientGoalRange(goal), goal.unit].filter(Boolean).join(' ')

/** The daily targets on a phone: a row for each, with its actions in a sheet. */
export function MobileDailyTargets({ targets, cardio, onHistory, onAddCustom }: DailyTargetsListProps) {
  const { vitals, customGoals } = targets
  // Vitals and goals have separate action sheets because their choices differ: a vital can be
  // edited, looked up or removed, a goal only removed.
  const vitalActions = useDialog<Vital>()
  // Kept apart from vitalActions so that the action sheet can close while the range sheet opens
  // with the same vital.
  const range = useDialog<Vital>()
  const goalActions = useDialog<ClientGoal>()
  // Deleting a goal cannot be undone, so it passes through this question first. A vital is removed
  // without one, since it can be added again from the add sheet.
  const removal = useDialog<ClientGoal>()
  const adding = useDialog()

  return (
    <MobileList>
      {vitals.length + customGoals.length === 0 && <MobileListEmpty>No daily targets yet.</MobileListEmpty>}
      {vitals.map((vital) => {
        const Icon = VITAL_ICONS[vital.key]
        return (
          <MobileListRow
            key={vital.key}
            icon={
              <ToneIcon tone={vital.tone} shape="circle">
                <Icon />
              </ToneIcon>
            }
            label={vital.label}
            value={rangeOf(vital)}
            onClick={() => vitalActions.show(vital)}
          />
        )
      })}
      {customGoals.map((goal) => (
        <MobileListRow
          key={goal.id}
          icon={<MobileListIcon>{goal.emoji || '🎯'}</MobileListIcon>}
          label={goal.name}
          value={goalText(goal)}
          onClick={() => goalActions.show(goal)}
        />
      ))}
      {cardio}
      <MobileListAddRow label="Add target" onClick={() => adding.show()} />

      {vitalActions.subject && (
        <VitalActionsSheet
          {...vitalActions.props}
          vital={vitalActions.subject}
          onEdit={range.show}
          onHistory={onHistory}
          onRemove={targets.removeVital}
        />
      )}
      {range.subject && <VitalRangeSheet {...range.props} vital={range.subject} onSave={targets.setRange} />}
      <BottomSheet
        {...goalActions.props}
        title={goalActions.subject?.name}
        subtitle={goalActions.subject && goalText(goalActions.subject)}
      >
        <SheetRow
          destructive
          icon={<Trash2 />}
          label="Remove goal"
          sublabel="This cannot be undone"
          onClick={() => {
            // The action sheet is told to close before the question opens, so that the two do not
            // stack.
            goalActions.close()
            // The row that runs this sits in a sheet opened with a goal, which TypeScript cannot
            // see; hence the cast.
            removal.show(goalActions.subject as ClientGoal)
          }}
        />
      </BottomSheet>
      <ConfirmDialog
        {...removal.props}
        destructive
        title={`Remove "${removal.subject?.name}"?`}
        confirmLabel="Remove"
        onConfirm={() => deleteForGood(() => targets.deleteGoal((removal.subject as ClientGoal).id))}
      />
      <AddTargetSheet {...adding.props} targets={targets} onAddCustom={onAddCustom} />
    </MobileList>
  )
}

/**
 * The three callbacks share one shape, so that a single helper can wrap whichever was tapped. The
 * vital is required, which is why the list renders this sheet only once a subject exists.
 */
interface VitalActionsSheetProps extends DialogProps {
  vital: Vital
  onEdit: (vital: Vital) => void
  onHistory: (vital: Vital) => void
  onRemove: (vital: Vital) => void
}

function VitalActionsSheet({ vital, onEdit, onHistory, onRemove, ...sheet }: VitalActionsSheetProps) {
  // Turns an action into a click handler that first closes this sheet and then passes the vital
  // on. Calling choose during rendering runs nothing yet; it only builds the handler.
  const choose = (act: (vital: Vital) => void) => () => {
    sheet.onOpenChange(false)
    act(vital)
  }
  return (
    <BottomSheet {...sheet} title={vital.label} subtitle={rangeOf(vital)}>
      <SheetRow
        icon={<Pencil />}
        label="Edit range"
        sublabel={`Min and max, in ${vital.key === 'sys-steps' ? 'thousand steps' : vital.unit}`}
        onClick={() => {
          // Runs first and within the tap itself, before this sheet gives way to the one with the
          // number fields. Since choose returns a handler, the second pair of parentheses on the
          // next line calls it at once.
          keepKeyboardOpen()
          choose(onEdit)()
        }}
      />
      <SheetRow icon={<History />} label="History" sublabel="Every change of this target" onClick={choose(onHistory)} />
      <SheetRow
        destructive
        icon={<Trash2 />}
        label="Remove from daily targets"
        sublabel="Can be added again from + Add target"
        onClick={choose(onRemove)}
      />
    </BottomSheet>
  )
}

interface AddTargetSheetProps extends DialogProps {
  targets: DailyTargets
  onAddCustom: () => void
}

/**
 * Takes the place of the header menu, which TargetSection does not show on a phone. Vitals are
 * added with one tap, while a custom goal leads on to a dialog.
 */
function AddTargetSheet({ targets, onAddCustom, ...sheet }: AddTargetSheetProps) {
  // When nothing is left to add, both section labels go away and the custom goal row stands alone
  // without a heading.
  const { available } = targets
  const close = () => sheet.onOpenChange(false)
  return (
    <BottomSheet {...sheet} title="Add target">
      {available.length > 0 && <SheetSectionLabel>Daily targets</SheetSectionLabel>}
      {available.map((vital) => {
        const Icon = VITAL_ICONS[vital.key]
        return (
          <SheetRow
            key={vital.key}
            icon={<Icon />}
            iconClassName={cn(TONE_SOFT_BG_CLASSES[vital.tone], TONE_TEXT_CLASSES[vital.tone])}
            label={vital.label}
            sublabel={`Starts at ${formatVitalRange(vital, vital.defaultMin, vital.defaultMax)}`}
            onClick={() => {
              close()
              // Only the key is passed on. The range in the sublabel tells what the vital starts
              // at, but is not sent from here.
              targets.addVital(vital.key)
            }}
          />
        )
      })}
      {available.length > 0 && <SheetSectionLabel>Other</SheetSectionLabel>}
      <SheetRow
        icon={<Target />}
        label="Custom goal"
        sublabel="Your own daily number, e.g. 2 fruit"
        onClick={() => {
          // The dialog that opens next belongs to DailyTargetsCard and not to this sheet, so
          // closing the sheet does not take it away.
          close()
          onAddCustom()
        }}
      />
    </BottomSheet>
  )
}
