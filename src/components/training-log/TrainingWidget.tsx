/*
 * Shows a client's training as strength weeks or as a cardio week, with a separate tab control
 * that chooses between the two. The components pass nothing to each other: both read the view from
 * useTrainingView and the data from useClientTrainingData under the same client id. The body
 * settles loading, failure and emptiness first, and picks a view only after that.
 */
import { Dumbbell } from 'lucide-react'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { useClientTrainingData } from '@/hooks/training-log/useClientTrainingData'
import { useTrainingView } from '@/hooks/training-log/useTrainingView'
import { allWorkoutsOfTimeline } from '@/lib/training-log/trainingData'
import { CardioWeekCard } from './CardioWeek'
import { TrainingWeekList, type WidgetSize } from './TrainingWeekList'

const VIEWS = [
  { value: 'strength', label: 'Strength' },
  { value: 'cardio', label: 'Cardio' },
] as const

/** For the title of the training card: switches it to cardio, for a client who does any. */
export function TrainingViewTabs({ clientId }: { clientId: string }) {
  const { hasCardio } = useClientTrainingData(clientId).data
  const [view, setView] = useTrainingView(clientId)
  return (
    hasCardio && (
      <SegmentedChoice
        aria-label="Training view"
        value={view}
        options={VIEWS}
        onChange={setView}
        className="phone:order-1 phone:mr-1 phone:basis-full"
      />
    )
  )
}

interface TrainingWidgetProps {
  clientId: string
  size?: WidgetSize
  onOpenCenter: () => void
}

/** The body of the training card on a client's progress board. */
export function TrainingWidget({ clientId, size = 'M', onOpenCenter }: TrainingWidgetProps) {
  const training = useClientTrainingData(clientId)
  const [view] = useTrainingView(clientId)
  const { data, isLoading, hasFailed, isRetrying, retry } = training

  if (isLoading) return <p className="py-6 text-center text-dense text-muted-foreground">Loading...</p>
  if (hasFailed('history')) return <LoadFailed what="The training" busy={isRetrying} onRetry={retry} />
  // Both kinds must be missing, so a client who does only cardio gets past this point. The check
  // comes after the failure check, otherwise a history that failed to load could read as a client
  // without workouts.
  if (allWorkoutsOfTimeline(data).length === 0 && !data.hasCardio) {
    return (
      <div data-widget-empty="true">
        <EmptyState icon={<Dumbbell />} title="No training data yet. Workouts will appear once the client logs one" />
      </div>
    )
  }
  // The chosen view alone is not enough. Without cardio the tabs are hidden, so a remaining
  // 'cardio' choice could not be switched back there; the strength list is shown instead.
  if (view === 'cardio' && data.hasCardio) return <CardioWeekCard data={data} />
  return <TrainingWeekList clientId={clientId} training={training} size={size} onOpenCenter={onOpenCenter} />
}
