/*
 * Sets how many days, meals and options a plan has, and in what way its days differ. Every control
 * turns a choice into a function from the old settings to the new and hands it to `update`;
 * nothing is stored here. The settings keep a common meal count next to the counts of training,
 * rest and custom days, so the setters here write these together where they must agree. Switching
 * the mode goes through `setMode`, which prepares the fields the new mode reads.
 */
import { Field } from '@/components/ui/Field'
import { NumberStepper } from '@/components/ui/NumberStepper'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { typedCarbsOnTrainingOrRest } from '@/lib/meals/smart/dayTargets'
import { customDays, type SmartBuilderSettings } from '@/lib/meals/smart/settings'
import { BuilderSection } from './builderParts'

/**
 * Shared by the parts of the builder that edit the settings. `update` takes a function, so a
 * change builds on the settings it is handed and not on those of the last render.
 */
export interface SettingsProps {
  settings: SmartBuilderSettings
  update: (change: (before: SmartBuilderSettings) => SmartBuilderSettings) => void
}

const MODES = [
  { value: 'same', label: 'Same every day' },
  { value: 'tr', label: 'Training & rest' },
  { value: 'custom', label: 'Custom' },
] as const

/** Whether some days have another number of meals than the others. */
function hasMixedMeals({ dmode, meals, mealsT, mealsR, custom }: SmartBuilderSettings) {
  // With `meals` at 4, `mealsT` at 5 and `mealsR` at 4 the answer is true, and "Meals a day" then
  // shows no choice as selected.
  if (dmode === 'tr') return mealsT !== meals || mealsR !== meals
  // Each day is compared with the common number, so custom days that all have 5 meals still count
  // as mixed while `meals` is 4. In the "same" mode the answer is false.
  return dmode === 'custom' && custom.some((day) => day.meals !== meals)
}

/** Days of the coach's own are at least two, and each has its entry. */
const withCustomDays = (settings: SmartBuilderSettings): SmartBuilderSettings => {
  // The count is raised before `customDays` reads it, so that the entries are made for the raised
  // number: 1 day becomes 2, while 5 stays 5.
  const longer = { ...settings, days: Math.max(2, settings.days) }
  return { ...longer, custom: customDays(longer) }
}

/** How many days, meals and options, and how the days differ. */
export function BuilderDays({ settings, update }: SettingsProps) {
  const { dmode, days, meals, options, perWeek } = settings
  // For fields that nothing else depends on. Days, meals and the mode have setters of their own,
  // because other fields must follow them.
  const set = (changes: Partial<SmartBuilderSettings>) => update((before) => ({ ...before, ...changes }))

  // In custom mode the list of days has to follow the new count, and a choice of 1 comes out as 2.
  // In the other modes the entries in `custom` stay as they are.
  const setDays = (count: number) =>
    update((before) => {
      const changed = { ...before, days: count }
      return before.dmode === 'custom' ? withCustomDays(changed) : changed
    })

  // Overwrites the number for training days, rest days and every custom day, so that after a
  // choice here `hasMixedMeals` is false in any mode.
  const setMeals = (count: number) =>
    update((before) => ({
      ...before,
      meals: count,
      mealsT: count,
      mealsR: count,
      custom: before.custom.map((day) => ({ ...day, meals: count })),
    }))

  // Leaves `days` alone on the way into training and rest, where the control merely displays 2. A
  // plan of 5 days therefore has its 5 again on the way back.
  const setMode = (mode: SmartBuilderSettings['dmode']) =>
    update((before) => {
      const changed = { ...before, dmode: mode }
      // Both kinds of day start from the common number, so counts set for them earlier are
      // replaced.
      if (mode === 'tr') return { ...changed, mealsT: before.meals, mealsR: before.meals }
      // The mode must already be in `changed` here, since `withCustomDays` spreads what it gets
      // and adds to it.
      return mode === 'custom' ? withCustomDays(changed) : changed
    })

  return (
    <BuilderSection title="Days and meals">
      <div className="grid gap-x-4 gap-y-3 sm:grid-cols-[7fr_5fr_3fr]">
        <NumberChoice
          label="Days"
          from={1}
          to={7}
          value={dmode === 'tr' ? 2 : days}
          disabled={dmode === 'tr'}
          onChange={setDays}
        />
        <NumberChoice
          label="Meals a day"
          from={2}
          to={6}
          value={hasMixedMeals(settings) ? null : meals}
          onChange={setMeals}
        />
        <NumberChoice
          label="Options per meal"
          from={1}
          to={3}
          value={options}
          onChange={(count) => set({ options: count })}
        />
      </div>
      <Field label="Days are">
        {({ id }) => <SegmentedChoice id={id} aria-label="Days are" value={dmode} options={MODES} onChange={setMode} />}
      </Field>
      {dmode === 'tr' && (
        <div className="grid gap-x-6 gap-y-3 rounded-card border border-border bg-muted/40 p-3 sm:grid-cols-2">
          <NumberChoice
            label="Training days a week"
            from={1}
            to={6}
            value={perWeek}
            onChange={(count) => set({ perWeek: count })}
          />
          <TrainingDayDifference settings={settings} onChange={(diff) => set({ diff })} />
        </div>
      )}
    </BuilderSection>
  )
}

interface NumberChoiceProps {
  /**
   * Serves as the visible label and as the accessible name of the group.
   */
  label: string
  from: number
  to: number
  /** Null where none holds. */
  value: number | null
  onChange: (value: number) => void
  disabled?: boolean
}

/**
 * Offers each whole number from `from` to `to`, both included. A null value becomes an empty
 * string, which matches no option, so nothing is selected.
 */
function NumberChoice({ label, from, to, value, onChange, disabled }: NumberChoiceProps) {
  // From 2 to 6 the length is 5, and the options run from "2" to "6". They are strings here, so
  // `onChange` turns the chosen one back into a number.
  const options = Array.from({ length: to - from + 1 }, (_, at) => ({ value: `${from + at}`, label: `${from + at}` }))
  return (
    <Field label={label}>
      {({ id }) => (
        <SegmentedChoice
          id={id}
          aria-label={label}
          disabled={disabled}
          value={value === null ? '' : `${value}`}
          options={options}
          onChange={(chosen) => onChange(Number(chosen))}
          className="flex-nowrap *:min-w-0 *:px-0"
        />
      )}
    </Field>
  )
}

interface TrainingDayDifferenceProps {
  settings: SmartBuilderSettings
  onChange: (diff: number) => void
}

/**
 * The stepper is there only while the difference is a setting. Once the user's own numbers fix it,
 * a note says where they are.
 */
function TrainingDayDifference({ settings, onChange }: TrainingDayDifferenceProps) {
  const { diff, mmode } = settings
  // Typed meals win over typed day numbers. If neither applies the result is false, and the
  // stepper shows with its hint: at 4 kcal per gram of carbs, a `diff` of 200 reads as 50 g.
  const typedIn = mmode === 'meals' ? 'your meal numbers' : typedCarbsOnTrainingOrRest(settings) && 'your numbers'
  return (
    <div className="flex flex-col gap-1.5">
      <span className="font-medium text-dense">More on training days</span>
      {typedIn ? (
        <p className="py-2 text-dense text-muted-foreground">from {typedIn} in the table below</p>
      ) : (
        <>
          <NumberStepper
            label="More on training days"
            value={diff}
            min={50}
            max={800}
            step={50}
            unit="kcal"
            onChange={onChange}
            className="self-start"
          />
          <p className="text-muted-foreground text-xs">
            {Math.round(diff / 4)} g more carbs than a rest day · protein and fat stay the same
          </p>
        </>
      )}
    </div>
  )
}
