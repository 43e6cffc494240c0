/*
 * Lists the days of a plan in a bottom sheet, with a second sheet for the actions on one day and a
 * confirmation before deleting. The plan belongs to the caller: days are addressed by their index
 * in `days`, and each change goes out through a callback. The component itself remembers which day
 * the actions, the deletion and the rename field refer to. Selecting, adding and duplicating close
 * the sheet first, whereas renaming happens inside the list and leaves it open.
 */
import { CalendarDays, Check, Copy, Ellipsis, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { ItemActionsSheet } from '@/components/ui/ItemActions'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { formatInt } from '@/lib/base/formats'
import { pluralize } from '@/lib/base/text'
import type { EditorPlanDay } from '@/lib/nutrition/editorPlan'
import { dayStrategyLabel } from '@/lib/nutrition/planLookups'

interface DaySheetProps extends DialogProps {
  days: EditorPlanDay[]
  /**
   * Like the index in the callbacks, a position in `days` as passed in, not an id; it holds just
   * for that order of the days.
   */
  activeIndex: number
  caloriesOf: (day: EditorPlanDay) => number
  onSelect: (index: number) => void
  onRename: (index: number, name: string) => void
  onDuplicate: (index: number) => void
  onDelete: (index: number) => void
  onAddDay: () => void
}

const mealsOf = (day: EditorPlanDay) => pluralize(day.mealBlocks.length, 'meal')

/** The days of a plan: to choose one, and to name, copy, add and delete them. */
export function DaySheet(props: DaySheetProps) {
  const { open, onOpenChange, days, activeIndex, caloriesOf } = props
  // Each dialog keeps an index of its own, so the deletion still knows its day after the sheet of
  // actions has closed.
  const actions = useDialog<number>()
  const deletion = useDialog<number>()
  // Null means that no day is being renamed. Index 0 is a valid day, so this must be compared with
  // the index and not tested for truth.
  const [renamed, setRenamed] = useState<number | null>(null)
  // With no subject the index is -1, which gives undefined, as does an index past the end once the
  // last day is deleted. That is why the titles below read it with `?.`.
  const subject = days[actions.subject ?? -1]
  const doomed = days[deletion.subject ?? -1]

  // Also ends a rename without saving it, so the sheet doesn't open next time with the field still
  // in place of a day.
  function close() {
    setRenamed(null)
    onOpenChange(false)
  }

  return (
    <>
      <BottomSheet
        open={open}
        onOpenChange={(next) => (next ? onOpenChange(true) : close())}
        title="Days"
        subtitle={pluralize(days.length, 'day')}
        footer={
          <Button
            className="w-full"
            onClick={() => {
              // Closed first, so that the sheet is on its way out when the caller adds the day.
              close()
              props.onAddDay()
            }}
          >
            <Plus />
            Add day
          </Button>
        }
      >
        {days.length === 0 && (
          <p className="py-8 text-center text-muted-foreground text-sm">No days yet. Add one to start.</p>
        )}
        {days.map((day, index) => {
          // The field takes the place of the whole row, so the day can't be selected, nor its
          // actions opened, while it is being named.
          if (index === renamed) {
            return (
              <InlineRenameInput
                key={day.id}
                value={day.dayName}
                label="Day name"
                className="my-2"
                onCommit={(name) => {
                  // The name goes to the caller first, then the field gives way to the row, which
                  // shows whatever name `days` holds by then.
                  props.onRename(index, name)
                  setRenamed(null)
                }}
                onCancel={() => setRenamed(null)}
              />
            )
          }
          // Without a label for its strategy the day gets no badge.
          const strategy = dayStrategyLabel(day)
          return (
            <div key={day.id} className="flex items-center">
              <SheetRow
                icon={<CalendarDays />}
                selected={index === activeIndex}
                label={
                  <>
                    {day.dayName} {strategy && <Badge variant="outline">{strategy}</Badge>}
                  </>
                }
                sublabel={`${formatInt(caloriesOf(day))} kcal · ${mealsOf(day)}`}
                trailing={index === activeIndex && <Check className="size-4.5 text-primary" />}
                onClick={() => {
                  // `close` rather than `onOpenChange` alone, since another day's rename field may
                  // be open at this moment.
                  close()
                  props.onSelect(index)
                }}
              />
              <button
                type="button"
                aria-label={`Actions for ${day.dayName}`}
                aria-haspopup="dialog"
                onClick={() => actions.show(index)}
                className="flex size-11 shrink-0 items-center justify-center text-muted-foreground"
              >
                <Ellipsis className="size-5" aria-hidden />
              </button>
            </div>
          )
        })}
      </BottomSheet>
      <ItemActionsSheet
        {...actions.props}
        title={subject?.dayName}
        subtitle={subject && mealsOf(subject)}
        actions={[
          { label: 'Rename', icon: <Pencil />, opensField: true, onClick: () => setRenamed(actions.subject!) },
          {
            label: 'Duplicate',
            icon: <Copy />,
            onClick: () => {
              // The sheet of days is closed as well, unlike for "Rename", whose field needs the
              // list to stay on screen.
              close()
              props.onDuplicate(actions.subject!)
            },
          },
          {
            label: 'Delete',
            icon: <Trash2 />,
            destructive: true,
            disabled: days.length <= 1,
            sublabel: days.length <= 1 ? 'The only day cannot be deleted' : undefined,
            // Nothing is deleted yet: this passes the index to the confirmation, and `onDelete`
            // runs from there. With a single day the action is disabled, so a plan can't be
            // emptied from here.
            onClick: () => deletion.show(actions.subject!),
          },
        ]}
      />
      <ConfirmDialog
        {...deletion.props}
        title={`Delete "${doomed?.dayName}" and its ${doomed && mealsOf(doomed)}?`}
        confirmLabel="Delete"
        destructive
        onConfirm={() => props.onDelete(deletion.subject!)}
      />
    </>
  )
}
