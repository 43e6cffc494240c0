/** The areas of the side sheet with a client's setup and settings. */
export const SETUP_DRAWER_SECTIONS = [
  { key: 'checkin', label: 'Check-in' },
  { key: 'daily-log', label: 'Daily Log' },
  { key: 'other-forms', label: 'Other forms' },
  { key: 'groups', label: 'Assign to Groups' },
  { key: 'client-info', label: 'Client Info' },
  { key: 'settings', label: 'Client Settings' },
] as const

export type SetupSectionKey = (typeof SETUP_DRAWER_SECTIONS)[number]['key']
