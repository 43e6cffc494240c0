import { useEffect, useEffectEvent, useState } from 'react'
import { useDebounced } from './useDebounced'

const PAUSE_MS = 300

/**
 * The text of a search that also stands in the URL: typed here at once, written there after a pause. When the
 * URL changes by itself (a link, going back), the text follows.
 */
export function useSearchText(inUrl: string, write: (text: string) => void): [string, (text: string) => void] {
  const [text, setText] = useState(inUrl)
  const [followed, setFollowed] = useState(inUrl)
  /** What this search wrote itself: coming back from there it must not replace what was typed meanwhile. */
  const [written, setWritten] = useState(inUrl)

  if (followed !== inUrl) {
    setFollowed(inUrl)
    if (inUrl !== written) {
      setText(inUrl)
      setWritten(inUrl)
    }
  }

  const writeNow = useEffectEvent(() => {
    if (text === written) return
    setWritten(text)
    write(text)
  })
  const hasPaused = useDebounced(text, PAUSE_MS) === text
  useEffect(() => {
    if (hasPaused) return writeNow()
    // A press may lead away from here, and coming back should bring the search back.
    window.addEventListener('pointerdown', writeNow, { capture: true })
    return () => window.removeEventListener('pointerdown', writeNow, { capture: true })
  }, [hasPaused])

  return [text, setText]
}
