/*
 * Draws the badges that tell an exercise's origin and its kind, both from the merged record alone.
 */
import { Pencil } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import type { MergedExercise } from '@/lib/exercises/records'
import { formatMovementPattern } from '@/lib/exercises/references'
import { PlatformMark } from './PlatformMark'

/** Whose exercise it is. */
export function SourceBadge({ exercise }: { exercise: MergedExercise }) {
  // Tested first, so `has_override` matters for platform exercises only: with `is_platform` false
  // the badge reads "Custom", whatever the override flag says.
  if (!exercise.is_platform) return <Badge variant="outline">Custom</Badge>
  if (!exercise.has_override) {
    return (
      <Badge variant="info">
        <PlatformMark />
        Platform
      </Badge>
    )
  }
  return (
    <Badge variant="warning">
      <PlatformMark className="text-current" />
      <Pencil />
      Customized
    </Badge>
  )
}

/** What kind of training it is, else how the body moves. */
export const PatternBadge = ({ exercise }: { exercise: MergedExercise }) => (
  <Badge variant="outline">{exercise.exercise_type || formatMovementPattern(exercise.movement_pattern)}</Badge>
)
