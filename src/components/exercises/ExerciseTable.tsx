/*
 * Lays out exercises as a table with one memoized row per exercise, and gives operators an extra
 * column of checkboxes. The table keeps no state: ticks come in as a set of ids and go out through
 * callbacks, so the parent owns the selection. For each row the table looks up that exercise's
 * references by id and reduces the set to one boolean, which lets rows whose props stay the same
 * skip rendering. The picture in a row becomes a link, a button or plain, depending on which video
 * was found.
 */
import { BadgeCheck } from 'lucide-react'
import { memo } from 'react'
import { Card } from '@/components/ui/Card'
import { Checkbox } from '@/components/ui/Checkbox'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { cn } from '@/lib/base/classes'
import { type MergedExercise, primaryMusclesOf } from '@/lib/exercises/records'
import { exerciseThumbnailUrl, exerciseVideo, type PlatformReferences } from '@/lib/exercises/references'
import { EquipmentIcon } from './EquipmentIcon'
import { ExerciseActions } from './ExerciseActions'
import { PatternBadge, SourceBadge } from './ExerciseBadges'
import type { ExerciseItemProps } from './ExerciseCard'
import { ExercisePicture } from './ExercisePicture'

/**
 * The three picked props go on to the rows unchanged. The callbacks should keep their identity
 * between renders, because a new function makes every memoized row render again.
 */
interface ExerciseTableProps extends Pick<ExerciseItemProps, 'isOperator' | 'onToggle' | 'onAction'> {
  exercises: MergedExercise[]
  references: PlatformReferences
  /**
   * May hold ids of exercises that are not in `exercises`; the header box asks only about the rows
   * shown.
   */
  selectedIds: ReadonlySet<string>
  /** Ticks every row shown, or takes all their ticks away when all have one. */
  onToggleAll: () => void
}

/**
 * `rowProps` gathers exactly what the rows share: `isOperator`, `onToggle` and `onAction`. The
 * header box is ticked when every row is, which also holds for an empty list.
 */
export function ExerciseTable({ exercises, references, selectedIds, onToggleAll, ...rowProps }: ExerciseTableProps) {
  const { isOperator } = rowProps
  return (
    <Card className="overflow-hidden">
      <Table>
        <TableHeader>
          <TableRow>
            {isOperator && (
              <TableHead className="w-10">
                <Checkbox
                  aria-label="Select all visible exercises"
                  checked={exercises.every((exercise) => selectedIds.has(exercise.id))}
                  onCheckedChange={onToggleAll}
                />
              </TableHead>
            )}
            <TableHead className="md:w-1/3">Exercise</TableHead>
            <TableHead className="phone:hidden">Primary Muscle</TableHead>
            <TableHead className="phone:hidden">Equipment</TableHead>
            <TableHead className="phone:hidden">Pattern</TableHead>
            <TableHead className="phone:hidden">Source</TableHead>
            <TableHead className="w-12">
              <span className="sr-only">Actions</span>
            </TableHead>
          </TableRow>
        </TableHeader>
        <TableBody>
          {exercises.map((exercise) => (
            <ExerciseTableRow
              key={exercise.id}
              exercise={exercise}
              references={references[exercise.id]}
              isSelected={selectedIds.has(exercise.id)}
              {...rowProps}
            />
          ))}
        </TableBody>
      </Table>
    </Card>
  )
}

/**
 * `memo` compares props shallowly. An exercise without references arrives as `undefined` and the
 * empty array is filled in only after that comparison, so the default does not cause renders.
 * Passing a fresh `[]` from the table would.
 */
const ExerciseTableRow = memo(function ExerciseTableRow({
  exercise,
  references = [],
  isOperator,
  isSelected,
  onToggle,
  onAction,
}: ExerciseItemProps) {
  // Only the first primary muscle is shown. Without one the column reads "-" and the phone line
  // leaves it out.
  const muscle = primaryMusclesOf(exercise)[0]
  // Null counts as no equipment. For ['barbell', 'bench'] the column reads "barbell, bench" while
  // the line under the name on phones takes just "barbell"; an empty list joins to an empty
  // string, which turns into "-".
  const equipment = exercise.equipment_json ?? []
  return (
    <TableRow data-state={isSelected ? 'selected' : undefined}>
      {isOperator && (
        <TableCell>
          <Checkbox
            aria-label={`Select ${exercise.name}`}
            checked={isSelected}
            onCheckedChange={() => onToggle(exercise.id)}
          />
        </TableCell>
      )}
      <TableCell>
        <div className="flex items-center gap-3">
          <RowPicture
            exercise={exercise}
            references={references}
            onShowReferences={() => onAction('videos', exercise)}
          />
          <div className="min-w-0">
            <div className="flex items-center gap-1.5 font-medium phone:text-roomy">
              {exercise.name}
              {references.length > 0 && (
                <BadgeCheck aria-label="Approved MuscleWiki reference" className="size-3.5 shrink-0 text-success" />
              )}
            </div>
            <div className="hidden text-dense text-muted-foreground capitalize phone:block">
              {[muscle, equipment[0]].filter(Boolean).join(' · ')}
            </div>
          </div>
        </div>
      </TableCell>
      <TableCell className="capitalize phone:hidden">{muscle ?? '-'}</TableCell>
      <TableCell className="text-muted-foreground capitalize phone:hidden">{equipment.join(', ') || '-'}</TableCell>
      <TableCell className="phone:hidden">
        <PatternBadge exercise={exercise} />
      </TableCell>
      <TableCell className="phone:hidden">
        <SourceBadge exercise={exercise} />
      </TableCell>
      <TableCell className="text-right">
        <ExerciseActions exercise={exercise} isOperator={isOperator} onAction={onAction} />
      </TableCell>
    </TableRow>
  )
})

/** Plays the organisation's own video or the references; the platform's link is left to the cards. */
function RowPicture({
  exercise,
  references,
  onShowReferences,
}: Required<Pick<ExerciseItemProps, 'exercise' | 'references'>> & { onShowReferences: () => void }) {
  // Decides the ring and the tooltip, and is one of the two grounds for looking for a video at
  // all.
  const hasReferences = references.length > 0
  // The condition groups as (own link or references) ? video : null. An exercise that has only
  // `youtube_url` therefore gets null here and its picture can't be clicked, though that address
  // still goes to the picture as `videoUrl`.
  const video = exercise.override_youtube_url || hasReferences ? exerciseVideo(exercise, references) : null
  // Shared by the three elements below so that they look the same whichever is rendered. It
  // carries `children` too, which is why those elements are written without content.
  const picture = {
    title: hasReferences ? 'Approved MuscleWiki reference' : undefined,
    className: cn(
      'block h-9 w-12 shrink-0 overflow-hidden rounded-[6px] bg-muted text-lg touch:h-11',
      hasReferences && 'ring-2 ring-success',
    ),
    children: (
      <ExercisePicture
        url={exerciseThumbnailUrl(exercise, references)}
        videoUrl={exercise.youtube_url}
        fallback={<EquipmentIcon equipment={exercise.equipment_json?.[0]} />}
      />
    ),
  }
  // Names the action for screen readers. The picture inside has no text that would say which
  // exercise it plays.
  const label = `Play video of ${exercise.name}`
  // Null has to be handled first: it leaves a plain picture with nothing to press or focus.
  if (!video) return <span {...picture} />
  // References have no single address to open, so the click goes up as the 'videos' action and the
  // parent shows them. `picture` is spread last, but has no `aria-label` or `onClick` that could
  // replace the ones given here.
  if (video === 'references') return <button type="button" aria-label={label} onClick={onShowReferences} {...picture} />
  // With null and 'references' ruled out, `video` is an object with a link. It opens in a new tab,
  // so the list and its ticks stay as they are.
  return <a href={video.link} target="_blank" rel="noopener noreferrer" aria-label={label} {...picture} />
}
