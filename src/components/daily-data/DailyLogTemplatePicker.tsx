/*
 * Lets a coach choose one daily log template from a dialog. The dialog only reports the id of the
 * chosen template through onPick; loading it into an editor is left to the caller. The list does
 * its own reading of the templates and of the coach's library, the latter for the summary line
 * under each name.
 */
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { useCoachLibrary } from '@/hooks/daily-data/useCoachLibrary'
import { useDailyLogTemplates } from '@/hooks/daily-data/useDailyLog'
import { cn } from '@/lib/base/classes'
import { collectLibraryKeys } from '@/lib/daily-data/coachLibrary'
import { templateQuestionSummary } from '@/lib/daily-data/dailyLog'

interface DailyLogTemplatePickerProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  orgId: string
  /**
   * Picking doesn't close the dialog by itself. DailyLogAssignDialog does so in its handler,
   * before it shows the editor.
   */
  onPick: (templateId: string) => void
}

export function DailyLogTemplatePicker({ open, onOpenChange, orgId, onPick }: DailyLogTemplatePickerProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent hideClose className={cn(BARRED_DIALOG_CLASS, 'max-w-md')}>
        <DialogBar
          title="Start from a template"
          description="Opens this client's Daily Log with the template loaded. Nothing changes until you press Save there."
        />
        <TemplateList orgId={orgId} onPick={onPick} />
      </DialogContent>
    </Dialog>
  )
}

/** Read only while the dialog is open. */
function TemplateList({ orgId, onPick }: Pick<DailyLogTemplatePickerProps, 'orgId' | 'onPick'>) {
  // The list, the spinner, the failure notice and the empty text each have their own condition on
  // this query. The failure notice is tied to a failed first load, so templates that are already
  // there stay listed when a later refetch fails.
  const templates = useDailyLogTemplates(orgId)
  const library = useCoachLibrary(orgId)
  // The list doesn't wait for the library: until its data is there, the summaries are made with
  // what collectLibraryKeys gives for undefined. They are worked out again on the render that
  // brings the data.
  const libraryKeys = collectLibraryKeys(library.data)
  return (
    <div className="max-h-[60dvh] overflow-y-auto p-2">
      {templates.isPending && (
        <div className="grid place-items-center py-8">
          <Spinner label="Loading" />
        </div>
      )}
      {templates.isLoadingError && (
        <LoadFailed what="Templates" busy={templates.isFetching} onRetry={() => templates.refetch()} />
      )}
      {templates.data?.length === 0 && (
        <p className="py-8 text-center text-dense text-muted-foreground">No templates yet.</p>
      )}
      {templates.data?.map((template) => (
        <button
          key={template.id}
          type="button"
          onClick={() => onPick(template.id)}
          className="block min-h-11 w-full rounded-card px-3 py-2 text-left hover:bg-accent"
        >
          <span className="wrap-anywhere block font-medium text-sm">
            {template.name}
            {template.is_default && ' ★'}
          </span>
          <span className="block text-muted-foreground text-xs">{templateQuestionSummary(template, libraryKeys)}</span>
        </button>
      ))}
    </div>
  )
}
