/*
 * Fits the form editor to a phone: the top bar renames and saves, the questions scroll below it,
 * and the remaining actions sit in two bottom sheets. The form itself lives in the editor state
 * passed in, while this component keeps only which sheet is open and where the floating button
 * goes. Choosing a template can start from the line under the bar or from the "more" sheet, and
 * both open the same TemplateSheet.
 */
import { BookTemplate, Check, ChevronDown, Eye, FilePlus, FolderCog, Save } from 'lucide-react'
import { use, useState } from 'react'
import { useNavigate } from 'react-router'
import { DialogTitle } from '@/components/ui/Dialog'
import { SaveAndMore } from '@/components/ui/editing/SaveAndMore'
import { UndoNotice } from '@/components/ui/editing/UndoNotice'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { BUILDER_FAB_BOTTOM_OFFSET, MobileBuilderTopBar } from '@/components/ui/phone/MobileBuilderTopBar'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { LeaveScopes, leavePage } from '@/hooks/editing/leavePage'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import { BLANK_FORM, CLIENT_FORM_TITLES } from '@/lib/client/clientForms'
import { summarizeFormQuestions } from '@/lib/forms/questions'
import { type ClientFormLayoutProps, FormCanvas } from './FormCanvas'
import { BLANK_ENTRY } from './FormTemplatePicker'

/** The whole screen of a phone: name, questions, and everything else in sheets. */
export function PhoneFormEditor(props: ClientFormLayoutProps) {
  const { editor, category, orgId, subtitle, saveLabel, onSave, onClose } = props
  const { isSaving, isDirty, canSave, loadedLabel, matchLabel, questionCount, notice } = editor
  // The last scope in the context is taken as that of the surrounding dialog. The back button
  // hands it to leavePage along with onClose, so that unsaved changes are asked about before
  // closing.
  const dialogScope = use(LeaveScopes).at(-1)
  // State instead of a ref, because the element does not exist in the first render. The setter is
  // used as the ref callback: React calls it with the mounted div, which renders again and gives
  // FormCanvas the element in place of null.
  const [fabContainer, setFabContainer] = useState<HTMLElement | null>(null)
  const more = useDialog()
  const templates = useDialog()

  // The bottom padding leaves room under the last question, so the floating button does not cover
  // it. Its container sits outside the scrolling, inert part, so it neither scrolls away nor
  // becomes inert with it during a save. The subtitle is hidden on screens up to 499px high, to
  // leave that space to the questions.
  return (
    <>
      <DialogTitle className="sr-only">{CLIENT_FORM_TITLES[category]}</DialogTitle>
      <MobileBuilderTopBar
        onBack={() => leavePage(onClose, dialogScope)}
        backLabel="Close"
        name={editor.name}
        onNameChange={editor.rename}
        namePlaceholder="Form name"
        nameMaxLength={200}
        trailing={
          <SaveAndMore
            saveLabel={saveLabel}
            isDirty={isDirty}
            isSaving={isSaving}
            canSave={canSave}
            onSave={onSave}
            onMore={() => more.show()}
          />
        }
      />
      <ViewOnlyNote right="can_respond_check_ins" className="mx-4 mt-3 mb-2" />
      <div className="shrink-0 border-border border-b bg-card px-4 py-2">
        <p className="wrap-anywhere text-muted-foreground text-xs [@media(max-height:499px)]:hidden">{subtitle}</p>
        <button
          type="button"
          onClick={() => templates.show()}
          className="flex min-h-11 w-full items-center gap-1.5 text-left font-medium text-sm"
        >
          <span className="wrap-anywhere min-w-0">
            {editor.isReady
              ? `${loadedLabel ? `${loadedLabel} loaded` : matchLabel} · ${pluralize(questionCount, 'question')}`
              : 'Templates'}
          </span>
          <ChevronDown className="size-4 shrink-0 text-muted-foreground" aria-hidden="true" />
        </button>
        {notice && (
          <UndoNotice
            text={notice}
            onUndo={editor.canUndo ? editor.undo : undefined}
            onDismiss={editor.dismissNotice}
          />
        )}
      </div>
      <div
        inert={isSaving}
        className="min-h-0 flex-1 overflow-y-auto overscroll-contain bg-background"
        style={{ paddingBottom: BUILDER_FAB_BOTTOM_OFFSET }}
      >
        <FormCanvas editor={editor} category={category} orgId={orgId} phone fabContainer={fabContainer} />
      </div>
      <div ref={setFabContainer} />
      <MoreSheet {...props} {...more.props} onChooseTemplate={() => templates.show()} />
      <TemplateSheet editor={editor} {...templates.props} />
    </>
  )
}

/**
 * The rest named sheet still holds layout props such as onSave besides the dialog's own, which is
 * why open and onOpenChange are handed to BottomSheet one by one instead of being spread.
 */
function MoreSheet({
  editor,
  category,
  client,
  onPreview,
  onSaveAsTemplate,
  onChooseTemplate,
  ...sheet
}: ClientFormLayoutProps & DialogProps & { onChooseTemplate: () => void }) {
  const navigate = useNavigate()
  const { matchLabel, questionCount, isDirty, isSaving } = editor
  // Makes a click handler that closes this sheet before it acts. The order matters for actions
  // that open something else: "Start from a template" shows the other sheet, which should not end
  // up on top of this one.
  const closing = (act: () => void) => () => {
    sheet.onOpenChange(false)
    act()
  }
  // The subtitle joins match, count and state, for example "Weekly · 3 questions · Unsaved
  // changes"; the last part is dropped when nothing is dirty.
  return (
    <BottomSheet
      open={sheet.open}
      onOpenChange={sheet.onOpenChange}
      title={CLIENT_FORM_TITLES[category]}
      subtitle={`${matchLabel} · ${pluralize(questionCount, 'question')}${isDirty ? ' · Unsaved changes' : ''}`}
    >
      <SheetRow icon={<Eye />} label="Preview" sublabel="What the client sees" onClick={closing(onPreview)} />
      <SheetRow
        icon={<BookTemplate />}
        label="Start from a template"
        sublabel="Replaces the form on screen until you save"
        onClick={closing(onChooseTemplate)}
      />
      <SheetRow
        icon={<Save />}
        label="Save as template"
        sublabel={`${client.full_name} keeps their own form`}
        disabled={isSaving || questionCount === 0}
        onClick={closing(onSaveAsTemplate)}
      />
      <SheetRow
        icon={<FolderCog />}
        label="Manage templates"
        sublabel="Opens Forms"
        onClick={closing(() => navigate('/forms'))}
      />
    </BottomSheet>
  )
}

/**
 * After editor is taken out only the dialog props remain, so they can be spread. The text repeats
 * the desk layout's promise that loading alone changes nothing for the client.
 */
function TemplateSheet({ editor, ...sheet }: Pick<ClientFormLayoutProps, 'editor'> & DialogProps) {
  const { templates, match, matchLabel, load } = editor
  // Returns the handler for one row, which closes the sheet and then loads. The blank row passes
  // BLANK_FORM where the others pass a template id.
  const choose = (choice: string) => () => {
    sheet.onOpenChange(false)
    load(choice)
  }
  return (
    <BottomSheet {...sheet} title="Start from a template" subtitle={matchLabel}>
      <p className="px-2 pb-2 text-muted-foreground text-sm">
        Loading a template replaces this client's form on screen. Nothing changes for the client until you press Save.
      </p>
      {templates.data?.map((template) => (
        <SheetRow
          key={template.id}
          icon={<BookTemplate />}
          label={template.name}
          sublabel={summarizeFormQuestions(template.fields_json)}
          selected={template.id === match?.id}
          trailing={template.id === match?.id && <Check className="size-5 text-primary" />}
          onClick={choose(template.id)}
        />
      ))}
      {templates.data?.length === 0 && (
        <p className="px-2 py-3 text-muted-foreground text-sm">No templates of this kind yet.</p>
      )}
      <SheetRow icon={<FilePlus />} {...BLANK_ENTRY} onClick={choose(BLANK_FORM)} />
    </BottomSheet>
  )
}
