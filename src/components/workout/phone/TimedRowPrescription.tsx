/*
 * Shows the rounds, work, rest and reps of one row in a timed section, limited to what the
 * section's protocol uses. The row's own values live together in the nested `timed` object, and
 * every field writes through one helper that merges into it. Values that the row leaves open
 * appear as placeholders, taken from the section or from fixed defaults, and are not written to
 * the row. In a superset the rounds are read from the group and can't be changed here.
 */
import { Repeat } from 'lucide-react'
import { Input } from '@/components/ui/Input'
import { NumberStepper } from '@/components/ui/NumberStepper'
import { SheetFieldRow } from '@/components/ui/phone/SheetCard'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { exerciseDisplayMode } from '@/lib/workout/cardio'
import { DEFAULT_TIMED_ROUNDS } from '@/lib/workout/factories'
import { toIntOrUndefined } from '@/lib/workout/numbers'
import type { ExerciseRow } from '@/lib/workout/records'
import { effectiveTimedSettings, timedProtocolOf } from '@/lib/workout/timed/timedBlocks'
import { timedFieldVisibility, timedRoundsLabel } from '@/lib/workout/timed/timedSummary'
import { type RowFieldsProps, SharedValue } from './RowPrescription'

/** Tabata rows follow their section; the others count from half a minute. */
const FIRST_SECONDS = 30

/** What a row does in a section that runs by the clock: only the fields that its protocol uses. */
export function TimedRowPrescription({ row, section, group, context, onUpdate }: RowFieldsProps) {
  const protocol = timedProtocolOf(section)
  const shows = timedFieldVisibility(protocol)
  // Rows without timed values are read as an empty object, so their fields show placeholders.
  const timed = row.timed ?? {}
  // The patch replaces `timed` as a whole, so the old values have to be spread in first. With {
  // rounds: 3, reps: '10' } and the patch { reps: '12' }, the row gets { rounds: 3, reps: '12' };
  // without the spread the rounds would be lost.
  const change = (patch: ExerciseRow['timed']) => onUpdate({ timed: { ...timed, ...patch } })
  const roundsLabel = timedRoundsLabel(protocol, exerciseDisplayMode(row, context.isCardioWorkout).cardio)
  const isGeneral = protocol === 'general'
  // The hidden flag counts under the general protocol alone. A row that still carries it in a
  // section with another protocol shows its reps wherever that protocol uses them.
  const hidesReps = isGeneral && Boolean(timed.hiddenReps)

  // Undefined for protocols other than tabata, which also takes away the "Section default" hint
  // below.
  const defaults = protocol === 'tabata' ? effectiveTimedSettings(section).tabata : undefined
  // Builds the work and rest fields, which differ in label, key and default. With a tabata default
  // of 20 the empty field shows 20 and the hint "Section default 20s"; without a default it shows
  // 30 and no hint. The stepper moves by 5 between 0 and 600 seconds.
  const secondsField = (label: string, key: 'workSec' | 'restSec', sectionDefault: number | undefined) => (
    <SheetFieldRow label={label} hint={defaults && `Section default ${sectionDefault}s`}>
      <NumberStepper
        label={label.toLowerCase()}
        value={toIntOrUndefined(timed[key])}
        placeholder={toIntOrUndefined(sectionDefault) ?? FIRST_SECONDS}
        min={0}
        max={600}
        step={5}
        unit="s"
        onChange={(seconds) => change({ [key]: seconds })}
      />
    </SheetFieldRow>
  )

  return (
    <div className="px-2">
      {shows.rounds && group.type === 'superset' && (
        <SheetFieldRow label={roundsLabel} hint="Shared by the group, set on its header">
          <SharedValue>{group.timedRounds ?? DEFAULT_TIMED_ROUNDS[protocol]}</SharedValue>
        </SheetFieldRow>
      )}
      {shows.rounds && group.type !== 'superset' && (
        <SheetFieldRow label={roundsLabel}>
          <NumberStepper
            label={roundsLabel.toLowerCase()}
            value={toIntOrUndefined(timed.rounds)}
            placeholder={DEFAULT_TIMED_ROUNDS[protocol]}
            min={1}
            max={50}
            onChange={(rounds) => change({ rounds })}
          />
        </SheetFieldRow>
      )}
      {shows.workSec && secondsField('Work', 'workSec', defaults?.work)}
      {shows.restSec && secondsField('Rest', 'restSec', defaults?.rest)}
      {shows.reps && !hidesReps && (
        <SheetFieldRow
          label="Reps"
          removeLabel="Hide reps on this row"
          onRemove={isGeneral ? () => change({ hiddenReps: true }) : undefined}
        >
          <Input
            aria-label="Reps"
            placeholder="-"
            autoComplete="off"
            className="w-33 text-center"
            value={timed.reps ?? ''}
            onChange={(event) => change({ reps: event.target.value })}
          />
        </SheetFieldRow>
      )}
      {shows.reps && hidesReps && (
        <SheetRow
          icon={<Repeat />}
          label="Show reps"
          sublabel="The value is kept while hidden"
          className="-mx-2 w-[calc(100%+1rem)]"
          onClick={() => change({ hiddenReps: false })}
        />
      )}
    </div>
  )
}
