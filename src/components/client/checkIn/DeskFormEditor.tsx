/*
 * Lays the form editor out for a wide screen: title bar with preview, template picker with its
 * notice, the questions, and a footer with the actions. It holds no state; what it shows is read
 * from editor, and presses go back through the callbacks of ClientFormEditor. Loading a template
 * changes only the editor state, and storing waits for the Save button in the footer.
 */
import { Eye } from 'lucide-react'
import { Link } from 'react-router'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { DialogBar, DialogClose } from '@/components/ui/Dialog'
import { UndoNotice } from '@/components/ui/editing/UndoNotice'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { pluralize } from '@/lib/base/text'
import { CLIENT_FORM_TITLES } from '@/lib/client/clientForms'
import { type ClientFormLayoutProps, FormCanvas } from './FormCanvas'
import { FormTemplatePicker } from './FormTemplatePicker'

/**
 * editor and breadcrumb are split off, and the remaining props travel on to FormCanvas, which
 * takes category and orgId from them.
 */
export function DeskFormEditor({ editor, breadcrumb, ...layout }: ClientFormLayoutProps & { breadcrumb?: string }) {
  const { category, subtitle, saveLabel, onSave, onPreview, onSaveAsTemplate } = layout
  const { isSaving, canSave, questionCount, match, matchLabel, notice } = editor
  // A notice takes the place of the standing hint, and its undo is offered only while
  // editor.canUndo holds. During a save the canvas is inert, so questions cannot be changed by
  // pointer or keyboard, and Cancel is disabled too. A form with 0 questions cannot become a
  // template. The badge waits for isReady, as the count means nothing before the form is loaded.
  return (
    <>
      {breadcrumb && <p className="-mb-1 shrink-0 px-5 pt-2 text-caption text-muted-foreground">{breadcrumb}</p>}
      <DialogBar
        title={CLIENT_FORM_TITLES[category]}
        description={subtitle}
        action={
          <Button variant="outline" size="sm" onClick={onPreview}>
            <Eye />
            Preview
          </Button>
        }
      />
      <ViewOnlyNote right="can_respond_check_ins" className="mx-5 mt-3" />
      <div className="flex shrink-0 flex-wrap items-start gap-x-4 gap-y-2 border-border border-b px-5 py-3">
        <div className="min-w-0 grow basis-80">
          <FormTemplatePicker editor={editor} />
          {notice ? (
            <UndoNotice
              className="mt-1.5"
              text={notice}
              onUndo={editor.canUndo ? editor.undo : undefined}
              onDismiss={editor.dismissNotice}
            />
          ) : (
            <p className="mt-1 text-caption text-muted-foreground">
              Loading a template replaces this client's form on screen. Nothing changes for the client until you press
              Save.
            </p>
          )}
        </div>
        {editor.isReady && (
          <Badge variant={match ? 'neutral' : 'primary'} className="mt-6 h-auto min-h-5.5 whitespace-normal">
            {matchLabel} · {pluralize(questionCount, 'question')}
          </Badge>
        )}
      </div>
      <div inert={isSaving} className="min-h-0 flex-1">
        <FormCanvas editor={editor} {...layout} />
      </div>
      <div data-pinned className="flex shrink-0 flex-wrap items-center gap-2 border-border border-t px-5 py-3">
        <Button variant="outline" disabled={isSaving || questionCount === 0} onClick={onSaveAsTemplate}>
          Save as template...
        </Button>
        <Button asChild variant="link">
          <Link to="/forms">Manage templates</Link>
        </Button>
        <span className="grow" />
        <DialogClose asChild>
          <Button variant="outline" disabled={isSaving}>
            Cancel
          </Button>
        </DialogClose>
        <Button disabled={!canSave} busy={isSaving} onClick={onSave}>
          {isSaving ? 'Saving...' : saveLabel}
        </Button>
      </div>
    </>
  )
}
