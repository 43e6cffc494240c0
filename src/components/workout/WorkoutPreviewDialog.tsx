/*
 * Shows a workout in a dialog for reading: a bar with its name, exercise count, duration and tags,
 * then the notes and the sections in a scrolling area. All data comes in through props and nothing
 * is loaded or changed here. The parent owns the open state, and editing is handed to it through
 * `onEdit`.
 */
import { Clock3, Dumbbell, Pencil } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { StatPill } from '@/components/ui/StatPill'
import { onTagColor } from '@/components/ui/tags/TagDot'
import { cn } from '@/lib/base/classes'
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
  /**
   * Null, undefined and 0 all hide the duration pill.
   */
  estimatedMinutes?: number | null
  tags?: Pick<Tag, 'id' | 'name' | 'color'>[]
  /**
   * HTML; notes that `isEmptyHtml` finds empty leave out the whole notes block, border included.
   */
  notes?: string | null
  /**
   * Without it the bar has no Edit button.
   */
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
  // Counts rows, not different exercises: groups with 2, 1 and 3 rows make 6, even if one exercise
  // appears twice. A section without `groups` or a group without `exercises` adds 0 instead of
  // throwing.
  const exerciseCount = sections
    .flatMap((section) => section.groups ?? [])
    .reduce((sum, group) => sum + (group.exercises?.length ?? 0), 0)
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent
        hideClose
        {...(!subtitle && { 'aria-describedby': undefined })}
        className={cn(BARRED_DIALOG_CLASS, 'max-h-[92dvh] max-w-2xl')}
      >
        <DialogBar title={name || 'Untitled'} description={subtitle} action={<PreviewEditBar onEdit={onEdit} />}>
          <div className="flex flex-wrap gap-1.5 py-1">
            <StatPill icon={Dumbbell}>{pluralize(exerciseCount, 'exercise')}</StatPill>
            {Boolean(estimatedMinutes) && <StatPill icon={Clock3}>~{estimatedMinutes} min</StatPill>}
            {tags.map((tag) => {
              // A tag without a colour keeps the plain look of `Badge`.
              const fill = tag.color ? onTagColor(tag.color) : undefined
              return (
                <Badge key={tag.id} className={`h-6 ${fill?.className ?? ''}`} style={fill?.style}>
                  {tag.name}
                </Badge>
              )
            })}
          </div>
        </DialogBar>
        <div className="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto overscroll-contain p-4">
          {!isEmptyHtml(notes) && <NotesExpander value={notes} className="rounded-card border border-border p-1" />}
          <SectionsPreview sections={sections} cardio={cardio} />
        </div>
      </DialogContent>
    </Dialog>
  )
}

/** The action in the `DialogBar` of a preview, beside its close button. */
export function PreviewEditBar({ onEdit }: { onEdit?: () => void }) {
  // Callers may pass their optional handler straight on; a missing one renders nothing.
  if (!onEdit) return null
  return (
    <Button variant="outline" size="sm" onClick={onEdit}>
      <Pencil />
      Edit
    </Button>
  )
}
