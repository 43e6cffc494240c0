/*
 * Lists the coach's lead forms and offers what can be done with each, as cards on a phone and as a
 * table elsewhere. Both layouts draw on the same helpers for the menu and the count, so an action
 * added there appears in both. Viewing, submissions and deletion each have a dialog state that
 * holds only a form's id, and the record is looked up again on every render. Changes go through
 * storeAndTell together with the message for the user.
 */
import { CodeXml, Eye, Inbox, Pause, Play, Send, Trash2 } from 'lucide-react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { CardList, CardRow } from '@/components/ui/phone/CardList'
import { copyAndTell } from '@/hooks/business/copyAndTell'
import { publicFormBaseUrl } from '@/hooks/business/publicFormUrl'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { useDemoData } from '@/hooks/business/useDemoData'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { formatDay } from '@/lib/business/dates'
import { leadFormEmbedCode, leadFormLink } from '@/lib/business/leadForms'
import type { DemoLeadForm } from '@/lib/business/records'
import { isSampleForm } from '@/lib/business/samples'
import { PINNED_CLASS, RecordTable } from '../RecordTable'
import { SampleMark } from '../Samples'
import { LeadFormSubmissionsDialog } from './LeadFormSubmissionsDialog'
import { LeadFormViewDialog } from './LeadFormViewDialog'

/**
 * Shared by the card list and the table, so an empty tab reads the same in both.
 */
const EMPTY = 'No forms yet. Create your first form.'

export function LeadFormsTab() {
  const isPhone = usePhoneLayout()
  const { leadForms, updateLeadForm, deleteLeadForm, simulateFormSubmission } = useDemoData()
  const view = useDialog<string>()
  const submissions = useDialog<string>()
  const deletion = useDialog<string>()
  // Finds the form a dialog is about by its id. Pausing a form while its dialog state is set
  // therefore shows the new status, and a deleted form gives undefined, at which both form dialogs
  // close themselves.
  const formOf = (dialog: typeof view) => leadForms.find(({ id }) => id === dialog.subject)

  // Built anew for each form, as the fourth-from-last kind of entry depends on its status: a form
  // gets either Pause or Activate, not both. Delete only opens the confirmation.
  const actionsOf = ({ id, status }: DemoLeadForm) => [
    { label: isPhone ? 'View form' : 'View Form', icon: <Eye />, onClick: () => view.show(id) },
    { label: isPhone ? 'View submissions' : 'View Submissions', icon: <Inbox />, onClick: () => submissions.show(id) },
    {
      label: 'Copy embed',
      icon: <CodeXml />,
      // Builds the code in the same way as the view dialog, so what is copied from the menu equals
      // what is shown there.
      onClick: () =>
        void copyAndTell(
          leadFormEmbedCode(leadFormLink(id, publicFormBaseUrl())),
          'Embed code copied. What people send there doesn’t arrive here.',
        ),
    },
    {
      label: 'Simulate submission',
      icon: <Send />,
      // The change is handed over as a function, so it is storeAndTell that runs it and not this
      // handler. The void drops the result, since a click handler has no use for it.
      onClick: () => void storeAndTell(() => simulateFormSubmission(id), 'Submission simulated! New lead created.'),
    },
    status === 'active'
      ? {
          label: 'Pause',
          icon: <Pause />,
          onClick: () => void storeAndTell(() => updateLeadForm(id, { status: 'paused' }), 'Form paused'),
        }
      : {
          label: 'Activate',
          icon: <Play />,
          onClick: () => void storeAndTell(() => updateLeadForm(id, { status: 'active' }), 'Form activated'),
        },
    { label: 'Delete', icon: <Trash2 />, destructive: true, onClick: () => deletion.show(id) },
  ]
  const menuOf = (form: DemoLeadForm) => (
    <ActionsMenu itemName={form.name} triggerLabel="Form actions" actions={actionsOf(form)} />
  )
  // The number is also the way to the submissions, through the same dialog state as the menu
  // entry. A bare "12" says little to a screen reader, hence the label "12 submissions of" and the
  // form's name.
  const countOf = (form: DemoLeadForm) => (
    <Button
      variant="link"
      className="h-auto px-0 tabular-nums touch:min-h-11 touch:min-w-11 touch:justify-start touch:px-0"
      aria-label={`${form.submissions} submissions of ${form.name}`}
      onClick={() => submissions.show(form.id)}
    >
      {form.submissions}
    </Button>
  )

  // The dialogs stand outside the choice of layout, so they stay mounted when the width changes
  // from phone to table. The assertion on deletion.subject relies on the confirmation being opened
  // only by the Delete action, which passes an id. An opening without a subject would break it.
  return (
    <>
      {isPhone ? (
        <CardList empty={EMPTY}>
          {leadForms.map((form) => (
            <CardRow
              key={form.id}
              title={<SampleMark when={isSampleForm(form)}>{form.name}</SampleMark>}
              subtitle={`Created ${formatDay(form.createdAt)}`}
              trailing={
                <>
                  <FormStatus status={form.status} />
                  {menuOf(form)}
                </>
              }
              fields={[{ label: 'Submissions', value: countOf(form) }]}
            />
          ))}
        </CardList>
      ) : (
        <RecordTable
          items={leadForms}
          empty={EMPTY}
          className="min-w-150"
          columns={[
            {
              title: 'Form Name',
              cell: (form) => (
                <SampleMark when={isSampleForm(form)}>
                  <span className="wrap-anywhere font-medium">{form.name}</span>
                </SampleMark>
              ),
            },
            { title: 'Status', className: 'w-28', cell: (form) => <FormStatus status={form.status} /> },
            { title: 'Submissions', className: 'w-32', cell: countOf },
            { title: 'Created', className: 'w-32', cell: (form) => formatDay(form.createdAt) },
            { title: 'Actions', hidesTitle: true, className: `w-16 ${PINNED_CLASS}`, cell: menuOf },
          ]}
        />
      )}
      <LeadFormViewDialog {...view.props} form={formOf(view)} />
      <LeadFormSubmissionsDialog {...submissions.props} form={formOf(submissions)} />
      <ConfirmDialog
        {...deletion.props}
        title={`Delete form "${formOf(deletion)?.name}"?`}
        description="This action cannot be undone. This will permanently delete the form."
        confirmLabel="Delete"
        destructive
        onConfirm={() => void storeAndTell(() => deleteLeadForm(deletion.subject!), 'Form deleted')}
      />
    </>
  )
}

/**
 * Any status other than 'active' reads as "Paused", in line with the menu, which then offers
 * Activate.
 */
const FormStatus = ({ status }: { status: DemoLeadForm['status'] }) => (
  <Badge variant={status === 'active' ? 'success' : 'neutral'}>{status === 'active' ? 'Active' : 'Paused'}</Badge>
)
