/*
 * Draws a small icon for each kind of content in a reply, in the order given, by looking the kinds
 * up in a fixed table. Kinds outside the table are skipped.
 */
import { Link, MessageSquare, Mic, Paperclip } from 'lucide-react'
import { cn } from '@/lib/base/classes'
import { lookUp } from '@/lib/base/objects'
import type { CheckInReply } from '@/lib/forms/records'

/**
 * The keys must equal the kinds in the reply records, and the label is what a screen reader says
 * for the icon.
 */
const REPLY_KINDS = {
  text: { label: 'Text', Icon: MessageSquare },
  voice: { label: 'Voice message', Icon: Mic },
  link: { label: 'Link', Icon: Link },
  attachment: { label: 'Attachment', Icon: Paperclip },
}

interface ReplyKindIconsProps {
  kinds?: CheckInReply['kinds']
  className?: string
}

/** What a sent reply consists of. A kind that a newer server may name has no icon. */
export function ReplyKindIcons({ kinds = [], className }: ReplyKindIconsProps) {
  // Without this an empty span would still take up a gap in a flex row.
  if (kinds.length === 0) return null
  return (
    <span className={cn('inline-flex items-center gap-1 [&_svg]:size-3', className)}>
      {kinds.map((kind) => {
        const known = lookUp(REPLY_KINDS, kind)
        return known && <known.Icon key={kind} role="img" aria-label={known.label} />
      })}
    </span>
  )
}
