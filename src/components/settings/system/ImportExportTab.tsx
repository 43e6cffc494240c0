/*
 * Offers the spreadsheet import in four places: one general button and three cards for a certain
 * kind of data. All of them open the same modal through openImport, and differ only in the type
 * that is preselected there. The tab holds no more than that type and whether the modal is open;
 * reading the file and importing it is left to the modal.
 */
import { Dumbbell, FileSpreadsheet, type LucideIcon, NotebookPen, Utensils } from 'lucide-react'
import { useState } from 'react'
import ImportTemplateModal from '@/components/import/ImportTemplateModal'
import { Button } from '@/components/ui/Button'
import { Card, CardDescription, CardTitle } from '@/components/ui/Card'

/**
 * The kinds that have a shortcut. Client data has none, although the general import mentions it.
 */
type ImportedType = 'food_library' | 'exercise_library' | 'daily_log'

/**
 * Each entry becomes one card, in this order. The type is also the React key, so it may occur only
 * once.
 */
const SHORTCUTS: { type: ImportedType; icon: LucideIcon; title: string; text: string; action: string }[] = [
  {
    type: 'food_library',
    icon: Utensils,
    title: 'Food Library',
    text: 'Import foods with macros (per 100g). Requires at least Name + Calories or Protein columns.',
    action: 'Import Foods',
  },
  {
    type: 'exercise_library',
    icon: Dumbbell,
    title: 'Exercise Library',
    text: 'Import exercises with muscle groups, equipment, and movement patterns. Only name is required.',
    action: 'Import Exercises',
  },
  {
    type: 'daily_log',
    icon: NotebookPen,
    title: 'Daily Log Template',
    text: 'Create daily log templates from spreadsheet columns. Metrics and habits are auto-detected.',
    action: 'Import Template',
  },
]

/** Opens the spreadsheet import, for anything or for one kind of data. */
export function ImportExportTab() {
  // The modal stays rendered and is opened and closed through this flag, which it can also set
  // itself by onOpenChange.
  const [open, setOpen] = useState(false)
  // Closing the modal leaves this as it is; the next opening overwrites it.
  const [preselectedType, setPreselectedType] = useState<ImportedType | undefined>()
  // Sets the type on every opening, also to undefined. After "Import Foods", the general button
  // thus clears 'food_library' instead of opening with it again. React applies both changes in one
  // render, so the modal does not open with the previous type first.
  function openImport(type?: ImportedType) {
    setPreselectedType(type)
    setOpen(true)
  }

  // The general button wraps the call in an arrow function: passed directly, openImport would take
  // the click event for its type.
  return (
    <div className="flex flex-col gap-3">
      <Card className="flex flex-col items-start gap-2 p-4">
        <CardTitle>Import from Spreadsheet</CardTitle>
        <CardDescription>
          Upload an XLSX or CSV file to bulk-import foods, exercises, daily log templates, or client data. Multi-tab
          XLSX files are supported. Each tab can be assigned to a different data type.
        </CardDescription>
        <Button onClick={() => openImport()} className="mt-1 phone:h-11 phone:w-full">
          <FileSpreadsheet />
          Import Spreadsheet
        </Button>
      </Card>
      <div className="grid gap-3 md:grid-cols-3">
        {SHORTCUTS.map(({ type, icon: Icon, title, text, action }) => (
          <Card key={type} className="flex flex-col items-start gap-2 p-4">
            <Icon className="size-5 text-muted-foreground" />
            <CardTitle>{title}</CardTitle>
            <CardDescription className="flex-1">{text}</CardDescription>
            <Button variant="outline" onClick={() => openImport(type)} className="mt-1 phone:h-11">
              {action}
            </Button>
          </Card>
        ))}
      </div>
      <ImportTemplateModal open={open} onOpenChange={setOpen} preselectedType={preselectedType} />
    </div>
  )
}
