/*
 * A text field with pills for the chosen tags and a list of the others below it. Field and list
 * share one search text. A name that exists is selected at once; a new one goes to the server,
 * shows as a pill with a spinner and is added when the answer comes. The chosen ids belong to the
 * caller, and `latestIds` mirrors them so that late answers build on the present choice. Enter, a
 * comma and leaving the field all go through `addTyped`.
 */
import { Plus, X } from 'lucide-react'
import { type FocusEvent, type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useTypedState } from '@/hooks/editing/keptForm'
import { holdSaves, usePendingText } from '@/hooks/editing/pendingText'
import { useCreateTag, useTags } from '@/hooks/tags/useTags'
import { cn } from '@/lib/base/classes'
import { matchesSearch } from '@/lib/base/search'
import { sameName } from '@/lib/tags/names'
import type { Tag, TagCategory } from '@/lib/tags/records'
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandItem,
  CommandList,
  CommandSeparator,
} from '../Command'
import type { FieldControl } from '../Field'
import { FIELD_CLASS } from '../Input'
import { LoadFailed } from '../LoadFailed'
import { Popover, PopoverAnchor, PopoverContent } from '../Popover'
import { Spinner } from '../Spinner'
import { onTagColor, TagDot } from './TagDot'

/**
 * What comes from `FieldControl` is spread on the text input, not on the wrapper.
 */
interface SmartTagsInputProps extends Partial<FieldControl> {
  selectedTagIds: string[]
  /**
   * Gets the complete new list of ids, not the difference.
   */
  onChange: (tagIds: string[]) => void
  category: TagCategory
  /** Lets a new name become a new tag. */
  allowCreate?: boolean
  /**
   * Also the accessible name of the input when no `id` is passed.
   */
  placeholder?: string
  className?: string
}

/**
 * Puts the organisation's tags of one category on a record: by typing, or by choosing from the list below. A name that
 * still stands in the field is taken when the field is left or the record is saved.
 */
export function SmartTagsInput({
  selectedTagIds,
  onChange,
  category,
  allowCreate = true,
  placeholder = 'Add tags...',
  className,
  ...control
}: SmartTagsInputProps) {
  const { data: tags = [], isLoading, isLoadingError, refetch } = useTags(category)
  const creation = useCreateTag(category)
  // Bound to both the field and the search box of the list, so text typed in either narrows the
  // offered tags and can become a new one.
  const [search, setSearch] = useTypedState(`${category} tag`, '')
  const [open, setOpen] = useState(false)
  // The bordered box with pills and input. `handleBlur` uses it together with `list` to tell
  // whether the focus has really left.
  const box = useRef<HTMLDivElement>(null)
  const input = useRef<HTMLInputElement>(null)
  const list = useRef<HTMLDivElement>(null)
  const listSearch = useRef<HTMLInputElement>(null)
  /** Names whose tags the server is making. */
  const [coming, setComing] = useState<string[]>([])
  /** A tag is added when the server has made it. By then others may have been added. */
  const latestIds = useRef(selectedTagIds)
  // Has no dependencies and so runs after every render: the ref falls back in line with the
  // caller, even if the caller changed the ids itself.
  useLayoutEffect(() => {
    latestIds.current = selectedTagIds
  })

  const typedName = search.trim()
  // Taken from the loaded tags, so an id that is not among them stays selected but has no pill.
  const chosen = tags.filter((tag) => selectedTagIds.includes(tag.id))
  const offered = tags.filter((tag) => !selectedTagIds.includes(tag.id) && matchesSearch(search, tag.name))
  const findByName = (name: string) => tags.find((tag) => sameName(tag.name, name))
  const canCreate = allowCreate && typedName !== ''

  // Sets the ref at once instead of waiting for the next render. Two additions in a row to [a]
  // thus give [a, b] and then [a, b, c]; from the props the second would give [a, c] and lose b.
  function change(ids: string[]) {
    latestIds.current = ids
    onChange(ids)
  }

  // A tag that is already there causes no `onChange`, for instance when it was picked while its
  // creation was still under way.
  function add(tag: Tag) {
    if (!latestIds.current.includes(tag.id)) change([...latestIds.current, tag.id])
  }

  function select(tag: Tag) {
    add(tag)
    setSearch('')
  }

  const remove = (id: string) => change(latestIds.current.filter((one) => one !== id))

  // A name that is still on its way is not sent twice. The promise is handed to `holdSaves` and
  // not awaited here, so typing can go on meanwhile.
  function create(name: string) {
    if (coming.some((one) => sameName(one, name))) return
    setComing((names) => [...names, name])
    holdSaves(createAndAdd(name))
  }

  // Adds through the ref, because the props seen by this closure are as old as the request.
  async function createAndAdd(name: string) {
    try {
      const tag = await creation.mutateAsync(name)
      // Renders the new tag before the promise settles, so whatever waits for the creation goes on
      // with the state already updated.
      flushSync(() => {
        add(tag)
        // The next name may be half typed by now.
        setSearch((text) => (sameName(text.trim(), name) ? '' : text))
      })
    } catch (error) {
      // The name stands there again to be tried once more, unless another was begun.
      setSearch((text) => text || name)
      // Passed on so that the promise given to `holdSaves` fails too and does not look like a
      // finished creation.
      throw error
    } finally {
      // Runs after success and failure alike, so no pill with a spinner is left behind.
      setComing((names) => names.filter((one) => one !== name))
    }
  }

  /** Enter or a comma: takes the tag of that name, or makes it. */
  function addTyped(text: string) {
    // Drops the commas at the end only: "Vegan,," becomes "Vegan", while "a,b," becomes "a,b". The
    // lookbehind lets a match start only at the first comma of a run, which spares a retry from
    // each further one.
    const name = text.replace(/(?<!,),+$/, '').trim()
    const existing = findByName(name)
    const isNew = name !== '' && !existing
    if (existing && !selectedTagIds.includes(existing.id)) return select(existing)
    // A new name leaves the field, as its pill now shows it. A name that is already chosen, or may
    // not be created, stays there without its comma. A lone comma gives an empty name and so
    // clears the field.
    setSearch(isNew && allowCreate ? '' : name)
    if (isNew && allowCreate) create(name)
  }

  const takeWhenLeft = usePendingText({
    text: search,
    // Clears the field in every case, even where `addTyped` would leave the name standing: the
    // later update wins. If a creation fails, `createAndAdd` can still put the name back.
    take() {
      addTyped(search)
      setSearch('')
    },
  })

  /** The list below is a part of the field. */
  function handleBlur(event: FocusEvent) {
    // `relatedTarget` is what gets the focus next. It is null when nothing in the page does, and
    // that counts as leaving. Both parts are asked because neither element contains the other.
    const staysInside = [box, list].some((part) => part.current?.contains(event.relatedTarget))
    if (!staysInside) takeWhenLeft(event)
  }

  function handleKeyDown(event: KeyboardEvent) {
    // During composition, Enter confirms the characters being put together and must not add a tag.
    if (event.nativeEvent.isComposing) return
    // Held down to clear the field, the key stops at the tags.
    const takesLast = event.key === 'Backspace' && !event.repeat && search === '' && selectedTagIds.length > 0
    // The raw text decides here, not the trimmed name: a single space in the field is still text
    // to delete before any tag goes.
    if (takesLast) change(selectedTagIds.slice(0, -1))
    if (event.key === 'ArrowDown') {
      // The list is walked from its own search field.
      event.preventDefault()
      setOpen(true)
      listSearch.current?.focus()
    }
    // Prevented only when there is a name, as Enter would otherwise submit a surrounding form as
    // well. In an empty field the key keeps its usual effect.
    if (event.key === 'Enter' && typedName !== '') {
      event.preventDefault()
      addTyped(search)
    }
  }

  const createLabel = (
    <>
      {creation.isPending ? <Spinner /> : <Plus />}
      Create "{typedName}"
    </>
  )
  // Looks for an existing tag itself, since `create` only holds back names that are under way. The
  // text stays in the field until `createAndAdd` clears it on success.
  const createFromSearch = () => !findByName(typedName) && create(typedName)

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only hears that the focus has left
    <div className={className} onBlur={handleBlur}>
      <Popover open={open} onOpenChange={setOpen}>
        <PopoverAnchor asChild>
          {/* biome-ignore lint/a11y/noStaticElementInteractions: the input inside takes the keyboard */}
          {/* biome-ignore lint/a11y/useKeyWithClickEvents: the input inside takes the keyboard */}
          <div
            ref={box}
            className={cn(
              FIELD_CLASS,
              'flex min-h-10.5 cursor-text flex-wrap items-center gap-1.5 p-2 focus-within:border-field-focus focus-within:ring-3 focus-within:ring-field-halo',
            )}
            onClick={() => {
              setOpen(true)
              // The whole box looks like the field, so a click beside the small input has to lead
              // into it.
              input.current?.focus()
            }}
          >
            {chosen.map((tag) => (
              <TagPill key={tag.id} tag={tag} onRemove={() => remove(tag.id)} />
            ))}
            {coming.map((name) => (
              <span
                key={name}
                className="inline-flex h-6 min-w-0 items-center gap-1.5 rounded-full bg-muted px-2.5 text-muted-foreground text-xs touch:h-8 [&_svg]:size-3"
              >
                <Spinner />
                <span className="truncate">{name}</span>
              </span>
            ))}
            <input
              ref={input}
              aria-label={control.id ? undefined : placeholder}
              {...control}
              placeholder={chosen.length + coming.length === 0 ? placeholder : 'Add more...'}
              value={search}
              enterKeyHint="done"
              autoComplete="off"
              onFocus={() => setOpen(true)}
              // Phone keyboards report no key for a comma: it is seen in the text.
              onChange={({ target: { value } }) => (value.endsWith(',') ? addTyped(value) : setSearch(value))}
              onKeyDown={handleKeyDown}
              className="h-6 min-w-30 flex-1 bg-transparent text-sm outline-none placeholder:text-muted-foreground touch:h-9 max-md:text-base"
            />
          </div>
        </PopoverAnchor>
        <PopoverContent
          ref={list}
          align="start"
          sideOffset={8}
          className="z-[9999] w-70 overflow-hidden p-0"
          onOpenAutoFocus={(event) => event.preventDefault()}
          onCloseAutoFocus={(event) => event.preventDefault()}
          onEscapeKeyDown={() => input.current?.focus()}
          onInteractOutside={(event) => box.current?.contains(event.target as Node) && event.preventDefault()}
        >
          <Command shouldFilter={false}>
            <CommandInput ref={listSearch} placeholder="Search tags..." value={search} onValueChange={setSearch} />
            {isLoading && (
              <div className="flex justify-center py-6">
                <Spinner label="Loading" />
              </div>
            )}
            {isLoadingError && <LoadFailed what="Tags" onRetry={refetch} inline className="px-3" />}
            {!isLoading && !isLoadingError && (
              // A click must not take the cursor out of the field.
              <CommandList onMouseDown={(event) => event.preventDefault()}>
                <CommandEmpty>
                  {canCreate ? (
                    <button
                      type="button"
                      disabled={creation.isPending}
                      onClick={createFromSearch}
                      className="inline-flex min-h-8 max-w-full items-center gap-2 rounded-control px-3 text-foreground hover:bg-accent disabled:opacity-50 touch:min-h-11 [&_svg]:size-4"
                    >
                      {createLabel}
                    </button>
                  ) : (
                    'No tags found'
                  )}
                </CommandEmpty>
                {offered.length > 0 && (
                  <CommandGroup heading="Available tags">
                    {offered.map((tag) => (
                      <CommandItem key={tag.id} value={tag.id} onSelect={() => select(tag)}>
                        <TagDot color={tag.color} size={12} />
                        <span className="min-w-0 truncate">{tag.name}</span>
                      </CommandItem>
                    ))}
                  </CommandGroup>
                )}
                {offered.length > 0 && canCreate && !findByName(typedName) && (
                  <>
                    <CommandSeparator />
                    <CommandItem value="create" disabled={creation.isPending} onSelect={createFromSearch}>
                      {createLabel}
                    </CommandItem>
                  </>
                )}
              </CommandList>
            )}
          </Command>
        </PopoverContent>
      </Popover>
      <p className="mt-1.5 text-muted-foreground text-xs">Type and press Enter or comma (,) to add tags</p>
    </div>
  )
}

/**
 * `onRemove` is already bound to the tag, so the pill knows nothing of the selection.
 */
function TagPill({ tag, onRemove }: { tag: Tag; onRemove: () => void }) {
  // A tag without a colour gets a slate one, so the pill still has a fill.
  const fill = onTagColor(tag.color || 'bg-slate-500')
  return (
    <span
      data-item
      className={cn(
        'inline-flex h-6 min-w-0 items-center gap-0.5 rounded-full pr-1 pl-2.5 font-medium text-xs touch:h-8',
        fill.className,
      )}
      style={fill.style}
    >
      <span className="truncate">{tag.name}</span>
      <button
        type="button"
        aria-label={`Remove ${tag.name}`}
        className="relative flex size-4.5 shrink-0 items-center justify-center rounded-full hover:bg-black/20 finger-margin"
        onClick={(event) => {
          // Otherwise the click would reach the box around the pills, which opens the list and
          // focuses the input.
          event.stopPropagation()
          onRemove()
        }}
      >
        <X className="size-3" aria-hidden />
      </button>
    </span>
  )
}
