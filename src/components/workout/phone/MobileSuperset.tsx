/*
 * Draws a superset inside a section card: a header with the shared count, a nested list whose rows
 * can be dragged, and a button to add to it. A drag sends the group's whole reordered array to the
 * editor, while a count change sends a function that works on the newest section. The section
 * decides which count appears: sets when it is untimed, rounds for the general and tabata
 * protocols, and none for the others.
 */
import { Ellipsis, Link2, Plus } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { NumberStepper } from '@/components/ui/NumberStepper'
import { moveWithin } from '@/lib/base/lists'
import { exerciseListDisplayMode } from '@/lib/workout/cardio'
import { DEFAULT_SETS } from '@/lib/workout/counts'
import { DEFAULT_TIMED_ROUNDS } from '@/lib/workout/factories'
import { patchGroup, shareSets } from '@/lib/workout/groupEdits'
import { toIntOrUndefined } from '@/lib/workout/numbers'
import { mobileGroupLabel, mobileRowSubtitle, shortGroupLabel } from '@/lib/workout/phoneTexts'
import type { ExerciseGroup, WorkoutSection } from '@/lib/workout/records'
import { timedProtocolOf } from '@/lib/workout/timed/timedBlocks'
import { HoldToMoveItem, HoldToMoveList, STAYS_PUT } from './HoldToMove'
import { MobileExerciseRow } from './MobileExerciseRow'
import type { CardEdits, OpenSheet } from './phoneEditor'

interface MobileSupersetProps {
  section: WorkoutSection
  group: ExerciseGroup
  letter?: string
  /**
   * The EMOM label the card looked up for this group; undefined under other protocols.
   */
  slotBadge?: string
  cardio: boolean
  edits: CardEdits
  onOpen: (sheet: OpenSheet) => void
  /**
   * Unlike the card's version, groupId cannot be null: what is added from here goes into this
   * group.
   */
  onAddExercise: (sectionId: string, groupId: string) => void
}

/** Exercises that are done in turn, under one header with the count they share. */
export function MobileSuperset({
  section,
  group,
  letter,
  slotBadge,
  cardio,
  edits,
  onOpen,
  onAddExercise,
}: MobileSupersetProps) {
  // Also names the actions button for screen readers and, shortened, the add button.
  const label = mobileGroupLabel(section, letter)
  const place = { sectionId: section.id, groupId: group.id }
  // data-group-id is what the sheets code searches for after adding a superset. The bottom scroll
  // margin leaves room below the box when it is scrolled into view.
  return (
    <div
      data-testid="mobile-superset"
      data-group-id={group.id}
      className="scroll-mb-28 rounded-card border border-info/25 bg-info/4"
    >
      <div className="flex items-start gap-x-2 pl-3">
        {/* Beside a long label the count takes a line of its own. */}
        <div className="flex min-w-0 flex-1 flex-wrap items-center justify-between gap-x-2">
          <span className="flex min-h-11 items-center gap-2">
            <Link2 className="size-4 shrink-0 text-info" aria-hidden />
            <span className="whitespace-nowrap font-medium text-dense text-info">{label}</span>
            {slotBadge && <Badge variant="info">{slotBadge}</Badge>}
          </span>
          <SharedCount section={section} group={group} cardio={cardio} edits={edits} />
        </div>
        <Button
          variant="ghost"
          size="icon"
          aria-label={`${label} actions`}
          onClick={() => onOpen({ kind: 'superset', ...place })}
        >
          <Ellipsis />
        </Button>
      </div>
      <HoldToMoveList
        ids={group.exercises.map((row) => row.id)}
        onMove={(from, to) =>
          edits.handleReorderExercises(section.id, group.id, moveWithin(group.exercises, from, to) ?? group.exercises)
        }
      >
        <ul>
          {group.exercises.map((row) => (
            <HoldToMoveItem key={row.id} id={row.id}>
              <MobileExerciseRow
                row={row}
                subtitle={mobileRowSubtitle(row, section, true, cardio)}
                onTap={() => onOpen({ kind: 'exercise', sectionId: section.id, rowId: row.id })}
              />
            </HoldToMoveItem>
          ))}
        </ul>
      </HoldToMoveList>
      <Button
        variant="ghost"
        className="w-full justify-start text-info"
        onClick={() => onAddExercise(section.id, group.id)}
      >
        <Plus />
        Add to {shortGroupLabel(label)}
      </Button>
    </div>
  )
}

/** Sets or rounds belong to the group. Protocols that run against the clock have none. */
function SharedCount({
  section,
  group,
  cardio,
  edits,
}: Pick<MobileSupersetProps, 'section' | 'group' | 'cardio' | 'edits'>) {
  const protocol = timedProtocolOf(section)
  // The wording of the count depends on the exercises in the group and on whether the workout is
  // cardio.
  const { setsLabel } = exerciseListDisplayMode(group.exercises, cardio)
  // The first exercise speaks for the group: with set counts of 4 and 3 the stepper shows 4. An
  // empty group shows DEFAULT_SETS. A new number goes to shareSets with the group's id.
  if (!section.isTimed) {
    // The change is applied to the section the editor hands in, not to the one drawn here, which
    // can lag behind while a sheet is open.
    return (
      <CountStepper
        label={setsLabel}
        value={group.exercises[0]?.setsCount ?? DEFAULT_SETS}
        max={20}
        onChange={(sets) => edits.typeInGroups(section.id, (newest) => shareSets(newest, group.id, sets))}
      />
    )
  }
  // Has to come before the lookup below: it narrows the protocol to the two that
  // DEFAULT_TIMED_ROUNDS is read with. An EMOM section, for example, ends here without a stepper.
  if (protocol !== 'general' && protocol !== 'tabata') return null
  // Without a usable timedRounds the value is undefined and the protocol's default shows as a
  // placeholder; it is not written to the group. The visible label varies, but the accessible name
  // is "rounds" in both cases.
  return (
    <CountStepper
      label={protocol === 'tabata' ? 'Intervals' : setsLabel}
      ariaLabel="rounds"
      value={toIntOrUndefined(group.timedRounds)}
      placeholder={DEFAULT_TIMED_ROUNDS[protocol]}
      max={50}
      onChange={(timedRounds) =>
        edits.typeInGroups(section.id, (newest) => patchGroup(newest, group.id, { timedRounds }))
      }
    />
  )
}

/**
 * The accessible name falls back to the visible label in lower case, so "Intervals" would become
 * "intervals" without the override. The default reads `label`, which therefore has to be
 * destructured first.
 */
function CountStepper({
  label,
  ariaLabel = label.toLowerCase(),
  ...stepper
}: {
  label: string
  ariaLabel?: string
  value: number | undefined
  placeholder?: number
  /**
   * Callers set the upper limit, 20 for sets and 50 for rounds; the lower one is fixed at 1 below.
   */
  max: number
  onChange: (count: number) => void
}) {
  // The stepper sits inside an item that press and hold moves. STAYS_PUT, from the same module, is
  // spread here so that holding a stepper button does not lift the whole superset.
  return (
    <span className="flex items-center gap-2" {...STAYS_PUT}>
      <span className="text-muted-foreground text-xs">{label}</span>
      <NumberStepper {...stepper} min={1} label={ariaLabel} className="border-0 bg-transparent [&>output]:min-w-7" />
    </span>
  )
}
