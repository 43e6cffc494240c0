/*
 * Offers a place between questions where a new one can be inserted. The first click on the button
 * mounts a popover with SlotPicker, which turns a search result, the typed text or a basic kind
 * into a new field. That field goes back to add, which closes the popover and passes it to onAddAt
 * with the place this slot stands for. The slot changes no form data itself.
 */
import { Plus } from 'lucide-react'
import { type KeyboardEvent, memo, useState } from 'react'
import { Input } from '@/components/ui/Input'
import { PickerPopover, PickerPopoverBody } from '@/components/ui/PickerPopover'
import { cn } from '@/lib/base/classes'
import { definitionBadges, fieldFromSmartDefinition, matchesPaletteSearch } from '@/lib/forms/builder/smartQuestions'
import type { SmartFieldCategory } from '@/lib/forms/library/smartFields'
import { FIELD_KINDS, type NewFormField } from '@/lib/forms/questionKinds'
import type { FormItemPosition } from '@/lib/forms/structure'
import { useBuilderContext } from '../builderContext'
import { formIcon } from '../icons'
import { ownQuestion } from '../palette/contentBlocks'
import { PALETTE_SEARCH_LABEL } from '../palette/QuestionPalette'

/**
 * The cut comes after filtering and follows the order of the categories: of 12 matches, the first
 * 8 are listed.
 */
const MOST_FOUND = 8

interface AddQuestionSlotProps {
  categories: SmartFieldCategory[]
  onAddAt: (items: NewFormField[], place?: FormItemPosition) => void
  /** The section or group, and the place in it; nothing for the usual place. */
  sectionId?: string
  /**
   * Takes precedence over sectionId when both are given.
   */
  groupId?: string
  /**
   * Counts only together with a section or group; without either, onAddAt gets no place at all.
   */
  index?: number
  /** Shown without hovering. */
  alwaysVisible?: boolean
  /** Shown to a finger too. */
  touchVisible?: boolean
}

/** The small "+" between two questions. Most are never opened, so the picker comes with the first click. */
export const AddQuestionSlot = memo(function AddQuestionSlot({
  categories,
  onAddAt,
  sectionId,
  groupId,
  index = 0,
  alwaysVisible = false,
  touchVisible = alwaysVisible,
}: AddQuestionSlotProps) {
  // Null means not opened yet, and just the bare button is drawn. The first click sets true;
  // closing sets false, not null, so the popover stays mounted from then on.
  const [open, setOpen] = useState<boolean | null>(null)

  // A slot with groupId "g1" and index 2 sends { kind: 'group', groupId: 'g1', index: 2 }. The
  // item travels in a list because onAddAt can take several at once.
  function add(item: NewFormField) {
    setOpen(false)
    if (groupId) onAddAt([item], { kind: 'group', groupId, index })
    else onAddAt([item], sectionId ? { kind: 'section', sectionId, index } : undefined)
  }

  // Serves first as a plain button and later as the popover's trigger. Its own handler acts only
  // on the first click; after that the popover controls opening, and setting true here too would
  // work against a click meant to close it.
  const button = (
    <button
      type="button"
      aria-label="Add a question here"
      title="Add a question here"
      onClick={() => open === null && setOpen(true)}
      className={cn(
        'finger-margin relative z-10 flex size-6 items-center justify-center rounded-full border border-border bg-card text-primary opacity-0 shadow-hairline transition-opacity hover:border-primary focus-visible:opacity-100 group-hover/slot:opacity-100 touch:size-8',
        (alwaysVisible || open) && 'opacity-100',
        touchVisible && 'touch:opacity-100',
      )}
    >
      <Plus aria-hidden className="size-4" />
    </button>
  )

  // The data attribute tells the canvas click handler to leave the selected question alone when
  // this slot is used.
  return (
    <div
      data-keeps-selection
      className={cn(
        'group/slot relative flex h-3 items-center justify-center',
        alwaysVisible && 'h-9',
        touchVisible ? 'touch:h-9' : 'touch:pointer-events-none touch:invisible',
      )}
    >
      <span className="absolute inset-x-2 h-px bg-primary/40 opacity-0 transition-opacity group-hover/slot:opacity-100" />
      {open === null ? (
        button
      ) : (
        <PickerPopover
          open={open}
          onOpenChange={setOpen}
          title="Add a question"
          trigger={button}
          contentProps={{ align: 'center', className: 'w-80' }}
        >
          <SlotPicker categories={categories} onAdd={add} />
        </PickerPopover>
      )}
    </div>
  )
})

const ROW_CLASS =
  'flex w-full items-center gap-2 rounded-control px-2 py-1.5 text-left text-dense hover:bg-accent touch:min-h-11'

function SlotPicker({ categories, onAdd }: { categories: SmartFieldCategory[]; onAdd: (item: NewFormField) => void }) {
  const { metricNames } = useBuilderContext()
  const [search, setSearch] = useState('')
  const text = search.trim()
  // Each definition keeps the slug of its category beside it, because flattening loses the
  // category and fieldFromSmartDefinition needs it later.
  const found = text
    ? categories
        .flatMap(({ slug, definitions }) => definitions.map((definition) => ({ slug, definition })))
        .filter(({ definition }) => matchesPaletteSearch(text, definition.defaultLabel))
        .slice(0, MOST_FOUND)
    : []

  // Enter adds the typed text as an own question even when library questions match; those have to
  // be clicked. An Enter that confirms an input method's composition is ignored, as is one with a
  // blank search. Preventing the default keeps the key from submitting a surrounding form.
  function handleKeyDown(event: KeyboardEvent) {
    if (event.key !== 'Enter' || event.nativeEvent.isComposing || !text) return
    event.preventDefault()
    onAdd(ownQuestion(text))
  }

  return (
    <>
      <div className="border-border border-b p-2">
        <Input
          type="search"
          autoFocus
          autoComplete="off"
          value={search}
          placeholder={PALETTE_SEARCH_LABEL}
          aria-label={PALETTE_SEARCH_LABEL}
          onChange={(event) => setSearch(event.target.value)}
          onKeyDown={handleKeyDown}
        />
      </div>
      <PickerPopoverBody className="max-h-80 overflow-y-auto p-2">
        {text ? (
          <>
            {found.map(({ slug, definition }) => {
              // Either part may be missing, so the caption is joined from what is there: "Tracked
              // · Weight · Number", or just "Number".
              const { tracked, type } = definitionBadges(definition, metricNames)
              return (
                <button
                  key={definition.id}
                  type="button"
                  className={cn(ROW_CLASS, 'flex-col items-start gap-0.5')}
                  onClick={() => onAdd(fieldFromSmartDefinition(definition, slug))}
                >
                  <span className="wrap-anywhere">{definition.defaultLabel}</span>
                  <span className="text-caption text-muted-foreground">
                    {[tracked && `Tracked · ${tracked}`, type].filter(Boolean).join(' · ')}
                  </span>
                </button>
              )
            })}
            <button type="button" className={ROW_CLASS} onClick={() => onAdd(ownQuestion(text))}>
              <Plus aria-hidden className="size-4 shrink-0 text-muted-foreground" />
              <span className="wrap-anywhere">Enter: add “{text}” as your own question</span>
            </button>
          </>
        ) : (
          <div className="grid grid-cols-2 gap-1">
            {FIELD_KINDS.map(({ kind, label, icon, create }) => {
              // A kind's create runs on the click, not while drawing, so each added question comes
              // from its own call.
              const Icon = formIcon(icon)
              return (
                <button key={kind} type="button" className={ROW_CLASS} onClick={() => onAdd(create())}>
                  <Icon aria-hidden className="size-4 shrink-0 text-muted-foreground" />
                  {label}
                </button>
              )
            })}
          </div>
        )}
      </PickerPopoverBody>
    </>
  )
}
