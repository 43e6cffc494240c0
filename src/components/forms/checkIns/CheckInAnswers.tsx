/*
 * Lists the questions of a submission by section and sets the client's answer beside each.
 * Questions come from the submission's form and answers from responses_json, matched by question
 * id. AnswerValue draws the answer, and with onNote a further column offers to take it into the
 * note. Nothing is remembered here: which answers are already noted comes in from outside, so the
 * parent has to update it after onNote.
 */
import { Check, Plus } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { answerPlainText, isEmptyAnswer, questionLabel } from '@/lib/forms/answers'
import { formSectionsOf } from '@/lib/forms/fieldOrder'
import type { FormSubmission } from '@/lib/forms/records'
import type { FormField } from '@/lib/forms/structure'
import { AnswerValue } from './AnswerValue'

/**
 * Leaving out onNote hides both the buttons and the "in note" marks, whatever noted contains.
 */
interface CheckInAnswersProps {
  submission: FormSubmission
  /** Takes an answer, as text, into the note. Without it answers are only read. */
  onNote?: (question: FormField, answer: string) => void
  /** The questions whose answers are in the note. */
  noted: ReadonlySet<string>
  /** The question whose answer is on its way there. */
  notingId?: string
}

/** What a client answered, section by section. */
export function CheckInAnswers({ submission, onNote, noted, notingId }: CheckInAnswersProps) {
  // The form can be absent from a submission, hence the optional access; without sections a single
  // line replaces the list.
  const sections = formSectionsOf(submission.form?.fields_json)
  if (sections.length === 0) return <p className="text-muted-foreground">No questions to show.</p>
  // Sections may have no title and are shown in a fixed order, so their position serves as the
  // key.
  return sections.map((section, index) => (
    <section key={index} className="mb-5 last:mb-0">
      {section.title && (
        <h3 className="font-medium text-caption text-muted-foreground uppercase tracking-[0.06em]">{section.title}</h3>
      )}
      {section.description && <p className="text-muted-foreground text-xs">{section.description}</p>}
      <dl className="divide-y divide-border">
        {section.fields.map((question) => {
          // A question without a response keeps its row: the answer is then undefined, and
          // AnswerValue decides what to show for it.
          const answer = submission.responses_json?.[question.id]
          // The last 4.5rem are reserved in each row, with or without a button, so the answers
          // line up. On narrow screens the answer moves below its question and the button spans
          // both rows at the right. The button hands over the answer as plain text and not the
          // stored value, which may be a list.
          return (
            <div
              key={question.id}
              className="group grid grid-cols-[minmax(0,1fr)_4.5rem] gap-x-3 gap-y-1 py-3 md:grid-cols-[minmax(0,2fr)_minmax(0,3fr)_4.5rem]"
            >
              <dt className="text-dense text-muted-foreground leading-5">{questionLabel(question)}</dt>
              <dd className="min-w-0 leading-5 max-md:col-start-1">
                <AnswerValue question={question} answer={answer} />
              </dd>
              {onNote && !isEmptyAnswer(answer) && (
                <dd className="-my-1 flex justify-end max-md:col-start-2 max-md:row-span-2 max-md:row-start-1 max-md:items-center">
                  {noted.has(question.id) ? (
                    <span className="inline-flex h-7 items-center gap-1 text-muted-foreground text-xs">
                      <Check className="size-3.5" aria-hidden />
                      in note
                    </span>
                  ) : (
                    <Button
                      variant="ghost"
                      size="sm"
                      aria-label={`Note the answer to ${questionLabel(question)}`}
                      busy={notingId === question.id}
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
        })}
      </dl>
    </section>
  ))
}
