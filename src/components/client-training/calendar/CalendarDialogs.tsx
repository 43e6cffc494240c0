/*
 * Holds the open state of the calendar's dialogs and renders them. The hook gives each dialog its
 * own state with the record it was opened for, its subject; the calendar calls the hook, opens
 * dialogs through the result and passes that same result to CalendarDialogs, which turns subjects
 * into props. Dialogs that change how a program runs sit in a component of their own, rendered
 * only when there is a plan. Writes are left to the dialogs and to the callbacks passed in.
 */
import { Suspense, useMemo } from 'react'
import { NutritionAdjustmentDialog } from '@/components/client-nutrition/NutritionAdjustmentDialog'
import { ProgressionsGrid } from '@/components/program/progressions/ProgressionsGrid'
import { RotateWorkoutsDialog } from '@/components/program/RotateWorkoutsDialog'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { preloadable } from '@/components/ui/preloadable'
import type { ClientCalendar } from '@/hooks/client-training/useClientCalendar'
import type { usePlanRunning } from '@/hooks/client-training/usePlanRunning'
import { useDialog } from '@/hooks/useDialog'
import type { IsoDay } from '@/lib/base/dates'
import type { ScheduledActivity } from '@/lib/client-training/activities/records'
import { toMondayIndex } from '@/lib/client-training/activities/repeat'
import type { CalendarEvent } from '@/lib/client-training/calendarEvents'
import type { CalendarSession } from '@/lib/client-training/calendarSessions'
import { programWeekNumber } from '@/lib/client-training/planWeeks'
import { phaseWeeks } from '@/lib/program/editor'
import type { SessionOverrides } from '@/lib/program/progressions/sessionOverrides'
import type { ProgressionBasis, RunMode } from '@/lib/program/records'
import type { LogTarget } from '@/lib/training-log/logForm'
import { CalendarEventPreview } from '../CalendarEventPreview'
import type { ClientCalendarTabProps } from '../ClientCalendarTab'
import { RestDaysDialog } from '../dialogs/RestDaysDialog'
import { AddActivityDialog } from './AddActivityDialog'
import { BodyStatsEntryDialog } from './BodyStatsEntryDialog'
import { activityChipLabel, type CalendarItem } from './CalendarChips'
import { CalendarRunModeDialog } from './CalendarRunModeDialog'
import { ClearCalendarDialog } from './ClearCalendarDialog'
import { type AddActivityKind, isCardioWorkout } from './calendarItems'
import { MoveItemDialog } from './MoveItemDialog'
import { ProgressPhotoUploadDialog } from './ProgressPhotoUploadDialog'

/**
 * The dynamic import lets the bundler split the log form from the calendar's code. It is rendered
 * inside Suspense and only after it was first opened.
 */
const LogWorkoutDialog = preloadable(
  async () => (await import('@/components/training-log/LogWorkoutDialog')).LogWorkoutDialog,
)

/** What the calendar has open above itself. */
export function useCalendarDialogs() {
  // Both parts are optional: the dialog can open with a day, a kind, both or neither already
  // chosen.
  const add = useDialog<{ date?: IsoDay; kind?: AddActivityKind }>()
  const bodyStats = useDialog<ScheduledActivity>()
  const photos = useDialog<ScheduledActivity>()
  const preview = useDialog<CalendarEvent>()
  const log = useDialog<CalendarSession>()
  const progressions = useDialog<CalendarSession>()
  const move = useDialog<CalendarItem>()
  // The subject is the mode to change to, not the current one. The same holds for the basis below.
  const runMode = useDialog<RunMode>()
  const basis = useDialog<ProgressionBasis>()
  /** On a strategy, or on the list. */
  const diet = useDialog<string | null>()
  const rotate = useDialog()
  const clear = useDialog()
  const fatigue = useDialog()
  return {
    add,
    bodyStats,
    photos,
    preview,
    log,
    progressions,
    move,
    runMode,
    basis,
    diet,
    rotate,
    clear,
    fatigue,
    // Turns a session into the event that the preview understands. A deleted workout passes null
    // as its workout id, so the preview is not pointed at something that is gone. A session that
    // exists only as a log counts as logged even if its own flag is not set.
    openSession: (session: CalendarSession) =>
      preview.show({
        kind: 'workout',
        sessionId: session.id,
        date: session.scheduled_date,
        name: session.workout_name,
        workoutSessionId: session.workout_deleted ? null : session.source_workout_session_id,
        logged: Boolean(session.logged || session.log_only),
        cardio: isCardioWorkout(session),
        overrides: overridesOf(session),
      }),
    openActivity: (activity: ScheduledActivity) => {
      // Body stats and photos open their entry form directly, since the coach fills them in. Other
      // types only have something to show and go to the preview.
      if (activity.activity_type === 'body_stats') bodyStats.show(activity)
      else if (activity.activity_type === 'photos') photos.show(activity)
      else preview.show({ kind: 'activity', activity })
    },
  }
}

interface CalendarDialogsProps extends ClientCalendarTabProps {
  /**
   * Comes from the caller and is not created here. A second call of the hook would make separate
   * state, and dialogs opened by the calendar would never show.
   */
  dialogs: ReturnType<typeof useCalendarDialogs>
  calendar: ClientCalendar
  running: ReturnType<typeof usePlanRunning>
  /** The client's. */
  today: IsoDay
  /**
   * Receives the item together with the chosen day, because the move dialog itself knows only a
   * name and a date.
   */
  onMove: (item: CalendarItem, day: IsoDay) => void
}

export function CalendarDialogs({ dialogs, calendar, running, today, onMove, ...props }: CalendarDialogsProps) {
  // The rest props are read here and also passed on whole to PlanDialogs, so a new prop of the
  // calendar tab reaches both.
  const { clientId, orgId, clientName, planId, planStartDate, phases } = props
  const { month, weekStartsOn, runInfo } = calendar
  const { add, bodyStats, photos, preview, log, progressions, move, diet } = dialogs
  const person = { clientId, orgId }
  // Held in a constant so that its type stays narrowed inside the callback that runs when a day is
  // picked.
  const moving = move.subject
  const grid = progressions.subject
  // Dialogs whose props are read from a subject are mounted only while there is one. The preview
  // stays mounted and is given null whenever it is closed, even if its last subject is still set.
  // The dialog for clearing prefers the client's today from the run info and uses the prop until
  // that has loaded.
  return (
    <>
      <AddActivityDialog
        {...add.props}
        {...person}
        planId={planId}
        programStartDate={planStartDate}
        phases={phases}
        weekStartsOn={weekStartsOn}
        today={today}
        initialDate={add.subject?.date}
        initialKind={add.subject?.kind}
      />
      {bodyStats.subject && (
        <BodyStatsEntryDialog
          {...bodyStats.props}
          {...person}
          date={bodyStats.subject.scheduled_date}
          activityId={bodyStats.subject.id}
          metricKeys={bodyStats.subject.config_json?.metric_keys}
        />
      )}
      {photos.subject && (
        <ProgressPhotoUploadDialog
          {...photos.props}
          {...person}
          date={photos.subject.scheduled_date}
          activityId={photos.subject.id}
          poseIds={photos.subject.config_json?.pose_ids}
        />
      )}
      <CalendarEventPreview
        clientId={clientId}
        event={preview.props.open ? (preview.subject ?? null) : null}
        onClose={preview.close}
      />
      {log.wasOpened && (
        <Suspense>
          <LogWorkoutDialog {...log.props} {...person} target={log.subject ? logTargetOf(log.subject) : null} />
        </Suspense>
      )}
      {planId && grid && (
        <ProgressionsGrid
          {...progressions.props}
          planId={planId}
          workoutSessionId={grid.source_workout_session_id}
          workoutName={grid.workout_name}
        />
      )}
      {moving && (
        <MoveItemDialog
          {...move.props}
          name={moving.type === 'session' ? moving.session.workout_name : activityChipLabel(moving.activity)}
          date={(moving.type === 'session' ? moving.session : moving.activity).scheduled_date}
          onMove={(day) => onMove(moving, day)}
        />
      )}
      <ClearCalendarDialog
        {...dialogs.clear.props}
        clientId={clientId}
        month={month}
        planStartDate={planStartDate}
        weekStartsOn={weekStartsOn}
        today={runInfo?.client_today ?? today}
      />
      <NutritionAdjustmentDialog
        {...diet.props}
        {...person}
        clientName={clientName}
        initialStrategyId={diet.subject ?? null}
      />
      {planId && <PlanDialogs {...props} planId={planId} dialogs={dialogs} calendar={calendar} running={running} />}
    </>
  )
}

/**
 * Null stands for a session without overrides. The preview and the log form both get them from
 * here, so they start from the same values.
 */
const overridesOf = ({ metadata_json }: CalendarSession) =>
  (metadata_json?.overrides as SessionOverrides | undefined) ?? null

/**
 * Describes the session for the log form. A session without a time zone is logged in UTC.
 */
const logTargetOf = (session: CalendarSession): LogTarget => ({
  kind: 'session',
  session: {
    id: session.id,
    date: session.scheduled_date,
    timezone: session.timezone ?? 'UTC',
    name: session.workout_name,
    workoutSessionId: session.source_workout_session_id,
    planId: session.client_plan_id,
    cardio: isCardioWorkout(session),
    overrides: overridesOf(session),
  },
})

/**
 * The intersection narrows the tab's plan id to a plain string, so the dialogs below need no
 * check. The caller has to render them only when a plan exists.
 */
type PlanDialogsProps = ClientCalendarTabProps &
  Pick<CalendarDialogsProps, 'dialogs' | 'calendar' | 'running'> & { planId: string }

/** Those that change how the program runs. */
function PlanDialogs({ dialogs, calendar, running, planId, ...props }: PlanDialogsProps) {
  const { clientId, orgId, clientName, planStartDate, phases } = props
  const { runInfo, weekStartsOn } = calendar
  const { runMode, basis, rotate, fatigue } = dialogs
  // Weeks and workouts are joined by position, which needs phaseWeeks to return one entry per
  // phase in the same order. The memo keeps the list's identity until the phases change.
  const blocks = useMemo(
    () =>
      phaseWeeks(phases).map(({ id, name, firstWeek, lastWeek }, at) => ({
        id,
        name,
        startWeek: firstWeek,
        endWeek: lastWeek,
        workouts: phases[at]!.workouts,
      })),
    [phases],
  )
  // Missing until the run info has loaded, and week 1 is assumed then. The rotation starts at the
  // first phase that has not ended: with phases ending in weeks 4 and 8, week 5 picks the second.
  // After week 8 none matches and no phase is preselected.
  const week = runInfo && programWeekNumber(planStartDate, runInfo.client_today, weekStartsOn)
  // The subject is the basis being changed to, so this is the one being left. Changing to 'cycle'
  // tells the coach that values set per week stay saved but stop applying.
  const other = basis.subject === 'cycle' ? 'week' : 'cycle'
  // The run mode dialog needs both the run info and a chosen mode, and the rotation needs at least
  // one phase. The confirmation stays mounted without a subject; its confirm handler relies on
  // being reached only after a basis was chosen.
  return (
    <>
      {runInfo && runMode.subject && (
        <CalendarRunModeDialog
          {...runMode.props}
          clientId={clientId}
          planId={planId}
          mode={runMode.subject}
          runInfo={runInfo}
        />
      )}
      <ConfirmDialog
        {...basis.props}
        title={`Change to per ${basis.subject}?`}
        description={`Progressions and Fatigue set per ${other} stay saved but do not apply per ${basis.subject}. Change to per ${basis.subject}?`}
        confirmLabel="Change"
        onConfirm={() => running.changeBasis.mutateAsync(basis.subject!)}
      />
      {phases.length > 0 && (
        <RotateWorkoutsDialog
          {...rotate.props}
          title={clientName ? `${clientName}'s program` : 'Program'}
          blocks={blocks}
          // Nothing can be placed in phases that are over.
          initialBlockId={blocks.find(({ endWeek }) => endWeek >= (week ?? 1))?.id}
          initialDays={runInfo?.days_guess.map(toMondayIndex)}
          replaceNote="Upcoming workouts without a log on these weeks are replaced; past ones and rest days stay."
          onPlace={running.rotate.mutateAsync}
        />
      )}
      <RestDaysDialog
        {...fatigue.props}
        planId={planId}
        clientId={clientId}
        orgId={orgId}
        clientName={clientName}
        weekStartsOn={weekStartsOn}
      />
    </>
  )
}
