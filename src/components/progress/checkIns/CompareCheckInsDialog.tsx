/*
 * Shows two check-ins question by question in a dialog, the newer on the left and the older on the
 * right. `compareCheckIns` decides which is newer and pairs the questions into groups; the
 * components here only draw the result. Each row shows both answers and, where the comparison
 * gives a numeric change, a badge coloured by the direction that counts as good for that question.
 */
import { ArrowDown, ArrowUp, GitCompareArrows, Minus } from 'lucide-react'
import { useMemo } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { useQuestionDirection } from '@/hooks/forms/useQuestionDirection'
import { useClientClock } from '@/hooks/goals/useClientToday'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { toIsoDate } from '@/lib/base/dates'
import { formatMonthDayYear } from '@/lib/base/dayTexts'
import { formatNumber } from '@/lib/base/formats'
import type { MetricDirection } from '@/lib/daily-data/directions'
import type { AnswerCell } from '@/lib/forms/answerColumns'
import { questionLabel } from '@/lib/forms/answers'
import { type ComparedQuestion, compareCheckIns } from '@/lib/forms/checkInComparison'
import type { FormSubmission } from '@/lib/forms/records'
import { CheckInAnswer } from './CheckInAnswer'

export interface CompareCheckInsDialogProps extends DialogProps {
  checkIn1: FormSubmission
  checkIn2: FormSubmission
}

/** Two check-ins of a client side by side, whichever of them is the newer. */
export function CompareCheckInsDialog({ open, onOpenChange, checkIn1, checkIn2 }: CompareCheckInsDialogProps) {
  // Compared again only when one of the two records is replaced. From here on only `newer` and
  // `older` are used, so the order of the props has no effect.
  const { newer, older, groups } = useMemo(() => compareCheckIns(checkIn1, checkIn2), [checkIn1, checkIn2])
  // The hook runs once for the dialog, and the rows share the lookup function that it returns.
  const directionOf = useQuestionDirection()
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent hideClose className={cn(BARRED_DIALOG_CLASS, 'max-w-2xl')}>
        <DialogBar
          icon={<GitCompareArrows />}
          title="Compare Check-ins"
          description="Side-by-side comparison of two check-in submissions"
        >
          <div className="grid grid-cols-2 gap-2 pt-1 pb-1.5">
            <CheckInTile checkIn={newer} badge="Newer" />
            <CheckInTile checkIn={older} badge="Older" />
          </div>
        </DialogBar>
        <div className="min-h-0 flex-1 divide-y divide-border overflow-y-auto overscroll-contain px-5 pb-5">
          {groups.map(({ heading, questions }) => (
            <section key={heading} className="py-4 last:pb-0">
              <h3 className="font-semibold text-heading">{heading}</h3>
              <ul className="mt-1 flex flex-col gap-1">
                {questions.map((question) => (
                  <CompareQuestionRow key={question.key} question={question} directionOf={directionOf} />
                ))}
              </ul>
            </section>
          ))}
          {groups.length === 0 && (
            <p className="py-8 text-center text-muted-foreground">Neither check-in asked any question.</p>
          )}
        </div>
      </DialogContent>
    </Dialog>
  )
}

function CheckInTile({ checkIn, badge }: { checkIn: FormSubmission; badge: string }) {
  // The time of submission goes through the client's clock before it is cut down to a day, so the
  // date is meant as the client's day and not the viewer's.
  const submitted = useClientClock(checkIn.client_id)(checkIn.submitted_at)
  // The badge's text also picks its colour: only the exact word `Newer` gets the primary one, so
  // rewording it at the caller means changing this test.
  return (
    <div className="flex flex-wrap items-center justify-between gap-x-2 gap-y-1 rounded-control bg-muted/60 px-3 py-2">
      <span className="font-medium text-sm">{formatMonthDayYear(toIsoDate(submitted))}</span>
      <Badge variant={badge === 'Newer' ? 'primary' : 'outline'}>{badge}</Badge>
    </div>
  )
}

interface CompareQuestionRowProps {
  question: ComparedQuestion
  directionOf: ReturnType<typeof useQuestionDirection>
}

/**
 * The newer answer and its badge share the left column, and the question stands below both answers
 * across the full width. Testing the state of `newer` as well as `change` narrows the cell to one
 * with an answer before its field is looked up. `olderLabel` adds a second line only where it is
 * defined.
 */
function CompareQuestionRow({ question, directionOf }: CompareQuestionRowProps) {
  const { label, olderLabel, newer, older, change } = question
  return (
    <li className="grid grid-cols-2 gap-x-4 gap-y-1 py-2 text-sm">
      <div className="flex min-w-0 flex-wrap items-start justify-between gap-x-2 gap-y-1">
        <div className="min-w-0">
          <Side cell={newer} className="font-medium" />
        </div>
        {change !== null && newer.state === 'value' && (
          <ChangeBadge change={change} direction={directionOf(newer.field)} />
        )}
      </div>
      <div className="min-w-0">
        <Side cell={older} className="text-muted-foreground" />
      </div>
      <div className="wrap-anywhere col-span-2 text-muted-foreground text-xs">
        <p>{questionLabel({ label })}</p>
        {olderLabel !== undefined && <p>Older check-in asked: {questionLabel({ label: olderLabel })}</p>}
      </div>
    </li>
  )
}

/**
 * Keeps two kinds of gap apart: a question that the form didn't have is named as such, while one
 * that was asked but not answered is passed on with undefined as its answer and ends as a dash.
 */
function Side({ cell, className }: { cell: AnswerCell; className: string }) {
  if (cell.state === 'absent') return <p className="text-muted-foreground italic">Not in the form</p>
  return (
    <CheckInAnswer
      question={cell.field}
      answer={cell.state === 'value' ? cell.value : undefined}
      className={className}
    />
  )
}

/** Green the good way and red the other, where it is known which way is good. */
function ChangeBadge({ change, direction }: { change: number; direction: MetricDirection }) {
  // The rounded text decides, not the raw number, so a badge can't show an arrow beside a zero: a
  // change of 0.04 rounds to 0 at one decimal and reads "Same". Text that `Number` can't parse,
  // such as one with a thousands separator, gives NaN, which isn't 0 and so still counts as a
  // change.
  const amount = formatNumber(Math.abs(change), 1)
  if (Number(amount) === 0) {
    return (
      <Badge>
        <Minus aria-hidden />
        Same
      </Badge>
    )
  }
  // Compares two booleans: did it rise, and is rising good? With direction `down`, a change of
  // -1.5 gives false === false, so it is good and green; +2 gives true === false, so it is red.
  // For `neutral` the result is ignored below. A change of exactly zero has already returned
  // above.
  const isGood = change > 0 === (direction === 'up')
  return (
    <Badge variant={direction === 'neutral' ? undefined : isGood ? 'success' : 'danger'} className="tabular-nums">
      {change > 0 ? <ArrowUp aria-hidden /> : <ArrowDown aria-hidden />}
      {change > 0 ? '+' : '−'}
      {amount}
    </Badge>
  )
}
