/*
 * Draws one exercise as a table of its logged sets, with a column for the prescription and a mark
 * for the change since the time before. Columns are built first, each as a title with a cell
 * renderer, and those without data for these sets drop out. Header and rows then run over the same
 * remaining list, which keeps them aligned. Current and earlier sets both go through
 * orderSetsByKind, whose keys pair them up.
 */
import { ArrowDown, ArrowUp, Equal } from 'lucide-react'
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { amountsTitle, formatAmounts } from '@/lib/training-log/amounts'
import type { CoachTarget } from '@/lib/training-log/coachTargets'
import type { LoggedSet } from '@/lib/training-log/history'
import { compareSetPerformance, type OrderedSet, orderSetsByKind, type SetComparison } from '@/lib/training-log/sets'
import { SetKindBadge } from './SetKindBadge'

interface LoggedExerciseCardProps {
  exerciseName: string
  /** What the coach had prescribed. */
  target?: CoachTarget
  sets: LoggedSet[]
  /** The sets of the same exercise the time before. */
  prevSets: LoggedSet[]
  isEven: boolean
}

/**
 * The cell gets the whole ordered entry because some columns need its key, type or ordinal besides
 * the set. Titles serve as React keys, so they must differ within a table.
 */
interface Column {
  title: string
  cell: (entry: OrderedSet<LoggedSet>) => ReactNode
}

const MISSING = '–'

/** The sets that a client logged for one exercise, beside the prescription and the time before. */
export function LoggedExerciseCard({ exerciseName, target, sets, prevSets, isEven }: LoggedExerciseCardProps) {
  // Looked up by key and not by row number, so a set is compared with its counterpart even if the
  // rows around it differ.
  const before = new Map(orderSetsByKind(prevSets).map(({ key, set }) => [key, set]))
  // Blank notes become an empty array, which flatMap drops. The Set leaves one of each text, so
  // "ok", " ok " and "" give a single "ok", and the text can serve as a key below.
  const notes = [...new Set(sets.flatMap((set) => set.notes?.trim() || []))]
  const columns: (Column | false)[] = [
    {
      title: 'Set',
      cell: ({ type, ordinal }) => (type === 'normal' ? `S${ordinal}` : <SetKindBadge type={type} withLabel />),
    },
    !sets.every((set) => set.amounts && set.reps === null) && {
      title: 'Reps',
      // Reps of 0 are shown as 0; only a missing value gets the dash. The column goes away only if
      // every set has amounts in place of reps.
      cell: ({ set }) => set.reps ?? MISSING,
    },
    sets.some((set) => set.amounts) && {
      title: amountsTitle(sets),
      cell: ({ set }) => formatAmounts(set.amounts) || MISSING,
    },
    { title: 'Load', cell: ({ set }) => <Load set={set} /> },
    sets.some((set) => set.rpe !== null) && { title: 'RPE', cell: ({ set }) => set.rpe ?? MISSING },
    sets.some((set) => set.rir !== null) && { title: 'RIR', cell: ({ set }) => set.rir ?? MISSING },
    sets.some(hasSides) && { title: 'L / R', cell: ({ set }) => sidesOf(set) },
    Boolean(target?.sets?.length) && {
      title: 'Target',
      // Ordinals start at 1 and the prescribed sets at index 0, so S2 reads `sets[1]`. A normal
      // set beyond the prescription finds nothing and gets a dash.
      cell: ({ type, ordinal }) =>
        type === 'normal' ? (
          targetText(target?.sets?.[ordinal - 1])
        ) : (
          <i className="text-muted-foreground">Not compared</i>
        ),
    },
    { title: 'Δ', cell: ({ key, set }) => <Change change={compareSetPerformance(set, before.get(key))} /> },
  ]
  const shown = columns.filter((column) => column !== false)

  return (
    <section aria-label={exerciseName} className={cn('rounded-card border border-border p-3', isEven && 'bg-muted/40')}>
      <h3 className="wrap-anywhere font-semibold text-heading">{exerciseName}</h3>
      {sets.length === 0 ? (
        <p className="mt-1 text-dense text-muted-foreground">No sets logged</p>
      ) : (
        <div className="mt-1 overflow-x-auto">
          <table className="w-full text-dense">
            <thead>
              <tr className="text-left text-caption text-muted-foreground">
                {shown.map(({ title }) => (
                  <th key={title} scope="col" className="whitespace-nowrap py-1 pr-3 font-medium">
                    {title}
                  </th>
                ))}
              </tr>
            </thead>
            <tbody>
              {orderSetsByKind(sets).map((entry) => (
                <tr
                  key={entry.key}
                  className={cn('border-border border-t', entry.type === 'warmup' && 'text-muted-foreground')}
                >
                  {shown.map(({ title, cell }) => (
                    <td key={title} className="whitespace-nowrap py-1.5 pr-3 tabular-nums">
                      {cell(entry)}
                    </td>
                  ))}
                </tr>
              ))}
            </tbody>
          </table>
        </div>
      )}
      {notes.map((note) => (
        <p key={note} className="wrap-anywhere mt-1.5 text-dense text-muted-foreground italic">
          {note}
        </p>
      ))}
    </section>
  )
}

/**
 * Compares with null, so a side logged as 0 still counts.
 */
const hasSides = ({ repsLeft, repsRight, loadLeft, loadRight }: LoggedSet) =>
  [repsLeft, repsRight, loadLeft, loadRight].some((value) => value !== null)

/**
 * Reps go before load on each side: 8 and 7 reps with 20 on both sides read "8 / 7". A side with
 * neither gets the dash.
 */
const sidesOf = (set: LoggedSet) =>
  hasSides(set) ? `${set.repsLeft ?? set.loadLeft ?? MISSING} / ${set.repsRight ?? set.loadRight ?? MISSING}` : MISSING

/**
 * One half is enough: reps of "8-10" without a load read "8-10 × –". Empty strings count as
 * missing.
 */
const targetText = (set?: { reps?: string; load?: string }) =>
  set?.reps || set?.load ? `${set.reps || MISSING} × ${set.load || MISSING}` : MISSING

/** The load of the set, or those of its sides. */
function Load({ set: { load, loadLeft, loadRight, loadUnit } }: { set: LoggedSet }) {
  if (load === null && loadLeft === null && loadRight === null) return MISSING
  // A load for the whole set goes before those of the sides. With only 20 on the left it reads "20
  // / – kg", as a missing or empty unit is shown as kg.
  return (
    <>
      {load ?? `${loadLeft ?? MISSING} / ${loadRight ?? MISSING}`}{' '}
      <span className="text-caption text-muted-foreground">{loadUnit || 'kg'}</span>
    </>
  )
}

/**
 * Keyed by the results of compareSetPerformance, so a new kind of result needs an entry here.
 */
const CHANGES = {
  up: { Icon: ArrowUp, tone: 'text-success', label: 'Better than the time before' },
  down: { Icon: ArrowDown, tone: 'text-destructive', label: 'Below the time before' },
  same: { Icon: Equal, tone: 'text-warning', label: 'The same as the time before' },
}

function Change({ change }: { change: SetComparison | null }) {
  // No comparison leaves the cell empty, which keeps it distinct from "same".
  if (!change) return null
  const { Icon, tone, label } = CHANGES[change]
  // The icon is the cell's whole content, so the label carries its meaning for screen readers.
  return <Icon role="img" aria-label={label} className={cn('size-3.5', tone)} />
}
