import { useEffect, useState } from 'react'
import { Navigate, useLocation, useNavigate, useParams } from 'react-router'
import { PlanTemplateEditor } from '@/components/nutrition/template/PlanTemplateEditor'
import { PLAN_TEMPLATES_PATH } from '@/hooks/nutrition/usePlanTemplateEditor'
import type { EditorPlan } from '@/lib/nutrition/editorPlan'
import { isNewTemplateType } from '@/lib/nutrition/templateDraft'

/** Creates or edits one plan template. The smart builder hands over what it made as `generatedPlan` in the state. */
export default function NutritionPlanEditor() {
  const { id = null, type } = useParams()
  const generatedPlan = useGeneratedPlan()
  if (!id && !isNewTemplateType(type)) return <Navigate to={PLAN_TEMPLATES_PATH} replace />
  return <PlanTemplateEditor key={id ?? type} id={id} type={type} generatedPlan={generatedPlan} />
}

/** Taken out of the history entry at once: after a reload the editor itself brings it back if it wasn't saved. */
function useGeneratedPlan(): EditorPlan | undefined {
  const { state, pathname } = useLocation()
  const navigate = useNavigate()
  const [generatedPlan] = useState<EditorPlan | undefined>(state?.generatedPlan)
  const isInHistory = Boolean(state?.generatedPlan)
  useEffect(() => {
    if (isInHistory) navigate(pathname, { replace: true, state: null })
  }, [isInHistory, navigate, pathname])
  return generatedPlan
}
