import { Pencil } from 'lucide-react'
import { useState } from 'react'
import { Button } from '../Button'
import { InlineRenameInput, type InlineRenameInputProps } from '../InlineRenameInput'
import { leaveField } from './phoneKeyboard'
import { SheetRow } from './SheetRow'

interface SheetRenameRowProps extends Omit<InlineRenameInputProps, 'onCommit' | 'onCancel' | 'className'> {
  /** The row's own words; `label` and `placeholder` are the field's. */
  row?: string
  onRename: (name: string) => void
}

/** "Rename" among the rows of a sheet: a tap makes it a field. */
export function SheetRenameRow({ row = 'Rename', onRename, ...field }: SheetRenameRowProps) {
  const [isRenaming, setIsRenaming] = useState(false)
  if (!isRenaming) return <SheetRow icon={<Pencil />} label={row} onClick={() => setIsRenaming(true)} />
  return (
    <div className="flex items-center gap-2 px-2 py-2">
      <InlineRenameInput
        {...field}
        onCommit={(name) => {
          setIsRenaming(false)
          onRename(name)
        }}
        onCancel={() => setIsRenaming(false)}
      />
      <Button onClick={leaveField}>Done</Button>
    </div>
  )
}
