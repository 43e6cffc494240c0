import { useQuery } from '@tanstack/react-query'
import { useCallback } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { memoize } from '@/lib/base/memoize'
import { exerciseAliasesChanged, exerciseAliasesQuery } from '@/lib/exercises/cache'
import { type ExerciseAliasMap, exerciseAliasMap } from '@/lib/exercises/records'

const NO_ALIASES: ExerciseAliasMap = new Map()
const aliasMapOf = memoize(exerciseAliasMap)

/** The organisation's extra search names by exercise. */
export function useExerciseAliasMap(): ExerciseAliasMap {
  const orgId = useOrgId()
  const { data } = useQuery(exerciseAliasesQuery(orgId))
  return data ? aliasMapOf(data) : NO_ALIASES
}

export function useInvalidateExerciseAliases() {
  const orgId = useOrgId()
  return useCallback(async () => {
    if (orgId) await exerciseAliasesChanged(orgId)
  }, [orgId])
}
