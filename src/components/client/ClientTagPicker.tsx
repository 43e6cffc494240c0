/*
 * Lists an organisation's client tags as checkboxes and offers a field to create another. The
 * picker doesn't store which tags are ticked: it asks checked for each row and reports clicks
 * through onToggle, so the parent owns the selection. A new tag goes to onCreated first, and then
 * tagsChanged is called for the organisation.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { Check, Minus, Plus, Tag as TagIcon } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { Spinner } from '@/components/ui/Spinner'
import { TagDot } from '@/components/ui/TagDot'
import { toast } from '@/hooks/toast'
import { createTag } from '@/lib/tags/api'
import { tagsChanged, tagsQuery } from '@/lib/tags/cache'
import type { Tag } from '@/lib/tags/records'

/** Whether clients carry a tag; "some" when only part of several do. */
export type TagState = boolean | 'some'

interface ClientTagPickerProps {
  orgId: string
  checked: (tagId: string) => TagState
  onToggle: (tag: Tag, add: boolean) => void
  /** Gets a tag made here, to be put on the clients at once. */
  onCreated?: (tag: Tag) => void
}

/** The coach's client tags to tick, and a field that makes a new one. Stands in menus and popovers. */
export function ClientTagPicker({ orgId, checked, onToggle, onCreated }: ClientTagPickerProps) {
  // After a failed refetch the earlier tags are still there, so the error line and the list can
  // show together.
  const { data: tags, isLoading, isError } = useQuery(tagsQuery(orgId, 'client'))

  return (
    <div className="w-56">
      {isLoading && (
        <div className="flex justify-center py-4">
          <Spinner label="Loading" className="text-muted-foreground" />
        </div>
      )}
      {isError && <p className="px-2 py-3 text-destructive text-xs">The tags could not be loaded.</p>}
      {tags?.length === 0 && (
        <p className="flex items-center gap-2 px-2 py-3 text-muted-foreground text-xs">
          <TagIcon className="size-3.5 shrink-0" />
          No tags yet. Create one below.
        </p>
      )}
      {tags && tags.length > 0 && (
        <div className="max-h-56 overflow-y-auto">
          {tags.map((tag) => (
            <TagRow key={tag.id} tag={tag} state={checked(tag.id)} onToggle={onToggle} />
          ))}
        </div>
      )}
      {/* As the only thing to focus in an opening popover it would raise the phone's keyboard. */}
      <NewTagField orgId={orgId} onCreated={onCreated} disabled={isLoading} />
    </div>
  )
}

interface TagRowProps {
  tag: Tag
  state: TagState
  onToggle: ClientTagPickerProps['onToggle']
}

/**
 * The second argument of onToggle says whether to add: false and "some" both give true, and only a
 * fully held tag gives false. "some" is announced as "mixed", the value ARIA has for a partly
 * ticked checkbox.
 */
function TagRow({ tag, state, onToggle }: TagRowProps) {
  return (
    <button
      type="button"
      role="checkbox"
      aria-checked={state === 'some' ? 'mixed' : state}
      // A partly held tag goes to all.
      onClick={() => onToggle(tag, state !== true)}
      className="flex h-8 w-full items-center gap-2 rounded-control px-2 text-left text-[13px] outline-none hover:bg-accent focus-visible:bg-accent phone:h-11 phone:text-[15px]"
    >
      <TagDot color={tag.color} />
      <span className="min-w-0 flex-1 truncate">{tag.name}</span>
      {state === true && <Check className="size-3.5 text-primary" />}
      {state === 'some' && <Minus className="size-3.5 text-muted-foreground" />}
    </button>
  )
}

interface NewTagFieldProps extends Pick<ClientTagPickerProps, 'orgId' | 'onCreated'> {
  disabled: boolean
}

/**
 * Enter and the button start the same mutation with the trimmed name, so " VIP " is created as
 * "VIP".
 */
function NewTagField({ orgId, onCreated, disabled }: NewTagFieldProps) {
  const [name, setName] = useState('')
  const creation = useMutation({
    // The category matches the one the list above queries, so the new tag belongs in that list.
    mutationFn: (newName: string) => createTag({ org_id: orgId, name: newName, category: 'client' }),
    meta: { silent: true },
    // The name is cleared only on success; after an error it stays in the field for another try.
    onSuccess: (tag) => {
      setName('')
      onCreated?.(tag)
      // A promise returned here is awaited by the mutation, which stays pending until it settles
      // and so keeps a second creation blocked.
      return tagsChanged(orgId)
    },
    onError: () => toast.error('Failed to create tag'),
  })
  // Blocks blank names and a second request while one is running. The button and the Enter key
  // both obey it.
  const canCreate = name.trim() !== '' && !creation.isPending

  function handleKeyDown(event: KeyboardEvent) {
    // The menu around would take letters as a search among its items.
    event.stopPropagation()
    // While an input method is composing, Enter confirms the characters and must not create a tag
    // from a half-written name.
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
    // Keeps Enter from submitting a form around the picker, even when nothing can be created.
    event.preventDefault()
    if (canCreate) creation.mutate(name.trim())
  }

  return (
    <div className="mt-1 flex gap-1 border-border border-t pt-1.5">
      <Input
        value={name}
        disabled={disabled}
        onChange={(event) => setName(event.target.value)}
        onKeyDown={handleKeyDown}
        placeholder="New tag..."
        aria-label="New tag"
        className="h-8 flex-1 px-2 text-[13px]"
      />
      <Button
        variant="ghost"
        size="icon"
        className="size-8"
        title="Create tag"
        aria-label="Create tag"
        disabled={!canCreate}
        onClick={() => creation.mutate(name.trim())}
      >
        {creation.isPending ? <Spinner /> : <Plus />}
      </Button>
    </div>
  )
}
