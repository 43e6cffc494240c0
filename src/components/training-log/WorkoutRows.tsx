/*
 * Renders workouts as clickable rows: TrainingWorkoutRow stands for one particular log,
 * ProgramWorkoutRow for a whole group through its latest log. Both collect a name, feedback chips
 * and a list of facts, and leave the layout to WorkoutRow. A click hands the group and the id of
 * the log in question to the caller's onOpen.
 */
import { ChevronRight, MessageSquareText } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '@/components/ui/Badge'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { pluralize } from '@/lib/base/text'
import { coachFeedbackSummary, feedbackVsAverage, workoutLogDate } from '@/lib/training-log/feedbackChips'
import type { WorkoutHistoryGroup, WorkoutLogInstance } from '@/lib/training-log/history'
import { workingSets } from '@/lib/training-log/sets'
import type { ClientTrainingData } from '@/lib/training-log/trainingData'
import { FeedbackChips } from './FeedbackChips'

/**
 * The group alone would not do, since it holds many logs; the id says which of them was clicked.
 */
export type OpenWorkout = (group: WorkoutHistoryGroup, workoutLogId: string) => void

interface TrainingWorkoutRowProps {
  group: WorkoutHistoryGroup
  log: WorkoutLogInstance
  data: Pick<ClientTrainingData, 'setLogMap' | 'feedbackQuestions' | 'feedbackMetrics'>
  onOpen: OpenWorkout
}

/** Badges say that a workout is optional, so its name need not. */
const withoutOptional = (name: string) => name.replace(/(?<!\s)\s*\(optional\)\s*$/i, '')

export function TrainingWorkoutRow({ group, log, data, onOpen }: TrainingWorkoutRowProps) {
  // The sets of a log are kept per exercise. Exercises without any set are dropped so that they do
  // not count, and a log missing from the map gives an empty list.
  const exercises = [...(data.setLogMap.get(log.workoutLogId)?.values() ?? [])].filter((sets) => sets.length > 0)
  const feedback = coachFeedbackSummary([log])
  // Without exercises the last two entries are false, and WorkoutRow filters them out instead of
  // printing "0 sets". The exercise count takes in every exercise with a set of any kind, whereas
  // the set count includes only what workingSets lets through.
  const facts = [
    ...factsOf(log),
    exercises.length > 0 && pluralize(exercises.length, 'exercise'),
    exercises.length > 0 && pluralize(workingSets(exercises.flat()).length, 'set'),
  ]
  return (
    <WorkoutRow
      name={group.isOptional ? withoutOptional(group.workoutName) : group.workoutName}
      isOptional={group.isOptional}
      chips={feedbackVsAverage(log.feedbackJson, data.feedbackQuestions, data.feedbackMetrics)}
      facts={facts}
      onOpen={() => onOpen(group, log.workoutLogId)}
    >
      {feedback && (
        <span
          title="Has a coach comment or reaction (open the log to read it)"
          className="flex items-center gap-1 text-muted-foreground text-xs"
        >
          {feedback.hasComment && <MessageSquareText className="size-3.5" aria-label="Coach comment" />}
          {feedback.emojis}
        </span>
      )}
    </WorkoutRow>
  )
}

interface ProgramWorkoutRowProps {
  group: WorkoutHistoryGroup
  data: Pick<ClientTrainingData, 'feedbackQuestions' | 'feedbackMetrics'>
  onOpen: OpenWorkout
  /**
   * 'program' shows the bare day, the other two write "Last" before it. 'optional' adds the badge
   * and takes "(optional)" off the name, and 'previous' leaves out the feedback chips.
   */
  variant?: 'program' | 'optional' | 'previous'
}

/** A workout with its latest log. */
export function ProgramWorkoutRow({ group, data, onOpen, variant = 'program' }: ProgramWorkoutRowProps) {
  // Instances are ordered newest first, so the first is the latest. A group that was never logged
  // renders nothing.
  const [latest] = group.instances
  if (!latest) return null
  // Relies on factsOf putting the day first, whichever of the other facts are present. An optional
  // workout logged 6 times may then read "Last Tue 3 Mar · 45 min · 6 times".
  const [day, ...rest] = factsOf(latest)
  return (
    <WorkoutRow
      name={variant === 'optional' ? withoutOptional(group.workoutName) : group.workoutName}
      isOptional={variant === 'optional'}
      chips={
        variant === 'previous'
          ? []
          : feedbackVsAverage(latest.feedbackJson, data.feedbackQuestions, data.feedbackMetrics)
      }
      facts={[variant === 'program' ? day : `Last ${day}`, ...rest, pluralize(group.instances.length, 'time')]}
      onOpen={() => onOpen(group, latest.workoutLogId)}
    />
  )
}

/** "Tue 3 Mar", "45 min" */
const factsOf = (log: WorkoutLogInstance) => [
  formatDayLabel(workoutLogDate(log)),
  ...(log.durationMinutes ? [`${log.durationMinutes} min`] : []),
  ...(log.isInProgress ? ['in progress'] : []),
]

interface WorkoutRowProps {
  name: string
  isOptional: boolean
  chips: ReturnType<typeof feedbackVsAverage>
  /**
   * Callers may write conditions straight into the list: empty entries are removed before the rest
   * is joined, so no stray separator appears.
   */
  facts: (string | false | undefined)[]
  onOpen: () => void
  /** After the name. */
  children?: ReactNode
}

/**
 * The whole row is one button, so children and chips must not contain buttons or links of their
 * own: HTML does not allow them to be nested.
 */
const WorkoutRow = ({ name, isOptional, chips, facts, onOpen, children }: WorkoutRowProps) => (
  <button
    type="button"
    onClick={onOpen}
    className="flex min-h-12 w-full items-center gap-2 rounded-control px-2 py-1.5 text-left transition-colors hover:bg-accent/50"
  >
    <span className="min-w-0 flex-1">
      <span className="flex flex-wrap items-center gap-x-2.5 gap-y-0.5">
        <span className="wrap-anywhere font-medium text-dense">{name}</span>
        {children}
        {isOptional && <Badge variant="outline">Optional</Badge>}
        <FeedbackChips chips={chips} />
      </span>
      <span className="block text-muted-foreground text-xs">{facts.filter(Boolean).join(' · ')}</span>
    </span>
    <ChevronRight aria-hidden className="size-4 shrink-0 text-muted-foreground" />
  </button>
)
