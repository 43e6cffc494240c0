/*
 * Shows a searchable list of supplement templates in a dialog and hands the pressed one to the
 * caller. The dialog holds the search text and passes it down to the list, which loads the
 * templates and filters them. The assigning itself, and closing the dialog afterwards, are up to
 * the caller, who reports progress back through `isAssigning`.
 */
import { Pill } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { LimitationsNote } from '@/components/ui/LimitationsNote'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { SearchField } from '@/components/ui/SearchField'
import { useSupplementTemplates } from '@/hooks/meals/useSupplementPlans'
import type { DialogProps } from '@/hooks/useDialog'
import { matchesSearch } from '@/lib/base/search'
import { pluralize } from '@/lib/base/text'
import type { SupplementPlan } from '@/lib/meals/supplements'

interface AssignSupplementTemplateDialogProps extends DialogProps {
  clientId: string
  /**
   * The result is ignored here, so a returned promise is not awaited and its failure must be
   * handled by the caller.
   */
  onAssign: (template: SupplementPlan) => unknown
  /**
   * Disables all rows while one template is being assigned, so a second press cannot start
   * another.
   */
  isAssigning: boolean
}

/** Gives the client a copy of the template that is pressed. */
export const AssignSupplementTemplateDialog = resetOnClose(function AssignSupplementTemplateDialog({
  clientId,
  onAssign,
  isAssigning,
  ...dialog
}: AssignSupplementTemplateDialogProps) {
  // Kept above the list because the search field and the list both need it. It goes no further
  // than the browser: typing narrows the templates that are already loaded.
  const [search, setSearch] = useState('')
  return (
    <Dialog {...dialog}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>Assign Supplement Template</DialogTitle>
        </DialogHeader>
        <LimitationsNote clients={[{ id: clientId }]} />
        <SearchField value={search} onChange={setSearch} placeholder="Search templates..." />
        <div className="max-h-90 overflow-y-auto overscroll-contain">
          <Templates search={search} onAssign={onAssign} isAssigning={isAssigning} />
        </div>
      </DialogContent>
    </Dialog>
  )
})

/**
 * Takes the two shared props from the dialog's own type, so their signatures cannot drift apart.
 */
interface TemplatesProps extends Pick<AssignSupplementTemplateDialogProps, 'onAssign' | 'isAssigning'> {
  search: string
}

function Templates({ search, onAssign, isAssigning }: TemplatesProps) {
  // Called before any early return, as hooks must run in the same order on each render.
  const { templates, isLoading, error, refetch } = useSupplementTemplates()
  // Filtered before the checks below, so `templates` has to be an array even while loading or
  // after an error.
  const found = templates.filter(({ name, description }) => matchesSearch(search, name, description))
  // Checked before the empty case, or a failed load would read as "No templates found".
  if (error) return <LoadFailed what="The templates" error={error} onRetry={refetch} />
  // Covers both a load still running and a search without matches; `isLoading` picks the text.
  // Templates that are already there stay visible during a reload, because the loading text needs
  // an empty result.
  if (found.length === 0) {
    return (
      <p className="py-10 text-center text-muted-foreground text-sm">
        {isLoading ? 'Loading templates...' : 'No templates found'}
      </p>
    )
  }
  return (
    <ul className="flex flex-col gap-1.5">
      {found.map((template) => (
        <li key={template.id}>
          <button
            type="button"
            disabled={isAssigning}
            onClick={() => onAssign(template)}
            className="flex min-h-13 w-full items-center gap-3 rounded-card border border-border px-3 py-2 text-left transition-colors hover:bg-accent/60 disabled:opacity-50"
          >
            <Pill aria-hidden className="size-4.5 shrink-0 text-muted-foreground" />
            <span className="min-w-0 flex-1">
              <span className="wrap-anywhere block font-medium text-sm">{template.name}</span>
              {template.description && (
                <span className="block truncate text-muted-foreground text-xs">{template.description}</span>
              )}
            </span>
            <Badge>{pluralize(template.supplements_json.length, 'item')}</Badge>
          </button>
        </li>
      ))}
    </ul>
  )
}
