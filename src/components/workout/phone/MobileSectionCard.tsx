/*
 * Draws a section as a card: a header, its groups as units that can be dragged, and a button to
 * add an exercise. The card keeps no state; edits leave through `edits`, sheets are requested
 * through `onOpen`, and the parent decides whether the name is being edited. Superset letters and
 * EMOM slot labels are worked out once for the whole section, and the units look up their own. The
 * card is memoised, so its callbacks need stable identities if it is to skip renders caused by
 * other sections.
 */
import { Ellipsis, Plus, Timer } from 'lucide-react'
import { memo } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { cn } from '@/lib/base/classes'
import { mobileRowSubtitle, mobileSectionSubtitle, timedSectionBadge } from '@/lib/workout/phoneTexts'
import { supersetLetters } from '@/lib/workout/prescription'
import type { ExerciseGroup, WorkoutSection } from '@/lib/workout/records'
import { emomSlotLabels, timedProtocolOf } from '@/lib/workout/timed/timedBlocks'
import { HoldToMoveItem, HoldToMoveList } from './HoldToMove'
import { MobileExerciseRow } from './MobileExerciseRow'
import { MobileSuperset } from './MobileSuperset'
import type { CardEdits, OpenSheet } from './phoneEditor'

/**
 * The header and the units receive these props by spreading, and the section list picks part of
 * its own props from here, so a change reaches all of them.
 */
export interface MobileSectionCardProps {
  section: WorkoutSection
  cardio: boolean
  /** A section template carries its name itself. */
  hideName?: boolean
  /**
   * The parent compares one stored id with the section's id, so starting a rename on one card ends
   * it on another.
   */
  isRenaming: boolean
  /**
   * A section id starts renaming; null ends it.
   */
  onRenaming: (sectionId: string | null) => void
  edits: CardEdits
  onOpen: (sheet: OpenSheet) => void
  /**
   * groupId is null from the card's own button and names the superset when the button inside one
   * is tapped.
   */
  onAddExercise: (sectionId: string, groupId: string | null) => void
}

/** One section of a workout: its header, its exercises in their groups, and the way to add more. */
export const MobileSectionCard = memo(function MobileSectionCard(props: MobileSectionCardProps) {
  const { section, edits, onAddExercise } = props
  const { groups } = section
  // A single group without exercises draws nothing, so it does not count as content, while a
  // superset or a rest counts even when empty. One empty single group gives false and the list is
  // left out; add a rest beside it and the result is true.
  const hasContent = groups.some((group) => group.type !== 'single' || group.exercises.length > 0)
  // Looked up by group id; a group that has no entry gets an undefined letter.
  const letters = supersetLetters(groups)
  // Undefined unless the section is timed and runs as EMOM. The keys are of two sorts: supersets
  // and rests are looked up by group id, rows that stand alone by row id.
  const slots = section.isTimed && timedProtocolOf(section) === 'emom' ? emomSlotLabels(section) : undefined

  // Both numbers are indexes into the groups as they are drawn, since the ids were given to the
  // list in that order.
  function handleMove(from: number, to: number) {
    // Positions count the group itself, which still stands above the place it moves down to.
    const dragged = { sectionId: section.id, groupId: groups[from]!.id }
    // With groups A, B, C, D, dragging A from 0 to 2 passes 3, the place before D, and gives B, C,
    // A, D. Dragging D from 3 to 1 passes 1 unchanged and gives A, D, B, C.
    edits.handleMoveGroup(section.id, dragged, to > from ? to + 1 : to)
  }

  // The screen finds a newly added section by data-section-id to scroll to it. Renaming the
  // attribute would stop that scrolling without an error.
  return (
    <section
      data-testid="mobile-section-card"
      data-section-id={section.id}
      data-item="section"
      aria-label={section.name || 'Untitled section'}
      className="rounded-card border border-border bg-card shadow-hairline"
    >
      <SectionHeader {...props} />
      {hasContent && (
        <HoldToMoveList ids={groups.map((group) => group.id)} onMove={handleMove}>
          <ul className="flex flex-col gap-1 px-1.5 pb-1">
            {groups.map((group) => (
              <HoldToMoveItem key={group.id} id={group.id}>
                <Unit {...props} group={group} letter={letters.get(group.id)} slots={slots} />
              </HoldToMoveItem>
            ))}
          </ul>
        </HoldToMoveList>
      )}
      <Button
        variant="ghost"
        data-testid="mobile-add-exercise"
        className="h-12 w-full rounded-t-none border-border border-t text-primary dark:text-foreground"
        onClick={() => onAddExercise(section.id, null)}
      >
        <Plus />
        Add exercise
      </Button>
    </section>
  )
})

/**
 * With hideName set, neither the name nor the rename field is drawn, even while isRenaming is
 * true, and the subtitle takes the first line.
 */
function SectionHeader({ section, cardio, hideName, isRenaming, onRenaming, edits, onOpen }: MobileSectionCardProps) {
  const subtitle = mobileSectionSubtitle(section, cardio)
  const timedBadge = timedSectionBadge(section)
  // An unset countOnVolume gives no badge; it takes an explicit false.
  const hasBadges = timedBadge !== null || section.countOnVolume === false
  // The name button is tall and has a negative bottom margin, so the subtitle lies over its lower
  // part. pointer-events-none on the subtitle lets taps there reach the button.
  return (
    <div className="px-3.5 pt-2 pb-2">
      <div className="flex items-start gap-1">
        <div className="min-w-0 flex-1">
          {!hideName && isRenaming && (
            <InlineRenameInput
              value={section.name}
              placeholder="Section name"
              testId="mobile-section-rename"
              className="h-11 font-semibold"
              onCommit={(name) => {
                edits.updateSection(section.id, { name })
                // The parent holds rename mode, so the field stays until null is sent. Cancelling
                // sends null too, but leaves the section as it was.
                onRenaming(null)
              }}
              onCancel={() => onRenaming(null)}
            />
          )}
          {!hideName && !isRenaming && (
            <button
              type="button"
              title="Rename section"
              onClick={() => onRenaming(section.id)}
              className="-mb-2.5 flex min-h-11 w-full items-center text-left"
            >
              <span className={cn('truncate font-semibold text-base', !section.name && 'text-muted-foreground')}>
                {section.name || 'Untitled section'}
              </span>
            </button>
          )}
          <p
            className={
              hideName
                ? 'flex min-h-11 items-center font-medium text-roomy'
                : 'pointer-events-none text-dense text-muted-foreground'
            }
          >
            {subtitle}
          </p>
        </div>
        <Button
          variant="ghost"
          size="icon"
          aria-label="Section actions"
          data-testid="mobile-section-actions"
          className="-mr-2"
          onClick={() => onOpen({ kind: 'section', sectionId: section.id })}
        >
          <Ellipsis />
        </Button>
      </div>
      {hasBadges && (
        <div className="mt-1.5 flex flex-wrap gap-1.5">
          {timedBadge && (
            <Badge variant="info">
              <Timer aria-hidden />
              {timedBadge}
            </Badge>
          )}
          {section.countOnVolume === false && <Badge>Not counted in volume</Badge>}
        </div>
      )}
      {section.instructionsText && (
        <p className="mt-1.5 whitespace-pre-line break-words text-dense text-muted-foreground italic">
          {section.instructionsText}
        </p>
      )}
    </div>
  )
}

/** What moves as one: a rest, a superset, or a row that stands alone. */
function Unit({
  section,
  group,
  letter,
  slots,
  cardio,
  edits,
  onOpen,
  onAddExercise,
}: MobileSectionCardProps & { group: ExerciseGroup; letter?: string; slots?: Map<string, string> }) {
  if (group.type === 'superset') {
    // Outside EMOM there is no map, so the badge stays undefined and is not drawn.
    const slotBadge = slots?.get(group.id)
    return (
      <MobileSuperset
        section={section}
        group={group}
        letter={letter}
        slotBadge={slotBadge}
        cardio={cardio}
        edits={edits}
        onOpen={onOpen}
        onAddExercise={onAddExercise}
      />
    )
  }
  // A rest has no rows of its own to show. Without a stored length it reads "Rest 0s".
  if (group.type === 'rest') {
    return (
      <button
        type="button"
        onClick={() => onOpen({ kind: 'rest', sectionId: section.id, groupId: group.id })}
        className="flex min-h-11 w-full items-center gap-2 rounded-control bg-muted px-3 text-left font-medium text-dense text-muted-foreground active:bg-accent"
      >
        <Timer className="size-4" aria-hidden />
        Rest {group.restSeconds ?? 0}s{slots?.has(group.id) && <Badge variant="info">{slots.get(group.id)}</Badge>}
      </button>
    )
  }
  // What is left is a group whose rows stand alone. They come back as a bare array, hence the
  // keys, and an empty group renders nothing. The `false` passed to the subtitle is `true` for
  // rows inside a superset.
  return group.exercises.map((row) => (
    <MobileExerciseRow
      key={row.id}
      row={row}
      subtitle={mobileRowSubtitle(row, section, false, cardio)}
      slotBadge={slots?.get(row.id)}
      onTap={() => onOpen({ kind: 'exercise', sectionId: section.id, rowId: row.id })}
    />
  ))
}
