export interface DailyLogAssignDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  orgId: string
  /** For one client: the coach picks a template, which then opens in the client's editor. */
  clientId?: string
  /** For any number of clients: the template that they get. */
  templateId?: string
}

export function DailyLogAssignDialog(_: DailyLogAssignDialogProps) {
  return null
}
