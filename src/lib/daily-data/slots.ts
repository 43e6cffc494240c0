import type { DailyDataColumn } from './columnRecords'
import type { ColumnGroupKey } from './columns'
import type { ColumnGroup } from './layout'

/** What stands side by side in the table: a column, or a whole group folded into one. */
export type ColumnSlot =
  | { kind: 'col'; key: string; group: ColumnGroupKey; column: DailyDataColumn }
  | { kind: 'stub'; key: string; group: ColumnGroupKey; columns: DailyDataColumn[] }

interface ShownColumns {
  layout: { groups: ColumnGroup[] }
  collapsedGroups: ReadonlySet<ColumnGroupKey>
}

export const visibleColumnSlots = ({ layout, collapsedGroups }: ShownColumns): ColumnSlot[] =>
  layout.groups.flatMap(({ key, visible }): ColumnSlot[] => {
    if (visible.length === 0) return []
    if (collapsedGroups.has(key)) return [{ kind: 'stub', key: `stub:${key}`, group: key, columns: visible }]
    return visible.map((column) => ({ kind: 'col', key: column.key, group: key, column }))
  })

/** The slots with which a group begins, except the first: they carry the line between the groups. */
export const groupBoundaries = (slots: ColumnSlot[]): ReadonlySet<string> =>
  new Set(slots.filter((slot, index) => index > 0 && slots[index - 1]!.group !== slot.group).map((slot) => slot.key))

export interface GroupSpan {
  group: ColumnGroupKey
  slots: ColumnSlot[]
}

/** The neighbouring slots of each group. */
export function groupSpans(slots: ColumnSlot[]): GroupSpan[] {
  const spans: GroupSpan[] = []
  for (const slot of slots) {
    const last = spans.at(-1)
    if (last?.group === slot.group) last.slots.push(slot)
    else spans.push({ group: slot.group, slots: [slot] })
  }
  return spans
}

/** Where a log fills the column by itself. */
export function logSourceName({ kind }: DailyDataColumn): string | null {
  if (kind === 'nutrition' || kind === 'compliance') return 'food log'
  return kind === 'strength' || kind === 'cardio' || kind === 'post_workout' ? 'workout log' : null
}
