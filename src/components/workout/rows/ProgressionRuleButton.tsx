/*
 * Shows a progression rule as a truncated button and edits it in a popover. Each key typed goes to
 * `onChange`, and since `content` is called again with every render while open, the textarea
 * follows the new `value`.
 */
import { Textarea } from '@/components/ui/Textarea'
import { cn } from '@/lib/base/classes'
import { PopoverButton } from './FloatingButton'

/** The rule by which an exercise progresses, in the place of a metric's value. */
export function ProgressionRuleButton({ value, onChange }: { value: string; onChange: (rule: string) => void }) {
  // An empty rule shows "+" with this prompt as its name; otherwise the title gives the whole rule
  // where the button cuts it off.
  const title = value || 'Add a progression rule'
  return (
    <PopoverButton
      aria-label={title}
      title={title}
      className={cn(
        'h-6 min-w-0 flex-1 truncate rounded-[6px] px-1 text-center text-xs hover:bg-accent touch:h-full',
        value && 'font-semibold',
      )}
      content={() => (
        <div data-testid="progress-window" className="flex flex-col gap-2">
          <h3 className="font-medium text-dense">Progress</h3>
          <Textarea
            data-testid="progression-instructions"
            placeholder="e.g. +2.5 kg every week"
            value={value}
            onChange={(event) => onChange(event.target.value)}
            aria-label="Progress"
          />
        </div>
      )}
    >
      {value || '+'}
    </PopoverButton>
  )
}
