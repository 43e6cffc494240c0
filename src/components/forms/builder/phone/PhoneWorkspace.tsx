/*
 * Lays out the form builder on a phone: the form fills the screen, one sheet over it adds
 * questions and another changes the selected one. Cards and the floating button open the palette
 * with a hint and perhaps a place, and what is picked there goes through the shared edits object.
 * The selection lives in that object too, while each sheet keeps its own open state, so opening or
 * closing the settings has to change both. After adding or revealing a question the view scrolls
 * to it.
 */
import { memo, useEffect, useMemo, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import { BUILDER_SHEET_BOTTOM_OFFSET } from '@/components/ui/phone/MobileBuilderTopBar'
import { keepKeyboardOpen } from '@/components/ui/phone/phoneKeyboard'
import { useEditedForm } from '@/hooks/forms/builder/useFormStructureEditor'
import { useDialog } from '@/hooks/useDialog'
import { useLastGiven } from '@/hooks/useLastGiven'
import type { NewGroupInfo } from '@/lib/forms/builder/itemEdits'
import type { NewFormField } from '@/lib/forms/questionKinds'
import type { FormItemPosition } from '@/lib/forms/structure'
import { BuilderDragDrop } from '../BuilderDragDrop'
import { questionSelector, scrollToBlock } from '../itemFocus'
import { QuestionPalette } from '../palette/QuestionPalette'
import { itemKindLabel } from '../settings/settingsTitle'
import { FollowForm, selectedSettings, type WorkspaceLayoutProps } from '../workspaceLayout'
import { MobileFormCanvas } from './MobileFormCanvas'

/** A sheet takes this long to leave, and a question scrolled to before that can be covered by it. */
const AFTER_SHEET_MS = 400

/**
 * The hint becomes the palette's subtitle. A missing place means the new question goes to the end
 * of the form.
 */
interface PaletteTarget {
  hint: string
  place?: FormItemPosition
}

/** The form as cards, with the palette and the question settings in sheets. */
export const PhoneWorkspace = memo(function PhoneWorkspace({
  fabContainer,
  ...layout
}: WorkspaceLayoutProps & { fabContainer?: HTMLElement | null }) {
  const { edits, actions, workspaceRef } = layout
  const settingsSheet = useDialog()
  const palette = useDialog<PaletteTarget>()

  const { show: showSettings } = settingsSheet
  const { show: showPalette } = palette
  // Memoized so the canvas receives the same two functions until edits or one of the show
  // functions changes.
  const { editField, openPalette } = useMemo(
    () => ({
      editField(fieldId: string) {
        // Opening takes both steps: SettingsSheet stays shut while no question is selected, even
        // when it has been told to show.
        edits.setSelectedFieldId(fieldId)
        showSettings()
      },
      openPalette(hint: string, place?: FormItemPosition) {
        // Has to run in the tap itself, before the sheet is shown. Phone browsers may refuse to
        // raise the keyboard for a focus that comes later, and the palette's search field takes
        // its focus once the sheet opens.
        keepKeyboardOpen()
        showPalette({ hint, place })
      },
    }),
    [edits, showSettings, showPalette],
  )

  // Holds the pending second scroll of add, in a ref because changing it needs no new render.
  const afterSheet = useRef<ReturnType<typeof setTimeout>>(undefined)
  // Leaving the builder within the delay would otherwise let the scroll run after the workspace is
  // gone.
  useEffect(() => () => clearTimeout(afterSheet.current), [])

  // Clears the selection along with the open state, so the form no longer marks a question as
  // selected once its settings are closed.
  function closeSettings() {
    settingsSheet.close()
    edits.setSelectedFieldId(null)
  }

  // Takes one or more questions from the palette, with group details when they belong together.
  // Dropped questions do not pass here: BuilderDragDrop calls edits.addQuestions directly, without
  // closing a sheet or scrolling.
  function add(items: NewFormField[], group?: NewGroupInfo) {
    palette.close()
    // Without a place a question goes to the end, also while another one is selected.
    if (!palette.subject?.place) edits.setSelectedFieldId(null)
    // With several questions added at once, the view goes to the first of them. When nothing was
    // added there is nothing to scroll to.
    const [first] = edits.addQuestions(items, palette.subject?.place, group)
    if (!first) return
    scrollToBlock(questionSelector(first.id), 'center')
    // The first scroll runs while the sheet is still leaving; this one repeats it 400 ms later,
    // when the sheet no longer covers the question.
    afterSheet.current = setTimeout(() => scrollToBlock(questionSelector(first.id), 'center'), AFTER_SHEET_MS)
  }

  // Leads from the palette to a question already in the form. It selects the question without
  // opening its settings, and asks for the question's step before scrolling to it.
  function reveal(fieldId: string) {
    palette.close()
    edits.setSelectedFieldId(fieldId)
    actions.showStepOf(fieldId)
    scrollToBlock(questionSelector(fieldId), 'center')
  }

  // A fabContainer of null leaves the floating button out, while undefined still renders it, just
  // without a container of its own.
  return (
    <div
      ref={workspaceRef}
      data-testid="mobile-form-workspace"
      className="pr-[max(0.75rem,var(--safe-right))] pl-[max(0.75rem,var(--safe-left))]"
    >
      <BuilderDragDrop edits={edits} onAdd={edits.addQuestions}>
        <FollowForm edits={edits}>
          {(builder) => (
            <MobileFormCanvas
              builder={builder}
              formDescription={layout.formDescription}
              onUpdateFormDescription={layout.onUpdateFormDescription}
              actions={actions}
              onEditField={editField}
              onOpenPalette={openPalette}
            />
          )}
        </FollowForm>
      </BuilderDragDrop>

      <SettingsSheet open={settingsSheet.props.open} onClose={closeSettings} layout={layout} />
      <BottomSheet
        {...palette.props}
        data-testid="mobile-form-palette-sheet"
        height="full"
        showClose
        autoFocusSearch
        title="Add a question"
        subtitle={palette.subject?.hint}
        bodyClassName="px-0"
      >
        <QuestionPalette
          formCategory={layout.formCategory}
          categories={layout.categories}
          // Nothing changes the form while the sheet covers it.
          fields={edits.current().fields}
          onAdd={add}
          onReveal={reveal}
        />
      </BottomSheet>

      {fabContainer !== null && (
        <FloatingActionButton
          label="Add question"
          testId="mobile-form-fab"
          bottom={BUILDER_SHEET_BOTTOM_OFFSET}
          container={fabContainer}
          onClick={() => openPalette('Adds at the end of the form')}
        />
      )}
    </div>
  )
})

/**
 * Here open is no more than the request to show the sheet; a selected question is needed as well.
 * Done and the sheet's own dismissal both end in onClose.
 */
interface SettingsSheetProps {
  open: boolean
  onClose: () => void
  layout: WorkspaceLayoutProps
}

/**
 * Reads the edited form itself through useEditedForm. If the selected question disappears while
 * open is still true, the sheet closes with it.
 */
function SettingsSheet({ open, onClose, layout }: SettingsSheetProps) {
  const builder = useEditedForm(layout.edits)
  // Closing lets go of the question, and the sheet still shows it while it slides away.
  const shown = useLastGiven(builder.selectedField ? builder : null)
  // Taken from the last shown state instead of the live one, so title, subtitle and body stay
  // together during the closing slide. An empty label shows as "New question".
  const field = shown?.selectedField
  return (
    <BottomSheet
      open={open && builder.selectedField !== undefined}
      onOpenChange={onClose}
      data-testid="mobile-form-settings-sheet"
      height="full"
      showClose
      // Only a question without a text has a field that asks for the cursor.
      autoFocusSearch
      title={field?.label || 'New question'}
      subtitle={field && itemKindLabel(field)}
      bodyClassName="px-5 pb-8"
      footer={
        <Button className="w-full" data-testid="mobile-form-settings-done" onClick={onClose}>
          Done
        </Button>
      }
    >
      {shown && selectedSettings(shown, layout)}
    </BottomSheet>
  )
}
