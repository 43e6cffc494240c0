import { Suspense } from 'react'
import { preloadable } from '../preloadable'
import { Skeleton } from '../Skeleton'
import type { RichTextEditorProps } from './RichTextArea'

const RichTextArea = preloadable(async () => (await import('./RichTextArea')).default)

/**
 * The formatted-text field of the system. Its value is HTML, an empty document the empty text.
 * The toolkit behind it loads with the first field shown.
 */
export function RichTextEditor(props: RichTextEditorProps) {
  return (
    <Suspense fallback={<Skeleton className={props.compact ? 'h-40' : 'h-85'} />}>
      <RichTextArea {...props} />
    </Suspense>
  )
}
