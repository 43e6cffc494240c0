import { z } from 'zod'
import { webLink } from '@/lib/base/links'
import { canonicalWeekday } from '@/lib/base/weekdays'

/* Schemas that many rooms need, with their limits. */

const isOfOurTime = (text: string) => text >= '1900' && text < '2200'
const OUT_OF_TIME = 'Please give a date between the years 1900 and 2199.'

/** Use these for every date: calendars are walked day by day, and days are compared as texts with four-digit years. */
export const isoDay = z.iso.date({ abort: true }).refine(isOfOurTime, OUT_OF_TIME)
export const isoMoment = z.iso.datetime({ offset: true, abort: true }).max(40).refine(isOfOurTime, OUT_OF_TIME)

/** "Monday" in any spelling; what is no weekday counts as none. */
export const weekdayName = z
  .string()
  .max(200)
  .transform((text) => canonicalWeekday(text))
  .nullish()

export const MAX_PROGRAM_WEEKS = 520
export const programWeek = z.number().int().min(1).max(MAX_PROGRAM_WEEKS, `At most ${MAX_PROGRAM_WEEKS} weeks.`)

const TOO_LARGE = 'This number is too large.'

/** Any number that people type: far more than anybody needs, and what is worked out from such numbers stays finite. */
export const typedNumber = z.number().min(-1e9, TOO_LARGE).max(1e9, TOO_LARGE)

export const idList = z.array(z.string().max(200)).max(5000)

/** A web address, or the path of a stored file. */
export const link = z
  .string()
  .max(2000)
  .refine((text) => webLink(text) !== null, 'This is no web address.')

/** For a route's own schema: keys that browsers send and that are dropped on purpose, `z.object({ …, ...notStored('a') })`. */
export const notStored = (...keys: string[]): Record<never, never> =>
  Object.fromEntries(keys.map((key) => [key, z.transform(() => undefined).optional()]))

/**
 * For a record inside a field, whose undeclared keys are dropped unseen: `z.object({ … } satisfies EveryKeyOf<SetLog>)` leads
 * the type check here when the record gets another.
 */
export type EveryKeyOf<Inner> = Record<keyof Inner, z.ZodType>

/** A record whose keys nobody knows beforehand, such as those of a food's nutrients. */
export function keyed<Key extends z.core.$ZodRecordKey, Value extends z.ZodType>(most: number, key: Key, value: Value) {
  const fits = (found: object) => Object.keys(found).length <= most
  return z.record(key, value).refine(fits, `There can be at most ${most} entries.`)
}

const limited = new WeakSet<z.core.$ZodType>()

/**
 * A document that is stored as it comes, up to a size. Its schema names what the server itself reads in it, such as
 * `freeForm(100, z.looseObject({ days: z.array(day) }))`. The depth of every request is limited in `body.ts`.
 */
export function freeForm<Schema extends z.ZodType>(maxKilobytes: number, schema: Schema): Schema {
  const fits = (value: unknown) => JSON.stringify(value ?? null).length <= maxKilobytes * 1024
  const withLimit = schema.refine(fits, 'This is too large to be saved.')
  limited.add(withLimit)
  return withLimit
}

/** Whether something in the schema takes any value, or one of any size, without being part of a `freeForm`. */
export function isOpen(schema: z.core.$ZodType): boolean {
  if (limited.has(schema)) return false
  const { def } = schema._zod
  const parts: unknown[] = [...Object.values(def), ...Object.values(schema instanceof z.ZodObject ? schema.shape : {})]
  return takesAnySize(schema) || parts.flat().some((part) => part instanceof z.ZodType && isOpen(part))
}

function takesAnySize(schema: z.core.$ZodType): boolean {
  const { type, checks = [] } = schema._zod.def
  if (schema instanceof z.ZodNumber) return schema.minValue === -Infinity || schema.maxValue === Infinity
  if (type === 'string') {
    const { maxLength, format } = schema as z.ZodString
    return maxLength === null && format !== 'date' && format !== 'uuid'
  }
  if (type === 'array') return !checks.some((check) => check._zod.def.check === 'max_length')
  // That of `keyed`.
  if (type === 'record') return checks.length === 0
  return type === 'unknown' || type === 'any'
}
