/*
 * Lists the tags by category, with a form for new ones above, and lets each be edited or deleted
 * in place. One hook supplies the list and the three mutations; the tab itself keeps the filter,
 * the id of the one open editor and the subjects of two confirmation dialogs. Opening another
 * editor or changing the filter goes through editor.leave, since both would remove an editor that
 * may hold unsaved changes. Deleting and turning a tag into a client tag take a detour over a
 * dialog where others are affected or a slip is likely.
 */
import { Plus } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { ChoiceSelect } from '@/components/ui/Select'
import { LeaveScopes, useLeaveScope } from '@/hooks/editing/leavePage'
import { deleteForGood } from '@/hooks/editing/toastDeleted'
import { useComposer } from '@/hooks/editing/useComposer'
import { useKeptItems } from '@/hooks/editing/useKeptItems'
import { isHoverlessDevice } from '@/hooks/layout'
import { useTagSettings } from '@/hooks/tags/useTagSettings'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import type { TagChanges } from '@/lib/tags/api'
import type { Tag, TagCategory } from '@/lib/tags/records'
import { PanelSkeleton } from '../PanelSkeleton'
import { TAG_CATEGORY_OPTIONS, TagColorSelect } from './TagFields'
import { TagEditor, TagSettingsChip } from './TagSettingsChip'

/**
 * Without as const, 'all' would widen to string and the chosen value would no longer fit the
 * filter's type.
 */
const FILTERS = [{ value: 'all' as const, label: 'All Categories' }, ...TAG_CATEGORY_OPTIONS]

/** No picker offers their tags. */
const UNUSED_CATEGORIES: TagCategory[] = ['nutrition', 'recipe', 'general']

/**
 * What the withdrawal dialog has to remember, so that a confirmed change can be saved exactly as
 * the editor handed it over.
 */
interface Change {
  tag: Tag
  changes: TagChanges
}

/** All tags of the practice in one place. */
export function TagsSettingsTab({ orgId }: { orgId: string }) {
  const { query, create, update, remove } = useTagSettings(orgId)
  const [filter, setFilter] = useState<TagCategory | 'all'>('all')
  // A single id, so one editor at most is open. Null means none.
  const [editedId, setEditedId] = useState<string | null>(null)
  // Both dialogs carry their subject: the tag to delete here, the tag with its pending changes
  // below.
  const deletion = useDialog<Tag>()
  const withdrawal = useDialog<Change>()
  // Another tag or category takes the place of the open editor.
  const editor = useLeaveScope()
  // Names the tag under edit as the one to keep when the list changes beneath the open editor.
  // Everything below reads this list and not query.data.
  const tags = useKeptItems(query.data, ({ id }) => id === editedId)
  // An error takes over the page only while there are no tags at all. With a list at hand, a
  // failed refetch leaves it in place. The hooks have to stay above these early returns, as React
  // needs them in the same order on each render.
  const { isError, error, refetch, isFetching } = query
  if (!tags) {
    if (isError) return <LoadFailed what="Tags" error={error} onRetry={refetch} busy={isFetching} />
    return <PanelSkeleton />
  }

  // For the remaining case, a shared tag on a device with hover, the removal starts straight from
  // the click.
  function askToDelete(tag: Tag) {
    // A finger hits the wrong tag more easily, and a client tag is on many clients.
    if (tag.category === 'client' || isHoverlessDevice()) deletion.show(tag)
    else remove.mutate(tag.id)
  }

  // Closes the editor only if it still belongs to the saved tag. If tag A is being saved and B has
  // been opened meanwhile, the id is B's when the answer comes, and B stays open. On failure
  // nothing closes, so the input is not lost.
  const save = ({ tag, changes }: Change) =>
    update.mutate(
      { id: tag.id, ...changes },
      { onSuccess: () => setEditedId((open) => (open === tag.id ? null : open)) },
    )

  // Runs through the options and not the tags, which fixes the order of the groups and drops empty
  // ones. With the filter on 'workout' one group remains, or none if no tag has that category. The
  // number in the title counts the whole list, whatever the filter.
  const groups = TAG_CATEGORY_OPTIONS.filter(({ value }) => filter === 'all' || value === filter)
    .map((group) => ({ ...group, tags: tags.filter(({ category }) => category === group.value) }))
    .filter((group) => group.tags.length > 0)
  // Draws the editor or the chip for the same tag. The changes hold a category only if it was
  // changed, so moving a workout tag to 'client' asks first, while renaming a tag that is a client
  // tag already is saved directly.
  const chip = (tag: Tag) =>
    tag.id === editedId ? (
      <TagEditor
        key={tag.id}
        tag={tag}
        isSaving={update.isPending}
        // Colleagues lose a shared tag that becomes somebody's own.
        onSave={(changes) => (changes.category === 'client' ? withdrawal.show : save)({ tag, changes })}
        onCancel={() => setEditedId(null)}
      />
    ) : (
      <TagSettingsChip
        key={tag.id}
        tag={tag}
        onEdit={() => editor.leave(() => setEditedId(tag.id))}
        onDelete={() => askToDelete(tag)}
      />
    )

  // The scopes wrap the tags alone, not the form for new ones: what is typed there survives a
  // change of filter or editor, so neither needs to ask about it.
  return (
    <div className="flex flex-col gap-3">
      <NewTagForm create={create} />
      <Card>
        <CardHeader className="flex-row flex-wrap items-center justify-between gap-2">
          <CardTitle>All Tags ({tags.length})</CardTitle>
          <ChoiceSelect
            aria-label="Category"
            size="sm"
            value={filter}
            options={FILTERS}
            onChange={(chosen) => editor.leave(() => setFilter(chosen))}
            className="w-40"
          />
        </CardHeader>
        <CardContent className="flex flex-col gap-4">
          {groups.length === 0 && (
            <p className="text-muted-foreground text-sm">
              {filter === 'all' ? 'No tags yet' : 'No tags in this category'}
            </p>
          )}
          {groups.map(({ value, label, tags }) => (
            <section key={value} aria-label={label} className="flex flex-col gap-2">
              {filter === 'all' && <h4 className="font-medium text-muted-foreground text-xs">{label}</h4>}
              <ul className="flex flex-wrap gap-2 phone:gap-0">
                <LeaveScopes value={editor.scopes}>{tags.map(chip)}</LeaveScopes>
              </ul>
            </section>
          ))}
        </CardContent>
      </Card>
      <Card className="p-4 text-muted-foreground text-xs">
        <span className="font-semibold text-foreground">Tip:</span> Client tags are yours alone, until you leave: then
        the owner sees them. Tags in the other categories are shared across your organization.
      </Card>
      <ConfirmDialog
        {...withdrawal.props}
        title="Make it a client tag"
        description={`Client tags are yours alone: colleagues will no longer see "${withdrawal.subject?.tag.name}".`}
        confirmLabel="Make it mine"
        onConfirm={() => save(withdrawal.subject!)}
      />
      <ConfirmDialog
        {...deletion.props}
        title="Delete tag"
        description={
          deletion.subject?.category === 'client'
            ? `This deletes "${deletion.subject.name}" and removes it from every client that has it.`
            : `This permanently deletes "${deletion.subject?.name}".`
        }
        confirmLabel="Delete"
        destructive
        onConfirm={() => {
          // The dialog is opened with a tag by deletion.show, so there is a subject by the time it
          // is confirmed.
          const { id, category } = deletion.subject!
          // A function and not yet a promise: nothing is sent until it is called, be it here or by
          // deleteForGood.
          const removal = () => remove.mutateAsync(id)
          // Other categories get this far only on a device without hover; elsewhere askToDelete
          // removes them without a dialog. In both cases the result is returned to the dialog.
          return category === 'client' ? removal() : deleteForGood(removal)
        }}
      />
    </div>
  )
}

/**
 * Keeps its own fields, so typing a new name does not render the whole list again. After a success
 * only the name is emptied; colour and category stay for the next tag of the same sort.
 */
function NewTagForm({ create }: Pick<ReturnType<typeof useTagSettings>, 'create'>) {
  const [name, setName] = useState('')
  const [color, setColor] = useState('bg-blue-500')
  const [category, setCategory] = useState<TagCategory>('client')
  // Blanks count as content here, whereas the guard for unsaved changes looks at the trimmed name.
  const send = useComposer(name === '')

  // Serves the button as well as the Enter key. Without preventDefault the browser would submit
  // the form itself and reload the page.
  function submit(event: FormEvent) {
    event.preventDefault()
    // Enter can submit again while the first request is still running, which would create the tag
    // twice.
    if (create.isPending) return
    if (!name.trim()) return toast.error('Please enter a tag name')
    // What was typed meanwhile is the next tag.
    const onSuccess = () => setName((typed) => (typed === name ? '' : typed))
    // The name is sent trimmed, but the field is compared with the untrimmed one. If "VIP " was
    // sent and is still there, it is cleared; if it has become "VIP 2" by then, it stays. After a
    // failure onSuccess does not run, so the name remains for another try, and the empty catch
    // keeps the rejection from surfacing as unhandled.
    send(() => create.mutateAsync({ name: name.trim(), color, category }, { onSuccess })).catch(() => {})
  }

  return (
    <Card>
      <CardHeader>
        <CardTitle>Create New Tag</CardTitle>
      </CardHeader>
      <CardContent>
        <UnsavedChangesGuard when={name.trim() !== ''} />
        <form onSubmit={submit} className="flex flex-wrap items-end gap-3 phone:*:basis-full">
          <Field label="Tag Name" className="flex-1 basis-48">
            {(field) => (
              <Input
                {...field}
                autoComplete="off"
                maxLength={60}
                placeholder="e.g., Premium Client"
                value={name}
                onChange={({ target }) => setName(target.value)}
              />
            )}
          </Field>
          <Field label="Color" className="w-36">
            {({ id }) => <TagColorSelect id={id} value={color} onChange={setColor} />}
          </Field>
          <Field label="Category" className="w-36">
            {(field) => (
              <ChoiceSelect {...field} value={category} options={TAG_CATEGORY_OPTIONS} onChange={setCategory} />
            )}
          </Field>
          <Button type="submit" busy={create.isPending}>
            <Plus />
            Add Tag
          </Button>
          {UNUSED_CATEGORIES.includes(category) && (
            <p className="basis-full text-muted-foreground text-xs">
              Tags of this category are only listed here: nothing can be tagged with them yet.
            </p>
          )}
        </form>
      </CardContent>
    </Card>
  )
}
