/** The tabs of the settings page, by section. */
export const SETTINGS_SECTIONS = [
  {
    key: 'account',
    label: 'Account',
    tabs: [
      { value: 'profile', label: 'Profile' },
      { value: 'ai', label: 'AI' },
      { value: 'notifications', label: 'Notifications' },
      { value: 'team', label: 'Team & Roles' },
      { value: 'language', label: 'Language' },
    ],
  },
  {
    key: 'config',
    label: 'App Config',
    tabs: [
      { value: 'client-settings', label: 'Client Settings' },
      { value: 'coach-workflow', label: 'Coach Workflow' },
      { value: 'assistant', label: 'Assistant' },
      { value: 'tags', label: 'Tags' },
      { value: 'metrics', label: 'Metrics' },
      { value: 'branding', label: 'Branding', isForAdmins: true },
    ],
  },
  {
    key: 'system',
    label: 'System',
    tabs: [
      { value: 'integrations', label: 'Integrations' },
      { value: 'data', label: 'Data & Security' },
      { value: 'import-export', label: 'Import & Export' },
    ],
  },
] as const satisfies SettingsPageSection[]

interface SettingsPageSection {
  key: string
  label: string
  tabs: { value: string; label: string; isForAdmins?: boolean }[]
}

export type SettingsSectionKey = (typeof SETTINGS_SECTIONS)[number]['key']
export type SettingsTab = (typeof SETTINGS_SECTIONS)[number]['tabs'][number]['value']

export interface SettingsTabEntry {
  value: SettingsTab
  label: string
}

/** The section of that key; the first for one that no longer exists. */
const sectionOf = (key: string): { key: SettingsSectionKey; label: string; tabs: readonly SettingsTabEntry[] } =>
  SETTINGS_SECTIONS.find((section) => section.key === key) ?? SETTINGS_SECTIONS[0]

/** The tabs of a section that the member may see. */
export const visibleTabs = (section: string, isAdmin: boolean): SettingsTabEntry[] =>
  sectionOf(section).tabs.filter((tab) => isAdmin || !('isForAdmins' in tab))

/** What the page shows for a stored choice, which may name a tab of another section or one for admins. */
export function shownSettings(stored: { section: string; tab: string }, isAdmin: boolean) {
  const { key } = sectionOf(stored.section)
  const tabs = visibleTabs(key, isAdmin)
  return { section: key, tabs, tab: tabs.find(({ value }) => value === stored.tab) ?? tabs[0]! }
}

/** Where a tab named by a link stands; nothing for an unknown name. */
export function settingsPlaceOf(tab: string): { section: SettingsSectionKey; tab: SettingsTab } | undefined {
  for (const { key, tabs } of SETTINGS_SECTIONS) {
    const found = tabs.find(({ value }) => value === tab)
    if (found) return { section: key, tab: found.value }
  }
}
