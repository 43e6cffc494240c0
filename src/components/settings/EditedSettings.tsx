/*
 * Loads the organisation's settings and hands them, with the function that changes them, to the
 * content of a tab. The content is drawn only once loading has ended without a failure. Whether
 * the user may only look is worked out here and said above the content, but disabling the controls
 * is left to the content.
 */
import type { ReactNode } from 'react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useOrg } from '@/hooks/core/useOrg'
import { type OrgSettingsEditing, useOrgSettingsEditor } from '@/hooks/settings/useOrgSettingsEditor'
import { PanelSkeleton } from './PanelSkeleton'
import { ReadOnlyNote } from './ReadOnlyNote'

interface EditedSettingsProps {
  orgId: string
  children: (editing: OrgSettingsEditing, isReadOnly: boolean) => ReactNode
}

/** The frame of a tab that edits the organisation's settings, once they have loaded. */
export function EditedSettings({ orgId, children }: EditedSettingsProps) {
  const { settings, updateField, isLoading, loadFailure } = useOrgSettingsEditor(orgId)
  // While the role is null nothing counts as read-only, so the note appears only for a known role.
  const { isCoach, currentRole } = useOrg()
  // The server takes no changes from an assistant.
  const isReadOnly = currentRole !== null && !isCoach
  if (isLoading) return <PanelSkeleton />
  if (loadFailure) return <LoadFailed what="The settings" {...loadFailure} />
  return (
    <div className="flex flex-col gap-3">
      {isReadOnly && <ReadOnlyNote>Only coaches, admins and the owner can change these settings.</ReadOnlyNote>}
      {children({ settings, updateField }, isReadOnly)}
    </div>
  )
}
