import { useState } from 'react'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { cn } from '@/lib/base/classes'

interface RenamableMealProps {
  label: string
  onRename: (label: string) => void
  className?: string
}

/** A meal's name, to be changed in place. An emptied one gives the meal its own name back. */
export function RenamableMeal({ label, onRename, className }: RenamableMealProps) {
  const [isEditing, setIsEditing] = useState(false)
  if (isEditing) {
    return (
      <InlineRenameInput
        value={label}
        label="Meal name"
        optional
        maxLength={30}
        onCommit={(name) => {
          setIsEditing(false)
          onRename(name)
        }}
        onCancel={() => setIsEditing(false)}
        className="h-8 min-w-24 px-2 text-dense"
      />
    )
  }
  return (
    <button
      type="button"
      title="Double-click to rename"
      onDoubleClick={() => setIsEditing(true)}
      onClick={({ detail, nativeEvent }) => {
        // The keyboard has no second click, and a finger makes none easily.
        const isTouch = (nativeEvent as PointerEvent).pointerType === 'touch'
        if (detail === 0 || isTouch) setIsEditing(true)
      }}
      className={cn('rounded-sm text-left', className)}
    >
      {label}
    </button>
  )
}
