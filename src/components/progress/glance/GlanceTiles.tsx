/*
 * Turns the weekly figures of wellness, workouts, nutrition, steps and sleep into tiles. Averages,
 * counts and verdicts arrive ready in the data; the code here chooses the wording and the colours.
 * Steps and sleep have a bar and one tooltip for the whole tile. Workouts and nutrition have a row
 * of marks with a tooltip each, so their tiles get none. Wellness builds its own layout on the
 * shared tile frame.
 */
import type { CSSProperties, ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import type { IsoDay } from '@/lib/base/dates'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { formatInt } from '@/lib/base/formats'
import { shortColumnLabel } from '@/lib/daily-data/columnLabels'
import {
  formatCompactCount,
  formatHoursGoal,
  formatQuestionSummary,
  formatStepsGoal,
  formatTenth,
  nutritionDayLines,
  summarizeQuestionLabels,
} from '@/lib/progress/glance/texts'
import type {
  GlanceNutrition,
  GlanceSleep,
  GlanceSleepQuestion,
  GlanceSteps,
  GlanceWellness,
  GlanceWorkouts,
} from '@/lib/progress/glance/week'
import { GlanceBar, GlanceTile, TILE_CLASS, TileTitle } from './GlanceTile'
import { GlanceTooltip } from './GlanceTooltip'
import { faceColor, WellnessFace } from './WellnessFace'

export function GlanceWellnessTile({ wellness }: { wellness: GlanceWellness }) {
  const { level, word, questions, days_answered } = wellness
  const answered = `${days_answered} of 7 days`
  // A question without an average stays in the tooltip as "no answers". Where a high value is bad,
  // the line says that lower is better, since the bare figure would be read the wrong way round.
  const lines = questions.map(({ label, avg, max, higher_is_worse }) => ({
    label,
    value: avg === null ? 'no answers' : `${formatTenth(avg)} / ${max}${higher_is_worse ? ' (lower is better)' : ''}`,
  }))
  // The background and the border take the colour of the same level, once with 0.1 and once with
  // 0.35. They are passed as CSS variables because the level is known only at run time. At level 0
  // the word is drawn small and muted, not as a result.
  return (
    <GlanceTooltip lines={[...lines, { label: 'Answered', value: answered }]} className="h-full w-full">
      <span
        className={cn(TILE_CLASS, 'flex-row items-center gap-3 border-(--edge) bg-(--tint)')}
        style={{ '--tint': faceColor(level, 0.1), '--edge': faceColor(level, 0.35) } as CSSProperties}
      >
        <WellnessFace level={level} size={40} />
        <span className="grid min-w-0 gap-0.5">
          <TileTitle part="wellness" />
          <span className={level === 0 ? 'text-muted-foreground text-sm' : 'font-semibold text-title leading-tight'}>
            {word}
          </span>
          <span className="text-caption text-muted-foreground leading-snug">
            {summarizeQuestionLabels(questions.map(({ label }) => label))} · {answered}
          </span>
        </span>
      </span>
    </GlanceTooltip>
  )
}

/**
 * A status that is not listed here finds no class and keeps the muted outline of the mark. Done is
 * filled, missed has only a coloured border.
 */
const SLOT_CLASSES: Record<string, string> = {
  done: 'border-tone-training bg-tone-training',
  missed: 'border-warning',
}

export function GlanceWorkoutsTile({ workouts }: { workouts: GlanceWorkouts }) {
  const { done, planned, missed, to_go, extra, slots } = workouts
  // The order of the cases in the sub text matters. Missed workouts come first, then those still
  // to go. An empty plan is tested before the last two cases, as 0 of 0 would otherwise read "all
  // done". With 2 of 4 done, none missed and none to go, the text is "2 skipped". Extra workouts
  // are added to whichever case applies. Slots may lack a date, so the marks use their index as
  // key, and the third one without a date is called "Workout 3".
  return (
    <GlanceTile
      part="workouts"
      big={done}
      small={`/${planned}`}
      sub={
        <>
          {missed > 0 ? (
            <span className="text-warning">{missed} missed</span>
          ) : to_go > 0 ? (
            `${to_go} to go`
          ) : planned === 0 ? (
            'none planned'
          ) : done < planned ? (
            `${planned - done} skipped`
          ) : (
            <span className="text-success">all done</span>
          )}
          {extra > 0 && ` · +${extra} extra`}
        </>
      }
    >
      <Marks>
        {slots.map(({ date, workout, status }, index) => (
          <GlanceTooltip
            key={index}
            isMark
            lines={[
              {
                label: date ? formatDayLabel(date) : `Workout ${index + 1}`,
                value: workout ? `${workout} · ${status}` : status,
              },
            ]}
            className="rounded-full touch:-my-3 touch:py-3"
          >
            <span
              className={cn('block size-2.5 rounded-full border-2 border-muted-foreground/40', SLOT_CLASSES[status])}
            />
          </GlanceTooltip>
        ))}
      </Marks>
    </GlanceTile>
  )
}

/**
 * The minimum height keeps the tile's layout steady when there are no marks.
 */
const Marks = ({ children }: { children: ReactNode }) => (
  <span className="flex min-h-4.5 flex-wrap items-center gap-0.75">{children}</span>
)

/**
 * Partial and miss look the same on purpose of this map: both get the warning border, and only a
 * hit is filled. Other statuses stay muted.
 */
const NUTRITION_CLASSES: Record<string, string> = {
  hit: 'border-tone-nutrition bg-tone-nutrition',
  partial: 'border-warning',
  miss: 'border-warning',
}

export function GlanceNutritionTile({ nutrition, today }: { nutrition: GlanceNutrition; today: IsoDay | null }) {
  const { on_target, goal_days, macros_on_target, days } = nutrition
  // Only days that can be held against a goal count. With none, the figure is a dash and the "/n"
  // is left out.
  const isJudged = goal_days > 0
  // Needs isJudged as well, because 0 of 0 would otherwise pass as a perfect week.
  const isPerfect = isJudged && goal_days === on_target
  // Null means nothing was logged; a day with 0 calories counts as logged.
  const isLogged = days.some(({ calories }) => calories !== null)
  // Either a text that replaces the result or false. No logs wins over everything else, then comes
  // a week with logs but no day to judge. False lets the sub text fall through to the lines on
  // days and macros.
  const unjudged = isLogged ? !isJudged && 'no day to judge yet' : 'No logs this week'
  return (
    <GlanceTile
      part="nutrition"
      big={isJudged ? on_target : '-'}
      small={isJudged ? `/${goal_days}` : undefined}
      sub={
        unjudged || (
          <>
            <span className={cn('block', isPerfect && 'text-success')}>
              {isPerfect ? 'every day on target' : 'days on target · calories'}
            </span>
            <span className="block">
              all macros {macros_on_target}/{goal_days}
            </span>
          </>
        )
      }
    >
      <Marks>
        {days.map((day) => (
          <GlanceTooltip
            key={day.date}
            isMark
            lines={nutritionDayLines(day, today)}
            className="rounded-[3px] touch:-my-3 touch:py-3"
          >
            <span
              className={cn(
                'block size-2.5 rounded-[3px] border-2 border-muted-foreground/30',
                NUTRITION_CLASSES[day.status],
              )}
            />
          </GlanceTooltip>
        ))}
      </Marks>
    </GlanceTile>
  )
}

/**
 * Turns an empty goal text into "no goal", so that no label is left without a value.
 */
const withGoal = (goal: string) => (goal ? `goal ${goal}` : 'no goal')

export function GlanceStepsTile({ steps }: { steps: GlanceSteps }) {
  const { avg, bound, reached, to_go, days, days_reached, days_with_goal } = steps
  const goal = formatStepsGoal(steps.target_min, steps.target_max)
  // Counts entries, not steps: a day with the value 0 is logged, a day with null is not.
  const logged = days.filter(({ value }) => value !== null).length
  // A reached goal hides what is left to go. Otherwise a goal of 8-12k with 3000 to go reads "goal
  // 8-12k · 3k to go", and a null to_go drops the second half. The tile shows the average in short
  // form, the tooltip the full number.
  return (
    <GlanceTile
      part="steps"
      big={avg === null ? '-' : formatCompactCount(avg)}
      sub={
        reached ? (
          <span className="text-success">goal reached · {goal}</span>
        ) : (
          `${withGoal(goal)}${to_go === null ? '' : ` · ${formatCompactCount(to_go)} to go`}`
        )
      }
      tooltip={[
        { label: 'Average', value: avg === null ? 'no entries' : formatInt(avg) },
        { label: 'Goal', value: goal || 'none' },
        { label: 'Logged', value: `${logged} of 7 days` },
        { label: 'Goal reached', value: `${days_reached} of ${days_with_goal} days` },
      ]}
    >
      <GlanceBar part="steps" value={avg} bound={bound} />
    </GlanceTile>
  )
}

export function GlanceSleepTile({ sleep }: { sleep: GlanceSleep }) {
  const { avg, bound, reached, nights_logged, nights_on_target } = sleep
  const goal = formatHoursGoal(sleep.target_min, sleep.target_max)
  // Used both in the sub text and in the tooltip, so the two can't differ.
  const nights = `${nights_on_target} of ${nights_logged} nights`
  // Without a logged night the average is what the check-in says.
  const source = nights_logged ? `on ${nights_logged} nights` : 'by the check-in'
  // The count of nights is added only to a goal not yet reached, and only if nights were logged:
  // "0 of 0 nights" would say nothing when the average comes from the check-in.
  const standing = reached ? `goal reached · ${goal}` : `${withGoal(goal)}${nights_logged ? ` · ${nights}` : ''}`
  // Questions without an answer are dropped here for the tile and the tooltip alike. The tile
  // names the first one and counts the others, so three answered questions end in "+2 more", while
  // the tooltip lists them all.
  const answered = sleep.questions.filter((question) => question.answered > 0)
  // Without an average, "no entries" takes the place of the goal line, but answered questions are
  // still shown below it.
  return (
    <GlanceTile
      part="sleep"
      big={formatTenth(avg)}
      small=" h"
      sub={
        <>
          <span className={cn('block', reached && 'text-success')}>{avg === null ? 'no entries' : standing}</span>
          {answered[0] && (
            <span className="block">
              {shortColumnLabel(answered[0].key, answered[0].label)} {formatQuestionSummary(answered[0])}
              {answered.length > 1 && ` +${answered.length - 1} more`}
            </span>
          )}
        </>
      }
      tooltip={[
        { label: 'Average', value: avg === null ? 'no entries' : `${formatTenth(avg)} h ${source}` },
        { label: 'Goal', value: goal || 'none' },
        { label: 'Goal reached', value: nights },
        ...answered.map((question) => ({ label: question.label, value: answersOf(question) })),
      ]}
    >
      <GlanceBar part="sleep" value={avg} bound={bound} />
    </GlanceTile>
  )
}

/**
 * A yes/no question is spelled out in the tooltip, for example "yes on 3 of 5"; other kinds use
 * the same summary as the tile.
 */
const answersOf = (question: GlanceSleepQuestion) =>
  question.kind === 'yesno' ? `yes on ${question.yes} of ${question.answered}` : formatQuestionSummary(question)
