/*
 * Shows a program in a dialog, with a bar that stays in place and a body that scrolls below it.
 * The bar holds the name, the edit action, the figures, the goal, the difficulty and the tags; the
 * body is left to ProgramPreviewBody. The open flag also decides whether the preview data is
 * loaded, both for the workout count here and for the body.
 */
import { CalendarRange, Dumbbell, Layers } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { StatPill } from '@/components/ui/StatPill'
import { onTagColor } from '@/components/ui/tags/TagDot'
import { PreviewEditBar } from '@/components/workout/WorkoutPreviewDialog'
import { useProgramPreviewData } from '@/hooks/program/useProgramPreviewData'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { type Program, programLength } from '@/lib/program/records'
import { programTags } from '@/lib/program/tags'
import { ProgramPreviewBody } from './ProgramPreviewBody'

interface ProgramPreviewModalProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  /**
   * With null nothing is rendered, not even the dialog's shell, whatever the open flag says.
   */
  program: Program | null
  onEdit?: () => void
}

/** A program template to read, with its figures and tags above. */
export function ProgramPreviewModal({ open, onOpenChange, program, onEdit }: ProgramPreviewModalProps) {
  // This has to stay above the early return, since React needs the same hooks in the same order on
  // each render. The hook is therefore called with a null program too.
  const { workoutCount } = useProgramPreviewData(program, open)
  if (!program) return null
  // The default covers phases that are undefined; both figures then count from an empty list.
  const { name, goal, difficulty, phases = [] } = program
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        hideClose
        aria-describedby={undefined}
        className={cn(BARRED_DIALOG_CLASS, 'max-h-[92dvh] max-w-3xl')}
      >
        <DialogBar title={name || 'Untitled'} action={<PreviewEditBar onEdit={onEdit} />}>
          <div className="flex flex-wrap gap-1.5 py-1">
            <StatPill icon={Layers}>{pluralize(phases.length, 'phase')}</StatPill>
            <StatPill icon={CalendarRange}>{pluralize(programLength(phases), 'week')}</StatPill>
            {workoutCount > 0 && <StatPill icon={Dumbbell}>{pluralize(workoutCount, 'workout')}</StatPill>}
            {[goal, difficulty].map(
              (text) =>
                text && (
                  <Badge key={text} variant="outline" className="h-6">
                    {text}
                  </Badge>
                ),
            )}
            {programTags(program).map((tag) => {
              // A tag without a color gets no fill, and its badge keeps the component's own look.
              const fill = tag.color ? onTagColor(tag.color) : undefined
              return (
                <Badge key={tag.id} className={cn('h-6', fill?.className)} style={fill?.style}>
                  {tag.name}
                </Badge>
              )
            })}
          </div>
        </DialogBar>
        <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain p-4">
          <ProgramPreviewBody program={program} enabled={open} />
        </div>
      </DialogContent>
    </Dialog>
  )
}
