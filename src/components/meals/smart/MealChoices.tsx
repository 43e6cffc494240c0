/*
 * Renders the controls for how easy meals are to make, for diet and allergies, and for foods,
 * recipe source and fiber. The settings arrive as props and are not copied: a change goes out
 * through `set` as a partial object, and chips, summaries and counts are drawn from the settings
 * of the next render. What is kept here concerns the display: which fold is open, and the raw text
 * of a comma list, whose parsed terms go to the parent at each keystroke.
 */
import { useState } from 'react'
import { Field } from '@/components/ui/Field'
import { FoldSection } from '@/components/ui/FoldSection'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { ALLERGEN_OPTIONS, DIET_OPTIONS, EASE_OPTIONS } from '@/data/meals/smartBuilder'
import { cn } from '@/lib/base/classes'
import { toggled } from '@/lib/base/lists'
import type { MealCandidate } from '@/lib/meals/smart/candidates'
import { fittingCounts, showsFitsLine } from '@/lib/meals/smart/rules'
import type { SmartBuilderSettings } from '@/lib/meals/smart/settings'
import { BuilderSection, ToggleChip } from './builderParts'

interface ChoicesProps {
  settings: SmartBuilderSettings
  /**
   * A call names just the fields that change, so the receiver has to merge them into the other
   * settings; replacing the whole object would lose the rest.
   */
  set: (changes: Partial<SmartBuilderSettings>) => void
}

interface ToggleChipsProps<Key extends string> {
  options: readonly { key: Key; label: string }[]
  /**
   * Plain strings rather than `Key`, so a stored list can be passed as it is. A chosen string
   * without a matching option shows no chip.
   */
  chosen: readonly string[]
  onToggle: (key: Key) => void
}

const ToggleChips = <Key extends string>({ options, chosen, onToggle }: ToggleChipsProps<Key>) => (
  <div className="flex flex-wrap gap-1.5">
    {options.map(({ key, label }) => (
      <ToggleChip key={key} pressed={chosen.includes(key)} onClick={() => onToggle(key)}>
        {label}
      </ToggleChip>
    ))}
  </div>
)

/** Which of several folded parts is open; at most one. */
function useOneOpen<Part extends string>() {
  // One shared value instead of a flag per fold is what keeps two folds from being open together.
  // Null, the first state, means all are folded.
  const [opened, setOpened] = useState<Part | null>(null)
  // The result is spread into a fold as its `open` and `onToggle`. With 'diets' open, toggling
  // 'allergens' replaces the value, which closes 'diets' in the same update.
  return (part: Part) => ({
    open: opened === part,
    // The updater form compares with the latest value, not with the one that was current when the
    // handler was made.
    onToggle: () => setOpened((before) => (before === part ? null : part)),
  })
}

/** Fewer recipes than this, and meals begin to repeat. */
const FEW = 15

export function EaseChoices({ settings, set, catalog }: ChoicesProps & { catalog: MealCandidate[] }) {
  const { ease, from } = settings
  // The catalog is counted again on each render, so the numbers follow the settings. When the line
  // is not to be shown nothing is counted, and null leaves out the whole status block.
  const counts = showsFitsLine(settings) ? fittingCounts(catalog, settings) : null
  // With 12 breakfasts, 40 main meals and 20 snacks, Breakfast alone gets the warning style, since
  // 12 < 15, and that one short count is enough for the sentence below the numbers. A count of
  // exactly 15 is not short.
  const shown = counts && [
    { label: 'Breakfast', count: counts.breakfast },
    { label: 'Lunch & dinner', count: counts.main },
    { label: 'Snacks', count: counts.snack },
  ]
  return (
    <BuilderSection title="Make it easy for the client">
      <ToggleChips options={EASE_OPTIONS} chosen={ease} onToggle={(key) => set({ ease: toggled(ease, key) })} />
      {shown && (
        <div role="status" className="text-muted-foreground text-xs">
          <p className="flex flex-wrap gap-x-3">
            <span>Recipes that fit</span>
            {shown.map(({ label, count }) => (
              <span key={label} className={cn(count < FEW && 'font-medium text-warning')}>
                {label} {count}
              </span>
            ))}
          </p>
          {ease.includes('go') && <p>On the go: not tagged in the library yet</p>}
          {from !== 'simple' && shown.some(({ count }) => count < FEW) && (
            <p>
              {from === 'recipes'
                ? 'Few recipes fit: meals may repeat'
                : 'Simple meals fill what the library is short of'}
            </p>
          )}
        </div>
      )}
    </BuilderSection>
  )
}

/**
 * Labels follow the order of `chosen`, not that of the options, and a key without an option is
 * shown as itself. An empty list gives an empty string, which is falsy, so callers can add 'Any'
 * or 'None' with `||`.
 */
const labelsOf = (options: readonly { key: string; label: string }[], chosen: readonly string[]) =>
  chosen.map((key) => options.find((option) => option.key === key)?.label ?? key).join(', ')

export function DietChoices({ settings: { diets, allergens }, set }: ChoicesProps) {
  const fold = useOneOpen<'diets' | 'allergens'>()
  return (
    <BuilderSection title="Diet and allergies">
      <div className="overflow-hidden rounded-card border border-border">
        <FoldSection {...fold('diets')} label="Diet" summary={labelsOf(DIET_OPTIONS, diets) || 'Any'}>
          <ToggleChips options={DIET_OPTIONS} chosen={diets} onToggle={(key) => set({ diets: toggled(diets, key) })} />
        </FoldSection>
        <FoldSection {...fold('allergens')} label="Allergies" summary={labelsOf(ALLERGEN_OPTIONS, allergens) || 'None'}>
          <ToggleChips
            options={ALLERGEN_OPTIONS}
            chosen={allergens}
            onToggle={(key) => set({ allergens: toggled(allergens, key) })}
          />
        </FoldSection>
      </div>
    </BuilderSection>
  )
}

const RECIPE_SOURCES = [
  { value: 'all', label: 'All recipes' },
  { value: 'coach-only', label: 'My recipes only' },
] as const

export function FoodChoices({ settings, set, unknownFoods }: ChoicesProps & { unknownFoods: string[] }) {
  // A `fiberMin` of null stands for no minimum. The number field below turns 0 or another falsy
  // entry into null, so a stored minimum set from here is above zero.
  const { excludeFoods, includeFoods, recipeSource, fiberMin } = settings
  const fold = useOneOpen<'foods' | 'source' | 'fiber'>()
  // An empty list yields false and is filtered out, so no stray separator appears. Avoiding beef
  // and liver and preferring oats reads "Never beef, liver · More oats"; with both lists empty the
  // summary is empty.
  const foods = [
    excludeFoods.length > 0 && `Never ${excludeFoods.join(', ')}`,
    includeFoods.length > 0 && `More ${includeFoods.join(', ')}`,
  ].filter(Boolean)
  return (
    <div className="overflow-hidden rounded-card border border-border">
      <FoldSection {...fold('foods')} label="Foods to avoid or prefer" summary={foods.join(' · ')}>
        <div className="grid gap-3 sm:grid-cols-2">
          <CommaListInput
            label="Never use"
            placeholder="e.g. beef, liver, sardines"
            values={excludeFoods}
            warning={
              unknownFoods.length > 0 &&
              `No food is known as “${unknownFoods.join('”, “')}”. Name the foods themselves.`
            }
            onChange={(terms) => set({ excludeFoods: terms })}
          />
          <CommaListInput
            label="Use more often"
            placeholder="e.g. chicken, sweet potato, oats"
            values={includeFoods}
            onChange={(terms) => set({ includeFoods: terms })}
          />
        </div>
      </FoldSection>
      <FoldSection
        {...fold('source')}
        label="Recipe source"
        summary={RECIPE_SOURCES.find(({ value }) => value === recipeSource)?.label}
      >
        <SegmentedChoice
          aria-label="Recipe source"
          value={recipeSource}
          options={RECIPE_SOURCES}
          onChange={(value) => set({ recipeSource: value })}
        />
      </FoldSection>
      <FoldSection {...fold('fiber')} label="Fiber" summary={fiberMin ? `At least ${fiberMin} g a day` : ''}>
        <div className="flex items-center gap-2 text-dense">
          At least
          <NumberField
            aria-label="Fiber a day"
            placeholder="—"
            min={0}
            max={200}
            value={fiberMin}
            onChange={(grams) => set({ fiberMin: grams || null })}
            className="w-20"
          />
          g fiber a day
        </div>
      </FoldSection>
    </div>
  )
}

interface CommaListInputProps {
  label: string
  placeholder: string
  values: string[]
  onChange: (values: string[]) => void
  /** Shown once the typing is done. */
  warning?: string | false
}

/** Keeps the text as it is typed: put together from the list, a comma at its end could not be taken back. */
function CommaListInput({ label, placeholder, values, onChange, warning }: CommaListInputProps) {
  // The list is read once, when the input mounts. Later changes of `values` from outside do not
  // reach the text, so whoever replaces the list needs to remount the input, for example with
  // another key.
  const [text, setText] = useState(() => values.join(', '))
  // Holds the warning back while the input has focus, because a half-typed food would otherwise be
  // reported as unknown.
  const [isTyping, setIsTyping] = useState(false)

  function handleChange(typed: string) {
    setText(typed)
    const parts = typed.split(',').map((part) => part.trim())
    // Typing "beef, , liver," sends beef and liver: parts are trimmed and empty ones dropped,
    // while the text keeps its commas. Duplicates are passed on as typed.
    onChange(parts.filter(Boolean))
  }

  return (
    <Field label={label} warning={!isTyping && warning}>
      {(field) => (
        <Input
          {...field}
          placeholder={placeholder}
          value={text}
          onFocus={() => setIsTyping(true)}
          onBlur={() => setIsTyping(false)}
          onChange={(event) => handleChange(event.target.value)}
        />
      )}
    </Field>
  )
}
