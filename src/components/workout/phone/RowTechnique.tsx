/*
 * Edits how a row is performed: its tempo and an optional intensifier with its parameters and
 * instructions. The exercise's display mode and the organisation's settings must both allow a part
 * before it appears, and with neither part the whole block is left out. Choosing a type stores an
 * intensifier, which in turn brings up the fields for that type. Those fields hand a complete
 * changed intensifier back up, and it replaces the old one in the row's patch.
 */
import { Input } from '@/components/ui/Input'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { SheetFieldRow } from '@/components/ui/phone/SheetCard'
import { SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import { Textarea } from '@/components/ui/Textarea'
import { exerciseDisplayMode } from '@/lib/workout/cardio'
import {
  chosenIntensifier,
  type Intensifier,
  type IntensifierParameter,
  NO_INTENSIFIER,
  withIntensifierParameter,
} from '@/lib/workout/intensifiers'
import { INTENSIFIER_PARAMETER_FIELDS, mobileIntensifierChoices } from '@/lib/workout/phoneIntensifiers'
import type { RowFieldsProps } from './RowPrescription'

/** Tempo and intensifier, where the organisation uses them. Cardio has neither. */
export function RowTechnique({ row, context, onUpdate }: Pick<RowFieldsProps, 'row' | 'context' | 'onUpdate'>) {
  const { settings, isCardioWorkout } = context
  const mode = exerciseDisplayMode(row, isCardioWorkout)
  // Comparing with false makes "on" the default: with no settings, or with the option unset, the
  // left side is undefined, which is not false, so the field is offered. An explicit false takes
  // it away.
  const offersTempo = mode.showTempo && settings?.workoutShowTempo !== false
  const offersIntensifier = mode.showIntensifier && settings?.workoutShowIntensifiers !== false
  const { intensifier } = row
  // Keeps the "Technique" heading from standing above nothing.
  if (!offersTempo && !offersIntensifier) return null
  return (
    <>
      <SheetSectionLabel>Technique</SheetSectionLabel>
      <div className="px-2">
        {offersTempo && (
          <SheetFieldRow label="Tempo" hint="Ecc-Pause-Con-Pause">
            <Input
              aria-label="Tempo"
              placeholder="3-1-2-0"
              autoComplete="off"
              className="w-40 text-center"
              value={row.tempo ?? ''}
              onChange={(event) => onUpdate({ tempo: event.target.value })}
            />
          </SheetFieldRow>
        )}
        {offersIntensifier && (
          <SheetFieldRow label="Intensifier">
            <NativeSelect
              aria-label="Intensifier"
              className="w-40"
              value={intensifier?.type ?? NO_INTENSIFIER}
              options={mobileIntensifierChoices(settings, intensifier?.type)}
              // Named also when there is none, so that merging takes the old one away.
              onChange={(type) => onUpdate({ intensifier: chosenIntensifier(type, settings) })}
            />
          </SheetFieldRow>
        )}
        {offersIntensifier && intensifier && (
          <IntensifierFields intensifier={intensifier} onChange={(changed) => onUpdate({ intensifier: changed })} />
        )}
      </div>
    </>
  )
}

interface IntensifierFieldsProps {
  intensifier: Intensifier
  /**
   * Expects the whole intensifier, not a patch, because the parent stores what it gets as the
   * row's new value. A caller has to carry the unchanged fields along.
   */
  onChange: (intensifier: Intensifier) => void
}

/**
 * The type picks its parameters from a table; a type without an entry there gets just the
 * instructions. Stored parameters become text for the inputs, and since `??` replaces null and
 * undefined alone, a stored 0 shows as "0" and not as an empty field.
 */
function IntensifierFields({ intensifier, onChange }: IntensifierFieldsProps) {
  return (
    <>
      {(INTENSIFIER_PARAMETER_FIELDS[intensifier.type] ?? []).map((parameter) => (
        <SheetFieldRow key={parameter.key} label={parameter.label}>
          <ParameterField
            parameter={parameter}
            value={String(intensifier.protocolFields?.[parameter.key] ?? '')}
            onChange={(value) => onChange(withIntensifierParameter(intensifier, parameter.key, value))}
          />
        </SheetFieldRow>
      ))}
      <Textarea
        aria-label="Intensifier instructions"
        placeholder="Instructions to the client"
        rows={3}
        grows
        className="my-1"
        value={intensifier.instructions ?? ''}
        onChange={(event) => onChange({ ...intensifier, instructions: event.target.value })}
      />
    </>
  )
}

function ParameterField({
  parameter: { label, field },
  value,
  onChange,
}: {
  parameter: IntensifierParameter
  value: string
  onChange: (value: string) => void
}) {
  // An empty value shows the field's preset option without storing it. The parameter enters the
  // intensifier once the user makes a choice.
  if (field.kind === 'choice') {
    return (
      <NativeSelect
        aria-label={label}
        className="w-40"
        value={value || field.shown}
        options={field.options}
        onChange={onChange}
      />
    )
  }
  // The numeric mode asks the phone for a number keyboard and checks nothing: what is typed goes
  // on as a string, letters included.
  return (
    <Input
      aria-label={label}
      inputMode={field.kind === 'number' ? 'numeric' : undefined}
      placeholder={field.placeholder}
      autoComplete="off"
      className="w-40 text-center"
      value={value}
      onChange={(event) => onChange(event.target.value)}
    />
  )
}
