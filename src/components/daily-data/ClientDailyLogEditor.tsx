export interface ClientDailyLogEditorProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  clientId: string
  orgId: string
  /** Loads this template into the editor. Nothing changes for the client until the coach saves. */
  loadTemplateId?: string
  /** Starts from an empty list instead. */
  startBlank?: boolean
  /** A small line above the title. */
  breadcrumb?: string
  /** In place of "Save". */
  saveLabel?: string
}

export function ClientDailyLogEditor(_: ClientDailyLogEditorProps) {
  return null
}
