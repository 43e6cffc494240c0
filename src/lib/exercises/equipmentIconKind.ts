/**
 * Chooses an icon for an equipment text by trying word patterns in a fixed order.
 */
export type EquipmentIconKind =
  'bodyweight' | 'dumbbell' | 'barbell' | 'kettlebell' | 'machine' | 'band' | 'suspension' | 'ball' | 'mobility'

/** The first line whose words occur in the equipment text decides. */
const KINDS: [EquipmentIconKind, RegExp][] = [
  ['dumbbell', /dumbbell/],
  ['kettlebell', /kettlebell/],
  ['barbell', /barbell|trap bar/],
  ['machine', /smith|machine|cable|sled|vibrate|plate/],
  ['band', /band|rope/],
  ['suspension', /suspension/],
  ['ball', /ball/],
  ['mobility', /roll|stick|wheel/],
  ['dumbbell', /weighted/],
]

/**
 * The order settles texts that fit several lines: "barbell machine" is a barbell. Null, or a text
 * that fits no line, gives bodyweight.
 */
export function equipmentIconKind(equipment: string | null | undefined): EquipmentIconKind {
  const text = equipment?.toLowerCase() ?? ''
  return KINDS.find(([, words]) => words.test(text))?.[0] ?? 'bodyweight'
}
