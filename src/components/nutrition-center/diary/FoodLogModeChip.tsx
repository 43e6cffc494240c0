/*
 * Draws the small coloured tag that tells how a meal was logged, with the mode's own label unless
 * another is passed in.
 */
import type { ReactNode } from 'react'
import { cn } from '@/lib/base/classes'
import { FOOD_LOG_MODES, type FoodLogMode } from '@/lib/nutrition-center/diary'

/**
 * Typed as a full record, so a mode added to FoodLogMode fails to compile until it has colours
 * here.
 */
const CHIP_CLASSES: Record<FoodLogMode, string> = {
  menu: 'bg-emerald-500/12 text-emerald-800 dark:text-emerald-300',
  changed: 'bg-teal-500/14 text-teal-800 dark:text-teal-300',
  free: 'bg-gray-500/12 text-gray-700 dark:text-gray-300',
  photo: 'bg-sky-500/12 text-sky-800 dark:text-sky-300',
  mfp: 'bg-stone-500/16 text-stone-700 dark:text-stone-300',
  calories_only: 'bg-amber-500/14 text-amber-800 dark:text-amber-300',
}

/** How a meal was logged. */
export const FoodLogModeChip = ({ mode, label }: { mode: FoodLogMode; label?: ReactNode }) => (
  <span
    data-mode={mode}
    className={cn('shrink-0 whitespace-nowrap rounded-full px-1.5 py-px font-medium text-micro', CHIP_CLASSES[mode])}
  >
    {label ?? FOOD_LOG_MODES[mode].label}
  </span>
)
