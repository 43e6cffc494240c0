/*
 * Lists the intake and feedback forms a client has been given and opens the form editor on one of
 * them or on a new one. Both ways in meet in `edit`: the pencil passes the id of an existing form,
 * the popover passes a template id or the mark for a blank form. `useDialog` holds that request as
 * its subject, and the editor is rendered while there is one. The popover shows one FormChoices
 * per kind, each with its own template query.
 */
import { Pencil, Plus } from 'lucide-react'
import { Suspense, startTransition, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { preloadable } from '@/components/ui/preloadable'
import { Spinner } from '@/components/ui/Spinner'
import { useFormTemplates } from '@/hooks/client/checkIn/useFormTemplates'
import { useClientFormAssignments } from '@/hooks/forms/useFormAssignments'
import { useDialog } from '@/hooks/useDialog'
import {
  BLANK_FORM,
  CLIENT_FORM_KIND_LABELS,
  type ClientFormKind,
  isClientFormKind,
  type LoadedChoice,
} from '@/lib/client/clientForms'
import type { Client } from '@/lib/client/records'
import { summarizeFormQuestions } from '@/lib/forms/questions'

/**
 * Loaded through a dynamic import, so the editor's code is fetched separately from this panel. It
 * can suspend while rendering, which is why it sits inside a Suspense boundary below.
 */
const ClientFormEditor = preloadable(async () => (await import('../checkIn/ClientFormEditor')).ClientFormEditor)

/** The kinds that can be sent from here. Check-ins have a section of their own. */
const OTHER_FORM_KINDS = ['intake', 'feedback'] as const

interface ClientOtherFormsPanelProps {
  client: Pick<Client, 'id' | 'full_name'>
  orgId: string
}

/**
 * Callers here set one of the two optional fields: `formId` to edit a form that was already sent,
 * `initialChoice` to start a new one.
 */
interface EditedForm {
  category: ClientFormKind
  formId?: string
  initialChoice?: LoadedChoice
}

/** The intake and feedback forms of one client. */
export function ClientOtherFormsPanel({ client, orgId }: ClientOtherFormsPanelProps) {
  const assignments = useClientFormAssignments(client.id)
  const [isSending, setIsSending] = useState(false)
  const editor = useDialog<EditedForm>()
  // As a transition, opening the editor leaves the current screen standing while its code may
  // still be loading, instead of blanking the part inside Suspense.
  const edit = (form: EditedForm) => startTransition(() => editor.show(form))

  // Filters and reshapes in one pass, so the narrowed category type carries over into the result.
  // Assignments without a form, of an unknown kind or for a check-in are dropped: an intake, a
  // check-in and one whose form is null leave a list of one. Missing data also gives an empty
  // list, so the "No intake or feedback forms" text below asks for `assignments.data` as well.
  const sent = (assignments.data ?? []).flatMap(({ id, form_id, form, status }) =>
    form && isClientFormKind(form.category) && form.category !== 'check_in'
      ? [{ id, form_id, name: form.name, category: form.category, status }]
      : [],
  )

  return (
    <div className="flex flex-col gap-3">
      {assignments.isLoading && <Spinner label="Loading" className="text-muted-foreground" />}
      {assignments.isLoadingError && <LoadFailed inline what="The forms" onRetry={assignments.refetch} />}
      {assignments.data && sent.length === 0 && (
        <p className="text-muted-foreground text-sm">No intake or feedback forms sent to this client yet.</p>
      )}
      {sent.length > 0 && (
        <ul className="divide-y divide-border">
          {sent.map(({ id, form_id, name, category, status }) => (
            <li key={id} className="flex min-h-11 flex-wrap items-center gap-2 py-1">
              <span className="wrap-anywhere min-w-0 flex-1 font-medium text-sm">{name}</span>
              <Badge variant="info">{CLIENT_FORM_KIND_LABELS[category]}</Badge>
              <Badge className="capitalize">{status}</Badge>
              <Button
                variant="ghost"
                size="icon-sm"
                aria-label={`Edit ${name}`}
                title="Edit"
                onClick={() => edit({ category, formId: form_id })}
              >
                <Pencil />
              </Button>
            </li>
          ))}
        </ul>
      )}
      <Popover open={isSending} onOpenChange={setIsSending}>
        <PopoverTrigger asChild>
          <Button variant="outline" size="sm" className="self-start">
            <Plus />
            Send a form
          </Button>
        </PopoverTrigger>
        <PopoverContent align="start" className="w-80 p-1.5">
          {OTHER_FORM_KINDS.map((kind) => (
            <FormChoices
              key={kind}
              kind={kind}
              orgId={orgId}
              onChoose={(initialChoice) => {
                // Stands outside the transition that `edit` starts, so the popover closes at once
                // even if the editor takes a moment to appear.
                setIsSending(false)
                edit({ category: kind, initialChoice })
              }}
            />
          ))}
        </PopoverContent>
      </Popover>
      <Suspense>
        {editor.subject && <ClientFormEditor {...editor.props} {...editor.subject} client={client} orgId={orgId} />}
      </Suspense>
    </div>
  )
}

interface FormChoicesProps {
  /**
   * Derived from OTHER_FORM_KINDS, so adding a kind there widens this type and adds a section to
   * the popover.
   */
  kind: (typeof OTHER_FORM_KINDS)[number]
  orgId: string
  /**
   * Gets the id of a template, or BLANK_FORM for the empty one.
   */
  onChoose: (choice: string) => void
}

/**
 * The kinds load and fail separately, so an error with the intake templates leaves the feedback
 * ones usable.
 */
function FormChoices({ kind, orgId, onChoose }: FormChoicesProps) {
  const templates = useFormTemplates(orgId, kind)
  const label = CLIENT_FORM_KIND_LABELS[kind]
  // Empty while the templates are loading or could not be loaded, which leaves just the blank form
  // to choose.
  const choices = (templates.data ?? []).map(({ id, name, fields_json }) => ({
    id,
    name,
    text: summarizeFormQuestions(fields_json),
  }))
  // Has the same shape as a template choice, so one list can render both. It is added last and
  // does not depend on the query, so a new form can be started even when the templates fail. With
  // a label of "Intake" its name would read "Blank intake form".
  const blank = {
    id: BLANK_FORM,
    name: `Blank ${label.toLowerCase()} form`,
    text: 'Starts empty, only for this client',
  }
  return (
    <section>
      <h4 className="px-2.5 pt-2 pb-1 font-medium text-caption text-muted-foreground">{label}</h4>
      {templates.isLoadingError && (
        <LoadFailed inline what="Templates" onRetry={templates.refetch} className="px-2.5" />
      )}
      {[...choices, blank].map(({ id, name, text }) => (
        <button
          key={id}
          type="button"
          onClick={() => onChoose(id)}
          className="block min-h-11 w-full rounded-control px-2.5 py-1.5 text-left hover:bg-accent focus-visible:bg-accent"
        >
          <span className="wrap-anywhere block font-medium text-dense">{name}</span>
          <span className="block text-caption text-muted-foreground">{text}</span>
        </button>
      ))}
    </section>
  )
}
