/*
 * Shows a password with a button that copies it, and offers a small copy button for other texts;
 * both go through copy, which reports the outcome as a toast.
 */
import { Copy } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { copyText } from '@/hooks/copyText'
import { toast } from '@/hooks/toast'

/**
 * Waits for copyText before it reports anything. After a refusal the user can still copy by hand:
 * one click selects the whole password.
 */
async function copy(text: string) {
  if (await copyText(text)) toast.success('Copied')
  else toast.error('The browser did not allow copying', { description: 'Please select and copy the text yourself.' })
}

export const CopyButton = ({ text }: { text: string }) => (
  <Button variant="ghost" size="icon-sm" aria-label="Copy" onClick={() => copy(text)}>
    <Copy />
  </Button>
)

/** A password that is shown this once. */
export const OneTimePassword = ({ password }: { password: string }) => (
  <div className="flex items-center justify-between gap-3 rounded-control border border-border bg-muted/40 px-3 py-2">
    <code className="wrap-anywhere select-all font-mono text-sm">{password}</code>
    <Button variant="outline" size="sm" onClick={() => copy(password)}>
      <Copy />
      Copy
    </Button>
  </div>
)
