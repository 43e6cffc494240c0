import type { NutritionVisibility, ProgressVisibility } from '@/lib/settings/orgSettings'
import type { Client } from './records'

/*
 * What a client's own app shows, sends and allows. Every setting is an override of a default: nothing stored means that
 * the default applies.
 */

export interface ClientNotificationPrefs {
  workout_reminders: boolean
  checkin_reminders: boolean
  progress_updates: boolean
}

export interface ClientAccessSettings {
  app_access: boolean
  view_workout_history: boolean
}

export const DEFAULT_NOTIFICATION_PREFS: ClientNotificationPrefs = {
  workout_reminders: true,
  checkin_reminders: true,
  progress_updates: true,
}

export const DEFAULT_ACCESS_SETTINGS: ClientAccessSettings = { app_access: true, view_workout_history: true }

export const NUTRITION_VISIBILITY_TOGGLES: { key: keyof NutritionVisibility; label: string }[] = [
  { key: 'showCalories', label: 'Show Calories' },
  { key: 'showMacros', label: 'Show Macros' },
  { key: 'showMealPlan', label: 'Show Meal Plans' },
  { key: 'showFoodLists', label: 'Show Food Lists' },
  { key: 'showMacroGoals', label: 'Show Macro Goals' },
  { key: 'showSupplements', label: 'Show Supplements' },
]

export const PROGRESS_TRACKING_TOGGLES: { key: keyof ProgressVisibility; label: string }[] = [
  { key: 'showProgressPhotos', label: 'Progress Photos' },
  { key: 'showBodyMeasurements', label: 'Body Measurements' },
  { key: 'showWeightFatLogging', label: 'Weight / Body Fat' },
]

/** The fields that hold a client's own settings. */
export const CLIENT_SETTINGS_FIELDS = [
  'nutrition_visibility_json',
  'progress_tracking_visibility_json',
  'notification_prefs_json',
  'access_settings_json',
  'can_program_workouts',
] as const satisfies (keyof Client)[]

export type ClientSettingsField = Extract<(typeof CLIENT_SETTINGS_FIELDS)[number], `${string}_json`>

/** A field that may arrive as an object or as its JSON text; anything else reads as nothing stored. */
export function parseJsonField<T extends object>(stored: unknown): Partial<T> | null {
  let value = stored
  if (typeof stored === 'string') {
    try {
      value = JSON.parse(stored)
    } catch {
      return null
    }
  }
  return typeof value === 'object' && value !== null && !Array.isArray(value) ? (value as Partial<T>) : null
}
