import { cn } from '@/lib/base/classes'
import { DIET_STRATEGY_TYPES, type DietStrategyType } from '@/lib/client-nutrition/strategies'
import { STRATEGY_TYPE_ICONS } from '../strategyIcons'

/** A kind of diet strategy as its icon on its pale ground. */
export function StrategyKindIcon({ type }: { type: DietStrategyType }) {
  const Icon = STRATEGY_TYPE_ICONS[type]
  const { text, background } = DIET_STRATEGY_TYPES[type]
  return (
    <span aria-hidden className={cn('grid size-9 shrink-0 place-items-center rounded-control', text, background)}>
      <Icon className="size-4.5" />
    </span>
  )
}
