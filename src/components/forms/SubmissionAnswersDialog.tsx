/*
 * Shows the answers of one submission in a dialog, with its questions numbered across all
 * sections. The questions are numbered first and filtered afterwards by search text and the
 * answered-only switch, so the counts rest on the full list and only the drawn rows on the
 * filtered one. Both filters are state of the dialog, and their controls appear only in a long
 * form. For a check-in the reply status and the reply section are drawn from the same submission.
 */
import { format } from 'date-fns'
import { FileText } from 'lucide-react'
import { useState } from 'react'
import { CoachReplySection } from '@/components/chat/reply/CoachReplySection'
import { ReplyStatusBadge } from '@/components/chat/reply/ReplyStatusBadge'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { EmptyState } from '@/components/ui/EmptyState'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { SearchField } from '@/components/ui/SearchField'
import { CHOSEN_CLASS } from '@/components/ui/tones'
import { useClientClock } from '@/hooks/goals/useClientToday'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { lookUp } from '@/lib/base/objects'
import { matchesSearch } from '@/lib/base/search'
import {
  answerDisplayText,
  hasAnswer,
  isMediaQuestion,
  questionLabel,
  SUBMISSION_CATEGORY_LABELS,
} from '@/lib/forms/answers'
import { checkInReplyStatus, isReplyUnknown } from '@/lib/forms/checkInReply'
import { type FormDisplayPart, formSectionsOf } from '@/lib/forms/fieldOrder'
import type { FormSubmission } from '@/lib/forms/records'
import type { FormField } from '@/lib/forms/structure'
import { AnswerValue } from './AnswerValue'

interface SubmissionAnswersDialogProps extends DialogProps {
  /**
   * Without a submission nothing is drawn, so the dialog can be mounted before there is one.
   */
  submission: FormSubmission | null | undefined
}

/** From here on a form is worth searching. */
const MANY_QUESTIONS = 8

/** All answers of one submission, numbered; for a check-in also what the coach replied. */
export const SubmissionAnswersDialog = resetOnClose(function SubmissionDialog({
  submission,
  ...dialog
}: SubmissionAnswersDialogProps) {
  const [search, setSearch] = useState('')
  const [answeredOnly, setAnsweredOnly] = useState(false)
  // The hooks stand above the null return so that they run on every render, which is why client_id
  // is read from a submission that may be missing.
  const clock = useClientClock(submission?.client_id)
  if (!submission) return null

  const { form, responses_json: answers, submitted_at } = submission
  const sections = numbered(formSectionsOf(form?.fields_json))
  const questions = sections.flatMap((section) => section.questions)
  // Counted over all questions, so searching does not change the number in the header.
  const answeredCount = questions.filter(({ field }) => hasAnswer(answers?.[field.id])).length
  // Strictly more: 8 questions get no search field, 9 do.
  const isLong = questions.length > MANY_QUESTIONS
  // Also false when the submission comes without its form; the reply status and reply section are
  // then left out.
  const isCheckIn = form?.category === 'check_in'

  // A question has to pass both filters. The search covers its label and the answer as displayed;
  // without an answer only the label counts, so typing "not answered" does not find the rows that
  // show those words.
  const isShown = ({ field }: NumberedQuestion) => {
    const isAnswered = hasAnswer(answers?.[field.id])
    if (answeredOnly && !isAnswered) return false
    return matchesSearch(search, field.label, isAnswered ? answerDisplayText(field, answers[field.id]) : '')
  }
  // Sections without a match are dropped along with their headings. The section key below depends
  // on this, as it reads the number of the first question without checking that there is one.
  const shown = sections
    .map((section) => ({ ...section, questions: section.questions.filter(isShown) }))
    .filter((section) => section.questions.length > 0)

  // The two empty messages differ: one is for a form without questions, the other for filters that
  // hid them all. "Answered only" is offered only if some question is unanswered, since it would
  // otherwise change nothing. List items carry their number as value, because the list's own count
  // would start at 1 in each section and close the gaps left by the search.
  return (
    <Dialog {...dialog}>
      <DialogContent
        hideClose
        // No field takes the focus: on a phone it would raise the keyboard.
        onOpenAutoFocus={focusDialog}
        aria-describedby={undefined}
        className={cn(BARRED_DIALOG_CLASS, 'max-w-2xl')}
      >
        <DialogBar title={form?.name || 'Form Submission'}>
          <div className="flex flex-wrap items-center gap-x-2 gap-y-1 pb-1.5 text-muted-foreground text-xs">
            {form && <Badge>{lookUp(SUBMISSION_CATEGORY_LABELS, form.category) ?? form.category}</Badge>}
            <span>
              {format(clock(submitted_at), 'MMMM d, yyyy · h:mm a')}
              {questions.length > 0 && ` · ${answeredCount} of ${questions.length} answered`}
            </span>
            {isCheckIn && !isReplyUnknown(submission) && <ReplyStatusBadge status={checkInReplyStatus(submission)} />}
          </div>
          {isLong && (
            <div className="flex flex-wrap items-center gap-2 pt-1 pb-1.5">
              <SearchField
                value={search}
                onChange={setSearch}
                placeholder="Search questions and answers"
                className="min-w-52 flex-1"
              />
              {answeredCount < questions.length && (
                <Button
                  variant="outline"
                  size="sm"
                  aria-pressed={answeredOnly}
                  onClick={() => setAnsweredOnly(!answeredOnly)}
                  className={cn('h-9 rounded-full', answeredOnly && CHOSEN_CLASS)}
                >
                  Answered only
                </Button>
              )}
            </div>
          )}
        </DialogBar>
        <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain px-5 pb-5">
          {questions.length === 0 && <EmptyState icon={<FileText />} title="No form fields to display" />}
          {questions.length > 0 && shown.length === 0 && (
            <p className="py-8 text-center text-muted-foreground">No questions match.</p>
          )}
          {shown.map((section) => (
            <section key={section.questions[0]!.number} className="pt-2">
              {section.title && (
                <h3 className="sticky top-0 z-10 -mx-5 bg-card px-5 pt-2 pb-1 font-semibold text-heading">
                  {section.title}
                </h3>
              )}
              {section.description && (
                <p className="whitespace-pre-line text-muted-foreground text-xs">{section.description}</p>
              )}
              <ol className="divide-y divide-border">
                {section.questions.map(({ number, field }) => (
                  <li key={number} value={number} className="flex gap-3 py-2.5">
                    <span className="w-5 shrink-0 text-right text-muted-foreground text-xs tabular-nums leading-5">
                      {number}
                    </span>
                    <div className="min-w-0 flex-1">
                      <p className="wrap-anywhere text-dense text-muted-foreground leading-5">{questionLabel(field)}</p>
                      <Answer field={field} answer={answers?.[field.id]} />
                    </div>
                  </li>
                ))}
              </ol>
            </section>
          ))}
          {isCheckIn && (
            <CoachReplySection
              submission={submission}
              clientId={submission.client_id}
              openHref={`/check-ins?submission=${encodeURIComponent(submission.id)}`}
              className="mt-4 border-t pt-4"
            />
          )}
        </div>
      </DialogContent>
    </Dialog>
  )
})

/**
 * The order of the tests matters: a missing answer is dealt with first, so neither AnswerValue nor
 * answerDisplayText has to cope with one here. Text answers keep their line breaks.
 */
function Answer({ field, answer }: { field: FormField; answer: unknown }) {
  if (!hasAnswer(answer)) return <p className="text-muted-foreground italic">Not answered</p>
  if (isMediaQuestion(field)) return <AnswerValue question={field} answer={answer} onOpenPhoto={openInNewTab} />
  return <p className="wrap-anywhere whitespace-pre-line">{answerDisplayText(field, answer)}</p>
}

/**
 * noopener and noreferrer give the new tab no handle on this window and no referrer. Answer can
 * use this constant although it is defined further down, because it reads it only when rendering,
 * after the module has loaded.
 */
const openInNewTab = (urls: string[], index: number) => window.open(urls[index], '_blank', 'noopener,noreferrer')

/**
 * The number starts at 1 and is unique within the submission, so it also serves as the key of rows
 * and sections.
 */
interface NumberedQuestion {
  number: number
  field: FormField
}

/** A question keeps its number, whatever the search hides. */
function numbered(sections: FormDisplayPart[]) {
  // One counter runs through all sections: with 3 questions in the first and 2 in the second, they
  // get 1 to 3 and 4 to 5. It starts afresh with each call, so rendering again gives the same
  // numbers as long as the fields keep their order.
  let number = 0
  // Replaces fields by the numbered questions and passes the rest of the section on, as the title
  // and description are still needed for drawing.
  return sections.map(({ fields, ...section }) => ({
    ...section,
    questions: fields.map((field): NumberedQuestion => ({ number: ++number, field })),
  }))
}

/**
 * Focusing the dialog content keeps the keyboard focus inside the dialog although no control is
 * chosen, and preventScroll stops the browser from scrolling to it.
 */
function focusDialog(event: Event) {
  event.preventDefault()
  ;(event.currentTarget as HTMLElement).focus({ preventScroll: true })
}
