export type DietStrategyType = 'refeed' | 'off_plan' | 'diet_break'

export interface DietStrategyKind {
  label: string
  description: string
  /** Classes: the colour as text, a pale ground, an outline, and the three together as a badge. */
  text: string
  background: string
  border: string
  badge: string
}

/** The kinds of diet strategies, in the order in which they are offered. */
export const DIET_STRATEGY_TYPES: Record<DietStrategyType, DietStrategyKind> = {
  refeed: {
    label: 'Refeed',
    description: 'Temporary calorie/macro increase to support recovery and performance.',
    text: 'text-green-700 dark:text-green-300',
    background: 'bg-green-500/10',
    border: 'border-green-500/30',
    badge: 'border-green-500/30 bg-green-500/10 text-green-700 dark:text-green-300',
  },
  off_plan: {
    label: 'Off-Plan',
    description: 'Custom macro targets for social events, travel, or flexible days.',
    text: 'text-orange-700 dark:text-orange-300',
    background: 'bg-orange-500/10',
    border: 'border-orange-500/30',
    badge: 'border-orange-500/30 bg-orange-500/10 text-orange-700 dark:text-orange-300',
  },
  diet_break: {
    label: 'Diet Break',
    description: 'Extended period with adjusted nutrition plan for metabolic recovery.',
    text: 'text-blue-700 dark:text-blue-300',
    background: 'bg-blue-500/10',
    border: 'border-blue-500/30',
    badge: 'border-blue-500/30 bg-blue-500/10 text-blue-700 dark:text-blue-300',
  },
}
