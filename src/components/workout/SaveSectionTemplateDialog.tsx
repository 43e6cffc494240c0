import { LayoutTemplate } from 'lucide-react'
import { type FormEvent, useId, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogFooter, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { SmartTagsInput } from '@/components/ui/SmartTagsInput'
import { Textarea } from '@/components/ui/Textarea'
import { useSaveSectionTemplate } from '@/hooks/workout/useSaveSectionTemplate'
import type { WorkoutSection } from '@/lib/workout/records'

export interface SaveSectionTemplateDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Rejects when it failed; then the dialog stays as it is. */
  onSave: (name: string, instructions: string, tagIds: string[]) => Promise<unknown>
  defaultName?: string
  defaultInstructions?: string
}

export function SaveSectionTemplateDialog({ open, onOpenChange, ...form }: SaveSectionTemplateDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent aria-describedby={undefined} className="max-w-md">
        <DialogHeader>
          <DialogTitle className="flex items-center gap-2">
            <LayoutTemplate className="size-4.5 text-muted-foreground" aria-hidden />
            Save as Template
          </DialogTitle>
        </DialogHeader>
        {/* Starts afresh with each opening, and for another section. */}
        <TemplateForm
          key={JSON.stringify([form.defaultName, form.defaultInstructions])}
          {...form}
          onClose={() => onOpenChange(false)}
        />
      </DialogContent>
    </Dialog>
  )
}

function TemplateForm({
  onSave,
  onClose,
  defaultName = '',
  defaultInstructions = '',
}: Omit<SaveSectionTemplateDialogProps, 'open' | 'onOpenChange'> & { onClose: () => void }) {
  const id = useId()
  const [name, setName] = useState(defaultName)
  const [instructions, setInstructions] = useState(defaultInstructions)
  const [tagIds, setTagIds] = useState<string[]>([])
  const [isSaving, setIsSaving] = useState(false)
  const canSave = name.trim() !== '' && !isSaving

  async function handleSubmit(event: FormEvent) {
    event.preventDefault()
    // The dialog may lie above another form.
    event.stopPropagation()
    if (!canSave) return
    setIsSaving(true)
    try {
      await onSave(name.trim(), instructions.trim(), tagIds)
      onClose()
    } catch (error) {
      console.error('Failed to save section template:', error)
    } finally {
      setIsSaving(false)
    }
  }

  return (
    <form onSubmit={handleSubmit} className="flex flex-col gap-4">
      <div className="flex flex-col gap-1.5">
        <Label htmlFor={`${id}-name`}>Template Name</Label>
        <Input
          id={`${id}-name`}
          data-phone-autofocus
          autoComplete="off"
          placeholder="e.g., Upper Body Push"
          value={name}
          onChange={(event) => setName(event.target.value)}
        />
      </div>
      <div className="flex flex-col gap-1.5">
        <Label htmlFor={`${id}-instructions`}>Instructions (optional)</Label>
        <Textarea
          id={`${id}-instructions`}
          rows={2}
          placeholder="e.g., 3 rounds, warm-up sets first"
          value={instructions}
          onChange={(event) => setInstructions(event.target.value)}
          className="min-h-0"
        />
      </div>
      <div className="flex flex-col gap-1.5">
        <Label>Section Tags (optional)</Label>
        <SmartTagsInput
          selectedTagIds={tagIds}
          onChange={setTagIds}
          category="section"
          placeholder="Add section tags..."
        />
      </div>
      <DialogFooter>
        <Button variant="outline" onClick={onClose}>
          Cancel
        </Button>
        <Button type="submit" disabled={!canSave} busy={isSaving}>
          Save Template
        </Button>
      </DialogFooter>
    </form>
  )
}

/** The dialog for one section of a workout, with everything that saving it takes. Open while there is a section. */
export function SaveSectionAsTemplate({ section, onClose }: { section: WorkoutSection | null; onClose: () => void }) {
  const save = useSaveSectionTemplate()
  // Still shown while the dialog fades out.
  const [shown, setShown] = useState(section)
  if (section && section !== shown) setShown(section)
  if (!shown) return null
  return (
    <SaveSectionTemplateDialog
      open={section !== null}
      onOpenChange={onClose}
      defaultName={shown.name}
      defaultInstructions={shown.instructionsText}
      onSave={(name, instructions, tagIds) => save(shown, name, instructions, tagIds)}
    />
  )
}
