import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useNutritionGoal } from '@/hooks/client-nutrition/useNutritionGoal'
import { useCoachLibrary } from '@/hooks/daily-data/useCoachLibrary'
import { useClientDailyLogConfig, useDailyLogTemplates } from '@/hooks/daily-data/useDailyLog'
import { useClientOverviewGoals } from '@/hooks/goals/useClientOverviewGoals'
import { useCoachingPhases } from '@/hooks/goals/useCoachingPhases'
import { useHoldBack } from '@/hooks/useHoldBack'
import { clientGroupChatsQuery } from '@/lib/chat/cache'
import {
  type ClientSetupState,
  checkInStatus,
  groupsStatus,
  hasTargets,
  infoStatus,
  type SetupSectionStatus,
  type SetupStepKey,
  settingsStatus,
  setupProgress,
  setupStateOf,
  withSetupChange,
} from '@/lib/client/setup'
import { collectLibraryKeys } from '@/lib/daily-data/coachLibrary'
import {
  activeDailyLogKeys,
  buildDailyLogItems,
  findMatchingTemplate,
  makeFieldFilter,
} from '@/lib/daily-data/dailyLog'
import { currentCheckInQuery } from '@/lib/forms/cache'
import { clientGroupsQuery } from '@/lib/groups/cache'
import { useChangeClient, useClientRecord } from '../useClientRecord'

/**
 * Stands in wherever the data for a section isn't there yet. It never equals 'done', so such a
 * step counts as open in the progress.
 */
const UNKNOWN: SetupSectionStatus = { state: 'unknown', value: '' }

/** Where each area of a client's setup stands, worked out from the client's own data. */
export function useClientSetupStatus(clientId: string, orgId: string) {
  const { client } = useClientRecord(clientId)
  const checkIn = useQuery(currentCheckInQuery(clientId))
  const { label: dailyLogLabel, isLoading: isDailyLogLoading } = useDailyLogLabel(clientId, orgId)
  const groups = useQuery(clientGroupsQuery(clientId, orgId))
  const chats = useQuery(clientGroupChatsQuery(clientId, orgId))
  const areOthersLoading = useHoldBack(checkIn, groups, chats)
  const assignment = checkIn.data
  // Both queries must have answered, else this is undefined and the section unknown. An empty
  // array is truthy, so a client in no group still gives a known count of 0; two groups and one
  // chat give 3.
  const groupNames = groups.data &&
    chats.data && [
      ...groups.data.map(({ group }) => group?.name),
      ...chats.data.map(({ conversation }) => conversation?.name),
    ]

  const dailyLog: SetupSectionStatus = dailyLogLabel
    ? { state: 'done', value: dailyLogLabel }
    : { state: 'todo', value: 'not set' }
  // Mode 'none' needs no assignment, so the answer doesn't wait for one. Otherwise undefined means
  // not read yet, while null is an answer: the client has no assignment.
  const isCheckInKnown = client && (assignment !== undefined || client.check_in_mode === 'none')
  return {
    checkin: isCheckInKnown ? checkInStatus(client.check_in_mode, assignment ?? null) : UNKNOWN,
    dailyLog: dailyLogLabel === undefined ? UNKNOWN : dailyLog,
    groups: groupNames ? groupsStatus(groupNames.length) : UNKNOWN,
    clientInfo: client ? infoStatus(client) : UNKNOWN,
    settings: client ? settingsStatus(client) : UNKNOWN,
    checkInMode: client?.check_in_mode === 'none' ? ('none' as const) : ('on' as const),
    groupNames: groupNames?.map((name) => name || 'Unnamed'),
    checkinFormName: assignment?.form?.name ?? null,
    client: client ?? null,
    /** What is unknown may still come at once. */
    isLoading: areOthersLoading || isDailyLogLoading,
  }
}

export type ClientSetupStatus = ReturnType<typeof useClientSetupStatus>

/** The template that the client's daily log equals, or that it is the client's own; null without one, undefined until known. */
function useDailyLogLabel(clientId: string, orgId: string) {
  const configured = useClientDailyLogConfig(clientId)
  const ofOrg = useDailyLogTemplates(orgId)
  const ownItems = useCoachLibrary(orgId)
  const { data: config } = configured
  const { data: templates } = ofOrg
  const { data: library, isSuccess: isLibraryRead } = ownItems
  const label = useMemo(() => {
    // Decided first, as a client without a config needs neither templates nor library. Undefined,
    // in contrast, falls through to the next line and stays unknown.
    if (config === null) return null
    // Items and field filter both depend on the library's keys. A comparison before the library
    // was read could miss a match and name the list custom for a moment.
    if (!config || !templates || !isLibraryRead) return undefined
    const libraryKeys = collectLibraryKeys(library)
    const keys = activeDailyLogKeys(buildDailyLogItems(config, { libraryKeys }))
    return findMatchingTemplate(keys, templates, makeFieldFilter(libraryKeys))?.name ?? 'Custom for this client'
  }, [config, templates, library, isLibraryRead])
  return { label, isLoading: useHoldBack(configured, ofOrg, ownItems) }
}

/** Which of the six steps are done. Some count as done once the coach has seen them. */
export function useClientSetupProgress(clientId: string, orgId: string) {
  const status = useClientSetupStatus(clientId, orgId)
  const { data: nutrition } = useNutritionGoal(clientId)
  // Projected phases are asked for because `hasGoal` counts a planned phase even when none is
  // current.
  const { phases, currentPhase } = useCoachingPhases(clientId, orgId, { includeProjected: true })
  const { data: otherGoals = [] } = useClientOverviewGoals(clientId)

  const setup = setupStateOf(status.client ?? undefined)
  // One source is enough. Those still loading add nothing, so this can turn true a little later
  // than `loaded`.
  const hasGoal =
    Boolean(nutrition?.current || currentPhase) ||
    hasTargets(status.client ?? {}) ||
    phases.some((phase) => phase.status === 'projected') ||
    otherGoals.length > 0
  const isVisited = (key: SetupStepKey) => Boolean(setup.visited?.[key])
  // Client info, check-in and daily log must really be done; looking at them isn't enough. Groups,
  // goals and settings may rightly stay empty, so a visit settles them.
  const done: Record<SetupStepKey, boolean> = {
    info: status.clientInfo.state === 'done',
    checkin: status.checkin.state === 'done',
    daily: status.dailyLog.state === 'done',
    groups: status.groups.state === 'done' || isVisited('groups'),
    goals: hasGoal || isVisited('goals'),
    settings: status.settings.state === 'done' || isVisited('settings'),
  }
  return {
    status,
    setup,
    done,
    ...setupProgress(done),
    completed: Boolean(setup.completed_at),
    /** The client's record was read: before, nothing can be said about the setup. */
    loaded: status.client !== null,
  }
}

export type ClientSetupProgress = ReturnType<typeof useClientSetupProgress>

/** Changes the setup record. Two quick changes both stay. */
export function useSaveClientSetup(clientId: string) {
  const { mutateAsync } = useChangeClient(clientId, { words: { failed: 'Failed to save the setup' } })
  // The merge happens inside the function, on the client record it is handed. A `setup_json` built
  // from what was rendered could lack a change made just before and overwrite it.
  return (change: ClientSetupState) =>
    mutateAsync((client) => ({ setup_json: withSetupChange(setupStateOf(client), change) }))
}
