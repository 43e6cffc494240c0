/*
 * Renders the folded groups in which a coach classifies an exercise, each with a short summary of
 * what is chosen in its title. The form state lives in the parent: every tick or keystroke builds
 * a complete new form, mostly through the toggle functions of the form library, and passes it to
 * `onChange`. Muscles, equipment and movement take several values plus a typed one, while
 * mechanics and modality take one value or none. The summaries are derived from the same form on
 * each render, so they follow the ticks without state of their own.
 */
import type { ReactNode } from 'react'
import { ChoiceGroup } from '@/components/ui/ChoiceGroup'
import { Input } from '@/components/ui/Input'
import { TickRow } from '@/components/ui/TickRow'
import {
  type CustomField,
  type ExerciseFormState,
  MAX_PRIMARY_MUSCLES,
  otherText,
  toggleInForm,
  toggleMovement,
  toggleOther,
  toggleOtherMovement,
  togglePrimaryMuscle,
} from '@/lib/exercises/exerciseForm'
import { type TaxonomyDimension, taxonomyValuesByDimension } from '@/lib/exercises/taxonomy'
import { taxonomyLabel } from '@/lib/exercises/taxonomyLabels'

export interface FormPartProps {
  /**
   * Never changed in place. Handlers build the next form from the one of this render.
   */
  form: ExerciseFormState
  /**
   * Receives the whole next form, not just the part that changed.
   */
  onChange: (form: ExerciseFormState) => void
}

interface ChoiceSectionsProps extends FormPartProps {
  /** What a set counts for a secondary muscle; 0 where only direct sets count. */
  fractionalShare: number
  /** Stands behind each title where a platform exercise is customised. */
  titleNote?: string
  /**
   * Only puts "Required" beside the heading. Stopping the save is up to the caller, which reports
   * it through `modalityRefusals`.
   */
  isModalityRequired: boolean
  /** How often saving stopped at the modality. Each time shows where it is chosen. */
  modalityRefusals: number
}

/** Muscles, equipment, movement and kind of training: folded, with what is chosen in the title. */
export function ChoiceSections({
  form,
  onChange,
  fractionalShare,
  titleNote = '',
  isModalityRequired,
  modalityRefusals,
}: ChoiceSectionsProps) {
  const { primaryMuscles, secondaryMuscles } = form
  // At the limit the unticked primary muscles are disabled, while the ticked ones stay usable so
  // that one can be taken away to make room.
  const isFull = primaryMuscles.length >= MAX_PRIMARY_MUSCLES
  // Both muscle grids draw from this list. The secondary one leaves out the primary muscles, so a
  // muscle is never offered in both roles at once.
  const muscles = taxonomyValuesByDimension.muscle

  // The last group is keyed by the number of refusals: each new one mounts it afresh, so it is
  // pointed at again even if the coach has folded it since. At 0 it is not pointed at.
  return (
    <div className="rounded-card border border-border px-3">
      <ChoiceGroup title={`Muscles${titleNote}`} badge={musclesSummary(form)}>
        <GridHeading
          hint="Count as 1.0 direct set per set performed"
          count={`${primaryMuscles.length}/${MAX_PRIMARY_MUSCLES}`}
        >
          Primary Muscles (Direct Sets)
        </GridHeading>
        <Grid>
          {muscles.map((muscle) => {
            // Needed twice: for the tick, and to keep a chosen muscle enabled when the limit is
            // reached. A toggle that returns nothing falls back to the current form.
            const isChosen = primaryMuscles.includes(muscle)
            return (
              <TickRow
                key={muscle}
                checked={isChosen}
                disabled={isFull && !isChosen}
                onToggle={() => onChange(togglePrimaryMuscle(form, muscle) ?? form)}
              >
                {taxonomyLabel('muscle', muscle)}
              </TickRow>
            )
          })}
        </Grid>
        <GridHeading
          hint={
            fractionalShare > 0
              ? `Count as ${fractionalShare} fractional set per set performed`
              : 'Not counted: your settings count direct sets only'
          }
        >
          Secondary Muscles (Fractional Sets)
        </GridHeading>
        <Grid>
          {muscles
            .filter((muscle) => !primaryMuscles.includes(muscle))
            .map((muscle) => (
              <TickRow
                key={muscle}
                checked={secondaryMuscles.includes(muscle)}
                onToggle={() => onChange(toggleInForm(form, 'secondaryMuscles', muscle))}
              >
                {taxonomyLabel('muscle', muscle)}
              </TickRow>
            ))}
          <OtherChoice form={form} onChange={onChange} field="customMuscle" placeholder="Enter custom muscle..." />
        </Grid>
      </ChoiceGroup>

      <ChoiceGroup
        title={`Equipment${titleNote}`}
        badge={choiceSummary('equipment', form.selectedEquipment, otherText(form, 'customEquipment'))}
      >
        <Grid>
          {taxonomyValuesByDimension.equipment.map((equipment) => (
            <TickRow
              key={equipment}
              checked={form.selectedEquipment.includes(equipment)}
              onToggle={() => onChange(toggleInForm(form, 'selectedEquipment', equipment))}
            >
              {taxonomyLabel('equipment', equipment)}
            </TickRow>
          ))}
          <OtherChoice
            form={form}
            onChange={onChange}
            field="customEquipment"
            placeholder="Enter custom equipment..."
          />
        </Grid>
      </ChoiceGroup>

      <ChoiceGroup
        title={`Movement Type${titleNote}`}
        badge={choiceSummary(
          'movementPattern',
          form.selectedMovementPatterns,
          otherText(form, 'customMovementPattern'),
        )}
      >
        <Grid>
          {taxonomyValuesByDimension.movementPattern.map((pattern) => (
            <TickRow
              key={pattern}
              checked={form.selectedMovementPatterns.includes(pattern)}
              onToggle={() => onChange(toggleMovement(form, pattern))}
            >
              {taxonomyLabel('movementPattern', pattern)}
            </TickRow>
          ))}
          <OtherChoice
            form={form}
            onChange={onChange}
            field="customMovementPattern"
            placeholder="Enter custom pattern..."
            onToggle={() => onChange(toggleOtherMovement(form))}
          />
        </Grid>
      </ChoiceGroup>

      <ChoiceGroup
        key={modalityRefusals}
        isPointedAt={modalityRefusals > 0}
        title={`Classification${titleNote}`}
        badge={[
          form.mechanics && taxonomyLabel('mechanics', form.mechanics),
          form.modality && taxonomyLabel('modality', form.modality),
        ]
          .filter(Boolean)
          .join(', ')}
      >
        <SingleChoice
          title="Mechanics"
          hint="Whether the movement crosses one joint or several"
          dimension="mechanics"
          value={form.mechanics}
          onChange={(mechanics) => onChange({ ...form, mechanics })}
        />
        <SingleChoice
          title="Modality"
          hint="What kind of training the exercise is"
          note={isModalityRequired && 'Required'}
          dimension="modality"
          value={form.modality}
          onChange={(modality) => onChange({ ...form, modality })}
        />
      </ChoiceGroup>
    </div>
  )
}

/**
 * Names the primary muscles and only counts the others. Two primaries labelled Chest and Triceps,
 * one secondary and a typed muscle give "Chest, Triceps +2 secondary". With no primaries just the
 * count remains, and with nothing chosen the result is an empty string.
 */
function musclesSummary(form: ExerciseFormState): string {
  const names = form.primaryMuscles.map((muscle) => taxonomyLabel('muscle', muscle)).join(', ')
  // A typed muscle counts as secondary, and only once `otherText` returns some text for it.
  const count = form.secondaryMuscles.length + (otherText(form, 'customMuscle') ? 1 : 0)
  // A count of 0 makes the second entry false, and `filter` drops it together with an empty list
  // of names, so no stray space is left.
  return [names, count > 0 && `+${count} secondary`].filter(Boolean).join(' ')
}

/**
 * Lists up to two values by label, and from three on gives just the number, which keeps the folded
 * title short.
 */
function choiceSummary(dimension: TaxonomyDimension, chosen: string[], other: string): string {
  // The typed value counts like the others: two ticked and one typed make "3 selected". An empty
  // one is left out.
  const values = other ? [...chosen, other] : chosen
  if (values.length > 2) return `${values.length} selected`
  // The typed value goes through `taxonomyLabel` too, although the taxonomy does not list it.
  return values.map((value) => taxonomyLabel(dimension, value)).join(', ')
}

/**
 * Children must be direct grid items to line up. `OtherChoice` returns a fragment for this reason,
 * and its input spans all columns to get a line of its own.
 */
const Grid = ({ children }: { children: ReactNode }) => (
  <div className="grid grid-cols-2 gap-x-3 sm:grid-cols-3 lg:grid-cols-4">{children}</div>
)

/**
 * `count` is free text beside the title: "1/3" style progress for the primary muscles, or the word
 * "Required" for a single choice. Empty or missing, it leaves no gap.
 */
function GridHeading({ children, hint, count }: { children: ReactNode; hint: string; count?: string }) {
  return (
    <div className="pt-2 pb-1">
      <h4 className="flex items-center gap-2 font-medium text-dense">
        {children}
        {count && <span className="text-muted-foreground text-xs tabular-nums">{count}</span>}
      </h4>
      <p className="text-muted-foreground text-xs">{hint}</p>
    </div>
  )
}

/** A value that the taxonomy doesn't know, typed by the coach. */
function OtherChoice({
  form,
  onChange,
  field,
  placeholder,
  onToggle = () => onChange(toggleOther(form, field)),
}: FormPartProps & { field: CustomField; placeholder: string; onToggle?: () => void }) {
  // The tick is stored apart from the text, so "Other" can be ticked while nothing is typed yet.
  // The input is mounted only then and takes the focus at once. Movement passes its own
  // `onToggle`; the other fields use the default.
  const isTicked = form.tickedOthers.includes(field)
  return (
    <>
      <TickRow checked={isTicked} onToggle={onToggle}>
        Other
      </TickRow>
      {isTicked && (
        <Input
          autoFocus
          aria-label={placeholder}
          placeholder={placeholder}
          value={form[field]}
          onChange={(event) => onChange({ ...form, [field]: event.target.value })}
          className="col-span-full mt-1 max-w-80"
        />
      )}
    </>
  )
}

/**
 * Tick rows that behave like radio buttons, except that the chosen one can be taken back. With 'a'
 * chosen, clicking 'b' gives 'b', and clicking 'b' again gives null.
 */
function SingleChoice({
  title,
  hint,
  note,
  dimension,
  value,
  onChange,
}: {
  title: string
  hint: string
  /**
   * May be false, so callers can write a condition in place; it is turned into undefined for the
   * heading.
   */
  note?: string | false
  /**
   * The same word picks the options from the taxonomy and the labels for them, so the two can't
   * drift apart.
   */
  dimension: 'mechanics' | 'modality'
  value: string | null
  onChange: (value: string | null) => void
}) {
  return (
    <>
      <GridHeading hint={hint} count={note || undefined}>
        {title}
      </GridHeading>
      <Grid>
        {taxonomyValuesByDimension[dimension].map((option) => (
          <TickRow key={option} checked={value === option} onToggle={() => onChange(value === option ? null : option)}>
            {taxonomyLabel(dimension, option)}
          </TickRow>
        ))}
      </Grid>
    </>
  )
}
