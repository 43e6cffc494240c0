/*
 * Lays a client's own settings over defaults and writes changes back into the client's record.
 * Reading goes through `useClientRecord`, which already includes changes under way, so a switch
 * moves before the server has answered; writing goes through `useChangeClient`, which lets changes
 * of one client wait for each other. Visibility falls back to the organisation's defaults,
 * notifications and access to constants.
 */
import { useOrgSettings } from '@/hooks/settings/useOrgSettings'
import type { Client } from '@/lib/client/records'
import {
  type ClientAccessSettings,
  type ClientNotificationPrefs,
  type ClientSettingsField,
  DEFAULT_ACCESS_SETTINGS,
  DEFAULT_NOTIFICATION_PREFS,
  parseJsonField,
} from '@/lib/client/settings'
import {
  DEFAULT_NUTRITION_VISIBILITY,
  DEFAULT_PROGRESS_VISIBILITY,
  type NutritionVisibility,
  type ProgressVisibility,
} from '@/lib/settings/orgSettings'
import { useChangeClient, useClientRecord } from './useClientRecord'

const WORDS = { failed: 'Failed to save the setting' }

/** The client's own values over the defaults. `merge` says what a changed key stores with it. */
function useOverride<T extends object>(
  clientId: string,
  field: ClientSettingsField,
  defaults: T,
  merge: (stored: Partial<T>) => Partial<T>,
) {
  const { client, isError, refetch } = useClientRecord(clientId)
  const { mutate } = useChangeClient(clientId, { words: WORDS })
  const clientOverrides = parseJsonField<T>(client?.[field])
  // Works on the record it is given, not on `client`: when a change is sent, that is the freshly
  // fetched one.
  const storedOf = (record: Client) => merge(parseJsonField<T>(record[field]) ?? {})
  return {
    effective: { ...defaults, ...clientOverrides } as T,
    clientOverrides,
    hasOverrides: clientOverrides !== null,
    /** Nothing can be changed before the stored values are known. */
    isReady: client !== undefined,
    isLoading: client === undefined && !isError,
    isFailed: client === undefined && isError,
    reload: refetch,
    // The field is stored as a whole, so the other keys must be carried along. With `{ a: true }`
    // stored, setting `b` to false stores `{ a: true, b: false }`.
    updateField: (key: keyof T, value: boolean) =>
      mutate((record) => ({ [field]: { ...storedOf(record), [key]: value } })),
    // Stores null, not a copy of the defaults, which would keep today's values when the defaults
    // change.
    reset: () => mutate({ [field]: null }),
  }
}

/** Only changed keys are stored: the others follow the organisation, also after it changes its mind. */
function useVisibility<T extends object>(clientId: string, field: ClientSettingsField, orgDefaults: T) {
  // The stored keys pass through unchanged, so a first change stores just that one key.
  const override = useOverride<T>(clientId, field, orgDefaults, (stored) => stored)
  return {
    ...override,
    orgDefaults,
    // Presence counts, not the value: a key set to the same value as the organisation's is still
    // the client's own.
    isFieldOverridden: (key: keyof T) => Object.hasOwn(override.clientOverrides ?? {}, key),
    resetToDefaults: override.reset,
  }
}

export const useNutritionVisibility = (clientId: string, orgId: string) =>
  useVisibility<NutritionVisibility>(
    clientId,
    'nutrition_visibility_json',
    useOrgSettings(orgId).data?.defaultNutritionVisibility ?? DEFAULT_NUTRITION_VISIBILITY,
  )

export const useProgressTrackingVisibility = (clientId: string, orgId: string) =>
  useVisibility<ProgressVisibility>(
    clientId,
    'progress_tracking_visibility_json',
    useOrgSettings(orgId).data?.defaultProgressTrackingVisibility ?? DEFAULT_PROGRESS_VISIBILITY,
  )

/** From the first change on, every key is the client's own. */
export const useClientNotificationPrefs = (clientId: string) =>
  useOverride<ClientNotificationPrefs>(clientId, 'notification_prefs_json', DEFAULT_NOTIFICATION_PREFS, (stored) => ({
    ...DEFAULT_NOTIFICATION_PREFS,
    ...stored,
  }))

export const useClientAccessSettings = (clientId: string) =>
  useOverride<ClientAccessSettings>(clientId, 'access_settings_json', DEFAULT_ACCESS_SETTINGS, (stored) => ({
    ...DEFAULT_ACCESS_SETTINGS,
    ...stored,
  }))

/** Whether the client may build workouts in their own app. */
export function useClientCanProgramWorkouts(clientId: string, orgId: string) {
  const { client } = useClientRecord(clientId)
  const { mutate } = useChangeClient(clientId, { words: WORDS })
  const settings = useOrgSettings(orgId).data
  // An own `false` must survive, hence `??`: with `false` here and `true` for the organisation,
  // the effective value is `false` and counts as overridden.
  const own = client?.can_program_workouts ?? null
  return {
    effective: own ?? settings?.clientCanProgramWorkouts ?? false,
    isOverridden: own !== null,
    isReady: client !== undefined,
    toggle: (can_program_workouts: boolean) => mutate({ can_program_workouts }),
    reset: () => mutate({ can_program_workouts: null }),
  }
}
