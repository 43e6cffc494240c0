/*
 * Copies a text, tells the outcome in a toast and returns it, so that a caller can act on it too.
 */
import { copyText } from '@/hooks/copyText'
import { toast } from '@/hooks/toast'

/** True when the clipboard took the text. */
export async function copyAndTell(text: string, done = 'Copied to clipboard'): Promise<boolean> {
  const isCopied = await copyText(text)
  if (isCopied) toast.success(done)
  else toast.error('The browser did not allow copying', { description: 'Select the text and copy it by hand.' })
  return isCopied
}
