import { Upload } from 'lucide-react'
import { type DragEvent, type ReactNode, useRef, useState } from 'react'
import { cn } from '@/lib/base/classes'
import { Spinner } from '../Spinner'

interface FileDropProps {
  /** Names the field. */
  label: string
  /** What the chooser offers: ".xlsx,.csv". Anything can be dropped. */
  accept?: string
  multiple?: boolean
  disabled?: boolean
  /** The files are being read or sent. */
  busy?: boolean
  onFiles: (files: File[]) => void
  className?: string
  /** What to drop, in a few lines. */
  children: ReactNode
}

/** Files are dropped here, or chosen after a click. */
export function FileDrop({ label, accept, multiple, disabled, busy, onFiles, className, children }: FileDropProps) {
  const [isOver, setIsOver] = useState(false)
  const chooser = useRef<HTMLInputElement>(null)

  function handleDrop(event: DragEvent) {
    event.preventDefault()
    setIsOver(false)
    const files = [...event.dataTransfer.files]
    if (files.length > 0 && !disabled && !busy) onFiles(multiple ? files : files.slice(0, 1))
  }

  return (
    <>
      <button
        type="button"
        disabled={disabled || busy}
        onClick={() => chooser.current?.click()}
        onDragOver={(event) => {
          event.preventDefault()
          setIsOver(true)
        }}
        onDragLeave={() => setIsOver(false)}
        onDrop={handleDrop}
        className={cn(
          'flex w-full flex-col items-center gap-1 rounded-card border-2 border-input border-dashed px-4 py-8 text-center transition-colors hover:border-primary disabled:opacity-50',
          isOver && 'border-primary bg-primary/6',
          className,
        )}
      >
        {busy ? (
          <Spinner className="mb-1 size-6" />
        ) : (
          <Upload className="mb-1 size-6 text-muted-foreground" aria-hidden />
        )}
        {children}
      </button>
      <input
        ref={chooser}
        type="file"
        hidden
        aria-label={label}
        accept={accept}
        multiple={multiple}
        onChange={(event) => {
          const files = [...(event.target.files ?? [])]
          // Emptied, so that choosing the same file again counts as a choice.
          event.target.value = ''
          if (files.length > 0) onFiles(files)
        }}
      />
    </>
  )
}
