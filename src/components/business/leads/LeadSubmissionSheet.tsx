/*
 * Shows what is kept of one lead in a side sheet: contact data and answers first, then status and
 * call outcome. The lead's formId is looked up among the stored forms, and the form that is found
 * decides both whether the "Submitted via" block appears and which optional answers are listed.
 * answersOf builds the full set of rows and the render filters it against the form's fields.
 * Nothing is written from here, and the parent holds the open state and picks the lead.
 */
import {
  CalendarClock,
  CircleQuestionMark,
  ClipboardList,
  Clock,
  Dumbbell,
  type LucideIcon,
  Mail,
  Phone,
  Target,
  UserRound,
} from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Separator } from '@/components/ui/Separator'
import { Sheet, SheetContent, SheetTitle } from '@/components/ui/Sheet'
import { useStoredRecords } from '@/hooks/business/useStoredRecords'
import type { DialogProps } from '@/hooks/useDialog'
import { formatMoment } from '@/lib/business/dates'
import { demoDataStore } from '@/lib/business/demoDataStore'
import type { DemoLead, LeadFormFields } from '@/lib/business/records'

/**
 * One row of the list. Without asked it is drawn for every lead; with asked it depends on the
 * form's field of that name.
 */
interface Answer {
  Icon: LucideIcon
  /**
   * Also serves as the React key of the row, so two answers can't share a label.
   */
  label: string
  /**
   * An empty value keeps its row and is drawn as a dash.
   */
  value: string
  /** Shown only when the form asks for it. */
  asked?: keyof LeadFormFields
}

/** Leads keep no answers to the form's own questions, so these stand for them. */
const answersOf = (lead: DemoLead): Answer[] => [
  { Icon: UserRound, label: 'Name', value: lead.name },
  { Icon: Mail, label: 'Email', value: lead.email },
  { Icon: Phone, label: 'Phone', value: lead.phone },
  { Icon: Target, label: 'Goal', value: 'Weight loss and muscle building', asked: 'goal' },
  { Icon: Dumbbell, label: 'Experience', value: '2-3 years of training', asked: 'experience' },
  { Icon: Clock, label: 'Availability', value: 'Mornings, Mon-Wed-Fri', asked: 'availability' },
  { Icon: CircleQuestionMark, label: 'How they found you', value: lead.source, asked: 'source' },
]

/** What a prospect sent through a lead form. The form may be deleted by now. */
export function LeadSubmissionSheet({ lead, ...sheet }: DialogProps & { lead: DemoLead | undefined }) {
  // The getter itself is handed over, not its result, so the hook does the reading.
  const forms = useStoredRecords(demoDataStore.getLeadForms)
  // Stays undefined without a lead or when the form is gone. The filter below then drops the rows
  // that have asked set: of seven answers, Name, Email and Phone remain. A form with only goal and
  // source switched on gives five rows.
  const form = forms.find(({ id }) => id === lead?.formId)
  // open has to come after the spread to override the parent's value. A sheet asked to open
  // without a lead stays closed, and the inner check on lead keeps the content from reading fields
  // of undefined.
  return (
    <Sheet {...sheet} open={sheet.open && lead !== undefined}>
      <SheetContent aria-describedby={undefined} className="w-full sm:max-w-md">
        <SheetTitle className="flex items-center gap-2">
          <ClipboardList className="size-4.5 text-muted-foreground" aria-hidden />
          Form Submission
        </SheetTitle>
        {lead && (
          <>
            {form && (
              <div className="rounded-card bg-muted p-3">
                <p className="text-muted-foreground text-xs">Submitted via</p>
                <p className="wrap-anywhere font-medium">{form.name}</p>
                <p className="mt-1 flex items-center gap-1.5 text-dense text-muted-foreground">
                  <CalendarClock className="size-3.5" aria-hidden />
                  {formatMoment(lead.createdAt)}
                </p>
              </div>
            )}
            <section className="flex flex-col gap-2">
              <h3 className="font-semibold text-heading">Submission Details</h3>
              <dl className="flex flex-col gap-2">
                {answersOf(lead)
                  .filter(({ asked }) => !asked || form?.fields[asked])
                  .map(({ Icon, label, value }) => (
                    <div key={label} className="flex items-center gap-3 rounded-card border border-border px-3 py-2">
                      <Icon className="size-4 shrink-0 text-muted-foreground" aria-hidden />
                      <div className="min-w-0">
                        <dt className="text-muted-foreground text-xs">{label}</dt>
                        <dd className="wrap-anywhere text-dense phone:text-sm">{value || '—'}</dd>
                      </div>
                    </div>
                  ))}
              </dl>
            </section>
            <Separator />
            <dl className="flex flex-col gap-2 text-dense phone:text-sm">
              <div className="flex items-center justify-between">
                <dt className="text-muted-foreground">Current Status</dt>
                <dd>
                  <Badge variant={lead.status === 'Won' ? 'default' : 'secondary'}>{lead.status}</Badge>
                </dd>
              </div>
              {lead.callOutcome && (
                <div className="flex items-center justify-between">
                  <dt className="text-muted-foreground">Outcome</dt>
                  <dd>
                    <Badge variant="outline">{lead.callOutcome}</Badge>
                  </dd>
                </div>
              )}
            </dl>
          </>
        )}
      </SheetContent>
    </Sheet>
  )
}
