import { Upload } from 'lucide-react'
import { useRef } from 'react'
import { Button } from '@/components/ui/Button'

interface UploadButtonProps {
  label: string
  /** The kinds of files, as the browser's picker takes them. */
  accept: string
  disabled?: boolean
  busy: boolean
  onPick: (file: File) => void
}

export function UploadButton({ label, accept, disabled, busy, onPick }: UploadButtonProps) {
  const input = useRef<HTMLInputElement>(null)
  return (
    <>
      <input
        ref={input}
        type="file"
        hidden
        accept={accept}
        onChange={(event) => {
          const [file] = event.target.files ?? []
          if (file) onPick(file)
          // The same file can be picked again after a failure.
          event.target.value = ''
        }}
      />
      <Button variant="outline" size="sm" disabled={disabled} busy={busy} onClick={() => input.current?.click()}>
        <Upload />
        {label}
      </Button>
    </>
  )
}
