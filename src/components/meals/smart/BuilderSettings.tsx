/*
 * Builds the form in which the coach describes the plan: its target, days, meal numbers, diet and
 * where meals come from. All state lives in `builder`; the sections receive the settings with
 * either `update` or the shorter `set`. The target comes first, because the table of day and meal
 * numbers needs a `goal` and its `days` and shows a hint until both exist. A plan without a client
 * is a template, so a title field is added on top.
 */
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import type { SmartBuilder } from '@/hooks/meals/useSmartBuilder'
import { formatInt } from '@/lib/base/formats'
import { MACROS, type MealSource, type SmartBuilderSettings } from '@/lib/meals/smart/settings'
import { BuilderDays } from './BuilderDays'
import { BuilderSection } from './builderParts'
import { DayNumbers } from './DayNumbers'
import { DietChoices, EaseChoices, FoodChoices } from './MealChoices'

/**
 * Typed as a full record, so a new `MealSource` fails the type check until it has a note here.
 */
const SOURCE_NOTES: Record<MealSource, string> = {
  recipes: 'From the recipe library.',
  simple: 'Built from foods: a protein, a carb, vegetables and a fat, in the exact amounts.',
  both: 'Recipes first. Simple meals fill what the library is short of.',
}
/**
 * A plain list, unlike the notes above: a source left out here raises no type error and just can't
 * be chosen. The order is that of the buttons.
 */
const SOURCES: { value: MealSource; label: string }[] = [
  { value: 'recipes', label: 'Recipes' },
  { value: 'simple', label: 'Simple meals' },
  { value: 'both', label: 'Both' },
]

/** The first step: what the plan should be like. */
export function BuilderSettings({ builder }: { builder: SmartBuilder }) {
  // `goal` holds the numbers the plan works with, which is not the same as `client.goal`.
  // `BuilderTarget` looks at both.
  const { settings, update, client, goal, days } = builder
  // Merges a few fields into the settings passed to it by `update`. The sections that get `set`
  // replace whole fields, while those that get `update` can derive new values from the old.
  const set = (changes: Partial<SmartBuilderSettings>) => update((before) => ({ ...before, ...changes }))
  return (
    <>
      {!client && (
        <Field label="Title">
          {(field) => (
            <Input
              {...field}
              aria-label="Plan title"
              placeholder="The template's name (at least 3 characters)"
              maxLength={300}
              value={builder.title}
              onChange={(event) => builder.setTitle(event.target.value)}
            />
          )}
        </Field>
      )}
      <BuilderTarget builder={builder} />
      <BuilderDays settings={settings} update={update} />
      <BuilderSection
        title="Day and meal numbers"
        note="The day and its meals, in one table. Double-click a meal's name to rename it. The client's goal stays as it is."
      >
        {goal && days ? (
          <DayNumbers settings={settings} update={update} goal={goal} days={days} client={client} />
        ) : (
          <p className="text-dense text-muted-foreground">
            Type the plan's protein, carbs and fat above to see the table.
          </p>
        )}
      </BuilderSection>
      <EaseChoices settings={settings} set={set} catalog={builder.catalog} />
      <DietChoices settings={settings} set={set} />
      <BuilderSection title="Meals from">
        <SegmentedChoice
          aria-label="Meals from"
          value={settings.from}
          options={SOURCES}
          onChange={(from) => set({ from })}
        />
        <p className="text-muted-foreground text-xs">{SOURCE_NOTES[settings.from]}</p>
      </BuilderSection>
      <FoodChoices settings={settings} set={set} unknownFoods={builder.unknownFoods} />
    </>
  )
}

/**
 * Keyed by the letters in `MACROS`. The form shows just the letter, so these names serve as the
 * tooltip and the accessible label.
 */
export const MACRO_NAMES = { p: 'Protein', c: 'Carbs', f: 'Fat' }

/**
 * Has two faces: the client's goal as plain text, or fields for the plan's own protein, carbs and
 * fat.
 */
function BuilderTarget({ builder: { client, goal, typed, setTyped, settings } }: { builder: SmartBuilder }) {
  // With training and rest days no single day has to hit the number, so it is called an average of
  // the week.
  const lead = settings.dmode === 'tr' ? 'Week average' : 'Daily target'
  // Both are needed. A client can have a goal from which no usable `goal` follows, and then the
  // fields below are shown with a line that says so.
  if (client?.goal && goal) {
    return (
      <BuilderSection title={`${lead} · from the nutrition goal`}>
        <p className="flex flex-wrap items-baseline gap-x-4 gap-y-1 tabular-nums">
          <span className="font-semibold text-title">
            {formatInt(goal.kcal)} <span className="font-normal text-dense text-muted-foreground">kcal</span>
          </span>
          {MACROS.map((macro) => (
            <span key={macro} title={MACRO_NAMES[macro]}>
              <span className="text-muted-foreground">{macro.toUpperCase()}</span> {Math.round(goal[macro])} g
            </span>
          ))}
        </p>
      </BuilderSection>
    )
  }
  // Each field writes its own letter in `typed` and keeps the other two. The kcal figure appears
  // as soon as `goal` exists; it is read from there and not added up here.
  return (
    <BuilderSection title={`${lead} · this plan's numbers`}>
      <div className="flex flex-wrap items-end gap-3">
        {MACROS.map((macro) => (
          <Field key={macro} label={macro.toUpperCase()} className="w-24">
            {(field) => (
              <NumberField
                {...field}
                aria-label={MACRO_NAMES[macro]}
                min={0}
                max={2000}
                unit="g"
                value={typed[macro]}
                onChange={(grams) => setTyped((before) => ({ ...before, [macro]: grams }))}
              />
            )}
          </Field>
        ))}
        {goal && <span className="py-2 font-semibold text-sm tabular-nums">{formatInt(goal.kcal)} kcal</span>}
      </div>
      <p className="text-muted-foreground text-xs">
        {client ? 'No goal with protein, carbs and fat' : 'No nutrition goal'}: type this plan's numbers.
      </p>
    </BuilderSection>
  )
}
