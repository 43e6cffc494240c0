/*
 * Renders the items of a calendar day as chips, each with an icon, a label, its state and a menu.
 * CalendarChip does the drawing and knows nothing of the records; SessionChip and ActivityChip
 * translate a workout session or a scheduled activity into its props and decide which menu entries
 * apply. Nothing is stored here: every click goes out through the shared actions object together
 * with the record it concerns. The two record chips are memoized, so they skip a render only while
 * that object and the record keep their identity.
 */
import {
  ArrowRightLeft,
  Ban,
  Check,
  Copy,
  Dumbbell,
  GripVertical,
  HeartPulse,
  type LucideIcon,
  MessageCircle,
  NotebookPen,
  PencilLine,
  RotateCcw,
  TableProperties,
  Trash2,
} from 'lucide-react'
import { memo, type ReactNode } from 'react'
import type { SessionMark } from '@/hooks/client-training/useSessionActions'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { cardioName, firstWords } from '@/lib/client-training/activities/names'
import type { ActivityStatus, ScheduledActivity } from '@/lib/client-training/activities/records'
import { type CalendarSession, canLogSession, sessionNote } from '@/lib/client-training/calendarSessions'
import { DraggableCalendarItem, type DragHandleProps } from './CalendarDragDrop'
import { ACTIVITY_STYLES, isCardioWorkout, SKIPPED_ITEM_CLASS, sessionChipClasses } from './calendarItems'
import { type EventAction, EventActionsButton } from './EventActionsButton'

/** What the calendar does for its items. It stays the same object between renders. */
export interface CalendarActions {
  openSession: (session: CalendarSession) => void
  logSession: (session: CalendarSession) => void
  /**
   * Takes the step to perform, such as 'skip' or 'unskip', whereas an activity is given the status
   * it should end up with.
   */
  markSession: (session: CalendarSession, mark: SessionMark) => void
  viewProgressions: (session: CalendarSession) => void
  duplicateSession: (session: CalendarSession) => void
  removeSession: (session: CalendarSession) => void
  openActivity: (activity: ScheduledActivity) => void
  markActivity: (activity: ScheduledActivity, status: ActivityStatus) => void
  removeActivity: (activity: ScheduledActivity) => void
  /** Asks for another day. */
  moveItem: (item: CalendarItem) => void
  addOn: (day: IsoDay) => void
  openStrategy: (strategyId: string) => void
}

/**
 * The tag lets one move action and one dialog serve both kinds. Narrow on `type` before reading
 * the record.
 */
export type CalendarItem =
  { type: 'session'; session: CalendarSession } | { type: 'activity'; activity: ScheduledActivity }

interface ChipProps {
  icon: LucideIcon
  label: string
  title?: string
  className?: string
  /**
   * Strikes the label through and adds the shared class for skipped items.
   */
  isSkipped?: boolean
  isDone?: boolean
  /** A mark behind the label. */
  mark?: ReactNode
  /**
   * Left out for an item that cannot be dragged. The chip then has no grip, and the label gets the
   * left padding that the grip would have filled.
   */
  handle?: DragHandleProps
  onOpen?: () => void
  menu?: ReactNode
}

/** One item of a day. In a narrow column the name has a line of its own, above the grip and the menu. While it is dragged, the same chip follows the pointer. */
export function CalendarChip({
  icon: Icon,
  label,
  title = label,
  className,
  isSkipped = false,
  isDone = false,
  mark,
  handle,
  onOpen,
  menu,
}: ChipProps) {
  return (
    <div
      className={cn(
        'group/item relative flex items-stretch rounded-[6px] @max-[7.5rem]/day:flex-wrap border text-caption leading-4 max-md:text-sm max-md:leading-5',
        className,
        isSkipped && SKIPPED_ITEM_CLASS,
      )}
    >
      {handle && (
        <span
          {...handle}
          // With the keyboard it is moved by the menu.
          tabIndex={-1}
          aria-hidden
          className="flex w-3.5 shrink-0 cursor-grab items-center justify-center opacity-60 max-md:w-9 @max-[7.5rem]/day:h-6 @max-[7.5rem]/day:w-6"
        >
          <GripVertical className="size-3" />
        </span>
      )}
      <button
        type="button"
        title={title}
        onClick={(event) => {
          // Keeps the click from also reaching handlers on the elements around the chip.
          event.stopPropagation()
          onOpen?.()
        }}
        className={cn(
          'flex min-w-0 flex-1 items-start gap-1 py-0.5 pr-0.5 text-left font-medium max-md:min-h-11 max-md:items-center max-md:gap-2 @max-[7.5rem]/day:order-first @max-[7.5rem]/day:basis-full @max-[7.5rem]/day:px-1.5',
          !handle && 'pl-1.5',
        )}
      >
        <Icon className="mt-0.5 size-3 shrink-0 max-md:mt-0 max-md:size-4" aria-hidden />
        <span className={cn('wrap-anywhere min-w-0', isSkipped && 'line-through')}>{label}</span>
        {(isDone || mark) && (
          <span
            className={cn(
              'flex shrink-0 items-center gap-1',
              // Beside the grip, where the name would otherwise be broken up.
              menu &&
                '@max-[7.5rem]/day:absolute @max-[7.5rem]/day:bottom-0 @max-[7.5rem]/day:left-7 @max-[7.5rem]/day:h-6',
            )}
          >
            {isDone && <Check className="mt-0.5 size-3 max-md:mt-0 max-md:size-4" aria-label="Done" />}
            {mark}
          </span>
        )}
      </button>
      {menu}
    </div>
  )
}

export const sessionIcon = (session: CalendarSession) => (isCardioWorkout(session) ? HeartPulse : Dumbbell)

interface SessionChipProps {
  session: CalendarSession
  /** The client's. */
  today: IsoDay
  /**
   * Without a plan there are no progressions to open, so that menu entry is left out.
   */
  hasPlan: boolean
  actions: CalendarActions
}

/**
 * A planned session can be dragged and has the full menu. One that was only logged has no calendar
 * slot: it gets no grip, and its menu holds the progressions or is missing altogether.
 */
export const SessionChip = memo(function SessionChip({ session, today, hasPlan, actions }: SessionChipProps) {
  const { id, workout_name, status, log_only, other_program } = session
  const isPlanned = !log_only
  const hasWorkout = !session.workout_deleted
  const note = sessionNote(session, today)
  // Progressions belong to the client's current plan, so a session of another program or one whose
  // workout was deleted cannot open them.
  const canSetValues = hasPlan && hasWorkout && !other_program

  // Built outside the full menu because a session that was only logged offers it as its single
  // entry.
  const progressions: EventAction = {
    label: 'View Progressions',
    icon: <TableProperties />,
    onSelect: () => actions.viewProgressions(session),
  }
  const markAs = (label: string, icon: ReactNode, mark: SessionMark): EventAction => ({
    label,
    icon,
    onSelect: () => actions.markSession(session, mark),
  })
  // Each inner array is one group of the menu and may be empty. The status picks the second group:
  // a scheduled session can be completed or skipped, a skipped one unskipped, and a completed one
  // reopened only if nothing was logged. A completed session with a log therefore has no entry
  // there, but can still be moved or removed.
  const menuActions = (): EventAction[][] => [
    canLogSession(session, today)
      ? [{ label: 'Log workout', icon: <NotebookPen />, onSelect: () => actions.logSession(session) }]
      : [],
    [
      ...(status === 'scheduled'
        ? [markAs('Mark Complete', <Check />, 'complete'), markAs('Skip', <Ban />, 'skip')]
        : []),
      ...(status === 'skipped' ? [markAs('Undo skip', <RotateCcw />, 'unskip')] : []),
      ...(status === 'completed' && !session.logged ? [markAs('Undo complete', <RotateCcw />, 'reopen')] : []),
    ],
    [
      {
        label: 'Move to…',
        icon: <ArrowRightLeft />,
        onSelect: () => actions.moveItem({ type: 'session', session }),
      },
      ...(canSetValues ? [progressions] : []),
      ...(hasWorkout
        ? [{ label: 'Duplicate', icon: <Copy />, onSelect: () => actions.duplicateSession(session) }]
        : []),
      {
        label: 'Remove',
        icon: <Trash2 />,
        destructive: true,
        onSelect: () => actions.removeSession(session),
      },
    ],
  ]

  // A function because the grip's props exist only inside the draggable wrapper. A session without
  // a slot calls it with no handle and gets the same chip without a grip.
  const chip = (handle?: DragHandleProps) => (
    <CalendarChip
      icon={sessionIcon(session)}
      label={workout_name}
      title={log_only ? 'Logged workout (no calendar slot)' : workout_name}
      className={sessionChipClasses(session)}
      isSkipped={status === 'skipped'}
      isDone={status === 'completed'}
      mark={
        session.has_feedback && (
          <MessageCircle
            className="mt-0.5 size-3 max-md:mt-0 max-md:size-4"
            aria-label="Has a coach comment or reaction"
            data-testid="calendar-feedback-mark"
          />
        )
      }
      handle={handle}
      onOpen={() => actions.openSession(session)}
      menu={
        (isPlanned || canSetValues) && (
          <EventActionsButton actions={() => (isPlanned ? menuActions() : [[progressions]])} />
        )
      }
    />
  )
  return (
    <div>
      {isPlanned ? (
        <DraggableCalendarItem id={id} type="session">
          {(handle) => chip(handle)}
        </DraggableCalendarItem>
      ) : (
        chip()
      )}
      {note && <p className="px-1 text-micro text-muted-foreground max-md:text-xs">{note}</p>}
      {other_program && (
        <p className="wrap-anywhere px-1 text-micro text-muted-foreground leading-3.5 max-md:text-xs">
          {other_program}
        </p>
      )}
    </div>
  )
})

/** Cardio is told by its name, a message by its hour and its first words. */
export function activityChipLabel({ activity_type, status, config_json }: ScheduledActivity): string {
  // An unknown type gives an empty string. ActivityChip draws nothing for such a type, but this
  // function is also called for the title of the move dialog.
  const usual = ACTIVITY_STYLES[activity_type]?.label ?? ''
  // A cardio activity whose settings yield no name falls back to the label of its type.
  if (activity_type === 'cardio') return cardioName(config_json ?? {}) || usual
  if (activity_type !== 'auto_message') return usual
  const start = firstWords(config_json?.body ?? '')
  // The hour shows only while the message is pending. Once the status changes, or if no time is
  // set, this is falsy and the label is made of the words alone.
  const time = status === 'pending' && config_json?.send_time
  // With a time of 09:00 and the words "Well done", a pending message reads "09:00 · Well done".
  // Without words it is the hour and the usual label, and without an hour the words alone. With
  // neither, the last fallback gives the usual label.
  return (time ? `${time} · ${start || usual}` : start) || usual
}

/** What the coach fills in for the client. */
const isEntered = ({ activity_type }: ScheduledActivity) => activity_type === 'body_stats' || activity_type === 'photos'

/**
 * Opening and the menu both hand the whole activity to the actions, which decide what opens for
 * its type.
 */
export const ActivityChip = memo(function ActivityChip({
  activity,
  actions,
}: {
  activity: ScheduledActivity
  actions: CalendarActions
}) {
  const { id, activity_type, status } = activity
  const style = ACTIVITY_STYLES[activity_type]
  // A type without a style has no icon or colors to draw with, so the item is left out of the day.
  if (!style) return null
  // Body stats and photos can be entered, and later edited, at any status. Marking is offered only
  // while an activity is pending, and not for automatic messages. Moving and removing are offered
  // in every case.
  const menuActions = (): EventAction[][] => [
    isEntered(activity)
      ? [
          {
            label: status === 'completed' ? 'View / Edit' : 'Enter Data',
            icon: <PencilLine />,
            onSelect: () => actions.openActivity(activity),
          },
        ]
      : [],
    status === 'pending' && activity_type !== 'auto_message'
      ? [
          { label: 'Mark Complete', icon: <Check />, onSelect: () => actions.markActivity(activity, 'completed') },
          { label: 'Mark Skipped', icon: <Ban />, onSelect: () => actions.markActivity(activity, 'skipped') },
        ]
      : [],
    [
      {
        label: 'Move to…',
        icon: <ArrowRightLeft />,
        onSelect: () => actions.moveItem({ type: 'activity', activity }),
      },
      { label: 'Remove', icon: <Trash2 />, destructive: true, onSelect: () => actions.removeActivity(activity) },
    ],
  ]
  return (
    <DraggableCalendarItem id={id} type="activity">
      {(handle) => (
        <CalendarChip
          icon={style.icon}
          label={activityChipLabel(activity)}
          className={style.classes}
          isSkipped={status === 'skipped'}
          isDone={status === 'completed'}
          handle={handle}
          onOpen={() => actions.openActivity(activity)}
          menu={<EventActionsButton actions={menuActions} />}
        />
      )}
    </DraggableCalendarItem>
  )
})
