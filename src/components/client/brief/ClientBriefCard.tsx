/*
 * Shows the stored brief of a client and lets the coach have it written or refreshed. The query
 * decides between loading, failure, an empty state and the brief itself, and the mutation's state
 * tells the buttons when writing is under way. The injury box and the reply time load their own
 * data by client id, so they don't depend on what the brief says, but they appear only once there
 * is one.
 */
import { formatDistanceToNow, parseISO } from 'date-fns'
import { CircleAlert, FileText, RotateCw, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { useAiCoachBrief, useAiInjuryRadar, useRefreshAiCoachBrief } from '@/hooks/assistant/useAiClientBrief'
import { aiErrorText } from '@/lib/assistant/errors'
import type { ClientBrief, InjuryRadar } from '@/lib/assistant/records'
import { cn } from '@/lib/base/classes'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { ReplyTimeHint } from '../ReplyTimeHint'

/** Who the client is and where the coach stands with them, as the AI wrote it when it was last asked to. */
export function ClientBriefCard({ clientId }: { clientId: string }) {
  const brief = useAiCoachBrief(clientId)
  const { mutate, isPending: isWriting, error } = useRefreshAiCoachBrief(clientId)
  // Wrapped so that the click event doesn't reach mutate as its variables.
  const write = () => mutate()

  if (brief.isLoading) {
    return (
      <p role="status" className="flex items-center justify-center gap-2 py-10 text-muted-foreground text-sm">
        <Spinner />
        Loading
      </p>
    )
  }
  // True only if the first load failed. When a later refetch fails there is still a brief to show,
  // and it stays on screen.
  if (brief.isLoadingError) return <LoadFailed what="The brief" error={brief.error} onRetry={brief.refetch} />
  // A failed request puts an alert above what is already there and replaces nothing: with a brief
  // it says "refreshed", without one "written". An error for which aiErrorText gives no text shows
  // no alert.
  const outage = aiErrorText(error)
  return (
    <div className="flex flex-col gap-4">
      {outage && !isWriting && (
        <Alert>
          The AI is not available right now, so the brief was not {brief.data ? 'refreshed' : 'written'}.
          <span className="block text-muted-foreground">{outage} Try again later.</span>
        </Alert>
      )}
      {brief.data ? (
        <Brief clientId={clientId} brief={brief.data} isWriting={isWriting} onRefresh={write} />
      ) : (
        <EmptyState
          icon={<FileText />}
          title="No brief yet"
          description="A half page on who this client is and where you are with them, built from their check-ins, logs and your notes."
        >
          <Button size="sm" className="mt-2" busy={isWriting} onClick={write}>
            {isWriting ? 'Writing...' : 'Write the brief'}
          </Button>
        </EmptyState>
      )}
    </div>
  )
}

/**
 * The alert role has screen readers announce it when it appears. It serves both the failed request
 * and a brief that came back unreadable.
 */
const Alert = ({ children }: { children: ReactNode }) => (
  <div role="alert" className="flex gap-2 rounded-control bg-warning/11 px-3 py-2 text-dense">
    <CircleAlert className="mt-0.5 size-4 shrink-0 text-warning" aria-hidden="true" />
    <div>{children}</div>
  </div>
)

interface BriefProps {
  clientId: string
  brief: ClientBrief
  /**
   * Disables Refresh and spins its icon, so a second request can't be started from here during the
   * first.
   */
  isWriting: boolean
  onRefresh: () => void
}

/**
 * ReplyTimeHint gets no onPick here, so the reply time is text and not a button.
 */
function Brief({ clientId, brief, isWriting, onRefresh }: BriefProps) {
  const { content, generated_at, stale } = brief
  // A missing headline counts as degraded even without the flag. An alert then takes the
  // headline's place, the age reads "Tried" instead of "Written", and the badge for new material
  // is held back. The other parts still show whatever content they have.
  const isDegraded = content.degraded || !content.headline
  // Worked out on each render, for example "about 3 hours ago"; it doesn't tick on by itself.
  const age = formatDistanceToNow(parseISO(generated_at), { addSuffix: true })
  return (
    <>
      <div className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          {isDegraded ? (
            <Alert>
              The last brief could not be written.
              <span className="block text-muted-foreground">
                The AI's answer came back unreadable. Refresh to try again.
              </span>
            </Alert>
          ) : (
            <h3 className="wrap-anywhere font-semibold text-subtitle leading-6">{content.headline}</h3>
          )}
          <p className="mt-1.5 flex flex-wrap items-center gap-x-2 gap-y-1 text-muted-foreground text-xs">
            {isDegraded ? 'Tried' : 'Written'} {age}
            {stale && !isDegraded && <Badge variant="warning">New material since</Badge>}
            {content.phase && <Badge>{content.phase}</Badge>}
          </p>
        </div>
        <Button variant="outline" size="sm" disabled={isWriting} onClick={onRefresh}>
          <RotateCw className={cn(isWriting && 'animate-spin')} />
          Refresh
        </Button>
      </div>
      {content.trajectory && <p className="wrap-anywhere text-sm">{content.trajectory}</p>}
      <div className="grid gap-3 sm:grid-cols-2">
        <BriefList title="Working" items={content.working} tone="good" />
        <BriefList title="Not working" items={content.not_working} tone="bad" />
        <BriefList title="Handle with care" items={content.sensitivities} tone="warn" />
        <BriefList title="Constraints" items={content.logistics} tone="plain" />
      </div>
      <InjuryRadarBox clientId={clientId} />
      <ReplyTimeHint clientId={clientId} />
      {content.open_questions?.length > 0 && (
        <section>
          <h4 className="font-semibold text-dense">Still unknown</h4>
          <ul className="mt-1 list-disc pl-5 text-dense">
            {content.open_questions.map((question) => (
              <li key={question}>{question}</li>
            ))}
          </ul>
        </section>
      )}
    </>
  )
}

/**
 * Whole class names, because Tailwind generates just those it finds written out in the source. One
 * put together from a tone would get no color.
 */
const BRIEF_TONE_BORDERS = {
  good: 'border-success',
  bad: 'border-destructive',
  warn: 'border-warning',
  plain: 'border-border',
}

interface BriefListProps {
  title: string
  items: string[] | undefined
  tone: keyof typeof BRIEF_TONE_BORDERS
}

function BriefList({ title, items = [], tone }: BriefListProps) {
  // A list that the content lacks defaults to an empty one, and an empty one takes its heading
  // with it. The grid then holds just the lists with something in them.
  if (items.length === 0) return null
  return (
    <section className={cn('border-l-2 pl-3', BRIEF_TONE_BORDERS[tone])}>
      <h4 className="font-semibold text-dense">{title}</h4>
      <ul className="mt-1 flex flex-col gap-1 text-dense">
        {items.map((item) => (
          <li key={item} className="wrap-anywhere">
            {item}
          </li>
        ))}
      </ul>
    </section>
  )
}

/**
 * With three drops, the first two are shown, in the order they came.
 */
const MOST_LOAD_DROPS = 2

/** Pain that the client keeps mentioning. */
function InjuryRadarBox({ clientId }: { clientId: string }) {
  const { data: radar } = useAiInjuryRadar(clientId)
  // No data covers both loading and a failed request, so the box stays away without a message of
  // its own.
  if (!radar || radar.level === 'none') return null
  // Two looks for the levels that get this far: "high" is red and speaks of falling numbers, any
  // other is yellow and speaks of a niggle.
  const isHigh = radar.level === 'high'
  return (
    <section className={cn('rounded-control px-3 py-2 text-dense', isHigh ? 'bg-destructive/11' : 'bg-warning/11')}>
      <h4 className="flex items-center gap-1.5 font-semibold">
        <TriangleAlert
          className={cn('size-4 shrink-0', isHigh ? 'text-destructive' : 'text-warning')}
          aria-hidden="true"
        />
        Worth a look: {isHigh ? 'repeated discomfort with falling numbers' : 'a niggle, mentioned more than once'}
      </h4>
      <ul className="mt-1">
        {radarLines(radar).map((line) => (
          <li key={line}>{line}</li>
        ))}
      </ul>
    </section>
  )
}

/**
 * Regions come first, then the drops. A key lower_back with the value 3 gives "lower back:
 * mentioned 3 times in 3 weeks". Each line is also its own React key in the list.
 */
const radarLines = ({ regions, load_drops }: InjuryRadar) => [
  ...Object.entries(regions).map(
    ([region, mentions]) => `${region.replaceAll('_', ' ')}: mentioned ${mentions} times in 3 weeks`,
  ),
  ...load_drops
    .slice(0, MOST_LOAD_DROPS)
    .map(({ exercise, from, to, date }) => `${exercise}: ${from} → ${to} on ${formatDayLabel(date)}`),
]
