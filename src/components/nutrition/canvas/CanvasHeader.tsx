/*
 * The top bar of the plan editor: a title, the actions that fit the mode, and the save button. Two
 * flags pick the title: a recipe gets a name field, a single meal a fixed heading, and a full plan
 * a title that is edited on click, with its status beside it. The plan belongs to the host, so
 * each change goes out through a callback and comes back as a new plan. Held here are only whether
 * the title is being edited and whether the AI dialog is open.
 */
import { Copy, Save, Sparkles, UserPlus } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/components/ui/Dialog'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { Input } from '@/components/ui/Input'
import { Textarea } from '@/components/ui/Textarea'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import type { EditorPlan } from '@/lib/nutrition/editorPlan'
import { PlanStatusBadge } from '../template/PlanStatusBadge'

interface CanvasHeaderProps {
  plan: EditorPlan
  /**
   * Called at different rates: on each keystroke in the recipe field, but once per committed edit
   * for a plan title. The recipe field shows the plan's own title, so the host has to store each
   * call or the typed text will not appear.
   */
  onRename: (title: string) => void
  onSave: () => void
  isSaving: boolean
  /**
   * Without it the button is left out. The same goes for assigning, and in single item mode
   * neither is shown even when given.
   */
  onDuplicate?: () => void
  onAssign?: () => void
  singleItemMode: boolean
  /**
   * The name field needs single item mode as well. By itself this flag changes only the save
   * button's label and the title's width on small screens.
   */
  recipeMode: boolean
}

export function CanvasHeader({
  plan,
  onRename,
  onSave,
  isSaving,
  onDuplicate,
  onAssign,
  singleItemMode,
  recipeMode,
}: CanvasHeaderProps) {
  // The dialog is rendered in each mode, but the button that opens it appears only in single item
  // mode.
  const ai = useDialog()
  return (
    // Hosts that are dialogs have their close button in the corner.
    <header className="flex shrink-0 flex-col gap-1 border-border border-b bg-card py-2 pr-14 pl-4">
      <div className="flex min-w-0 items-center gap-2 max-md:flex-wrap">
        <div className={cn('flex min-w-0 flex-1 flex-wrap items-center gap-2', recipeMode && 'max-md:basis-full')}>
          {singleItemMode && recipeMode ? (
            <Input
              aria-label="Recipe name"
              placeholder="Recipe name..."
              maxLength={255}
              value={plan.title}
              onChange={(event) => onRename(event.target.value)}
              className="max-w-lg font-semibold"
            />
          ) : singleItemMode ? (
            <h2 className="font-semibold text-subtitle">Meal Builder</h2>
          ) : (
            <>
              <PlanTitle title={plan.title} onRename={onRename} />
              <Badge variant="outline" className="max-md:hidden">
                Structured
              </Badge>
              <PlanStatusBadge status={plan.status} />
            </>
          )}
        </div>
        {!singleItemMode && onDuplicate && <HeaderButton icon={<Copy />} label="Duplicate" onClick={onDuplicate} />}
        {!singleItemMode && onAssign && <HeaderButton icon={<UserPlus />} label="Assign" onClick={onAssign} />}
        {singleItemMode && <HeaderButton icon={<Sparkles />} label="Generate with AI" onClick={() => ai.show()} />}
        <Button busy={isSaving} onClick={() => onSave()}>
          <Save />
          {isSaving ? 'Saving...' : recipeMode ? 'Save Recipe' : 'Save'}
        </Button>
      </div>
      <p className="text-caption text-muted-foreground md:hidden">For full editing use a tablet or computer.</p>
      <AiMealDialog {...ai.props} />
    </header>
  )
}

/**
 * Small screens hide the text and leave the icon, so the label is also set as the accessible name
 * and the tooltip.
 */
const HeaderButton = ({ icon, label, onClick }: { icon: ReactNode; label: string; onClick: () => void }) => (
  <Button variant="outline" aria-label={label} title={label} onClick={onClick} className="max-md:px-2.5">
    {icon}
    <span className="max-md:hidden">{label}</span>
  </Button>
)

function PlanTitle({ title, onRename }: { title: string; onRename: (title: string) => void }) {
  // Starts closed, so a plan opens with its title as plain text. The edit field exists only while
  // this is true and therefore starts from the current title each time.
  const [isEditing, setIsEditing] = useState(false)
  if (isEditing) {
    return (
      <InlineRenameInput
        value={title}
        label="Plan name"
        optional
        onCommit={(name) => {
          // Reports the name first and then closes the field. Cancelling only closes it, so the
          // plan keeps its old title.
          onRename(name)
          setIsEditing(false)
        }}
        onCancel={() => setIsEditing(false)}
        className="h-9 w-96 max-w-full font-semibold"
      />
    )
  }
  // A button and not a heading with a click handler, so that renaming also works from the
  // keyboard. An empty title shows a substitute text, which is never stored and leaves something
  // to click on.
  return (
    <button
      type="button"
      title="Click to rename this plan"
      onClick={() => setIsEditing(true)}
      className="wrap-anywhere -ml-1.5 min-h-9 rounded-control px-1.5 text-left font-semibold text-subtitle tracking-tight hover:bg-accent"
    >
      {title || 'Untitled Plan'}
    </button>
  )
}

/**
 * Has no state of its own; the header's dialog hook opens and closes it.
 */
function AiMealDialog(props: { open: boolean; onOpenChange: (open: boolean) => void }) {
  return (
    <Dialog {...props}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle className="flex items-center gap-2">
            Generate Meal with AI <Badge variant="info">Coming Soon</Badge>
          </DialogTitle>
          <DialogDescription>
            Describe the meal you want and AI will automatically generate ingredients with accurate macros, write
            step-by-step cooking instructions, and create a photo of the finished dish.
          </DialogDescription>
        </DialogHeader>
        <Textarea
          disabled
          aria-label="The meal you want"
          placeholder="A high-protein breakfast with eggs and spinach, about 450 kcal, ready in 10 minutes"
        />
        <DialogFooter>
          <Button disabled>
            <Sparkles /> Generate
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
