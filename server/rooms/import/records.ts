import type { IsoDay } from '@/lib/base/dates'
import type { ImportJob } from '@/lib/import/jobs/records'
import { clients } from '../../accounts'
import { collection, type Row, type Stored } from '../../store'
import { clientNotes } from '../client/records'
import { clientNutritionPlans } from '../client-nutrition'
import { type ClientSessionRow, clientPlans } from '../client-training/records'
import { dailyLogTemplates, orgMetrics } from '../daily-data/records'
import { exercises } from '../exercises/records'
import { foods } from '../foods/records'
import { forms } from '../forms/records'
import { supplementPlans } from '../meals/supplements'
import { nutritionPlans } from '../nutrition'
import { programs } from '../program/records'
import type { SheetCells } from './analysis/tables'
import type { EntryPlan } from './measurements'

export interface ImportContext {
  contains: string[]
  client_name: string
  notes: string
}

export type ImportRow = Stored<Omit<ImportJob, 'manifest'>> & {
  created_by: string
  /** The uploaded file, which has no address. */
  disk_name: string
  context: ImportContext
  /** How often its analysis has begun, which the end of the server may have broken off. */
  tries?: number
}

export const imports = collection<ImportRow>('imports', { org: 'org_id', key: 'status', label: 'Import' })

/** What was read of a file, under its import's id: every preview starts from it. */
export const readFiles = collection<
  Row & {
    org_id: string
    sheets: SheetCells[]
    /** Records of the same form with further rows, each of its sheet: a large file is too much for one. */
    more?: string[]
  }
>('import_cells', { org: 'org_id', label: 'File' })

/** A measured value that is not recorded yet. */
export type NewValue = Omit<EntryPlan, 'label'>

/** New values of a client. Those of a large import wait here until they are written, or go with their client. */
export interface ValuesRow extends Row {
  import_id: string
  org_id: string
  client_id: string
  at: string
  values: NewValue[]
}

export const waitingValues = collection<ValuesRow>('import_values', {
  org: 'org_id',
  client: 'client_id',
  parent: 'import_id',
  label: 'Values',
})

/** What an import wrote, in the order written, to be taken back from the end. Has the import's id. */
export interface JournalRow extends Row {
  org_id: string
  steps: JournalStep[]
  written?: Written[]
}

/** The numbers of the writes of one transaction: from the one after the first number up to the last. */
export type Written = [before: number, last: number]

export type JournalStep =
  /**
   * A client's values of a metric, by their days: their ids would fill the journal of a large file. Also those that an
   * earlier import had written, since they go with the last one that holds them.
   */
  | { kind: 'values'; client_id: string; metric_key: string; days: string[]; at: string }
  /** How earlier imports noted them. */
  | { kind: 'entries'; ids: string[]; at: string }
  /** A record as imports have left it: one that somebody has changed since is left alone. */
  | {
      kind: 'made'
      what: MadeKind
      id: string
      at: string
      /** The writes of the import that made it, where another one has to take it back. */
      written?: Written[]
    }
  | { kind: 'submission'; id: string }
  /** What the file holds as well and another import may have made. */
  | { kind: 'found'; ids: string[] }
  /**
   * Empty fields of a client that were filled. Earlier imports noted the client's change here, and not where another import
   * had made the client: when it was, and when the one before.
   */
  | { kind: 'filled'; client_id: string; fields: Record<string, unknown>; at?: string; before?: string }
  /** Fields of a client that were filled already and that the file says as well. */
  | { kind: 'same'; client_id: string; fields: string[] }
  /** What a client followed before. */
  | { kind: 'former_plan'; plan: 'nutrition' | 'training'; id: string; ended?: EndedProgram }

/** How a program ran before an imported one took its place. */
export interface EndedProgram {
  end_date: IsoDay | null
  /** The end that it got instead. */
  until: IsoDay | null
  /** What the coach had placed by hand after that. */
  days: ClientSessionRow[]
}

export const journal = collection<JournalRow>('import_journal', { org: 'org_id', label: 'Journal' })

/** What an import can make, what coaches call it, and where its room keeps and answers for it. */
export const MADE = {
  client: { noun: 'client', of: clients, url: '/clients' },
  /** Each stands below its client. */
  note: { noun: 'note', of: clientNotes, url: '/clients' },
  metric: { noun: 'metric', of: orgMetrics, url: '/org-metrics' },
  exercise: { noun: 'exercise', of: exercises, url: '/exercises' },
  program: { noun: 'program', of: programs, url: '/programs' },
  training_plan: { noun: 'client program', of: clientPlans, url: '/client-plans' },
  nutrition_template: { noun: 'nutrition template', of: nutritionPlans, url: '/nutrition-plans' },
  nutrition_plan: { noun: 'nutrition plan', of: clientNutritionPlans, url: '/client-nutrition-plans' },
  supplement_plan: { noun: 'supplement plan', of: supplementPlans, url: '/supplement-plans' },
  form: { noun: 'form', of: forms, url: '/forms' },
  food: { noun: 'food', of: foods, url: '/food-library' },
  daily_log_template: { noun: 'daily log template', of: dailyLogTemplates, url: '/daily-log-templates' },
}
export type MadeKind = keyof typeof MADE
