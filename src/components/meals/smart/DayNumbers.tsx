/*
 * Edits one kind of day at a time: its macros, its number of meals and how the meals share the
 * day. The settings and the computed `days` come in, `mealTable` turns the chosen day into rows,
 * and the table and the split bar both draw those same rows. Every edit goes back through `update`
 * with the key of the day, so the next render computes the rows afresh. The chosen day is the one
 * piece of state kept here. Two modes decide what can be edited, the split of the day or the
 * macros of each meal.
 */
import { Copy, X } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { NumberStepper } from '@/components/ui/NumberStepper'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import type { SmartBuilderClientContext } from '@/hooks/meals/useSmartBuilder'
import {
  type BuilderDayType,
  copyDayToAll,
  isUsualSplit,
  mealTable,
  moveSplitLine,
  splitInForce,
  uniqueDayTypes,
  weekLine,
} from '@/lib/meals/smart/dayTargets'
import { setDayName, setMealCount, setMealLabel, setSplit } from '@/lib/meals/smart/edits'
import type { MacroTarget } from '@/lib/meals/smart/settings'
import type { SettingsProps } from './BuilderDays'
import { DayNumbersTable } from './DayNumbersTable'
import { MealSplitBar } from './MealSplitBar'
import { ToleranceLine } from './ToleranceLine'
import { WeekAverage } from './WeekAverage'

/**
 * These values are stored in `mmode`. The split bar and the button for usual sizes exist just for
 * "split".
 */
const MODES = [
  { value: 'split', label: 'Adjust meal split' },
  { value: 'meals', label: 'Adjust macros in each meal' },
] as const

/**
 * `goal` and `days` must be there: the parent draws this component only when it has both.
 */
interface DayNumbersProps extends SettingsProps {
  goal: MacroTarget
  /**
   * Needs at least one entry, because the first kind serves as the fallback.
   */
  days: BuilderDayType[]
  client?: SmartBuilderClientContext | null
}

/** One kind of day at a time: what it should hold, and how its meals share that. */
export function DayNumbers({ settings, update, goal, days, client }: DayNumbersProps) {
  // Holds a key and not the day itself, since the day objects are computed again as settings
  // change.
  const [chosenKey, setChosenKey] = useState('')
  // Days that are alike share one entry, so a plan with the same day throughout needs no day
  // switch.
  const kinds = uniqueDayTypes(days)
  // A remembered key can vanish when the mode or the number of days changes; the first kind is
  // shown then, with no effect needed to reset the state.
  const day = kinds.find(({ key }) => key === chosenKey) ?? kinds[0]!
  const { dmode, mmode } = settings
  // `slots` and `rows` come from one call, so the meals that the split functions work on are those
  // in the table.
  const { slots, rows } = mealTable(settings, day)
  // Takes the full `days`, not the distinct kinds. When it gives nothing, the week line is left
  // out.
  const average = weekLine(settings, goal, days)
  // Relies on the order, training before rest. The names make sense only in the "tr" mode, and the
  // tolerance line checks that mode and that both days exist.
  const [training, rest] = days

  // `mealName` identifies the meal and `label` is the text to show, so a rename leaves the
  // identity alone. The table and the bar share this function.
  const rename = (mealName: string, label: string) => update((before) => setMealLabel(before, day.key, mealName, label))
  // Reads the split in force from `before`, moves one line in it and stores the result for this
  // day. Starting from the split in force means a first drag works even where none was set. The
  // "Usual sizes" button clears it again by storing null.
  const moveLine = (line: number, position: number) =>
    update((before) => setSplit(before, day.key, moveSplitLine(splitInForce(before, day.key, slots), line, position)))

  // For a custom day the key is one character followed by the index in `settings.custom`, so the
  // name field drops the first character: a key ending in 2 after it reads entry 2. The table's
  // own label depends on the mode: the day's name where days differ, otherwise "Every day" for
  // several days and "Day" for one.
  return (
    <div className="flex flex-col gap-3">
      {kinds.length > 1 && (
        <SegmentedChoice
          aria-label="Day"
          value={day.key}
          options={kinds.map(({ key, name }) => ({ value: key, label: name }))}
          onChange={setChosenKey}
        />
      )}
      {dmode === 'custom' && (
        <div className="flex flex-wrap items-end gap-2">
          <Field label="Name" className="min-w-40 flex-1">
            {(field) => (
              <Input
                {...field}
                aria-label="Day name"
                maxLength={30}
                value={settings.custom[Number(day.key.slice(1))]?.name ?? ''}
                onChange={({ target }) => update((before) => setDayName(before, day.key, target.value))}
              />
            )}
          </Field>
          <Button variant="outline" onClick={() => update((before) => copyDayToAll(before, day.key))}>
            <Copy />
            Copy this day to all
          </Button>
        </div>
      )}
      <div className="flex flex-wrap items-center gap-2">
        <SegmentedChoice
          aria-label="How the meals are set"
          value={mmode}
          options={MODES}
          onChange={(mode) => update((before) => ({ ...before, mmode: mode }))}
        />
        {mmode === 'split' && !isUsualSplit(settings, day.key, slots) && (
          <Button variant="ghost" size="sm" onClick={() => update((before) => setSplit(before, day.key, null))}>
            <X />
            Usual sizes
          </Button>
        )}
      </div>
      <DayNumbersTable
        settings={settings}
        update={update}
        day={day}
        rows={rows}
        label={dmode !== 'same' ? day.name : days.length > 1 ? 'Every day' : 'Day'}
        onRename={rename}
      />
      {mmode === 'split' && <MealSplitBar rows={rows} onMove={moveLine} onRename={rename} />}
      {dmode !== 'same' && (
        <div className="flex items-center gap-3">
          <span className="font-medium text-dense">Meals</span>
          <NumberStepper
            label={`Meals on ${day.name}`}
            value={day.n}
            min={2}
            max={6}
            onChange={(count) => update((before) => setMealCount(before, day.key, count))}
          />
        </div>
      )}
      <p className="text-muted-foreground text-xs">
        {mmode === 'meals'
          ? "Type each meal's protein, carbs and fat. The day is the sum of the meals."
          : "Grey numbers are automatic: type over one of the day's numbers to set your own (× gives it back). Drag a line in the bar to make a meal bigger or smaller: each meal gets its share of the day."}
      </p>
      {average && <WeekAverage {...average} goal={goal} />}
      {dmode === 'tr' && client?.goal && client.setTolerance && training && rest && (
        <ToleranceLine client={client} goal={goal} training={training} rest={rest} />
      )}
    </div>
  )
}
