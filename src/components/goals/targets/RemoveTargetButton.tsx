/*
 * Calls onRemove at the first click where the device can hover, and at the second tap where it
 * cannot. The first tap only arms the button and changes its icon, colour and name; the timer, a
 * loss of focus or the removal itself disarms it.
 */
import { Trash2, X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { isHoverlessDevice } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'

/**
 * How long an armed button waits, in milliseconds: a second tap after 2 seconds removes, one after
 * 4 seconds arms it again.
 */
const ARMED_MS = 3000

interface RemoveTargetButtonProps {
  label: string
  onRemove: () => void
  disabled?: boolean
  className?: string
}

/** Removes a row. Where nothing hovers, a slip of the finger must not: there it takes two taps. */
export function RemoveTargetButton({ label, onRemove, disabled, className }: RemoveTargetButtonProps) {
  const [isArmed, setIsArmed] = useState(false)

  useEffect(() => {
    if (!isArmed) return
    const timer = setTimeout(() => setIsArmed(false), ARMED_MS)
    // Clears the timer on disarming and unmounting, so that an old one cannot cut short a later
    // arming.
    return () => clearTimeout(timer)
  }, [isArmed])

  function handleClick() {
    if (isHoverlessDevice() && !isArmed) return setIsArmed(true)
    // Disarmed before the call, so that a row that stays in the list does not keep an armed
    // button.
    setIsArmed(false)
    onRemove()
  }

  const name = isArmed ? `Tap again to remove ${label}` : `Remove ${label}`
  return (
    <button
      type="button"
      aria-label={name}
      title={name}
      disabled={disabled}
      onClick={handleClick}
      onBlur={() => setIsArmed(false)}
      className={cn(
        'finger-margin relative flex size-6 shrink-0 items-center justify-center rounded-[6px] text-muted-foreground transition-colors hover:bg-accent hover:text-foreground disabled:opacity-50 [&_svg]:size-3.5',
        isArmed && 'bg-destructive text-destructive-foreground hover:bg-destructive hover:text-destructive-foreground',
        className,
      )}
    >
      {isArmed ? <Trash2 /> : <X />}
    </button>
  )
}
