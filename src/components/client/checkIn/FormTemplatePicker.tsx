/*
 * Offers the templates and a blank form in a popover, and loads the chosen one into the editor. A
 * choice travels as a string, either a template's id or BLANK_FORM, from Entry through Templates
 * to handleChoice and on to editor.load. Nothing is stored along this path.
 */
import { Check, ChevronDown } from 'lucide-react'
import { useId, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import type { ClientFormEditorState } from '@/hooks/client/checkIn/useClientFormEditor'
import { BLANK_FORM } from '@/lib/client/clientForms'
import { summarizeFormQuestions } from '@/lib/forms/questions'

/**
 * Exported so that the template sheet on the phone words its blank row the same way.
 */
export const BLANK_ENTRY = { label: 'Blank form', sublabel: 'Starts empty, only for this client' }

/** Puts a template's questions in place of those on screen. */
export function FormTemplatePicker({ editor }: { editor: ClientFormEditorState }) {
  const { matchLabel, loadedLabel, isReady, isSaving } = editor
  const [isOpen, setIsOpen] = useState(false)
  const captionId = useId()
  // What was just loaded goes before what the form matches: with loadedLabel "Weekly" the button
  // reads "Weekly loaded · choose a template...", without it matchLabel takes that place.
  const shown = loadedLabel ? `${loadedLabel} loaded` : matchLabel

  // The popover closes without waiting for the load, whose outcome shows up in the editor state.
  function handleChoice(choice: string) {
    setIsOpen(false)
    editor.load(choice)
  }

  return (
    <>
      <p id={captionId} className="mb-1 font-medium text-caption text-muted-foreground">
        Start from a template
      </p>
      <Popover open={isOpen} onOpenChange={setIsOpen}>
        <PopoverTrigger asChild>
          <Button
            variant="outline"
            disabled={!isReady || isSaving}
            aria-describedby={captionId}
            className="h-auto min-h-9 w-full justify-between whitespace-normal py-1.5 text-left"
          >
            {isReady ? `${shown} · choose a template...` : 'Choose a template...'}
            <ChevronDown className="text-muted-foreground" />
          </Button>
        </PopoverTrigger>
        <PopoverContent align="start" className="w-(--radix-popover-trigger-width) min-w-72 p-1.5">
          <Templates editor={editor} onChoose={handleChoice} />
        </PopoverContent>
      </Popover>
    </>
  )
}

interface TemplatesProps {
  editor: ClientFormEditorState
  onChoose: (choice: string) => void
}

/**
 * The empty message needs a loaded list of length 0; while data is undefined neither rows nor
 * message appear. The blank entry is there in all cases, so a coach can start empty even when the
 * templates fail to load. Without a match, match?.id is undefined and no row gets the check mark.
 */
const Templates = ({ editor: { templates, match }, onChoose }: TemplatesProps) => (
  <>
    {templates.isLoadingError && <LoadFailed inline what="Templates" onRetry={templates.refetch} className="px-2" />}
    {templates.data?.map((template) => (
      <Entry
        key={template.id}
        label={template.name}
        sublabel={summarizeFormQuestions(template.fields_json)}
        isCurrent={template.id === match?.id}
        onClick={() => onChoose(template.id)}
      />
    ))}
    {templates.data?.length === 0 && (
      <p className="px-2.5 py-2 text-dense text-muted-foreground">No templates of this kind yet.</p>
    )}
    <Entry {...BLANK_ENTRY} onClick={() => onChoose(BLANK_FORM)} />
  </>
)

interface EntryProps {
  label: string
  sublabel: string
  isCurrent?: boolean
  onClick: () => void
}

/**
 * type="button" keeps a press from submitting a surrounding form. The check mark carries its own
 * label, as the current row is otherwise told apart by sight alone.
 */
const Entry = ({ label, sublabel, isCurrent = false, onClick }: EntryProps) => (
  <button
    type="button"
    onClick={onClick}
    className="flex min-h-11 w-full items-center gap-2 rounded-control px-2.5 py-1.5 text-left hover:bg-accent focus-visible:bg-accent"
  >
    <span className="min-w-0 flex-1">
      <span className="wrap-anywhere block font-medium text-dense">{label}</span>
      <span className="block text-caption text-muted-foreground">{sublabel}</span>
    </span>
    {isCurrent && <Check role="img" aria-label="On screen now" className="size-4 shrink-0 text-primary" />}
  </button>
)
