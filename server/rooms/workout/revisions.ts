import { randomUUID } from 'node:crypto'
import type { ContentRevision, Following } from '@/lib/workout/records'
import { conflict } from '../../errors'

/**
 * Keeps two editors of one record from writing over each other unseen. An editor names what it wrote (`revision`) and
 * what it builds on (`follows`); when somebody else has written since, its change is refused. Editors that say nothing
 * of this write as they always did.
 */
export function followRevision<T extends ContentRevision>(
  changes: Partial<T> & Following,
  before: T | undefined,
  writesContent: boolean,
): Partial<T> {
  const { follows, revision, ...rest } = changes
  if (before && follows && !follows.includes(before.revision ?? null)) {
    throw conflict('It was changed in another tab or by somebody else since you opened it.', {
      code: 'changed_elsewhere',
    })
  }
  return (writesContent ? { ...rest, revision: revision ?? randomUUID() } : rest) as Partial<T>
}
