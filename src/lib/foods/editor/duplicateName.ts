/*
 * Looks for another food with the same trimmed, lower-cased name, through an index that is
 * memoized on the list of foods.
 */
import { memoize } from '@/lib/base/memoize'
import type { LibraryFood } from '../records'

const plainName = (name: string) => name.trim().toLowerCase()

const idsByName = memoize((foods: LibraryFood[]) => {
  const ids = new Map<string, string[]>()
  // Foods may share a name, so one entry holds several ids.
  for (const { id, name } of foods) ids.set(plainName(name), [...(ids.get(plainName(name)) ?? []), id])
  return ids
})

/** Whether another food of the library has this name. */
export const isNameTaken = (foods: LibraryFood[], name: string, ownId?: string) =>
  plainName(name) !== '' && (idsByName(foods).get(plainName(name)) ?? []).some((id) => id !== ownId)
