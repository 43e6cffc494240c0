/*
 * Lays a coach's posted choices over the mapping that the server proposed. The schemas check the
 * shape first; then `withChoices` checks chosen clients, exercises and column targets against the
 * situation, and throws before anything is returned if one doesn't fit. The proposal leads the
 * merge: its sheets and columns are walked, and posted ones are looked up by `sheet_index` and
 * column letter.
 */
import { z } from 'zod'
import type { ImportAnswers, ImportMapping } from '@/lib/import/jobs/records'
import { PLAN_SHEET_TARGETS, STRUCTURE_SHEET_TARGETS } from '@/lib/import/jobs/records'
import { namesAndMore } from '@/lib/import/jobs/result'
import { invalid } from '../../errors'
import { freeForm } from '../../fields'
import { CLIENT_FIELDS } from './analyse'
import type { Situation } from './situation'

const word = z.string().max(200)
const column = z.looseObject({
  column: z.string().max(4),
  target: word.nullish(),
  unit: word.nullish(),
  unit_source: z.enum(['stated', 'inferred']).nullish(),
  new_metric: z.looseObject({ key: word.min(1), name: word.min(1), input_type: word, unit: word.nullish() }).nullish(),
})
/**
 * The action decides what must come with it: "match" needs a client's id, "match_new" a name,
 * while "create" and "skip" stand alone.
 */
const resolution = z.union([
  z.object({ action: z.literal('match'), client_id: z.string() }),
  z.object({ action: z.literal('match_new'), name: word.min(1) }),
  z.object({ action: z.enum(['create', 'skip']) }),
])
const posted = freeForm(
  4000,
  z.looseObject({
    sheets: z
      .array(
        z.looseObject({
          sheet_index: z.number().int(),
          action: z.enum(['import', 'skip']),
          disposition: z.enum(['assign', 'template', 'archive', 'skip']).nullish(),
          columns: z.array(column).max(2000).nullish(),
        }),
      )
      .max(500),
    answers: z.record(z.string(), z.unknown()).default({}),
    client_resolutions: z.record(z.string(), resolution).default({}),
  }),
)

/**
 * The mapping that the server proposed, with the coach's choices. Nothing else of what a browser sends is taken, and
 * every client, metric, exercise and field that it names must be one that the coach may use.
 */
export function withChoices(own: ImportMapping, sent: unknown, situation: Situation): ImportMapping {
  const { sheets, answers, client_resolutions } = posted.parse(sent)
  const { metricByKey, clients } = situation
  // Only "match" refers to a recorded client, so only its id is looked up. All names that fail are
  // gathered for a single message.
  const gone = Object.entries(client_resolutions).filter(
    ([, one]) => one.action === 'match' && !clients.some(({ id }) => id === one.client_id),
  )
  if (gone.length > 0) {
    const names = namesAndMore(gone.map(([name]) => name))
    const why = 'The chosen client has been deleted, or is not yours.'
    throw invalid('client_resolutions', `${names}: ${why} Choose somebody else, or skip them.`)
  }
  const chosen = (answers as ImportAnswers).exercises ?? {}
  for (const id of Object.values(chosen)) {
    if (!situation.library().byId.has(id))
      throw invalid('answers', 'One of the chosen exercises is not in your library.')
  }
  // On a sheet of clients a target such as "client:email" must be among `CLIENT_FIELDS`. Elsewhere
  // it must be a known metric's key, or the key of the new metric sent with the same column, which
  // may not begin with "sys-".
  const isTarget = (target: string, kind: string | null | undefined, newKey?: string) =>
    kind === 'clients'
      ? CLIENT_FIELDS.some(({ field }) => target === `client:${field}`)
      : metricByKey.has(target) || (target === newKey && !target.startsWith('sys-'))

  return {
    ...own,
    answers: answers as ImportAnswers,
    client_resolutions: client_resolutions as ImportMapping['client_resolutions'],
    sheets: own.sheets.map((sheet) => {
      const choice = sheets.find((one) => one.sheet_index === sheet.sheet_index)
      // A sheet that was not posted keeps its proposal, and a posted index that the proposal lacks
      // has no effect.
      if (!choice) return sheet
      // A sheet with neither a plan or structure target nor any columns is skipped, even if
      // "import" was posted for it.
      const isReadable =
        PLAN_SHEET_TARGETS.includes(sheet.target ?? '') ||
        STRUCTURE_SHEET_TARGETS.includes(sheet.target ?? '') ||
        (sheet.columns?.length ?? 0) > 0
      return {
        ...sheet,
        action: isReadable ? choice.action : 'skip',
        disposition: choice.disposition ?? sheet.disposition,
        columns: sheet.columns?.map((column) => {
          const edited = choice.columns?.find((one) => one.column === column.column)
          if (!edited) return column
          // For a posted column, a missing target or unit means none: `{ column: 'C' }` alone
          // clears both. A missing `unit_source`, in contrast, falls back to the proposed one.
          const { target = null, unit = null, unit_source, new_metric } = edited
          if (target && !isTarget(target, sheet.target, new_metric?.key)) {
            throw invalid('sheets', `Column ${column.column} can't be imported as "${target}".`)
          }
          return {
            ...column,
            target,
            unit,
            unit_source: unit_source ?? column.unit_source,
            new_metric: new_metric && { ...new_metric, unit: new_metric.unit ?? '' },
          }
        }),
      }
    }),
  }
}
