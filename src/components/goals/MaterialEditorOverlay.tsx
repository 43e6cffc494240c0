/*
 * Puts one of two client tabs, chosen by kind, into a large dialog above the one that opened it.
 * The tab finds a set of dirty guards through a provider; Escape, the cross and the main button
 * all go through close, which looks in that set and asks before it calls onClose. There is no open
 * state in here: the overlay is shown as long as the host renders it, so the host has to remove it
 * in onClose.
 */
import { ChevronRight, X } from 'lucide-react'
import { Suspense, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogDescription, DialogTitle } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { useLeaveConfirm } from '@/components/ui/editing/useLeaveConfirm'
import { FloatingHost } from '@/components/ui/phone/FloatingActionButton'
import { preloadable } from '@/components/ui/preloadable'
import { Skeleton } from '@/components/ui/Skeleton'
import { type DirtyGuard, DirtyGuardsProvider, findDirtyGuard } from '@/hooks/editing/dirtyGuards'
import { cn } from '@/lib/base/classes'
import type { PlanPlace } from '@/lib/client-nutrition/strategyMeals'

// Loaded on first use: these tabs open dialogs that open this overlay.
const EDITORS = {
  plan: {
    title: 'Nutrition plan',
    tab: 'Nutrition',
    stored: 'What you save here holds for the client',
    Tab: preloadable(async () => (await import('@/components/client-nutrition/ClientNutritionTab')).ClientNutritionTab),
  },
  prog: {
    title: 'Program',
    tab: 'Training',
    stored: 'Changes here apply to the current program',
    Tab: preloadable(async () => (await import('@/components/client-training/ClientTrainingTab')).ClientTrainingTab),
  },
}

/**
 * The texts backLabel, breadcrumb and below default to a new phase as the host. A host of another
 * kind should pass all three, because they appear in different places and would otherwise
 * contradict each other.
 */
interface MaterialEditorOverlayProps {
  /** The nutrition plan, or the program. */
  kind: keyof typeof EDITORS
  clientId: string
  orgId: string
  /** Called once it may close; with true when it was left through the main button. */
  onClose: (isDone: boolean) => void
  backLabel?: string
  breadcrumb?: string
  /** The plan that is shown first, and its day; the client's main plan when left out. */
  opensOn?: PlanPlace
  /** What waits below the overlay: "the phase". */
  below?: string
}

/** The client's own plan or program editor, above a dialog that stays as it is. */
export function MaterialEditorOverlay({
  kind,
  clientId,
  orgId,
  onClose,
  backLabel = 'Save & back to new phase',
  breadcrumb = 'New phase',
  below = 'the phase',
  opensOn,
}: MaterialEditorOverlayProps) {
  // Made once per mount and never replaced, as the setter is not even taken. A guard added to this
  // set causes no render, so close looks through it at the moment of leaving and not earlier.
  const [guards] = useState(() => new Set<DirtyGuard>())
  // State and not a ref, because FloatingHost needs the element itself: it is null in the first
  // render, and storing it causes the second one that passes it on.
  const [dialog, setDialog] = useState<HTMLElement | null>(null)
  // Its question is drawn through leaving.dialog inside the content below; without that element
  // confirmLeave would have no place to ask.
  const leaving = useLeaveConfirm()
  const { title, tab, stored, Tab } = EDITORS[kind]

  // Waits for the decision about unsaved input; if leaving is refused, nothing is called and the
  // tab stays as it is. The main button takes the same path as the cross, and only isDone tells
  // the host which of them it was.
  async function close(isDone: boolean) {
    if (await leaving.confirmLeave(findDirtyGuard(guards))) onClose(isDone)
  }

  return (
    <Dialog open onOpenChange={() => onClose(false)}>
      <DialogContent
        ref={setDialog}
        hideClose
        data-fills-screen
        onEscapeKeyDown={(event) => {
          // Has to happen before anything is awaited. Otherwise the dialog would go on to close
          // itself through onOpenChange, which calls onClose without looking at the guards.
          event.preventDefault()
          void close(false)
        }}
        onInteractOutside={(event) => event.preventDefault()}
        className={cn(BARRED_DIALOG_CLASS, 'h-[94dvh] w-[96vw] max-w-none')}
      >
        <header className="flex shrink-0 items-start gap-3 border-border border-b px-5 py-3">
          <div className="min-w-0 flex-1">
            <p className="flex flex-wrap items-center gap-1 text-muted-foreground text-xs">
              {breadcrumb} <ChevronRight className="size-3" aria-label="›" /> {title}
            </p>
            <DialogTitle>{title}</DialogTitle>
            <DialogDescription className="text-xs">
              The same editor as in {tab}; save and go back without losing {below}. {stored} at once, not only with{' '}
              {below}.
            </DialogDescription>
          </div>
          <Button variant="ghost" size="icon" aria-label="Close" onClick={() => close(false)}>
            <X />
          </Button>
        </header>
        <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain p-5 [--client-bar-h:0.5rem] phone:bg-background phone:p-3">
          <FloatingHost value={dialog}>
            <DirtyGuardsProvider guards={guards}>
              <Suspense fallback={<Skeleton className="h-64" />}>
                <Tab clientId={clientId} orgId={orgId} opensOn={opensOn} />
              </Suspense>
            </DirtyGuardsProvider>
          </FloatingHost>
        </div>
        <footer data-pinned className="flex shrink-0 justify-end gap-2 border-border border-t px-5 py-3">
          <Button onClick={() => close(true)}>{backLabel}</Button>
        </footer>
        {leaving.dialog}
      </DialogContent>
    </Dialog>
  )
}
