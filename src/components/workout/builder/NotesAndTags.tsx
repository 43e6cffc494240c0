/*
 * Puts the notes editor and the tags input into a popover and marks its button when there is
 * something inside. A template gets the tags alone. Both values belong to the caller, and each
 * change is passed straight up.
 */
import { NotebookPen, Tag } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { SmartTagsInput } from '@/components/ui/tags/SmartTagsInput'
import { WorkoutNotesEditor } from '../WorkoutNotesEditor'

interface NotesAndTagsProps {
  isTemplate: boolean
  /**
   * Formatted text as HTML, not plain text.
   */
  notes: string
  onNotesChange: (notes: string) => void
  tagIds: string[]
  onTagsChange: (tagIds: string[]) => void
}

/** What a workout carries besides its sections, behind one button. */
export function NotesAndTags({ isTemplate, notes, onNotesChange, tagIds, onTagsChange }: NotesAndTagsProps) {
  // One empty paragraph counts as no notes, just like the empty string. The comparison is exact:
  // "<p>Warm up</p>" counts as notes, and so would a paragraph holding just a space.
  const hasNotes = notes !== '' && notes !== '<p></p>'
  // The number of tags wins over the dot: three tags with notes show 3, notes alone show •. With
  // neither it is null and not 0, because React would print a 0 left over from `mark &&`.
  const mark = tagIds.length > 0 ? tagIds.length : hasNotes ? '•' : null
  // Also the accessible name, since the visible text is hidden in a narrow header.
  const label = isTemplate ? 'Tags' : 'Notes & Tags'
  return (
    <Popover>
      <PopoverTrigger asChild>
        <Button variant="ghost" aria-label={label} title={label} className="px-2.5">
          {isTemplate ? <Tag /> : <NotebookPen />}
          <span className="hidden @4xl:inline">{label}</span>
          {mark && <Badge className="h-4.5 px-1.5 text-micro">{mark}</Badge>}
        </Button>
      </PopoverTrigger>
      <PopoverContent
        align="end"
        className="flex w-90 flex-col gap-4"
        // The notes take the focus themselves once their editor has loaded; the tags would open their list.
        onOpenAutoFocus={isTemplate ? undefined : (event) => event.preventDefault()}
      >
        {!isTemplate && (
          <section aria-label="Notes">
            <h3 className="mb-1.5 font-semibold text-heading">Notes</h3>
            <WorkoutNotesEditor
              value={notes}
              onChange={onNotesChange}
              placeholder="Add notes about this workout..."
              autoFocus
            />
          </section>
        )}
        <section aria-label={isTemplate ? 'Section Tags' : 'Tags'}>
          <h3 className="mb-1.5 font-semibold text-heading">{isTemplate ? 'Section Tags' : 'Tags'}</h3>
          <SmartTagsInput
            selectedTagIds={tagIds}
            onChange={onTagsChange}
            category={isTemplate ? 'section' : 'workout'}
            placeholder="Add tags..."
          />
        </section>
      </PopoverContent>
    </Popover>
  )
}
