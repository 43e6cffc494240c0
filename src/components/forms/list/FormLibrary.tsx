/*
 * Loads the form templates of a category, narrows them by the search text and shows them as cards
 * or as a table, with a bar for bulk actions and dialogs for deleting and assigning. Cards and
 * rows get the same handlers from useFormHandlers: some start a mutation, others open the builder,
 * change the selection or hand the form to a dialog. The selection goes by form id and is cleared
 * once a bulk action settles. Whether onCreate is given also decides whether forms can be edited.
 */
import { FileText, Plus } from 'lucide-react'
import { Suspense, useMemo } from 'react'
import { useNavigate } from 'react-router'
import { Card } from '@/components/ui/Card'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { BulkActionBar } from '@/components/ui/library/BulkActionBar'
import { preloadable } from '@/components/ui/preloadable'
import { Skeleton } from '@/components/ui/Skeleton'
import type { ViewMode } from '@/components/ui/ViewToggle'
import {
  useBulkDeleteForms,
  useBulkSetFormStatus,
  useDuplicateForm,
  useDuplicateForms,
  useUpdateForm,
} from '@/hooks/forms/useFormChanges'
import { useDeleteForm, useForms, useFormsOrgId } from '@/hooks/forms/useForms'
import { useOrgSettings } from '@/hooks/settings/useOrgSettings'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { useLatest } from '@/hooks/useLatest'
import { useListSelection } from '@/hooks/useListSelection'
import { matchesSearch } from '@/lib/base/search'
import { whyUnfinished } from '@/lib/forms/builder/publishBlocker'
import type { Form, FormCategory } from '@/lib/forms/records'
import { isForNewClients, newcomers } from '@/lib/settings/orgSettings'
import { FormCard } from './FormCard'
import { FormTable } from './FormTable'
import type { FormItemProps } from './formActions'

/**
 * The import sits in a function, so the modal's code isn't loaded along with this module. The
 * Suspense around it has no fallback and shows nothing meanwhile.
 */
const AssignFormModal = preloadable(async () => (await import('../AssignFormModal')).AssignFormModal)

const GRID_CLASS = 'grid gap-3 md:grid-cols-2 xl:grid-cols-3'
const KEPT_COPIES =
  'Clients who already have their own copy keep it, with all their answers. This action cannot be undone.'
/** Leads answer the form itself, and only its page shows that. */
const LOST_ANSWERS =
  'What leads have answered can no longer be read. Archive it to keep the answers. This action cannot be undone.'

/** How a category is called within a sentence. */
const FORM_CATEGORY_WORDS: Record<FormCategory, string> = {
  check_in: 'check-in ',
  intake: 'intake ',
  lead: 'lead ',
  feedback: 'feedback ',
  other: '',
}

interface FormLibraryProps {
  category: FormCategory
  search: string
  viewMode: ViewMode
  /** Missing for those who may only look. */
  onCreate?: () => void
}

/** The form templates of one category, and what can be done with one or several of them. Give it the category as its key. */
export function FormLibrary({ category, search, viewMode, onCreate }: FormLibraryProps) {
  const query = useForms(category)
  // The words end in a space so that they can stand in front of "templates": check_in gives "No
  // check-in templates yet", other gives "No templates yet" without a double space.
  const word = FORM_CATEGORY_WORDS[category] ?? ''
  // The empty list is made inside the memo; outside, it would be a new array on every render and
  // undo the memo while there is no data.
  const shown = useMemo(
    () => (query.data ?? []).filter((form) => matchesSearch(search, form.name, form.description)),
    [query.data, search],
  )
  const selection = useListSelection(useMemo(() => shown.map((form) => form.id), [shown]))
  const { selectedIdList: selectedIds } = selection
  // False as soon as a selected form has another status than archived. With one archived and one
  // active form selected the bar archives both; only a selection of nothing but archived forms is
  // offered Restore, which makes them drafts.
  const allArchived = shown.every((form) => !selection.isSelected(form.id) || form.status === 'archived')

  const settings = useOrgSettings(useFormsOrgId()).data
  // Builds the warning for deleting one form or several. It adds a sentence for each active form
  // that the settings hand to new clients: with two such forms among five, the category's own text
  // is followed by two sentences.
  const whatGoes = (forms: Form[]) => {
    const given = forms.filter(({ id, status }) => status === 'active' && isForNewClients(id, settings))
    const missed = given.map(
      ({ name }) => `New ${newcomers(category)} get "${name}" now, and then none: choose another one in the settings.`,
    )
    return [category === 'lead' ? LOST_ANSWERS : KEPT_COPIES, ...missed].join(' ')
  }
  // The confirm text is also built while there is no subject: the fallback to an empty array,
  // flattened, leaves an empty list, so whatGoes has no forms to go through. With a subject it is
  // a list of that one form.
  const deleting = useDialog<Form>()
  const assigning = useDialog<Form>()
  const deleteForm = useDeleteForm()
  const handlers = useFormHandlers({
    onToggleSelect: (form) => selection.toggle(form.id),
    onDelete: deleting.show,
    onAssign: assigning.show,
    canEdit: onCreate !== undefined,
  })

  const duplicateMany = useDuplicateForms()
  const deleteMany = useBulkDeleteForms()
  const setStatusOfMany = useBulkSetFormStatus()
  const isBusy = duplicateMany.isPending || deleteMany.isPending || setStatusOfMany.isPending
  // onSettled runs after a failure as well, so the selection is cleared either way.
  const andClear = { onSettled: selection.clear }

  if (query.isPending) {
    return (
      <div data-testid="forms-loading" role="status" aria-label="Loading" className={GRID_CLASS}>
        {Array.from({ length: 6 }, (_, at) => (
          <Skeleton key={at} className="h-40 rounded-panel" />
        ))}
      </div>
    )
  }
  // Only a failed first load ends here; when a later refetch fails, the data already there goes on
  // being shown.
  if (query.isLoadingError) {
    return (
      <Card>
        <LoadFailed what="Forms" error={query.error} onRetry={query.refetch} busy={query.isFetching} />
      </Card>
    )
  }
  const isSearched = search.trim() !== ''
  // Without onCreate the bar gets a count of 0 whatever is selected, and the ways to make a
  // template are left out. The assign modal is mounted only after its dialog was opened, as it
  // reads the id of the subject.
  return (
    <>
      {shown.length === 0 && (
        <Card>
          {isSearched ? (
            <EmptyState icon={<FileText />} title="No templates found" description="Try adjusting your search terms" />
          ) : (
            <EmptyState
              icon={<FileText />}
              title={`No ${word}templates yet`}
              description="Make a template, then give each client their own copy of it"
              action={onCreate && { label: 'New template', onClick: onCreate }}
            />
          )}
        </Card>
      )}
      {shown.length > 0 && viewMode === 'cards' && (
        <div className={GRID_CLASS}>
          {shown.map((form) => (
            <FormCard key={form.id} form={form} selected={selection.isSelected(form.id)} {...handlers} />
          ))}
          {!isSearched && onCreate && (
            <button
              type="button"
              onClick={onCreate}
              className="flex min-h-32 flex-col items-center justify-center gap-2 rounded-panel border border-input border-dashed text-muted-foreground text-sm transition-colors hover:bg-accent/50 hover:text-foreground"
            >
              <Plus className="size-5" aria-hidden />
              New {word}template
            </button>
          )}
        </div>
      )}
      {shown.length > 0 && viewMode === 'list' && (
        <FormTable
          forms={shown}
          isSelected={selection.isSelected}
          handlers={handlers}
          allSelected={selection.allSelected}
          someSelected={selection.selectedCount > 0}
          onToggleAll={selection.toggleAll}
        />
      )}

      <BulkActionBar
        count={onCreate ? selection.selectedCount : 0}
        entityLabel="form"
        busy={isBusy}
        totalCount={shown.length}
        onSelectAll={selection.toggleAll}
        onClear={selection.clear}
        onDuplicate={() => duplicateMany.mutate(selectedIds, andClear)}
        onArchive={() =>
          setStatusOfMany.mutate({ ids: selectedIds, status: allArchived ? 'draft' : 'archived' }, andClear)
        }
        archiveLabel={allArchived ? 'Restore' : 'Archive'}
        onDelete={() => deleteMany.mutate(selectedIds, andClear)}
        deleteDescription={whatGoes(shown.filter((form) => selection.isSelected(form.id)))}
      />
      <ConfirmDialog
        {...deleting.props}
        title="Delete Form"
        description={`Are you sure you want to delete the template "${deleting.subject?.name}"? ${whatGoes([deleting.subject ?? []].flat())}`}
        confirmLabel="Delete"
        destructive
        onConfirm={() => deleteForm.mutate(deleting.subject!.id)}
      />
      <Suspense>
        {assigning.wasOpened && <AssignFormModal {...assigning.props} formId={assigning.subject!.id} />}
      </Suspense>
    </>
  )
}

type OwnHandlers = Required<Pick<FormItemProps, 'onToggleSelect' | 'onDelete' | 'onAssign' | 'canEdit'>>

/** Handlers that stay the same between renders, so that a change of one card leaves the others alone. */
function useFormHandlers(own: OwnHandlers): Omit<FormItemProps, 'form' | 'selected'> {
  const navigate = useNavigate()
  const { mutate: update, mutateAsync: updateAsync } = useUpdateForm()
  const duplicate = useDuplicateForm().mutate
  // The handlers below read these through latest at the time of a click. Were they dependencies of
  // the memo, the inline onToggleSelect, new on every render, would renew the handlers and draw
  // the memoised cards and rows again.
  const latest = useLatest({ ...own, navigate })
  const { canEdit } = own
  return useMemo(
    () => ({
      canEdit,
      onToggleSelect: (form) => latest.current.onToggleSelect(form),
      onDelete: (form) => latest.current.onDelete(form),
      onAssign: (form) => latest.current.onAssign(form),
      onEdit: (form) => latest.current.navigate(`/forms/${form.id}/builder`),
      onRename: ({ id }, name, seen) => updateAsync({ id, name, was: { name: seen } }),
      onDuplicate: ({ id }) => duplicate(id),
      // Restoring gives a draft, not the status from before the archiving.
      onArchive: ({ id, status }) => update({ id, status: status === 'archived' ? 'draft' : 'archived' }),
      onSetStatus(form, status) {
        // Only the step to active is checked; pausing goes straight to update. A reason from
        // whyUnfinished is shown in the toast, and then nothing is sent.
        const refusal = status === 'active' && whyUnfinished(form)
        if (refusal) toast.error(`Not set active. ${refusal}`)
        else update({ id: form.id, status })
      },
    }),
    [latest, update, updateAsync, duplicate, canEdit],
  )
}
