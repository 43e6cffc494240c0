/*
 * Keeps one list of after-workout questions for each organisation, and picks from a client's
 * answers those to flag. The PUT route replaces the whole row, the GET route answers with the
 * presets while there is no row, and flaggedIn reads the same rows straight from the store.
 */
import { z } from 'zod'
import {
  FEEDBACK_PRESETS,
  type FeedbackQuestion,
  normalizeFeedbackQuestions,
  type PostWorkoutFeedbackConfig,
} from '@/lib/training-log/feedback'
import { flaggedAnswers } from '@/lib/training-log/feedbackChips'
import { memberOf } from '../../access'
import { route } from '../../app'
import { freeForm } from '../../fields'
import { organisationAsked } from '../../resource'
import { collection, type Row, type Store } from '../../store'
import type { WorkoutLogRow } from './records'

/** What an organisation asks its clients after a workout; has the organisation's id. */
interface QuestionsRow extends Row {
  org_id: string
  questions_json: FeedbackQuestion[]
}

export const questionLists = collection<QuestionsRow>('post_workout_questions', { org: 'org_id', label: 'Questions' })

/** What clients answered after a workout that their coach is told of, worst first. */
export function flaggedIn(store: Store, org_id: string) {
  const questions = normalizeFeedbackQuestions(store.get(questionLists, org_id)?.questions_json ?? [])
  // The questions are read once, and the returned function can then be used for many logs. Pain
  // stands first whatever its severity: pain of 2 comes before another answer of 5.
  return ({ feedback_json }: Pick<WorkoutLogRow, 'feedback_json'>) =>
    flaggedAnswers(questions, feedback_json).sort(
      (a, b) => Number(b.isPain) - Number(a.isPain) || b.severity - a.severity,
    )
}

/** An organisation that never saved its questions asks the usual ones. */
route('GET', '/post-workout-feedback-config', (call): PostWorkoutFeedbackConfig => {
  const org_id = organisationAsked(call)
  memberOf(call, org_id)
  return call.store.get(questionLists, org_id) ?? { org_id, questions_json: FEEDBACK_PRESETS }
})

/**
 * Keys that are not named here pass through and are stored too, because the objects are loose.
 */
const question = z.looseObject({
  key: z.string().min(1).max(100),
  label: z.string().max(300),
  short_name: z.string().max(100).nullish(),
  type: z.string().max(40),
  config: z.looseObject({}).default({}),
  enabled: z.boolean(),
  is_preset: z.boolean().default(false),
})

route('PUT', '/post-workout-feedback-config/default', 'coach', (call) => {
  const body = z.object({ org_id: z.string(), questions_json: freeForm(200, z.array(question).max(100)) })
  const { org_id, questions_json } = body.parse(call.body)
  memberOf(call, org_id)
  // The organisation's id is also the row's id, so a second save replaces the first instead of
  // adding a row.
  return call.store.put(questionLists, {
    id: org_id,
    org_id,
    questions_json: questions_json as FeedbackQuestion[],
    updated_at: call.now.toISOString(),
  })
})
