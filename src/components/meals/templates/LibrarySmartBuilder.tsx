import { useNavigate } from 'react-router'
import { useSmartBuilderLibrary } from '@/hooks/meals/useSmartBuilderLibrary'
import type { DialogProps } from '@/hooks/useDialog'
import { SmartBuilderModal } from '../smart/SmartBuilderModal'

/** The plan builder for a new template, which opens in the plan editor. */
export function LibrarySmartBuilder(dialog: DialogProps) {
  const navigate = useNavigate()
  return (
    <SmartBuilderModal
      {...dialog}
      {...useSmartBuilderLibrary()}
      onSave={(generatedPlan) => navigate('/nutrition/plan/new/structured', { state: { generatedPlan } })}
    />
  )
}
