/*
 * Draws one exercise of a workout log as a card: its targets and notes, then a line of fields for
 * each set. The card holds no state of its own. A field reports a partial change to its `SetLine`,
 * the card wraps it in a function from old row state to new, and the parent applies that function
 * to the row at `index`. Prescribed values appear as placeholders, so they are never mistaken for
 * entries. Headings and set lines share one grid class, which keeps their columns aligned.
 */
import { Plus, X } from 'lucide-react'
import { memo } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { NumberField } from '@/components/ui/NumberField'
import { Textarea } from '@/components/ui/Textarea'
import { cn } from '@/lib/base/classes'
import { amountLabel, amountTexts, shownAmount, typedAmount } from '@/lib/training-log/amounts'
import {
  changeSet,
  type LoadUnit,
  type LogRow,
  type LogRowState,
  newSetRow,
  type SetChange,
  type SetEntryRow,
  shownLoad,
} from '@/lib/training-log/logEntry'
import { SET_KIND_BADGES, SET_KIND_OPTIONS, type SetKind } from '@/lib/training-log/sets'

/**
 * The card is memoised, so an untouched card is skipped only if its `info` and `state` are the
 * same objects as before, besides `onChange`.
 */
interface LogExerciseCardProps {
  /**
   * Handed back with each change, so that one `onChange` can serve a whole list of cards.
   */
  index: number
  info: LogRow
  state: LogRowState
  unit: LoadUnit
  /** Must stay the same between renders, so that typing renders one card only. */
  onChange: (index: number, change: (state: LogRowState) => LogRowState, removedId?: string) => void
}

/** RPE and RIR go to a second line where there is no room for all. */
const LINE_CLASS =
  'grid grid-cols-[3.5rem_minmax(0,1fr)_minmax(0,1fr)_auto] gap-x-2 gap-y-1.5 sm:grid-cols-[3.75rem_minmax(0,2fr)_minmax(0,1.3fr)_minmax(0,1fr)_minmax(0,1fr)_auto]'

/** On a phone, where several fields share the place of the repetitions. */
const MORE_ROOM_CLASS = 'max-sm:grid-cols-[3.5rem_minmax(0,1.7fr)_minmax(0,1fr)_auto]'

/** What a set is counted in, side by side: repetitions, seconds. Of three fields a phone has the last below. */
const countsClass = (count: number) =>
  cn('grid auto-cols-fr grid-flow-col items-end gap-2', count > 2 && 'max-sm:grid-flow-row max-sm:grid-cols-2')

/** One exercise of the log: what was prescribed, and the sets as they are typed. */
export const LogExerciseCard = memo(function LogExerciseCard(props: LogExerciseCardProps) {
  const { index, info, state, unit, onChange } = props

  // The change is a function of the state it is given, not of the `state` rendered here, so two
  // quick changes do not overwrite each other. `with` copies the array, which gives the memoised
  // card a new object to notice.
  const changeLine = (at: number, change: SetChange) =>
    onChange(index, ({ note, sets }) => ({ note, sets: sets.with(at, changeSet(sets[at]!, change)) }))
  // The id is read from the rendered state and passed along, because after the removal the new
  // state no longer tells which set went.
  const removeLine = (at: number) =>
    onChange(index, ({ note, sets }) => ({ note, sets: sets.toSpliced(at, 1) }), state.sets[at]!.id)
  // An empty array is truthy, so `||` stops there for an exercise without repetitions and gives no
  // heading at all for them.
  const reps = (info.isWithoutReps && []) || (info.unilateral ? ['Reps L', 'Reps R'] : ['Reps'])
  // A one-sided exercise that also asks for a time in minutes gets three headings: "Reps L", "Reps
  // R" and "Time (min)". Three is also where `countsClass` starts to wrap on a phone.
  const counts = [...reps, ...(info.amounts ?? []).map(amountLabel)]
  const lineClass = cn(LINE_CLASS, counts.length > 1 && MORE_ROOM_CLASS)
  const addLine = () => onChange(index, ({ note, sets }) => ({ note, sets: [...sets, newSetRow()] }))

  return (
    <section aria-label={info.name} className="rounded-card border border-border p-3">
      <div className="flex flex-wrap items-center gap-x-2 gap-y-1.5">
        <h3 className="wrap-anywhere font-semibold text-heading">{info.name}</h3>
        {info.targetBits.map((bit) => (
          <Badge key={bit} variant="outline" className="h-auto min-h-5.5 whitespace-normal">
            {bit}
          </Badge>
        ))}
      </div>
      {info.progress && (
        <p className="mt-1 text-dense">
          <span className="text-muted-foreground">This week:</span> {info.progress}
        </p>
      )}
      {info.coachNotes && (
        <p className="mt-1 whitespace-pre-line text-dense text-muted-foreground italic">{info.coachNotes}</p>
      )}

      <div aria-hidden className={cn(lineClass, 'mt-2.5 items-end text-caption text-muted-foreground')}>
        <span>Set</span>
        <span className={countsClass(counts.length)}>
          {counts.map((label) => (
            <span key={label}>{label}</span>
          ))}
        </span>
        <span>Load ({unit})</span>
        <span className="max-sm:hidden">RPE</span>
        <span className="max-sm:hidden">RIR</span>
        <span className="w-7 touch:w-10" />
      </div>
      {state.sets.map((set, at) => {
        // Counts the normal sets up to and including this one. With a warm-up first and two normal
        // sets after it, the normal ones become S1 and S2 and take `prescriptions[0]` and
        // `prescriptions[1]`. Special kinds show their short sign and get no prescription, so a
        // warm-up does not shift the targets.
        const ordinal = state.sets.slice(0, at + 1).filter(({ type }) => type === 'normal').length
        return (
          <SetLine
            key={set.id}
            set={set}
            label={set.type === 'normal' ? `S${ordinal}` : SET_KIND_BADGES[set.type].short}
            prescription={set.type === 'normal' ? info.prescriptions[ordinal - 1] : undefined}
            info={info}
            unit={unit}
            className={lineClass}
            countsClassName={countsClass(counts.length)}
            onChange={(change) => changeLine(at, change)}
            onRemove={() => removeLine(at)}
          />
        )
      })}

      <div className="mt-2 flex items-center gap-2">
        <Button variant="ghost" size="sm" className="-ml-2" onClick={addLine}>
          <Plus />
          Add set
        </Button>
        <Textarea
          grows
          rows={1}
          placeholder="Exercise note"
          aria-label={`Note on ${info.name}`}
          value={state.note}
          onChange={(event) => {
            // Read out before the change is handed over, so the function holds a plain string and
            // takes `sets` from whatever state it is applied to.
            const note = event.target.value
            onChange(index, ({ sets }) => ({ note, sets }))
          }}
        />
      </div>
    </section>
  )
})

interface SetLineProps {
  set: SetEntryRow
  /** "S2", or the short sign of a special kind. */
  label: string
  /**
   * Shown as placeholders only. Undefined for a special kind, and for a normal set beyond the
   * prescribed ones.
   */
  prescription?: { reps?: string; load?: string }
  info: LogRow
  unit: LoadUnit
  className: string
  countsClassName: string
  onChange: (change: SetChange) => void
  onRemove: () => void
}

/**
 * `key` names the field of the set that is read and changed, `letter` is the sign inside the
 * input, and `label` is what a screen reader hears, since the letter is hidden from it.
 */
const SIDES = [
  { key: 'repsL', letter: 'L', label: 'Reps left' },
  { key: 'repsR', letter: 'R', label: 'Reps right' },
] as const

function SetLine(props: SetLineProps) {
  const { set, label, prescription, info, unit, className, countsClassName, onChange, onRemove } = props
  // The set's own choice comes before that of the exercise, so stored repetitions stay visible
  // where they were entered. The checks below ask for "not sides" and "not total", so a third
  // value would show both kinds of fields.
  const repFields = set.repFields ?? (info.unilateral ? 'sides' : 'total')
  // Each side is put in the place of `load`, so that `shownLoad` converts it like a total. A left
  // load of 20 without a right one reads "20 / –". The text is used as the placeholder of the load
  // as soon as one side is filled.
  const sideLoads = [set.loadL, set.loadR].map((load) => shownLoad({ ...set, load }, unit) ?? '–')
  const field = 'h-8 px-2 text-center placeholder:text-muted-foreground/70'
  return (
    <fieldset className={cn(className, 'mt-1.5 items-center')}>
      <legend className="sr-only">Set {label}</legend>
      <KindSelect label={label} type={set.type} onChange={(type) => onChange({ type })} />
      <div className={countsClassName}>
        {!info.isWithoutReps && repFields !== 'sides' && (
          <NumberField
            aria-label="Reps"
            min={0}
            decimals
            className={field}
            placeholder={prescription?.reps}
            value={set.reps}
            onChange={(reps) => onChange({ reps })}
          />
        )}
        {!info.isWithoutReps &&
          repFields !== 'total' &&
          SIDES.map(({ key, letter, label }) => (
            <span key={key} className="relative">
              <span
                aria-hidden
                className="pointer-events-none absolute inset-y-0 left-1.5 grid place-items-center text-micro text-muted-foreground"
              >
                {letter}
              </span>
              <NumberField
                aria-label={label}
                min={0}
                className={field}
                value={set[key]}
                onChange={(reps) => onChange({ [key]: reps })}
              />
            </span>
          ))}
        {info.amounts?.map((amount) => (
          <NumberField
            key={amount.type}
            aria-label={amountLabel(amount)}
            min={0}
            decimals
            texts={amountTexts(amount)}
            // The number pads of phones have no colon for "4:50".
            {...(amount.unit === 'min' && { inputMode: 'text' as const })}
            className={cn(field, 'px-1 max-sm:placeholder:text-xs')}
            placeholder={amount.asked}
            value={shownAmount(set.amounts, amount)}
            onChange={(typed) => onChange({ amounts: { ...set.amounts, ...typedAmount(typed, amount) } })}
          />
        ))}
      </div>
      <NumberField
        aria-label="Load"
        decimals
        className={field}
        placeholder={set.loadL === null && set.loadR === null ? prescription?.load : sideLoads.join(' / ')}
        value={shownLoad(set, unit)}
        onChange={(load) => onChange({ load })}
      />
      <Effort
        label="RPE"
        place="max-sm:col-start-2"
        className={field}
        value={set.rpe}
        onChange={(rpe) => onChange({ rpe })}
      />
      <Effort
        label="RIR"
        place="max-sm:col-start-3"
        className={field}
        value={set.rir}
        onChange={(rir) => onChange({ rir })}
      />
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label="Remove set"
        title="Remove set"
        className="text-muted-foreground max-sm:col-start-4 max-sm:row-start-1"
        onClick={onRemove}
      >
        <X />
      </Button>
    </fieldset>
  )
}

interface EffortProps {
  label: string
  /** On the second line of a narrow screen. */
  place: string
  value: number | null
  onChange: (value: number | null) => void
  className: string
}

/**
 * On a narrow screen the header hides its RPE and RIR columns, so the field brings its own label
 * there. `place` goes to the wrapper, which is the grid cell, while `className` travels with the
 * rest to the input.
 */
const Effort = ({ label, place, ...field }: EffortProps) => (
  <div className={cn('flex items-center gap-1.5 max-sm:row-start-2', place)}>
    <span aria-hidden className="text-caption text-muted-foreground sm:hidden">
      {label}
    </span>
    <NumberField aria-label={label} min={0} decimals {...field} />
  </div>
)

/** The field shows the set's short name, its list the kinds in full. */
function KindSelect({ label, type, onChange }: { label: string; type: SetKind; onChange: (type: SetKind) => void }) {
  // A closed select shows the text of its chosen option. That option therefore carries the label,
  // such as "S2", while the others spell out their sign and name.
  return (
    <select
      aria-label={`Kind of set ${label}`}
      title={type === 'normal' ? 'Normal set' : SET_KIND_BADGES[type].label}
      value={type}
      onChange={(event) => onChange(event.target.value as SetKind)}
      className={cn(
        'h-8 w-full cursor-pointer appearance-none rounded-control border border-input bg-card px-1 text-center font-semibold text-dense touch:h-11',
        type === 'warmup' && 'text-muted-foreground',
      )}
    >
      {SET_KIND_OPTIONS.map((option) => (
        <option key={option.value} value={option.value}>
          {option.value === type ? label : `${option.short} · ${option.label}`}
        </option>
      ))}
    </select>
  )
}
