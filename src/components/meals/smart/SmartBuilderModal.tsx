/*
 * Runs a dialog in two stages: settings first, then a review of the built plan. The single state
 * that tells them apart is `reviewed` from `useSmartBuilder`: while it is null, the title, body,
 * submit label and footer belong to the settings, and afterwards to the review. The same submit
 * button therefore first creates a plan and later hands it to `onSave`. The cancel button of the
 * review leads back to the settings instead of closing.
 */
import { Sparkles } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { FormDialog } from '@/components/ui/FormDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Spinner } from '@/components/ui/Spinner'
import { type SmartBuilderClientContext, type SmartBuilderInput, useSmartBuilder } from '@/hooks/meals/useSmartBuilder'
import type { DialogProps } from '@/hooks/useDialog'
import type { EditorPlan } from '@/lib/nutrition/editorPlan'
import { BuilderSettings } from './BuilderSettings'
import { PlanReview } from './PlanReview'
import { ReviewTags, reviewTitle } from './ReviewTags'

export type { SmartBuilderClientContext }

export interface SmartBuilderModalProps extends DialogProps, SmartBuilderInput {
  /** Rejects when it failed: the dialog then says so and stays open. Otherwise it closes. */
  onSave: (plan: EditorPlan, title: string) => unknown
}

/** Builds a plan of meals from targets, diets and allergies: for a client, or without one for the library. */
export const SmartBuilderModal = resetOnClose(function SmartBuilder(props: SmartBuilderModalProps) {
  const { open, onOpenChange, client, onSave } = props
  const builder = useSmartBuilder(props)
  const { reviewed, planTitle } = builder

  // Serves both stages. Without a reviewed plan, `plan` is falsy, so the press builds one and
  // returns false, because nothing has been saved and the result still has to be looked at. With
  // one, the promise of `onSave` is returned rather than dropped, so that its rejection reaches
  // the dialog, which shows the `failed` text.
  async function submit() {
    const plan = reviewed && builder.generatedPlan()
    if (plan) return onSave(plan, planTitle)
    await builder.create()
    return false
  }

  return (
    <FormDialog
      open={open}
      onOpenChange={onOpenChange}
      size="wide"
      icon={reviewed ? undefined : <Sparkles />}
      title={reviewed ? reviewTitle(reviewed, client?.name) : 'Smart Builder'}
      description={
        reviewed ? <ReviewTags built={reviewed} /> : client ? aboutClient(client) : 'Template for the library'
      }
      isDirty={builder.isDirty}
      autoFocus={false}
      canSubmit={reviewed !== null || builder.canCreate}
      right="can_edit_nutrition"
      onSubmit={submit}
      submitLabel={
        reviewed ? (
          'Save plan'
        ) : (
          <>
            <Sparkles />
            Create plan
          </>
        )
      }
      failed="Could not save the plan. Please try again."
      footerAction={!reviewed && <LibraryState {...props} />}
      cancelButton={
        reviewed ? (
          <Button variant="outline" onClick={builder.backToSettings}>
            Settings
          </Button>
        ) : undefined
      }
    >
      {reviewed ? <PlanReview built={reviewed} onChange={builder.changePlan} /> : <BuilderSettings builder={builder} />}
      {builder.isBuilding && (
        <div className="absolute inset-0 z-10 flex items-center justify-center gap-2.5 bg-card/80 font-medium text-sm">
          <Spinner />
          Building the plan…
        </div>
      )}
    </FormDialog>
  )
})

/**
 * A client "Ann" with the limitations "nuts" and "lactose" gives "Ann · nuts · lactose"; without
 * limitations the name stands alone.
 */
const aboutClient = ({ name, limitations = [] }: SmartBuilderClientContext) => [name, ...limitations].join(' · ')

/**
 * Loading goes before failure, so a retry in progress shows the spinner and not the old error.
 * With neither, nothing is rendered.
 */
function LibraryState({ isLoadingLibrary, onRetryLibrary }: SmartBuilderInput) {
  if (isLoadingLibrary) {
    return (
      <span className="flex items-center gap-2 text-muted-foreground text-xs">
        <Spinner />
        Loading the recipe library…
      </span>
    )
  }
  return onRetryLibrary && <LoadFailed inline what="The recipe library" onRetry={onRetryLibrary} />
}
