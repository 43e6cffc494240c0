import type { UnitSystem } from '@/lib/base/units'
import type { WeekDisplay } from '@/lib/base/weekStart'
import type { CheckInFrequency, FormCategory } from '@/lib/forms/records'
import type { SetupAnswers } from './wizard/answers'

export type CarbDisplayBasis = 'us' | 'eu'
export const DEFAULT_CARB_DISPLAY_BASIS: CarbDisplayBasis = 'us'

export interface CustomIntensifier {
  id: string
  value: string
  label: string
}

/** Instructions that a fatigue block starts with. */
export interface FatigueRules {
  notes: string
}

export interface NutritionVisibility {
  showCalories: boolean
  showMacros: boolean
  showMealPlan: boolean
  showFoodLists: boolean
  showMacroGoals: boolean
  showSupplements: boolean
}

export interface ProgressVisibility {
  showProgressPhotos: boolean
  showBodyMeasurements: boolean
  showWeightFatLogging: boolean
}

export interface CoreVitals {
  enabled: string[]
  /** Target range by metric key, either end of which may be open. A stored record may lack it. */
  targets?: Record<string, { min: number | null; max: number | null }>
}

/**
 * The coaching settings of one organisation: what reaches its clients, and how its coaches work.
 * Times are "HH:mm" texts, weekdays run from Sunday 0 to Saturday 6. Keys unknown here are carried along.
 */
export interface OrgSettings {
  checkInFrequency: CheckInFrequency
  checkInDeadlineMode: 'hours_before' | 'fixed_time'
  checkInDeadlineHoursBefore: number
  checkInDeadlineFixedTime: string
  pushReminderEnabled: boolean
  pushReminderMode: 'hours_before' | 'specific_time'
  pushReminderTime: string
  pushReminderHoursBefore: number
  secondReminderEnabled: boolean
  secondReminderHoursBefore: number
  defaultDailyLogTemplateId: string | null
  defaultCheckInFormId: string | null
  defaultIntakeFormId: string | null
  defaultLeadFormId: string | null
  defaultFeedbackFormId: string | null
  quietHoursEnabled: boolean
  quietHoursStart: string
  quietHoursEnd: string
  quietHoursDays: number[]
  quietHoursBehavior: 'delay' | 'skip'
  weekDisplayCoachView: WeekDisplay
  weekDisplayClientView: WeekDisplay
  calendarLookAheadWeeks: number
  workoutDefaultMetric1: string
  workoutDefaultMetric2: string
  workoutDefaultMetric3: string | null
  workoutDefaultSets: number | null
  workoutDefaultRepsValue: string
  workoutDefaultMetric2Value: string
  workoutDefaultMetric3Value: string
  workoutDefaultRestTime: string
  workoutShowMetric2: boolean
  cardioDefaultMetric1: string
  cardioDefaultMetric2: string
  cardioDefaultMetric3: string | null
  cardioDefaultSets: number | null
  cardioDefaultMetric1Value: string
  cardioDefaultMetric2Value: string
  cardioDefaultMetric3Value: string
  cardioDefaultRestTime: string
  cardioShowMetric2: boolean
  /** By exercise modality, the fields that a new row of that modality starts with. */
  modalityDefaults: Record<string, Record<string, unknown>>
  defaultDeloadRules: FatigueRules
  defaultDevolumeRules: FatigueRules
  defaultTaperRules: FatigueRules
  workoutShowTimedSections: boolean
  workoutShowTempo: boolean
  workoutShowIntensifiers: boolean
  workoutEnabledIntensifiers: string[]
  workoutDefaultIntensifierInstructions: Record<string, string>
  workoutCustomIntensifiers: CustomIntensifier[]
  volumeCountingMode: 'direct_only' | 'direct_and_fractional'
  volumeFractionalValue: number
  volumeShowToClient: boolean
  volumeCountingModalities: string[]
  defaultNutritionVisibility: NutritionVisibility
  defaultProgressTrackingVisibility: ProgressVisibility
  clientCanProgramWorkouts: boolean
  seenReceiptsToClient: boolean
  /** On-target range of a nutrition goal without its own, in plus or minus percent. */
  nutritionDeviationThreshold: number
  unitSystem: UnitSystem
  carbDisplayBasis: CarbDisplayBasis
  coreVitals: CoreVitals
  /** What the setup wizard was answered beyond the settings above; none before it was completed. */
  setupWizard?: SetupAnswers
}

export const DEFAULT_NUTRITION_VISIBILITY: NutritionVisibility = {
  showCalories: true,
  showMacros: true,
  showMealPlan: true,
  showFoodLists: true,
  showMacroGoals: true,
  showSupplements: true,
}

export const DEFAULT_PROGRESS_VISIBILITY: ProgressVisibility = {
  showProgressPhotos: true,
  showBodyMeasurements: true,
  showWeightFatLogging: true,
}

export const DEFAULT_DELOAD_RULES: FatigueRules = {
  notes: 'Focus on technique and recovery. Reduce intensity as needed.',
}

/** Exercise modalities whose sets count as training volume. */
export const DEFAULT_VOLUME_COUNTING_MODALITIES = ['Strength']

/** What every key is worth until the coach changes it. Shared by all readers: never change it in place. */
export const DEFAULT_CLIENT_SETTINGS: OrgSettings = {
  checkInFrequency: 'weekly',
  checkInDeadlineMode: 'hours_before',
  checkInDeadlineHoursBefore: 12,
  checkInDeadlineFixedTime: '08:00',
  pushReminderEnabled: true,
  pushReminderMode: 'hours_before',
  pushReminderTime: '09:00',
  pushReminderHoursBefore: 24,
  secondReminderEnabled: false,
  secondReminderHoursBefore: 3,
  defaultDailyLogTemplateId: null,
  defaultCheckInFormId: null,
  defaultIntakeFormId: null,
  defaultLeadFormId: null,
  defaultFeedbackFormId: null,
  quietHoursEnabled: false,
  quietHoursStart: '22:00',
  quietHoursEnd: '08:00',
  quietHoursDays: [0, 1, 2, 3, 4, 5, 6],
  quietHoursBehavior: 'delay',
  weekDisplayCoachView: 'monday_sunday',
  weekDisplayClientView: 'monday_sunday',
  calendarLookAheadWeeks: 4,
  workoutDefaultMetric1: 'reps',
  workoutDefaultMetric2: 'rir',
  workoutDefaultMetric3: null,
  workoutDefaultSets: null,
  workoutDefaultRepsValue: '',
  workoutDefaultMetric2Value: '',
  workoutDefaultMetric3Value: '',
  workoutDefaultRestTime: '',
  workoutShowMetric2: true,
  cardioDefaultMetric1: 'time',
  cardioDefaultMetric2: 'distance',
  cardioDefaultMetric3: null,
  cardioDefaultSets: null,
  cardioDefaultMetric1Value: '',
  cardioDefaultMetric2Value: '',
  cardioDefaultMetric3Value: '',
  cardioDefaultRestTime: '',
  cardioShowMetric2: true,
  modalityDefaults: {},
  defaultDeloadRules: DEFAULT_DELOAD_RULES,
  defaultDevolumeRules: { notes: '' },
  defaultTaperRules: { notes: '' },
  workoutShowTimedSections: true,
  workoutShowTempo: true,
  workoutShowIntensifiers: true,
  workoutEnabledIntensifiers: [
    'drop-set',
    'rest-pause',
    'myo-reps',
    'pauses',
    'cluster',
    'partials',
    'mechanical-drop',
  ],
  workoutDefaultIntensifierInstructions: {},
  workoutCustomIntensifiers: [],
  volumeCountingMode: 'direct_and_fractional',
  volumeFractionalValue: 0.5,
  volumeShowToClient: false,
  volumeCountingModalities: DEFAULT_VOLUME_COUNTING_MODALITIES,
  defaultNutritionVisibility: DEFAULT_NUTRITION_VISIBILITY,
  defaultProgressTrackingVisibility: DEFAULT_PROGRESS_VISIBILITY,
  clientCanProgramWorkouts: true,
  seenReceiptsToClient: true,
  nutritionDeviationThreshold: 5,
  unitSystem: 'metric',
  carbDisplayBasis: DEFAULT_CARB_DISPLAY_BASIS,
  coreVitals: {
    enabled: ['sys-steps', 'sys-water', 'sys-sleep'],
    targets: {
      'sys-steps': { min: 8000, max: 12000 },
      'sys-water': { min: 2.5, max: 3.5 },
      'sys-sleep': { min: 7, max: 9 },
    },
  },
}

/** The organisation's settings record as the server keeps it. */
export interface OrgSettingsRecord {
  org_id: string
  settings_json: Partial<OrgSettings> | null
}

/** Lays stored settings over the defaults, key by key: a stored key replaces its default whole. */
export function withDefaultSettings(stored: Partial<OrgSettings> | null | undefined): OrgSettings {
  return { ...DEFAULT_CLIENT_SETTINGS, ...stored }
}

/** Whether new clients, or leads, get a copy of this form. */
export const isForNewClients = (formId: string, settings: OrgSettings | undefined) =>
  [
    settings?.defaultCheckInFormId,
    settings?.defaultIntakeFormId,
    settings?.defaultLeadFormId,
    settings?.defaultFeedbackFormId,
  ].includes(formId)

/** Who gets a form of this category when they are added. */
export const newcomers = (category: FormCategory) => (category === 'lead' ? 'leads' : 'clients')
