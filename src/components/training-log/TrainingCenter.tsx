/*
 * Composes the training area of one client as five tabs under a strip that sets the time range.
 * Training data and status are loaded once here and handed down, so the overview, workouts and
 * cardio tabs read the same training state. The strip reports the range choice and the chosen
 * block back to this component, which turns them into the range that both the strip and the
 * overview show. Opening a workout or exercise goes through callbacks from two hooks, whose
 * windows are rendered outside the tab panels.
 */
import { useEffect, useState } from 'react'
import { CenterScrollArea } from '@/components/ui/board/CenterScrollArea'
import { preloadCharts } from '@/components/ui/chart/Chart'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { useClientTrainingData } from '@/hooks/training-log/useClientTrainingData'
import { useTrainingStatus } from '@/hooks/training-log/useTrainingStatus'
import type { TimelineBlock } from '@/lib/client-training/records'
import { type RangeChoice, trainingRange } from '@/lib/training-log/trainingStatus'
import { CardioTab } from './CardioTab'
import { ExercisesTab } from './ExercisesTab'
import { TrainingOverview } from './TrainingOverview'
import { TrainingStrip } from './TrainingStrip'
import { useTrainingDialogs } from './useTrainingDialogs'
import { useWorkoutWindow } from './useWorkoutWindow'
import { WorkoutDataTable } from './WorkoutDataTable'
import { WorkoutsTab } from './WorkoutsTab'

interface TrainingCenterProps {
  clientId: string
  orgId: string
  /** The training block to open at. */
  initialBlockId?: string | null
}

/**
 * The keys are the tab values, so each must match the value of a TabsContent below. Their order
 * here is the order of the triggers.
 */
const TABS = {
  overview: 'Overview',
  workouts: 'Workouts',
  cardio: 'Cardio',
  progressions: 'Workout Progressions',
  exercises: 'Exercises',
}

/** The whole of a client's training: progress, observations, volume, every workout and every exercise. */
export function TrainingCenter({ clientId, orgId, initialBlockId }: TrainingCenterProps) {
  const training = useClientTrainingData(clientId)
  const status = useTrainingStatus(clientId, orgId)
  const [choice, setChoice] = useState<RangeChoice>('phase')
  // Until the coach chooses one, or none, it is the block of the link.
  const [chosenBlock, setChosenBlock] = useState<TimelineBlock | null>()
  // Looked up anew on each render, because the timeline may still be missing on the first one.
  // Without a link, or with an id that no plan holds, this is undefined.
  const linkedBlock = status.timeline?.plans.flatMap((plan) => plan.blocks).find(({ id }) => id === initialBlockId)
  // Undefined means the coach has not touched the choice yet, null that the block was cleared.
  // Opened from a link to block A, the page shows A; after clearing it, null wins over the link
  // and A does not come back.
  const block = chosenBlock === undefined ? (linkedBlock ?? null) : chosenBlock

  useEffect(preloadCharts, [])

  // The overview gets its axis from the same two values: phase weeks only for the choice 'phase'
  // without a block, dates otherwise.
  const range = trainingRange(choice, status.today, status.currentPhase, status.timeline, block)
  // This local name hides the browser's global window within the component; here it is the element
  // rendered after the tabs.
  const { window, openWorkout } = useWorkoutWindow(clientId, training.data)
  const { dialogs, openExercise } = useTrainingDialogs(clientId, training.data)

  return (
    <Tabs defaultValue="overview" className="flex h-full min-h-0 flex-col gap-3">
      <TabsList className="shrink-0 self-start">
        {Object.entries(TABS).map(([value, label]) => (
          <TabsTrigger key={value} value={value}>
            {label}
          </TabsTrigger>
        ))}
      </TabsList>
      <TrainingStrip
        status={status}
        range={range}
        choice={choice}
        onChoice={setChoice}
        block={block}
        onBlock={setChosenBlock}
      />
      <TabsContent value="overview" className={TAB_CLASS}>
        <CenterScrollArea>
          <TrainingOverview
            clientId={clientId}
            orgId={orgId}
            range={range}
            axis={choice === 'phase' && !block ? 'phase' : 'dates'}
            block={block}
            training={training}
            onOpenExercise={openExercise}
            onOpenWorkout={openWorkout}
          />
        </CenterScrollArea>
      </TabsContent>
      <TabsContent value="workouts" className={TAB_CLASS}>
        <CenterScrollArea>
          <WorkoutsTab training={training} onOpenWorkout={openWorkout} />
        </CenterScrollArea>
      </TabsContent>
      <TabsContent value="cardio" className={TAB_CLASS}>
        <CenterScrollArea>
          <CardioTab clientId={clientId} training={training} />
        </CenterScrollArea>
      </TabsContent>
      <TabsContent value="progressions" className={TAB_CLASS}>
        <CenterScrollArea>
          <WorkoutDataTable clientId={clientId} />
        </CenterScrollArea>
      </TabsContent>
      <TabsContent value="exercises" className={TAB_CLASS}>
        <ExercisesTab clientId={clientId} />
      </TabsContent>
      {window}
      {dialogs}
    </Tabs>
  )
}

/** The content scrolls, the tabs stay. */
const TAB_CLASS = '@container mt-0 flex min-h-0 flex-1 flex-col data-[state=inactive]:hidden'
