import { newId } from '@/lib/base/ids'
import { type ContentRevision, type Following, type NextRevision, RevisionTrail } from '@/lib/base/revisions'
import { isNotFound, isRefused, isTakenId } from './apiError'

type Saved = Promise<ContentRevision & { id: string }>

/** A record in its editing shape, with the revision that it was read at. */
export interface Loaded<T> extends ContentRevision {
  value: T
  /** Given where the editor is a page of its own, which then opens in this practice. */
  org_id?: string
}

/** The requests that store one kind of record. Each spreads `fields` into its body and returns the stored record. */
export interface RecordWrites<T> {
  /** Tells the record from others of its kind, and names unfinished work where it is offered. */
  nameOf: (value: T) => string
  /** Left out where the editor only opens existing records. */
  create?: (value: T, fields: ContentRevision & { id: string }) => Saved
  /** `before` is the value as last loaded or saved, for sending only what was changed here. */
  update: (id: string, value: T, fields: NextRevision, before?: T) => Saved
  /** Stores what takes further requests, such as tags. `before` is undefined for a new record. */
  saveRelated?: (id: string, value: T, before?: T) => Promise<unknown>
  /** The room's cache event. Also called when only `saveRelated` failed. */
  changed?: (id: string) => unknown
}

/** What is known of the server's side. Plain data, so that it can be stored with unfinished work. */
export interface RecordMemory<T> extends Following {
  id: string
  /** Undefined until the record is known to exist. */
  stored?: T
  /** Set while `saveRelated` has yet to succeed. */
  related?: { before?: T }
  /** The name under which a new record was sent last: it may be stored, though no answer came. */
  sentAs?: string
}

/**
 * The server's side of a record being edited. A save resumes where the one before it broke off: nothing is created
 * twice, and nobody else's version is overwritten unseen. Another name corrects a new record only as long as the editor in
 * which it was sent is open. After that it is another record.
 */
export class StoredRecord<T> {
  #known: Omit<RecordMemory<T>, 'follows'>
  #trail = new RevisionTrail()
  #isRecalled = false

  /** A new record gets its id here, so that a create whose response was lost is found again. */
  constructor(id: string = newId()) {
    this.#known = { id }
  }

  get id() {
    return this.#known.id
  }

  /** The value as last loaded or saved whole. */
  get saved() {
    const { stored, related } = this.#known
    return related ? related.before : stored
  }

  /** A new record counts once a save has got through whole. */
  get exists() {
    return this.saved !== undefined
  }

  loaded(loaded: Loaded<T>) {
    this.#known = { id: this.id, stored: loaded.value }
    this.#trail = new RevisionTrail(loaded)
  }

  memory = (): RecordMemory<T> => ({ ...this.#known, follows: this.#trail.follows })

  /** Resumes where a page or dialog that is gone had stopped. */
  recall({ follows, ...known }: RecordMemory<T>) {
    this.#known = known
    this.#trail.follows = follows
    this.#isRecalled = true
  }

  /** The next save replaces what somebody else has saved. */
  overwrite = () => this.#trail.writeOver()

  async save(value: T, writes: RecordWrites<T>): Promise<void> {
    if (!this.exists) this.#sendAs(writes.nameOf(value).trim())
    await this.#trail
      .write((fields) => this.#write(value, writes, fields))
      .catch((error) => {
        // What was refused, say because somebody has worked on it, is not this editor's yet.
        this.#isRecalled &&= isRefused(error)
        throw error
      })
    this.#isRecalled = false
    const { id, stored, sentAs, related = { before: stored } } = this.#known
    this.#known = { id, stored: value, sentAs, related }
    try {
      await writes.saveRelated?.(id, value, related.before)
      this.#known = { id, stored: value }
    } finally {
      void writes.changed?.(id)
    }
  }

  #sendAs(name: string) {
    const { sentAs = name } = this.#known
    if (this.#isRecalled && sentAs.trim() !== name) {
      this.#known = { id: newId() }
      this.#trail = new RevisionTrail()
    }
    this.#known.sentAs = name
  }

  async #write(value: T, { create, update }: RecordWrites<T>, fields: NextRevision): Saved {
    const { stored } = this.#known
    if (!create) return update(this.id, value, fields, stored)
    if (stored !== undefined) {
      try {
        return await update(this.id, value, fields, stored)
      } catch (error) {
        if (!isNotFound(error)) throw error
        // Somebody has deleted it meanwhile. The work is saved as a new record.
        this.#known = { id: newId() }
      }
    }
    return create(value, { id: this.id, revision: fields.revision }).catch((error) => {
      if (!isTakenId(error)) throw error
      return update(this.id, value, fields)
    })
  }
}
