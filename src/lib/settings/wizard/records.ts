/*
 * Defines the shape of the setup wizard's answers and the values that a fresh wizard starts from.
 * setupFrom fills this shape from the settings and falls back on NEW_SETUP, and settingsOfSetup
 * reads it when the answers are saved. Some fields borrow their type from OrgSettings, so a change
 * there reaches the wizard too.
 */
import type { CheckInFrequency } from '@/lib/forms/records'
import type { OrgSettings } from '../orgSettings'

export type CoachingType = 'training' | 'nutrition' | 'training_nutrition' | 'full'

/** Everything that the setup wizard asks, in the sections of its steps. */
export interface SetupWizardData {
  welcome: {
    /**
     * Empty until the question is answered. No setting holds it, so it is kept in the setupWizard
     * entry.
     */
    coachingType: CoachingType | ''
    unitSystem: OrgSettings['unitSystem']
  }
  workout: {
    availableMetrics: string[]
    primaryMetric: string
    secondaryMetric: string
    /** A whole number as text; empty for none. */
    defaultSets: string
    /**
     * Goes into the recipe as metric1Value, so it belongs to whatever primaryMetric names, not
     * necessarily to reps.
     */
    defaultReps: string
    defaultSecondaryValue: string
    defaultTertiaryValue: string
    defaultRest: string
    showSecondaryMetric: boolean
    /**
     * Null when the row has no third metric.
     */
    tertiaryMetric: string | null
    features: { timed: boolean; tempo: boolean }
    showIntensifiers: boolean
    enabledIntensifiers: string[]
    /**
     * The value is the identity: settingsOfSetup finds the saved id by it, so changing a value
     * makes a new intensifier, while changing the label doesn't.
     */
    customIntensifiers: { value: string; label: string }[]
    intensifierInstructions: Record<string, string>
    volumeTracking: boolean
    volumeMode: OrgSettings['volumeCountingMode']
    volumeFractionalValue: number
    /**
     * When false, feedbackQuestionsOf turns off every question, whatever the switches in
     * feedbackFields say.
     */
    postWorkoutFeedback: boolean
    feedbackFields: Record<FeedbackField, boolean>
  }
  metrics: {
    /**
     * ownMetrics walks this list, so names in customMetrics under a category that isn't selected
     * are left out.
     */
    selectedCategories: string[]
    /** By category, the keys of built-in metrics. */
    selectedMetrics: Record<string, string[]>
    /** By category, the names of the coach's own. */
    customMetrics: Record<string, string[]>
  }
  checkIns: {
    frequency: CheckInFrequency
    pushReminders: boolean
    reminderTime: string
    quietHours: boolean
    quietStart: string
    quietEnd: string
    weekDisplay: 'mon_sun' | 'checkin_to_checkin'
    dailyDataSetup: 'template' | 'scratch' | ''
    checkInFormSetup: 'template' | 'scratch' | ''
  }
  clientExp: {
    nutrition: Record<'showCalories' | 'showMacros' | 'showMealPlans' | 'showFoodLists' | 'showSupplements', boolean>
    progress: Record<'showPhotos' | 'showMeasurements' | 'showWeightBf', boolean>
    clientCanProgram: boolean
    calendarWeeks: number
  }
}

/**
 * A new member also needs a question key in QUESTION_OF and a starting value in NEW_SETUP; both
 * are typed to demand it.
 */
export type FeedbackField = 'sessionRating' | 'sessionDifficulty' | 'pumpRating' | 'painDiscomfort' | 'coachNotes'

/**
 * setupFrom hands out nested arrays and objects of this constant without copying them. Changing
 * one in place would alter the start of every later wizard in the same session.
 */
export const NEW_SETUP: SetupWizardData = {
  welcome: { coachingType: '', unitSystem: 'metric' },
  workout: {
    availableMetrics: ['reps', 'load', 'rpe'],
    primaryMetric: 'reps',
    secondaryMetric: 'load',
    defaultSets: '',
    defaultReps: '',
    defaultSecondaryValue: '',
    defaultTertiaryValue: '',
    defaultRest: '',
    showSecondaryMetric: true,
    tertiaryMetric: null,
    features: { timed: false, tempo: false },
    showIntensifiers: false,
    enabledIntensifiers: ['drop-set', 'rest-pause', 'myo-reps'],
    customIntensifiers: [],
    intensifierInstructions: {},
    volumeTracking: true,
    volumeMode: 'direct_only',
    volumeFractionalValue: 0.5,
    postWorkoutFeedback: true,
    feedbackFields: {
      sessionRating: true,
      sessionDifficulty: true,
      pumpRating: false,
      painDiscomfort: true,
      coachNotes: true,
    },
  },
  metrics: { selectedCategories: ['body_composition', 'sleep', 'wellness'], selectedMetrics: {}, customMetrics: {} },
  checkIns: {
    frequency: 'weekly',
    pushReminders: true,
    reminderTime: '09:00',
    quietHours: false,
    quietStart: '22:00',
    quietEnd: '07:00',
    weekDisplay: 'mon_sun',
    dailyDataSetup: '',
    checkInFormSetup: '',
  },
  clientExp: {
    nutrition: {
      showCalories: true,
      showMacros: true,
      showMealPlans: true,
      showFoodLists: false,
      showSupplements: false,
    },
    progress: { showPhotos: true, showMeasurements: true, showWeightBf: true },
    clientCanProgram: false,
    calendarWeeks: 4,
  },
}
