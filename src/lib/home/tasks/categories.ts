/*
 * Compares task categories regardless of case and outer spaces, and builds the list to choose
 * from.
 */
import { capitalize } from '@/lib/base/text'
import type { CoachTask } from './records'

export const DEFAULT_TASK_CATEGORIES = ['General', 'Programming', 'Follow-up', 'Admin', 'Nutrition', 'Marketing']

const plain = (category: string | null | undefined) => (category ?? '').trim().toLowerCase()

export const sameCategory = (a: string | null | undefined, b: string | null | undefined) => plain(a) === plain(b)

export function capitalizeTaskCategory(text: string): string {
  const trimmed = text.trim()
  return capitalize(trimmed)
}

/** The usual categories, then those that the coach's tasks brought along, each once. */
export function taskCategories(tasks: Pick<CoachTask, 'category'>[]): string[] {
  // A copy, because the loop pushes to it and the shared defaults must not grow.
  const categories = [...DEFAULT_TASK_CATEGORIES]
  for (const { category } of tasks) {
    // Checked against the growing list, so " admin " adds nothing, and a new category in two
    // spellings is added once, as first met.
    if (category?.trim() && !categories.some((known) => sameCategory(known, category))) {
      categories.push(capitalizeTaskCategory(category))
    }
  }
  return categories
}
