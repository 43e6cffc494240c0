/*
 * The settings in one column: either the list of all tabs or the page of one. The parent decides
 * which through `isDetailOpen`; the code here only navigates. A row of Index puts `?tab=...` in
 * the URL and leaves a mark in the history state. Detail reads that mark to choose its way out:
 * back through the history or, when it wasn't opened from the list, by replacing the URL once
 * `leaveTab` agrees.
 */
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { Card } from '@/components/ui/Card'
import { PageHeader } from '@/components/ui/PageHeader'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import { scrollerOf } from '@/components/ui/scrollFrame'
import { useOrg } from '@/hooks/core/useOrg'
import { SETTINGS_SECTIONS, type shownSettings, visibleTabs } from '@/lib/settings/sections'
import { SettingsPanel, TAB_ICONS } from './SettingsPanel'

interface SettingsPhoneProps {
  shown: ReturnType<typeof shownSettings>
  isDetailOpen: boolean
  /** Asks about unsaved input; false to stay. */
  leaveTab: () => Promise<boolean>
}

/** The list of all settings, and the page of one of them. */
export function SettingsPhone({ shown, isDetailOpen, leaveTab }: SettingsPhoneProps) {
  const page = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each of the two pages begins at its top
  useEffect(() => {
    // The div with the ref is rendered around both pages, so `current` is set whenever the effect
    // runs. Without this, a tab opened from far down the list could begin in its middle.
    scrollerOf(page.current!).scrollTo(0, 0)
  }, [isDetailOpen])
  return (
    <div ref={page} className="flex flex-col gap-4">
      {isDetailOpen ? <Detail shown={shown} leaveTab={leaveTab} /> : <Index />}
    </div>
  )
}

function Index() {
  // Goes to `visibleTabs`, which picks the tabs that this user finds in the list.
  const { isAdmin } = useOrg()
  const navigate = useNavigate()
  return (
    <>
      <PageHeader title="Settings" subtitle="Manage your account and preferences" />
      {SETTINGS_SECTIONS.map(({ key, label }) => (
        <section key={key} aria-label={label}>
          <SheetSectionLabel>{label}</SheetSectionLabel>
          <Card className="p-1">
            {visibleTabs(key, isAdmin).map((tab) => {
              const Icon = TAB_ICONS[tab.value]
              return (
                <SheetRow
                  key={tab.value}
                  icon={<Icon />}
                  label={tab.label}
                  trailing={<ChevronRight className="size-4" />}
                  // In the URL, so that the phone's own way back leads to this list.
                  onClick={() => navigate({ search: `?tab=${tab.value}` }, { state: { fromIndex: true } })}
                />
              )
            })}
          </Card>
        </section>
      ))}
    </>
  )
}

function Detail({ shown, leaveTab }: Omit<SettingsPhoneProps, 'isDetailOpen'>) {
  const navigate = useNavigate()
  // The state is null when the page was opened by a plain link, hence the `?.`. Going back one
  // step would then lead out of the settings instead of to the list.
  const cameFromIndex = Boolean(useLocation().state?.fromIndex)

  async function goBack() {
    // Going back in the history, the page asks by itself.
    if (cameFromIndex) return navigate(-1)
    // An empty search keeps the path and drops a `?tab=team`. With `replace` the list takes the
    // place of the tab in the history, so the phone's own way back doesn't lead into the tab
    // again. If the answer is false, nothing moves.
    if (await leaveTab()) navigate({ search: '' }, { replace: true })
  }

  return (
    <>
      <div className="sticky -top-2 z-10 -mx-4 -mt-2 flex min-h-12 items-center gap-2 border-border border-b bg-background px-2">
        <button
          type="button"
          aria-label="Back to Settings"
          onClick={goBack}
          className="flex min-h-11 shrink-0 items-center gap-0.5 rounded-control pr-2 text-muted-foreground text-roomy active:bg-accent"
        >
          <ChevronLeft className="size-5" />
          Settings
        </button>
        <span className="h-5 w-px shrink-0 bg-border" />
        <h1 className="min-w-0 truncate pl-1 font-semibold text-subtitle">{shown.tab.label}</h1>
      </div>
      <SettingsPanel tab={shown.tab.value} />
    </>
  )
}
