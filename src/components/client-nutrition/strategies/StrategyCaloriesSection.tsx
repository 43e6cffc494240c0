/*
 * Edits the calories of a refeed, break or off-plan strategy and, when opened, its own protein,
 * carbs and fats. The form belongs to the parent: each edit goes up as a partial change, and the
 * sentence under the field is worked out again from the form and the goal. That sentence also
 * holds the links that switch between automatic macros and macros typed by hand.
 */
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { NumberField } from '@/components/ui/NumberField'
import { formatInt } from '@/lib/base/formats'
import { type StrategyFormState, type StrategyGoal, strategyCalorieChange } from '@/lib/client-nutrition/strategyForm'
import { isPositiveNumber } from '@/lib/nutrition/macroStatus'
import type { ChangeStrategyForm } from './StrategyForm'

interface StrategyCaloriesSectionProps {
  form: StrategyFormState
  onChange: ChangeStrategyForm
  goal: StrategyGoal | null
}

export function StrategyCaloriesSection({ form, onChange, goal }: StrategyCaloriesSectionProps) {
  const isOffPlan = form.type === 'off_plan'
  // Serves as placeholder only, so the goal's calories are seen in the empty field without
  // becoming part of the form. Without a positive number there is no placeholder.
  const goalCalories = goal && isPositiveNumber(goal.values.calories) ? formatInt(goal.values.calories!) : undefined
  // A macro field appears only where the goal has that number: protein and fats must be positive,
  // and `shownCarbs` must not be null.
  return (
    <section className="grid gap-3 py-4">
      <Field
        label={
          isOffPlan ? (
            <>
              Calories <span className="font-normal text-muted-foreground">(optional)</span>
            </>
          ) : (
            'Calories for these days'
          )
        }
        className="max-w-56"
      >
        {(field) => (
          <NumberField
            {...field}
            data-testid="strategy-kcal"
            min={0}
            max={100_000}
            step={50}
            unit="kcal"
            placeholder={goalCalories}
            value={form.kcal}
            onChange={(kcal) => onChange({ kcal })}
          />
        )}
      </Field>
      <CalorieLine form={form} onChange={onChange} goal={goal} />
      {/* Without calories of their own, the days keep the goal's macros too. */}
      {Boolean(form.kcal) && form.macOpen && goal && (
        <div className="flex gap-3">
          {isPositiveNumber(goal.values.protein) && (
            <MacroField label="Prot" value={form.macP} onChange={(macP) => onChange({ macP })} />
          )}
          {goal.shownCarbs !== null && (
            <MacroField label="Carbs" value={form.macC} onChange={(macC) => onChange({ macC })} />
          )}
          {isPositiveNumber(goal.values.fats) && (
            <MacroField label="Fats" value={form.macF} onChange={(macF) => onChange({ macF })} />
          )}
        </div>
      )}
    </section>
  )
}

interface MacroFieldProps {
  label: string
  value: number | null
  onChange: (grams: number | null) => void
}

/**
 * The caller's props are spread last, after those from Field, so the value and onChange given to
 * MacroField win.
 */
const MacroField = ({ label, ...number }: MacroFieldProps) => (
  <Field label={label} className="flex-1">
    {(field) => <NumberField {...field} min={0} max={10_000} unit="g" {...number} />}
  </Field>
)

/** What the calories mean beside the goal, and the way to macros of one's own. */
function CalorieLine({ form, onChange, goal }: StrategyCaloriesSectionProps) {
  const line = (content: React.ReactNode) => (
    <p data-testid="strategy-kcal-line" className="text-dense text-muted-foreground">
      {content}
    </p>
  )
  // Zero counts as empty here, just like null, and the same test hides the macro fields above.
  if (!form.kcal) {
    const isOptional = form.type === 'off_plan'
    return line(isOptional ? 'Empty: the goal stays on these days.' : 'Set the calories for these days.')
  }
  // Going back to auto clears the three macros in the same change that closes the fields, so no
  // typed numbers stay behind in the form.
  if (form.macOpen) {
    return line(
      <>
        Protein, carbs and fats for these days.{' '}
        <LineButton onClick={() => onChange({ macOpen: false, macP: null, macC: null, macF: null })}>
          Back to auto
        </LineButton>
      </>,
    )
  }
  // There are three outcomes: nothing to compare gives no line, "same" gives a sentence without a
  // link, and otherwise the result carries the difference and the macros that go with it.
  const change = strategyCalorieChange(form.kcal, goal)
  if (!change) return null
  if (change === 'same') return line('Same as the goal.')
  const { protein, carbs, fats } = change.macros
  // Null macros are left out of the sentence. If the goal shows 200 carbs and the change gives
  // 250, the difference is followed by "→ carbs 200 → 250 g. Protein and fats as the goal." With
  // carbs alone, the last sentence is dropped.
  const hasOthers = protein !== null || fats !== null
  // The Change link fills the fields with the numbers just worked out, so editing starts from the
  // automatic macros and not from empty fields.
  return line(
    <>
      {change.difference}
      {carbs !== null && (
        <>
          {` → carbs ${goal!.shownCarbs} → `}
          <strong className="font-semibold text-foreground">{carbs} g</strong>
        </>
      )}
      {`. ${hasOthers ? 'Protein and fats as the goal. ' : ''}`}
      {(hasOthers || carbs !== null) && (
        <LineButton onClick={() => onChange({ macOpen: true, macP: protein, macC: carbs, macF: fats })}>
          Change
        </LineButton>
      )}
    </>,
  )
}

const LineButton = (props: { onClick: () => void; children: string }) => (
  <Button variant="link" size="sm" className="finger-margin relative h-auto p-0 touch:h-auto touch:px-0" {...props} />
)
