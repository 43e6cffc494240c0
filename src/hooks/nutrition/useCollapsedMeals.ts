/*
 * Holds the ids of a plan's folded meals in React state and writes each change to browser storage
 * under that plan's key.
 */
import { useState } from 'react'
import { readStoredJson, store } from '@/lib/core/browserStorage'
import type { EditorPlan } from '@/lib/nutrition/editorPlan'

const storageKey = (key: string) => `nutritionCollapsedMeals:${key}`

export function loadCollapsedMeals(key: string): Set<string> {
  const stored = readStoredJson<unknown>(storageKey(key))
  // Stored data that isn't a list gives an empty set, and entries that aren't strings are dropped.
  return new Set(Array.isArray(stored) ? stored.filter((id) => typeof id === 'string') : [])
}

export const saveCollapsedMeals = (key: string, ids: ReadonlySet<string>) =>
  store(storageKey(key), ids.size > 0 ? JSON.stringify([...ids]) : null)

/** The meals of a plan that this browser keeps folded. */
export function useCollapsedMeals(key: string) {
  const [state, setState] = useState(() => ({ key, ids: loadCollapsedMeals(key) }))
  // A new key gets its own stored ids within the same render, so folds of the former key are never
  // returned for it.
  const current = state.key === key ? state : { key, ids: loadCollapsedMeals(key) }
  if (current !== state) setState(current)

  function setMealsCollapsed(plan: EditorPlan, mealIds: string[], isCollapsed: boolean) {
    const existing = plan.days.flatMap((day) => day.mealBlocks).map((meal) => meal.id)
    // Built from the plan's own meals, so ids of deleted meals drop out of storage here.
    const ids = new Set(existing.filter((id) => (mealIds.includes(id) ? isCollapsed : current.ids.has(id))))
    saveCollapsedMeals(key, ids)
    setState({ key, ids })
  }

  return { collapsedMealIds: current.ids as ReadonlySet<string>, setMealsCollapsed }
}
