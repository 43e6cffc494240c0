/*
 * Shows the inputs for the person the energy need is worked out for: sex, age, weight, height and
 * body fat. All state lives in the calculator passed in; a typed value goes out through its type
 * function and comes back as text in inputs on a later render. Figure frames a quantity with its
 * label and a note on its origin, then hands its children a function that builds the props for
 * Box, which turns the stored text into a number field and back.
 */
import { type ReactNode, useId } from 'react'
import { Label } from '@/components/ui/Label'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NumberField } from '@/components/ui/NumberField'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { StepSection } from '@/components/ui/StepSection'
import type { BmrCalculatorState } from '@/hooks/client-nutrition/useBmrCalculator'
import { cn } from '@/lib/base/classes'
import { formatDayMonth } from '@/lib/base/dayTexts'
import type { BmrFigures } from '@/lib/client-nutrition/bmr'
import { type BmrInputs, parseNumberOrNull } from '@/lib/client-nutrition/energy'

const SEXES = [
  { value: 'male', label: 'Male' },
  { value: 'female', label: 'Female' },
] as const

/** Who is calculated for. Each field says where its value comes from, or that it is missing. */
export function ClientStep({ calculator }: { calculator: BmrCalculatorState }) {
  const { inputs, missing, type } = calculator
  // Besides the labels, this decides the shape of height: two fields, feet and inches, under one
  // label, or a single field in centimetres.
  const isImperial = calculator.system === 'imperial'
  // Without a day this adds nothing, so the note reads "last weigh-in" with no dangling separator.
  const since = (day: string | undefined) => (day ? ` · ${formatDayMonth(day)}` : '')

  return (
    <StepSection
      n={1}
      title="Client"
      sub="from the profile and the last weigh-in"
      right={
        <div data-testid="bmr-sex">
          <SegmentedChoice
            aria-label="Sex"
            value={inputs.sex}
            options={SEXES}
            onChange={(sex) => type({ sex })}
            className={cn('p-0.5', missing.includes('sex') && 'outline outline-destructive')}
          />
        </div>
      }
    >
      {calculator.hasFailed && (
        <LoadFailed
          inline
          what="Some figures"
          busy={calculator.isRetrying}
          onRetry={calculator.retry}
          className="pt-0"
        />
      )}
      <div className="grid grid-cols-2 gap-x-4 gap-y-3">
        <Figure calculator={calculator} figure="age" label="Age" fields={['age']} source="profile">
          {(field) => <Box {...field('age')} />}
        </Figure>
        <Figure
          calculator={calculator}
          figure="weight"
          label={isImperial ? 'Weight lb' : 'Weight kg'}
          fields={['weight']}
          source={`last weigh-in${since(calculator.weighedOn)}`}
        >
          {(field) => <Box {...field('weight')} step={0.1} />}
        </Figure>
        {isImperial ? (
          <Figure
            calculator={calculator}
            figure="height"
            label="Height ft/in"
            fields={['heightFeet', 'heightInches']}
            source="profile"
          >
            {(field) => (
              <span className="flex gap-2">
                <Box {...field('heightFeet')} placeholder="ft" aria-label="Height, feet" />
                <Box {...field('heightInches')} placeholder="in" aria-label="Height, inches" step={0.1} />
              </span>
            )}
          </Figure>
        ) : (
          <Figure calculator={calculator} figure="height" label="Height cm" fields={['height']} source="profile">
            {(field) => <Box {...field('height')} decimals />}
          </Figure>
        )}
        <Figure
          calculator={calculator}
          figure="bodyFat"
          label="Body fat %"
          fields={['bodyFat']}
          source={`measured${since(calculator.measuredOn)}`}
        >
          {(field) => <Box {...field('bodyFat')} step={0.1} placeholder="Only for Cunningham" />}
        </Figure>
      </div>
    </StepSection>
  )
}

interface BoxProps {
  id: string
  text: string
  /**
   * Gets an empty string when the field is cleared, otherwise the number as text.
   */
  onType: (text: string) => void
  /**
   * Belongs to the whole figure, so both height boxes turn red together, while isEdited is worked
   * out per box.
   */
  isMissing: boolean
  isEdited: boolean
  decimals?: boolean
  step?: number
  placeholder?: string
  'aria-label'?: string
}

/**
 * The calculator keeps text while NumberField works with numbers, so the value is converted in
 * both directions: 82.5 goes out as "82.5", and a cleared field goes out as "" rather than "0".
 * The remaining props, id included, pass straight through to NumberField.
 */
const Box = ({ text, onType, isMissing, isEdited, ...props }: BoxProps) => (
  <NumberField
    min={0}
    value={parseNumberOrNull(text)}
    onChange={(number) => onType(number === null ? '' : String(number))}
    className={cn(
      'phone:placeholder:text-xs',
      isEdited && 'border-primary font-semibold',
      isMissing && 'border-destructive',
    )}
    {...props}
  />
)

interface FigureProps {
  calculator: BmrCalculatorState
  /**
   * The name as the formulas know it. It can differ from the input names: the figure height is
   * typed as heightFeet and heightInches in imperial units.
   */
  figure: keyof BmrFigures
  label: string
  /**
   * The order matters, as the first field carries the id that the label points to.
   */
  fields: (keyof BmrInputs)[]
  /** Where the value on file comes from. */
  source: string
  children: (field: (name: keyof BmrInputs) => BoxProps) => ReactNode
}

/**
 * Builds the props of a box on request, so the caller decides how many boxes there are and how
 * they are laid out. For imperial height, heightFeet gets the plain id and heightInches gets the
 * id with "-heightInches" added, which keeps the two ids distinct.
 */
function Figure({ calculator, figure, label, fields, source, children }: FigureProps) {
  const id = useId()
  const { inputs, missing, isEdited, isKnown, type } = calculator
  const isMissing = missing.includes(figure)
  // One edited field is enough: changing just the inches marks the whole height as edited.
  const wasEdited = fields.some(isEdited)
  const missingWord = figure === 'bodyFat' ? 'needed for Cunningham' : 'required'
  // An edit outranks the source on file, since the number shown is then no longer the one from the
  // profile or weigh-in. A missing figure outranks both when the note is rendered.
  const origin = wasEdited ? 'edited' : fields.some(isKnown) ? source : 'none on file'
  return (
    <div className="flex min-w-0 flex-col justify-end gap-1">
      <Label htmlFor={id} className="flex-wrap gap-x-1 gap-y-0">
        {label}
        <span
          className={cn(
            'font-normal text-muted-foreground text-xs phone:basis-full',
            wasEdited && 'text-primary dark:text-foreground',
            isMissing && 'text-destructive',
          )}
        >
          <span className="phone:hidden">· </span>
          {isMissing ? missingWord : origin}
        </span>
      </Label>
      {children((name) => ({
        id: name === fields[0] ? id : `${id}-${name}`,
        text: inputs[name],
        // Passes on just the field that changed, under its own input name.
        onType: (text) => type({ [name]: text }),
        isMissing,
        isEdited: isEdited(name),
      }))}
    </div>
  )
}
