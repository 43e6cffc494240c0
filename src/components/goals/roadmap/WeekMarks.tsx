/*
 * Draws small pills for what sets a week apart. Diet strategies come first, each with its icon and
 * a tooltip worked out from the surrounding weeks, followed by one pill for the kind of fatigue if
 * the week has one. A week with neither renders nothing.
 */
import { STRATEGY_TYPE_ICONS } from '@/components/client-nutrition/strategyIcons'
import { Hint } from '@/components/ui/Tooltip'
import { cn } from '@/lib/base/classes'
import { DIET_STRATEGY_TYPES, type DietStrategyType } from '@/lib/client-nutrition/strategies'
import { strategyWeekLabel } from '@/lib/goals/roadmap/strategies'
import { FATIGUE_KINDS, normalizeFatigueType } from '@/lib/program/fatigue'
import type { WeekStats } from '@/lib/training-log/statistics'

const PILL_CLASS = 'inline-flex items-center gap-1 rounded-full border px-1.5 text-caption leading-4.5'

/**
 * Looks at own keys, so a type such as "toString" is not taken for a strategy, as the in operator
 * would do.
 */
const isStrategyType = (type: string): type is DietStrategyType => Object.hasOwn(DIET_STRATEGY_TYPES, type)

/** What is special about a week: diet strategies, and a recovery week. */
export function WeekMarks({ week, weeks }: { week: WeekStats; weeks: WeekStats[] }) {
  const fatigue = normalizeFatigueType(week.fatigue_type)
  return (
    <>
      {(week.diet_strategies ?? []).map((strategy, index) => {
        // An unknown type is skipped, because the label, badge and icon below are looked up by it.
        if (!isStrategyType(strategy.type)) return null
        const { label, badge } = DIET_STRATEGY_TYPES[strategy.type]
        const Icon = STRATEGY_TYPE_ICONS[strategy.type]
        // The index is the key, as two strategies of the same type may fall in one week.
        return (
          <Hint key={index} text={strategyWeekLabel(strategy, label, week.week_start, weeks)}>
            <span className={cn(PILL_CLASS, badge)}>
              <Icon aria-hidden className="size-3" />
              {label}
            </span>
          </Hint>
        )
      })}
      {fatigue && (
        <Hint
          text={
            <>
              {[`${FATIGUE_KINDS[fatigue].label} week`, week.block_name, week.block_week && `W${week.block_week}`]
                .filter(Boolean)
                .join(' · ')}
              {week.fatigue_notes && <span className="block opacity-70">{week.fatigue_notes}</span>}
            </>
          }
        >
          <span className={cn(PILL_CLASS, FATIGUE_KINDS[fatigue].badge)}>{FATIGUE_KINDS[fatigue].label}</span>
        </Hint>
      )}
    </>
  )
}
