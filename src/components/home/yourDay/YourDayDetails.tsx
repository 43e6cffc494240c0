/*
 * Lays out the details of a coach's day in up to three sections: check-ins, tasks and suggestions.
 * `only` narrows them to one, and permissions or flags can replace or hide a section. Check-in
 * figures come from the `data` passed in, while the task and approval lists get no rows from here.
 * Marking a check-in as reviewed is a mutation held in this code, whereas reviewing one navigates
 * to the check-ins page.
 */
import { useNavigate } from 'react-router'
import { CheckInsNotShared } from '@/components/forms/checkIns/CheckInsNotShared'
import { useOrg } from '@/hooks/core/useOrg'
import { useMarkSubmissionReviewed } from '@/hooks/forms/useMarkSubmissionReviewed'
import type { YourDaySection, YourDaySummary } from '@/lib/home/yourDay'
import { AssistantApprovalsList } from '../approvals/AssistantApprovalsList'
import { AllClearNote } from '../kit/notes'
import { SectionLabel } from '../kit/SectionLabel'
import { CoachTaskList } from '../tasks/CoachTaskList'
import { CheckInsToReviewTable } from './CheckInsToReviewTable'
import { MissedCheckInsTable } from './MissedCheckInsTable'

interface YourDayDetailsProps {
  data: YourDaySummary
  /** The one section to show; all without it. */
  only: YourDaySection | null
  /**
   * Without it the suggestions section stays out, even when `only` names it.
   */
  showSuggestions: boolean
  onMessage: (clientId: string) => void
}

/**
 * Without the permission to view check-ins, one notice replaces both the table to review and the
 * missed ones.
 */
export function YourDayDetails({ data, only, showSuggestions, onMessage }: YourDayDetailsProps) {
  const { permissions } = useOrg()
  const shows = (section: YourDaySection) => only === null || only === section
  const { checkins, tasks, suggestions } = data
  // `overdue` may be absent and then counts as 0. With nothing due today and 2 overdue the sum is
  // 2, so a view of tasks alone starts on 'due'. With a sum of 0 it starts on 'all', which avoids
  // opening on an empty filter; the view of all sections starts there as well.
  const hasDueTasks = tasks.due_today + (tasks.overdue ?? 0) > 0
  return (
    <div className="flex flex-col gap-6">
      {shows('checkins') &&
        (permissions.can_view_check_ins ? (
          <>
            <CheckInsToReview checkins={checkins} />
            <section className="flex flex-col gap-2">
              <SectionLabel count={checkins.missed.length}>Missed check-ins</SectionLabel>
              <MissedCheckInsTable rows={checkins.missed} onMessage={onMessage} />
            </section>
          </>
        ) : (
          <CheckInsNotShared />
        ))}
      {shows('tasks') && (
        <section className="flex flex-col gap-2">
          <SectionLabel>Tasks</SectionLabel>
          <div className="overflow-hidden rounded-card border border-border pt-3">
            <CoachTaskList className="max-h-[50vh]" initialStatus={only === 'tasks' && hasDueTasks ? 'due' : 'all'} />
          </div>
        </section>
      )}
      {shows('suggestions') && showSuggestions && (
        <section className="flex flex-col gap-2">
          <SectionLabel count={suggestions.waiting}>Suggestions waiting for your OK</SectionLabel>
          <div className="overflow-hidden rounded-card border border-border">
            <AssistantApprovalsList />
          </div>
        </section>
      )}
    </div>
  )
}

/**
 * An empty queue shrinks to one line that still carries the week's count, such as "this week 5 of
 * 5".
 */
function CheckInsToReview({ checkins: { pending, week } }: Pick<YourDaySummary, 'checkins'>) {
  const navigate = useNavigate()
  // One mutation serves all rows, so its pending state disables marking across the whole table
  // until the save has ended.
  const markReviewed = useMarkSubmissionReviewed()
  if (pending.length === 0) {
    return (
      <p className="text-dense text-muted-foreground">
        <span className="font-medium text-foreground">Check-ins to review</span> ·{' '}
        <AllClearNote className="text-dense">All reviewed</AllClearNote> · this week {week.reviewed} of {week.received}
      </p>
    )
  }
  return (
    <section className="flex flex-col gap-2">
      <SectionLabel count={pending.length}>Check-ins to review</SectionLabel>
      <CheckInsToReviewTable
        rows={pending}
        marking={markReviewed.isPending}
        onReview={({ id }) => navigate(`/check-ins?submission=${id}`)}
        onMarkReviewed={({ id }) => markReviewed.mutate({ id })}
      />
      <p className="text-muted-foreground text-xs">
        This week: {week.reviewed} of {week.received} check-ins reviewed.
      </p>
    </section>
  )
}
