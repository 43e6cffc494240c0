/*
 * Reads a food composition file in the browser, either an Excel workbook or a JSON export, and
 * sends its foods to the server in batches. `importFile` leads the way: a reader recognises the
 * source and gives a `FoodFile`, `sendFoods` sends it and adds up the replies, and `tellOutcome`
 * words the end. Unusable files are refused by throwing, which `importFile` catches in one place,
 * whereas a failing batch is only counted.
 */
import { useState } from 'react'
import { useOrgId } from '@/hooks/core/useOrgId'
import { toast } from '@/hooks/toast'
import { pluralize } from '@/lib/base/text'
import { Refusal, reportFailure } from '@/lib/core/failures'
import { type FoodImportReply, importFoods } from '@/lib/foods/api'
import { foodsChanged } from '@/lib/foods/cache'
import { toCofImportFood } from '@/lib/foods/import/cofFood'
import { detectCofWorkbook, type ImportLog, parseCofWorkbook } from '@/lib/foods/import/cofWorkbook'
import { FOOD_SOURCE_LABELS, type FoodImportSource, isExcelFileName, readUsdaExport } from '@/lib/foods/import/sources'

const BATCH_SIZE = 25
/** Between two batches, so that others are answered meanwhile. */
const PAUSE_MS = 100

type Counts = Record<string, number>

export interface FoodImportResult {
  source: FoodImportSource
  /**
   * `errors` counts foods, not batches, so it can be compared with the number of foods in the
   * file.
   */
  summary: Record<'inserted' | 'replaced' | 'merged' | 'skipped' | 'errors', number>
  categoryBreakdown: Counts
  macroGroupBreakdown: Counts
  seconds: number
}

interface FoodFile {
  source: FoodImportSource
  foods: unknown[]
}

/** Each message of one import takes the place of the last. */
const tell = (text: string) => toast.info(text, { id: 'food-import' })

// biome-ignore lint/suspicious/noConsole: an edition of the workbook that is misread can only be understood from these
const log: ImportLog = (line, ...details) => console.info(`[ukCofParser] ${line}`, ...details)

/** Takes public food composition files into the organisation's library, batch by batch. */
export function useFoodImport() {
  const orgId = useOrgId()
  const [isImporting, setIsImporting] = useState(false)
  const [source, setSource] = useState<FoodImportSource>('unknown')
  const [progress, setProgress] = useState({ current: 0, total: 0 })
  const [result, setResult] = useState<FoodImportResult | null>(null)

  async function importFile(file: File | undefined) {
    // Without a file, an organisation or a finished previous import, the call does nothing and
    // says nothing.
    if (!file || !orgId || isImporting) return
    const startedAt = Date.now()
    setIsImporting(true)
    setProgress({ current: 0, total: 0 })
    try {
      tell(`Reading ${isExcelFileName(file.name) ? 'Excel' : 'JSON'} file...`)
      // The file's name alone decides which reader is used; the reader then checks the content.
      const read = isExcelFileName(file.name) ? await readWorkbook(file) : await readJson(file)
      const label = FOOD_SOURCE_LABELS[read.source]
      setSource(read.source)
      tell(`Importing ${read.foods.length.toLocaleString()} foods from ${label}...`)
      const outcome = await sendFoods(orgId, read, (current) => setProgress({ current, total: read.foods.length }))
      // Called even if every batch failed. A batch without a reply may have been stored
      // nonetheless.
      foodsChanged()
      tellOutcome(outcome, read.foods.length)
      // When no food got through, the result of an earlier import stays. With 60 foods, 35 errors
      // still give a new result, and 60 don't.
      const hasArrived = outcome.summary.errors < read.foods.length
      if (hasArrived) setResult({ ...outcome, source: read.source, seconds: (Date.now() - startedAt) / 1000 })
    } catch (error) {
      // The running message is taken down first, so that it doesn't stand beside the failure.
      toast.dismiss('food-import')
      // A `Refusal` keeps its own words. Other errors are wrapped in one so that their message is
      // passed on as the reason.
      reportFailure(error instanceof Refusal ? error : new Refusal(messageOf(error)), { failed: 'Import failed' })
    } finally {
      setIsImporting(false)
      setProgress({ current: 0, total: 0 })
    }
  }

  // A total of 0, as before and after an import, would otherwise divide by zero.
  const percent = progress.total > 0 ? Math.round((progress.current / progress.total) * 100) : 0
  return { canImport: Boolean(orgId), importFile, isImporting, source, progress, percent, result, setResult }
}

export type FoodImport = ReturnType<typeof useFoodImport>

const messageOf = (error: unknown) => (error instanceof Error && error.message) || 'Unknown error'

async function readWorkbook(file: File): Promise<FoodFile> {
  // Loaded only when a workbook is chosen, so that other visitors to the page don't download the
  // library.
  const { read, utils } = await import('@e965/xlsx')
  const workbook = read(await file.arrayBuffer(), { dense: true })
  if (detectCofWorkbook(workbook.SheetNames) === 'unknown') {
    throw new Refusal('Unsupported Excel format. Expected UK Composition of Foods structure.')
  }
  const sheets = workbook.SheetNames.map((name) => ({
    name,
    // Rows are made only when the parser asks for a sheet. `header: 1` gives arrays instead of
    // objects, `raw: false` the text as formatted, and `defval: null` keeps empty cells so that
    // the columns stay in position.
    readRows: () =>
      utils.sheet_to_json<(string | null)[]>(workbook.Sheets[name]!, { header: 1, raw: false, defval: null }),
  }))
  // One moment for the whole file, so that its foods all carry the same time.
  const now = new Date()
  return someFoods(
    'uk_cof',
    parseCofWorkbook(sheets, log).map((entry) => toCofImportFood(entry, now)),
  )
}

async function readJson(file: File): Promise<FoodFile> {
  const { source, foods } = readUsdaExport(parseJson(await file.text()))
  if (source === 'unknown') {
    throw new Refusal('Unsupported JSON format. Expected USDA Foundation or SR Legacy structure.')
  }
  return someFoods(source, foods)
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    // The parser's own message speaks of tokens and positions; this one tells the operator what
    // can be done.
    throw new Refusal('The file is damaged or incomplete. Download it again.')
  }
}

function someFoods(source: FoodImportSource, foods: unknown): FoodFile {
  // Of its own: it stays beside the reason when the file holds no foods.
  toast.info(`Detected: ${FOOD_SOURCE_LABELS[source]}`)
  // `foods` comes from a file and is typed as unknown, so its being an array is checked here,
  // before anything slices it.
  if (!Array.isArray(foods) || foods.length === 0) throw new Refusal('No foods found in file')
  return { source, foods }
}

/** A batch that fails doesn't hold up the next. */
async function sendFoods(orgId: string, { source, foods }: FoodFile, onProgress: (sent: number) => void) {
  const summary = { inserted: 0, replaced: 0, merged: 0, skipped: 0, errors: 0 }
  const categoryBreakdown: Counts = {}
  const macroGroupBreakdown: Counts = {}
  let failure: unknown
  // Makes the total known to the view before the first batch is answered.
  onProgress(0)
  // One batch at a time: 60 foods go as 25, 25 and 10, and progress runs 0, 25, 50, 60.
  for (let start = 0; start < foods.length; start += BATCH_SIZE) {
    const batch = foods.slice(start, start + BATCH_SIZE)
    try {
      const reply = await sendBatch(orgId, source, batch)
      addCounts(summary, reply.summary)
      addCounts(categoryBreakdown, reply.categoryBreakdown)
      addCounts(macroGroupBreakdown, reply.macroGroupBreakdown)
    } catch (error) {
      console.error(`Foods from ${start + 1} on could not be imported:`, error)
      // No reply says which foods were at fault, so the whole batch counts as failed.
      summary.errors += batch.length
      // Only the last failure is kept; it gives the reason if nothing was imported.
      failure = error
    }
    onProgress(start + batch.length)
    // There is no pause after the last batch, as nothing follows it.
    if (start + BATCH_SIZE < foods.length) await new Promise((resolve) => setTimeout(resolve, PAUSE_MS))
  }
  return { summary, categoryBreakdown, macroGroupBreakdown, failure }
}

async function sendBatch(org_id: string, source_type: FoodImportSource, foods: unknown[]): Promise<FoodImportReply> {
  const reply = await importFoods({ org_id, foods, source_type, force_insert: source_type === 'uk_cof' })
  // A reply can carry an error although the request succeeded. Throwing makes `sendFoods` treat it
  // like any failed batch.
  if (reply.error) throw new Refusal(String(reply.error))
  return reply
}

/**
 * Adds into `sums` itself. A key seen for the first time starts at 0, and a missing breakdown adds
 * nothing.
 */
function addCounts(sums: Counts, counts: Partial<Counts> = {}) {
  for (const [key, count = 0] of Object.entries(counts)) sums[key] = (sums[key] ?? 0) + count
}

function tellOutcome({ summary, failure }: Awaited<ReturnType<typeof sendFoods>>, total: number) {
  const { inserted, replaced, errors } = summary
  const counts = `${inserted} new, ${replaced} replaced`
  toast.dismiss('food-import')
  // `failure` is undefined when each batch was answered but the replies themselves count every
  // food as an error; hence the general reason.
  if (errors === total) reportFailure(failure ?? new Refusal('No food could be read.'), { failed: 'Import failed' })
  else if (errors > 0) toast.warning(`Import finished with ${pluralize(errors, 'error')}: ${counts}.`)
  else toast.success(`Import complete! ${counts}.`)
}
