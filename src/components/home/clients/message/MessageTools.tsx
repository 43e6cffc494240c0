/*
 * Supplies the buttons under a message box that attach a file, photo or video or pick an emoji.
 * Nothing is uploaded or kept here: the choice goes straight to the caller's onPick. The three
 * attachment buttons share one component and differ in icon, label, file filter and the type they
 * report.
 */
import { Image, type LucideIcon, Paperclip, Smile, Video } from 'lucide-react'
import { type ChangeEvent, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { EmojiGrid } from '@/components/ui/Reactions'
import type { BulkAttachment } from '@/lib/home/clients/bulkMessage'

interface FileButtonProps {
  label: string
  Icon: LucideIcon
  /**
   * A filter for the browser's file chooser; left out, it offers files of every kind.
   */
  accept?: string
  /**
   * Reported as it stands with the picked file. It follows the button pressed, not the file's
   * content, so a picture chosen through Attach file goes out as 'file'.
   */
  type: BulkAttachment['type']
  onPick: (attachment: BulkAttachment) => void
}

/**
 * The visible button forwards its click to a hidden file input, which opens the browser's chooser.
 */
function FileButton({ label, Icon, accept, type, onPick }: FileButtonProps) {
  const input = useRef<HTMLInputElement>(null)
  function handleChange(event: ChangeEvent<HTMLInputElement>) {
    // The list can be empty, for instance when a choice is undone; then the caller hears nothing
    // and keeps its present attachment.
    const file = event.target.files?.[0]
    if (file) onPick({ file, type })
    // The same file can then be picked again.
    event.target.value = ''
  }
  return (
    <>
      <Button variant="ghost" size="icon-sm" aria-label={label} title={label} onClick={() => input.current?.click()}>
        <Icon />
      </Button>
      <input ref={input} type="file" accept={accept} hidden onChange={handleChange} />
    </>
  )
}

export const FileButtons = ({ onPick }: Pick<FileButtonProps, 'onPick'>) => (
  <>
    <FileButton label="Attach file" Icon={Paperclip} type="file" onPick={onPick} />
    <FileButton label="Send photo" Icon={Image} accept="image/*" type="image" onPick={onPick} />
    <FileButton label="Send video" Icon={Video} accept="video/*" type="video" onPick={onPick} />
  </>
)

export function EmojiButton({ onPick }: { onPick: (emoji: string) => void }) {
  // Held here rather than inside the popover, because picking an emoji must close it too.
  const [open, setOpen] = useState(false)
  return (
    <Popover open={open} onOpenChange={setOpen}>
      <PopoverTrigger asChild>
        <Button variant="ghost" size="icon-sm" aria-label="Emoji" title="Emoji">
          <Smile />
        </Button>
      </PopoverTrigger>
      {/* The text box takes the focus back, with the cursor behind the emoji. */}
      <PopoverContent side="top" className="w-auto p-2" onCloseAutoFocus={(event) => event.preventDefault()}>
        <EmojiGrid
          onPick={(emoji) => {
            setOpen(false)
            onPick(emoji)
          }}
        />
      </PopoverContent>
    </Popover>
  )
}
