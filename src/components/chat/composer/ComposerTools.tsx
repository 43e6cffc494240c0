/*
 * Draws the row of buttons beside the message field and turns each press into a callback for the
 * composer. Files take a detour: a button clicks one of the hidden inputs, the browser opens its
 * dialog, and the input's change event hands the chosen file to onFile with its type. Emoji,
 * recording and summarizing go straight to their callbacks. On phones, file, video and summary
 * move into a menu, while photo, emoji and recording stay in the row.
 */
import { Image, Mic, Paperclip, Plus, ScrollText, Smile, Video } from 'lucide-react'
import { type ChangeEvent, useRef } from 'react'
import { Button, type ButtonProps } from '@/components/ui/Button'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from '@/components/ui/DropdownMenu'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { EmojiGrid } from '@/components/ui/Reactions'
import { usePhoneLayout } from '@/hooks/layout'
import type { AttachmentType } from '@/lib/chat/records'

/**
 * One hidden input is rendered for each entry. A voice message has none, because it starts through
 * onRecord. "as const" keeps the types literal, so they can serve as keys of the inputs and as the
 * type given to onFile.
 */
const PICKERS = [
  { type: 'file', accept: undefined },
  { type: 'image', accept: 'image/*' },
  { type: 'video', accept: 'video/*' },
] as const

interface ComposerToolsProps {
  onFile: (file: File, type: AttachmentType) => void
  onEmoji: (emoji: string) => void
  /** Left out where nothing can be recorded, or while something is. */
  onRecord?: () => void
  /**
   * Without it neither the phone menu nor the wide row offers a summary.
   */
  onSummarize?: () => void
  /**
   * Affects only the summary button of the wide layout, which then loses its word and takes the
   * size of the other icons.
   */
  compact?: boolean
}

/** What a message can be besides text. */
export function ComposerTools({ onFile, onEmoji, onRecord, onSummarize, compact }: ComposerToolsProps) {
  const isPhone = usePhoneLayout()
  const inputs = useRef<Partial<Record<AttachmentType, HTMLInputElement | null>>>({})
  // Returns a handler, so the input is looked up at the press and not during rendering. The inputs
  // stand outside the phone menu, so they remain mounted when the menu closes while the file
  // dialog is still open.
  const pick = (type: AttachmentType) => () => inputs.current[type]?.click()

  function handleChange(event: ChangeEvent<HTMLInputElement>, type: AttachmentType) {
    // The inputs take a single file, so the first is the whole choice. An empty list sends
    // nothing.
    const file = event.target.files?.[0]
    if (file) onFile(file, type)
    // The same file can then be chosen again.
    event.target.value = ''
  }

  return (
    <div className="flex shrink-0 items-center gap-0.5 text-muted-foreground">
      {PICKERS.map(({ type, accept }) => (
        <input
          key={type}
          ref={(input) => {
            // The braces matter: a ref callback should return nothing or a cleanup function, and a
            // bare assignment would return the element. React passes null on removal, which the
            // type of the ref allows for.
            inputs.current[type] = input
          }}
          type="file"
          accept={accept}
          hidden
          data-type={type}
          onChange={(event) => handleChange(event, type)}
        />
      ))}
      {isPhone ? (
        <DropdownMenu>
          <DropdownMenuTrigger asChild>
            <Tool label="More tools">
              <Plus />
            </Tool>
          </DropdownMenuTrigger>
          <DropdownMenuContent side="top">
            <DropdownMenuItem onSelect={pick('file')}>
              <Paperclip /> Attach file
            </DropdownMenuItem>
            <DropdownMenuItem onSelect={pick('video')}>
              <Video /> Send video
            </DropdownMenuItem>
            {onSummarize && (
              <DropdownMenuItem onSelect={onSummarize}>
                <ScrollText /> Summarize this chat
              </DropdownMenuItem>
            )}
          </DropdownMenuContent>
        </DropdownMenu>
      ) : (
        <Tool label="Attach file" onClick={pick('file')}>
          <Paperclip />
        </Tool>
      )}
      <Tool label="Send photo" onClick={pick('image')}>
        <Image />
      </Tool>
      {!isPhone && (
        <Tool label="Send video" onClick={pick('video')}>
          <Video />
        </Tool>
      )}
      <Popover>
        <PopoverTrigger asChild>
          <Tool label="Emoji">
            <Smile />
          </Tool>
        </PopoverTrigger>
        {/* It stays open while the text field has the focus, for a second emoji. */}
        <PopoverContent
          side="top"
          className="w-auto p-2"
          onFocusOutside={(event) => event.preventDefault()}
          onCloseAutoFocus={(event) => event.preventDefault()}
        >
          <EmojiGrid onPick={onEmoji} />
        </PopoverContent>
      </Popover>
      {onRecord && (
        <Tool label="Record a voice message" onClick={onRecord}>
          <Mic />
        </Tool>
      )}
      {onSummarize && !isPhone && (
        <Tool label="Summarize this chat" size={compact ? 'icon-sm' : 'sm'} onClick={onSummarize}>
          <ScrollText />
          {!compact && 'Summarize'}
        </Tool>
      )}
    </div>
  )
}

/**
 * The props are spread last for two reasons. A caller can replace the default size, as the summary
 * button does. And the menu and popover triggers, which use asChild, hand their click handlers and
 * aria attributes to this component, so dropping the spread would leave them unable to open.
 */
const Tool = ({ label, ...props }: ButtonProps & { label: string }) => (
  <Button variant="ghost" size="icon-sm" aria-label={label} title={label} {...props} />
)
