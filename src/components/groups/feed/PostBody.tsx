import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Textarea } from '@/components/ui/Textarea'
import { POST_PREVIEW_LENGTH } from '@/lib/groups/posts'

/** An emoji is two letters long: half of one would show as a question mark. */
const previewOf = (body: string) => body.slice(0, POST_PREVIEW_LENGTH).replace(/[\uD800-\uDBFF]$/, '')

interface PostBodyProps {
  body: string
  isExpanded: boolean
  onExpand: (expanded: boolean) => void
}

/** A post's text; a long one is cut off until the coach opens it. */
export function PostBody({ body, isExpanded, onExpand }: PostBodyProps) {
  if (!body) return null
  const isLong = body.length > POST_PREVIEW_LENGTH
  return (
    <div className="mt-3 text-sm leading-6">
      <p className="wrap-anywhere whitespace-pre-wrap">{isLong && !isExpanded ? `${previewOf(body)}…` : body}</p>
      {isLong && (
        <Button variant="link" size="sm" className="px-0 touch:px-0" onClick={() => onExpand(!isExpanded)}>
          {isExpanded ? 'See less' : 'See more'}
        </Button>
      )}
    </div>
  )
}

interface PostEditorProps {
  body: string
  text: string
  onChange: (text: string) => void
  onCancel: () => void
  /** Resolves once the post is stored. */
  onSave: (text: string) => Promise<unknown>
}

export function PostEditor({ body, text, onChange, onCancel, onSave }: PostEditorProps) {
  const [isSaving, setIsSaving] = useState(false)
  const canSave = text.trim() !== '' && text !== body

  async function save() {
    setIsSaving(true)
    try {
      await onSave(text.trim())
      onCancel()
    } catch {
      // The mutation has said what happened; the editor stays open with the text.
    } finally {
      setIsSaving(false)
    }
  }

  return (
    <div className="mt-3 flex flex-col gap-2">
      <Textarea
        autoFocus
        aria-label="Post"
        rows={4}
        value={text}
        readOnly={isSaving}
        onChange={(event) => onChange(event.target.value)}
      />
      <div className="flex justify-end gap-2">
        <Button variant="outline" size="sm" disabled={isSaving} onClick={onCancel}>
          Cancel
        </Button>
        <Button size="sm" disabled={!canSave} busy={isSaving} onClick={save}>
          Save
        </Button>
      </div>
    </div>
  )
}
