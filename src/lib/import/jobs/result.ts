/*
 * Turns the status and the result of an import into what a user can read: the state of each
 * progress step, lines about what was made, the question before an undo and the text after it. The
 * functions are pure; what the step functions share is the table of steps, on whose order their
 * indexes rely. Both undo texts ask madeMore whether there is something beyond entries and clients
 * to mention. Sentences are collected in lists whose false or empty parts are filtered out before
 * they are joined.
 */
import { pluralize } from '@/lib/base/text'
import { type ImportResult, type ImportStatus, isImportRunning, type StructuresCreated } from './records'

/**
 * A step's position is its index, so the order matters: importStepIndex returns a fixed 1 for
 * failed and cancelled imports, and a step put in front of the analysis would shift them. Upload
 * lists no status and is reached through the fallback alone.
 */
export const IMPORT_STEPS: { label: string; statuses: ImportStatus[] }[] = [
  { label: 'Upload', statuses: [] },
  { label: 'AI analysis', statuses: ['pending', 'extracting', 'analyzing'] },
  { label: 'Your review', statuses: ['ready_for_review'] },
  { label: 'Import', statuses: ['importing'] },
  { label: 'Done', statuses: ['completed', 'undone'] },
]

export function importStepIndex(status: ImportStatus): number {
  if (status === 'failed' || status === 'cancelled') return 1
  // A status that no step lists gives -1, which is raised to 0, the first step.
  return Math.max(
    0,
    IMPORT_STEPS.findIndex(({ statuses }) => statuses.includes(status)),
  )
}

export type StepState = 'done' | 'active' | 'waiting'

export function stepStates(status: ImportStatus): { state: StepState; isRunning: boolean }[] {
  const current = importStepIndex(status)
  const isOver = status === 'completed' || status === 'undone'
  return IMPORT_STEPS.map((_, at) => {
    // At 'importing' the index is 3, so steps 0 to 2 are done, 3 is active and 4 waits. At
    // 'completed' it is 4, and isOver turns that last step to done as well, leaving none active. A
    // failed import keeps step 1 active.
    const state = at < current || (at === current && isOver) ? 'done' : at === current ? 'active' : 'waiting'
    return { state, isRunning: state === 'active' && isImportRunning({ status }) }
  })
}

/** A sentence for each record that was made from a whole sheet. */
export function structureResultLines(created: StructuresCreated): string[] {
  const { supplements, checkin, daily_log, food_database, weekly_targets, calendar } = created
  const answers = Number(checkin?.submissions ?? 0)
  // Absent counts fall back to 0, and their phrase is left out.
  const sessions = [
    Number(calendar?.planned ?? 0) > 0 && `${pluralize(Number(calendar!.planned), 'session')} scheduled`,
    Number(calendar?.completed ?? 0) > 0 && `${pluralize(Number(calendar!.completed), 'past session')} marked done`,
  ].filter(Boolean)
  // A missing record yields null or undefined and an unmet condition false, so just the strings
  // pass the filter at the end.
  return [
    supplements && `Supplement plan "${supplements.name}" with ${pluralize(supplements.items, 'item')}.`,
    checkin &&
      `Check-in form "${checkin.name}" with ${pluralize(checkin.fields, 'field')}${answers > 0 ? ` and ${pluralize(answers, 'past submission')}` : ''}.`,
    (checkin?.unlinked?.length ?? 0) > 0 &&
      `New answers to ${checkin!.unlinked!.join(', ')} stay in the check-in: their metrics can’t take them. To go on with these charts, ask for them in the form as the metric does.`,
    daily_log && `Daily log template "${daily_log.name}" with ${pluralize(daily_log.fields, 'field')}.`,
    food_database &&
      `${pluralize(food_database.created, 'food')} added to your library (${food_database.matched} already existed).`,
    weekly_targets && `${pluralize(weekly_targets.written, 'weekly target')} written to the roadmap.`,
    sessions.length > 0 && `Calendar: ${sessions.join(', ')}.`,
  ].filter((line) => typeof line === 'string')
}

/** What becomes of values of days that have another one, of the client's or the coach's. */
export const behindLine = (count: number) =>
  count === 1
    ? '1 value changes nothing: another one of that day stays in force.'
    : `${count} values change nothing: others of those days stay in force.`

/** The first names, and how many more there are. */
export function namesAndMore(names: string[], most = 12): string {
  // With 14 names and a limit of 12 this is 2, which gives twelve names and " +2 more"; at zero or
  // below nothing is appended.
  const more = names.length - most
  return names.slice(0, most).join(', ') + (more > 0 ? ` +${more} more` : '')
}

/** Whether an import made more than entries and new clients. */
function madeMore(result: ImportResult): boolean {
  const { supplements, checkin, daily_log } = result.structures_created ?? {}
  const { metrics_created, exercises_created, foods_created, programs_created, nutrition_plans_created } = result
  // Object.keys counts the entries of a list and of a keyed object alike, and a missing one counts
  // as empty.
  const records = [metrics_created, exercises_created, foods_created, programs_created, nutrition_plans_created]
  return Boolean(supplements ?? checkin ?? daily_log) || records.some((made) => Object.keys(made ?? {}).length > 0)
}

/** What the undo of an import takes away. */
export function undoQuestion(result: ImportResult): string {
  const { entries_written: entries, clients_created = [], clients_updated: filled = 0 } = result
  const { programs_created = [], nutrition_plans_created = [] } = result
  const answers = result.structures_created?.checkin?.submissions ?? 0
  const clients =
    clients_created.length > 0 && `the ${pluralize(clients_created.length, 'client')} it created will be removed`
  // Empty when there are neither entries nor new clients, which also drops the "else" from a
  // sentence below. With 3 entries alone it reads "all 3 imported entries will be deleted"; the
  // capital letter is set later.
  const counted = [
    entries > 0 && `${entries === 1 ? 'the imported entry' : `all ${entries} imported entries`} will be deleted`,
    clients,
  ]
    .filter(Boolean)
    .join(' and ')
  // Programs and nutrition plans with another disposition are left out, as the sentence about what
  // comes back concerns assigned ones.
  const followed = [...programs_created, ...nutrition_plans_created].filter(
    ({ disposition }) => disposition === 'assign',
  )
  return [
    counted && `${counted.charAt(0).toUpperCase()}${counted.slice(1)}.`,
    clients && 'Clients in use by now stay.',
    answers > 0 && `${pluralize(answers, 'past check-in')} with what clients wrote will be deleted.`,
    filled > 0 &&
      `What it filled in for ${pluralize(filled, 'existing client')}, such as a phone number or notes with an allergy, will be emptied where nobody has changed it.`,
    madeMore(result) && `Whatever ${counted ? 'else ' : ''}it made goes too, unless it has been used since.`,
    followed.length > 0 &&
      `What the client followed before ${namesAndMore(followed.map(({ name }) => `"${name}"`))} comes back, unless that has been used.`,
    'Data that existed before the import is not touched.',
  ]
    .filter(Boolean)
    .join(' ')
}

/** What the undo of an import has taken away; the sentences about what was kept follow it. */
export function undoneText(result: ImportResult): string {
  const { entries_deleted = 0, clients_removed = 0, kept = [] } = result.undone ?? {}
  const counted = `${pluralize(entries_deleted, 'entry', 'entries')} and ${pluralize(clients_removed, 'created client')} were removed.`
  const isCounted = entries_deleted + clients_removed > 0
  const end = kept.length > 0 ? ', but for this:' : '.'
  if (!madeMore(result)) {
    const emptied = result.clients_updated ? `What it had filled in is empty again${end}` : ''
    // A count of zero is left out if the other sentence is there; without that one it stays, so
    // the text is never blank.
    return [(isCounted || !emptied) && counted, emptied].filter(Boolean).join(' ')
  }
  return isCounted ? `${counted} So was what else it had made${end}` : `What it had made was removed${end}`
}
