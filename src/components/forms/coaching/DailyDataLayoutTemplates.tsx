/*
 * Lists the saved column layouts of an organization, to be renamed in place or deleted after a
 * question. The query gives the templates, and each is paired with its parsed layout before it is
 * drawn. Renaming and deleting each keep track of one template at a time, through hooks that hold
 * which one it is, and both send the organization's id with the change.
 */
import { Pencil, Trash2 } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { LoadFailed } from '@/components/ui/LoadFailed'
import {
  useDeleteSpreadsheetViewTemplate,
  useSpreadsheetViewTemplates,
  useUpdateSpreadsheetViewTemplate,
} from '@/hooks/daily-data/useLayoutTemplates'
import { useRenaming } from '@/hooks/editing/useRenaming'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { lookUp } from '@/lib/base/objects'
import { metricGroupLabels } from '@/lib/daily-data/columnLabels'
import { type DailyDataLayout, parseColumnLayout, type SpreadsheetViewTemplate } from '@/lib/daily-data/layout'

/** The Daily Data columns that coaches have saved under a name. */
export function DailyDataLayoutTemplates({ orgId }: { orgId: string }) {
  const query = useSpreadsheetViewTemplates(orgId)
  const deleting = useDialog<SpreadsheetViewTemplate>()
  const update = useUpdateSpreadsheetViewTemplate()
  const remove = useDeleteSpreadsheetViewTemplate()
  // flatMap filters and maps in one go: a template whose layout does not parse gives an empty
  // array and disappears, the others carry their layout along so that it is parsed once per
  // render. The "No layout templates yet" text counts what is left after this.
  const templates = (query.data ?? []).flatMap((template) => {
    const layout = parseColumnLayout(template.layout_json)
    return layout ? [{ template, layout }] : []
  })

  // The name that useRenaming passes as seen is sent as the earlier value beside the new one.
  // Awaiting mutateAsync keeps the toast for a rename that went through; a failure rejects and is
  // passed on to useRenaming.
  const renaming = useRenaming(async (id, name, seen) => {
    await update.mutateAsync({ id, orgId, name, was: { name: seen } })
    toast.success('Template renamed')
  })

  // The empty text waits for isSuccess, so it does not flash while the query is pending.
  // ConfirmDialog is rendered with or without a subject, hence the optional access in its title;
  // onConfirm may assert one because the dialog is opened by show with a template.
  return (
    <section data-testid="dd-layout-templates" aria-labelledby="dd-layout-templates-title">
      <h2 id="dd-layout-templates-title" className="font-semibold text-heading">
        Daily Data layouts
      </h2>
      <p className="text-muted-foreground text-xs">
        Column templates saved from Columns on a client. Applying one copies it to that client.
      </p>
      <Card className="mt-2 overflow-hidden">
        {query.isLoadingError && (
          <LoadFailed inline what="The layouts" className="px-4" onRetry={query.refetch} busy={query.isFetching} />
        )}
        {query.isSuccess && templates.length === 0 && (
          <p className="p-4 text-muted-foreground">
            No layout templates yet. On a client's Daily Data, open Columns → Templates → Save current as template.
          </p>
        )}
        <ul className="divide-y divide-border">
          {templates.map(({ template, layout }) => (
            <li
              key={template.id}
              data-testid={`dd-layout-template-${template.id}`}
              className="flex min-h-12 items-center gap-1 px-4 py-2"
            >
              {renaming.id === template.id ? (
                <InlineRenameInput
                  value={template.name}
                  {...renaming.field}
                  placeholder="Layout name"
                  className="h-9 max-w-sm touch:h-11 text-sm"
                />
              ) : (
                <>
                  <div className="min-w-0 flex-1">
                    <p className="wrap-anywhere font-medium">{template.name}</p>
                    <p className="text-muted-foreground text-xs">{layoutSummary(layout)}</p>
                  </div>
                  <span role="group" aria-label={template.name} className="flex shrink-0 gap-1">
                    <Button variant="ghost" size="icon" aria-label="Rename" onClick={() => renaming.start(template.id)}>
                      <Pencil />
                    </Button>
                    <Button variant="ghost" size="icon" aria-label="Delete" onClick={() => deleting.show(template)}>
                      <Trash2 />
                    </Button>
                  </span>
                </>
              )}
            </li>
          ))}
        </ul>
      </Card>
      <ConfirmDialog
        {...deleting.props}
        title={`Delete the layout template "${deleting.subject?.name}"?`}
        description="Clients that took it keep their layout."
        confirmLabel="Delete"
        destructive
        onConfirm={() =>
          remove.mutate(
            { id: deleting.subject!.id, orgId },
            { onSuccess: () => void toast.success('Template deleted') },
          )
        }
      />
    </section>
  )
}

function layoutSummary({ groups, hidden }: DailyDataLayout): string {
  // Groups without columns would show nothing, so they are not named.
  const shown = groups.filter((group) => group.columns.length > 0)
  // A key that has no label is shown as it is. With no group left the join gives an empty string,
  // which || turns into "No groups".
  const names = shown.map(({ key }) => lookUp(metricGroupLabels, key) ?? key).join(', ') || 'No groups'
  // Two filled groups and three hidden entries read as "First, Second · 3 hidden"; with nothing
  // hidden the second part is left off.
  return hidden.length > 0 ? `${names} · ${hidden.length} hidden` : names
}
