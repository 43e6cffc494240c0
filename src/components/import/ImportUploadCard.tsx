/*
 * Sends a spreadsheet to the server together with what the coach says about it, and opens the page
 * of the new import. The answers are kept in local state and read at the moment a file is chosen,
 * which sends it at once; there is no separate button. So whatever is to go along has to be filled
 * in before the file. While the upload runs, the field is busy and the guard against leaving knows
 * that a save is under way.
 */
import { ShieldCheck } from 'lucide-react'
import { useState } from 'react'
import { Card } from '@/components/ui/Card'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { FileDrop } from '@/components/ui/files/FileDrop'
import { Input } from '@/components/ui/Input'
import { Textarea } from '@/components/ui/Textarea'
import { CHOSEN_CLASS } from '@/components/ui/tones'
import { useUploadImport } from '@/hooks/import/useImports'
import { toast } from '@/hooks/toast'
import { useLeadOn } from '@/hooks/useLeadOn'
import { cn } from '@/lib/base/classes'
import {
  IMPORT_CONTENT_HINTS,
  IMPORT_FILE_EXTENSIONS,
  importFileProblem,
  MAX_IMPORT_FILE_MB,
} from '@/lib/import/jobs/records'

/** Takes a spreadsheet, and what the coach says about it. */
export function ImportUploadCard() {
  const navigate = useLeadOn()
  const upload = useUploadImport()
  // The chosen hints, in the order they were clicked. They alone don't make the guard ask on
  // leaving; only the two text fields do.
  const [contains, setContains] = useState<string[]>([])
  const [clientName, setClientName] = useState('')
  const [notes, setNotes] = useState('')

  // Checks the file here first, so that one with a problem costs no upload.
  function send(file: File) {
    // The problem is itself the text to show; nothing is sent, and the answers stay for the next
    // try.
    const problem = importFileProblem(file)
    if (problem) {
      toast.error(problem)
      return
    }
    // Trimmed at sending only, so that spaces can be typed freely: " tab 2 " goes out as "tab 2".
    // Fields left empty are sent as empty strings, not left out.
    const context = { contains, client_name: clientName.trim(), notes: notes.trim() }
    // Leads on only after a success, as the address needs the id that the server gives. After a
    // failure the card stays with its answers, and the file can be chosen again.
    upload.mutate({ file, context }, { onSuccess: ({ id }) => navigate(`/data-import/${id}`) })
  }

  return (
    <Card className="flex flex-col gap-4 p-4">
      <UnsavedChangesGuard when={`${clientName}${notes}`.trim() !== ''} isSaving={upload.isPending} />
      <FileDrop
        label="Spreadsheet to import"
        accept={IMPORT_FILE_EXTENSIONS.join(',')}
        busy={upload.isPending}
        onFiles={([file]) => send(file!)}
        className="py-10"
      >
        <span className="font-medium text-sm">
          {upload.isPending ? 'Uploading...' : 'Drop a spreadsheet here, or click to choose'}
        </span>
        <span className="text-muted-foreground text-xs">
          .xlsx or .csv, any layout, up to {MAX_IMPORT_FILE_MB} MB. Multiple sheets are fine.
        </span>
        <span className="mt-1 flex items-center gap-1.5 text-muted-foreground text-xs">
          <ShieldCheck className="size-3.5 shrink-0" aria-hidden />
          Every import is reviewed by you before any data is saved.
        </span>
      </FileDrop>
      <fieldset>
        <legend className="mb-2 font-medium text-sm">
          What is in the file? <span className="font-normal text-muted-foreground">(optional)</span>
        </legend>
        <div className="flex flex-wrap gap-1.5">
          {Object.keys(IMPORT_CONTENT_HINTS).map((hint) => {
            // The hint is its own identity: the same key is the label, the React key and the value
            // sent. A second click takes it out again, so no hint is in the list twice.
            const isChosen = contains.includes(hint)
            return (
              <button
                key={hint}
                type="button"
                aria-pressed={isChosen}
                onClick={() => setContains((last) => (isChosen ? last.filter((one) => one !== hint) : [...last, hint]))}
                className={cn(
                  'min-h-8 rounded-full border border-border px-3 py-1 text-dense transition-colors hover:bg-accent touch:min-h-11',
                  isChosen && CHOSEN_CLASS,
                )}
              >
                {hint}
              </button>
            )
          })}
        </div>
      </fieldset>
      <div className="grid gap-4 md:grid-cols-2">
        <Field label="Whose data is it?">
          {(field) => (
            <Input
              {...field}
              placeholder="Client name, if the file is about one person"
              value={clientName}
              onChange={(event) => setClientName(event.target.value)}
            />
          )}
        </Field>
        <Field label="Anything I should know?">
          {(field) => (
            <Textarea
              {...field}
              rows={1}
              placeholder={'e.g. "the current program is tab 2, the SWAPS tab is the active plan"'}
              value={notes}
              onChange={(event) => setNotes(event.target.value)}
            />
          )}
        </Field>
      </div>
    </Card>
  )
}
