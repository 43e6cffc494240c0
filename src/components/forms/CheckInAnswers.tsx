/*
 * Lays out a submission's answers beside their questions, under section headings, and can offer
 * each answer for a note. The sections come from the form's fields, and an answer is looked up in
 * responses_json by question id. One photo state serves the whole list: a row reports which photos
 * to open, and the single viewer at the end pages through and closes them. Which answers are in
 * the note is for the caller to know, who passes it in as sets of question ids.
 */
import { Check, Plus } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { cn } from '@/lib/base/classes'
import { answerPlainText, isEmptyAnswer, isFromDailyLog, questionLabel } from '@/lib/forms/answers'
import { formSectionsOf } from '@/lib/forms/fieldOrder'
import type { FormSubmission } from '@/lib/forms/records'
import type { FormField } from '@/lib/forms/structure'
import { AnswerValue } from './AnswerValue'
import { type OpenPhotos, PhotoViewer } from './PhotoViewer'

/**
 * onNote switches the note column on. Without it noted and noting have no effect, because the
 * whole control is left out.
 */
interface CheckInAnswersProps {
  submission: Pick<FormSubmission, 'form' | 'responses_json' | 'metadata_json'>
  /** Takes an answer, as text, into the note. Without it answers are only read. */
  onNote?: (question: FormField, answer: string) => void
  /** The questions whose answers are in the note. */
  noted?: ReadonlySet<string>
  /** Those whose answers are on their way there. */
  noting?: ReadonlySet<string>
  /**
   * Tighter text and spacing, with the question above its answer on wide screens too, where the
   * two otherwise stand side by side.
   */
  compact?: boolean
  className?: string
}

/** What a client answered, section by section. */
export function CheckInAnswers({ submission, compact = false, className, ...note }: CheckInAnswersProps) {
  // Null while no photo is open; the viewer then draws nothing.
  const [photos, setPhotos] = useState<OpenPhotos | null>(null)
  const sections = formSectionsOf(submission.form?.fields_json)
  return (
    <div data-testid="checkin-answers" className={cn(compact && 'text-dense', className)}>
      {sections.length === 0 && <p className="text-muted-foreground">No questions to show.</p>}
      {sections.map((section, index) => (
        <section key={index} className={cn('last:mb-0', compact ? 'mb-3' : 'mb-5')}>
          {section.title && (
            <h3 className="font-medium text-caption text-muted-foreground uppercase tracking-[0.06em]">
              {section.title}
            </h3>
          )}
          {section.description && <p className="text-muted-foreground text-xs">{section.description}</p>}
          <dl className="divide-y divide-border">
            {section.fields.map((question) => (
              <Answer
                key={question.id}
                question={question}
                answer={submission.responses_json?.[question.id]}
                fromDailyLog={isFromDailyLog(question, submission.metadata_json)}
                compact={compact}
                onOpenPhoto={(urls, at) => setPhotos({ urls, index: at })}
                {...note}
              />
            ))}
          </dl>
        </section>
      ))}
      <PhotoViewer photos={photos} onChange={setPhotos} />
    </div>
  )
}

/**
 * noted and noting cover the whole list, so each row looks up its own question id in them.
 */
interface AnswerProps extends Pick<CheckInAnswersProps, 'onNote' | 'noted' | 'noting'> {
  question: FormField
  /**
   * Undefined when there are no responses or none for this question.
   */
  answer: unknown
  fromDailyLog: boolean
  compact: boolean
  onOpenPhoto: (urls: string[], index: number) => void
}

/**
 * An id in noted shows the fixed mark, even if it is in noting as well; otherwise the button
 * shows, busy while its id is in noting. The grid depends on onNote alone, so a row without an
 * answer keeps the 4.5rem column free and lines up with the others. On narrow screens the control
 * sits to the right of both question and answer.
 */
function Answer({ question, answer, fromDailyLog, compact, onOpenPhoto, onNote, noted, noting }: AnswerProps) {
  // An empty answer gets neither the Daily Log badge nor the note control, as there is nothing to
  // credit or to take over. AnswerValue is still drawn and decides how the gap looks.
  const isEmpty = isEmptyAnswer(answer)
  return (
    <div
      data-testid="checkin-answer"
      data-field-id={question.id}
      className={cn(
        'group grid gap-x-3 gap-y-1',
        onNote
          ? 'grid-cols-[minmax(0,1fr)_4.5rem] md:grid-cols-[minmax(0,2fr)_minmax(0,3fr)_4.5rem]'
          : 'grid-cols-1 md:grid-cols-[minmax(0,2fr)_minmax(0,3fr)]',
        compact ? 'py-1.5 md:grid-cols-1!' : 'py-3',
      )}
    >
      <dt className="wrap-anywhere flex flex-wrap content-start items-center gap-x-1.5 gap-y-0.5 text-dense text-muted-foreground leading-5">
        {questionLabel(question)}
        {fromDailyLog && !isEmpty && <Badge>from Daily Log</Badge>}
      </dt>
      <dd className="min-w-0 leading-5 max-md:col-start-1">
        <AnswerValue question={question} answer={answer} onOpenPhoto={onOpenPhoto} />
      </dd>
      {onNote && !isEmpty && (
        <dd className="-my-1 flex justify-end max-md:col-start-2 max-md:row-span-2 max-md:row-start-1 max-md:items-center">
          {noted?.has(question.id) ? (
            <span
              data-testid="answer-in-note"
              className="inline-flex h-7 items-center gap-1 text-muted-foreground text-xs"
            >
              <Check className="size-3.5" aria-hidden />
              in note
            </span>
          ) : (
            <Button
              data-testid="answer-add-note"
              variant="ghost"
              size="sm"
              aria-label={`Note the answer to ${questionLabel(question)}`}
              busy={noting?.has(question.id)}
              onClick={() => onNote(question, answerPlainText(question, answer))}
              className="h-7 px-2 text-muted-foreground text-xs touch:h-11 phone:text-dense opacity-40 transition-opacity focus-visible:opacity-100 group-hover:opacity-100 aria-busy:opacity-100 touch:opacity-100"
            >
              <Plus className="size-3.5" />
              Note
            </Button>
          )}
        </dd>
      )}
    </div>
  )
}
