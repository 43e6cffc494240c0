import { ArrowRight, FileText, type LucideIcon, Sparkles, UtensilsCrossed } from 'lucide-react'
import { Suspense } from 'react'
import { useNavigate } from 'react-router'
import { Badge } from '@/components/ui/Badge'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { preloadable } from '@/components/ui/preloadable'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'

const LibrarySmartBuilder = preloadable(async () => (await import('./LibrarySmartBuilder')).LibrarySmartBuilder)

type Choice = 'structured' | 'smart' | 'text'

const CHOICES: {
  type: Choice
  label: string
  description: string
  action: string
  icon: LucideIcon
  badge?: string
}[] = [
  {
    type: 'structured',
    label: 'Detailed Plan',
    description: 'Build days, meals, and ingredients with full macro tracking and alternatives.',
    action: 'Create Plan',
    icon: UtensilsCrossed,
  },
  {
    type: 'smart',
    label: 'Smart Builder',
    description: 'Configure targets and let the system build your plan using matched recipes.',
    action: 'Start Building',
    icon: Sparkles,
    badge: 'Beta',
  },
  {
    type: 'text',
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
      <Dialog open={open} onOpenChange={onOpenChange}>
        <DialogContent hideClose className={cn(BARRED_DIALOG_CLASS, 'max-w-210')}>
          <DialogBar title="Create Nutrition Plan" description="Choose how you want to create your nutrition plan" />
          <div className="grid gap-3 overflow-y-auto p-5 sm:grid-cols-3 phone:p-4">
            {CHOICES.map(({ type, label, description, action, icon: Icon, badge }) => (
              <button
                key={type}
                type="button"
                onClick={() => choose(type)}
                onPointerEnter={type === 'smart' ? () => void LibrarySmartBuilder.preload() : undefined}
                className="group relative flex flex-col gap-2 rounded-card border border-border p-4 text-left transition-colors hover:border-foreground/25 hover:bg-accent/40"
              >
                {badge && (
                  <Badge variant="info" className="absolute top-3 right-3">
                    {badge}
                  </Badge>
                )}
                <span className="flex size-10 items-center justify-center rounded-control bg-tone-nutrition-bg text-tone-nutrition">
                  <Icon className="size-5" aria-hidden />
                </span>
                <span className="font-semibold text-sm">{label}</span>
                <span className="flex-1 text-muted-foreground text-dense">{description}</span>
                <span className="mt-1 inline-flex items-center gap-1.5 font-medium text-dense">
                  {action}
                  <ArrowRight className="size-4 transition-transform group-hover:translate-x-0.5" aria-hidden />
                </span>
              </button>
            ))}
          </div>
        </DialogContent>
      </Dialog>
      <Suspense>{builder.wasOpened && <LibrarySmartBuilder {...builder.props} />}</Suspense>
    </>
  )
}
