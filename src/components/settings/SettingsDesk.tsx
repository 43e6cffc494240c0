/*
 * The settings page with everything in view: buttons for the sections, tabs for the shown section,
 * and the panel of the shown tab. It keeps no state of its own. A press only calls `onOpen`, and
 * the view changes once the parent hands down another `shown`, so the parent can put off or refuse
 * a move.
 */
import { Button } from '@/components/ui/Button'
import { PageHeader } from '@/components/ui/PageHeader'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { SETTINGS_SECTIONS, type SettingsTab, type shownSettings } from '@/lib/settings/sections'
import { SECTION_ICONS, SettingsPanel, TAB_ICONS } from './SettingsPanel'

/** How the parts of the page enter, one after another. */
const RISING = 'transition duration-200 ease-out starting:translate-y-2.5 starting:opacity-0'

interface SettingsDeskProps {
  shown: ReturnType<typeof shownSettings>
  /**
   * Gets the section along with the tab, even when only the tab changes.
   */
  onOpen: (section: string, tab: SettingsTab) => void
}

export function SettingsDesk({ shown, onOpen }: SettingsDeskProps) {
  // A press on a section asks for the first tab that SETTINGS_SECTIONS lists for it; a press on a
  // tab keeps the section. Only the shown tab has its content rendered, so a panel unmounts when
  // another tab takes its place.
  return (
    <div className="flex w-full max-w-5xl flex-col gap-4">
      <PageHeader title="Settings" subtitle="Manage your account and preferences" className={RISING} />
      <div className={`flex flex-col gap-3 ${RISING} delay-50`}>
        <nav aria-label="Sections" className="flex flex-wrap gap-2">
          {SETTINGS_SECTIONS.map(({ key, label, tabs }) => {
            const Icon = SECTION_ICONS[key]
            const isShown = key === shown.section
            return (
              <Button
                key={key}
                variant={isShown ? 'default' : 'outline'}
                aria-current={isShown || undefined}
                onClick={() => onOpen(key, tabs[0].value)}
              >
                <Icon />
                {label}
              </Button>
            )
          })}
        </nav>
        <Tabs value={shown.tab.value} onValueChange={(tab) => onOpen(shown.section, tab as SettingsTab)}>
          <TabsList className="max-[820px]:*:px-2">
            {shown.tabs.map(({ value, label }) => {
              const Icon = TAB_ICONS[value]
              return (
                <TabsTrigger key={value} value={value}>
                  <Icon />
                  {label}
                </TabsTrigger>
              )
            })}
          </TabsList>
          <TabsContent value={shown.tab.value}>
            <SettingsPanel tab={shown.tab.value} />
          </TabsContent>
        </Tabs>
      </div>
    </div>
  )
}
