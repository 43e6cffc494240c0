/*
 * Holds the icon and the panel of each settings tab, and renders the panel of the tab it is given.
 * The panels wrapped in `preloadable` come through a dynamic import, apart from this module, while
 * DataPanel and IntegrationsPanel are imported directly. SettingsPanel looks up the tab, passes
 * the organisation's id on and shows PanelSkeleton while a panel's code is on its way.
 */
import {
  Bell,
  Bot,
  Database,
  FileSpreadsheet,
  Languages,
  type LucideIcon,
  Palette,
  Plug,
  Ruler,
  Server,
  SlidersHorizontal,
  Sparkles,
  Tags,
  User,
  UserCog,
  Users,
  Workflow,
} from 'lucide-react'
import { type ComponentType, Suspense } from 'react'
import { preloadable } from '@/components/ui/preloadable'
import { useOrgId } from '@/hooks/core/useOrgId'
import { FALLBACK_ORG_ID } from '@/lib/core/roles'
import type { SettingsSectionKey, SettingsTab } from '@/lib/settings/sections'
import { PanelSkeleton } from './PanelSkeleton'
import { DataPanel } from './system/DataPanel'
import { IntegrationsPanel } from './system/IntegrationsPanel'

export const SECTION_ICONS: Record<SettingsSectionKey, LucideIcon> = {
  account: User,
  config: SlidersHorizontal,
  system: Server,
}

/**
 * A new SettingsTab needs an entry here and in PANELS. Both are records over all tabs, so a
 * forgotten one is a type error and not an empty page.
 */
export const TAB_ICONS: Record<SettingsTab, LucideIcon> = {
  profile: User,
  ai: Sparkles,
  notifications: Bell,
  team: Users,
  language: Languages,
  'client-settings': UserCog,
  'coach-workflow': Workflow,
  assistant: Bot,
  tags: Tags,
  metrics: Ruler,
  branding: Palette,
  integrations: Plug,
  data: Database,
  'import-export': FileSpreadsheet,
}

/** Each tab has the organisation's id as its key: what stands in one practice's form never goes to another. */
const PANELS: Record<SettingsTab, ComponentType<{ orgId: string }>> = {
  profile: preloadable(async () => (await import('./account/ProfilePanel')).ProfilePanel),
  ai: preloadable(async () => (await import('./ai/AiSettingsTab')).AiSettingsTab),
  notifications: preloadable(
    async () => (await import('./notifications/NotificationsSettingsTab')).NotificationsSettingsTab,
  ),
  team: preloadable(async () => (await import('./team/TeamSettingsTab')).TeamSettingsTab),
  language: preloadable(async () => (await import('./account/LanguagePanel')).LanguagePanel),
  'client-settings': preloadable(async () => (await import('./clientDefaults/ClientSettingsTab')).ClientSettingsTab),
  'coach-workflow': preloadable(async () => (await import('./workflow/CoachWorkflowTab')).CoachWorkflowTab),
  assistant: preloadable(async () => (await import('./assistant/AssistantSettingsTab')).AssistantSettingsTab),
  tags: preloadable(async () => (await import('./tags/TagsSettingsTab')).TagsSettingsTab),
  metrics: preloadable(async () => (await import('./metrics/MetricsSettingsTab')).MetricsSettingsTab),
  branding: preloadable(async () => (await import('./branding/BrandingSettingsTab')).BrandingSettingsTab),
  integrations: IntegrationsPanel,
  data: DataPanel,
  'import-export': preloadable(async () => (await import('./system/ImportExportTab')).ImportExportTab),
}

export function SettingsPanel({ tab }: { tab: SettingsTab }) {
  // An empty id falls back too, not just a missing one, hence `||` and not `??`.
  const orgId = useOrgId() || FALLBACK_ORG_ID
  // The components are made once, when the module loads. Made in here, they would be new types at
  // each render, and React would throw the panel away with all that was typed into it.
  const Panel = PANELS[tab]
  // When the key goes from "tags a" to "tags b", React drops the old panel and its state instead
  // of updating it in place with the new id.
  return (
    <Suspense fallback={<PanelSkeleton />}>
      <Panel key={`${tab} ${orgId}`} orgId={orgId} />
    </Suspense>
  )
}
