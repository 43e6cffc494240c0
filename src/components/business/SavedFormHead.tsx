import { Save } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import type { useStoredForm } from '@/hooks/business/useStoredForm'

interface SavedFormHeadProps {
  title: string
  description: string
  saveLabel: string
  form: Pick<ReturnType<typeof useStoredForm>, 'isDirty' | 'save'>
}

/** The head of a section that is one form. Leaving the section asks about unsaved changes. */
export const SavedFormHead = ({ title, description, saveLabel, form: { isDirty, save } }: SavedFormHeadProps) => (
  <div className="flex items-center justify-between gap-3 phone:flex-col phone:items-stretch">
    <UnsavedChangesGuard when={isDirty} onSave={async () => save()} />
    <div>
      {/* On a phone the section's picker right above says it. */}
      <h2 className="font-semibold text-subtitle phone:sr-only">{title}</h2>
      <p className="text-dense text-muted-foreground">{description}</p>
    </div>
    <Button disabled={!isDirty} onClick={save}>
      <Save />
      {saveLabel}
    </Button>
  </div>
)
