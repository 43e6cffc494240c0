import { randomUUID } from 'node:crypto'
import { z } from 'zod'
import type { ContentRevision, Following } from '@/lib/base/revisions'
import { isSameValue } from '@/lib/base/sameValue'
import { changedElsewhere } from '../errors'

const revision = z.string().max(100).nullable()
export const revisionFields = { revision: revision.optional(), follows: z.array(revision).max(100).optional() }

/**
 * Keeps two editors of one record from writing over each other unseen. An editor names what it wrote (`revision`) and
 * what it builds on (`follows`); when the content has changed since, its change is refused. A record's name, place or
 * schedule may change meanwhile: that is no other version of its content. Editors that say nothing of this write as
 * they always did.
 */
export function followRevision<T extends object>(
  changes: Partial<T> & ContentRevision & Following,
  before: (T & ContentRevision) | undefined,
  contentOf: (record: Partial<T>) => unknown,
): Partial<T> {
  const { follows, revision, ...rest } = changes
  if (before && follows && !follows.includes(before.revision ?? null)) throw changedElsewhere()
  const isOther = !before || !isSameValue(contentOf(before), contentOf({ ...before, ...rest } as Partial<T>))
  return (isOther ? { ...rest, revision: revision ?? randomUUID() } : rest) as Partial<T>
}
