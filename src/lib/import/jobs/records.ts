import { formatNumber } from '@/lib/base/formats'

/** What a sheet of an imported file becomes. */
export const IMPORT_TARGET_LABELS = {
  metric_entries: 'Measurements',
  clients: 'Client list',
  workout_program: 'Training program',
  nutrition_plan: 'Nutrition plan',
  supplement_plan: 'Supplement protocol',
  checkin_form: 'Check-in questionnaire',
  food_database: 'Your food table',
}
export type ImportTarget = keyof typeof IMPORT_TARGET_LABELS

export const PLAN_SHEET_TARGETS: readonly string[] = ['workout_program', 'nutrition_plan']
export const STRUCTURE_SHEET_TARGETS: readonly string[] = ['supplement_plan', 'checkin_form', 'food_database']

export type ImportDisposition = 'assign' | 'template' | 'archive'

export interface NewMetric {
  key: string
  name: string
  input_type: string
  unit: string
}

export interface ImportColumnMapping {
  /** Its letter. */
  column: string
  header?: string | null
  /** A metric's key, "client:" and a field, or nothing for a column that is left out. */
  target: string | null
  new_metric?: NewMetric | null
  unit?: string | null
  /** "inferred": guessed from the values. */
  unit_source?: 'stated' | 'inferred'
  /** Units that fit the values: the coach says which. */
  unit_options?: string[]
  side?: string | null
  note?: string | null
  /** How many filled cells are not imported while it has no target. */
  left_out?: number
}

export interface ImportSheetMapping {
  sheet_index: number
  sheet_name: string
  action: 'import' | 'skip'
  skip_reason?: string | null
  target?: ImportTarget | null
  disposition?: ImportDisposition | 'skip' | null
  columns?: ImportColumnMapping[]
  program?: { name: string } | null
  plan?: { name: string } | null
  warnings?: string[]
  supplements?: { items?: unknown[] } | null
  form?: { sections?: { questions?: unknown[] }[]; submissions?: unknown[] } | null
  foods?: unknown[] | null
}

export type ImportClientResolution =
  | { action: 'match'; client_id: string }
  | { action: 'match_new'; name: string }
  | { action: 'create' }
  | { action: 'skip' }

export type ImportAnswers = Record<string, unknown> & {
  structures?: Record<string, boolean>
  /** By the name in the file, the exercise chosen in place of the proposed one. */
  exercises?: Record<string, string>
}

export interface ImportMapping {
  summary?: string
  ambiguities?: { question: string }[]
  sheets: ImportSheetMapping[]
  answers?: ImportAnswers
  client_resolutions?: Record<string, ImportClientResolution>
}

export interface ImportQuestion {
  id: string
  title: string
  detail?: string
  kind: 'choice' | 'checkboxes' | 'scale' | (string & {})
  options?: { value: string; label: string; checked?: boolean }[]
  /** Where the answer is kept: "a", or "a.b" for the member b of a. */
  answer_key?: string
  default?: unknown
  /** False: the file settles it, and it is listed only on request. */
  visible: boolean
  items?: string[]
  count?: number
}

export interface FoundClient {
  label: string
  rows: number
  match_kind: 'exact' | 'fuzzy' | 'none'
  client_id?: string | null
  suggested_client_id?: string | null
  suggestions?: { full_name: string; from_file?: boolean }[]
  /** What happens to them unless the coach says otherwise, where the others don't tell. */
  usual?: ImportClientResolution
}

export interface ExerciseMatch {
  name: string
  matched: boolean
  matched_name?: string
  /** What the matched exercise adds to the words of the file, and what it drops. */
  added?: string[]
  lost?: string[]
  alternatives?: { id: string; name: string }[]
}

export interface FoodMatch {
  name: string
  status?: 'matched' | 'kept'
  /** The food's own name, where the file calls it otherwise. */
  matched_name?: string
  quantity?: number | null
  /** "g", "piece", or a measure as "tbsp". */
  unit?: string
  reason?: string
  /** Nobody knows its macros: it counts 0 kcal. */
  is_empty?: boolean
}

export interface ProgramPreview {
  sheet_index: number
  workouts: number
  cycle?: unknown[]
  has_notes?: boolean
  sample?: { name: string; exercises?: { name: string; sets: number; reps?: string | null; rir?: string | null }[] }
  /** Ranges that a spreadsheet program had turned into dates. */
  repaired?: { cell: string; reads_as: string }[]
  exercises?: ExerciseMatch[]
}

export interface NutritionPlanPreview {
  sheet_indexes: number[]
  name: string
  days: number
  meals: number
  options?: number
  items: number
  totals?: { calories?: number }
  sheet_totals?: { calories?: number }
  sample?: { day: string; meals?: { name: string; options: number; items: string[] }[] }
  foods?: FoodMatch[]
}

export interface SheetSample {
  sheet_index: number
  columns: { column: string; header?: string | null; metric: string; unit?: string | null; unit_source?: string }[]
  /** A value "·" is a cell that will not be imported. */
  rows?: { row: number; date: string; values: Record<string, string> }[]
}

/** What importing a mapping would do. */
export interface ImportPreview {
  questions?: ImportQuestion[]
  clients_found?: FoundClient[]
  stats?: {
    sheet_index: number
    rows_used: number
    rows_skipped: number
    skipped_by_reason?: Record<string, number>
    /** Of the cells that say something of somebody, those that are imported. */
    cells_used?: number
  }[]
  sheet_samples?: SheetSample[]
  programs?: ProgramPreview[]
  nutrition_plans?: NutritionPlanPreview[]
  assign_target_label?: string | null
  column_issues?: { column: string; problem: string; count: number; samples?: string[] }[]
  issues?: { row?: number | null; column?: string; problem: string }[]
  intent?: string[]
}

/** What an import wrote. */
export interface ImportResult {
  entries_written: number
  /** Those of them that change nothing while the client's own value of that day is in force. */
  entries_behind?: number
  clients_created?: { full_name: string }[]
  clients_updated?: number
  metrics_created?: Record<string, string>
  programs_created?: { id: string; name: string; workouts: number; disposition: string }[]
  nutrition_plans_created?: { id: string; name: string; days: number; disposition: string }[]
  exercises_created?: Record<string, string>
  foods_created?: Record<string, string>
  structures_created?: StructuresCreated
  labels_skipped?: string[]
  /** `kept`: a sentence for each kind of thing that has been used or changed since. */
  undone?: { entries_deleted?: number; clients_removed?: number; kept?: string[] }
}

export interface StructuresCreated {
  supplements?: { name: string; items: number }
  /** `unlinked`: the questions whose past answers are values of a metric that can't take the next ones, each with the reason. */
  checkin?: { name: string; fields: number; submissions?: number; unlinked?: string[] }
  daily_log?: { name: string; fields: number }
  food_database?: { created: number; matched: number }
  weekly_targets?: { written: number }
  calendar?: { planned?: number; completed?: number }
}

export type ImportStatus =
  | 'pending'
  | 'extracting'
  | 'analyzing'
  | 'ready_for_review'
  | 'importing'
  | 'completed'
  | 'failed'
  | 'cancelled'
  | 'undone'

export interface ImportJob {
  id: string
  org_id: string
  original_filename: string
  /** Bytes. */
  file_size: number
  status: ImportStatus
  stage_detail?: string | null
  summary_counts?: { entries: number; clients_created: number } | null
  error?: string | null
  created_at: string
  mapping?: ImportMapping | null
  manifest?: {
    catalog?: {
      metrics?: { key: string; name: string; category: string }[]
      client_fields?: { field: string; label: string }[]
    }
  } | null
  preview?: ImportPreview | null
  result?: ImportResult | null
}

export const STATUS_META: Record<
  ImportStatus,
  { label: string; tone: 'neutral' | 'info' | 'warning' | 'success' | 'danger' }
> = {
  pending: { label: 'Queued', tone: 'neutral' },
  extracting: { label: 'Reading file', tone: 'info' },
  analyzing: { label: 'AI analysis', tone: 'info' },
  ready_for_review: { label: 'Ready for review', tone: 'warning' },
  importing: { label: 'Importing', tone: 'info' },
  completed: { label: 'Completed', tone: 'success' },
  failed: { label: 'Failed', tone: 'danger' },
  cancelled: { label: 'Cancelled', tone: 'neutral' },
  undone: { label: 'Undone', tone: 'neutral' },
}

export const activeImportStatuses: readonly ImportStatus[] = ['pending', 'extracting', 'analyzing', 'importing']
export const isImportRunning = ({ status }: Pick<ImportJob, 'status'>) => activeImportStatuses.includes(status)

export const IMPORT_FILE_EXTENSIONS = ['.xlsx', '.csv', '.tsv', '.txt']
export const MAX_IMPORT_FILE_MB = 20

/** What a coach can say about a file, sent as it reads, and the kind of sheet that it speaks for. */
export const IMPORT_CONTENT_HINTS: Record<string, ImportTarget> = {
  'daily log of one client': 'metric_entries',
  'training program': 'workout_program',
  'nutrition plan': 'nutrition_plan',
  'my own food table': 'food_database',
  'check-in questionnaire': 'checkin_form',
  'supplement protocol': 'supplement_plan',
  'list of many clients': 'clients',
}

/** Why a file can't be imported; nothing for one that can. */
export function importFileProblem({ name, size }: { name: string; size: number }): string | null {
  const extension = `.${name.split('.').pop()!.toLowerCase()}`
  if (extension === '.xls') return 'Legacy .xls files are not supported. Save as .xlsx and try again.'
  if (!name.includes('.') || !IMPORT_FILE_EXTENSIONS.includes(extension)) return 'Upload a .xlsx or .csv file.'
  return size > MAX_IMPORT_FILE_MB * 1024 * 1024 ? `The file is larger than ${MAX_IMPORT_FILE_MB} MB.` : null
}

/** "5.2 MB", "12 KB" */
export const formatImportFileSize = (bytes: number) =>
  bytes >= 1_048_576 ? `${formatNumber(bytes / 1_048_576, 1)} MB` : `${Math.max(1, Math.round(bytes / 1024))} KB`
