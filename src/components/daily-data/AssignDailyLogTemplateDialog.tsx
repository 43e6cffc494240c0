/*
 * Lets a coach pick a template and tick clients, then gives them its questions. All state and
 * requests sit in useAssignDailyLog; the dialog only draws what the hook returns and calls it
 * back. When the hook counts clients whose log would be replaced, a warning appears and the submit
 * button changes its words, so the same button serves for both asking and confirming.
 */
import { TriangleAlert } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { ClientTickRow } from '@/components/ui/ClientTickRow'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/components/ui/Select'
import { useAssignDailyLog } from '@/hooks/daily-data/useAssignDailyLog'
import { templateQuestionSummary } from '@/lib/daily-data/dailyLog'

interface AssignDailyLogTemplateDialogProps {
  open: boolean
  /**
   * Passed straight on to FormDialog; the parent holds the open state.
   */
  onOpenChange: (open: boolean) => void
  /**
   * Goes to the hook, not into the dialog's own markup.
   */
  orgId: string
  /** The template is given: only clients are chosen. */
  templateId?: string
}

/** Gives a template's questions to any number of clients at once. */
export function AssignDailyLogTemplateDialog({
  open,
  onOpenChange,
  orgId,
  templateId,
}: AssignDailyLogTemplateDialogProps) {
  // The hook is told whether the dialog is open, since it is called on every render, also while
  // the dialog is closed.
  const assignment = useAssignDailyLog(orgId, templateId, open)
  // `selected` holds client ids, and `withLog` is asked by id which clients have a log. `replaced`
  // is a count, and above 0 it turns on the warning and the other button text.
  const { templates, template, libraryKeys, clients, selected, withLog, replaced, toggleClient } = assignment

  // Submitting needs both a template and at least one client. With two clients ticked the button
  // says "Assign (2)", and once `replaced` is above 0 it says "Confirm & Replace"; both go to the
  // same assign function, which has to tell the two presses apart. Only ticked clients make the
  // form dirty, so a chosen template alone does not. A template given by the parent is shown as a
  // card, otherwise there is a list to choose from; either waits until its data is there. "Has
  // config" stands only beside clients who are ticked, where it matters.
  return (
    <FormDialog
      open={open}
      onOpenChange={onOpenChange}
      title="Assign Daily Log Template"
      isDirty={selected.length > 0}
      keepsInput={assignment.input}
      autoFocus={false}
      canSubmit={Boolean(template) && selected.length > 0}
      right="can_manage_clients"
      onSubmit={assignment.assign}
      submitLabel={replaced > 0 ? 'Confirm & Replace' : `Assign (${selected.length})`}
      busyLabel="Assigning..."
      failed="The daily logs of these clients could not be read"
      cancelDiscards
    >
      {templates.isError && (
        <LoadFailed inline what="Templates" busy={templates.isFetching} onRetry={() => templates.refetch()} />
      )}
      {templateId
        ? template && (
            <div className="rounded-card border border-border px-3 py-2.5">
              <p className="wrap-anywhere flex flex-wrap items-center gap-2 font-medium text-sm">
                <Badge>Template</Badge>
                {template.name}
              </p>
              <p className="mt-1 text-muted-foreground text-xs">{templateQuestionSummary(template, libraryKeys)}</p>
            </div>
          )
        : templates.data && (
            <Field label="Template">
              {(field) => (
                <Select value={template?.id ?? ''} onValueChange={assignment.chooseTemplate}>
                  <SelectTrigger {...field}>
                    <SelectValue placeholder="Select a template...">{template && nameOf(template)}</SelectValue>
                  </SelectTrigger>
                  <SelectContent>
                    {templates.data.map((one) => (
                      <SelectItem key={one.id} value={one.id} textValue={one.name}>
                        <span className="wrap-anywhere block">{nameOf(one)}</span>
                        <span className="block text-muted-foreground text-xs">
                          {templateQuestionSummary(one, libraryKeys)}
                        </span>
                      </SelectItem>
                    ))}
                  </SelectContent>
                </Select>
              )}
            </Field>
          )}

      <div>
        <p className="mb-1.5 font-medium text-dense">Select Clients</p>
        <div className="h-64 overflow-y-auto rounded-card border border-border p-1">
          {clients.query.isPending && (
            <p className="p-4 text-center text-dense text-muted-foreground">Loading clients...</p>
          )}
          {clients.query.isError && (
            <LoadFailed
              inline
              what="Clients"
              className="px-2"
              busy={clients.query.isFetching}
              onRetry={() => clients.query.refetch()}
            />
          )}
          {clients.query.isSuccess && clients.active.length === 0 && (
            <p className="p-4 text-center text-dense text-muted-foreground">No active clients found</p>
          )}
          <VirtualList
            items={clients.active}
            rowHeight={48}
            label="Clients"
            getKey={(client) => client.id}
            renderItem={(client) => (
              <ClientTickRow
                client={client}
                checked={selected.includes(client.id)}
                onToggle={() => toggleClient(client.id)}
              >
                {selected.includes(client.id) && withLog.has(client.id) && <Badge>Has config</Badge>}
              </ClientTickRow>
            )}
          />
        </div>
      </div>

      {replaced > 0 && (
        <div role="alert" className="flex gap-2 rounded-control bg-warning/11 px-3 py-2 text-dense">
          <TriangleAlert className="mt-0.5 size-4 shrink-0 text-warning" aria-hidden />
          <div>
            <p className="font-medium text-warning">Replace existing configuration?</p>
            <p>
              {replaced} client(s) already have a daily log. Assigning replaces their questions; their spreadsheet view
              columns stay.
            </p>
          </div>
        </div>
      )}
    </FormDialog>
  )
}

/**
 * Used for the list and for the closed select. The select is given this name as its content, so
 * that the summary of questions under each item does not show up in the closed field. A default
 * template called Basic reads "Basic (Default)".
 */
const nameOf = ({ name, is_default }: { name: string; is_default: boolean }) =>
  is_default ? `${name} (Default)` : name
