/*
 * Draws the row of buttons above a rich text and turns each press into a command on the editor it
 * is given. It keeps no copy of the formatting: what is pressed or disabled is read from the
 * editor while rendering, so the parent must render again after each transaction, as RichTextArea
 * asks of useEditor. Commands act on the selection in the text, so the row keeps a mouse press
 * from moving the focus, and the pickers don't hand it back to their button. A picture goes from
 * the file chooser through the caller's upload, and only the returned URL enters the document.
 */
import type { Editor } from '@tiptap/react'
import {
  AlignCenter,
  AlignLeft,
  AlignRight,
  Bold,
  Heading1,
  Heading2,
  Heading3,
  Highlighter,
  ImagePlus,
  Italic,
  List,
  ListOrdered,
  type LucideIcon,
  Palette,
  Redo2,
  Smile,
  Strikethrough,
  Underline,
  Undo2,
} from 'lucide-react'
import { type ComponentProps, type ReactNode, useRef, useState } from 'react'
import { toast } from '@/hooks/toast'
import { cn } from '@/lib/base/classes'
import { failureReason } from '@/lib/core/failures'
import { Button } from '../Button'
import { Popover, PopoverClose, PopoverContent, PopoverTrigger } from '../Popover'
import { Spinner } from '../Spinner'
import { EMOJI_CHOICES, HIGHLIGHT_PALETTE, TEXT_COLOR_PALETTE } from './richTextChoices'

/**
 * Without uploadImage there is no picture button at all; `compact` leaves out headings and
 * alignment.
 */
interface RichTextToolbarProps {
  editor: Editor
  compact: boolean
  uploadImage?: (file: File) => Promise<string>
}

export function RichTextToolbar({ editor, compact, uploadImage }: RichTextToolbarProps) {
  const [uploading, setUploading] = useState(false)
  /** Every button gives the focus back to the text and then acts on the selection. */
  const text = () => editor.chain().focus()

  // Chooses, uploads and inserts, in this order. Closing the chooser without a choice ends it
  // before anything is shown as busy.
  async function handleInsertImage() {
    const file = await chooseImage()
    if (!file || !uploadImage) return
    setUploading(true)
    try {
      // The command is built only after the upload, so the picture lands where the cursor is by
      // then, not where it was when the button was pressed.
      const src = await uploadImage(file)
      text().setImage({ src }).run()
    } catch (error) {
      // What a browser says of a lost connection is no message for people.
      const message = error instanceof Error && !(error instanceof TypeError) && error.message
      // An Error with a text of its own, such as "Image too large (max 10MB)", is shown as it is.
      // A TypeError, a thrown value that is no Error and an empty message all get the general
      // text.
      if (message) toast.error(message)
      else toast.error('Failed to upload image', { description: failureReason(error) })
    } finally {
      // Also after a failure, so that the button can be pressed again.
      setUploading(false)
    }
  }

  // React passes events up the component tree, so preventing the mouse press here also covers the
  // open pickers, wherever their content sits in the page. Clicks still work; only the move of the
  // focus is stopped.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keeps the selection in the text while a button is pressed
    <div
      className="flex flex-wrap items-center gap-0.5 border-border border-b p-1 print:hidden"
      onMouseDown={(event) => event.preventDefault()}
    >
      <EditorToolbarButton
        title="Bold"
        icon={Bold}
        active={editor.isActive('bold')}
        onClick={() => text().toggleBold().run()}
      />
      <EditorToolbarButton
        title="Italic"
        icon={Italic}
        active={editor.isActive('italic')}
        onClick={() => text().toggleItalic().run()}
      />
      <EditorToolbarButton
        title="Underline"
        icon={Underline}
        active={editor.isActive('underline')}
        onClick={() => text().toggleUnderline().run()}
      />
      <EditorToolbarButton
        title="Strikethrough"
        icon={Strikethrough}
        active={editor.isActive('strike')}
        onClick={() => text().toggleStrike().run()}
      />
      <Divider />
      {!compact && (
        <>
          {([Heading1, Heading2, Heading3] as const).map((icon, at) => {
            // The positions 0 to 2 become the levels 1 to 3. The cast is needed because `map`
            // gives a plain number.
            const level = (at + 1) as 1 | 2 | 3
            return (
              <EditorToolbarButton
                key={level}
                title={`Heading ${level}`}
                icon={icon}
                active={editor.isActive('heading', { level })}
                onClick={() => text().toggleHeading({ level }).run()}
              />
            )
          })}
          <Divider />
        </>
      )}
      <EditorToolbarButton
        title="Bullet List"
        icon={List}
        active={editor.isActive('bulletList')}
        onClick={() => text().toggleBulletList().run()}
      />
      <EditorToolbarButton
        title="Ordered List"
        icon={ListOrdered}
        active={editor.isActive('orderedList')}
        onClick={() => text().toggleOrderedList().run()}
      />
      <Divider />
      {!compact && (
        <>
          {(
            [
              ['left', 'Align Left', AlignLeft],
              ['center', 'Align Center', AlignCenter],
              ['right', 'Align Right', AlignRight],
            ] as const
          ).map(([textAlign, title, icon]) => (
            <EditorToolbarButton
              key={textAlign}
              title={title}
              icon={icon}
              active={editor.isActive({ textAlign })}
              onClick={() => text().setTextAlign(textAlign).run()}
            />
          ))}
          <Divider />
        </>
      )}
      <Picker editor={editor} title="Text Color" icon={Palette}>
        <Swatches colors={TEXT_COLOR_PALETTE} onPick={(color) => text().setColor(color).run()} />
        <ClearButton onClick={() => text().unsetColor().run()}>Reset</ClearButton>
      </Picker>
      <Picker editor={editor} title="Highlight" icon={Highlighter}>
        <Swatches colors={HIGHLIGHT_PALETTE} onPick={(color) => text().toggleHighlight({ color }).run()} />
        <ClearButton onClick={() => text().unsetHighlight().run()}>Remove</ClearButton>
      </Picker>
      <Picker editor={editor} title="Emoji" icon={Smile} keepsFocus>
        <div className="grid grid-cols-8">
          {EMOJI_CHOICES.map((emoji) => (
            <PopoverClose
              key={emoji}
              className="flex size-7 items-center justify-center rounded-[6px] text-base hover:bg-accent touch:size-11 touch:max-w-full phone:text-xl"
              onClick={() => text().insertContent(emoji).run()}
            >
              {emoji}
            </PopoverClose>
          ))}
        </div>
      </Picker>
      <Divider />
      {uploadImage && (
        <>
          <EditorToolbarButton
            title="Insert Image"
            icon={ImagePlus}
            busy={uploading}
            disabled={uploading}
            onClick={handleInsertImage}
          />
          <Divider />
        </>
      )}
      <HistoryButtons editor={editor} />
    </div>
  )
}

/**
 * `can()` only tries a command without running it, so the buttons are right as of the last render
 * and need a new one after each change.
 */
export function HistoryButtons({ editor }: { editor: Editor }) {
  return (
    <>
      <EditorToolbarButton
        title="Undo"
        icon={Undo2}
        disabled={!editor.can().undo()}
        onClick={() => editor.chain().focus().undo().run()}
      />
      <EditorToolbarButton
        title="Redo"
        icon={Redo2}
        disabled={!editor.can().redo()}
        onClick={() => editor.chain().focus().redo().run()}
      />
    </>
  )
}

/**
 * `busy` changes only the icon. A button that must not be pressed meanwhile needs `disabled` as
 * well.
 */
interface EditorToolbarButtonProps extends ComponentProps<'button'> {
  title: string
  icon: LucideIcon
  active?: boolean
  busy?: boolean
}

/**
 * The remaining props come last, so that the ref, the handlers and the attributes that a
 * PopoverTrigger adds reach the real button. They would also win over the values set here;
 * `className` is taken out first and merged instead.
 */
export function EditorToolbarButton({
  title,
  icon: Icon,
  active,
  busy,
  className,
  ...props
}: EditorToolbarButtonProps) {
  // Without `active`, as for Undo, aria-pressed is left out and the button isn't announced as a
  // toggle.
  return (
    <button
      type="button"
      title={title}
      aria-label={title}
      aria-pressed={active}
      className={cn(
        'finger-margin relative flex size-8 shrink-0 items-center justify-center rounded-[6px] text-muted-foreground transition-colors hover:bg-accent hover:text-foreground disabled:cursor-not-allowed disabled:opacity-40 touch:size-10',
        active && 'bg-accent text-foreground',
        className,
      )}
      {...props}
    >
      {busy ? <Spinner /> : <Icon className="size-4" aria-hidden />}
    </button>
  )
}

const Divider = () => <span className="mx-1 h-5 w-px bg-border" aria-hidden />

/**
 * A button with a popover, whose closing never returns the focus to the button. A choice focuses
 * the text through its command, and Escape has to do so explicitly, or the focus would be left
 * nowhere useful.
 */
function Picker({
  editor,
  title,
  icon,
  keepsFocus = false,
  children,
}: {
  editor: Editor
  title: string
  icon: LucideIcon
  /** Leaves the focus in the text while the picker opens, unless the keyboard opened it. */
  keepsFocus?: boolean
  children: ReactNode
}) {
  // Tells how the picker was opened: a mouse press leaves the focus in the text, while the
  // keyboard can open it only with the button focused.
  const button = useRef<HTMLButtonElement>(null)
  return (
    <Popover>
      <PopoverTrigger asChild>
        <EditorToolbarButton ref={button} title={title} icon={icon} />
      </PopoverTrigger>
      <PopoverContent
        align="start"
        aria-label={title}
        className="w-auto p-2"
        onOpenAutoFocus={(event) => keepsFocus && document.activeElement !== button.current && event.preventDefault()}
        onEscapeKeyDown={() => editor.commands.focus()}
        // The text has taken the focus; the button must not take it back.
        onCloseAutoFocus={(event) => event.preventDefault()}
      >
        {children}
      </PopoverContent>
    </Popover>
  )
}

/**
 * Each colour is key, name and background at once, so a palette must not hold one twice. A press
 * picks and closes. What a second pick of the same colour does is up to the caller: the highlight
 * is toggled off, the text colour stays.
 */
function Swatches({ colors, onPick }: { colors: string[]; onPick: (color: string) => void }) {
  return (
    <div className="grid grid-cols-7 gap-1.5 phone:gap-1">
      {colors.map((color) => (
        <PopoverClose
          key={color}
          aria-label={color}
          title={color}
          style={{ backgroundColor: color }}
          className="finger-margin relative size-6 rounded-[6px] border border-foreground/10 transition-transform hover:scale-110 touch:size-10 touch:max-w-full"
          onClick={() => onPick(color)}
        />
      ))}
    </div>
  )
}

/**
 * `asChild` joins the closing of the popover with the caller's onClick on a single button.
 */
const ClearButton = (props: ComponentProps<'button'>) => (
  <PopoverClose asChild>
    <Button variant="ghost" size="sm" className="mt-2 w-full" {...props} />
  </PopoverClose>
)

/** Opens the system's file chooser; nothing when it is closed without a choice. */
function chooseImage(): Promise<File | undefined> {
  return new Promise((resolve) => {
    // A new element for each call: one that was kept would fire no change event when the same file
    // is chosen again. It works without being put into the page.
    const input = document.createElement('input')
    input.type = 'file'
    input.accept = 'image/jpeg,image/png,image/webp'
    // Only the first file counts, and an empty list gives undefined, just as cancelling does.
    input.onchange = () => resolve(input.files?.[0])
    input.oncancel = () => resolve(undefined)
    input.click()
  })
}
