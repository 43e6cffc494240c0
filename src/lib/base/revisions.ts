import { newId } from './ids'

/** Says which write the content of a stored record comes from. */
export interface ContentRevision {
  revision?: string | null
}

/** Sent with a change: it is refused (409, `changed_elsewhere`) when the record holds another revision than these. */
export interface Following {
  follows?: (string | null)[]
}

/** What an editor sends with the content that it writes. */
export type NextRevision = { revision: string } & Following

/** A long time offline must not grow the list beyond what the server takes. */
const MOST_FOLLOWED = 100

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

  /** Runs one write. `send` gets what goes to the server with the content, and returns the record as stored. */
  async write<Stored extends ContentRevision>(send: (about: NextRevision) => Promise<Stored>) {
    const revision = newId()
    const follows = this.follows
    // The response may get lost: then the next write builds on this one all the same.
    const tried = [...(follows ?? []), revision]
    this.follows = tried.length > MOST_FOLLOWED ? tried.toSpliced(MOST_FOLLOWED / 2, 1) : tried
    const stored = await send({ revision, follows })
    // Not always the revision just sent: a new name alone makes no other version.
    this.follows = [stored.revision ?? null]
    return stored
  }
}
