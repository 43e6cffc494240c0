/*
 * The questions live in local state beside two snapshots of the server's list: the one last seen,
 * and the one that counts as saved. A list that arrives later is taken in during render, merged if
 * there are unsaved edits. Saving cleans and checks the questions and sends them with the config
 * as loaded; the saved snapshot moves only once that request succeeds.
 */
import { useState } from 'react'
import { useRefusal } from '@/hooks/core/useViewOnly'
import { showTheirs } from '@/hooks/editing/showTheirs'
import { toast } from '@/hooks/toast'
import {
  usePostWorkoutFeedbackConfig,
  useSavePostWorkoutFeedbackConfig,
} from '@/hooks/training-log/usePostWorkoutFeedbackConfig'
import { refreshedList } from '@/lib/base/refreshedValues'
import { isSameValue } from '@/lib/base/sameValue'
import { FEEDBACK_PRESETS, type FeedbackQuestion } from '@/lib/training-log/feedback'
import {
  cleanedFeedback,
  countEnabled,
  feedbackProblem,
  MAX_ENABLED_FEEDBACK_QUESTIONS,
  newFeedbackQuestion,
} from '@/lib/training-log/feedbackEditing'

const RIGHT = 'coach' as const

/** The questions after a workout as the coach edits them. What comes from the server never replaces unsaved edits. */
export function useFeedbackEditor() {
  const query = usePostWorkoutFeedbackConfig()
  const saving = useSavePostWorkoutFeedbackConfig()
  const stored = query.data?.questions_json
  const [{ seen, base, questions }, setState] = useState({
    seen: stored,
    /** What the server holds, by the last load or save. */
    base: stored,
    questions: stored ?? FEEDBACK_PRESETS,
  })
  // Until something has loaded there is no base, so the presets shown meanwhile don't count as an
  // unsaved edit.
  const isDirty = base !== undefined && !isSameValue(questions, base)
  // Sets state during render, which ends because `seen` becomes the very object that is compared
  // here.
  if (stored && stored !== seen) {
    const merged = isDirty && base ? refreshedList(questions, base, stored, ({ key }) => key) : stored
    setState({ seen: stored, base: stored, questions: merged })
  }

  const isFull = countEnabled(questions) >= MAX_ENABLED_FEEDBACK_QUESTIONS
  const refuses = useRefusal(RIGHT)
  const change = (edit: (questions: FeedbackQuestion[]) => FeedbackQuestion[]) =>
    refuses() || setState((state) => ({ ...state, questions: edit(state.questions) }))

  function isRefused(): boolean {
    if (isFull) {
      toast.error('Maximum reached', {
        description: `Maximum ${MAX_ENABLED_FEEDBACK_QUESTIONS} questions to keep it quick for clients.`,
      })
    }
    return isFull
  }

  /** True once it is stored. */
  async function save(): Promise<boolean> {
    const cleaned = cleanedFeedback(questions)
    const problem = feedbackProblem(cleaned)
    if (problem) {
      toast.error(problem.title, { description: problem.text })
      return false
    }
    setState((state) => ({ ...state, questions: cleaned }))
    try {
      await saving.mutateAsync({ questions: cleaned, before: query.data })
    } catch (error) {
      await showTheirs(error)
      return false
    }
    // Moves only the base: a question edited while the request ran differs from it and stays
    // unsaved.
    setState((state) => ({ ...state, base: cleaned }))
    return true
  }

  return {
    right: RIGHT,
    query,
    questions,
    isDirty,
    isFull,
    isSaving: saving.isPending,
    save,
    update: (question: FeedbackQuestion) =>
      change((all) => all.map((one) => (one.key === question.key ? question : one))),
    toggle(question: FeedbackQuestion) {
      // The maximum only stops switching on; at the limit a question can still be switched off.
      if (!question.enabled && isRefused()) return
      change((all) => all.map((one) => (one.key === question.key ? { ...one, enabled: !one.enabled } : one)))
    },
    remove: (key: string) => change((all) => all.filter((one) => one.key !== key)),
    add: () => !isRefused() && change((all) => [...all, newFeedbackQuestion()]),
    /** Puts a question into another one's place. */
    move: (key: string, placeOf: string) =>
      change((all) => {
        // The index is taken before the question is removed. In [a, b, c], a moved to c's place
        // has index 2 and gives [b, c, a]; c moved to a's place has index 0 and gives [c, a, b].
        // An unknown key leaves the list as it is.
        const moved = all.find((one) => one.key === key)
        const index = all.findIndex((one) => one.key === placeOf)
        return moved && index >= 0 ? all.filter((one) => one !== moved).toSpliced(index, 0, moved) : all
      }),
  }
}
