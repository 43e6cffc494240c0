/*
 * Shows how an import ended: what was written and created, or, once undone, what became of it. The
 * result is turned into a list of sentences, with absent or empty parts dropped, and the main
 * counts are repeated as badges. Undoing takes two steps: the button only opens a dialog, and its
 * confirmation calls `onUndo`. The switch to the undone view comes from the `isUndone` prop, not
 * from state kept here.
 */
import { CircleCheck, Undo2 } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { pluralize } from '@/lib/base/text'
import type { ImportResult } from '@/lib/import/jobs/records'
import { behindLine, namesAndMore, structureResultLines, undoneText, undoQuestion } from '@/lib/import/jobs/result'

interface ImportResultCardProps {
  result: ImportResult
  isUndone: boolean
  onUndo: () => Promise<unknown>
}

/**
 * Sentence endings for each kind and disposition; they follow the name and the count, so they
 * start in lower case and bring the full stop.
 */
const WHERE = {
  program: {
    assign: 'assigned as the current program.',
    archive: 'saved as archived.',
    template: 'saved in the program library.',
  },
  plan: {
    assign: 'assigned as the current plan.',
    archive: 'saved as archived.',
    template: 'saved in the nutrition library.',
  },
}
/**
 * Any disposition other than 'assign' or 'archive' is worded as a library template, so an unknown
 * value still gives a full sentence.
 */
const whereIs = (kind: keyof typeof WHERE, disposition: string) =>
  disposition === 'assign' || disposition === 'archive' ? WHERE[kind][disposition] : WHERE[kind].template

export function ImportResultCard({ result, isUndone, onUndo }: ImportResultCardProps) {
  const [isAsking, setIsAsking] = useState(false)
  // Comes after the hook, which has to run in both views. This view offers no undo button, and
  // each sentence in `kept` gets its own paragraph.
  if (isUndone) {
    return (
      <Card className="flex flex-col items-center gap-2 px-4 py-10 text-center">
        <Undo2 className="size-8 text-muted-foreground" aria-hidden />
        <h2 className="font-semibold text-lg">Import undone</h2>
        <p className="text-muted-foreground text-sm">{undoneText(result)}</p>
        {result.undone?.kept?.map((sentence) => (
          <p key={sentence} className="wrap-anywhere max-w-2xl text-sm">
            {sentence}
          </p>
        ))}
      </Card>
    )
  }
  // Parts of the result may be absent; each gets an empty default, so the code below can count and
  // join without checks.
  const { entries_written: entries, clients_updated: updated = 0 } = result
  const created = result.clients_created ?? []
  const metrics = Object.values(result.metrics_created ?? {})
  const exercises = Object.values(result.exercises_created ?? {})
  const foods = Object.values(result.foods_created ?? {})
  const plans = result.nutrition_plans_created ?? []
  // Several plans can be marked 'assign', but only the last of them counts as current. For A
  // assign, B archive, C assign it is C: A is then worded as kept beside it, and B as archived.
  const current = plans.findLast(({ disposition }) => disposition === 'assign')
  // The order here is the order on screen. A part with nothing to say yields false, and the filter
  // at the end keeps only strings.
  const lines = [
    result.entries_behind ? behindLine(result.entries_behind) : false,
    metrics.length > 0 && `New metrics: ${metrics.join(', ')}`,
    ...(result.programs_created ?? []).map(
      ({ name, workouts, disposition }) =>
        `Program "${name}" (${pluralize(workouts, 'workout')}) ${whereIs('program', disposition)}`,
    ),
    ...plans.map((plan) => {
      // Compared by identity, which works because `current` is taken from this same array; two
      // plans with equal names are still told apart.
      const isBeside = plan.disposition === 'assign' && plan !== current
      const where = isBeside ? 'kept beside the current plan.' : whereIs('plan', plan.disposition)
      return `Nutrition plan "${plan.name}" (${pluralize(plan.days, 'day')}) ${where}`
    }),
    exercises.length > 0 && `New exercises created: ${namesAndMore(exercises)}`,
    foods.length > 0 && `New foods in your library: ${namesAndMore(foods)}`,
    ...structureResultLines(result.structures_created ?? {}),
    created.length > 0 && `New clients: ${created.map(({ full_name }) => full_name).join(', ')}`,
    (result.labels_skipped?.length ?? 0) > 0 && `Skipped: ${result.labels_skipped!.join(', ')}`,
  ].filter((line) => typeof line === 'string')

  // The entry count is shown even when it is 0, while the other badges appear only above 0.
  return (
    <Card className="flex flex-col items-center gap-3 px-4 py-8 text-center">
      <span className="flex size-14 items-center justify-center rounded-full bg-success/11 text-success">
        <CircleCheck className="size-7" aria-hidden />
      </span>
      <h2 className="font-semibold text-lg">Import complete</h2>
      <div className="flex flex-wrap justify-center gap-2">
        <Badge variant="success">{pluralize(entries, 'entry', 'entries')} written</Badge>
        {created.length > 0 && <Badge>{pluralize(created.length, 'client')} created</Badge>}
        {updated > 0 && <Badge>{pluralize(updated, 'client')} updated</Badge>}
        {metrics.length > 0 && <Badge>{pluralize(metrics.length, 'new metric')} created</Badge>}
      </div>
      <div className="wrap-anywhere flex max-w-2xl flex-col gap-1 text-muted-foreground text-sm">
        {lines.map((line) => (
          <p key={line}>{line}</p>
        ))}
      </div>
      <div className="flex flex-wrap justify-center gap-2 pt-2">
        <Button asChild>
          <Link to="/clients">View clients</Link>
        </Button>
        <Button variant="outline" className="text-destructive" onClick={() => setIsAsking(true)}>
          Undo import
        </Button>
      </div>
      <ConfirmDialog
        open={isAsking}
        onOpenChange={setIsAsking}
        title="Undo this import?"
        description={undoQuestion(result)}
        cancelLabel="Keep the data"
        confirmLabel="Undo import"
        destructive
        onConfirm={onUndo}
      />
    </Card>
  )
}
