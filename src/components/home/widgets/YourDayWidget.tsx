/*
 * Sums up the coach's own work as one tile each for check-ins, tasks and, where available,
 * suggestions. A tile opens the large view narrowed to its section, and `section` drives both the
 * title and the content there. The small components at the end turn each part of the summary into
 * the tile's text, with a calm note when nothing is left to do. As in the other widgets, one query
 * feeds both sizes.
 */
import { ClipboardCheck, ListTodo, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { preloadable } from '@/components/ui/preloadable'
import { Skeleton } from '@/components/ui/Skeleton'
import { useOrg } from '@/hooks/core/useOrg'
import { useDashboardYourDay } from '@/hooks/home/useDashboardData'
import { formatHoursAgo, longDay } from '@/lib/home/reminders'
import type { YourDaySection, YourDaySummary } from '@/lib/home/yourDay'
import { ActionTile } from '../kit/ActionTile'
import { AvatarStack } from '../kit/AvatarStack'
import { DashboardWidgetFrame } from '../kit/DashboardWidgetFrame'
import { AllClearNote, HintTooltip, NotLoadedNote } from '../kit/notes'
import { WIDGET_ICONS } from '../widgetIcons'
import type { DashboardWidgetProps } from './widget'

const YourDayDetails = preloadable(async () => (await import('../yourDay/YourDayDetails')).YourDayDetails)

/**
 * Titles for the large view when it shows a single section. The tiles carry their own labels, so a
 * renamed section has to be changed in both places.
 */
const SECTION_TITLES: Record<YourDaySection, string> = {
  checkins: 'Check-ins',
  tasks: 'Tasks',
  suggestions: 'Suggestions',
}

/** The coach's own work: check-ins to review, tasks, and what the assistant proposes. */
export function YourDayWidget({ chrome, size, onMessage }: DashboardWidgetProps) {
  const figures = useDashboardYourDay()
  const { data } = figures
  const { permissions } = useOrg()
  const [isLarge, setIsLarge] = useState(false)
  // Null means the whole day, which is what the large view shows when it is opened without a click
  // on a tile.
  const [section, setSection] = useState<YourDaySection | null>(null)
  const today = data && longDay(data.today)
  const missing = figures.isPending ? (
    <Loading />
  ) : (
    <NotLoadedNote query={figures}>Could not load your day right now.</NotLoadedNote>
  )

  const handleLargeChange = (open: boolean) => {
    setIsLarge(open)
    // Without this reset, opening the large view from the frame would show the last clicked
    // section again and not the whole day.
    if (!open) setSection(null)
  }
  // Sets the section along with the open state, so the large view has the right title and content
  // from its first render.
  const openSection = (key: YourDaySection) => {
    setSection(key)
    setIsLarge(true)
  }

  return (
    <DashboardWidgetFrame
      type="day"
      title="Your day"
      icon={WIDGET_ICONS.day}
      subtitle={today}
      goTo={{ to: '/check-ins', label: 'Go to Check-ins' }}
      chrome={chrome}
      maximized={isLarge}
      onMaximizedChange={handleLargeChange}
      maximizedTitle={section ? SECTION_TITLES[section] : undefined}
      maximizedMeta={today}
      preloadMaximized={YourDayDetails.preload}
      maximizedContent={
        data ? (
          <YourDayDetails
            data={data}
            only={section}
            showSuggestions={data.suggestions.available}
            onMessage={onMessage}
          />
        ) : (
          missing
        )
      }
    >
      {data ? (
        <div className="flex flex-1 flex-col gap-2 *:flex-1">
          <ActionTile
            icon={ClipboardCheck}
            tone="info"
            label="Check-ins"
            value={
              permissions.can_view_check_ins ? <CheckInsValue pending={data.checkins.pending} /> : 'Not shared with you'
            }
            trailing={<CheckInPeople checkins={data.checkins} withFaces={size !== 'S'} />}
            onClick={() => openSection('checkins')}
          />
          <ActionTile
            icon={ListTodo}
            tone="warning"
            label="Tasks"
            value={<TasksValue tasks={data.tasks} />}
            onClick={() => openSection('tasks')}
          />
          {data.suggestions.available && (
            <ActionTile
              icon={Sparkles}
              tone="primary"
              label="Suggestions"
              value={
                data.suggestions.waiting > 0 ? (
                  <span className="truncate">
                    <Count>{data.suggestions.waiting}</Count> waiting for your OK
                  </span>
                ) : (
                  <AllClearNote>Nothing waiting</AllClearNote>
                )
              }
              onClick={() => openSection('suggestions')}
            />
          )}
        </div>
      ) : (
        missing
      )}
    </DashboardWidgetFrame>
  )
}

/**
 * Three bars for up to three tiles. They share the height like the tiles do, with `flex-1`, so the
 * widget keeps its shape when the data arrives.
 */
const Loading = () => (
  <div className="flex flex-1 flex-col gap-2" aria-busy="true">
    <Skeleton className="min-h-15 flex-1 rounded-card phone:min-h-20" />
    <Skeleton className="min-h-15 flex-1 rounded-card" />
    <Skeleton className="min-h-15 flex-1 rounded-card" />
  </div>
)

/**
 * Takes a bare number as its child. The overdue count does not use it, because the foreground
 * colour set here would cover the red around it.
 */
const Count = ({ children }: { children: number }) => <b className="font-semibold text-foreground">{children}</b>

function CheckInsValue({ pending }: Pick<YourDaySummary['checkins'], 'pending'>) {
  // Relies on `pending` being ordered with the longest wait first; nothing is sorted here. In
  // another order the number would still be right, but the age after "oldest" would belong to the
  // wrong check-in. An empty list leaves `oldest` undefined and ends in "All reviewed".
  const [oldest] = pending
  if (!oldest) return <AllClearNote>All reviewed</AllClearNote>
  return (
    <span className="whitespace-normal">
      <Count>{pending.length}</Count> to review · oldest {formatHoursAgo(oldest.age_hours)}
    </span>
  )
}

/**
 * The faces belong to the check-ins still to review, the badge to the missed ones. The faces need
 * room: they are left out at size 'S' and hidden by CSS while the frame is narrower than 420px.
 * The badge stays at every size and names the clients in its tooltip.
 */
function CheckInPeople({ checkins, withFaces }: Pick<YourDaySummary, 'checkins'> & { withFaces: boolean }) {
  const { pending, missed } = checkins
  return (
    <span className="flex shrink-0 items-center gap-2">
      {withFaces && (
        <span className="@min-[420px]/frame:flex hidden">
          <AvatarStack people={pending} max={3} />
        </span>
      )}
      {missed.length > 0 && (
        <HintTooltip label={missed.map((row) => row.client_name).join(', ')}>
          <Badge variant="warning">{missed.length} missed</Badge>
        </HintTooltip>
      )}
    </span>
  )
}

function TasksValue({ tasks }: Pick<YourDaySummary, 'tasks'>) {
  // The default covers a summary without an overdue figure, which then counts as none.
  const { due_today: dueToday, overdue = 0 } = tasks
  // From here on at least one number is above zero, so the text cannot end up empty. Two due and
  // one overdue give "2 due today · 1 overdue"; with nothing due today the dot goes too and "1
  // overdue" is left.
  if (dueToday === 0 && overdue === 0) return <AllClearNote>Nothing due today</AllClearNote>
  return (
    <span className="truncate">
      {dueToday > 0 && (
        <>
          <Count>{dueToday}</Count> due today
        </>
      )}
      {dueToday > 0 && overdue > 0 && ' · '}
      {overdue > 0 && (
        <span className="text-destructive">
          <b className="font-semibold">{overdue}</b> overdue
        </span>
      )}
    </span>
  )
}
