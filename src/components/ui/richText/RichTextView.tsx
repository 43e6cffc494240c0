/*
 * Shows notes as HTML that has passed through a sanitiser, which is loaded on demand. Until it is
 * there the markup is an empty string, so raw input does not reach the page; its arrival sets the
 * state and the HTML is worked out again.
 */
import { useEffect, useMemo, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { isEmptyHtml, plainTextToHtml } from '@/lib/base/html'
import { loadedSanitizer, loadSanitizer } from '@/lib/base/sanitizeHtml'
import './richText.css'

/** Notes to read: HTML of the rich-text editor or plain text. Nothing for empty ones. */
export function RichTextView({ value, className }: { value: string | null | undefined; className?: string }) {
  const [sanitize, setSanitize] = useState(() => loadedSanitizer())
  const html = useMemo(() => (value && sanitize ? sanitize(plainTextToHtml(value)) : ''), [value, sanitize])

  useEffect(() => {
    let isShown = true
    // The sanitiser is itself a function, so it is set through an arrow function: React would call
    // a bare one as an updater.
    loadSanitizer().then(
      (loaded) => isShown && setSanitize(() => loaded),
      (error) => console.error('The sanitiser could not be loaded:', error),
    )
    return () => {
      isShown = false
    }
  }, [])

  if (isEmptyHtml(value)) return null
  // biome-ignore lint/security/noDangerouslySetInnerHtml: sanitised above
  return <div className={cn('rich-text', className)} dangerouslySetInnerHTML={{ __html: html }} />
}
