import { useSmartBuilderLibrary } from '@/hooks/meals/useSmartBuilderLibrary'
import type { DialogProps } from '@/hooks/useDialog'
import { useLeadOn } from '@/hooks/useLeadOn'
import { SmartBuilderModal } from '../smart/SmartBuilderModal'

/** The plan builder for a new template, which opens in the plan editor. */
export function LibrarySmartBuilder(dialog: DialogProps) {
  const navigate = useLeadOn()
  return (
    <SmartBuilderModal
      {...dialog}
      {...useSmartBuilderLibrary()}
      onSave={(generatedPlan) => navigate('/nutrition/plan/new/structured', { state: { generatedPlan } })}
    />
  )
}
