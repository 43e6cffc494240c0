export type SaveStatus = 'saved' | 'saving' | 'unsaved'

/** One status for two records that are edited together. */
export const combineSaveStatus = (one: SaveStatus, other: SaveStatus): SaveStatus =>
  (['unsaved', 'saving'] as const).find((status) => one === status || other === status) ?? 'saved'

export interface SaveChainOptions<T, Answer = unknown> {
  /** Names the record (`workout:<id>`). Editors of one record, also one just closed, take turns. */
  recordKey?: string
  /** Stores a state over the one that was last `seen` on the server; rejects when that failed. */
  save: (value: T, seen: T) => Promise<Answer>
  isSame: (a: T, b: T) => boolean
  /** Milliseconds without an edit before it saves by itself; only on request when left out. */
  autoSaveDelay?: number
  /** Runs before the next request starts. */
  onSaved?: (value: T, answer: Answer) => void
  onFailed?: (error: unknown, editorIsOpen: boolean) => void
}

const LONGEST_RETRY_MS = 30_000
/** What the server holds, before a load or after a request that may or may not have arrived. */
const UNKNOWN = Symbol('unknown')

/**
 * Saves one record, one request after another, each with the newest state. Only what a successful request
 * carried counts as saved; a failed one is tried again. Nothing is sent before `loaded`.
 */
export class SaveChain<T, Answer = unknown> {
  #options: SaveChainOptions<T, Answer>
  #shown: T
  #seen: T
  #isLoaded = false
  #isOpen = false
  #stored: T | typeof UNKNOWN = UNKNOWN
  #running: Promise<boolean> | null = null
  #following: Promise<boolean> | null = null
  #timer: ReturnType<typeof setTimeout> | undefined
  #failures = 0
  #status: SaveStatus = 'saved'
  #listeners = new Set<() => void>()

  constructor(shown: T, options: SaveChainOptions<T, Answer>) {
    this.#shown = shown
    this.#seen = shown
    this.#options = options
  }

  configure = (options: SaveChainOptions<T, Answer>) => {
    this.#options = options
  }

  get recordKey() {
    return this.#options.recordKey
  }

  get savesByItself() {
    return this.#options.autoSaveDelay !== undefined
  }

  status = () => this.#status

  subscribe = (listener: () => void) => {
    this.#listeners.add(listener)
    return () => this.#listeners.delete(listener)
  }

  /** The server holds this state. */
  loaded = (value: T) => {
    this.#isLoaded = true
    this.#stored = value
    this.#seen = value
    this.#failures = 0
    this.#refresh()
  }

  /** The editor shows another state, by an edit, an undo or a load. */
  shows = (value: T) => {
    this.#shown = value
    this.#failures = 0
    this.#refresh()
  }

  /** Whether something would be lost by leaving now. */
  isDirty = () => this.#isLoaded && (this.#stored === UNKNOWN || !this.#options.isSame(this.#shown, this.#stored as T))

  /** Sends the newest state; true once it is stored. Asked during a save, it sends what that one didn't carry. */
  save = (): Promise<boolean> => {
    if (!this.#isLoaded) return Promise.resolve(false)
    if (!this.#running) return this.#send()
    this.#following ??= this.#running.then(() => {
      this.#following = null
      return this.isDirty() ? this.save() : true
    })
    return this.#following
  }

  /** Saves until nothing is left to save; false after a failure. */
  flush = async (): Promise<boolean> => {
    while (this.#running || this.isDirty()) {
      if (!(await this.save())) return false
    }
    return true
  }

  open = () => {
    this.#isOpen = true
    openChains.add(this)
    this.#refresh()
  }

  /** The editor goes away. One that saves by itself still sends its last edits. */
  close = () => {
    this.#isOpen = false
    openChains.delete(this)
    clearTimeout(this.#timer)
    if (!this.savesByItself) return
    const lastEdits = this.flush()
    if (this.recordKey) keepUntilSettled(closing, this.recordKey, lastEdits)
  }

  #send() {
    const request = async () => {
      const value = this.#shown
      return { value, answer: await this.#options.save(value, this.#seen) }
    }
    this.#running = inTurn(this.recordKey, request).then(
      ({ value, answer }) => {
        this.#running = null
        this.#failures = 0
        this.#stored = value
        this.#seen = value
        this.#refresh()
        this.#options.onSaved?.(value, answer)
        return true
      },
      (error) => {
        this.#running = null
        this.#failures += 1
        this.#stored = UNKNOWN
        this.#refresh()
        // Whoever asked for a save meanwhile has already asked for the next try.
        if (!this.#following) this.#options.onFailed?.(error, this.#isOpen)
        return false
      },
    )
    this.#refresh()
    return this.#running
  }

  #refresh() {
    clearTimeout(this.#timer)
    const status = this.#running ? 'saving' : this.isDirty() ? 'unsaved' : 'saved'
    const { autoSaveDelay } = this.#options
    if (status === 'unsaved' && this.#isOpen && autoSaveDelay !== undefined) {
      const delay = Math.min(autoSaveDelay * 2 ** Math.max(0, this.#failures - 1), LONGEST_RETRY_MS)
      this.#timer = setTimeout(this.save, delay)
    }
    if (status === this.#status) return
    this.#status = status
    for (const listener of this.#listeners) listener()
  }
}

const openChains = new Set<{ recordKey?: string; savesByItself: boolean; flush: () => Promise<unknown> }>()
/** By record: its latest request, and the last edits of an editor just closed. */
const turns = new Map<string, Promise<unknown>>()
const closing = new Map<string, Promise<unknown>>()

function keepUntilSettled(promises: Map<string, Promise<unknown>>, recordKey: string, promise: Promise<unknown>) {
  const settled = promise
    .catch(() => {})
    .then(() => {
      if (promises.get(recordKey) === settled) promises.delete(recordKey)
    })
  promises.set(recordKey, settled)
}

function inTurn<R>(recordKey: string | undefined, request: () => Promise<R>): Promise<R> {
  if (!recordKey) return request()
  const before = turns.get(recordKey)
  const mine = before ? before.then(request) : request()
  keepUntilSettled(turns, recordKey, mine)
  return mine
}

/** Waits until no save of a record is under way: ask before loading it, or an older state comes back. */
export async function savesSettled(recordKey: string): Promise<void> {
  while (turns.has(recordKey) || closing.has(recordKey)) {
    await Promise.all([turns.get(recordKey), closing.get(recordKey)])
  }
}

/** Has open editors that save by themselves store their last edits of a record, and waits for it. Never rejects. */
export async function flushRecord(recordKey: string): Promise<void> {
  const editors = [...openChains].filter((chain) => chain.recordKey === recordKey && chain.savesByItself)
  await Promise.all(editors.map((chain) => chain.flush()))
  await savesSettled(recordKey)
}

/** The same for everything that saves by itself. */
export async function flushEverything(): Promise<void> {
  const editors = [...openChains].filter((chain) => chain.savesByItself)
  await Promise.all([...editors.map((chain) => chain.flush()), ...turns.values(), ...closing.values()])
}

/** Has something else go out with everything that saves by itself: a deletion that could still be undone. */
export const flushToo = (flush: () => Promise<unknown>) => void openChains.add({ savesByItself: true, flush })
