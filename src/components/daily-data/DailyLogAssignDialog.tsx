import { useDialog } from '@/hooks/useDialog'
import { AssignDailyLogTemplateDialog } from './AssignDailyLogTemplateDialog'
import { ClientDailyLogEditor } from './ClientDailyLogEditor'
import { DailyLogTemplatePicker } from './DailyLogTemplatePicker'

export interface DailyLogAssignDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  orgId: string
  /** For one client: the coach picks a template, which then opens in the client's editor. */
  clientId?: string
  /** For any number of clients: the template that they get. */
  templateId?: string
}

/** The way to give clients a daily log from a template. Keep it mounted while it is closed. */
export function DailyLogAssignDialog({ clientId, ...props }: DailyLogAssignDialogProps) {
  return clientId ? <PickForClient {...props} clientId={clientId} /> : <AssignDailyLogTemplateDialog {...props} />
}

function PickForClient({ clientId, ...props }: DailyLogAssignDialogProps & { clientId: string }) {
  const editor = useDialog<string>()

  function handlePick(templateId: string) {
    props.onOpenChange(false)
    editor.show(templateId)
  }

  return (
    <>
      <DailyLogTemplatePicker {...props} onPick={handlePick} />
      <ClientDailyLogEditor {...editor.props} clientId={clientId} orgId={props.orgId} loadTemplateId={editor.subject} />
    </>
  )
}
