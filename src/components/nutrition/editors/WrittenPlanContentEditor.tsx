/*
 * Lays out the editor of a written plan as a rich text card above a card for attached files. It
 * keeps no copy of the plan: text edits and file changes both leave through `onContentChange` as a
 * whole content object, and the fields show them once the owner passes that object back in.
 */
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { RichTextEditor } from '@/components/ui/richText/RichTextEditor'
import { usePlanAttachments } from '@/hooks/nutrition/usePlanAttachments'
import type { WrittenPlanContent } from '@/lib/nutrition/writtenPlan'
import { AttachmentsCard } from './AttachmentsCard'

interface WrittenPlanContentEditorProps {
  content: WrittenPlanContent
  /**
   * Takes the whole content, so a change to the text spreads the old content first; without that
   * the attachments would be lost.
   */
  onContentChange: (content: WrittenPlanContent) => void
}

/** The text and the files of a written plan, for its owner to store. */
export function WrittenPlanContentEditor({ content, onContentChange }: WrittenPlanContentEditorProps) {
  const { isUploading, addFiles, removeFile, uploadImage } = usePlanAttachments(content, onContentChange)
  return (
    <div className="flex flex-col gap-4">
      <Card>
        <CardHeader>
          <CardTitle>Notes & Instructions</CardTitle>
        </CardHeader>
        <CardContent>
          <RichTextEditor
            value={content.textContent}
            onChange={(textContent) => onContentChange({ ...content, textContent })}
            uploadImage={uploadImage}
            placeholder="Write your nutrition guidelines, meal suggestions, or any instructions for your client here..."
            aria-label="Notes and instructions"
          />
        </CardContent>
      </Card>
      <AttachmentsCard
        attachments={content.attachments}
        isUploading={isUploading}
        onAdd={addFiles}
        onRemove={removeFile}
      />
    </div>
  )
}
