/*
 * Lets the user set when a cardio workout is done, either on one fixed weekday or a number of
 * times a week. It holds no state of its own: it draws the entry's scheduling and hands each
 * change to onChange as a complete new value. The Done button therefore only closes the sheet.
 */
import { Check } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { NumberStepper } from '@/components/ui/NumberStepper'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetFieldRow } from '@/components/ui/phone/SheetCard'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import type { CardioEntry } from '@/hooks/client-training/useCardioProgram'
import type { DialogProps } from '@/hooks/useDialog'
import {
  type CardioScheduling,
  DEFAULT_CARDIO_SCHEDULING,
  FIRST_FIXED_DAY,
  MOST_TIMES_A_WEEK,
  WEEKDAY_NAMES_SUN,
} from '@/lib/client-training/cardioScheduling'

interface CardioScheduleSheetProps extends DialogProps {
  entry: CardioEntry
  onChange: (scheduling: CardioScheduling) => void
}

/**
 * A weekday's position in the list is its number. The select works with strings, so the number
 * becomes text here and is turned back with Number when a day is picked.
 */
const WEEKDAYS = WEEKDAY_NAMES_SUN.map((label, day) => ({ value: String(day), label }))
const CHOSEN = <Check className="size-5 text-primary" aria-label="Chosen" />

/** When a cardio workout is done. Each choice is saved at once. */
export function CardioScheduleSheet({ entry, onChange, ...sheet }: CardioScheduleSheetProps) {
  const { scheduling } = entry
  // The mode also decides which field exists: dayOfWeek is read only for 'day', timesPerWeek only
  // for the other mode.
  const isFixed = scheduling.mode === 'day'
  // Both rows ignore a tap when their mode is already active. Without that check, tapping "Fixed
  // day" again would replace the chosen weekday with the starting one, and "Frequency" would reset
  // the count in the same way.
  return (
    <BottomSheet
      {...sheet}
      data-testid="cardio-schedule-sheet"
      title="When"
      subtitle={entry.name}
      footer={
        <Button className="w-full" onClick={() => sheet.onOpenChange(false)}>
          Done
        </Button>
      }
    >
      <SheetRow
        label="Fixed day"
        sublabel="Like a strength workout, on one weekday"
        selected={isFixed}
        trailing={isFixed && CHOSEN}
        onClick={() => !isFixed && onChange(FIRST_FIXED_DAY)}
      />
      {isFixed && (
        <SheetFieldRow label="Day" className="px-2">
          <NativeSelect
            aria-label="Day of week"
            className="w-40"
            value={String(scheduling.dayOfWeek)}
            options={WEEKDAYS}
            onChange={(day) => onChange({ mode: 'day', dayOfWeek: Number(day) })}
          />
        </SheetFieldRow>
      )}
      <SheetRow
        label="Frequency"
        sublabel="A number of times a week, whenever it fits"
        selected={!isFixed}
        trailing={!isFixed && CHOSEN}
        onClick={() => isFixed && onChange(DEFAULT_CARDIO_SCHEDULING)}
      />
      {!isFixed && (
        <SheetFieldRow label="Times per week" className="px-2">
          <NumberStepper
            label="times per week"
            min={1}
            max={MOST_TIMES_A_WEEK}
            value={scheduling.timesPerWeek}
            onChange={(timesPerWeek) => onChange({ mode: 'frequency', timesPerWeek })}
          />
        </SheetFieldRow>
      )}
    </BottomSheet>
  )
}
