/*
 * A panel that lists the saved column layouts and stores the current one under a typed name.
 * Applying and saving both go through the layout object passed in; the only state here is the text
 * of the name box. Enter and the Save button lead to the same save function.
 */
import { type KeyboardEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import type { DailyDataLayoutState } from '@/hooks/daily-data/useDailyDataLayout'

interface LayoutTemplatesMenuProps {
  layout: DailyDataLayoutState
  firstName: string
  onClose: () => void
}

/** Saved layouts to apply, and a name to save this one under. */
export function LayoutTemplatesMenu({ layout, firstName, onClose }: LayoutTemplatesMenuProps) {
  const { templates, templatesFailure, savingTemplate } = layout
  const [name, setName] = useState('')
  // A name of blanks alone does not count, so "   " leaves Save disabled. The trimming is for this
  // test only: the text goes to saveAsTemplate as it was typed.
  const canSave = name.trim() !== '' && !savingTemplate

  async function save() {
    // The Enter key does not pass through the disabled button, so the condition has to be tested
    // again here. Otherwise Enter could save an empty name or start a second save during the
    // first.
    if (!canSave) return
    // The name is kept aside because the box is emptied before the request ends. If "Cut" fails,
    // it returns to an empty box; if the coach has meanwhile typed "Bulk", that text stays. The
    // catch also ends the rejection, so callers need not handle one.
    const typed = name
    setName('')
    // After a failure the coach need not type it again.
    await layout.saveAsTemplate(typed).catch(() => setName((now) => now || typed))
  }

  function handleKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Enter') return
    // Keeps Enter from also submitting a form that may surround the menu.
    event.preventDefault()
    void save()
  }

  return (
    <div
      data-testid="dd-templates-menu"
      className="flex flex-col gap-1.5 rounded-card border border-border bg-muted/40 p-2.5"
    >
      <p className="font-semibold text-dense">Templates</p>
      {templatesFailure && (
        <LoadFailed
          inline
          what="Templates"
          busy={templatesFailure.isFetching}
          onRetry={() => templatesFailure.refetch()}
        />
      )}
      {!templatesFailure && templates.length === 0 && (
        <p className="text-caption text-muted-foreground">No templates yet. Save the current layout below.</p>
      )}
      <div className="max-h-40 overflow-y-auto">
        {templates.map((template) => (
          <button
            key={template.id}
            type="button"
            data-testid={`dd-template-apply-${template.id}`}
            onClick={() => {
              // The menu closes at once, without waiting for the result of applyTemplate.
              layout.applyTemplate(template)
              onClose()
            }}
            className="block w-full rounded-control px-2 py-1 text-left hover:bg-accent touch:min-h-11"
          >
            <span className="wrap-anywhere block text-dense">Apply “{template.name}”</span>
            <span className="block text-caption text-muted-foreground">Copied to {firstName} as a custom layout</span>
          </button>
        ))}
      </div>
      <div className="flex gap-1.5">
        <Input
          data-testid="dd-template-name"
          aria-label="Template name"
          placeholder="Save current as template"
          maxLength={200}
          className="h-8 text-dense"
          value={name}
          onChange={(event) => setName(event.target.value)}
          onKeyDown={handleKeyDown}
        />
        <Button size="sm" data-testid="dd-template-save" disabled={!canSave} busy={savingTemplate} onClick={save}>
          Save
        </Button>
      </div>
      <p className="text-caption text-muted-foreground">
        Rename or delete templates in Client Input & Forms → Coaching Data → Daily Logs.
      </p>
    </div>
  )
}
