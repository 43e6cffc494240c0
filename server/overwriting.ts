import { z } from 'zod'
import { isSameValue } from '@/lib/base/sameValue'
import type { Call } from './app'
import { changedElsewhere } from './errors'
import type { Row } from './store'

type Fields = Record<string, unknown>

/** As it comes from a form, which shows nothing as an empty text or a switch that is off. */
const usual = (value: unknown) => {
  const text = typeof value === 'string' ? value.trim() : value
  return text === '' || text === false || (Array.isArray(text) && text.length === 0) ? null : (text ?? null)
}
const isSame = (one: unknown, other: unknown) => isSameValue(usual(one), usual(other))

/** Whether somebody has typed it. Ids, days, choices and addresses are one word. */
const holdsWords = (value: unknown) => /\S \S/.test(JSON.stringify(value ?? null))

/**
 * Keeps a request from writing over somebody else's words unseen, whichever route it goes to. Its `was` holds what the
 * person saw in the fields that they change: if one of them holds something else by now, the change is refused. Fields
 * that they leave alone may change meanwhile. `was: null` says that they have been asked, and replace whatever stands
 * there, and a list that it may also be what they have written themselves. Editors of whole documents follow their
 * `revisions` instead.
 *
 * A change that holds words and no `was` doesn't compile (`ChangeSince`), or fails the test or journey that sent it.
 * `was: LAST_WINS` says that the last one may hold.
 */
export class Overwriting {
  /** Words that were replaced without saying what was seen there: the reply names the fields, since an editor forgot it. */
  readonly unseen = new Set<string>()
  private readonly ids: string[]
  private readonly fields: Fields
  private readonly was: unknown

  constructor(params: Record<string, string>, fields: Fields, was: unknown) {
    this.ids = Object.values(params)
    this.fields = fields
    this.was = was
  }

  /** Looks at a record that the request is about to replace. */
  check = (before: Row, after: Row) => {
    const { fields, was } = this
    if (was === null) return
    const seen = [was].flat().map(Object) as Fields[]
    if (seen.some(({ updated_at }) => updated_at && updated_at === before.updated_at)) return
    const isAddressed = this.isAddressed(before)
    for (const key of Object.keys(fields)) {
      const [old, next] = [before, after].map((record) => (record as unknown as Fields)[key])
      // What follows from a change in other records, such as an end to their being the default, is nobody's text.
      if (isSame(old, next) || !(isAddressed || (holdsWords(old) && isSame(next, fields[key])))) continue
      const known = seen.filter((one) => key in one)
      if (known.length > 0) {
        if (!known.some((one) => isSame(old, one[key]))) throw changedElsewhere()
      } else if (holdsWords(old) && !('revision' in fields || 'follows' in fields)) this.unseen.add(key)
    }
  }

  private isAddressed(record: Row & { key?: string }) {
    return this.ids.length === 0 || this.ids.some((id) => record.id.includes(id) || record.key === id)
  }
}

const id = z.string().max(200).nullish()
const replacement = z.object({ replaces: z.union([id, z.array(id).max(5000)]) })

type Standing = string | null | undefined
const named = (ids: Standing | Standing[]) => [ids].flat().filter(Boolean)

/**
 * For a POST whose record takes the place of another one, or of several: its `replaces` names those that the person saw
 * there, or null for none. If another one stands there by now, the request is refused. Without `replaces` it replaces
 * whatever stands there. What has gone meanwhile is nobody's loss.
 */
export function refuseUnseen({ body }: Pick<Call, 'body'>, standing: Standing | Standing[]) {
  const { replaces } = replacement.parse(body)
  const seen = new Set(named(replaces))
  if (replaces !== undefined && named(standing).some((one) => !seen.has(one))) throw changedElsewhere()
}
