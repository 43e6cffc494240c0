import { copyText } from '@/hooks/copyText'
import { toast } from '@/hooks/toast'

export async function copyAndTell(text: string, done = 'Copied to clipboard') {
  if (await copyText(text)) toast.success(done)
  else toast.error('The browser did not allow copying', { description: 'Select the text and copy it by hand.' })
}
