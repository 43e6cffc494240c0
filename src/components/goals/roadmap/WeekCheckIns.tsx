/*
 * Lists the check-ins that a client sent within one week, with their short answers and the coach's
 * reply. The submissions of the client are requested as a whole and then narrowed by form category
 * and by the day of sending, which is found with the client's time zone. Permission, loading,
 * failure and emptiness are each answered before the list is drawn. Every remaining submission
 * becomes a card with a link to its full view.
 */
import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import { CoachReplySection } from '@/components/chat/reply/CoachReplySection'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useOrg } from '@/hooks/core/useOrg'
import { useClientClock } from '@/hooks/goals/useClientToday'
import { localDayFinder } from '@/lib/base/clientDates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { clientQuery } from '@/lib/client/cache'
import { clientSubmissionsQuery } from '@/lib/forms/cache'
import { formQuestions } from '@/lib/forms/questions'
import type { FormSubmission } from '@/lib/forms/records'
import type { WeekStats } from '@/lib/training-log/statistics'
import { Nothing } from './Nothing'

/**
 * Counted after empty and structured answers have been dropped, so those don't use up the limit.
 */
const MOST_ANSWERS = 20

/** The check-ins that the client sent in a week. */
export function WeekCheckIns({ clientId, week }: { clientId: string; week: WeekStats }) {
  const { permissions } = useOrg()
  // Hooks have to run on every render, so a missing permission switches the request off here and
  // returns further down.
  const { data, isLoading, isError, refetch } = useQuery({
    ...clientSubmissionsQuery(clientId),
    enabled: permissions.can_view_check_ins,
  })
  const { data: client } = useQuery(clientQuery(clientId))
  const dayOf = localDayFinder(client?.timezone)
  // Days are compared as text, which works for year-month-day strings. Both ends count: in a week
  // from 2026-03-02 to 2026-03-08, a check-in of the 8th is included.
  const sent = (data ?? []).filter(({ form, submitted_at }) => {
    const day = dayOf(submitted_at)
    return form?.category === 'check_in' && week.week_start <= day && day <= week.week_end
  })
  // Goes before the other states, so that the reader learns that access is the reason and not that
  // the week is empty.
  if (!permissions.can_view_check_ins) return <Nothing>Check-ins are not shared with you.</Nothing>
  if (isLoading) return <Skeleton className="h-16" />
  // When a later refetch fails, the data from before stays on screen.
  if (isError && !data) return <LoadFailed inline what="The check-ins" onRetry={refetch} />
  if (sent.length === 0) return <Nothing>No check-in this week.</Nothing>
  return sent.map((submission) => <CheckIn key={submission.id} submission={submission} clientId={clientId} />)
}

/** Answers that can be read in a line, with their questions. */
function plainAnswers({ form, form_fields_json, responses_json }: FormSubmission) {
  // The fields kept with the submission go before those of the form. An answer whose question is
  // not found, or has no label, appears under its id.
  const questions = new Map(formQuestions(form_fields_json ?? form?.fields_json).map(({ id, label }) => [id, label]))
  return Object.entries(responses_json ?? {})
    .filter(([, answer]) => answer !== null && answer !== undefined && answer !== '' && typeof answer !== 'object')
    .slice(0, MOST_ANSWERS)
    .map(([id, answer]) => ({ id, question: questions.get(id) || id, answer: String(answer) }))
}

function CheckIn({ submission, clientId }: { submission: FormSubmission; clientId: string }) {
  const clock = useClientClock(clientId)
  return (
    <article className="flex flex-col gap-2 rounded-card border border-border p-3 text-dense">
      <h4 className="font-medium">
        {submission.form?.name || 'Check-in'} · sent {formatDayLabel(clock(submission.submitted_at))}
      </h4>
      <dl className="flex flex-col gap-1">
        {plainAnswers(submission).map(({ id, question, answer }) => (
          <div key={id} className="wrap-anywhere">
            <dt className="inline text-muted-foreground">{/[?:!.]$/.test(question) ? question : `${question}:`} </dt>
            <dd className="inline whitespace-pre-line">{answer}</dd>
          </div>
        ))}
      </dl>
      <CoachReplySection compact submission={submission} clientId={clientId} />
      <Link
        to={`/check-ins?submission=${encodeURIComponent(submission.id)}`}
        className="w-fit text-primary underline-offset-4 hover:underline touch:flex touch:min-h-11 touch:items-center dark:text-foreground dark:underline"
      >
        Open check-in
      </Link>
    </article>
  )
}
