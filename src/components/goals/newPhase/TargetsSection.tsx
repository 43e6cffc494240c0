/*
 * Shows the client's daily and weekly targets in force beside those typed for the new phase. The
 * range targets come from the RANGE_ROWS table and get a from and a to input each; cardio is a
 * free text of minutes and is handled apart. Edits go to phase.changeTargets, and the rows wait
 * until the present targets are loaded.
 */
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NumberField } from '@/components/ui/NumberField'
import { Skeleton } from '@/components/ui/Skeleton'
import type { NewPhase } from '@/hooks/goals/useNewPhase'
import { changedRanges, isCardioChanged, RANGE_ROWS, rangeText, type TypedTargets } from '@/lib/goals/newPhase'
import { parseMinutesRange } from '@/lib/goals/targetTexts'
import { ChangesFold } from './ChangesFold'
import { ValueHeads, ValueRow } from './ValueRow'

/** Steps, water, sleep and cardio from the start of the phase. */
export function TargetsSection({ phase }: { phase: NewPhase }) {
  const { targets, typed, texts } = phase
  return (
    <ChangesFold label="Targets" summary={targets.data && summaryOf(typed.targetsNow)} changes={texts.targets}>
      {targets.isLoading && <Skeleton className="h-32" />}
      {targets.isError && !targets.data && <LoadFailed inline what="The client's targets" onRetry={targets.refetch} />}
      {targets.data && <TargetRows phase={phase} />}
    </ChangesFold>
  )
}

function summaryOf(now: TypedTargets): string {
  // Returning an empty array from flatMap skips a target without a range, which rangeText marks
  // with a dash.
  const texts = RANGE_ROWS.flatMap(({ kind, label }) => {
    const text = rangeText(kind, now[kind])
    return text === '—' ? [] : `${label} ${text}`
  })
  // Cardio is already text, so it is added as it was typed: "90-110" gives "Cardio 90-110". An
  // empty one is left out.
  if (now.cardio) texts.push(`Cardio ${now.cardio}`)
  return texts.join(' · ') || 'none yet'
}

function TargetRows({ phase }: { phase: NewPhase }) {
  const { typed, changeTargets: set } = phase
  const { targets, targetsNow: now } = typed
  const changed = changedRanges(now, targets)
  // An edit replaces the whole range of a kind, so the other end is spread in along with it: from
  // { min: 8000, max: 10000 }, typing 9000 as the lower end gives { min: 9000, max: 10000 }.
  // Without the spread the upper end would be lost. Cardio is marked invalid only when
  // parseMinutesRange returns null; otherwise the attribute is omitted.
  return (
    <>
      <ValueHeads />
      {RANGE_ROWS.map(({ kind, label, unit, step }) => {
        const range = targets[kind]
        // Common to both inputs of a row; only sleep is entered as hours.
        const field = { min: 0, step, hours: kind === 'sleep', className: 'h-8 w-20 text-dense' }
        return (
          <ValueRow
            key={kind}
            label={label}
            unit={unit}
            now={rangeText(kind, now[kind])}
            isChanged={changed.includes(kind)}
            onReset={() => set({ [kind]: now[kind] })}
          >
            <NumberField
              {...field}
              aria-label={`${label} from`}
              value={range.min}
              onChange={(min) => set({ [kind]: { ...range, min } })}
            />
            <span className="text-muted-foreground">–</span>
            <NumberField
              {...field}
              aria-label={`${label} to`}
              value={range.max}
              onChange={(max) => set({ [kind]: { ...range, max } })}
            />
          </ValueRow>
        )
      })}
      <ValueRow
        label="Cardio"
        unit="min a week"
        now={now.cardio || '—'}
        isChanged={isCardioChanged(now, targets)}
        onReset={() => set({ cardio: now.cardio })}
      >
        <Input
          aria-label="Cardio minutes a week"
          aria-invalid={parseMinutesRange(targets.cardio) === null || undefined}
          autoComplete="off"
          className="h-8 w-36 text-dense"
          value={targets.cardio}
          placeholder="90 or 90-110"
          onChange={(event) => set({ cardio: event.target.value })}
        />
      </ValueRow>
    </>
  )
}
