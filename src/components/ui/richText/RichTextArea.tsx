import Highlight from '@tiptap/extension-highlight'
import Image from '@tiptap/extension-image'
import TextAlign from '@tiptap/extension-text-align'
import { Color, TextStyle } from '@tiptap/extension-text-style'
import { Placeholder } from '@tiptap/extensions'
import { type Editor, EditorContent, useEditor } from '@tiptap/react'
import StarterKit from '@tiptap/starter-kit'
import { useEffect, useMemo, useRef, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { toEditorHtml } from '@/lib/base/html'
import { Skeleton } from '../Skeleton'
import { RichTextToolbar } from './RichTextToolbar'
import './richText.css'

export interface RichTextEditorProps {
  value: string
  onChange: (html: string) => void
  placeholder?: string
  /** Stores a chosen picture and returns its URL. Without it there are no pictures. */
  uploadImage?: (file: File) => Promise<string>
  contentClassName?: string
  /** Lower, and without headings and alignment. */
  compact?: boolean
  /** Names the field for screen readers. */
  'aria-label'?: string
}

const features = (placeholder: string) => [
  StarterKit.configure({
    blockquote: false,
    code: false,
    codeBlock: false,
    horizontalRule: false,
    link: false,
    // It would change a document by loading it.
    trailingNode: false,
  }),
  TextStyle,
  Color,
  Highlight.configure({ multicolor: true }),
  TextAlign.configure({ types: ['heading', 'paragraph'], alignments: ['left', 'center', 'right'] }),
  Image.configure({ inline: false, allowBase64: false }),
  Placeholder.configure({ placeholder }),
]

const htmlOf = (editor: Editor) => (editor.isEmpty ? '' : editor.getHTML())

export default function RichTextArea({
  value,
  onChange,
  placeholder = 'Start writing...',
  uploadImage,
  contentClassName,
  compact = false,
  'aria-label': label = placeholder,
}: RichTextEditorProps) {
  const [extensions] = useState(() => features(placeholder))
  const editorProps = useMemo(() => {
    const size = compact ? 'min-h-30 p-3' : 'min-h-75 p-4'
    const className = cn('rich-text outline-none', size, contentClassName)
    return { attributes: { role: 'textbox', 'aria-multiline': 'true', 'aria-label': label, class: className } }
  }, [compact, contentClassName, label])
  /** What was last reported or loaded: another value comes from outside. */
  const known = useRef(value)

  const editor = useEditor({
    extensions,
    editorProps,
    // An editor made while rendering destroys itself unless the effects run within a millisecond.
    immediatelyRender: false,
    content: toEditorHtml(value),
    // The toolbar shows what holds at the cursor.
    shouldRerenderOnTransaction: true,
    onUpdate: ({ editor }) => {
      known.current = htmlOf(editor)
      onChange(known.current)
    },
  })

  useEffect(() => {
    if (value === known.current || !editor || editor.isDestroyed || editor.isFocused) return
    known.current = value
    if (value === htmlOf(editor)) return
    // Not a step that undo could take back.
    editor.chain().setMeta('addToHistory', false).setContent(toEditorHtml(value), { emitUpdate: false }).run()
  }, [editor, value])

  if (!editor) return <Skeleton className={compact ? 'h-40' : 'h-85'} />
  return (
    <div className="overflow-hidden rounded-control border border-input bg-card transition-[border-color,box-shadow] duration-150 focus-within:border-field-focus focus-within:ring-3 focus-within:ring-field-halo">
      <RichTextToolbar editor={editor} compact={compact} uploadImage={uploadImage} />
      <EditorContent editor={editor} className="max-h-[70vh] overflow-y-auto" />
    </div>
  )
}
