import type { TargetRow } from '@/lib/goals/roadmap/targetRows'

/** The first cell of a row, which stays while the table scrolls sideways. */
export const STICKY_CELL =
  'sticky left-0 z-10 border-l-2 bg-inherit px-2.5 max-2xl:px-2 py-1.5 text-left font-normal align-middle whitespace-nowrap'

const SIDE_CLASSES: Record<TargetRow['kind'], string> = { start: 'border-l-border', change: 'border-l-warning/60' }

/** The line at a row's left edge: amber where targets have changed since the start of the phase. */
export const sideClass = (kind: TargetRow['kind']) => SIDE_CLASSES[kind]
