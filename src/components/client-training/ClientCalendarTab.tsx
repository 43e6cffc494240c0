/*
 * Draws a client's calendar and turns what the coach does on it into dialogs or changes.
 * useClientCalendar supplies the month, the weeks, the items and the loading state. Clicks come
 * back from the grid through one actions object, which opens a dialog or starts a change. A drag
 * takes its own path: the item is looked up by type and id, held while the pointer moves, and
 * passed with its new day to the same move function that the dialogs get.
 */
import { DndContext, DragOverlay, PointerSensor, useSensor, useSensors } from '@dnd-kit/core'
import { type ReactNode, useEffect, useMemo, useState } from 'react'
import { useLocation } from 'react-router'
import { hasScrollPosition } from '@/components/core/scrollPositions'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { useCountPhotos, useDeleteActivity, useSetActivityStatus } from '@/hooks/client-training/useActivities'
import { useClientCalendar } from '@/hooks/client-training/useClientCalendar'
import { useMoveItem } from '@/hooks/client-training/useMoveItem'
import { usePlanRunning } from '@/hooks/client-training/usePlanRunning'
import { useSessionActions } from '@/hooks/client-training/useSessionActions'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { useLatest } from '@/hooks/useLatest'
import { type IsoDay, toIsoDate } from '@/lib/base/dates'
import type { ScheduledActivity } from '@/lib/client-training/activities/records'
import type { CalendarPhase } from '@/lib/client-training/records'
import type { ProgressionBasis, RunMode } from '@/lib/program/records'
import {
  activityChipLabel,
  type CalendarActions,
  CalendarChip,
  type CalendarItem,
  sessionIcon,
} from './calendar/CalendarChips'
import { CalendarDialogs, useCalendarDialogs } from './calendar/CalendarDialogs'
import { type CalendarDragData, dayOfDrop } from './calendar/CalendarDragDrop'
import { CalendarGrid } from './calendar/CalendarGrid'
import { CalendarToolbar, RunStrip } from './calendar/CalendarToolbar'
import { ACTIVITY_STYLES, ADD_ACTIVITY_MENU, ADD_KIND_OF_MENU, sessionChipClasses } from './calendar/calendarItems'
import { MobileCalendarBar } from './calendar/MobileCalendarBar'
import { RemovePhotosDialog } from './calendar/RemovePhotosDialog'

export interface ClientCalendarTabProps {
  clientId: string
  orgId: string
  clientName: string
  /** The main plan; nothing for a client without one. */
  planId: string | null
  planStartDate: string | null
  phases: CalendarPhase[]
  /** Whether there is a plan isn't known yet. */
  isPlanPending?: boolean
}

/** Pixels that the pointer moves before a press becomes a drag. */
const DRAG_DISTANCE = 5

/** A client's calendar: workouts, and all else that is planned for them. */
export function ClientCalendarTab(props: ClientCalendarTabProps) {
  const { clientId, planId, phases } = props
  // The client's day, not the coach's: the two can differ across time zones.
  const today = useClientToday(clientId)
  const calendar = useClientCalendar({ ...props, today })
  const { month, showMonth, weeks, runInfo, sessions, activities, isLoading, failed, retry } = calendar
  const isPhone = usePhoneLayout()
  const dialogs = useCalendarDialogs()
  const sessionActions = useSessionActions(clientId)
  const setActivityStatus = useSetActivityStatus()
  const deleteActivity = useDeleteActivity()
  const countPhotos = useCountPhotos()
  const removePhotos = useDialog<{ activity: ScheduledActivity; photoCount: number }>()
  // Photos are counted before an activity that asks for them is removed. With none the removal
  // goes ahead, with one or more the dialog asks first. If the count fails, nothing is removed,
  // since both ways start from its success.
  function removeActivity(activity: ScheduledActivity) {
    if (activity.activity_type !== 'photos') return deleteActivity.mutate(activity)
    countPhotos.mutate(activity, {
      onSuccess: (photoCount) =>
        photoCount > 0 ? removePhotos.show({ activity, photoCount }) : deleteActivity.mutate(activity),
    })
  }
  const { move, isLocked } = useMoveItem(clientId)
  const running = usePlanRunning(clientId, planId)

  // On a phone a month is many screens long: it opens at today, unless the way back leads to where the coach was.
  const { key, search } = useLocation()
  // A stored scroll position alone isn't enough: it could have been left on another tab, so the
  // address must name the calendar too.
  const isReturn = hasScrollPosition(key) && new URLSearchParams(search).get('tab') === 'calendar'
  // The value is settled on the first render. A wide layout starts without seeking.
  const [isSeekingToday, seekToday] = useState(isPhone && !isReturn)
  // Waits for the loading to end, as the days aren't on the page before. The flag is then cleared,
  // so a later reload or a new day doesn't pull the coach away from where they have scrolled.
  useEffect(() => {
    if (!isSeekingToday || isLoading) return
    document.querySelector(`[data-day="${today}"]`)?.scrollIntoView({ block: 'center' })
    seekToday(false)
  }, [isSeekingToday, isLoading, today])
  // Scrolls only when the chosen day is today itself. If today is 15 March, choosing 1 March shows
  // the month and leaves the scroll position alone.
  function selectMonth(day: Date) {
    showMonth(day)
    seekToday(toIsoDate(day) === today)
  }

  // The handlers below read this at the moment of the click, so they work with the current dialogs
  // and locks although they were created earlier.
  const latest = useLatest({ dialogs, sessionActions, setActivityStatus, removeActivity, isLocked })
  // Depends on latest alone, so the grid gets the same object from render to render. With the
  // dialogs as dependencies it would change whenever one of them opens.
  const actions = useMemo<CalendarActions>(() => {
    const now = () => latest.current
    return {
      openSession: (session) => now().dialogs.openSession(session),
      logSession: (session) => now().dialogs.log.show(session),
      markSession: (session, mark) => now().sessionActions.mark({ session, mark }),
      viewProgressions: (session) => now().dialogs.progressions.show(session),
      duplicateSession: (session) => now().sessionActions.duplicate(session),
      removeSession: (session) => now().sessionActions.remove(session),
      openActivity: (activity) => now().dialogs.openActivity(activity),
      markActivity: ({ id }, status) => now().setActivityStatus.mutate({ id, status }),
      removeActivity: (activity) => now().removeActivity(activity),
      // A locked item is passed over silently: no dialog opens.
      moveItem: (item) => !now().isLocked(item) && now().dialogs.move.show(item),
      addOn: (date: IsoDay) => now().dialogs.add.show({ date }),
      openStrategy: (id) => now().dialogs.diet.show(id),
    }
  }, [latest])

  // Until the run information is there, or without a plan, the mode counts as "calendar".
  const runMode = runInfo?.run_mode ?? 'calendar'
  // Another mode goes through a dialog first, and the current one does nothing.
  const chooseRunMode = (mode: RunMode) => mode !== runMode && dialogs.runMode.show(mode)
  // A missing basis counts as "week", so choosing "week" then changes nothing. Where values are
  // stored for the present basis the dialog comes first, otherwise the change is made at once.
  function chooseBasis(basis: ProgressionBasis) {
    if (basis === (runInfo?.progression_basis ?? 'week')) return
    if (runInfo?.basis_values) dialogs.basis.show(basis)
    else running.changeBasis.mutate(basis)
  }
  const canRotate = Boolean(planId) && phases.length > 0

  // A drag carries just a type and an id. The type is checked before the id, so that a session and
  // an activity with equal ids can't be mixed up. An item that has gone from the lists gives
  // undefined, and nothing is dragged.
  function itemOf({ type, id }: CalendarDragData): CalendarItem | undefined {
    const session = type === 'session' && sessions.find((one) => one.id === id)
    if (session) return { type: 'session', session }
    const activity = type === 'activity' && activities.find((one) => one.id === id)
    return activity ? { type: 'activity', activity } : undefined
  }

  // On a wide layout the strip and the toolbar wait for the plan and then appear together, so
  // neither pushes the other down. The grid stays away while loading and after a failure, so that
  // an empty calendar isn't mistaken for one without plans.
  return (
    <div className="flex flex-col gap-3 pb-6">
      {isPhone ? (
        <MobileCalendarBar
          currentMonth={month}
          today={today}
          onSelectMonth={selectMonth}
          hasPlan={Boolean(planId)}
          runInfo={runInfo}
          onRunMode={chooseRunMode}
          onBasis={chooseBasis}
          canRotate={canRotate}
          onRotate={() => dialogs.rotate.show()}
          onClear={() => dialogs.clear.show()}
          onFatigue={() => dialogs.fatigue.show()}
          onDiet={() => dialogs.diet.show(null)}
          activityOptions={ADD_ACTIVITY_MENU}
          onAddActivity={(key) => dialogs.add.show({ kind: ADD_KIND_OF_MENU[key] })}
        />
      ) : calendar.isPlanLoading ? null : (
        <>
          {planId && runInfo && (
            <RunStrip
              runInfo={runInfo}
              onRunMode={chooseRunMode}
              onBasis={chooseBasis}
              onRotate={canRotate ? () => dialogs.rotate.show() : undefined}
            />
          )}
          <CalendarToolbar
            month={month}
            today={today}
            onSelectMonth={selectMonth}
            onClear={() => dialogs.clear.show()}
            onFatigue={planId ? () => dialogs.fatigue.show() : undefined}
            onDiet={() => dialogs.diet.show(null)}
            onAdd={() => dialogs.add.show({})}
          />
        </>
      )}
      {failed && <LoadFailed what="The calendar" error={failed.error} onRetry={retry} busy={failed.isFetching} />}
      {isLoading && (
        <div className="flex justify-center py-24">
          <Spinner label="Loading the calendar" className="size-6" />
        </div>
      )}
      {!isLoading && !failed && (
        <CalendarDragArea itemOf={itemOf} onMove={move}>
          <CalendarGrid weeks={weeks} today={today} hasPlan={Boolean(planId)} actions={actions} />
        </CalendarDragArea>
      )}
      {removePhotos.subject && (
        <RemovePhotosDialog {...removePhotos.props} {...removePhotos.subject} removing={deleteActivity} />
      )}
      <CalendarDialogs {...props} dialogs={dialogs} calendar={calendar} running={running} today={today} onMove={move} />
    </div>
  )
}

interface CalendarDragAreaProps {
  /**
   * Undefined when the item is no longer there.
   */
  itemOf: (data: CalendarDragData) => CalendarItem | undefined
  /**
   * Called for a drop on a day, also when it is the day the item came from.
   */
  onMove: (item: CalendarItem, day: IsoDay) => void
  children: ReactNode
}

/** Items are dragged by their grip from day to day. Only what follows the pointer renders meanwhile. */
function CalendarDragArea({ itemOf, onMove, children }: CalendarDragAreaProps) {
  // Kept here and not in the tab: when it changes, the children are still the same elements, and
  // React needn't render the grid again for them.
  const [dragged, setDragged] = useState<CalendarItem>()
  // A press that moves less than this stays a click, so the items can still be opened.
  const sensors = useSensors(useSensor(PointerSensor, { activationConstraint: { distance: DRAG_DISTANCE } }))
  return (
    <DndContext
      sensors={sensors}
      onDragStart={({ active }) => setDragged(itemOf(active.data.current as CalendarDragData))}
      onDragCancel={() => setDragged(undefined)}
      onDragEnd={({ over }) => {
        // Dropped outside the calendar there is no target and so no day. The item then stays where
        // it was, and the chip under the pointer is cleared all the same.
        const day = dayOfDrop(over?.id)
        if (dragged && day) onMove(dragged, day)
        setDragged(undefined)
      }}
    >
      {children}
      <DragOverlay dropAnimation={null}>{dragged && <DraggedChip item={dragged} />}</DragOverlay>
    </DndContext>
  )
}

/**
 * Draws the copy under the pointer with the same icon, label and colours as the item in the grid.
 * The card background and the shadow lift it off the days beneath.
 */
function DraggedChip({ item }: { item: CalendarItem }) {
  if (item.type === 'session') {
    const { session } = item
    return (
      <CalendarChip
        icon={sessionIcon(session)}
        label={session.workout_name}
        className={`${sessionChipClasses(session)} bg-card shadow-float`}
      />
    )
  }
  // An activity type without a style has no icon to show, so nothing follows the pointer. The drag
  // itself goes on.
  const style = ACTIVITY_STYLES[item.activity.activity_type]
  if (!style) return null
  return (
    <CalendarChip
      icon={style.icon}
      label={activityChipLabel(item.activity)}
      className={`${style.classes} bg-card shadow-float`}
    />
  )
}
