/*
 * Shows form templates as a table whose rows offer the same menu as the cards. The table keeps no
 * selection itself: isSelected is asked for each form, and the header checkbox and the rows report
 * changes through onToggleAll and the handlers. A row holds only its rename state, and a click on
 * it opens the form unless a rename is open or the click falls in the checkbox or actions cell.
 */
import { format } from 'date-fns'
import { memo } from 'react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge } from '@/components/ui/Badge'
import { Card } from '@/components/ui/Card'
import { Checkbox } from '@/components/ui/Checkbox'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { useRenaming } from '@/hooks/editing/useRenaming'
import { summarizeFormQuestions } from '@/lib/forms/questions'
import type { Form } from '@/lib/forms/records'
import { formStatusBadge } from '../formStyle'
import { CategoryTile } from './FormCard'
import { FormName } from './FormName'
import { type FormItemProps, formActions, startedByCount } from './formActions'

interface FormTableProps extends FormListHeaderProps {
  forms: Form[]
  isSelected: (formId: string) => boolean
  /**
   * Spread over the memoised rows, so they have to stay the same functions between renders;
   * otherwise a change of one row draws the others again.
   */
  handlers: Omit<FormItemProps, 'form' | 'selected'>
}

/** Form templates as a list. */
export const FormTable = ({ forms, isSelected, handlers, ...header }: FormTableProps) => (
  <Card className="overflow-hidden">
    <Table className="table-fixed">
      <FormListHeader {...header} />
      <TableBody>
        {forms.map((form) => (
          <FormListRow key={form.id} form={form} selected={isSelected(form.id)} {...handlers} />
        ))}
      </TableBody>
    </Table>
  </Card>
)

interface FormListHeaderProps {
  allSelected: boolean
  someSelected: boolean
  onToggleAll: () => void
}

/**
 * With table-fixed these widths set the columns, and Name, which has none, takes the rest. Clients
 * and Created are hidden below md here and in the rows; the two must match, or cells slip under
 * the wrong heading. With 2 of 5 forms selected the checkbox gets 'indeterminate', with none it
 * gets false.
 */
const FormListHeader = ({ allSelected, someSelected, onToggleAll }: FormListHeaderProps) => (
  <TableHeader>
    <TableRow>
      <TableHead className="w-10 touch:w-12">
        <Checkbox
          aria-label="Select all forms"
          checked={allSelected || (someSelected && 'indeterminate')}
          onCheckedChange={onToggleAll}
        />
      </TableHead>
      <TableHead>Name</TableHead>
      <TableHead className="w-26">Status</TableHead>
      <TableHead className="w-28 max-md:hidden">Clients</TableHead>
      <TableHead className="w-32 max-md:hidden">Created</TableHead>
      <TableHead className="w-14">
        <span className="sr-only">Actions</span>
      </TableHead>
    </TableRow>
  </TableHeader>
)

const FormListRow = memo(function FormListRow(item: FormItemProps) {
  const { form, selected, onToggleSelect, onEdit, onRename } = item
  const renaming = useRenaming((_, name, seen) => onRename(form, name, seen))
  const status = formStatusBadge(form.status)
  // A count of 0 reads "None yet", while a lead form leaves that cell empty. A form without
  // created_at leaves its date cell empty.
  return (
    <TableRow
      className="cursor-pointer"
      data-state={selected ? 'selected' : undefined}
      onClick={() => !renaming.id && onEdit(form)}
    >
      <TableCell
        onClick={(event) => {
          // Comes before the test of the target, so that a click on the box doesn't open the form
          // either. Toggling here on such a click as well would undo what the box reports.
          event.stopPropagation()
          // The whole cell is the target; the box reports its own clicks.
          if (event.target === event.currentTarget) onToggleSelect(form)
        }}
      >
        <Checkbox aria-label={`Select ${form.name}`} checked={selected} onCheckedChange={() => onToggleSelect(form)} />
      </TableCell>
      <TableCell>
        <span className="flex min-w-0 items-center gap-3">
          <CategoryTile form={form} className="max-sm:hidden" />
          <span className="min-w-0 flex-1">
            <FormName form={form} renaming={renaming} className="font-medium" />
            <span title={form.description || undefined} className="block truncate text-muted-foreground text-xs">
              {summarizeFormQuestions(form.fields_json)}
            </span>
          </span>
        </span>
      </TableCell>
      <TableCell>
        <Badge variant={status.variant}>{status.label}</Badge>
      </TableCell>
      <TableCell className="text-muted-foreground max-md:hidden">
        {form.category !== 'lead' && (startedByCount(form) || 'None yet')}
      </TableCell>
      <TableCell className="text-muted-foreground max-md:hidden">
        {form.created_at && format(new Date(form.created_at), 'MMM d, yyyy')}
      </TableCell>
      <TableCell className="text-right" onClick={(event) => event.stopPropagation()}>
        <ActionsMenu itemName={form.name} actions={formActions(item, () => renaming.start(form.id))} />
      </TableCell>
    </TableRow>
  )
})
