export const orgSettingsKey = (orgId: string | null | undefined) => ['org-settings', orgId] as const
