import type { MouseEvent } from 'react'
import { buttonClass } from '@/components/ui/Button'
import { focusPlace } from '@/hooks/screen/focusPlace'
import { cn } from '@/lib/base/classes'

/** The first stop of the Tab key, seen only while it has the focus: it leads past the navigation to the page. */
export function SkipLink() {
  return (
    // biome-ignore lint/a11y/useValidAnchor: screen readers know a skip link by its target
    <a
      href="#content"
      onClick={focusPage}
      className={cn(buttonClass('outline'), 'fixed top-3 left-3 z-60 not-focus:-translate-y-40')}
    >
      Skip to content
    </a>
  )
}

function focusPage(event: MouseEvent) {
  // Following the link would add an entry to the history.
  event.preventDefault()
  const page = document.querySelector('main')
  if (page) focusPlace(page)
}
