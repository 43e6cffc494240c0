/*
 * Presents three ways to a new plan template and leads on from the one chosen. Two of them go to
 * an editor route, while the smart way opens a second dialog on the same page, once this one has
 * closed.
 */
import { FileText } from 'lucide-react'
import { Suspense } from 'react'
import { useNavigate } from 'react-router'
import { BUILT_PLAN, DETAILED_PLAN, type PlanWay, PlanWaysDialog } from '@/components/nutrition/PlanWaysDialog'
import { preloadable } from '@/components/ui/preloadable'
import { type DialogProps, useDialog } from '@/hooks/useDialog'

/**
 * Loaded apart from this module: early when onNear reports the smart way, otherwise on first
 * render. Suspense covers the wait.
 */
const LibrarySmartBuilder = preloadable(async () => (await import('./LibrarySmartBuilder')).LibrarySmartBuilder)

/**
 * Except for 'smart', a key becomes the last part of the route, as in /nutrition/plan/new/text, so
 * renaming one changes the address.
 */
type Choice = 'structured' | 'smart' | 'text'

const WAYS: PlanWay<Choice>[] = [
  { key: 'structured', ...DETAILED_PLAN },
  { key: 'smart', ...BUILT_PLAN, badge: 'Beta' },
  {
    key: 'text',
    label: 'Written Plan',
    description: 'Write guidelines freely or upload PDFs/images. Client views as-is.',
    action: 'Create Plan',
    icon: FileText,
  },
]

/** One dialog has left when the next one comes. */
const BETWEEN_DIALOGS_MS = 150

/** The ways to a new plan template. */
export function CreatePlanChooser({ open, onOpenChange }: DialogProps) {
  const navigate = useNavigate()
  const builder = useDialog()

  function choose(type: Choice) {
    onOpenChange(false)
    if (type === 'smart') setTimeout(builder.show, BETWEEN_DIALOGS_MS)
    else navigate(`/nutrition/plan/new/${type}`)
  }

  return (
    <>
      <PlanWaysDialog
        open={open}
        onOpenChange={onOpenChange}
        description="Choose how you want to create your nutrition plan"
        ways={WAYS}
        onChoose={choose}
        onNear={(type) => type === 'smart' && void LibrarySmartBuilder.preload()}
      />
      <Suspense>{builder.wasOpened && <LibrarySmartBuilder {...builder.props} />}</Suspense>
    </>
  )
}
