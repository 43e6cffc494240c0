/*
 * Asks the AI what each sheet of a spreadsheet holds and checks its answer against a schema. The
 * question carries the first rows of the sheets, the metrics of the practice and the coach's
 * notes. The result is only a hint, and null stands both for no AI and for a failed request, so
 * callers must manage without it.
 */
import { z } from 'zod'
import { IMPORT_TARGET_LABELS, type ImportTarget } from '@/lib/import/jobs/records'
import type { Caller } from '../../access'
import { askAiFor, hasAi } from '../../ai'
import type { SheetCells } from './analysis/tables'
import type { Situation } from './situation'

const TASK = `You sort out a fitness coach's spreadsheet. You get its sheets with their first rows, the metrics of the
practice and the coach's notes. Answer with a JSON object: summary, two sentences on what the file holds; sheets, a list of
{sheet_index, target, columns, disposition}. target is one of ${Object.keys(IMPORT_TARGET_LABELS).join(', ')}, or null for a sheet
that isn't to be imported. columns, only for metric_entries, is a list of {column, target, unit}: the column's letter, the
key of the metric that it holds or null, and the unit of its values where you know it. disposition, only for a program or a
nutrition plan of which the coach's notes say so: assign for the client's current one, archive for an old one.`

const ROWS_SHOWN = 8
const MOST_LETTERS = 60_000

/**
 * Object.keys gives plain strings, while z.enum wants a list that has at least one entry, hence
 * the cast.
 */
const targets = Object.keys(IMPORT_TARGET_LABELS) as [ImportTarget, ...ImportTarget[]]
/**
 * An unknown disposition is dropped by its catch, but an unknown sheet target fails the parse.
 */
const advice = z.object({
  summary: z.string().max(2000).default(''),
  sheets: z.array(
    z.object({
      sheet_index: z.number().int(),
      /** `null` leaves the sheet out. Without a target there is no advice, and the rules decide. */
      target: z.enum(targets).nullable().optional(),
      disposition: z.enum(['assign', 'archive']).optional().catch(undefined),
      columns: z
        .array(
          z.object({
            column: z.string(),
            target: z.string().optional(),
            unit: z.string().optional(),
          }),
        )
        .default([]),
    }),
  ),
})
export type Advice = z.infer<typeof advice>

/** What the AI makes of a file. Nothing without a provider, and when it fails: then the rules do. */
export async function askForAdvice(
  caller: Caller,
  sheets: SheetCells[],
  { org_id, metrics, job }: Situation,
): Promise<Advice | null> {
  if (!hasAi(caller.store)) return null
  const { contains, client_name, notes } = job.context
  // The order of the keys matters: the text is cut at its end, so the last sheets go first and the
  // notes and metrics stay.
  const all = JSON.stringify({
    file: job.original_filename,
    notes,
    contains,
    client_name,
    metrics: metrics.map(({ key, name, unit }) => ({ key, name, unit })),
    sheets: sheets.map(({ name, rows }, sheet_index) => ({ sheet_index, name, rows: rows.slice(0, ROWS_SHOWN) })),
  })
  // A share of 0.5 leaves 30,000 letters, and the cut may fall within a value.
  const material = (share: number) => all.slice(0, MOST_LETTERS * share)
  try {
    const question = { feature: 'data_import', task: TASK, material, orgId: org_id }
    // Without the await here, a rejected request would get past the catch.
    return (await askAiFor(caller, question, advice)).answer
  } catch {
    return null
  }
}
