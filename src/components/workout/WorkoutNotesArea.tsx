import { Placeholder } from '@tiptap/extensions'
import { type Editor, EditorContent, useEditor } from '@tiptap/react'
import StarterKit from '@tiptap/starter-kit'
import { Bold, Italic, List, ListOrdered, type LucideIcon, Strikethrough, Underline } from 'lucide-react'
import { useEffect } from 'react'
import { EditorToolbarButton, HistoryButtons } from '@/components/ui/richText/RichTextToolbar'
import { Skeleton } from '@/components/ui/Skeleton'
import { cn } from '@/lib/base/classes'
import { toEditorHtml } from '@/lib/base/html'
import '@/components/ui/richText/richText.css'

export interface WorkoutNotesEditorProps {
  /** HTML of this editor, plain text, or nothing. */
  value: string
  onChange: (notes: string) => void
  placeholder?: string
  /** Puts the cursor behind the text. */
  autoFocus?: boolean
  /** Size of the editing area. */
  contentClassName?: string
}

const features = (placeholder: string) => [
  StarterKit.configure({
    blockquote: false,
    code: false,
    codeBlock: false,
    heading: false,
    horizontalRule: false,
    link: false,
    // It would change the notes by loading them.
    trailingNode: false,
  }),
  Placeholder.configure({ placeholder }),
]

const notesOf = (editor: Editor) => (editor.isEmpty ? '' : editor.getHTML())

export default function WorkoutNotesArea({
  value,
  onChange,
  placeholder = 'Add workout notes...',
  autoFocus = false,
  contentClassName,
}: WorkoutNotesEditorProps) {
  const editor = useEditor({
    extensions: features(placeholder),
    // An editor made while rendering destroys itself unless the effects run within a millisecond.
    immediatelyRender: false,
    content: toEditorHtml(value),
    autofocus: autoFocus && 'end',
    // The toolbar shows what holds at the cursor.
    shouldRerenderOnTransaction: true,
    editorProps: {
      attributes: {
        role: 'textbox',
        'aria-multiline': 'true',
        'aria-label': placeholder,
        class: 'rich-text min-h-full p-3 outline-none',
      },
    },
    onUpdate: ({ editor }) => onChange(notesOf(editor)),
  })

  useEffect(() => {
    if (!editor || editor.isDestroyed || editor.isFocused || notesOf(editor) === value) return
    // Not a step that the toolbar's undo could take back.
    editor.chain().setMeta('addToHistory', false).setContent(toEditorHtml(value), { emitUpdate: false }).run()
  }, [editor, value])

  if (!editor) return <Skeleton className="h-40" />
  return (
    <div className="flex flex-col overflow-hidden rounded-control border border-input bg-card transition-[border-color,box-shadow] duration-150 focus-within:border-field-focus focus-within:ring-3 focus-within:ring-field-halo">
      <NotesToolbar editor={editor} />
      <EditorContent editor={editor} className={cn('h-40 overflow-y-auto [&>div]:min-h-full', contentClassName)} />
    </div>
  )
}

function NotesToolbar({ editor }: { editor: Editor }) {
  /** Every button gives the focus back to the text and then acts on the selection. */
  const text = () => editor.chain().focus()
  const toggles: ([title: string, icon: LucideIcon, mark: string, toggle: () => boolean] | null)[] = [
    ['Bold', Bold, 'bold', () => text().toggleBold().run()],
    ['Italic', Italic, 'italic', () => text().toggleItalic().run()],
    ['Underline', Underline, 'underline', () => text().toggleUnderline().run()],
    ['Strikethrough', Strikethrough, 'strike', () => text().toggleStrike().run()],
    null,
    ['Bullet List', List, 'bulletList', () => text().toggleBulletList().run()],
    ['Numbered List', ListOrdered, 'orderedList', () => text().toggleOrderedList().run()],
    null,
  ]
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keeps the selection in the text while a button is pressed
    <div
      className="flex shrink-0 flex-wrap items-center gap-0.5 border-border border-b p-1 phone:flex-nowrap phone:[&>button]:w-auto phone:[&>button]:flex-1"
      onMouseDown={(event) => event.preventDefault()}
    >
      {toggles.map((toggle, at) => {
        if (!toggle) return <span key={at} className="mx-1 h-5 w-px bg-border" aria-hidden />
        const [title, icon, mark, onClick] = toggle
        return (
          <EditorToolbarButton key={title} title={title} icon={icon} active={editor.isActive(mark)} onClick={onClick} />
        )
      })}
      <HistoryButtons editor={editor} />
    </div>
  )
}
