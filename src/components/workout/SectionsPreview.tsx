/*
 * Renders the sections of a workout for reading only. The stored sections are normalized first,
 * then each one works out the letters of its supersets and a badge for each row, and passes both
 * down to its groups. A group decides how its rows are to be read, as timed, cardio or strength
 * work, and turns each into prescription parts. The rows at the end of that path only lay out what
 * they are given.
 */
import { Check, Clock3, Timer } from 'lucide-react'
import { useMemo } from 'react'
import { cn } from '@/lib/base/classes'
import { exerciseListDisplayMode } from '@/lib/workout/cardio'
import { visibleSetMetric } from '@/lib/workout/metrics'
import {
  exercisePrescriptionParts,
  formatWorkoutCounts,
  groupHeaderLabel,
  type PrescriptionParts,
  supersetLetters,
  timedPrescriptionParts,
} from '@/lib/workout/prescription'
import type { ExerciseGroup, ExerciseRow, WorkoutSection } from '@/lib/workout/records'
import { normalizeSections } from '@/lib/workout/sections'
import { timedProtocolOf } from '@/lib/workout/timed/timedBlocks'
import { timedSectionSummary } from '@/lib/workout/timed/timedSummary'
import { ProgramTextView } from './ProgramTextView'

/** The sections of a stored workout to read. */
export function SectionsPreview({ sections, cardio = false }: { sections: WorkoutSection[]; cardio?: boolean }) {
  // Older workouts are read as an editor would open them.
  const shown = useMemo(() => normalizeSections(sections), [sections])
  // Looks at the stored list and not at the normalized one, so the message does not depend on what
  // normalizing makes of an empty list. It stands after useMemo because hooks may not follow an
  // early return.
  if (sections.length === 0) {
    return <p className="py-8 text-center text-muted-foreground text-sm">This one is still empty.</p>
  }
  return (
    <div className="flex flex-col gap-5">
      {shown.map((section) => (
        <SectionPreview key={section.id} section={section} cardio={cardio} />
      ))}
    </div>
  )
}

function SectionPreview({ section, cardio }: { section: WorkoutSection; cardio: boolean }) {
  const { groups, isTimed } = section
  // Letters and badges are worked out for the section as a whole, so the numbering starts anew in
  // the next section.
  const letters = supersetLetters(groups)
  const badges = badgesOf(groups, letters)
  return (
    <section aria-label={section.name || 'Section'}>
      <header className="mb-2 flex flex-wrap items-center justify-between gap-x-2 gap-y-0.5">
        <h3 className="flex min-w-0 items-center gap-1.5 font-semibold text-heading">
          {isTimed && <Timer role="img" aria-label="Timed" className="size-4 shrink-0 text-info" />}
          <span className="wrap-anywhere">{section.name || 'Section'}</span>
        </h3>
        <span className="text-muted-foreground text-xs">
          {isTimed ? timedSectionSummary(section).summary : formatWorkoutCounts(section, cardio)}
        </span>
      </header>
      {section.instructionsText && (
        <ProgramTextView value={section.instructionsText} className="mb-2 text-dense text-muted-foreground" />
      )}
      <div className="divide-y divide-border overflow-hidden rounded-card border border-border empty:hidden">
        {groups.map((group) => (
          <GroupPreview
            key={group.id}
            group={group}
            section={section}
            cardio={cardio}
            letter={letters.get(group.id)}
            badges={badges}
          />
        ))}
      </div>
    </section>
  )
}

/** "A1", "A2" in a superset; everything else is counted through. */
function badgesOf(groups: ExerciseGroup[], letters: Map<string, string>): Map<string, string> {
  // For a lone Squat, a superset with the letter A holding Dip and Row, and then a lone Curl, the
  // badges are 1, A1, A2 and 2: lettered rows do not raise the count. The map is keyed by row id,
  // so two rows with the same id in a section would share the later badge.
  const badges = new Map<string, string>()
  let count = 0
  for (const group of groups) {
    for (const [index, row] of (group.exercises ?? []).entries()) {
      const letter = letters.get(group.id)
      if (!letter) count += 1
      badges.set(row.id, letter ? `${letter}${index + 1}` : String(count))
    }
  }
  return badges
}

function GroupPreview({
  group,
  section,
  cardio,
  letter,
  badges,
}: {
  group: ExerciseGroup
  section: WorkoutSection
  cardio: boolean
  letter: string | undefined
  /**
   * Covers the whole section and not just this group, as the count runs on from group to group. It
   * was built from the same groups, so the lookup below finds a badge for each row.
   */
  badges: Map<string, string>
}) {
  const header = groupHeaderLabel(group, letter)
  const isSuperset = group.type === 'superset'
  // A rest is shown by its header alone, even if the group carries exercises.
  const rows = group.type === 'rest' ? [] : (group.exercises ?? [])
  // Returning null leaves no empty strip between the dividers. If this happens for all groups of a
  // section, the bordered box around them is hidden by its empty:hidden class.
  if (!header && rows.length === 0) return null
  // The rows of a superset are read the way its first one is.
  const readAsCardio = isSuperset ? exerciseListDisplayMode(rows, cardio).cardio : cardio
  // A timed section takes its own path, since its prescription also depends on the group and on
  // the section's protocol. In other sections the row alone is enough, together with the choice
  // between cardio and strength.
  const partsOf = (row: ExerciseRow) =>
    section.isTimed
      ? timedPrescriptionParts(row, group, timedProtocolOf(section))
      : exercisePrescriptionParts(row, readAsCardio)
  return (
    <div className={cn(isSuperset && 'bg-info/4')}>
      {header && (
        <p className="flex items-center gap-1.5 px-3 pt-2 font-medium text-info text-xs last:pb-2 last:text-muted-foreground">
          {group.type === 'rest' && <Clock3 className="size-3.5" aria-hidden />}
          {header}
        </p>
      )}
      {rows.map((row) => (
        <RowPreview
          key={row.id}
          badge={badges.get(row.id)!}
          name={row.exercise?.name || 'Exercise'}
          parts={partsOf(row)}
          rule={visibleSetMetric(row, { timed: section.isTimed })?.value.trim()}
        />
      ))}
    </div>
  )
}

/**
 * Each part is optional: an empty head, label or rest leaves out its element, so a row with
 * nothing prescribed shows just its badge and name.
 */
function RowPreview({
  badge,
  name,
  parts: { head, extras, rest },
  rule,
}: {
  badge: string
  name: string
  parts: PrescriptionParts
  /**
   * The caller trims this, so a rule of blanks arrives as an empty string and its line with the
   * check mark is left out, just as when there is none.
   */
  rule: string | undefined
}) {
  return (
    <div className="flex gap-3 px-3 py-2.5">
      <span className="flex h-5.5 min-w-5.5 shrink-0 items-center justify-center rounded-full bg-muted px-1.5 font-medium text-caption text-muted-foreground tabular-nums">
        {badge}
      </span>
      <div className="min-w-0 flex-1">
        <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
          <span className="min-w-0 flex-1 basis-40 font-medium text-sm">{name}</span>
          <span className="flex flex-wrap items-center gap-x-2.5 gap-y-1 text-dense">
            {head && <span className="rounded-[6px] bg-muted px-2 py-0.5 font-medium">{head}</span>}
            {extras.map(({ label, value }, index) => (
              <span key={index}>
                {label && <span className="mr-1 text-micro text-muted-foreground uppercase">{label}</span>}
                {value}
              </span>
            ))}
            {rest && (
              <span className="inline-flex items-center gap-1 text-muted-foreground">
                <Clock3 role="img" aria-label="Rest" className="size-3.5" />
                {rest}
              </span>
            )}
          </span>
        </div>
        {rule && (
          <p className="mt-1 flex items-start gap-1.5 text-muted-foreground text-xs">
            <Check className="mt-0.5 size-3.5 shrink-0 text-success" aria-hidden />
            {rule}
          </p>
        )}
      </div>
    </div>
  )
}
