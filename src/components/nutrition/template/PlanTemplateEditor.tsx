/*
 * Loads one plan template and picks its editor: a full-window dialog or the phone editor for
 * structured plans, the shell for the other types. The state and saving come from
 * usePlanTemplateEditor and are handed down, so the editors share one page object. This component
 * adds what they have in common: assigning to clients, saving a meal as a recipe, and the record
 * dialogs. The editors start these through the actions object and don't render the dialogs
 * themselves.
 */
import { X } from 'lucide-react'
import { Suspense, useEffect } from 'react'
import { Dialog, DialogContent, DialogTitle } from '@/components/ui/Dialog'
import { RecordEditorDialogs } from '@/components/ui/editing/RecordEditorDialogs'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { AssignToClientsModal } from '@/components/ui/library/AssignToClientsModal'
import { preloadable } from '@/components/ui/preloadable'
import { Spinner } from '@/components/ui/Spinner'
import { usePhoneLayout } from '@/hooks/layout'
import { type PlanTemplateEditor as Page, usePlanTemplateEditor } from '@/hooks/nutrition/usePlanTemplateEditor'
import { useCreateRecipe } from '@/hooks/nutrition/useRecipes'
import { useDialog } from '@/hooks/useDialog'
import type { EditorPlan, OptionLabel } from '@/lib/nutrition/editorPlan'
import type { RecipeDraft } from '@/lib/nutrition/recipeDetails'
import { SaveAsRecipeDialog } from '../recipes/SaveAsRecipeDialog'
import { MainPlanNote } from './MainPlanNote'
import { PlanAllergens } from './PlanAllergens'
import { PlanEditorShell } from './PlanEditorShell'

/**
 * Loaded on demand, so its code stays out of the first bundle. As the component can suspend, it
 * has to be rendered inside a Suspense boundary.
 */
const StructuredPlanEditor = preloadable(
  async () => (await import('../canvas/StructuredPlanEditor')).StructuredPlanEditor,
)
const MobileTemplatePlanEditor = preloadable(
  async () => (await import('../phone/MobileTemplatePlanEditor')).MobileTemplatePlanEditor,
)

/**
 * Handed whole to usePlanTemplateEditor; nothing else here reads them.
 */
interface PlanTemplateEditorProps {
  id: string | null
  type?: string
  generatedPlan?: EditorPlan
}

/** One plan template, in the editor of its type. */
export function PlanTemplateEditor(props: PlanTemplateEditorProps) {
  // Called before any return, like the hooks after it, because React needs the same hooks in the
  // same order on each render.
  const page = usePlanTemplateEditor(props)
  const { editor, plan } = page
  const assigning = useDialog()
  // Carries the draft as the dialog's subject: show(draft) opens it, and the form reads the draft
  // from recipe.subject.
  const recipe = useDialog<RecipeDraft>()
  const createRecipe = useCreateRecipe()
  // Most plans are of days and meals: their editor comes at the same time as the plan.
  const isPhone = usePhoneLayout()
  // Has to stand above the loading return, or it would start only once the plan is there. When the
  // layout changes between desk and phone it runs again and fetches the other editor.
  useEffect(() => {
    const Editor = isPhone ? MobileTemplatePlanEditor : StructuredPlanEditor
    // It is asked for again when it is shown.
    Editor.preload().catch(() => {})
  }, [isPhone])

  // The error comes first, so a failed load shows the retry and not the spinner. The plan's
  // content is read only after both checks.
  if (editor.loadError) return <LoadFailed what="This plan" error={editor.loadError} onRetry={editor.reload} />
  if (editor.isLoading) return <Loading />

  // Where page.duplicate or page.assign is undefined the action is too, and the shell then leaves
  // out its button.
  const actions: TemplateActions = {
    onDuplicate: page.duplicate,
    onAssign: page.assign && (() => assigning.show()),
    // The order of the arguments differs from recipeDraftOf, which takes the day first. Both
    // indexes are numbers, so a swap would pass the type check and pick the wrong meal.
    onSaveAsRecipe: async (mealIndex, optionKey, dayIndex) => {
      // The draft is awaited, so the dialog opens a moment after the click, and not at all if
      // there is none.
      const draft = await page.recipeDraftOf(dayIndex, mealIndex, optionKey)
      if (draft) recipe.show(draft)
    },
  }
  // The dialogs are siblings of the editor, so they work the same for each plan type. Assigning
  // uses the stored plan: the text says so while there are unsaved changes, and the allergens are
  // read from page.stored, not from the edited plan.
  return (
    <>
      {plan.type === 'STRUCTURED' ? (
        <StructuredTemplate page={page} actions={actions} isPhone={isPhone} />
      ) : (
        <PlanEditorShell page={page} actions={actions} />
      )}
      {page.assign && (
        <AssignToClientsModal
          {...assigning.props}
          right="can_edit_nutrition"
          title="Assign to Clients"
          description={
            <>
              {page.isDirty
                ? 'Creates a client copy of this plan as it was last saved, without your unsaved changes, for each selected client.'
                : 'Creates a client copy of this plan for each selected client.'}
              <PlanAllergens plans={page.stored ? [page.stored] : []} />
            </>
          }
          onAssign={page.assign}
          extra={<MainPlanNote />}
        />
      )}
      <SaveAsRecipeDialog {...recipe.props} initialData={recipe.subject} onSaveRecipe={createRecipe.mutateAsync} />
      <RecordEditorDialogs
        editor={editor}
        needsName={plan.title.trim() === ''}
        namePlaceholder="Plan name"
        onSave={(name) => page.savePlan({ navigateAfter: false, nameOverride: name })}
      />
    </>
  )
}

/**
 * What the editors can ask of the page around them. The phone editor gets the whole object spread
 * as props, so a renamed member must be renamed there too.
 */
export interface TemplateActions {
  /** Only stored templates can be copied. */
  onDuplicate?: () => void
  /**
   * Opens the choice of clients; the assigning itself happens when that dialog calls page.assign.
   */
  onAssign?: () => void
  onSaveAsRecipe: (mealIndex: number, optionKey: OptionLabel, dayIndex: number) => void
}

/**
 * Used while the plan loads and again as the Suspense fallback, so the spinner stays the same from
 * one wait to the next.
 */
const Loading = () => (
  <div className="flex h-[60vh] items-center justify-center">
    <Spinner label="Loading plan" className="size-6" />
  </div>
)

/** Fills the window on a desk. Only its own button closes it, as the page beneath has nothing to show. */
function StructuredTemplate({ page, actions, isPhone }: { page: Page; actions: TemplateActions; isPhone: boolean }) {
  // The phone editor isn't wrapped in a dialog, so going back is its own task, through onBack.
  if (isPhone) {
    return (
      <Suspense fallback={<Loading />}>
        <MobileTemplatePlanEditor
          plan={page.plan}
          onPlanChange={page.setPlan}
          isDirty={page.isDirty}
          isSaving={page.isSaving}
          onSave={() => page.savePlan()}
          onBack={page.back}
          {...actions}
        />
      </Suspense>
    )
  }
  // The dialog is open for as long as it is mounted and has no onOpenChange, so closing it means
  // leaving through page.back.
  return (
    <Dialog open>
      <DialogContent
        hideClose
        data-fills-screen
        aria-describedby={undefined}
        onOpenAutoFocus={focusEditor}
        onInteractOutside={(event) => event.preventDefault()}
        onEscapeKeyDown={(event) => {
          // Stops the dialog's own handling of Escape. A real key press has isTrusted set and does
          // nothing more, so a stray Escape can't leave the editor; an event sent by script goes
          // back.
          event.preventDefault()
          // Android's back gesture arrives as this key, but nobody pressed it.
          if (!event.isTrusted) page.back()
        }}
        className="flex h-[95dvh] max-h-none w-[95vw] max-w-none flex-col gap-0 overflow-hidden p-0 [@media(max-height:500px)]:h-dvh [@media(max-height:500px)]:rounded-none"
      >
        <DialogTitle className="sr-only">Nutrition plan editor</DialogTitle>
        <button
          type="button"
          aria-label="Close editor"
          onClick={page.back}
          className="absolute top-2.5 right-3 z-10 flex size-9 items-center justify-center rounded-control text-muted-foreground hover:bg-accent touch:size-11"
        >
          <X className="size-4.5" aria-hidden />
        </button>
        <Suspense fallback={<Loading />}>
          <StructuredPlanEditor
            plan={page.plan}
            onPlanChange={page.setPlan}
            onSave={() => void page.savePlan()}
            isSaving={page.isSaving}
            onSaveOptionAsRecipe={actions.onSaveAsRecipe}
            onDuplicate={actions.onDuplicate}
            onAssign={actions.onAssign}
          />
        </Suspense>
      </DialogContent>
    </Dialog>
  )
}

/** Otherwise the first button takes the focus. */
function focusEditor(event: Event) {
  // Cancels the dialog's default focus and gives it to the dialog's container, so the keyboard
  // still starts inside it. preventScroll keeps the view where it is.
  event.preventDefault()
  ;(event.currentTarget as HTMLElement).focus({ preventScroll: true })
}
