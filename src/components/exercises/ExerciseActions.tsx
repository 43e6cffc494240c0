import { Ellipsis, Pencil, RotateCcw, Trash2 } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { type ItemAction, ItemActionsMenu } from '@/components/ui/ItemActions'
import { usePhoneLayout } from '@/hooks/layout'
import type { MergedExercise } from '@/lib/exercises/records'

export type ExerciseAction = 'edit' | 'reset' | 'delete' | 'videos'

export interface ExerciseActionsProps {
  exercise: MergedExercise
  /** The operator may delete the platform's exercises too. */
  isOperator: boolean
  onAction: (action: ExerciseAction, exercise: MergedExercise) => void
  triggerClassName?: string
}

/** What can be done with an exercise: a menu on the desk, a sheet on phones. */
export function ExerciseActions({ exercise, isOperator, onAction, triggerClassName }: ExerciseActionsProps) {
  const isPhone = usePhoneLayout()
  const actions: (ItemAction & { key: ExerciseAction })[] = [
    {
      key: 'edit',
      label: exercise.is_platform ? 'Customize' : 'Edit',
      icon: <Pencil />,
      onClick: () => onAction('edit', exercise),
    },
  ]
  if (exercise.is_platform && exercise.has_override) {
    actions.push({
      key: 'reset',
      label: 'Reset to Platform',
      icon: <RotateCcw />,
      onClick: () => onAction('reset', exercise),
    })
  }
  if (isOperator || !exercise.is_platform) {
    actions.push({
      key: 'delete',
      label: 'Delete',
      icon: <Trash2 />,
      destructive: true,
      onClick: () => onAction('delete', exercise),
    })
  }

  if (isPhone) return <ItemActionsMenu itemName={exercise.name} actions={actions} triggerClassName={triggerClassName} />
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>
        <Button variant="ghost" size="icon-sm" aria-label={`Actions for ${exercise.name}`} className={triggerClassName}>
          <Ellipsis />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        {actions.map(({ key, label, icon, destructive, onClick }) => (
          <div key={key}>
            {destructive && <DropdownMenuSeparator />}
            <DropdownMenuItem variant={destructive ? 'destructive' : 'default'} onSelect={onClick}>
              {icon}
              {label}
            </DropdownMenuItem>
          </div>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
