/*
 * Marks the hits of the thread's search in a text, and gives the text back as it is when there are
 * none.
 */
import { Fragment } from 'react'
import { useChatSearch } from '@/hooks/chat/useChatSearch'
import { findSearchHits } from '@/lib/chat/search'

/** A text with what the thread's search looks for marked in it. */
export function SearchHighlight({ text }: { text: string }) {
  const hits = findSearchHits(text, useChatSearch().query)
  if (hits.length === 0) return text
  // Hits have to be in order and must not overlap, since plain text runs from the end of one to
  // the start of the next. For "to go to" with hits [0, 2] and [6, 8] the pieces are "", "to", "
  // go ", "to" and "".
  return (
    <>
      {hits.map(([start, end], index) => (
        <Fragment key={start}>
          {text.slice(hits[index - 1]?.[1] ?? 0, start)}
          <mark className="rounded-[3px] bg-chart-4 text-black">{text.slice(start, end)}</mark>
        </Fragment>
      ))}
      {text.slice(hits.at(-1)![1])}
    </>
  )
}
