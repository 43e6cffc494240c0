/** The bucket of logged workouts that belong to no planned workout. */
export const OUTSIDE_PROGRAM_KEY = 'outside-program'
export const OUTSIDE_PROGRAM_NAME = 'Outside the program'

/** Stands in for maps that are not loaded yet. Never filled. */
export const EMPTY_MAP: ReadonlyMap<string, never> = new Map<string, never>()

export function instancesOfKind<I extends { isCardio: boolean }>(group: { instances: I[] }, isCardio: boolean): I[] {
  return group.instances.filter((instance) => instance.isCardio === isCardio)
}

/** The first few of both lists; an exercise with a record never needs attention. */
export function splitPrsAndAttention<P extends { exerciseId: string }, A extends { exerciseId: string }>(
  records: P[],
  attention: A[],
  count = 5,
): { prs: P[]; attention: A[] } {
  const withRecord = new Set(records.map((row) => row.exerciseId))
  return {
    prs: records.slice(0, count),
    attention: attention.filter((row) => !withRecord.has(row.exerciseId)).slice(0, count),
  }
}
