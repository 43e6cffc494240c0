/*
 * Shows which leads a lead form brought in and lets the user open what each one sent. The list
 * isn't kept on the form: each render filters the stored leads by the form's id. Cards on a phone
 * and a table elsewhere share one view button, which puts a lead's id into a second dialog state
 * held here. The sheet next to the dialog then finds that lead in the same filtered list. Whether
 * the main dialog is open is for the caller to say.
 */
import { Eye, Inbox } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { EmailText } from '@/components/ui/EmailText'
import { EmptyState } from '@/components/ui/EmptyState'
import { CardRow, VirtualCardList } from '@/components/ui/phone/CardList'
import { useStoredRecords } from '@/hooks/business/useStoredRecords'
import { usePhoneLayout } from '@/hooks/layout'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { formatDay } from '@/lib/business/dates'
import { demoDataStore } from '@/lib/business/demoDataStore'
import type { DemoLead, DemoLeadForm } from '@/lib/business/records'
import { isSampleForm } from '@/lib/business/samples'
import { leadStatusTones } from '@/lib/business/tones'
import { RecordTable } from '../RecordTable'
import { LeadSubmissionSheet } from './LeadSubmissionSheet'

/** The leads that came through a form. */
export function LeadFormSubmissionsDialog({ form, ...dialog }: DialogProps & { form: DemoLeadForm | undefined }) {
  const isPhone = usePhoneLayout()
  // Without a form the right side is undefined, so leads whose formId is undefined would match.
  // That list isn't seen, because the dialog below stays closed until there is a form.
  const leads = useStoredRecords(demoDataStore.getLeads).filter((lead) => lead.formId === form?.id)
  // Picks the text for an empty list. A sample form can carry a count, say 12, with no leads
  // behind it, and then the text explains the number. A sample form with a count of 0 gets the
  // ordinary "No submissions yet" instead.
  const isSample = form !== undefined && isSampleForm(form) && form.submissions > 0
  // Holds the id of the lead, not the record, so the sheet gets the lead as it is in the current
  // list, or undefined once it is no longer there.
  const submission = useDialog<string>()
  // Used as a card's trailing element and directly as a table cell, so it must keep taking just
  // the lead. The button shows only an icon; the label with the lead's name tells the rows apart
  // for a screen reader.
  const viewButton = (lead: DemoLead) => (
    <Button
      variant="ghost"
      size={isPhone ? 'icon' : 'icon-sm'}
      aria-label={`View submission from ${lead.name}`}
      onClick={() => submission.show(lead.id)}
    >
      <Eye />
    </Button>
  )

  // The extra test on the form keeps the dialog shut when its record is gone, even if the caller
  // still says open. The total at the bottom counts the leads listed here and not
  // form.submissions, so for a sample form the two can differ. Its plural covers zero: "0
  // submissions", "1 submission".
  return (
    <>
      <Dialog {...dialog} open={dialog.open && form !== undefined}>
        <DialogContent
          hideClose
          aria-describedby={undefined}
          className={`${BARRED_DIALOG_CLASS} max-h-[80dvh] max-w-3xl`}
        >
          <DialogBar icon={<Inbox />} title={`Submissions: ${form?.name}`} />
          <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain p-5 phone:p-4">
            {leads.length === 0 && (
              <EmptyState
                icon={<Inbox />}
                title={isSample ? 'The number of a sample form is invented' : 'No submissions yet for this form'}
              />
            )}
            {leads.length > 0 && isPhone && (
              <VirtualCardList
                items={leads}
                rowHeight={110}
                getKey={(lead) => lead.id}
                renderCard={(lead, place) => (
                  <CardRow
                    key={lead.id}
                    place={place}
                    title={lead.name}
                    subtitle={[lead.email, lead.phone].filter(Boolean).join(' · ')}
                    trailing={viewButton(lead)}
                    fields={[
                      { label: 'Submitted', value: formatDay(lead.createdAt) },
                      { label: 'Status', value: <SubmissionStatus lead={lead} /> },
                    ]}
                  />
                )}
              />
            )}
            {leads.length > 0 && !isPhone && (
              <RecordTable
                items={leads}
                className="min-w-160"
                columns={[
                  { title: 'Name', cell: (lead) => <span className="wrap-anywhere font-medium">{lead.name}</span> },
                  {
                    title: 'Email',
                    cell: (lead) => (
                      <span className="wrap-anywhere">
                        <EmailText email={lead.email} />
                      </span>
                    ),
                  },
                  { title: 'Phone', className: 'w-30', cell: (lead) => lead.phone },
                  { title: 'Submitted', className: 'w-28', cell: (lead) => formatDay(lead.createdAt) },
                  { title: 'Status', className: 'w-26', cell: (lead) => <SubmissionStatus lead={lead} /> },
                  { title: 'View', className: 'w-16', cell: viewButton },
                ]}
              />
            )}
          </div>
          <p className="shrink-0 border-border border-t px-5 py-3 text-dense text-muted-foreground">
            Total: {leads.length} submission{leads.length !== 1 && 's'}
          </p>
        </DialogContent>
      </Dialog>
      <LeadSubmissionSheet {...submission.props} lead={leads.find(({ id }) => id === submission.subject)} />
    </>
  )
}

/** Here "No show" is no warning: the form did its part. */
const SubmissionStatus = ({ lead: { status } }: { lead: DemoLead }) => (
  <Badge variant={status === 'No show' ? 'neutral' : leadStatusTones[status]}>{status}</Badge>
)
