/*
 * Shows a client's check-ins one at a time, with buttons to step through them, open one in full or
 * compare it with a neighbour. The outer component loads and sorts the list and deals with a
 * missing permission, loading, failure and emptiness, so `CheckIns` can count on at least one
 * entry. `CheckIns` holds which one is chosen, and `CheckInBody` draws its answers in a scrolling
 * area with a button for what is still below.
 */
import { CalendarDays, ChevronLeft, ChevronRight, ClipboardCheck } from 'lucide-react'
import { useMemo, useRef, useState } from 'react'
import { CoachReplySection } from '@/components/chat/reply/CoachReplySection'
import { ReplyStatusBadge } from '@/components/chat/reply/ReplyStatusBadge'
import { CheckInsNotShared } from '@/components/forms/checkIns/CheckInsNotShared'
import { SubmissionAnswersDialog } from '@/components/forms/SubmissionAnswersDialog'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useClientCheckIns } from '@/hooks/client/useClientCheckIns'
import { useOrg } from '@/hooks/core/useOrg'
import { useClientClock } from '@/hooks/goals/useClientToday'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { toIsoDate } from '@/lib/base/dates'
import { formatMonthDayYear } from '@/lib/base/dayTexts'
import { pluralize } from '@/lib/base/text'
import { questionLabel } from '@/lib/forms/answers'
import { checkInReplyStatus, isReplyUnknown } from '@/lib/forms/checkInReply'
import { formSectionsOf } from '@/lib/forms/fieldOrder'
import type { FormSubmission } from '@/lib/forms/records'
import { CheckInAnswer } from './CheckInAnswer'
import { CompareCheckInsDialog } from './CompareCheckInsDialog'
import { useMoreBelow } from './useMoreBelow'

/** Pictures and videos have widgets of their own. */
const LATEST_CHECKIN_HIDDEN_TYPES = ['progress_photos', 'photo', 'form_video']

interface LatestCheckInWidgetProps {
  clientId: string
  /** In the card's large view. */
  maximized?: boolean
}

/** A client's newest check-in, with the older ones a step away. */
export function LatestCheckInWidget({ clientId, maximized = false }: LatestCheckInWidgetProps) {
  const { permissions } = useOrg()
  const { data, error, isPending, isFetching, refetch } = useClientCheckIns(clientId)
  // `toSorted` copies, so the array held by the query stays as it was, and missing data stays
  // undefined for the tests below. Stamps are compared as they are; as text, they sort by time
  // only while they share one format.
  const checkIns = useMemo(() => data?.toSorted((a, b) => (a.submitted_at < b.submitted_at ? -1 : 1)), [data])

  // These returns stand below the hooks, because React needs the same hooks on each render. Their
  // order matters: no data after loading has ended means failure, and a failed refetch that still
  // has older data goes on showing the list.
  if (!permissions.can_view_check_ins) return <CheckInsNotShared />
  if (isPending) return <p className="py-6 text-center text-dense text-muted-foreground">Loading...</p>
  if (!checkIns) return <LoadFailed what="Check-ins" error={error} busy={isFetching} onRetry={refetch} />
  if (checkIns.length === 0) {
    return (
      <div data-widget-empty="true">
        <EmptyState
          icon={<ClipboardCheck />}
          title="No check-ins submitted yet. They will appear once the client submits one"
        />
      </div>
    )
  }
  return <CheckIns clientId={clientId} checkIns={checkIns} maximized={maximized} />
}

/** The oldest first: a check-in that comes in joins at the end, and the one being read stays on show. */
function CheckIns({ clientId, checkIns, maximized }: LatestCheckInWidgetProps & { checkIns: FormSubmission[] }) {
  // Null means that the newest is followed: with four check-ins index 3 is shown, and when a fifth
  // arrives, index 4. A step stores a number, which then stays put as the list grows.
  const [chosen, setChosen] = useState<number | null>(null)
  const full = useDialog()
  // Holds the pair as it was when Compare was pressed, whereas the full view takes whichever
  // check-in is on show.
  const comparison = useDialog<[FormSubmission, FormSubmission]>()
  const last = checkIns.length - 1
  // The outer `min` covers a list that has become shorter: a stored 4 with three check-ins left
  // gives 2.
  const index = Math.min(chosen ?? last, last)
  const checkIn = checkIns[index]!
  // The one before is preferred; the oldest has none and takes the one after it. A single check-in
  // has no neighbour, and then Compare isn't offered.
  const neighbour = checkIns[index - 1] ?? checkIns[index + 1]

  // The body is keyed by the check-in's id, so a step mounts a new one that starts at the top
  // instead of keeping the last scroll position. The height is capped only on narrow screens and
  // outside the large view.
  return (
    <div className={cn('flex h-full min-h-0 flex-col', !maximized && 'max-md:max-h-[30rem]')}>
      <div className="flex shrink-0 flex-wrap items-center gap-x-1 gap-y-1.5 border-border border-b pb-2">
        <Button
          variant="ghost"
          size="icon-sm"
          aria-label="Previous check-in"
          disabled={index === 0}
          onClick={() => setChosen(index - 1)}
        >
          <ChevronLeft />
        </Button>
        <span className="whitespace-nowrap text-dense text-muted-foreground tabular-nums">
          {index + 1} of {checkIns.length}
        </span>
        <Button
          variant="ghost"
          size="icon-sm"
          aria-label="Next check-in"
          disabled={index === last}
          onClick={() => setChosen(index + 1)}
        >
          <ChevronRight />
        </Button>
        {/* On a phone they share the row below. */}
        <div className="ml-auto flex gap-1.5 phone:basis-full phone:*:flex-1">
          <Button variant="outline" size="sm" onClick={() => full.show()}>
            View Full
          </Button>
          {neighbour && (
            <Button variant="outline" size="sm" onClick={() => comparison.show([checkIn, neighbour])}>
              Compare
            </Button>
          )}
        </div>
      </div>
      <CheckInBody key={checkIn.id} clientId={clientId} checkIn={checkIn} />
      <SubmissionAnswersDialog {...full.props} submission={checkIn} />
      {comparison.subject && (
        <CompareCheckInsDialog
          {...comparison.props}
          checkIn1={comparison.subject[0]}
          checkIn2={comparison.subject[1]}
        />
      )}
    </div>
  )
}

function CheckInBody({ clientId, checkIn }: LatestCheckInWidgetProps & { checkIn: FormSubmission }) {
  const clock = useClientClock(clientId)
  const scroller = useRef<HTMLDivElement>(null)
  // Null hides the button over the list; any number shows it, with the count in its text only when
  // above zero.
  const rowsBelow = useMoreBelow(scroller, checkIn)
  const { form, submitted_at, responses_json: answers } = checkIn
  // Questions are filtered before sections: one that held only a `photo` question is then empty
  // and goes, heading included. This order also ensures that `fields[0]` exists where it serves as
  // the key below.
  const sections = formSectionsOf(form?.fields_json)
    .map(({ title, fields }) => ({ title, fields: fields.filter(isShown) }))
    .filter(({ fields }) => fields.length > 0)

  // Moves on by 85% of the visible height, so that some lines stay in sight: at 400 pixels it
  // scrolls 340 and keeps 60. It runs only from a click on the button, when the scroller is
  // mounted.
  const scrollOn = () => {
    const element = scroller.current!
    element.scrollBy({ top: element.clientHeight * 0.85, behavior: 'smooth' })
  }

  // The fade at the foot lies over the last rows, so it lets pointer events through to them; the
  // button inside turns them on again for itself.
  return (
    <div className="relative flex min-h-0 flex-1 flex-col">
      <div ref={scroller} className="min-h-0 flex-1 overflow-y-auto">
        <div className="sticky top-0 z-10 flex flex-wrap items-center gap-x-2 gap-y-1 bg-card py-2">
          <Badge className="wrap-anywhere h-auto min-h-5.5 shrink whitespace-normal">{form?.name || 'Check-in'}</Badge>
          <span className="flex items-center gap-1 text-muted-foreground text-xs">
            <CalendarDays className="size-3.5" aria-hidden />
            {formatMonthDayYear(toIsoDate(clock(submitted_at)))}
          </span>
          {!isReplyUnknown(checkIn) && <ReplyStatusBadge status={checkInReplyStatus(checkIn)} className="ml-auto" />}
        </div>
        <div className="divide-y divide-border">
          {sections.map(({ title, fields }) => (
            <section key={fields[0]!.id} className="py-2.5 first:pt-0">
              {title && (
                <h4 className="font-medium text-caption text-muted-foreground uppercase tracking-[0.06em]">{title}</h4>
              )}
              <dl>
                {fields.map((question) => (
                  <div key={question.id} data-row className="py-1.5 text-sm">
                    <dt className="wrap-anywhere text-dense text-muted-foreground">{questionLabel(question)}</dt>
                    <dd>
                      <CheckInAnswer question={question} answer={answers?.[question.id]} className="font-medium" />
                    </dd>
                  </div>
                ))}
              </dl>
            </section>
          ))}
          <CoachReplySection
            submission={checkIn}
            clientId={clientId}
            compact
            openHref={`/check-ins?submission=${encodeURIComponent(checkIn.id)}`}
            className="py-3"
          />
        </div>
      </div>
      {rowsBelow !== null && (
        <div className="pointer-events-none absolute inset-x-0 bottom-0 flex justify-center bg-linear-to-t from-card pt-10 pb-1">
          <Button variant="outline" size="sm" className="pointer-events-auto rounded-full" onClick={scrollOn}>
            {rowsBelow > 0 ? `${pluralize(rowsBelow, 'more question')} ↓` : 'More ↓'}
          </Button>
        </div>
      )}
    </div>
  )
}

/**
 * Standing below its use is fine, as it is read only when a body renders, after the module has
 * run.
 */
const isShown = ({ type }: { type: string }) => !LATEST_CHECKIN_HIDDEN_TYPES.includes(type)
