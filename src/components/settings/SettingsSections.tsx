/*
 * Turns a list of sections into folding cards within the frame of EditedSettings, which supplies
 * the settings and says whether they are read-only. The key of the open card is held here, so
 * opening one closes the other.
 */
import { type ReactNode, useState } from 'react'
import type { OrgSettingsEditing } from '@/hooks/settings/useOrgSettingsEditor'
import { EditedSettings } from './EditedSettings'
import { SettingsSection } from './SettingsSection'

export interface OrgSettingsSection {
  key: string
  title: string
  description: string
  icon: ReactNode
  /**
   * Called as a plain function while rendering, not mounted as a component, so hooks belong in the
   * components it returns.
   */
  content: (editing: OrgSettingsEditing) => ReactNode
}

/** A tab of the organisation's settings as cards that fold, one open at a time. */
export function SettingsSections({ orgId, sections }: { orgId: string; sections: OrgSettingsSection[] }) {
  // Null when all are closed, as at first. With "a" open, a press on "b" stores "b", and the same
  // render closes "a".
  const [openSection, setOpenSection] = useState<string | null>(null)
  return (
    <EditedSettings orgId={orgId}>
      {(editing, isReadOnly) =>
        sections.map(({ key, content, ...head }) => (
          <SettingsSection
            key={key}
            id={key}
            {...head}
            isReadOnly={isReadOnly}
            isOpen={key === openSection}
            onOpenChange={(isOpen) => setOpenSection(isOpen ? key : null)}
          >
            {content(editing)}
          </SettingsSection>
        ))
      }
    </EditedSettings>
  )
}
