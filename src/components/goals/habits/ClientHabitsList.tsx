/*
 * Lists the habits a client has and lets the coach remove them or open the picker for more. The
 * hook supplies both the list and the two mutations; the layout decides whether the rows carry
 * their own remove button or open a sheet with that action. The picker can be opened from outside,
 * through a counter, or from the add row on phones. It stays mounted beside the list and is given
 * the keys the client already has.
 */
import { Trash2, X } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import {
  MobileList,
  MobileListAddRow,
  MobileListEmpty,
  MobileListIcon,
  MobileListRow,
} from '@/components/ui/phone/MobileList'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { Skeleton } from '@/components/ui/Skeleton'
import { useClientHabits } from '@/hooks/daily-data/useClientHabits'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import type { Habit } from '@/lib/daily-data/dailyLogRecords'
import { habitGoalText } from '@/lib/daily-data/habits'
import { rowActionClasses } from '../targets/rowActions'
import { HabitsEditor } from './HabitsEditor'

interface ClientHabitsListProps {
  clientId: string
  orgId: string
  /** The host's "Add" button counts up; each new number opens the picker. */
  addTrigger?: number
}

/** What the client ticks off every day. */
export function ClientHabitsList({ clientId, orgId, addTrigger = 0 }: ClientHabitsListProps) {
  const { habits, isLoading, isFailed, reload, addHabits, removeHabit, isPending } = useClientHabits(clientId, orgId)
  const picker = useDialog()
  const isPhone = usePhoneLayout()
  // Starts at the count found on mounting, so a list that is mounted again after three clicks does
  // not open the picker for the old third click.
  const [answered, setAnswered] = useState(addTrigger)
  // Compares during render instead of in an effect. With 0 answered and a count of 1, the new
  // count is stored and the picker opens; in the next render both are 1 and the branch is skipped.
  // Without storing the count, the condition would stay true and the render would repeat
  // endlessly.
  if (addTrigger !== answered) {
    setAnswered(addTrigger)
    // A return to 0 is stored but opens nothing, as 0 stands for no request.
    if (addTrigger) picker.show()
  }

  // Both are defined at module level, so the choice is stable between renders and the rows are
  // remounted only when the layout changes.
  const List = isPhone ? PhoneHabits : DeskHabits
  return (
    <>
      {isLoading && <Skeleton className="h-9" />}
      {isFailed && <LoadFailed inline what="The habits" onRetry={reload} />}
      {!isLoading && !isFailed && (
        <List habits={habits} isPending={isPending} onRemove={removeHabit.mutate} onAdd={() => picker.show()} />
      )}
      <HabitsEditor
        {...picker.props}
        clientId={clientId}
        orgId={orgId}
        existingHabitKeys={habits.map(({ key }) => key)}
        onAddHabits={addHabits.mutateAsync}
      />
    </>
  )
}

interface HabitListProps {
  habits: Habit[]
  isPending: boolean
  onRemove: (key: string) => void
  onAdd: () => void
}

/**
 * Leaves onAdd unused, since on this layout adding starts outside the list. While a change is
 * pending, the remove buttons of all rows are disabled, not just the one that was clicked.
 */
function DeskHabits({ habits, isPending, onRemove }: HabitListProps) {
  if (habits.length === 0) return <p className="py-1.5 text-muted-foreground text-sm">No habits assigned.</p>
  return (
    <ul>
      {habits.map((habit) => (
        <li key={habit.key} className="group flex min-h-8 items-center gap-2 text-dense">
          <span className="w-5 shrink-0 text-center">{habit.emoji || '✅'}</span>
          <span className="wrap-anywhere min-w-0">{habit.name}</span>
          <span className="shrink-0 text-muted-foreground text-xs">{habitGoalText(habit)}</span>
          <span className={rowActionClasses}>
            <Button
              variant="ghost"
              size="icon-sm"
              aria-label={`Remove ${habit.name}`}
              title={`Remove ${habit.name}`}
              disabled={isPending}
              onClick={() => onRemove(habit.key)}
            >
              <X className="size-3.5" />
            </Button>
          </span>
        </li>
      ))}
    </ul>
  )
}

function PhoneHabits({ habits, onRemove, onAdd }: HabitListProps) {
  const actions = useDialog<Habit>()
  // Undefined until a row is tapped, while the sheet is mounted from the start; hence the checks
  // before its title, subtitle and removal.
  const chosen = actions.subject
  return (
    <MobileList>
      {habits.length === 0 && <MobileListEmpty>No habits assigned.</MobileListEmpty>}
      {habits.map((habit) => (
        <MobileListRow
          key={habit.key}
          icon={<MobileListIcon>{habit.emoji || '✅'}</MobileListIcon>}
          label={habit.name}
          value={habitGoalText(habit)}
          onClick={() => actions.show(habit)}
        />
      ))}
      <MobileListAddRow label="Add habit" onClick={onAdd} />
      <BottomSheet
        {...actions.props}
        title={chosen && [chosen.emoji, chosen.name].filter(Boolean).join(' ')}
        subtitle={chosen && (habitGoalText(chosen) || 'Daily habit')}
      >
        <SheetRow
          destructive
          icon={<Trash2 />}
          label="Remove habit"
          sublabel="Leaves this client's daily log; it stays in your library"
          onClick={() => {
            // The sheet closes without waiting for the removal. The chosen habit was read during
            // render, so closing does not take it away from the next line.
            actions.close()
            if (chosen) onRemove(chosen.key)
          }}
        />
      </BottomSheet>
    </MobileList>
  )
}
