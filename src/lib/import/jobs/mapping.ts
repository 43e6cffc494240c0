/*
 * Holds the rules between an analysed file and the mapping that is sent back. The proposal gives
 * the first resolutions, the coach's changes are kept apart as ImportEdits, and buildImportMapping
 * joins them to the mapping again. When a file is read anew, withLeftReview carries the earlier
 * changes over to the new proposal. The functions return new objects and leave their input as it
 * was, so a proposal can still be compared with its edits later.
 */
import { isSameValue } from '@/lib/base/sameValue'
import { metricKeyOf } from './metricKey'
import {
  type FoundClient,
  type ImportAnswers,
  type ImportClientResolution,
  type ImportColumnMapping,
  type ImportDisposition,
  type ImportMapping,
  type ImportPreview,
  type ImportSheetMapping,
  PLAN_SHEET_TARGETS,
  STRUCTURE_SHEET_TARGETS,
} from './records'

export const isPlanSheet = ({ target }: ImportSheetMapping) => PLAN_SHEET_TARGETS.includes(target ?? '')
export const isStructureSheet = ({ target }: ImportSheetMapping) => STRUCTURE_SHEET_TARGETS.includes(target ?? '')
/**
 * A sheet without a target is in neither list and so counts as a table.
 */
const isTableSheet = (sheet: ImportSheetMapping) => !isPlanSheet(sheet) && !isStructureSheet(sheet)

export const isReadableSheet = (sheet: ImportSheetMapping) => !isTableSheet(sheet) || (sheet.columns?.length ?? 0) > 0

/** Of a table at least one column goes somewhere. */
export const isMappedSheet = (sheet: ImportSheetMapping) =>
  !isTableSheet(sheet) || (sheet.columns ?? []).some(({ target }) => target)

/** What the review form changes. */
export interface ImportEdits {
  sheets: ImportSheetMapping[]
  answers: ImportAnswers
  /**
   * By the client's label in the file.
   */
  resolutions: Record<string, ImportClientResolution>
}

/** What a coach had made of the proposal for a file, before that was read anew. */
export interface LeftReview {
  importId: string
  /**
   * The baseline: only what differs from it counts as the coach's choice.
   */
  proposed: ImportEdits
  edits: ImportEdits
}

/**
 * Compares whole values: after a change to "units.weight" all of `units` is carried over. A key
 * missing from the edits is not seen as a change.
 */
const changedIn = <Value>(proposed: Record<string, Value>, edits: Record<string, Value>) =>
  Object.fromEntries(Object.entries(edits).filter(([key, value]) => !isSameValue(value, proposed[key])))

/** Takes the coach's choices over into another proposal. A sheet that is read otherwise now is for them to look at again. */
export function withLeftReview(proposal: ImportEdits, { proposed, edits }: LeftReview): ImportEdits {
  // The whole sheet has to match one of the old proposal, its index included, before the edited
  // sheet of that index may replace it.
  const isAlike = (sheet: ImportSheetMapping) => proposed.sheets.some((before) => isSameValue(before, sheet))
  const edited = new Map(edits.sheets.map((sheet) => [sheet.sheet_index, sheet]))
  return {
    sheets: proposal.sheets.map((sheet) => (isAlike(sheet) && edited.get(sheet.sheet_index)) || sheet),
    answers: { ...proposal.answers, ...changedIn(proposed.answers, edits.answers) },
    resolutions: { ...proposal.resolutions, ...changedIn(proposed.resolutions, edits.resolutions) },
  }
}

/**
 * From the surest to the weakest: `usual`, a known id, a name from the file, a suggested id, and a
 * new client if nothing else fits. Only the first suggestion is looked at.
 */
const resolutionOf = (found: FoundClient): ImportClientResolution => {
  if (found.usual) return found.usual
  const [first] = found.suggestions ?? []
  if (found.client_id) return { action: 'match', client_id: found.client_id }
  if (first?.from_file) return { action: 'match_new', name: first.full_name }
  if (found.suggested_client_id) return { action: 'match', client_id: found.suggested_client_id }
  return { action: 'create' }
}

/** What happens to each client of the file before the coach has said anything. */
export const initialResolutions = (mapping: ImportMapping, preview: ImportPreview | null | undefined) =>
  Object.fromEntries(
    (preview?.clients_found ?? []).map((found) => [
      found.label,
      mapping.client_resolutions?.[found.label] ?? resolutionOf(found),
    ]),
  )

/** The mapping to send. */
export const buildImportMapping = (mapping: ImportMapping, edits: ImportEdits): ImportMapping => ({
  ...mapping,
  sheets: edits.sheets.map((sheet) => (isMappedSheet(sheet) ? sheet : { ...sheet, action: 'skip' })),
  client_resolutions: edits.resolutions,
  answers: edits.answers,
})

export function switchSheet(sheet: ImportSheetMapping, on: boolean): ImportSheetMapping {
  // The disposition stays, so switching the sheet on again brings back the earlier choice.
  if (!on) return { ...sheet, action: 'skip' }
  const hasDisposition = sheet.disposition && sheet.disposition !== 'skip'
  // A plan needs a disposition other than "skip" to be imported as something: "archive" survives,
  // while null or "skip" becomes "template". For other sheets the spread of a falsy value adds
  // nothing.
  return { ...sheet, action: 'import', ...(isPlanSheet(sheet) && !hasDisposition && { disposition: 'template' }) }
}

export const COLUMN_NONE = '__none__'
export const COLUMN_CREATE = '__create__'

/** A column after the coach has chosen what it is imported as. */
export function mapColumn(column: ImportColumnMapping, value: string): ImportColumnMapping {
  // `new_metric` stays, so the metric can still be offered and chosen again by its key.
  if (value === COLUMN_NONE) return { ...column, target: null }
  if (value !== COLUMN_CREATE) {
    // Choosing the key of the column's own new metric keeps its definition; any other key clears
    // it, or a metric nobody uses would be sent along.
    return { ...column, target: value, new_metric: column.new_metric?.key === value ? column.new_metric : null }
  }
  // An empty header counts as none: column C gets the key "column-c" and the name "Column C".
  const key = metricKeyOf(column.header || `column ${column.column}`, column.column)
  const name = column.header || `Column ${column.column}`
  return { ...column, target: key, new_metric: { key, name, input_type: 'number', unit: column.unit ?? '' } }
}

export const RESOLUTION_CREATE = '__create__'
export const RESOLUTION_SKIP = '__skip__'

/**
 * Packs a resolution into one string for a select, as "id:7" or "new:Anna"; resolutionFromSelect
 * reads it back. A client without a resolution shows as one to create.
 */
export function resolutionSelectValue(resolution: ImportClientResolution | undefined): string {
  if (!resolution || resolution.action === 'create') return RESOLUTION_CREATE
  if (resolution.action === 'match') return `id:${resolution.client_id}`
  return resolution.action === 'match_new' ? `new:${resolution.name}` : RESOLUTION_SKIP
}

/**
 * Whatever is neither a constant nor starts with "new:" is taken for an id, and three characters
 * are cut off unchecked, so pass only values made by resolutionSelectValue. A name may contain
 * colons, since only the prefix is removed.
 */
export function resolutionFromSelect(value: string): ImportClientResolution {
  if (value === RESOLUTION_CREATE) return { action: 'create' }
  if (value === RESOLUTION_SKIP) return { action: 'skip' }
  return value.startsWith('new:')
    ? { action: 'match_new', name: value.slice(4) }
    : { action: 'match', client_id: value.slice(3) }
}

/**
 * `target` is the name to show, and changes only the first label.
 */
export const DISPOSITION_OPTIONS = (
  target: string | null | undefined,
): { value: ImportDisposition; label: string }[] => [
  { value: 'assign', label: target ? `Assign to ${target} as current` : 'Assign as current' },
  { value: 'template', label: 'Save in the library' },
  { value: 'archive', label: 'Save as archived (old version)' },
]
