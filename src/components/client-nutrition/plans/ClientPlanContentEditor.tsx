/*
 * Picks the editor that fits the type of the plan's draft and writes each change back into that
 * draft. The draft, its setter and saving all come from the editing object of the caller; nothing
 * is kept here but the dialog for saving a recipe. A plan of days goes to StructuredClientPlan,
 * which converts the draft for the canvas editor and back. The other types share one padded
 * column.
 */
import { useMemo } from 'react'
import { StructuredPlanEditor } from '@/components/nutrition/canvas/StructuredPlanEditor'
import { MacrosPlanEditor } from '@/components/nutrition/editors/MacrosPlanEditor'
import { PlanFiles } from '@/components/nutrition/editors/PlanFiles'
import { WrittenPlanContentEditor } from '@/components/nutrition/editors/WrittenPlanContentEditor'
import { SaveAsRecipeDialog } from '@/components/nutrition/recipes/SaveAsRecipeDialog'
import type { ClientPlanEditor } from '@/hooks/client-nutrition/useClientPlanEditor'
import { recipeDraftOf } from '@/hooks/nutrition/recipeDraft'
import { useCreateRecipe } from '@/hooks/nutrition/useRecipes'
import { useDialog } from '@/hooks/useDialog'
import { editorPlanOf, macrosPlanOf } from '@/lib/client-nutrition/planDraft'
import type { ClientNutritionPlan } from '@/lib/client-nutrition/plans'
import type { OptionLabel } from '@/lib/nutrition/editorPlan'
import type { NutritionPlanContent } from '@/lib/nutrition/planContent'
import type { RecipeDraft } from '@/lib/nutrition/recipeDetails'
import { GuidelinesEditor } from './GuidelinesEditor'
import { MacroGoalPlanEditor } from './MacroGoalPlanEditor'
import { StrategyDayGoal } from './StrategyDayGoal'

interface ClientPlanContentEditorProps {
  plan: ClientNutritionPlan
  editing: ClientPlanEditor
  /** The day that a plan of days opens on, in place of its first. */
  firstDayId?: string | null
}

/** The content of a client's plan, in the editor of its type. */
export function ClientPlanContentEditor(props: ClientPlanContentEditorProps) {
  const { plan, editing } = props
  // Each editor below spreads the current draft into its change, so the plan id and type stay with
  // the new content. The macros editor hands back a whole plan, of which only the days are taken;
  // the other fields of the content, such as attachments, survive.
  const { draft, setDraft } = editing
  // Returned before the padded column, so the canvas isn't held to its width. While there is no
  // draft, the column below is rendered empty.
  if (draft?.type === 'structured') return <StructuredClientPlan {...props} />
  return (
    <div className="mx-auto max-w-5xl p-4 pb-24 phone:px-0">
      {draft?.type === 'text' && (
        <WrittenPlanContentEditor
          content={draft.content}
          onContentChange={(content) => setDraft({ ...draft, content })}
        />
      )}
      {draft?.type === 'guidelines' && (
        <GuidelinesEditor content={draft.content} onContentChange={(content) => setDraft({ ...draft, content })} />
      )}
      {draft?.type === 'macro_goal' && (
        <MacroGoalPlanEditor content={draft.content} onContentChange={(content) => setDraft({ ...draft, content })} />
      )}
      {draft?.type === 'macros' && (
        <div className="flex flex-col gap-4">
          <MacrosPlanEditor
            plan={macrosPlanOf(plan.id, draft.content, plan.name)}
            onPlanChange={({ days }) =>
              setDraft({ ...draft, content: { ...draft.content, days } as unknown as NutritionPlanContent })
            }
          />
          {draft.content.attachments && (
            <PlanFiles
              attachments={draft.content.attachments}
              onChange={(attachments) => setDraft({ ...draft, content: { ...draft.content, attachments } })}
            />
          )}
        </div>
      )}
      {draft?.type === 'none' && (
        <p className="py-16 text-center text-muted-foreground text-sm">
          Editor for "{plan.plan_type}" plans coming soon.
        </p>
      )}
    </div>
  )
}

/**
 * Kept as its own component so that its hooks run only for a plan of days.
 */
function StructuredClientPlan({ plan, editing, firstDayId }: ClientPlanContentEditorProps) {
  const { draft, setDraft, savePlan, isSaving } = editing
  // The type is checked again because the props carry a draft of any type; for another one days is
  // undefined and nothing is rendered.
  const days = draft?.type === 'structured' ? draft.plan : undefined
  // Keeps the same editor plan between renders until the days or the name change, so unrelated
  // renders don't hand the editor a new object. A change in the editor replaces the draft's days,
  // which then come back through here. Only the id and days return to the draft; the name is taken
  // from the plan each time.
  const editorPlan = useMemo(() => days && editorPlanOf(days, plan.name), [days, plan.name])
  const createRecipe = useCreateRecipe()
  const recipe = useDialog<RecipeDraft>()

  // Reads the day from the draft, so unsaved edits go into the recipe.
  async function saveAsRecipe(mealIndex: number, optionKey: OptionLabel, dayIndex: number) {
    const recipeDraft = await recipeDraftOf(plan.org_id, days?.days[dayIndex], mealIndex, optionKey)
    // Without a recipe draft the dialog stays closed.
    if (recipeDraft) recipe.show(recipeDraft)
  }

  return (
    editorPlan && (
      <>
        <StructuredPlanEditor
          embedded
          plan={editorPlan}
          persistKey={plan.id}
          firstDayId={firstDayId}
          dayNote={(day) => <StrategyDayGoal plan={plan} day={day} />}
          onPlanChange={(next) =>
            setDraft({ planId: plan.id, type: 'structured', plan: { id: next.id, days: next.days } })
          }
          onSave={() => void savePlan()}
          isSaving={isSaving}
          onSaveOptionAsRecipe={saveAsRecipe}
        />
        <SaveAsRecipeDialog {...recipe.props} initialData={recipe.subject} onSaveRecipe={createRecipe.mutateAsync} />
      </>
    )
  )
}
