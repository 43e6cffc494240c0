/*
 * Edits a row's intensifier: first its type, then the parameters that this type asks for. The type
 * chosen in the select becomes a new intensifier through `chosenIntensifier`, and
 * INTENSIFIER_PARAMETERS then decides which further fields are drawn. A change to a parameter
 * travels up through `withIntensifierParameter`, so the row gets a complete intensifier each time
 * and not a part of one.
 */
import { Input } from '@/components/ui/Input'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/components/ui/Select'
import { cn } from '@/lib/base/classes'
import {
  chosenIntensifier,
  INTENSIFIER_PARAMETERS,
  type Intensifier,
  type IntensifierOption,
  type IntensifierParameter,
  NO_INTENSIFIER,
  offeredIntensifiers,
  withIntensifierParameter,
} from '@/lib/workout/intensifiers'
import type { RowContext } from '@/lib/workout/modalityRecipes'
import type { ExerciseRow } from '@/lib/workout/records'
import { DetailsBlock } from './DetailsBlock'
import { selectOnFocusProps } from './rowFocus'

/** The technique that makes the row's sets harder, and what it needs to know. */
export function IntensifierFields({
  row,
  settings,
  onUpdate,
}: {
  row: ExerciseRow
  /**
   * Used both for the list of types on offer and for building the intensifier once a type is
   * chosen.
   */
  settings: RowContext['settings']
  onUpdate: (patch: Partial<ExerciseRow>) => void
}) {
  const { intensifier } = row
  return (
    <>
      <DetailsBlock label="Intensifier">
        <Choice
          label="Intensifier"
          value={intensifier?.type ?? NO_INTENSIFIER}
          options={offeredIntensifiers(settings, intensifier?.type)}
          // Named also when there is none, so that merging takes the old one away.
          onChange={(type) => onUpdate({ intensifier: chosenIntensifier(type, settings) })}
        />
      </DetailsBlock>
      {intensifier && (
        <IntensifierProtocolFields
          intensifier={intensifier}
          onChange={(changed) => onUpdate({ intensifier: changed })}
        />
      )}
    </>
  )
}

/**
 * One labelled field for each parameter of the type. Values are handed down as text: a stored 0
 * becomes "0" and stays visible, while a missing one becomes an empty string.
 */
function IntensifierProtocolFields({
  intensifier,
  onChange,
}: {
  intensifier: Intensifier
  onChange: (intensifier: Intensifier) => void
}) {
  // A type without an entry in the table simply gets no fields.
  const parameters = INTENSIFIER_PARAMETERS[intensifier.type] ?? []
  return parameters.map((parameter) => (
    <DetailsBlock key={parameter.key} label={parameter.label}>
      <ParameterField
        parameter={parameter}
        value={String(intensifier.protocolFields?.[parameter.key] ?? '')}
        onChange={(value) => onChange(withIntensifierParameter(intensifier, parameter.key, value))}
      />
    </DetailsBlock>
  ))
}

/**
 * Draws a select or an input, depending on the kind of the parameter, and reports text in both
 * cases, also for a number.
 */
function ParameterField({
  parameter: { label, field },
  value,
  onChange,
}: {
  parameter: IntensifierParameter
  value: string
  onChange: (value: string) => void
}) {
  // With nothing stored the select shows `field.shown`. That is display only: the row holds no
  // value for this parameter until someone makes a choice.
  if (field.kind === 'choice') {
    return <Choice label={label} value={value || field.shown} options={field.options} onChange={onChange} />
  }
  // Bounds apply to numbers alone. The width follows the placeholder: up to 8 characters keep the
  // narrow box, from 9 on the wide class is added.
  const isNumber = field.kind === 'number'
  return (
    <Input
      aria-label={label}
      type={isNumber ? 'number' : 'text'}
      min={isNumber ? field.min : undefined}
      max={isNumber ? field.max : undefined}
      placeholder={field.placeholder}
      value={value}
      onChange={(event) => onChange(event.target.value)}
      className={cn('h-8 w-20 text-dense', field.placeholder.length > 8 && 'w-52')}
      {...selectOnFocusProps}
    />
  )
}

/**
 * The select shared by the intensifier type and by parameters of kind 'choice'. It holds no value
 * of its own, so a choice shows only after the caller has passed it back in as `value`.
 */
function Choice({
  label,
  value,
  options,
  onChange,
}: {
  label: string
  value: string
  options: readonly IntensifierOption[]
  onChange: (value: string) => void
}) {
  return (
    <Select value={value} onValueChange={onChange}>
      <SelectTrigger size="sm" aria-label={label} className="w-40">
        <SelectValue placeholder="None" />
      </SelectTrigger>
      <SelectContent>
        {options.map((option) => (
          <SelectItem key={option.value} value={option.value}>
            {option.label}
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}
