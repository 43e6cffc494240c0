/*
 * Turns the organisation's alias query into a map for lookups, empty while there is no data.
 */
import { useQuery } from '@tanstack/react-query'
import { useOrgId } from '@/hooks/core/useOrgId'
import { memoize } from '@/lib/base/memoize'
import { exerciseAliasesQuery } from '@/lib/exercises/cache'
import { type ExerciseAliasMap, exerciseAliasMap } from '@/lib/exercises/records'

/**
 * Shared by all renders, so that memos depending on the map don't run again.
 */
const NO_ALIASES: ExerciseAliasMap = new Map()
const aliasMapOf = memoize(exerciseAliasMap)

/** The organisation's extra search names by exercise. */
export function useExerciseAliasMap(): ExerciseAliasMap {
  const orgId = useOrgId()
  const { data } = useQuery(exerciseAliasesQuery(orgId))
  return data ? aliasMapOf(data) : NO_ALIASES
}
