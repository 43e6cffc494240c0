/*
 * Holds the ordered list of one-time steps and runs those that a data folder hasn't had yet.
 * `migrate` remembers a step by its name, in the same transaction as the step's work, and skips
 * the names it finds. The order counts: the platform's organization comes before the exercises,
 * poses, foods and recipes that are seeded after it. Folders from before this record existed are
 * recognized by that organization and have the first shares marked as done.
 */
import { clients, organizations, PLATFORM_ORG_ID } from '../accounts'
import type { Files } from '../files'
import { addAccountFiles } from './accountFiles'
import { keepAiCosts } from './aiCosts'
import { foldAuditWords } from './auditWords'
import { countRunnersPrograms } from './cardioPrograms'
import { giveClientsOwnForms } from './clientForms'
import { addPerSidePatterns } from './perSidePatterns'
import { noteWhatPhasesReplaced } from './phaseCourses'
import { tieProgramActivities } from './programActivities'
import { noteProgramCheckIns } from './programCheckIns'
import '../rooms'
import { notePause } from '../rooms/client/pauses'
import { settleClients } from '../rooms/home/coachSettings'
import { findMoreAllergens } from '../rooms/nutrition/moreAllergens'
import { seedPlatformExercises } from '../seed/exercises'
import { seedPlatformFoods } from '../seed/food/platformFoods'
import { seedPlatformRecipes } from '../seed/food/platformRecipes'
import { seedPlatformPoses } from '../seed/forms/forms'
import { collection, type Row, type Store } from '../store'
import { tellAskedAmounts } from './askedAmounts'
import { settleDefaultTemplates } from './defaultTemplates'
import { tieDevicesToSessions } from './deviceSessions'
import { dropFileOrigins } from './fileUrls'
import { forgetUntrueTags } from './foodTags'
import { recallFormerQuestions } from './formerQuestions'
import { settleFormMails } from './formMails'
import { keepPartsHidden } from './hiddenParts'
import { forgetLateSummaries } from './lateSummaries'
import { noteLateWorkouts } from './lateWorkouts'
import { noteWhatWasLeftOut } from './leftOut'
import { markOlderBriefs } from './olderBriefs'
import { noteOwnNames } from './ownNames'
import { forgetRunLengths } from './runLengths'
import { noteClientsToldOf } from './toldClients'
import { noteTrainingDays } from './trainingDays'
import { convertWeekAnswers } from './weekAnswers'
import { keepWorkoutPlaces } from './workoutPlaces'
import { moveShelvesOutOfKeptIn } from './workoutShelves'

/**
 * The name is what a finished step is remembered by, so it has to be unique: a second step of the
 * same name would be skipped as already applied. `run` is called inside a transaction and isn't
 * awaited by `migrate`, so its work must be done when it returns.
 */
export interface Migration {
  name: string
  run: (store: Store, files: Files) => void
}

/** What the platform gave every coach before migrations were recorded. */
const FIRST_SHARES: Migration[] = [
  { name: 'platform-organization', run: addPlatform },
  { name: 'platform-exercises', run: seedPlatformExercises },
  { name: 'platform-poses', run: seedPlatformPoses },
]

/**
 * One-time steps: changes to the shape of stored records, and what the platform gives every coach. Each runs once on
 * every data folder, also on a new one. Add yours at the end, and never rename one that has been released.
 */
export const MIGRATIONS: Migration[] = [
  ...FIRST_SHARES,
  // One line each.
  { name: 'workout-shelves', run: moveShelvesOutOfKeptIn },
  { name: 'file-urls-without-origin', run: dropFileOrigins },
  { name: 'per-side-patterns', run: addPerSidePatterns },
  { name: 'platform-foods', run: seedPlatformFoods },
  { name: 'account-files', run: addAccountFiles },
  { name: 'ai-call-costs', run: keepAiCosts },
  { name: 'platform-recipes', run: seedPlatformRecipes },
  { name: 'workout-places', run: keepWorkoutPlaces },
  { name: 'late-summaries', run: forgetLateSummaries },
  { name: 'client-time-zones', run: (store) => settleClients(store, store.list(clients)) },
  { name: 'week-answer-units', run: convertWeekAnswers },
  { name: 'audit-words', run: foldAuditWords },
  { name: 'food-allergens', run: (store) => findMoreAllergens(store) },
  { name: 'food-tags', run: forgetUntrueTags },
  { name: 'clients-told-of', run: noteClientsToldOf },
  { name: 'program-activities', run: (store) => tieProgramActivities(store) },
  { name: 'device-sessions', run: tieDevicesToSessions },
  { name: 'older-briefs', run: markOlderBriefs },
  { name: 'client-pauses', run: (store) => store.list(clients).map((client) => notePause(store, client, new Date())) },
  { name: 'client-forms', run: giveClientsOwnForms },
  { name: 'phase-courses', run: noteWhatPhasesReplaced },
  { name: 'training-days', run: (store) => noteTrainingDays(store) },
  { name: 'hidden-parts', run: keepPartsHidden },
  { name: 'former-questions', run: recallFormerQuestions },
  { name: 'program-check-ins', run: (store) => noteProgramCheckIns(store) },
  { name: 'late-workouts', run: noteLateWorkouts },
  { name: 'default-templates', run: settleDefaultTemplates },
  { name: 'form-mails', run: settleFormMails },
  { name: 'runners-programs', run: countRunnersPrograms },
  { name: 'held-times', run: tellAskedAmounts },
  { name: 'own-names', run: noteOwnNames },
  { name: 'left-out-workouts', run: noteWhatWasLeftOut },
  {
    name: 'check-in-breaks',
    // The same call as in `client-pauses`. Under a name of its own it runs once more on folders
    // that have that step behind them.
    run: (store) => store.list(clients).map((client) => notePause(store, client, new Date())),
  },
  { name: 'run-lengths', run: forgetRunLengths },
]

/**
 * One row for each applied step, with the step's name as its id.
 */
const applied = collection<Row>('migrations', {})

/** Brings a data folder up to date. A step that fails is taken back and stops the start; the next start tries again. */
export function migrate(store: Store, files: Files, migrations = MIGRATIONS) {
  // Runs at every start, before any step: rows written before their kind declared a column don't
  // have it filled, and the steps look records up by these columns.
  store.refillColumns()
  // No step recorded, but the platform's organization is there: such a folder got the first shares
  // before steps were recorded. They are noted without being run, as `addPlatform` would insert
  // the same id again. A new folder has no such organization and goes through the whole list.
  if (store.count(applied) === 0 && store.get(organizations, PLATFORM_ORG_ID)) {
    store.transaction(() => FIRST_SHARES.map(({ name }) => store.insert(applied, { id: name })))
  }
  for (const { name, run } of migrations) {
    if (store.get(applied, name)) continue
    // The name is written before the work, but in one transaction with it. If `run` throws, both
    // are undone and the error ends the loop, so later steps don't run on records that this one
    // should have changed. Steps that were finished before keep their own transactions.
    store.transaction(() => {
      store.insert(applied, { id: name })
      return run(store, files)
    })
  }
}

/**
 * The fixed id is also the mark by which `migrate` tells an older folder from a new one.
 */
function addPlatform(store: Store) {
  store.insert(organizations, { id: PLATFORM_ORG_ID, name: 'Kalvoro', owner_user_id: '' })
}
