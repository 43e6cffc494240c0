/*
 * Shows one check-in with its answers, the reply to it and the coach's note, and offers the
 * actions that permission and state allow. The note comes from useCheckInNote and is shared by the
 * header button, the answers and the note box, so all of them work on the same text. An answer on
 * its way into the note is first turned into a line by quote and then written by note.write. What
 * is noted or under way is local state, which is why another check-in needs another key.
 */
import { format } from 'date-fns'
import { CheckCheck, ExternalLink, NotebookPen, Reply, Sparkles } from 'lucide-react'
import { Suspense, startTransition, useState } from 'react'
import { Link } from 'react-router'
import { ReplyFrame } from '@/components/chat/messages/ReplyFrame'
import { Avatar } from '@/components/ui/Avatar'
import { Button } from '@/components/ui/Button'
import { preloadable } from '@/components/ui/preloadable'
import { useOrg } from '@/hooks/core/useOrg'
import { useCheckInAnswerQuote, useCheckInNote } from '@/hooks/forms/useCheckInNote'
import { useIsMarkingReviewed } from '@/hooks/forms/useMarkSubmissionReviewed'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { initialsOf } from '@/lib/base/names'
import { questionLabel } from '@/lib/forms/answers'
import { withNoteLine } from '@/lib/forms/checkInInbox'
import { checkInReplyStatus, isAwaitingReply, isImported, noReplyText } from '@/lib/forms/checkInReply'
import type { FormSubmission } from '@/lib/forms/records'
import { CHECK_INS_BACK_STATE, replyDeepLink } from '@/lib/forms/replyLinks'
import type { FormField } from '@/lib/forms/structure'
import { CheckInAnswers } from '../CheckInAnswers'
import { CheckInNoteBox } from './CheckInNoteBox'

/**
 * The dialog's code is imported on demand, so it is rendered inside Suspense and opened in a
 * transition, which keeps the current screen visible while it loads.
 */
const CheckInSummaryDialog = preloadable(async () => (await import('./CheckInSummaryDialog')).CheckInSummaryDialog)

/** At the foot of the screen where the page scrolls, down in the space that the shell keeps free there. */
const PINNED = 'sticky phone:-bottom-16 -bottom-18'

interface CheckInDetailProps {
  submission: FormSubmission
  onMarkReviewed: (id: string) => void
}

/** One check-in: what the client answered, the coach's note on it, and what can be done. Give it the id as its key. */
export function CheckInDetail({ submission, onMarkReviewed }: CheckInDetailProps) {
  const { id, client_id, form, submitted_at } = submission
  const canRespond = useOrg().permissions.can_respond_check_ins
  const isPhone = usePhoneLayout()
  const isMarking = useIsMarkingReviewed()
  const note = useCheckInNote(id)
  const quote = useCheckInAnswerQuote(id)
  // Starts empty with each mount, so it marks the answers noted since this check-in was opened and
  // not what the stored note contains.
  const [noted, setNoted] = useState<ReadonlySet<string>>(new Set())
  // A set, because a second answer can be sent while the first is still under way.
  const [noting, setNoting] = useState<ReadonlySet<string>>(new Set())
  const summary = useDialog()

  // Stands after the hooks, which have to run in the same order on each render. Everything below
  // may rely on the form.
  if (!form) return <p className="p-6 text-muted-foreground">Form data unavailable for this submission.</p>

  // An empty name falls back as well as a missing one.
  const name = submission.client?.full_name || 'Unknown'
  // The reply link is built from the client's id, so a submission without a client cannot be
  // replied to.
  const canReply = canRespond && client_id !== null && checkInReplyStatus(submission) !== 'answered'
  // Only an explicit false forbids the note. While the stored note is still loading there is no
  // data, and the button is already offered.
  const canNote = canRespond && client_id !== null && note.stored.data?.can_change !== false
  // An empty text counts as writing too; only null means that no text is being edited. While
  // writing, the note box is pinned and the phone's reply bar gives way to it.
  const isWriting = canRespond && note.text !== null

  // Marks the question as under way, fetches the line, writes it, and only then updates the marks.
  // The question counts as noted only if the write reports success.
  async function addToNote(question: FormField, answer: string) {
    const label = questionLabel({ label: question.label || 'Question' })
    // The updater starts from the latest set, so two quick clicks do not drop each other's
    // question.
    setNoting((before) => new Set(before).add(question.id))
    const { line } = await quote.mutateAsync({ id: question.id, label, answer })
    // The line is added by a function of the text and not to a text captured at the click, because
    // the note can change while the line is being fetched.
    const isWritten = await note.write((text) => withNoteLine(text, line))
    if (isWritten) setNoted((before) => new Set(before).add(question.id))
    // Takes out this question alone; others may still be under way. The inner id is that of a
    // question, not of the check-in.
    setNoting((before) => new Set([...before].filter((id) => id !== question.id)))
  }

  // Built once and placed by layout: in the header on a desk, in a bar at the foot on a phone. It
  // is false when no reply is possible, which also keeps the bar away.
  const reply = canReply && (
    <Button asChild size="sm" className="phone:w-full">
      <Link data-testid="action-reply" to={replyDeepLink(client_id, id)} state={CHECK_INS_BACK_STATE}>
        <Reply />
        Reply
      </Link>
    </Button>
  )

  // The tabIndex of -1 lets code focus the article without adding a tab stop. The ref callback is
  // defined outside the component and so keeps its identity: React calls it on mount and unmount,
  // not on each render.
  return (
    <article
      ref={takeLostFocus}
      tabIndex={-1}
      aria-label={`Check-in of ${name}`}
      data-testid="submission-detail"
      className="flex min-h-0 flex-1 flex-col outline-none"
    >
      <header className="flex flex-col gap-3 border-b px-4 py-3">
        <div className="flex min-w-0 items-center gap-3">
          <Avatar initials={initialsOf(name)} name={name} src={submission.client?.avatar_url} size="lg" aria-hidden />
          <div className="min-w-0">
            <h2 className="wrap-anywhere font-semibold text-roomy leading-5">{name}</h2>
            <p className="text-muted-foreground text-xs leading-4.5">
              <Link
                to={`/forms/${form.id}`}
                className="finger-margin relative inline-flex items-center gap-1 text-foreground underline-offset-2 hover:underline"
              >
                {form.name}
                <ExternalLink className="size-3" aria-hidden />
              </Link>
              {' · '}
              {format(new Date(submitted_at), 'EEE d MMM yyyy, HH:mm')}
            </p>
          </div>
        </div>
        <div
          data-testid="detail-actions"
          className="flex flex-wrap items-center gap-2 max-lg:*:h-11 phone:*:flex-1 phone:*:px-1.5 phone:*:text-dense phone:[&_svg]:hidden lg:max-xl:gap-1.5 lg:max-xl:*:px-2.5! lg:max-xl:[&_svg]:hidden"
        >
          {canNote && (
            <Button data-testid="action-checkin-note" variant="outline" size="sm" onClick={() => note.write()}>
              <NotebookPen />
              Take a note
            </Button>
          )}
          <Button
            data-testid="action-ai-summary"
            variant="outline"
            size="sm"
            onClick={() => startTransition(() => summary.show())}
          >
            <Sparkles />
            AI summary
          </Button>
          {canRespond && isAwaitingReply(submission) && !submission.reviewed_at && (
            <Button
              data-testid="action-reviewed-no-reply"
              variant="outline"
              size="sm"
              disabled={isMarking}
              onClick={() => onMarkReviewed(id)}
            >
              <CheckCheck />
              Mark Reviewed
            </Button>
          )}
          {!isPhone && reply}
        </div>
      </header>

      <div className="min-h-0 flex-1 px-4 py-3 lg:overflow-y-auto lg:pb-16">
        <CheckInAnswers
          submission={submission}
          onNote={canNote ? addToNote : undefined}
          noted={noted}
          noting={noting}
        />
        {!isAwaitingReply(submission) && <YourReply submission={submission} />}
      </div>

      <div
        data-pinned
        className={cn('shrink-0 rounded-b-panel border-t bg-card px-4 py-3 empty:hidden', isWriting && PINNED)}
      >
        <CheckInNoteBox note={note} canEdit={canRespond} />
      </div>
      {isPhone && !isWriting && reply && (
        // Beside the assistant's button, which floats in the corner.
        <div data-pinned className={cn('rounded-b-panel border-t bg-card py-3 pr-14 pl-4', PINNED)}>
          {reply}
        </div>
      )}

      <Suspense>
        {summary.wasOpened && <CheckInSummaryDialog submissionId={id} {...summary.props} clientName={name} />}
      </Suspense>
    </article>
  )
}

/** Marking a check-in with the keyboard takes its buttons away: the keyboard goes on in the next one. */
function takeLostFocus(article: HTMLElement | null) {
  // Focus on the body means that no element holds it; focus anywhere else is left alone. On
  // unmount React passes null and nothing happens.
  if (document.activeElement === document.body) article?.focus({ preventScroll: true })
}

/**
 * Shown once the check-in no longer awaits a reply, which does not mean that one was sent: the
 * second branch tells why there is none.
 */
function YourReply({ submission }: { submission: FormSubmission }) {
  const { reply, submitted_at } = submission
  // Holds the reply itself and not just true, so an answered status without a reply also takes the
  // second branch.
  const isAnswered = checkInReplyStatus(submission) === 'answered' && reply
  // The draft count goes through Boolean because React would print a bare 0. Imported check-ins
  // skip the sentence about the client getting no message.
  return (
    <section data-testid="your-reply" className="mt-5">
      <h3 className="mb-2 font-semibold text-dense">Your reply</h3>
      {isAnswered ? (
        <ReplyFrame day={formatDayLabel(submitted_at)} messages={reply.messages ?? []} sentAt={reply.sent_at} />
      ) : (
        <div className="rounded-panel border p-3">
          <p className="font-medium text-dense">{noReplyText(submission)}</p>
          <p className="text-muted-foreground text-xs">
            {!isImported(submission) && 'The client got no message.'}
            {Boolean(reply?.draft_count) && ' A reply is written and not sent.'}
          </p>
        </div>
      )}
    </section>
  )
}
