/*
 * Works out how well a client feels from the scale questions selected for them. shareOn puts each
 * answer on a scale from 0 to 1, sharesOn turns round the questions where higher is worse, and the
 * means of these shares become levels, a trend and weekday figures. Averages of single questions
 * skip the turning and are given on the question's own scale.
 */
import type { IsoDay } from '@/lib/base/dates'
import type { GlanceUsual, GlanceUsualDay, GlanceWellness, WellnessLevel } from '@/lib/progress/glance/week'
import { byWeekday, type GlanceDays, mean, type PartFigures, shareTrend } from './days'
import type { ScaleQuestion } from './questions'

const WORDS = ['No answers', 'Rough', 'Low', 'Okay', 'Good', 'Great']

/** Five levels, each a fifth of the way from the worst answers to the best. */
function levelOf(share: number | null): { level: WellnessLevel; word: string } {
  // A share of 1 would make 6 and is held at 5. The small addition makes up for rounding: 1 - 0.8,
  // times 5, comes to just under 1 and would fall to level 1 instead of 2. Level 0 is kept for no
  // answers.
  const level = share === null ? 0 : Math.min(5, Math.floor(share * 5 + 1e-9) + 1)
  return { level: level as WellnessLevel, word: WORDS[level]! }
}

/** How well a client feels, by the questions that the coach has chosen. */
export function wellnessFigures(
  days: GlanceDays,
  questions: ScaleQuestion[],
): PartFigures<GlanceWellness, GlanceUsual['wellness'], NonNullable<GlanceUsualDay['wellness']>> {
  const chosen = questions.filter((question) => question.selected)
  const sharesOn = (dates: IsoDay[]) =>
    chosen.flatMap((question) => {
      const given = dates.flatMap((date) => shareOn(days, question, date) ?? [])
      return question.higher_is_worse ? given.map((share) => 1 - share) : given
    })
  /** On the question's own scale, as it is asked. */
  const averageOf = (question: ScaleQuestion, dates: IsoDay[]) => {
    const share = mean(dates.flatMap((date) => shareOn(days, question, date) ?? []))
    return share === null ? null : question.min + share * (question.max - question.min)
  }

  const week = days.week.map((date) => ({ date, ...levelOf(mean(sharesOn([date]))) }))
  const usualDays = days.usual.flat()
  // All answers of the week are pooled, so a day with three answers weighs three times as much as
  // a day with one.
  const [now, usual] = [mean(sharesOn(days.week)), mean(sharesOn(usualDays))]
  const weeks = days.usual.filter((dates) => sharesOn(dates).length > 0).length

  return {
    week: {
      ...levelOf(now),
      questions: chosen.map((question) => ({
        label: question.label,
        avg: averageOf(question, days.week),
        max: question.max,
        higher_is_worse: question.higher_is_worse,
      })),
      days_answered: week.filter(({ level }) => level > 0).length,
      days: week,
    },
    usual: {
      trend: shareTrend({ now, usual, weeks }),
      usual_word: usual === null ? null : levelOf(usual).word,
      questions: chosen.map((question) => ({
        label: question.label,
        avg: averageOf(question, days.week),
        usual: averageOf(question, usualDays),
      })),
    },
    weekdays: byWeekday(days, (dates) => {
      const pct = mean(sharesOn(dates))
      return pct === null ? null : { pct, ...levelOf(pct) }
    }),
    missed: week.flatMap(({ date, level }) => (date < days.today && (level === 1 || level === 2) ? date : [])),
  }
}

/** Where an answer lies on the scale on which it was given, from 0 to 1. */
function shareOn({ values, today }: GlanceDays, question: ScaleQuestion, date: IsoDay): number | null {
  const entry = values.get(date)?.[question.key]
  const answer = question.answers?.get(date)
  const value = question.isUnlinked ? answer?.value : entry?.value
  if (value == null || date > today) return null
  const isFromForm = question.isUnlinked || entry?.source === 'form_submission'
  // An answer from a form is measured on the scale it was given on, where that is known: a 7 from
  // 0 to 10 is 0.7, even if the question now runs from 1 to 5.
  const { min, max } = (isFromForm && answer?.scale) || question
  // A scale without width gives null rather than a division by zero, and a value outside the scale
  // counts as its nearest end.
  return max > min ? Math.min(1, Math.max(0, (value - min) / (max - min))) : null
}
