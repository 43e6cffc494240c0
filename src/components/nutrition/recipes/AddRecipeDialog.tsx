/*
 * Asks how a recipe should be added and hands the answer back as one AddRecipeChoice; the adding
 * itself is left to onConfirm. The stored lines are first turned into foods as the coach's
 * carbohydrate setting shows them, and both the serving's figures and the fit are worked out from
 * these. In adapt mode each change of a target refits the recipe during render, and FitPreview
 * shows the outcome next to the fields. The same result decides whether the form can be submitted
 * and supplies the quantities that are confirmed, so what is previewed is what is sent.
 */
import { type ReactNode, useId, useMemo, useState } from 'react'
import { Checkbox } from '@/components/ui/Checkbox'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { NumberField } from '@/components/ui/NumberField'
import { RadioGroup, RadioGroupItem } from '@/components/ui/RadioGroup'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import type { DialogProps } from '@/hooks/useDialog'
import { foodAsShown } from '@/lib/nutrition/builderFoods'
import {
  type FitResult,
  findTargetMisses,
  fitRecipeToMacros,
  formatFitQuantity,
  impliedCalories,
  type MacroTargets,
  servingTotals,
} from '@/lib/nutrition/fitRecipe'
import type { RecipeServingLine } from '@/lib/nutrition/recipeInput'

export interface AddRecipeChoice {
  /**
   * With 'as-is' no quantities are sent, even if targets were typed before switching back.
   */
  mode: 'as-is' | 'adapt'
  /** The adapted ones, in the order of the lines. */
  quantities?: number[]
  /**
   * Only reported on confirming; ticking the box and then closing the dialog passes nothing on.
   */
  dontAskAgain: boolean
}

interface AddRecipeDialogProps extends DialogProps {
  recipeName: string
  /** One serving. */
  lines: RecipeServingLine[]
  /**
   * Gets the choice alone, so the caller has to know which recipe and which destination it was
   * asked about.
   */
  onConfirm: (choice: AddRecipeChoice) => void
  /** Where it goes, after its name. */
  destinationLabel?: string
  /** Where its instructions go. */
  instructionsLabel?: string
  confirmLabel?: string
}

/** Asks whether a recipe joins a plan as one serving or adapted to macros that the coach types. */
export const AddRecipeDialog = resetOnClose(AskHowToAdd)

/**
 * The keys double as the property names written into the targets, and the order is that of the
 * fields on screen.
 */
const TARGET_FIELDS: [keyof MacroTargets, string][] = [
  ['calories', 'Calories'],
  ['protein', 'Protein (g)'],
  ['carbs', 'Carbs (g)'],
  ['fats', 'Fats (g)'],
]

function AskHowToAdd({
  recipeName,
  lines: stored,
  onConfirm,
  destinationLabel = 'as a meal',
  instructionsLabel = "the option's notes",
  confirmLabel = 'Add meal',
  ...dialog
}: AddRecipeDialogProps) {
  // Starts on the choice that needs no input, so the dialog can be confirmed right away.
  const [mode, setMode] = useState<AddRecipeChoice['mode']>('as-is')
  // Null stands for an empty field, which is different from a typed 0. The targets outlive a
  // switch of mode, so going to 'as-is' and back keeps what was typed.
  const [targets, setTargets] = useState<MacroTargets>({ calories: null, protein: null, carbs: null, fats: null })
  const [dontAskAgain, setDontAskAgain] = useState(false)
  // Carbohydrate reads here as it does in the plan that the recipe joins.
  const basis = useCarbDisplayBasis()
  // Only the food of each line is replaced; quantity and order stay, so a fitted quantity still
  // belongs to the stored line at the same index. The conversion comes before the fit because a
  // typed carbohydrate target must be compared with figures on the same basis.
  const lines = useMemo(() => stored.map((line) => ({ ...line, food: foodAsShown(line.food, basis) })), [stored, basis])
  // Null has two meanings: the mode is 'as-is', where submitting is allowed anyway, or there is
  // nothing to fit to, where the form asks for a value and submitting stays blocked.
  const result = mode === 'adapt' ? fitRecipeToMacros(lines, targets) : null
  // Leads to a warning only when it is not null, and never blocks submitting.
  const implied = impliedCalories(targets)
  const serving = servingTotals(lines)

  return (
    <FormDialog
      {...dialog}
      title={`Add “${recipeName}” ${destinationLabel}`}
      description={`Recipe · 1 serving · ${Math.round(serving.calories)} kcal · ${macrosText(serving)}`}
      isDirty={false}
      autoFocus={false}
      canSubmit={mode === 'as-is' || result !== null}
      submitLabel={confirmLabel}
      right="can_edit_nutrition"
      onSubmit={() => onConfirm({ mode, quantities: result?.quantities, dontAskAgain })}
      footerAction={
        // biome-ignore lint/a11y/noLabelWithoutControl: the check box inside
        <label className="flex min-h-9 items-center gap-2 text-dense">
          <Checkbox checked={dontAskAgain} onCheckedChange={(checked) => setDontAskAgain(checked === true)} />
          Don't ask again for now
        </label>
      }
    >
      <RadioGroup value={mode} onValueChange={(next) => setMode(next as AddRecipeChoice['mode'])}>
        <ModeOption value="as-is" title="Add as-is" note="1 serving">
          The recipe is added unchanged. Instructions go to {instructionsLabel}.
        </ModeOption>
        <ModeOption value="adapt" title="Adapt to macros I set">
          Type only what you care about. Calories alone is fine.
        </ModeOption>
      </RadioGroup>
      {mode === 'adapt' && (
        <>
          <div className="grid grid-cols-4 gap-2 phone:grid-cols-2">
            {TARGET_FIELDS.map(([macro, label]) => (
              <Field key={macro} label={label}>
                {(field) => (
                  <NumberField
                    {...field}
                    min={0}
                    max={100_000}
                    decimals={macro !== 'calories'}
                    placeholder="—"
                    value={targets[macro]}
                    onChange={(value) => setTargets({ ...targets, [macro]: value })}
                  />
                )}
              </Field>
            ))}
          </div>
          {implied !== null && <p className="text-warning text-xs">Your macros come to about {implied} kcal.</p>}
          {result ? (
            <FitPreview lines={lines} targets={targets} result={result} />
          ) : (
            <p className="text-muted-foreground text-sm">Type at least one value. Calories alone is enough.</p>
          )}
        </>
      )}
    </FormDialog>
  )
}

/**
 * Takes just the three macros, so that the serving in the description and the fitted totals in the
 * preview are worded alike. Each is rounded to whole grams: 30.4, 41.5 and 9.6 read "30P / 42C /
 * 10F".
 */
const macrosText = ({ protein, carbs, fats }: Pick<FitResult['totals'], 'protein' | 'carbs' | 'fats'>) =>
  `${Math.round(protein)}P / ${Math.round(carbs)}C / ${Math.round(fats)}F`

interface ModeOptionProps {
  value: AddRecipeChoice['mode']
  title: string
  note?: string
  children: ReactNode
}

/**
 * The whole card is a label tied to its radio button by a generated id, so a press on the title or
 * the explanation selects the option as well. The id has to differ between the cards, or both
 * labels would point to the same button.
 */
function ModeOption({ value, title, note, children }: ModeOptionProps) {
  const id = useId()
  return (
    <label
      htmlFor={id}
      className="flex cursor-pointer items-start gap-3 rounded-card border border-border p-3 has-data-[state=checked]:border-primary"
    >
      <RadioGroupItem id={id} value={value} className="mt-0.5" />
      <span className="min-w-0 text-sm">
        <span className="font-medium">{title}</span>
        {note && <span className="ml-2 text-muted-foreground text-xs">{note}</span>}
        <span className="mt-0.5 block text-muted-foreground text-xs">{children}</span>
      </span>
    </label>
  )
}

interface FitPreviewProps {
  lines: RecipeServingLine[]
  targets: MacroTargets
  /**
   * Its quantities and changed flags run parallel to the lines, so all three must come from the
   * same render.
   */
  result: FitResult
}

function FitPreview({ lines, targets, result }: FitPreviewProps) {
  const { totals, quantities, changed } = result
  // Compares the targets with the totals that the fit reached. An empty list means that the status
  // line can claim every target; otherwise each miss is spelled out with the wanted and the
  // reached value.
  const misses = findTargetMisses(targets, totals)
  return (
    <div className="flex flex-col gap-2 text-sm">
      <p role="status">
        Result: {Math.round(totals.calories)} kcal · {macrosText(totals)}
        {misses.length === 0 ? ', every target you set.' : ', as close as the ingredients allow.'}
      </p>
      {misses.length > 0 && (
        <p className="text-warning">
          Out of reach with these ingredients:{' '}
          {misses.map(({ macro, target, fitted }, index) => {
            // Calories carry a spaced " kcal", grams a bare "g": a protein target of 180 that
            // reached 152.4 reads "protein 180g lands at 152g".
            const unit = macro === 'calories' ? ' kcal' : 'g'
            return (
              <span key={macro}>
                {index > 0 && ', '}
                {macro} {Math.round(target)}
                {unit} lands at{' '}
                <strong>
                  {Math.round(fitted)}
                  {unit}
                </strong>
              </span>
            )
          })}
        </p>
      )}
      <ul className="max-h-48 divide-y divide-border overflow-y-auto rounded-card border border-border phone:max-h-none">
        {lines.map((line, index) => (
          <li key={index} className="flex items-baseline justify-between gap-3 px-3 py-1.5">
            <span className="wrap-anywhere min-w-0">{line.food.name}</span>
            <span className="shrink-0 text-muted-foreground">
              {formatFitQuantity(line, line.quantity)}
              {changed[index] ? (
                <>
                  {' → '}
                  <strong className="text-foreground">{formatFitQuantity(line, quantities[index]!)}</strong>
                </>
              ) : (
                ' (same)'
              )}
            </span>
          </li>
        ))}
      </ul>
    </div>
  )
}
