import type { ChartColor } from '@/components/ui/chart/props'

/** Each macro has the colour that it has in rings and bars elsewhere. */
export const NUTRITION_SERIES_COLORS = {
  calories: 'primary',
  protein: 'chart-2',
  carbs: 'chart-4',
  fat: 'chart-5',
  fiber: 'chart-3',
} satisfies Record<string, ChartColor>
