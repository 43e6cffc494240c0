import { newId } from '@/lib/base/ids'
import type { ContentRevision } from '@/lib/base/revisions'
import { pluralize } from '@/lib/base/text'

/** One row of a supplement plan. Every field is free text. */
export interface SupplementItem {
  id: string
  name: string
  dosage: string
  timeOfDay: string
  notes: string
  /** Usually a product's page. */
  link: string
}

export interface SupplementPlan extends ContentRevision {
  id: string
  org_id: string
  name: string
  description: string | null
  notes: string | null
  supplements_json: SupplementItem[]
  /** Null for a template. */
  client_id: string | null
  source_template_id: string | null
  is_active: boolean
  created_at: string
}

/** What a coach keeps to fill the rows of plans with. */
export interface SupplementLibraryItem {
  id: string
  org_id: string
  name: string
  default_dosage: string | null
  default_time_of_day: string | null
  default_notes: string | null
  default_link: string | null
}

/** Offered as choices; a coach may write another time. */
export const SUPPLEMENT_TIMES = ['Morning', 'Noon', 'Evening', 'Pre-workout', 'Post-workout', 'Before bed']

const TEXT_FIELDS = ['name', 'dosage', 'timeOfDay', 'notes', 'link'] as const
type ItemTexts = Pick<SupplementItem, (typeof TEXT_FIELDS)[number]>

/** Blank rows are neither counted nor saved. */
export const isBlankSupplementItem = (item: Partial<ItemTexts>) => TEXT_FIELDS.every((field) => !item[field]?.trim())

const filled = <Item extends Partial<ItemTexts>>(items: Item[]) => items.filter((item) => !isBlankSupplementItem(item))

/** What a plan would be saved as, in one text: two forms with the same text don't differ. */
export const supplementPlanSnapshot = (name: string, description: string, notes: string, items: SupplementItem[]) =>
  JSON.stringify({ name: name.trim(), description: description.trim(), notes: notes.trim(), items: filled(items) })

export function newSupplementItem(values: Partial<ItemTexts> = {}): SupplementItem {
  const { name = '', dosage = '', timeOfDay = '', notes = '', link = '' } = values
  return { id: newId(), name, dosage, timeOfDay, notes, link }
}

/** A row with a saved supplement's name and defaults. Where it has no default, what was typed stays. */
export const fillFromLibrary = (item: SupplementItem, saved: SupplementLibraryItem): SupplementItem => ({
  id: item.id,
  name: saved.name,
  dosage: saved.default_dosage || item.dosage,
  timeOfDay: saved.default_time_of_day || item.timeOfDay,
  notes: saved.default_notes || item.notes,
  link: saved.default_link || item.link,
})

/** "3 supplements · 2 with a time of day" */
export function supplementPlanSummary(items: Partial<ItemTexts>[]): string {
  const counted = filled(items)
  const timed = counted.filter((item) => item.timeOfDay?.trim())
  return `${pluralize(counted.length, 'supplement')} · ${timed.length} with a time of day`
}

/** "5 g · Morning" */
export const supplementDoseLine = ({ dosage, timeOfDay }: Partial<ItemTexts>) =>
  [dosage?.trim(), timeOfDay?.trim()].filter(Boolean).join(' · ')

/** A typed link with "https://" when it has no scheme. It may still be unsafe to open: `webLink` says so. */
export function normalizeLink(text: string): string {
  const link = text.trim()
  return !link || /^[a-z][a-z\d+.-]*:/i.test(link) ? link : `https://${link}`
}

/** Clean rows from whatever is stored, each with an id of its own. */
export function normalizeSupplements(stored: unknown): SupplementItem[] {
  if (!Array.isArray(stored)) return []
  const taken = new Set<string>()
  return stored
    .filter((entry): entry is Record<string, unknown> => typeof entry === 'object' && entry !== null)
    .map((entry) => {
      const storedId = textOf(entry.id)
      const id = storedId && !taken.has(storedId) ? storedId : newId()
      taken.add(id)
      return {
        id,
        name: textOf(entry.name),
        dosage: textOf(entry.dosage),
        timeOfDay: textOf(entry.timeOfDay ?? entry.time_of_day),
        notes: textOf(entry.notes),
        link: textOf(entry.link),
      }
    })
}

const textOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

export const normalizeSupplementPlan = <Plan extends { supplements_json?: unknown }>(plan: Plan) => ({
  ...plan,
  supplements_json: normalizeSupplements(plan.supplements_json),
})
