import { useEffect, useEffectEvent, useState } from 'react'

const PAUSE_MS = 300

/**
 * The text of a search that also stands in the address: typed here at once, written there after a pause. When the
 * address changes by itself (a link, going back), the text follows.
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
  // biome-ignore lint/correctness/useExhaustiveDependencies: the pause begins anew with every letter
  useEffect(() => {
    const timer = setTimeout(writeNow, PAUSE_MS)
    // A press may lead away from here, and coming back should bring the search back.
    window.addEventListener('pointerdown', writeNow, { capture: true })
    return () => {
      clearTimeout(timer)
      window.removeEventListener('pointerdown', writeNow, { capture: true })
    }
  }, [text])

  return [text, setText]
}
