/*
 * Translates between the answers of the setup wizard and the settings of an organisation, in both
 * directions. setupFrom builds what the wizard opens with out of the settings in force, the
 * feedback questions and NEW_SETUP; settingsOfSetup turns finished answers back into settings.
 * Answers without a setting go into the setupWizard entry, whose presence later tells setupFrom
 * that the wizard was completed. The sample row travels through recipeOfSetup and setupOfRecipe,
 * so a field added to one needs its counterpart in the other. The remaining exports list the
 * coach's own metrics and word the review.
 */
import { isSameValue } from '@/lib/base/sameValue'
import type { PostWorkoutFeedbackConfig } from '@/lib/training-log/feedback'
import { DEFAULT_MODALITY, type ModalityRecipe, resolveModalityRecipe } from '@/lib/workout/modalityRecipes'
import { DEFAULT_CLIENT_SETTINGS, type OrgSettings } from '../orgSettings'
import { feedbackAnswersFrom } from './feedback'
import { NEW_SETUP, type SetupWizardData } from './records'

/** Answers that no setting knows: they are kept as they were given, under a key of their own. */
export type SetupAnswers = ReturnType<typeof otherAnswers>

/**
 * The return type is also the stored type SetupAnswers. Spreading metrics puts its three records
 * at the top level, where setupFrom reads them back one by one; a key added here needs a matching
 * read there, or the answer is saved but not shown again.
 */
function otherAnswers({ welcome, workout, metrics, checkIns }: SetupWizardData) {
  const { availableMetrics, volumeTracking } = workout
  const { dailyDataSetup, checkInFormSetup } = checkIns
  return {
    coachingType: welcome.coachingType,
    availableMetrics,
    volumeTracking,
    ...metrics,
    dailyDataSetup,
    checkInFormSetup,
  }
}

/** The sample row of the wizard as a recipe. It always shows the rest. */
export const recipeOfSetup = (workout: SetupWizardData['workout']): ModalityRecipe => ({
  sets: workout.defaultSets === '' ? null : Number.parseInt(workout.defaultSets, 10),
  metric1Type: workout.primaryMetric,
  metric1Value: workout.defaultReps,
  metric2Type: workout.secondaryMetric,
  metric2Value: workout.defaultSecondaryValue,
  showMetric2: workout.showSecondaryMetric,
  metric3Type: workout.tertiaryMetric,
  metric3Value: workout.defaultTertiaryValue,
  rest: workout.defaultRest,
  showRest: true,
})

/** The other way: what an edit of the sample row means for the answers. */
export function setupOfRecipe(recipe: Partial<ModalityRecipe>): Partial<SetupWizardData['workout']> {
  // Only keys that the edit carries end up here, so the result can be spread over the current
  // answers without resetting the others.
  const changes: Partial<SetupWizardData['workout']> = {}
  // Null is a real value for sets, so presence is tested with `in`: { sets: 3 } gives '3', { sets:
  // null } gives '', and {} leaves the answer alone.
  if ('sets' in recipe) changes.defaultSets = recipe.sets == null ? '' : String(recipe.sets)
  if (recipe.metric1Type !== undefined) changes.primaryMetric = recipe.metric1Type
  if (recipe.metric1Value !== undefined) changes.defaultReps = recipe.metric1Value
  if (recipe.metric2Type !== undefined) changes.secondaryMetric = recipe.metric2Type
  if (recipe.metric2Value !== undefined) changes.defaultSecondaryValue = recipe.metric2Value
  if (recipe.showMetric2 !== undefined) changes.showSecondaryMetric = recipe.showMetric2
  // Here too null means something, namely that the third metric was removed. An empty string
  // becomes null as well, so the answers know a single form of "none".
  if ('metric3Type' in recipe) changes.tertiaryMetric = recipe.metric3Type || null
  if (recipe.metric3Value !== undefined) changes.defaultTertiaryValue = recipe.metric3Value
  if (recipe.rest !== undefined) changes.defaultRest = recipe.rest
  return changes
}

/**
 * Every value other than 'monday_sunday' reads as check-in to check-in. settingsOfSetup holds the
 * reverse mapping.
 */
const weekDisplayOf = (display: OrgSettings['weekDisplayCoachView']) =>
  display === 'monday_sunday' ? 'mon_sun' : 'checkin_to_checkin'

/**
 * What the wizard opens with. An answer starts from the setting in force where somebody has decided on it: where it is no
 * longer the default, and everywhere once the wizard was completed. So completing it overwrites nothing unseen.
 */
export function setupFrom(settings: OrgSettings, feedback?: PostWorkoutFeedbackConfig | null): SetupWizardData {
  // Undefined until settingsOfSetup has been saved once. Afterwards it supplies the answers that
  // no setting holds, and makes every setting count as decided.
  const earlier = settings.setupWizard
  // Questions that nobody has saved have no id.
  const hasOwnQuestions = feedback && (feedback.id !== undefined || earlier !== undefined)
  // Before completion, a setting that was deliberately saved with its default value looks the same
  // as an untouched one, so the wizard's own start applies to it.
  const isDecided = (key: keyof OrgSettings) =>
    earlier !== undefined || !isSameValue(settings[key], DEFAULT_CLIENT_SETTINGS[key])
  // Needed because a start in NEW_SETUP may differ from the setting's default. Once the wizard was
  // completed the setting wins even when it equals the default.
  const from = <T>(key: keyof OrgSettings, inForce: T, start: T): T => (isDecided(key) ? inForce : start)

  const { welcome, workout, metrics, checkIns, clientExp } = NEW_SETUP
  const recipe = resolveModalityRecipe(DEFAULT_MODALITY, settings)
  // The last test catches a recipe that was saved but happens to equal the default one. If all
  // three fail, the spread below adds nothing and the sample row of NEW_SETUP stays.
  const hasOwnRecipe =
    earlier !== undefined ||
    !isSameValue(recipe, resolveModalityRecipe(DEFAULT_MODALITY, DEFAULT_CLIENT_SETTINGS)) ||
    DEFAULT_MODALITY in settings.modalityDefaults
  const nutrition = settings.defaultNutritionVisibility
  const progress = settings.defaultProgressTrackingVisibility
  // Answers come by three routes: through `from` where the wizard's start may apply, from
  // `earlier` where no setting exists, and straight from the settings where the value in force is
  // shown whether decided or not. In workout the order of the spreads counts: the recipe and the
  // feedback answers must follow the starting values that they replace.
  return {
    welcome: {
      coachingType: earlier?.coachingType ?? welcome.coachingType,
      unitSystem: from('unitSystem', settings.unitSystem, welcome.unitSystem),
    },
    workout: {
      ...workout,
      ...(hasOwnRecipe && setupOfRecipe(recipe)),
      availableMetrics: earlier?.availableMetrics ?? workout.availableMetrics,
      features: {
        timed: from('workoutShowTimedSections', settings.workoutShowTimedSections, workout.features.timed),
        tempo: from('workoutShowTempo', settings.workoutShowTempo, workout.features.tempo),
      },
      showIntensifiers: from('workoutShowIntensifiers', settings.workoutShowIntensifiers, workout.showIntensifiers),
      enabledIntensifiers: from(
        'workoutEnabledIntensifiers',
        settings.workoutEnabledIntensifiers,
        workout.enabledIntensifiers,
      ),
      customIntensifiers: settings.workoutCustomIntensifiers,
      intensifierInstructions: settings.workoutDefaultIntensifierInstructions,
      volumeTracking: earlier?.volumeTracking ?? workout.volumeTracking,
      volumeMode: from('volumeCountingMode', settings.volumeCountingMode, workout.volumeMode),
      volumeFractionalValue: settings.volumeFractionalValue,
      ...(hasOwnQuestions && feedbackAnswersFrom(feedback.questions_json)),
    },
    metrics: {
      selectedCategories: earlier?.selectedCategories ?? metrics.selectedCategories,
      selectedMetrics: earlier?.selectedMetrics ?? metrics.selectedMetrics,
      customMetrics: earlier?.customMetrics ?? metrics.customMetrics,
    },
    checkIns: {
      frequency: settings.checkInFrequency,
      pushReminders: settings.pushReminderEnabled,
      reminderTime: settings.pushReminderTime,
      quietHours: settings.quietHoursEnabled,
      quietStart: settings.quietHoursStart,
      quietEnd: from('quietHoursEnd', settings.quietHoursEnd, checkIns.quietEnd),
      weekDisplay: weekDisplayOf(settings.weekDisplayCoachView),
      dailyDataSetup: earlier?.dailyDataSetup ?? checkIns.dailyDataSetup,
      checkInFormSetup: earlier?.checkInFormSetup ?? checkIns.checkInFormSetup,
    },
    clientExp: {
      nutrition: isDecided('defaultNutritionVisibility')
        ? {
            showCalories: nutrition.showCalories,
            showMacros: nutrition.showMacros,
            showMealPlans: nutrition.showMealPlan,
            showFoodLists: nutrition.showFoodLists,
            showSupplements: nutrition.showSupplements,
          }
        : clientExp.nutrition,
      progress: {
        showPhotos: progress.showProgressPhotos,
        showMeasurements: progress.showBodyMeasurements,
        showWeightBf: progress.showWeightFatLogging,
      },
      clientCanProgram: from('clientCanProgramWorkouts', settings.clientCanProgramWorkouts, clientExp.clientCanProgram),
      calendarWeeks: settings.calendarLookAheadWeeks,
    },
  }
}

/** The settings that the answers make, laid over those in force. `newId` names the coach's own new intensifiers. */
export function settingsOfSetup(
  answers: SetupWizardData,
  inForce: OrgSettings,
  newId: () => string,
): Partial<OrgSettings> {
  const { welcome, workout, checkIns, clientExp } = answers
  // recipeOfSetup always says true for showRest, so the value in force is read here and spread
  // after the recipe. In the other order, a hidden rest would reappear on completing the wizard.
  const { showRest } = resolveModalityRecipe(DEFAULT_MODALITY, inForce)
  // Keyed by value, since the answers carry no ids. An intensifier that was only relabelled keeps
  // its id; one with a value not found here gets a new one.
  const known = new Map(inForce.workoutCustomIntensifiers.map((one) => [one.value, one]))
  const { nutrition, progress } = clientExp
  const week = checkIns.weekDisplay === 'mon_sun' ? 'monday_sunday' : 'checkin_to_checkin'
  // Reminders by the hour are no answer of the wizard: they stay unless another time was chosen.
  const keepsHours =
    inForce.pushReminderMode === 'hours_before' &&
    (inForce.setupWizard !== undefined ||
      inForce.pushReminderHoursBefore !== DEFAULT_CLIENT_SETTINGS.pushReminderHoursBefore) &&
    checkIns.reminderTime === inForce.pushReminderTime
  // A key left out of this result means "unchanged". With keepsHours neither the reminder's mode
  // nor its time is written, and the client's week is written only if it equalled the coach's
  // before. Nutrition visibility is laid over the value in force, so flags that the wizard doesn't
  // ask survive, whereas progress visibility is built from its three answers alone. The feedback
  // switches are absent: feedbackQuestionsOf turns those into questions.
  return {
    unitSystem: welcome.unitSystem,
    // Whether rest shows is not asked: a row that hides it goes on doing so.
    modalityDefaults: {
      ...inForce.modalityDefaults,
      [DEFAULT_MODALITY]: { ...recipeOfSetup(workout), showRest },
    },
    workoutShowTimedSections: workout.features.timed,
    workoutShowTempo: workout.features.tempo,
    workoutShowIntensifiers: workout.showIntensifiers,
    workoutEnabledIntensifiers: workout.enabledIntensifiers,
    workoutCustomIntensifiers: workout.customIntensifiers.map(({ value, label }) => ({
      id: known.get(value)?.id ?? newId(),
      value,
      label,
    })),
    workoutDefaultIntensifierInstructions: workout.intensifierInstructions,
    volumeCountingMode: workout.volumeMode,
    volumeFractionalValue: workout.volumeFractionalValue,
    checkInFrequency: checkIns.frequency,
    pushReminderEnabled: checkIns.pushReminders,
    ...(!keepsHours && { pushReminderMode: 'specific_time' as const, pushReminderTime: checkIns.reminderTime }),
    quietHoursEnabled: checkIns.quietHours,
    quietHoursStart: checkIns.quietStart,
    quietHoursEnd: checkIns.quietEnd,
    weekDisplayCoachView: week,
    // Clients follow the coach's week unless theirs was set apart.
    ...(inForce.weekDisplayClientView === inForce.weekDisplayCoachView && { weekDisplayClientView: week }),
    defaultNutritionVisibility: {
      ...inForce.defaultNutritionVisibility,
      showCalories: nutrition.showCalories,
      showMacros: nutrition.showMacros,
      showMealPlan: nutrition.showMealPlans,
      showFoodLists: nutrition.showFoodLists,
      showSupplements: nutrition.showSupplements,
    },
    defaultProgressTrackingVisibility: {
      showProgressPhotos: progress.showPhotos,
      showBodyMeasurements: progress.showMeasurements,
      showWeightFatLogging: progress.showWeightBf,
    },
    clientCanProgramWorkouts: clientExp.clientCanProgram,
    calendarLookAheadWeeks: clientExp.calendarWeeks,
    setupWizard: otherAnswers(answers),
  }
}

/** The coach's library has categories of its own. */
const LIBRARY_CATEGORIES: Record<string, string> = {
  body_composition: 'body',
  body_measurements: 'body',
  body_vitals: 'health_markers',
  sleep: 'sleep',
  nutrition: 'nutrition',
  activity: 'activity',
  wellness: 'wellness',
}

/** What the coach has added to the selected categories. */
export const ownMetrics = ({ selectedCategories, customMetrics }: SetupWizardData['metrics']) =>
  selectedCategories.flatMap((category) =>
    (customMetrics[category] ?? []).map((name) => ({ category: LIBRARY_CATEGORIES[category] ?? null, name })),
  )

/** Those that don't exist yet, whatever their case. */
export function metricsToCreate({ metrics }: SetupWizardData, existing: readonly { name: string }[]) {
  // Starts with the existing names in lower case and grows during the filter, so it also catches
  // repeats among the coach's own names.
  const taken = new Set(existing.map(({ name }) => name.toLowerCase()))
  return ownMetrics(metrics).filter(({ name }) => {
    const isNew = !taken.has(name.toLowerCase())
    // Has to follow the test above, otherwise each name would find itself taken. With nothing
    // existing, 'Mood' and then 'mood' yield just 'Mood', under the category where it came first.
    taken.add(name.toLowerCase())
    return isNew
  })
}

/** The text of a badge in the review. */
export function formatReviewValue(_key: string, value: unknown): string {
  // The key is ignored, so the type alone picks the wording.
  if (typeof value === 'boolean') return value ? 'Yes' : 'No'
  // Any number reads as a count of weeks: 1 gives '1 week', 4 gives '4 weeks'. A number of another
  // kind would need a case of its own.
  if (typeof value === 'number') return value === 1 ? '1 week' : `${value} weeks`
  // Null and undefined become an empty text instead of the words 'null' or 'undefined'.
  const text = Array.isArray(value) ? value.join(', ') : String(value ?? '')
  // Underscores go first because a regular expression counts them as word characters: in 'avg_rpe'
  // there is no boundary before 'rpe', while 'avg rpe' becomes 'avg RPE'. Hyphens stay, as in
  // 'drop-set'.
  return text.replaceAll('_', ' ').replace(/\b(rpe|rir|1rm)\b/g, (short) => short.toUpperCase())
}
