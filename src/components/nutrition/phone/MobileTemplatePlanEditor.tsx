/*
 * Shows one day of a meal plan template at a time, under a top bar that edits the title and holds
 * saving. The plan itself belongs to the parent: edits go up as a whole new plan through
 * onPlanChange, and saving, duplicating and assigning are callbacks too. Local state is just the
 * chosen day and two sheets. The day sheet is opened by the chip here but handed to
 * MobilePlanDays, which also gets the setter for the day, so both follow the same position.
 */
import { CalendarDays, Copy, UserPlus } from 'lucide-react'
import { useState } from 'react'
import { Chip } from '@/components/ui/Chip'
import { SaveAndMore } from '@/components/ui/editing/SaveAndMore'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { MobileBuilderTopBar } from '@/components/ui/phone/MobileBuilderTopBar'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { usePlanFoods } from '@/hooks/nutrition/usePlanFoods'
import { useDialog } from '@/hooks/useDialog'
import type { EditorPlan, OptionLabel } from '@/lib/nutrition/editorPlan'
import { PlanStatusBadge } from '../template/PlanStatusBadge'
import { MobilePlanDays } from './MobilePlanDays'

interface MobileTemplatePlanEditorProps {
  plan: EditorPlan
  onPlanChange: (plan: EditorPlan) => void
  isDirty: boolean
  isSaving: boolean
  onSave: () => void
  onBack: () => void
  onSaveAsRecipe: (mealIndex: number, optionKey: OptionLabel, dayIndex: number) => void
  /**
   * Without onDuplicate and onAssign the top bar gets no onMore handler; with one of them, the
   * sheet shows that row alone.
   */
  onDuplicate?: () => void
  onAssign?: () => void
}

/** A plan template of days and meals on a phone. */
export function MobileTemplatePlanEditor({
  plan,
  onPlanChange,
  isDirty,
  isSaving,
  ...page
}: MobileTemplatePlanEditorProps) {
  const [dayPosition, setDayPosition] = useState(0)
  // The stored position may point past the end once the plan has fewer days, so it is clamped on
  // each render: position 4 with 3 days gives 2. With no days the inner minimum is -1 and the
  // outer maximum lifts it to 0, where the lookup finds nothing and the chip reads "No day".
  const dayIndex = Math.max(0, Math.min(dayPosition, plan.days.length - 1))
  const daySheet = useDialog()
  const more = useDialog()
  const findFood = usePlanFoods(plan.days)
  // Wraps a row's action so that the sheet is told to close before the action runs. The call in
  // onClick only builds the handler; nothing happens until the row is pressed.
  const closing = (act: () => void) => () => {
    more.close()
    act()
  }

  return (
    <div className="absolute inset-0 flex flex-col bg-background">
      <MobileBuilderTopBar
        onBack={page.onBack}
        backLabel="Back to meal plan templates"
        name={plan.title}
        onNameChange={(title) => onPlanChange({ ...plan, title, updatedAt: new Date() })}
        namePlaceholder="Plan name"
        trailing={
          <SaveAndMore
            saveLabel={isDirty ? 'Save plan' : 'Saved'}
            isDirty={isDirty}
            isSaving={isSaving}
            canSave={isDirty && !isSaving}
            onSave={page.onSave}
            onMore={page.onDuplicate || page.onAssign ? () => more.show() : undefined}
          />
        }
      >
        <div className="flex items-center justify-between gap-2 px-2 pb-2">
          <Chip icon={<CalendarDays />} aria-haspopup="dialog" onClick={() => daySheet.show()}>
            {plan.days[dayIndex]?.dayName ?? 'No day'}
          </Chip>
          <PlanStatusBadge status={plan.status} />
        </div>
      </MobileBuilderTopBar>
      <ViewOnlyNote right="can_edit_nutrition" className="mx-4 mt-3" />
      <MobilePlanDays
        plan={plan}
        onPlanChange={onPlanChange}
        findFood={findFood}
        dayIndex={dayIndex}
        onDayIndexChange={setDayPosition}
        daySheet={daySheet}
        onSaveAsRecipe={page.onSaveAsRecipe}
      />
      <BottomSheet {...more.props} title={plan.title} subtitle={`Meal plan template · ${plan.status}`}>
        {page.onDuplicate && (
          <SheetRow
            icon={<Copy />}
            label="Duplicate"
            sublabel="A copy in your templates, opened for editing"
            onClick={closing(page.onDuplicate)}
          />
        )}
        {page.onAssign && (
          <SheetRow
            icon={<UserPlus />}
            label="Assign to clients"
            sublabel="A client copy of this plan for each one"
            onClick={closing(page.onAssign)}
          />
        )}
      </BottomSheet>
    </div>
  )
}
