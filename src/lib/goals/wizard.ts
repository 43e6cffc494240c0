/**
 * Holds the order and texts of the goals setup and the pure steps through it. The state is a
 * position in the list of parts plus a record of skipped keys; the functions return a new state
 * and leave the old one untouched, so the caller has to keep the result.
 */
export type GoalsWizardKey = 'ph' | 'ng' | 'vt' | 'cd' | 'hb' | 'ms' | 'og'

/** How far a coach has come in the goals step of a client's setup. */
export interface GoalsWizardState {
  /** The open part, from 0; as many as there are parts when all were passed. */
  step?: number
  skipped?: Partial<Record<GoalsWizardKey, 1>>
}

export interface GoalsWizardPart {
  key: GoalsWizardKey
  title: string
  description: string
}

/**
 * The order matters: a stored step is a position in this list, so moving or inserting a part
 * changes what saved progress points at. Skips are stored by key and survive a reorder.
 */
export const GOALS_WIZARD_PARTS: GoalsWizardPart[] = [
  {
    key: 'ph',
    title: 'Phase',
    description:
      'Start here if you plan in blocks, e.g. a 10-week cut. Optional: skip it and set the targets one by one below.',
  },
  { key: 'ng', title: 'Nutrition goal', description: 'Calories and, if you track them, macros.' },
  {
    key: 'vt',
    title: 'Daily targets',
    description: "Steps, water and sleep. Your defaults are filled in; untick what you don't use.",
  },
  { key: 'cd', title: 'Cardio', description: 'Minutes a week, and sessions if you count them.' },
  { key: 'hb', title: 'Habits', description: 'What the client ticks off every day.' },
  {
    key: 'ms',
    title: 'Milestones',
    description: 'Dates that matter: a holiday, a photo shoot, a meet, a birth in the family.',
  },
  { key: 'og', title: 'Other goals', description: 'A body weight target, a deadline, anything else.' },
]

export const openWizardPart = (state: GoalsWizardState, step: number): GoalsWizardState => ({ ...state, step })

/**
 * A missing step counts as 0, so the first call gives 1. There is no upper limit here: from the
 * last of the 7 parts, step 6, it goes to 7, which means finished.
 */
export const continueWizard = (state: GoalsWizardState): GoalsWizardState => ({ ...state, step: (state.step ?? 0) + 1 })

/**
 * Moves on from the current step whatever the key is, so pass the key of the open part. At step 2
 * with "vt" it gives step 3 and skipped { vt: 1 }. Going back or continuing later leaves that mark
 * in place.
 */
export const skipWizardPart = (state: GoalsWizardState, key: GoalsWizardKey): GoalsWizardState => ({
  ...continueWizard(state),
  skipped: { ...state.skipped, [key]: 1 },
})
