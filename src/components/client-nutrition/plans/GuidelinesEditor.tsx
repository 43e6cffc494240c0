/*
 * Edits a guidelines text together with its attached files, both held in one content object that
 * the caller owns. The text editor and the attachments hook report their changes through the same
 * callback, each time with a whole new content.
 */
import { AttachmentsCard } from '@/components/nutrition/editors/AttachmentsCard'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { RichTextEditor } from '@/components/ui/richText/RichTextEditor'
import { usePlanAttachments } from '@/hooks/nutrition/usePlanAttachments'
import type { GuidelinesContent } from '@/lib/client-nutrition/planDraft'
import { checkClientAttachments } from '@/lib/nutrition/writtenPlan'

interface GuidelinesEditorProps {
  content: GuidelinesContent
  onContentChange: (content: GuidelinesContent) => void
}

/** A client's nutrition guidelines: a text and files. */
export function GuidelinesEditor({ content, onContentChange }: GuidelinesEditorProps) {
  // The hook serves both parts: its image upload goes to the text editor, its adding and removing
  // of files to the card below. A change of text spreads the content, or the attachments would be
  // lost with it.
  const files = usePlanAttachments(content, onContentChange, checkClientAttachments)
  return (
    <div className="flex flex-col gap-4">
      <Card>
        <CardHeader>
          <CardTitle>Nutrition Guidelines</CardTitle>
        </CardHeader>
        <CardContent>
          <RichTextEditor
            value={content.html}
            onChange={(html) => onContentChange({ ...content, html })}
            uploadImage={files.uploadImage}
            placeholder="Start writing your nutrition guidelines here..."
            aria-label="Nutrition guidelines"
            contentClassName="min-h-87.5"
          />
        </CardContent>
      </Card>
      <AttachmentsCard
        attachments={content.attachments}
        isUploading={files.isUploading}
        onAdd={files.addFiles}
        onRemove={files.removeFile}
      />
    </div>
  )
}
