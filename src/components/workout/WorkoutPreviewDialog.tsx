import { Clock3, Dumbbell, Pencil, X } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogClose, DialogContent, DialogTitle } from '@/components/ui/Dialog'
import { StatPill } from '@/components/ui/StatPill'
import { onTagColor } from '@/components/ui/TagDot'
import { isEmptyHtml } from '@/lib/base/html'
import { pluralize } from '@/lib/base/text'
import type { Tag } from '@/lib/tags/records'
import type { WorkoutSection } from '@/lib/workout/records'
import { NotesExpander } from './NotesExpander'
import { SectionsPreview } from './SectionsPreview'

export interface WorkoutPreviewDialogProps {
  open: boolean
  onOpenChange: (open: boolean) => void
  name: string
  sections: WorkoutSection[]
  cardio?: boolean
  estimatedMinutes?: number | null
  tags?: Pick<Tag, 'id' | 'name' | 'color'>[]
  notes?: string | null
  onEdit?: () => void
  subtitle?: string
}

/** A stored workout or section to read. */
export function WorkoutPreviewDialog({
  open,
  onOpenChange,
  name,
  sections,
  cardio = false,
  estimatedMinutes,
  tags = [],
  notes,
  onEdit,
  subtitle,
}: WorkoutPreviewDialogProps) {
  const exerciseCount = sections
    .flatMap((section) => section.groups ?? [])
    .reduce((sum, group) => sum + (group.exercises?.length ?? 0), 0)
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        hideClose
        aria-describedby={undefined}
        className="flex max-h-[92dvh] max-w-2xl flex-col gap-0 overflow-hidden p-0 phone:p-0"
      >
        <header className="flex shrink-0 flex-col gap-3 border-border border-b p-4">
          <div className="flex items-start gap-3">
            <div className="min-w-0 flex-1 py-1">
              <DialogTitle className="max-md:pr-0">{name || 'Untitled'}</DialogTitle>
              {subtitle && <p className="text-dense text-muted-foreground">{subtitle}</p>}
            </div>
            <PreviewEditBar onEdit={onEdit} />
          </div>
          <div className="flex flex-wrap gap-1.5">
            <StatPill icon={Dumbbell}>{pluralize(exerciseCount, 'exercise')}</StatPill>
            {Boolean(estimatedMinutes) && <StatPill icon={Clock3}>~{estimatedMinutes} min</StatPill>}
            {tags.map((tag) => {
              const fill = tag.color ? onTagColor(tag.color) : undefined
              return (
                <Badge key={tag.id} className={`h-6 ${fill?.className ?? ''}`} style={fill?.style}>
                  {tag.name}
                </Badge>
              )
            })}
          </div>
        </header>
        <div className="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto overscroll-contain p-4">
          {!isEmptyHtml(notes) && <NotesExpander value={notes} className="rounded-card border border-border p-1" />}
          <SectionsPreview sections={sections} cardio={cardio} />
        </div>
      </DialogContent>
    </Dialog>
  )
}

/** The actions at the head of a preview. */
export function PreviewEditBar({ onEdit }: { onEdit?: () => void }) {
  return (
    <div className="flex shrink-0 items-center gap-1.5">
      {onEdit && (
        <Button variant="outline" size="sm" onClick={onEdit}>
          <Pencil />
          Edit
        </Button>
      )}
      <DialogClose asChild>
        <Button variant="ghost" size="icon" aria-label="Close">
          <X />
        </Button>
      </DialogClose>
    </div>
  )
}
