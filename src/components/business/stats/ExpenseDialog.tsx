/*
 * Adds an expense or edits an existing one, with its category, recurrence and an attached invoice.
 * The form works on its own set of values made from the expense, and saving turns them back into a
 * record for the demo store. An edit sends the changed fields, while an addition sends the whole
 * record. The category picker's search text is kept as a value of its own and wins over the chosen
 * category on saving. Attaching a file reads it at once, but nothing is stored until the form is
 * submitted.
 */
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { ChoiceSelect } from '@/components/ui/Select'
import { Switch } from '@/components/ui/Switch'
import { Textarea } from '@/components/ui/Textarea'
import { readInvoice } from '@/hooks/business/expenseFiles'
import { refuseIfGone } from '@/hooks/business/storeAndTell'
import { toast } from '@/hooks/toast'
import type { DialogProps } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { toIsoDate } from '@/lib/base/dates'
import { changedFields } from '@/lib/base/objects'
import { dayOf, storedDay } from '@/lib/business/dates'
import { demoDataStore } from '@/lib/business/demoDataStore'
import { RECURRING_FREQUENCIES } from '@/lib/business/expenses'
import type { DemoExpense } from '@/lib/business/records'
import { CategoryPicker } from './CategoryPicker'

/**
 * Maps a record, or none, to what the inputs hold. An amount of null means nothing was entered,
 * which keeps it apart from a real 0. The frequency has a default even for an expense that doesn't
 * recur, so that the select has a choice to show once the switch is turned on.
 */
const valuesOf = (expense: DemoExpense | undefined) => ({
  day: expense ? dayOf(expense.date) : toIsoDate(new Date()),
  category: expense?.category ?? 'Other',
  /** Typed into the category's search and not chosen from its list. */
  categorySearch: '',
  amount: expense?.amount ?? null,
  note: expense?.note ?? '',
  isRecurring: expense?.isRecurring ?? false,
  frequency: expense?.recurringFrequency ?? 'monthly',
  invoiceFile: expense?.invoiceFile,
  invoiceFileName: expense?.invoiceFileName,
})

interface ExpenseDialogProps extends DialogProps {
  /** Edits this one instead of adding one. */
  expense: DemoExpense | undefined
}

export const ExpenseDialog = resetOnClose(function Dialog({ expense, ...dialog }: ExpenseDialogProps) {
  const { values, change, isDirty } = useFormValues(() => valuesOf(expense))

  // Takes the input element itself, because it may have to be emptied after the wait. The values
  // change when the file has been read and accepted; with no file or a refused one, an invoice
  // attached earlier stays as it was.
  async function attach(input: HTMLInputElement) {
    const file = input.files?.[0]
    const invoiceFile = file && (await readInvoice(file))
    if (invoiceFile) change({ invoiceFile, invoiceFileName: file.name })
    // Else the field goes on showing the name of a file that was refused.
    else input.value = ''
  }

  function save() {
    const { day, amount, note, isRecurring, frequency, invoiceFile, invoiceFileName } = values
    // Compares with null and not for falsiness, so an amount of 0 can be saved. A date input that
    // was cleared gives an empty string, which the first test catches. Returning false here
    // happens before anything has been stored.
    if (!day || amount === null) {
      toast.error('Date and amount are required')
      return false
    }
    // Text typed but never picked still counts. With "Other" chosen and " Travel " typed, the
    // category is "Travel"; with blank text it stays "Other".
    const category = values.categorySearch.trim() || values.category
    // Runs on each save, also for a category that was picked from the list and not typed.
    demoDataStore.addCustomExpenseCategory(category)
    // Has to cover each field the form can change, since an edit is worked out by comparing this
    // record with the old one. The frequency is dropped when the expense doesn't recur, though the
    // form keeps it while open, so switching recurrence off and on again doesn't lose the choice.
    const record = {
      // A sample that was only looked at stays one: it is known by its moment, too.
      date: expense && dayOf(expense.date) === day ? expense.date : storedDay(day),
      category,
      amount,
      note,
      isRecurring,
      recurringFrequency: isRecurring ? frequency : undefined,
      invoiceFile,
      invoiceFileName,
    }
    // Passing just the differing fields leaves the rest of the stored expense alone. The update's
    // result goes through refuseIfGone because the expense may have been deleted while the dialog
    // was open, and this comes before the success message.
    if (expense)
      refuseIfGone(demoDataStore.updateExpense(expense.id, changedFields<Partial<DemoExpense>>(expense, record)))
    else demoDataStore.addExpense(record)
    toast.success(expense ? 'Expense updated' : 'Expense added')
  }

  return (
    <FormDialog
      {...dialog}
      size="sm"
      title={expense ? 'Edit Expense' : 'Add Expense'}
      isDirty={isDirty}
      right={null}
      onSubmit={save}
      submitLabel={expense ? 'Save Changes' : 'Add Expense'}
      autoFocus={false}
    >
      <Field label="Date *">
        {(field) => (
          <Input {...field} type="date" value={values.day} onChange={(event) => change({ day: event.target.value })} />
        )}
      </Field>
      <Field label="Category *">
        {(field) => (
          <CategoryPicker
            control={field}
            categories={demoDataStore.getAllExpenseCategories()}
            category={values.category}
            search={values.categorySearch}
            onChange={({ search, ...changes }) => change({ ...changes, categorySearch: search })}
          />
        )}
      </Field>
      <Field label="Amount *">
        {(field) => (
          <NumberField
            {...field}
            decimals={2}
            placeholder="0.00"
            value={values.amount}
            onChange={(amount) => change({ amount })}
          />
        )}
      </Field>
      <Field label="Note">
        {(field) => (
          <Textarea
            {...field}
            rows={2}
            className="min-h-0"
            placeholder="Add a note..."
            value={values.note}
            onChange={(event) => change({ note: event.target.value })}
          />
        )}
      </Field>
      <Field
        label="Recurring expense"
        note="Only a mark: add the expense again each time it is due"
        className="grid grid-cols-[1fr_auto]"
      >
        {(field) => (
          <Switch {...field} checked={values.isRecurring} onCheckedChange={(isRecurring) => change({ isRecurring })} />
        )}
      </Field>
      {values.isRecurring && (
        <Field label="Frequency">
          {(field) => (
            <ChoiceSelect
              {...field}
              value={values.frequency}
              options={RECURRING_FREQUENCIES}
              onChange={(frequency) => change({ frequency })}
            />
          )}
        </Field>
      )}
      <Field
        label="Invoice / Receipt"
        note={values.invoiceFileName && <span className="wrap-anywhere">Attached: {values.invoiceFileName}</span>}
      >
        {(field) => (
          <Input {...field} type="file" accept=".pdf,.png,.jpg,.jpeg" onChange={(event) => void attach(event.target)} />
        )}
      </Field>
    </FormDialog>
  )
})
