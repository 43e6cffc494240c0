/*
 * Builds the row for the hours slept and one more row for each question about the night. All of
 * them depend on the sleep part being shown and having data. A question is answered by yes or no,
 * by a clock time or by a number, and its kind decides how days, week and usual days are written.
 * Each question finds its comparison by its key, and may have none.
 */
import { formatNumber } from '@/lib/base/formats'
import { shortColumnLabel } from '@/lib/daily-data/columnLabels'
import {
  formatAnswerAverage,
  formatClockMinutes,
  formatHoursGoal,
  formatShare,
  formatTenth,
  usualShareTone,
} from '@/lib/progress/glance/texts'
import type { GlanceSleepQuestion, WeekGlance } from '@/lib/progress/glance/week'
import type { DayTone } from './GlanceTableCells'
import { type GlanceRow, muted, NO_ENTRY, noData, sharesOf, withBar } from './rowParts'

/** The night itself, then what else was asked about it. */
export function sleepRows({ parts, sleep, usual }: WeekGlance): GlanceRow[] {
  if (!parts.sleep.shown || !sleep) return []
  const goal = formatHoursGoal(sleep.target_min, sleep.target_max)
  const compared = usual?.sleep
  const night: GlanceRow = {
    key: 'sleep',
    part: 'sleep',
    label: 'Sleep',
    sub: goal && `goal ${goal}`,
    days: sleep.days.map(({ date, value, bound, reached }) =>
      value === null
        ? { date, ...NO_ENTRY }
        : {
            date,
            tone: reached ? 'ok' : null,
            content: withBar('sleep', formatTenth(value), value, bound),
            about: `${formatTenth(value)} h${goal && ` · goal ${goal}`}`,
          },
    ),
    week: {
      value: sleep.avg === null ? '-' : `${formatTenth(sleep.avg)} h`,
      trend: compared?.trend,
      usual: compared?.usual_avg == null ? null : `${formatTenth(compared.usual_avg)} h`,
      tooltip: compared
        ? [{ label: 'Average', value: `${formatTenth(sleep.avg)} · usual ${formatTenth(compared.usual_avg)}` }]
        : undefined,
    },
    // Reaching the goal gives the tone here too; falling short gives none.
    usualDay: ({ sleep: day }) =>
      day
        ? {
            tone: day.reached ? 'ok' : null,
            content: formatTenth(day.avg),
            about: `· ${formatTenth(day.avg)} h on average`,
          }
        : noData('· no entries'),
  }
  return [night, ...sleep.questions.map((question) => questionRow(question, usual?.sleep_questions?.[question.key]))]
}

/**
 * Digs the type of one compared question out of WeekGlance by stripping the nulls on the way, so
 * it follows any change made there.
 */
type ComparedQuestion = NonNullable<NonNullable<WeekGlance['usual']>['sleep_questions']>[string]

function questionRow(question: GlanceSleepQuestion, compared: ComparedQuestion | undefined): GlanceRow {
  const { key, label, kind, lower_is_better = false } = question
  const isYesNo = kind === 'yesno'
  // For yes or no, a value above 0.5 is Yes, so 1 is Yes while 0 and exactly 0.5 are No. Other
  // numbers show a decimal only when they have one: 7 is written without, 7.5 with one.
  const answer = (value: number) => {
    if (isYesNo) return value > 0.5 ? 'Yes' : 'No'
    return kind === 'time' ? formatClockMinutes(value) : formatNumber(value, Number.isInteger(value) ? 0 : 1)
  }
  // The two sides must differ to be good. Yes to a question where lower is better compares true
  // with true and gives a miss; No compares false with true and gives ok. Other kinds have no good
  // or bad side, so no tone.
  const toneOf = (value: number): DayTone => (isYesNo ? (value > 0.5 !== lower_is_better ? 'ok' : 'miss') : null)
  // A comparison holds either shares or averages, told apart by which property it has. The trend
  // is read from the comparison itself, so it does not depend on this.
  const shares = compared && 'usual_pct' in compared ? compared : null
  const usualAverage = compared && 'usual_avg' in compared ? compared.usual_avg : null

  return {
    key: `question ${key}`,
    label: shortColumnLabel(key, label),
    days: question.days.map(({ date, value }) =>
      value === null
        ? { date, tone: null, content: muted('-'), about: `${label} · no answer` }
        : {
            date,
            tone: toneOf(value),
            content: isYesNo ? answer(value).toLowerCase() : answer(value),
            about: `${label} · ${answer(value)}`,
          },
    ),
    week: isYesNo
      ? {
          value: question.answered ? `${question.yes}/${question.answered}` : '-',
          ...sharesOf(`${label} Yes`, shares),
          trend: compared?.trend,
        }
      : {
          value: formatAnswerAverage(question.avg, kind),
          trend: compared?.trend,
          usual: usualAverage === null ? null : formatAnswerAverage(usualAverage, kind),
        },
    usualDay: ({ sleep_questions }) => {
      const day = sleep_questions?.[key]
      if (!day) return noData('· no answers')
      if ('pct' in day) {
        // The tone judges how good the share is, the content shows the share itself. With Yes on 1
        // of 4 nights pct is 0.25; where lower is better the tone is taken from 0.75, but the cell
        // still shows 0.25 as a share.
        return {
          tone: usualShareTone(lower_is_better ? 1 - day.pct : day.pct),
          content: formatShare(day.pct),
          about: `· ${label} Yes on ${day.yes} of ${day.answered}`,
        }
      }
      const average = formatAnswerAverage(day.avg, kind)
      return { tone: null, content: average, about: `· ${average} on average` }
    },
  }
}
