import { type ReactNode, useState } from 'react'
import { useLeaveConfirm } from '@/components/ui/editing/useLeaveConfirm'
import { PhoneTabs } from '@/components/ui/phone/PhoneTabs'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { type DirtyGuard, DirtyGuardsProvider, findDirtyGuard } from '@/hooks/editing/dirtyGuards'
import { usePhoneLayout } from '@/hooks/layout'

export interface PageSection {
  value: string
  label: string
  /** Where the phone has a shorter one. */
  phoneLabel?: string
  icon?: ReactNode
  panel: ReactNode
}

interface PageSectionsProps {
  /** Heads the phone's list of sections. */
  title: string
  sections: PageSection[]
  value: string
  onChange: (value: string) => void
  /** Beside the phone's tabs. */
  trailing?: ReactNode
  /** Keeps what was typed in the other panels, until the whole is left. */
  keepsPanels?: boolean
  /** Between the tabs and the panel. */
  children?: ReactNode
}

/** The tabs of a page and the panel of the open one, which starts afresh each time. It asks before input is lost. */
export function PageSections(props: PageSectionsProps) {
  const { title, sections, value, onChange, trailing, keepsPanels = false, children } = props
  const isPhone = usePhoneLayout()
  const [guards] = useState(() => new Set<DirtyGuard>())
  const leaving = useLeaveConfirm()

  async function handleChange(next: string) {
    if (next !== value && (await leaving.confirmLeave(findDirtyGuard(guards)))) onChange(next)
  }

  return (
    <>
      {isPhone ? (
        <PhoneTabs
          title={title}
          items={sections.map(({ phoneLabel, ...section }) => ({ ...section, label: phoneLabel ?? section.label }))}
          value={value}
          onChange={handleChange}
          trailing={trailing}
        />
      ) : (
        <Tabs value={value} onValueChange={handleChange}>
          <TabsList>
            {sections.map((section) => (
              <TabsTrigger key={section.value} value={section.value}>
                {section.icon}
                {section.label}
              </TabsTrigger>
            ))}
          </TabsList>
        </Tabs>
      )}
      {children}
      <DirtyGuardsProvider guards={guards}>
        {sections.map(
          (section) =>
            (keepsPanels || section.value === value) && (
              <div key={section.value} hidden={section.value !== value} className="flex flex-col gap-4 phone:gap-3">
                {section.panel}
              </div>
            ),
        )}
      </DirtyGuardsProvider>
      {leaving.dialog}
    </>
  )
}
