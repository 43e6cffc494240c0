import { useQuery } from '@tanstack/react-query'
import { Check, Minus, Plus, Tag as TagIcon } from 'lucide-react'
import { type KeyboardEvent, useEffect, useEffectEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { TagDot } from '@/components/ui/tags/TagDot'
import { useCreateClientTag } from '@/hooks/tags/useTags'
import { cn } from '@/lib/base/classes'
import { matchesSearch } from '@/lib/base/search'
import { tagsQuery } from '@/lib/tags/cache'
import { sameName } from '@/lib/tags/names'
import type { Tag } from '@/lib/tags/records'

interface ClientTagPickerProps {
  orgId: string
  /** "some": several clients are meant, and not all of them have the tag. */
  checked: (tagId: string) => boolean | 'some'
  onToggle: (tag: Tag, add: boolean) => void
  /** A tag made here, as a rule to be put on the same clients. */
  onCreated?: (tag: Tag) => void
  className?: string
  /** Further classes of the list, which scrolls. */
  listClassName?: string
}

/**
 * Up and Down walk the tags and the field. A menu around the picker would take letters as a search among its items,
 * so it hears only the keys that close it: Escape, and Left outside the field.
 */
function handleKeyDown(event: KeyboardEvent<HTMLElement>) {
  const { key, target, currentTarget } = event
  if (key === 'Escape' || (key === 'ArrowLeft' && !(target instanceof HTMLInputElement))) return
  event.stopPropagation()
  if (key !== 'ArrowDown' && key !== 'ArrowUp') return
  event.preventDefault()
  const stops = [...currentTarget.querySelectorAll<HTMLElement>('[role=checkbox], input')]
  const at = stops.indexOf(target as HTMLElement)
  stops.at((at + (key === 'ArrowDown' ? 1 : -1)) % stops.length)?.focus()
}

/** A checklist of the coach's client tags, with a field that makes a new one: on Enter, or when it is closed. */
export function ClientTagPicker({
  orgId,
  checked,
  onToggle,
  onCreated,
  className,
  listClassName,
}: ClientTagPickerProps) {
  const tags = useQuery(tagsQuery(orgId, 'client'))
  const creation = useCreateClientTag(orgId)
  const [name, setName] = useState('')
  const canCreate = name.trim() !== '' && !creation.isPending

  function create() {
    if (!canCreate) return
    // Not by the callbacks of `mutate`: they are dropped when the menu has closed meanwhile.
    creation.mutateAsync(name.trim()).then(
      (tag) => {
        setName('')
        onCreated?.(tag)
      },
      () => {
        // Reported already. The name stays for another try.
      },
    )
  }

  // A menu closes without its field being left, so `usePendingText` would not hear of it.
  const takeName = useEffectEvent(() => {
    const existing = tags.data?.find((tag) => sameName(tag.name, name.trim()))
    if (!existing) create()
    else if (checked(existing.id) !== true && !creation.isPending) onToggle(existing, true)
  })
  useEffect(() => () => takeName(), [])

  function handleNameKey({ key }: KeyboardEvent) {
    if (key === 'Enter') create()
    if (key === 'Escape') setName('')
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only handles the keys of the controls inside
    <div className={cn('w-56', className)} onKeyDown={handleKeyDown}>
      <div className={cn('max-h-56 overflow-y-auto', listClassName)}>
        {tags.isLoading && (
          <div className="flex justify-center py-4">
            <Spinner />
          </div>
        )}
        {tags.isLoadingError && <LoadFailed what="Tags" inline onRetry={tags.refetch} className="px-2" />}
        {tags.data?.length === 0 && (
          <div className="flex flex-col items-center gap-1.5 px-2 py-4 text-center text-muted-foreground text-xs">
            <TagIcon className="size-4" aria-hidden />
            No tags yet. Create one below.
          </div>
        )}
        {tags.data?.map((tag) => {
          const state = checked(tag.id)
          return (
            <button
              key={tag.id}
              type="button"
              role="checkbox"
              aria-checked={state === 'some' ? 'mixed' : state}
              onClick={() => {
                // What was begun in the field turned out to be in the list.
                if (matchesSearch(name, tag.name)) setName('')
                onToggle(tag, state !== true)
              }}
              className="flex min-h-8 w-full items-center gap-2 rounded-[6px] px-2 text-left text-dense outline-none hover:bg-accent focus-visible:bg-accent touch:min-h-11 phone:text-roomy"
            >
              <TagDot color={tag.color} />
              <span className="min-w-0 flex-1 truncate">{tag.name}</span>
              {state === true && <Check className="size-4 shrink-0 text-primary" aria-hidden />}
              {state === 'some' && <Minus className="size-4 shrink-0 text-muted-foreground" aria-hidden />}
            </button>
          )
        })}
      </div>
      <div className="mt-1 flex gap-1 border-border border-t pt-1">
        <Input
          value={name}
          onChange={(event) => setName(event.target.value)}
          onKeyDown={handleNameKey}
          placeholder="New tag..."
          aria-label="New tag"
          maxLength={60}
          className="h-8 flex-1 text-dense"
        />
        <Button
          variant="ghost"
          size="icon"
          className="size-8"
          title="Create tag"
          aria-label="Create tag"
          disabled={!canCreate}
          onClick={create}
        >
          {creation.isPending ? <Spinner /> : <Plus />}
        </Button>
      </div>
    </div>
  )
}
