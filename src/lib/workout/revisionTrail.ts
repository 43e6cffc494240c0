import { newId } from '@/lib/base/ids'
import type { ContentRevision, Following } from './records'

/**
 * What an editor knows of the version that the server holds, so that no version of somebody else is written over
 * unseen. One for each record that is opened.
 */
export class RevisionTrail {
  /** What may be stored if nobody else has written; nothing when that doesn't matter. */
  follows: Following['follows']

  constructor({ revision = null }: ContentRevision = {}) {
    this.follows = [revision]
  }

  /** The person has decided: the next write replaces what somebody else has saved. */
  writeOver = () => {
    this.follows = undefined
  }

  /** Runs one write. `send` gets what goes to the server with the content, and answers the record as stored. */
  async write<Stored extends ContentRevision>(send: (about: ContentRevision & Following) => Promise<Stored>) {
    const revision = newId()
    const follows = this.follows
    // The answer may get lost: then the next write builds on this one all the same.
    this.follows = [...(follows ?? []), revision]
    const stored = await send({ revision, follows })
    // Not always the revision just sent: a new name alone makes no other version.
    this.follows = [stored.revision ?? null]
    return stored
  }
}
