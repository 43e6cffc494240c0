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

/** The colour of a tag that is made while editing a record of its category. */
export const TAG_CATEGORY_COLORS: Record<TagCategory, string> = {
  workout: 'bg-blue-500',
  program: 'bg-purple-500',
  nutrition: 'bg-green-500',
  client: 'bg-orange-500',
  exercise: 'bg-cyan-500',
  recipe: 'bg-lime-500',
  section: 'bg-teal-500',
  general: 'bg-slate-500',
  food: 'bg-emerald-500',
}

export interface Tag {
  id: string
  org_id: string
  name: string
  /** A hexadecimal colour ("#10b981"), a palette token ("bg-blue-500") or nothing. */
  color: string | null
  category: TagCategory
  is_system: boolean
}
