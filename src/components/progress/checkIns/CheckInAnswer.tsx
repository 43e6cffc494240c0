/*
 * Draws an answer as a dash when there is none, through the shared `AnswerValue` for media
 * questions, and as plain text otherwise.
 */
import { AnswerValue } from '@/components/forms/AnswerValue'
import { cn } from '@/lib/base/classes'
import { hasAnswer, isMediaQuestion } from '@/lib/forms/answers'
import { checkInAnswerText } from '@/lib/forms/checkInComparison'
import type { FormField } from '@/lib/forms/structure'

/**
 * The new tab gets neither a reference to this window nor a referrer.
 */
const openInNewTab = (urls: string[], index: number) => window.open(urls[index], '_blank', 'noopener,noreferrer')

interface CheckInAnswerProps {
  /** As the check-in asked it. */
  question: FormField
  answer: unknown
  className?: string
}

/** One answer of a check-in, in little room. */
export function CheckInAnswer({ question, answer, className }: CheckInAnswerProps) {
  // Tested first, so the branches below only meet an answer that is there.
  if (!hasAnswer(answer)) return <p className="text-muted-foreground">—</p>
  if (isMediaQuestion(question)) return <AnswerValue question={question} answer={answer} onOpenPhoto={openInNewTab} />
  return <p className={cn('wrap-anywhere whitespace-pre-line', className)}>{checkInAnswerText(question, answer)}</p>
}
