/*
 * Lets the coach pick a BMR formula and set the activity factor, PAL, in two stages: a level
 * first, then a slider within that level's limits. The choices are kept in the calculator, and
 * this step holds nothing itself but whether the PAL help is open. Formulas works out a result for
 * each formula from the same figures, so they can be compared before one is chosen. Notes on age
 * and on the PAL band are derived again on each render.
 */
import { Info, TriangleAlert } from 'lucide-react'
import { useId, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { Slider } from '@/components/ui/Slider'
import { StepSection } from '@/components/ui/StepSection'
import type { BmrCalculatorState } from '@/hooks/client-nutrition/useBmrCalculator'
import { cn } from '@/lib/base/classes'
import { formatInt, formatNumber } from '@/lib/base/formats'
import {
  BMR_FORMULAS,
  type BmrFormula,
  computeFormulaBmr,
  isPlausibleBodyFat,
  tenHaafAgeWarning,
} from '@/lib/client-nutrition/bmr'
import { ACTIVITY_LEVELS, activityLevelByKey, PAL_EXPLAINER, palBandFor } from '@/lib/client-nutrition/energy'

/**
 * Built once when the module loads, as the levels don't depend on the client. The label is an
 * element rather than plain text so that it can carry the description as a tooltip.
 */
const LEVELS = ACTIVITY_LEVELS.map(({ key, label, description }) => ({
  value: key,
  label: (
    <span data-testid={`bmr-level-${key}`} title={description}>
      {label}
    </span>
  ),
}))

/**
 * Shared by the current value, both ends of the slider and the text read out for it, so they are
 * all written alike.
 */
const palText = (pal: number) => `×${formatNumber(pal, 2)}`

export const ADULTS_ONLY = 'These formulas are for adults (18+).'

/** How much the body needs at rest, by each formula, and how much the client moves. */
export function EnergyStep({ calculator }: { calculator: BmrCalculatorState }) {
  const { formula, figures, isMinor, pal, level } = calculator
  // The slider's limits come from the chosen level, so reaching a PAL outside them takes another
  // level first. The slider counts in whole hundredths, 1.55 being 155, and the result is divided
  // by 100 on the way back. Rounding is needed because a product such as 1.1 * 100 is not exactly
  // 110 in floating point.
  const { min, max } = activityLevelByKey(level)
  // Looked up from the PAL itself, not from the level, so the text can change while the slider
  // moves within one level.
  const band = palBandFor(pal)
  // Minors are left out because they already get the adults-only line, so the two notes don't
  // appear together.
  const ageWarning = formula.key === 'ten_haaf' && !isMinor && tenHaafAgeWarning(figures.age)
  const [showsHelp, setShowsHelp] = useState(false)

  return (
    <StepSection
      n={2}
      title="Formula and activity"
      right={<span className="text-muted-foreground text-xs">BMR, kcal</span>}
    >
      <Formulas calculator={calculator} />
      <p data-testid="bmr-formula-desc" className="mt-1.5 text-muted-foreground text-xs">
        {formula.description}
      </p>
      {isMinor && (
        <p data-testid="bmr-adults-line" className="mt-1.5 text-dense text-warning">
          {ADULTS_ONLY}
        </p>
      )}
      {ageWarning && (
        <p data-testid="bmr-tenhaaf-note" className="mt-1.5 flex gap-1.5 text-warning text-xs">
          <TriangleAlert className="mt-0.5 size-3.5 shrink-0" />
          {ageWarning}
        </p>
      )}

      <div className="mt-4 flex items-center gap-1 text-dense">
        <h4 className="font-medium">Activity</h4>
        <Button
          variant="ghost"
          size="icon-sm"
          aria-label="What is PAL?"
          aria-expanded={showsHelp}
          data-testid="bmr-pal-info-button"
          onClick={() => setShowsHelp(!showsHelp)}
        >
          <Info />
        </Button>
        <span className="ml-auto text-muted-foreground">
          PAL{' '}
          <span data-testid="bmr-pal" className="font-semibold text-foreground tabular-nums">
            {palText(pal)}
          </span>
        </span>
      </div>
      {showsHelp && (
        <p data-testid="bmr-pal-info" className="mb-2 rounded-control bg-muted px-3 py-2 text-xs">
          {PAL_EXPLAINER}
        </p>
      )}
      <SegmentedChoice
        aria-label="Activity level"
        value={level}
        options={LEVELS}
        onChange={calculator.chooseLevel}
        className="grid grid-cols-4 phone:grid-cols-2"
      />
      <Slider
        aria-label="Fine-tune PAL"
        aria-valuetext={palText(pal)}
        className="mt-2"
        min={Math.round(min * 100)}
        max={Math.round(max * 100)}
        step={1}
        value={Math.round(pal * 100)}
        onChange={(hundredths) => calculator.change({ pal: hundredths / 100 })}
      />
      <div className="flex justify-between text-muted-foreground text-xs tabular-nums">
        <span data-testid="bmr-pal-min">{palText(min)}</span>
        <span data-testid="bmr-pal-max">{palText(max)}</span>
      </div>
      <p
        data-testid="bmr-pal-band"
        className={cn(
          'mt-1.5 rounded-control bg-muted px-3 py-2 text-xs',
          band.warning && 'bg-warning/11 text-warning',
        )}
      >
        {band.text}
      </p>
    </StepSection>
  )
}

function Formulas({ calculator }: { calculator: BmrCalculatorState }) {
  // The chosen formula is renamed because formula is also the name of the loop variable and of the
  // parameter below.
  const { figures, isMinor, formula: chosen, change } = calculator
  // Radio inputs exclude each other by name, so a generated one keeps this group apart from others
  // on the page.
  const name = useId()

  // Ends in one of three ways: the rounded BMR, a prompt for body fat, or a dash when the formula
  // can't be computed for another reason.
  function resultOf(formula: BmrFormula) {
    const bmr = computeFormulaBmr(formula, figures)
    if (bmr !== null) return <span className="font-medium tabular-nums">{formatInt(bmr)}</span>
    // The prompt appears just where body fat is what stands in the way. With a plausible body fat
    // but no weight, a null result gives the dash, and so does a minor, for whom adding body fat
    // wouldn't help.
    const needsBodyFat = formula.needs.includes('bodyFat') && !isMinor && !isPlausibleBodyFat(figures.bodyFat)
    return needsBodyFat ? <span className="text-destructive text-xs">add body fat %</span> : '–'
  }

  return (
    <div role="radiogroup" aria-label="Formula" className="divide-y divide-border rounded-control border border-border">
      {BMR_FORMULAS.map((formula) => (
        <label
          key={formula.key}
          data-testid={`bmr-formula-${formula.key}`}
          className="relative flex min-h-9 cursor-pointer items-center gap-2.5 px-3 py-1.5 text-dense first:rounded-t-control last:rounded-b-control has-checked:bg-primary/5 has-focus-visible:outline-2 has-focus-visible:outline-ring touch:min-h-11"
        >
          <input
            type="radio"
            name={name}
            className="size-4 shrink-0 accent-primary"
            checked={formula.key === chosen.key}
            onChange={() => change({ formulaKey: formula.key })}
          />
          <span className="flex min-w-0 flex-1 flex-wrap items-baseline gap-x-2">
            <span className="font-medium">{formula.name}</span>
            <span className="text-muted-foreground text-xs">{formula.who}</span>
          </span>
          {resultOf(formula)}
        </label>
      ))}
    </div>
  )
}
