import { z } from 'zod'
import { FEEDBACK_PRESETS, type FeedbackQuestion, type PostWorkoutFeedbackConfig } from '@/lib/training-log/feedback'
import { memberOf } from '../../access'
import { route } from '../../app'
import { freeForm } from '../../fields'
import { organisationAsked } from '../../resource'
import { collection, type Row } from '../../store'

/** What an organisation asks its clients after a workout; has the organisation's id. */
interface QuestionsRow extends Row {
  org_id: string
  questions_json: FeedbackQuestion[]
}

export const questionLists = collection<QuestionsRow>('post_workout_questions', { org: 'org_id', label: 'Questions' })

/** An organisation that never saved its questions asks the usual ones. */
route('GET', '/post-workout-feedback-config', (call): PostWorkoutFeedbackConfig => {
  const org_id = organisationAsked(call)
  memberOf(call, org_id)
  return call.store.get(questionLists, org_id) ?? { org_id, questions_json: FEEDBACK_PRESETS }
})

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
  return call.store.put(questionLists, {
    id: org_id,
    org_id,
    questions_json: questions_json as FeedbackQuestion[],
    updated_at: call.now.toISOString(),
  })
})
