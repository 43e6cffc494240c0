/*
 * Draws a form template as a card with its name, a summary of its questions, badges and controls.
 * A click on the card opens the form, while the checkbox, the menu and the footer buttons sit in
 * wrappers that keep their clicks from reaching it. Renaming starts from the menu built by
 * formActions, is held in the card's own state and swaps the name for a field in FormName. The
 * category tile is exported because the table rows draw it too.
 */
import { Layers, UserPlus, Users } from 'lucide-react'
import { type ComponentProps, memo } from 'react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Checkbox } from '@/components/ui/Checkbox'
import { useRenaming } from '@/hooks/editing/useRenaming'
import { cn } from '@/lib/base/classes'
import { formStepCount, summarizeFormQuestions } from '@/lib/forms/questions'
import { formCategoryColors, formCategoryIcons, formStatusBadge } from '../formStyle'
import { FormName } from './FormName'
import { type FormItemProps, formActions, isAssignable, startedByCount, startedByText } from './formActions'

/** A form template among others. A click anywhere but on its controls opens it. */
export const FormCard = memo(function FormCard(item: FormItemProps) {
  // The item is kept whole as well, since formActions and isAssignable take the same props the
  // card gets.
  const { form, selected, onToggleSelect, onEdit, onRename, onAssign } = item
  // The first argument is ignored because a card renames only its own form; seen is passed on to
  // onRename unchanged.
  const renaming = useRenaming((_, name, seen) => onRename(form, name, seen))
  const status = formStatusBadge(form.status)
  // With 0 steps there is no badge for them. On a lead form the paragraph is then left without
  // children, and empty:hidden removes it along with its margin.
  const steps = formStepCount(form.fields_json)

  // While a rename is open, a click that bubbles up from its field would open the form; the test
  // of renaming.id prevents that.
  return (
    <Card
      data-item
      role="group"
      aria-label={form.name}
      onClick={() => !renaming.id && onEdit(form)}
      className={cn(
        'flex min-w-0 cursor-pointer flex-col transition-shadow hover:shadow-float',
        selected && 'border-primary/60 ring-2 ring-primary',
      )}
    >
      <div className="flex flex-1 gap-3 p-4 pb-3">
        <CategoryTile form={form} />
        <div className="min-w-0 flex-1">
          <FormName form={form} renaming={renaming} className="font-semibold text-heading leading-5" />
          <p title={form.description || undefined} className="mt-0.5 line-clamp-2 text-muted-foreground text-xs">
            {summarizeFormQuestions(form.fields_json)}
          </p>
          <p className="mt-2 flex flex-wrap gap-1.5 empty:hidden">
            {form.category !== 'lead' && (
              <Badge
                variant="outline"
                title={startedByCount(form) > 0 ? 'Who was given it, answered or not' : undefined}
              >
                <Users aria-hidden />
                {startedByText(form)}
              </Badge>
            )}
            {steps > 0 && (
              <Badge variant="outline">
                <Layers aria-hidden />
                {steps} steps
              </Badge>
            )}
          </p>
        </div>
        <Controls className="-mt-1 -mr-2 flex items-start gap-1">
          <span className="flex size-8 items-center justify-center touch:size-11">
            <Checkbox
              aria-label={`Select ${form.name}`}
              checked={selected}
              onCheckedChange={() => onToggleSelect(form)}
            />
          </span>
          <ActionsMenu itemName={form.name} actions={formActions(item, () => renaming.start(form.id))} />
        </Controls>
      </div>
      <Controls className="flex cursor-default flex-wrap items-center gap-2 border-t px-4 py-2">
        <Badge variant={status.variant} className="mr-auto">
          {status.label}
        </Badge>
        <Button variant="outline" size="sm" onClick={() => onEdit(form)}>
          Open
        </Button>
        {isAssignable(item) && (
          <Button variant="outline" size="sm" onClick={() => onAssign?.(form)}>
            <UserPlus />
            Assign to clients
          </Button>
        )}
      </Controls>
    </Card>
  )
})

/** A click on what stands in here doesn't open the form. */
const Controls = (props: ComponentProps<'div'>) => (
  // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps clicks in
  // biome-ignore lint/a11y/useKeyWithClickEvents: it only keeps clicks in
  <div onClick={(event) => event.stopPropagation()} {...props} />
)

export function CategoryTile({ form, className }: Pick<FormItemProps, 'form'> & { className?: string }) {
  // The type promises an entry, yet a category outside the record would give undefined, and React
  // throws when it renders an undefined component. Such a form gets the icon and the colours of
  // other.
  const Icon = formCategoryIcons[form.category] ?? formCategoryIcons.other
  return (
    <span
      className={cn(
        'flex size-9 shrink-0 items-center justify-center rounded-control [&_svg]:size-4.5',
        formCategoryColors[form.category] ?? formCategoryColors.other,
        className,
      )}
    >
      <Icon aria-hidden />
    </span>
  )
}
