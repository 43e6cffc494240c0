/*
 * Shows the leads page with tabs for the pipeline, reminders and forms, and two dialogs for adding
 * a lead and creating a form. The page holds the open tab and the open state of the dialogs and
 * the phone sheet, while the panels work without props. Header buttons on desktop and the sheet
 * and floating button on a phone call show on the same dialog states, so both layouts lead to the
 * same forms.
 */
import { Ellipsis, Plus, UserPlus } from 'lucide-react'
import { useState } from 'react'
import { AddLeadDialog } from '@/components/business/leads/AddLeadDialog'
import { CreateLeadFormDialog } from '@/components/business/leads/CreateLeadFormDialog'
import { LeadFormsTab } from '@/components/business/leads/LeadFormsTab'
import { LeadRemindersTab } from '@/components/business/leads/LeadRemindersTab'
import { LeadsPipelineTab } from '@/components/business/leads/LeadsPipelineTab'
import { PageSections } from '@/components/business/PageSections'
import { BusinessNote } from '@/components/business/StoredHereNote'
import { Button } from '@/components/ui/Button'
import { Chip } from '@/components/ui/Chip'
import { ItemActionsSheet } from '@/components/ui/ItemActions'
import { PageHeader } from '@/components/ui/PageHeader'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'

/**
 * Constant because no panel needs a callback from the page; a panel that had to open one of the
 * page's dialogs would force this list into the component.
 */
const LEADS_PAGE_TABS = [
  { value: 'leads', label: 'Leads', panel: <LeadsPipelineTab /> },
  { value: 'reminders', label: 'Reminders', panel: <LeadRemindersTab /> },
  { value: 'forms', label: 'Forms', panel: <LeadFormsTab /> },
]

/** Prospective clients from first contact to a paying client. */
export default function Leads() {
  const isPhone = usePhoneLayout()
  const [tab, setTab] = useState('leads')
  // Three independent states. On a phone, choosing Add lead in the sheet that more opens shows the
  // addLead dialog.
  const addLead = useDialog()
  const createForm = useDialog()
  const more = useDialog()

  // The dialogs are rendered whether open or not, and in both layouts. That lets a form outlive
  // its closing, so a half-typed lead can still be there when the dialog is opened again.
  return (
    <div className="flex flex-col gap-4 phone:gap-3">
      <PageHeader
        title="Leads"
        subtitle="Manage your lead forms, prospects, and follow-up reminders"
        actions={
          !isPhone && (
            <>
              <Button variant="outline" onClick={() => addLead.show()}>
                <UserPlus />
                Add Lead
              </Button>
              <Button onClick={() => createForm.show()}>
                <Plus />
                Create Form
              </Button>
            </>
          )
        }
      />
      <BusinessNote />
      <PageSections
        title="Leads"
        sections={LEADS_PAGE_TABS}
        value={tab}
        onChange={setTab}
        trailing={<Chip variant="icon" icon={<Ellipsis />} aria-label="More actions" onClick={() => more.show()} />}
      />
      {isPhone && (
        <>
          <ItemActionsSheet
            {...more.props}
            title="Leads"
            actions={[{ label: 'Add lead', icon: <UserPlus />, onClick: () => addLead.show() }]}
          />
          <FloatingActionButton label="Create form" onClick={() => createForm.show()} />
        </>
      )}
      <AddLeadDialog {...addLead.props} />
      <CreateLeadFormDialog {...createForm.props} />
    </div>
  )
}
