/*
 * Lists a day's strength sessions with their exercises, then its cardio sessions, then the
 * feedback as small chips. It only formats the record it is given, and the day panel renders it
 * only if that record has a session or a rest mark.
 */
import { Dumbbell, HeartPulse } from 'lucide-react'
import type { DaySessions } from '@/lib/daily-data/cells'
import { formatMinutesPrime } from '@/lib/daily-data/valueTexts'
import { SessionChip } from '../cells/DailyDataCell'

/**
 * Feedback fields with their labels, in the order of the chips. The const assertion keeps the keys
 * literal, so that the compiler can check each one against the feedback record. Each answer is
 * shown out of 5.
 */
const ANSWERS = [
  ['focus', 'Focus'],
  ['training_quality', 'Quality'],
  ['performance', 'Performance'],
  ['rpe', 'Effort'],
  ['pump_quality', 'Pump'],
] as const

/** What the client trained on a day, and what they said about it. */
export function DayTraining({ day }: { day: DaySessions }) {
  // Feedback may be absent, which simply leaves no chips.
  const { strength, cardio, rest, feedback } = day
  // Drops unanswered fields but keeps 0, which a plain truthiness test would lose. Performance 4
  // with the rest null gives the single chip "Performance 4/5".
  const answers = ANSWERS.flatMap(([key, label]) => {
    const value = feedback?.[key]
    return value === undefined || value === null || value === '' ? [] : [{ key, label, value: String(value) }]
  })
  // The rest line appears only without any session: a day marked as rest that also has cardio
  // shows the cardio alone.
  return (
    <div className="flex flex-col gap-2.5 text-dense">
      {rest && strength.length + cardio.length === 0 && <p className="text-muted-foreground">Rest day</p>}
      {strength.map((session) => (
        <div key={session.id}>
          <SessionChip icon={<Dumbbell className="size-3.5" />} className="max-w-full text-dense leading-6">
            {session.name}
            {session.time && ` · ${session.time}`}
          </SessionChip>
          {session.exercises.map((exercise) => (
            <p key={exercise.name} className="mt-1 flex flex-wrap justify-between gap-x-3">
              <span className="wrap-anywhere min-w-0">{exercise.name}</span>
              <span className="ml-auto text-right text-muted-foreground">{exercise.summary}</span>
            </p>
          ))}
        </div>
      ))}
      {cardio.map((session) => (
        <div key={session.id} className="flex items-center gap-2">
          <SessionChip icon={<HeartPulse className="size-3.5" />} className="text-dense leading-6">
            {session.minutes === null ? '–' : formatMinutesPrime(session.minutes)}
          </SessionChip>
          <span className="wrap-anywhere min-w-0">{session.name}</span>
        </div>
      ))}
      {answers.length > 0 && (
        <div data-testid="dd-answers" className="flex flex-wrap gap-1.5">
          {answers.map(({ key, label, value }) => (
            <span key={key} className="rounded-full bg-muted px-2 text-caption leading-5.5">
              {label} <b className="font-semibold">{value}</b>/5
            </span>
          ))}
        </div>
      )}
    </div>
  )
}
