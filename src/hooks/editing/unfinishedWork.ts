import { newId } from '@/lib/base/ids'
import { readStored, readStoredJson, type Storable, store, storedKeys } from '@/lib/core/browserStorage'

const PREFIX = 'unfinished:'
/** A write of a 60-row workout takes about 8 ms, so it waits for a pause in the typing, but not for ever. */
const WRITE_AFTER_MS = 500
const LONGEST_WAIT_MS = 5000
/** Work that nobody has come back for must not fill the browser's storage. */
const EXPIRES_AFTER_MS = 14 * 24 * 60 * 60 * 1000

export interface LeftWork<Work> {
  key: string
  /** When it was last written, in milliseconds. */
  keptAt: number
  work: Work
}

/**
 * The browser's copy of what one open editor has not saved, for the crash, the closed tab and the ended session. Each
 * editor writes under a key of its own. `sessionStorage` holds that key, so that a reloaded tab knows its own work, and
 * a lock on it tells other tabs that the work is still being edited.
 */
export class UnfinishedWork<Work extends Storable<Work>> {
  #group: string
  /** Also those of earlier versions. */
  #groups: string[]
  #key: string
  #read: (() => Work) | null = null
  #timer: ReturnType<typeof setTimeout> | undefined
  #writeBy: number | undefined
  #unlock: (() => void) | null = null

  /** `subject` is the same for all editors that can take each other's work. `former` is what it was called before. */
  constructor(userId: string, subject: string, former: string[] = []) {
    this.#groups = [subject, ...former].map((name) => `${PREFIX}${userId}:${name}#`)
    this.#group = this.#groups[0]!
    this.#key = this.#group + newId()
  }

  /** There is unsaved work, which `read` returns. */
  edited(read: () => Work) {
    this.#read = read
    this.#writeBy ??= Date.now() + LONGEST_WAIT_MS
    clearTimeout(this.#timer)
    this.#timer = setTimeout(this.write, Math.min(WRITE_AFTER_MS, this.#writeBy - Date.now()))
    this.#unlock ??= lock(this.#key)
  }

  /** Writes the unsaved work, if there is any, at once. Returns whether the browser has stored it. */
  write = (): boolean => {
    clearTimeout(this.#timer)
    this.#writeBy = undefined
    if (!this.#read) return false
    store(this.#group, this.#key, 'sessionStorage')
    return store(this.#key, JSON.stringify({ keptAt: Date.now(), work: this.#read() }))
  }

  /** The work as it would be written now. */
  current = () => this.#read?.()

  /** It was saved or discarded. */
  clear = () => {
    if (!this.#read) return
    this.#read = null
    this.close()
    store(this.#key, null)
    if (readStored(this.#group, 'sessionStorage') === this.#key) store(this.#group, null, 'sessionStorage')
  }

  /** The editor goes away: what it has not saved may be offered from now on. */
  close() {
    this.write()
    this.#unlock?.()
    this.#unlock = null
  }

  /** What this tab left when it was reloaded. */
  leftByThisTab() {
    const keys = this.#groups.map((group) => readStored(group, 'sessionStorage'))
    return keys.flatMap((key) => (key && key !== this.#key && leftAt<Work>(key)) || [])[0]
  }

  /** What was left by editors that are no longer open, newest first. */
  async leftByAnyTab(): Promise<LeftWork<Work>[]> {
    const isAlike = (key: string) => this.#groups.some((group) => key.startsWith(group))
    const keys = storedKeys().filter((key) => isAlike(key) && key !== this.#key)
    const inUse = keys.length > 0 ? await lockedKeys() : []
    return keys
      .flatMap((key) => (inUse.includes(key) ? [] : (leftAt<Work>(key) ?? [])))
      .sort((one, other) => other.keptAt - one.keptAt)
  }

  /**
   * Makes left work this editor's own, and leaves what it had before to be offered next time. The old copy goes first, to
   * make room, and returns if the new one fails.
   */
  takeOver({ key, keptAt, work }: LeftWork<Work>) {
    if (this.#read) {
      this.close()
      this.#key = this.#group + newId()
    }
    store(key, null)
    this.edited(() => work)
    if (!this.write()) store(key, JSON.stringify({ keptAt, work }))
  }
}

/**
 * The input of a dialog. It is about one organisation, and the next person at this browser has no business with it. Its
 * `names` are as for `UnfinishedWork`: the one it has, and what it was called before.
 */
export function dialogWork<Typed extends Storable<Typed>>(userId: string, orgId: string, ...names: string[]) {
  const [subject, ...former] = names.map((name) => `dialog:${orgId}:${name}`)
  return new UnfinishedWork<{ name: string; typed: Typed }>(userId, subject!, former)
}

/** For signing out. */
export function discardDialogWork(userId: string) {
  const group = `${PREFIX}${userId}:dialog:`
  for (const key of storedKeys().filter((one) => one.startsWith(group))) store(key, null)
}

export const discardLeftWork = ({ key }: LeftWork<unknown>) => void store(key, null)

export function discardExpiredWork() {
  for (const key of storedKeys().filter((one) => one.startsWith(PREFIX))) {
    if (Date.now() - (leftAt(key)?.keptAt ?? 0) > EXPIRES_AFTER_MS) store(key, null)
  }
}

function leftAt<Work>(key: string): LeftWork<Work> | undefined {
  const entry = readStoredJson<Omit<LeftWork<Work>, 'key'>>(key)
  return entry && { ...entry, key }
}

/** The browser releases the lock when the tab closes or crashes. Over plain HTTP there are no locks, and all is offered. */
function lock(key: string) {
  let unlock = () => {}
  const unlocked = new Promise<void>((resolve) => {
    unlock = resolve
  })
  navigator.locks?.request(key, () => unlocked).catch(() => {})
  return unlock
}

async function lockedKeys() {
  const locks = await navigator.locks?.query().catch(() => {})
  return locks?.held?.map(({ name }) => name) ?? []
}
