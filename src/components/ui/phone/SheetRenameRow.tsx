import { Pencil } from 'lucide-react'
import type { EditingRight } from '@/hooks/core/useViewOnly'
import { useRenaming } from '@/hooks/editing/useRenaming'
import { Button } from '../Button'
import { InlineRenameInput, type InlineRenameInputProps } from '../InlineRenameInput'
import { leaveField } from './phoneKeyboard'
import { SheetRow } from './SheetRow'

interface SheetRenameRowProps extends Omit<InlineRenameInputProps, 'onCommit' | 'onCancel' | 'className'> {
  /** The row's own words; `label` and `placeholder` are the field's. */
  row?: string
  /** Returns the save, where there is one: a name that could not be saved is there again. */
  onRename: (name: string, seen: string) => unknown
  right?: EditingRight
}

/** "Rename" among the rows of a sheet: a tap makes it a field. */
export function SheetRenameRow({ row = 'Rename', onRename, right, ...field }: SheetRenameRowProps) {
  const renaming = useRenaming((_, name, seen) => onRename(name, seen), right)
  if (!renaming.id) return <SheetRow icon={<Pencil />} label={row} onClick={() => renaming.start(row)} />
  return (
    <div className="flex items-center gap-2 px-2 py-2">
      <InlineRenameInput {...field} {...renaming.field} />
      <Button onClick={leaveField}>Done</Button>
    </div>
  )
}
