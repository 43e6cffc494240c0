/*
 * Splits a text into links and plain pieces and passes both through SearchHighlight, so a hit
 * inside an address is marked too.
 */
import { cn } from '@/lib/base/classes'
import { splitLinks } from '@/lib/chat/texts'
import { SearchHighlight } from './SearchHighlight'

/** What somebody wrote: line breaks kept, web addresses as links, search hits marked. */
export function LinkifiedText({ text, className }: { text: string; className?: string }) {
  // Position serves as the key, since the same piece can occur twice in one text. pre-wrap is what
  // keeps the line breaks.
  return (
    <p className={cn('whitespace-pre-wrap [overflow-wrap:anywhere]', className)}>
      {splitLinks(text).map((piece, index) =>
        piece.link ? (
          <a
            key={index}
            href={piece.text}
            target="_blank"
            rel="noopener noreferrer"
            className="wrap-anywhere underline underline-offset-2"
          >
            <SearchHighlight text={piece.text} />
          </a>
        ) : (
          <SearchHighlight key={index} text={piece.text} />
        ),
      )}
    </p>
  )
}
