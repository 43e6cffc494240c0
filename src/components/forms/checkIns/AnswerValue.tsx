/*
 * Picks how an answer looks, with the first match deciding. Empty answers are sorted out before
 * anything reads their value. Scales and sliders get a bar, several chosen options get badges, and
 * the rest becomes text, in which links work only if the client wrote it freely.
 */
import { LinkifiedText } from '@/components/chat/messages/LinkifiedText'
import { Badge } from '@/components/ui/Badge'
import { Progress } from '@/components/ui/Progress'
import { answerPlainText, formatAnswerValue, isEmptyAnswer } from '@/lib/forms/answers'
import type { FormField } from '@/lib/forms/structure'

/** One answer, rendered by the kind of its question. */
export function AnswerValue({ question, answer }: { question: FormField; answer: unknown }) {
  if (isEmptyAnswer(answer)) return <p className="text-muted-foreground italic">Not answered</p>
  if (question.type === 'scale' || question.type === 'slider') return <ScaleValue question={question} answer={answer} />
  // A single chosen option is no array and falls through to the plain text below.
  if (question.options?.length && Array.isArray(answer)) {
    return (
      <ul className="flex flex-wrap gap-1">
        {answer.map((value) => (
          <li key={String(value)}>
            <Badge>{formatAnswerValue(value, question)}</Badge>
          </li>
        ))}
      </ul>
    )
  }
  const text = answerPlainText(question, answer)
  // Choices and numbers can arrive as strings too, so the type of the answer alone does not show
  // that it was written freely.
  const isWritten = typeof answer === 'string' && !question.options?.length && question.type !== 'number'
  return isWritten ? <LinkifiedText text={text} /> : <p className="font-medium">{text}</p>
}

function ScaleValue({ question, answer }: { question: FormField; answer: unknown }) {
  const bottom = question.validation?.min ?? 0
  const top = question.validation?.max || 10
  // The share of the way from bottom to top: 4 on a scale from 1 to 5 is 3 / 4, a bar of 75. Equal
  // ends divide by zero and text gives NaN; both leave the bar at 0 while the answer itself is
  // still shown.
  const share = (Number(answer) - bottom) / (top - bottom)
  return (
    <div className="flex items-center gap-3">
      <span className="w-12 shrink-0 tabular-nums">
        <b className="font-semibold">{String(answer)}</b>
        <span className="text-muted-foreground"> / {top}</span>
      </span>
      <Progress
        aria-hidden
        value={Number.isFinite(share) ? share * 100 : 0}
        className="max-w-56"
        indicatorClassName="bg-foreground/35"
      />
    </div>
  )
}
