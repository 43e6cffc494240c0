/*
 * Keeps the open section and tab in persisted state and lets a tab parameter in the URL override
 * them. The place is then narrowed by the admin role before a phone or desk layout draws it. Both
 * layouts share one set of guards, which is asked before a tab is left.
 */
import { useState } from 'react'
import { useLocation, useSearchParams } from 'react-router'
import { SettingsDesk } from '@/components/settings/SettingsDesk'
import { SettingsPhone } from '@/components/settings/SettingsPhone'
import { useLeaveConfirm } from '@/components/ui/editing/useLeaveConfirm'
import { useOrg } from '@/hooks/core/useOrg'
import { type DirtyGuard, DirtyGuardsProvider, findDirtyGuard } from '@/hooks/editing/dirtyGuards'
import { usePhoneLayout } from '@/hooks/layout'
import { usePersistedState } from '@/hooks/usePersistedState'
import { type SettingsTab, settingsPlaceOf, shownSettings } from '@/lib/settings/sections'

/** Everything that can be set, in sections of tabs. It opens on the tab of the last visit, or on that of the link. */
export default function Settings() {
  const isPhone = usePhoneLayout()
  const { isAdmin } = useOrg()
  const [section, setSection] = usePersistedState<string>('settings-section', 'account')
  const [tab, setTab] = usePersistedState<string>('settings-tab', 'profile')
  // The lazy initialiser makes one Set for the life of the page, so leaveTab finds the guards that
  // stand in it when it is called.
  const [guards] = useState(() => new Set<DirtyGuard>())
  const { confirmLeave, dialog } = useLeaveConfirm()

  const asked = useSearchParams()[0].get('tab')
  const entry = useLocation().key
  const [followed, setFollowed] = useState<string | null>(null)
  // Runs once per navigation: following the same link again gives a new key and opens its tab
  // again. Marking the entry first, even for an unknown tab, stops the render from looping.
  if (asked !== null && followed !== entry) {
    setFollowed(entry)
    const place = settingsPlaceOf(asked)
    if (place) {
      setSection(place.section)
      setTab(place.tab)
    }
  }

  /** Leaves the open tab, once nothing typed there would be lost. */
  const leaveTab = () => confirmLeave(findDirtyGuard(guards))
  async function openTab(newSection: string, newTab: SettingsTab) {
    if (!(await leaveTab())) return
    setSection(newSection)
    setTab(newTab)
  }

  const shown = shownSettings({ section, tab }, isAdmin)
  return (
    <DirtyGuardsProvider guards={guards}>
      {isPhone ? (
        <SettingsPhone shown={shown} isDetailOpen={asked !== null} leaveTab={leaveTab} />
      ) : (
        <SettingsDesk shown={shown} onOpen={openTab} />
      )}
      {dialog}
    </DirtyGuardsProvider>
  )
}
