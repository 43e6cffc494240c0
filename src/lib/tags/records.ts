export type TagCategory =
  'client' | 'workout' | 'program' | 'section' | 'exercise' | 'food' | 'recipe' | 'nutrition' | 'general'

export const TAG_CATEGORIES: TagCategory[] = [
  'client',
  'workout',
  'program',
  'section',
  'exercise',
  'food',
  'recipe',
  'nutrition',
  'general',
]

export interface Tag {
  id: string
  org_id: string
  name: string
  /** A hexadecimal colour ("#10b981"), a palette token ("bg-blue-500") or nothing. */
  color: string | null
  category: TagCategory
  is_system: boolean
}
