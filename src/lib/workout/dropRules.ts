import type { ExerciseGroup } from './records'

/*
 * Where a drag over the canvas would land. Rows of single groups take a drop themselves: above, below, or in their
 * middle to make a superset. A superset takes rows in, but for thin edges above its first and below its last row,
 * where they land beside it. A rest only marks a place.
 */

export type Side = 'above' | 'below'
export type RowIndicator = Side | 'edge-above' | 'edge-below' | 'combine'

export interface Box {
  top: number
  height: number
}

export const DROP_EDGE_MAX_PX = 12
const DROP_EDGE_SHARE = 0.3
const COMBINE_FROM = 0.3
const COMBINE_TO = 0.7

/** Whether the pointer is in one of the thin edges that count here. */
export function detectDropEdge(box: Box, y: number, allowAbove: boolean, allowBelow: boolean): Side | null {
  const band = Math.min(DROP_EDGE_MAX_PX, DROP_EDGE_SHARE * box.height)
  if (allowAbove && y - box.top < band) return 'above'
  return allowBelow && box.top + box.height - y < band ? 'below' : null
}

export const halfOf = (box: Box, y: number): Side => (y - box.top < box.height / 2 ? 'above' : 'below')

interface RowPlace {
  groupType: ExerciseGroup['type']
  isFirst: boolean
  isLast: boolean
}

/** Over a row. */
export function rowIndicator(
  box: Box,
  y: number,
  { groupType, isFirst, isLast }: RowPlace,
  { isRow, isFromThisGroup }: { isRow: boolean; isFromThisGroup: boolean },
): RowIndicator {
  if (groupType !== 'single' && !isFromThisGroup) {
    const edge = detectDropEdge(box, y, isFirst, isLast)
    if (edge) return `edge-${edge}`
  }
  const share = (y - box.top) / box.height
  if (isRow && groupType === 'single' && share >= COMBINE_FROM && share <= COMBINE_TO) return 'combine'
  return halfOf(box, y)
}

/** The drop lands beside the group or in it; null for neither. */
export type GroupIndicator = Side | 'into' | null

/** Over a group, with a row or an exercise of the library. `row` is the group's row under the pointer. */
export function groupIndicator(
  box: Box,
  y: number,
  group: Pick<ExerciseGroup, 'type' | 'exercises'>,
  row: { box: Box; index: number } | null,
  isFromThisGroup: boolean,
): GroupIndicator {
  const edge = edgeOfGroup(box, y, group, row, isFromThisGroup)
  const takesIn = (group.type === 'superset' && !isFromThisGroup) || group.exercises.length === 0
  return edge ?? (takesIn ? 'into' : null)
}

function edgeOfGroup(
  box: Box,
  y: number,
  { type, exercises }: Pick<ExerciseGroup, 'type' | 'exercises'>,
  row: { box: Box; index: number } | null,
  isFromThisGroup: boolean,
): Side | null {
  if (type === 'rest') return halfOf(box, y)
  if (!row) return exercises.length > 0 ? halfOf(box, y) : null
  if (type !== 'superset' || isFromThisGroup) return null
  return detectDropEdge(row.box, y, row.index === 0, row.index === exercises.length - 1)
}

/** A group's new order after one of its rows was dropped at an insertion place; null when it stays where it is. */
export function reorderedRows<Row extends { id: string }>(rows: Row[], draggedId: string, place: number): Row[] | null {
  const from = rows.findIndex((row) => row.id === draggedId)
  const row = rows[from]
  if (!row || place === from || place === from + 1) return null
  return rows.toSpliced(from, 1).toSpliced(from < place ? place - 1 : place, 0, row)
}
