/*
 * Lets the user place a phase's workouts on weekdays in turns, with a preview before anything is
 * placed. RotateWorkoutsDialog keeps the picked weekdays and phase between openings, while
 * RotationForm holds the order and the ticked workouts of the current phase. From these the form
 * derives, on each render, the rotation, a plan and its placements. The preview draws those
 * placements, and submitting hands the same plan to onPlace. Without placements the form cannot be
 * submitted.
 */
import { ArrowDown, ArrowUp, Info, Repeat } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { cn } from '@/lib/base/classes'
import { moveWithin } from '@/lib/base/lists'
import {
  planRotation,
  type RotationBlock,
  type RotationPlacement,
  type RotationPlan,
  rotationLetter,
} from '@/lib/program/rotation'
import { SHORT_DAYS } from '@/lib/program/vocabulary'
import { CalendarDayToggles } from './CalendarDayToggles'

interface RotateWorkoutsDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Whose calendar it is. */
  title: string
  /** The phases in the order of the program. */
  blocks: RotationBlock[]
  /** The phase to begin with; the first one when left out. */
  initialBlockId?: string
  /** The weekdays to begin with, Monday 0: those on which a client trains. */
  initialDays?: number[]
  /** Places the workouts; rejects when that failed. */
  onPlace: (plan: RotationPlan) => Promise<unknown>
  /** What becomes of what is placed already. */
  replaceNote?: string
}

/**
 * Monday, Wednesday and Friday, counted from Monday as 0, unlike the run settings, where Monday is
 * 1.
 */
const USUAL_DAYS = [0, 2, 4]

/** Places the workouts of a phase on weekdays in turn. Phase and weekdays are kept for the next opening. */
export function RotateWorkoutsDialog({ initialBlockId, initialDays = [], ...props }: RotateWorkoutsDialogProps) {
  // Undefined means that the user has not touched the days, so initialDays still applies, even
  // when it changes later. An empty list is a pick of its own: unticking every day leaves no days
  // and does not bring the defaults back.
  const [pickedDays, setDays] = useState<number[]>()
  const days = pickedDays ?? (initialDays.length > 0 ? initialDays : USUAL_DAYS)
  // Held here because RotationForm is wrapped in resetOnClose and starts afresh. A phase chosen
  // earlier goes before initialBlockId at the next opening.
  const [lastBlockId, setLastBlockId] = useState<string>()
  return (
    <RotationForm
      {...props}
      initialBlockId={lastBlockId ?? initialBlockId}
      onBlockChange={setLastBlockId}
      days={days}
      onDaysChange={setDays}
    />
  )
}

/**
 * The days are controlled from outside, whereas the form keeps its own phase id and only reports a
 * change of it.
 */
interface RotationFormProps extends RotateWorkoutsDialogProps {
  onBlockChange: (blockId: string) => void
  days: number[]
  onDaysChange: (days: number[]) => void
}

const RotationForm = resetOnClose(function RotationForm({
  title,
  blocks,
  initialBlockId,
  onPlace,
  replaceNote,
  onBlockChange,
  days,
  onDaysChange,
  ...dialog
}: RotationFormProps) {
  const [blockId, setBlockId] = useState(initialBlockId ?? blocks[0]?.id)
  // An id that is not among the blocks falls back to the first phase. With no blocks at all this
  // is undefined, and the lines below then yield no workouts and no plan.
  const block = blocks.find(({ id }) => id === blockId) ?? blocks[0]
  // Only ids are kept in state; names and the optional mark are read from the block at each
  // render. Optional workouts are in the order too, but not among the enabled ones.
  const [order, setOrder] = useState(() => idsOf(block))
  const [enabled, setEnabled] = useState(() => rotatingIds(block))

  // An id that the block no longer has is dropped, as flatMap flattens the empty list away.
  const workouts = order.flatMap((id) => block?.workouts.find((workout) => workout.id === id) ?? [])
  // The rotation follows the order on screen, not the order of ticking. With a, b and c listed and
  // b unticked it is [a, c], so c takes the letter B.
  const rotation = workouts.filter(({ id, is_optional }) => enabled.includes(id) && !is_optional).map(({ id }) => id)
  // The plan covers the whole phase, from its first week to its last. The days go in as picked, in
  // no particular order; only the preview sorts them.
  const plan = block && {
    phaseId: block.id,
    workoutIds: rotation,
    dayIndexes: days,
    fromWeek: block.startWeek,
    toWeek: block.endWeek,
  }
  const placements = plan ? planRotation(plan) : []

  // Order and ticks hold ids of one phase, so both must be replaced together with it; otherwise
  // the list would look up the old ids in the new phase and come out empty. Changes made to the
  // previous phase's order are dropped.
  function chooseBlock(id: string) {
    const chosen = blocks.find((one) => one.id === id)
    setBlockId(id)
    onBlockChange(id)
    setOrder(idsOf(chosen))
    setEnabled(rotatingIds(chosen))
  }

  // When moveWithin gives no list, the order stays as it is. Optional workouts hold a place in the
  // list, so moving a workout past one changes the list but not the rotation.
  const move = (at: number, step: -1 | 1) => setOrder(moveWithin(order, at, at + step) ?? order)

  return (
    <FormDialog
      {...dialog}
      size="lg"
      icon={<Repeat />}
      title="Rotate workouts"
      description={`${title} · places the workouts on the calendar in turns`}
      autoFocus={false}
      isDirty={false}
      canSubmit={placements.length > 0}
      right="can_edit_training"
      onSubmit={() => plan && onPlace(plan)}
      submitLabel="Place workouts"
      failed="Failed to place the workouts"
    >
      <div className="grid gap-x-6 gap-y-5 md:grid-cols-2">
        <div className="flex min-w-0 flex-col gap-5">
          {blocks.length > 1 && (
            <Field label="Weeks">
              {(field) => (
                <ChoiceSelect
                  {...field}
                  value={block?.id ?? ''}
                  options={blocks.map(({ id, name, startWeek, endWeek }) => ({
                    value: id,
                    label: `${name} · weeks ${startWeek}-${endWeek}`,
                  }))}
                  onChange={chooseBlock}
                />
              )}
            </Field>
          )}
          <section>
            <h3 className="mb-1.5 font-semibold text-heading">Workouts, in order</h3>
            {workouts.length === 0 && <p className="text-muted-foreground text-sm">This phase has no workouts yet.</p>}
            <ol className="divide-y divide-border rounded-card border border-border empty:hidden">
              {workouts.map(({ id, name, is_optional }, at) => {
                // The place in the rotation, not the row, gives the letter. It is -1 for an
                // unticked or optional workout, whose mark then stays grey and empty.
                const turn = rotation.indexOf(id)
                return (
                  <li
                    key={id}
                    className={cn(
                      'flex min-h-11 items-center gap-2.5 px-3 py-1',
                      is_optional && 'text-muted-foreground',
                    )}
                  >
                    <Checkbox
                      aria-label={name}
                      checked={enabled.includes(id) && !is_optional}
                      disabled={Boolean(is_optional)}
                      onCheckedChange={(checked) =>
                        setEnabled(checked ? [...enabled, id] : enabled.filter((one) => one !== id))
                      }
                    />
                    <span
                      className={cn(
                        'flex size-5.5 shrink-0 items-center justify-center rounded-full bg-primary/10 font-semibold text-caption text-primary',
                        turn < 0 && 'bg-muted',
                      )}
                    >
                      {turn >= 0 && rotationLetter(turn)}
                    </span>
                    <span className="wrap-anywhere min-w-0 flex-1 text-dense">
                      {name}
                      {is_optional && <span className="block text-xs">Optional · not part of the rotation</span>}
                    </span>
                    {!is_optional && (
                      <span role="group" aria-label={name} className="flex shrink-0 gap-2.5">
                        <Button
                          variant="ghost"
                          size="icon-sm"
                          aria-label="Move up"
                          disabled={at === 0}
                          onClick={() => move(at, -1)}
                        >
                          <ArrowUp />
                        </Button>
                        <Button
                          variant="ghost"
                          size="icon-sm"
                          aria-label="Move down"
                          disabled={at === workouts.length - 1}
                          onClick={() => move(at, 1)}
                        >
                          <ArrowDown />
                        </Button>
                      </span>
                    )}
                  </li>
                )
              })}
            </ol>
          </section>
          <fieldset>
            <legend className="mb-1.5 font-semibold text-heading">Days of the week</legend>
            <CalendarDayToggles value={days} onChange={onDaysChange} />
          </fieldset>
        </div>
        <div className="flex min-w-0 flex-col gap-3">
          <section>
            <h3 className="mb-1.5 font-semibold text-heading">Preview</h3>
            {placements.length === 0 ? (
              <p className="rounded-card border border-border border-dashed px-4 py-8 text-center text-muted-foreground text-sm">
                Pick at least one workout and one day.
              </p>
            ) : (
              <PreviewTable placements={placements} rotation={rotation} days={days} />
            )}
          </section>
          <p className="flex gap-2 rounded-control bg-muted px-3 py-2 text-muted-foreground text-xs leading-relaxed">
            <Info className="mt-0.5 size-3.5 shrink-0" aria-hidden />
            <span>
              The order continues from week to week: after{' '}
              {rotation.length > 0 ? rotationLetter(rotation.length - 1) : 'the last'} it starts again at A.
              {replaceNote && ` ${replaceNote}`}
            </span>
          </p>
        </div>
      </div>
    </FormDialog>
  )
})

/**
 * Both helpers give an empty list for a missing block, so the form can start without any phase.
 */
const idsOf = (block: RotationBlock | undefined) => (block?.workouts ?? []).map(({ id }) => id)
/**
 * Ticks every workout that is not optional, which is the state a phase begins with each time it is
 * chosen.
 */
const rotatingIds = (block: RotationBlock | undefined) =>
  (block?.workouts ?? []).filter(({ is_optional }) => !is_optional).map(({ id }) => id)

/**
 * The rotation is needed next to the placements because a placement names only a workout id, and
 * the letter comes from that id's position in the rotation.
 */
interface PreviewTableProps {
  placements: RotationPlacement[]
  rotation: string[]
  days: number[]
}

/**
 * Cells are found by counting, so the placements must run week by week, by ascending day within a
 * week, with one for each day in each week. With three days, the first cell of the second row is
 * placement 3. For a rotation of two workouts the rows read A B A and B A B, so that cell shows B.
 * A gap would shift all later cells.
 */
function PreviewTable({ placements, rotation, days }: PreviewTableProps) {
  // Sorted into a copy, since the array belongs to the dialog's state or props. The columns must
  // ascend to match the placements, whatever order the days were ticked in.
  const columns = days.toSorted((a, b) => a - b)
  // The set leaves each week once, in the order in which the placements first name it, so the row
  // number can serve as the offset into them.
  const weeks = [...new Set(placements.map(({ week }) => week))]
  return (
    <div className="max-h-80 overflow-y-auto rounded-card border border-border">
      <table className="w-full text-center text-dense">
        <thead className="sticky top-0 bg-muted text-muted-foreground text-xs">
          <tr>
            <th scope="col" className="px-2 py-1.5 text-left font-medium">
              <span className="sr-only">Week</span>
            </th>
            {columns.map((day) => (
              <th key={day} scope="col" className="px-1 py-1.5 font-medium">
                {SHORT_DAYS[day]}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {weeks.map((week, row) => (
            <tr key={week} className="border-border/60 border-t">
              <th scope="row" className="px-2.5 py-1 text-left font-medium text-muted-foreground text-xs tabular-nums">
                W{week}
              </th>
              {columns.map((day, at) => (
                <td key={day} className="py-1 font-semibold">
                  {rotationLetter(rotation.indexOf(placements[row * columns.length + at]!.workoutId))}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}
