/*
 * Ties palette, canvas and settings together through one shared state, the column that a narrow
 * window shows. Questions added from the palette, by a drop or on the canvas run through `addAt`,
 * which writes them to `edits`, may switch the column and scrolls to the first one added. Each
 * column reads the form through `FollowForm`, which hands the builder to its callback, so this
 * memoized component need not take the form as a prop. The drag-and-drop wrapper surrounds the
 * columns but not the tabs.
 */
import { X } from 'lucide-react'
import { memo, useEffect, useMemo, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { cn } from '@/lib/base/classes'
import type { NewGroupInfo } from '@/lib/forms/builder/itemEdits'
import type { NewFormField } from '@/lib/forms/questionKinds'
import type { FormField, FormItemPosition } from '@/lib/forms/structure'
import { BuilderDragDrop } from './BuilderDragDrop'
import { DeskFormCanvas } from './canvas/DeskFormCanvas'
import { questionSelector, scrollToBlock } from './itemFocus'
import { QuestionPalette } from './palette/QuestionPalette'
import { itemKindLabel } from './settings/settingsTitle'
import { FollowForm, selectedSettings, type WorkspaceLayoutProps } from './workspaceLayout'

/**
 * Counts below the `lg` width. In a wider window the value still changes but hides nothing,
 * because the hiding classes are `max-lg:hidden`.
 */
type Column = 'list' | 'form' | 'settings'

const COLUMNS: { value: Column; label: string }[] = [
  { value: 'list', label: 'Add questions' },
  { value: 'form', label: 'Form' },
  { value: 'settings', label: 'Question' },
]

/** Palette, canvas and settings side by side; in a narrow window one at a time. */
export const DeskWorkspace = memo(function DeskWorkspace({
  scrollWithPage = false,
  ...layout
}: WorkspaceLayoutProps & { scrollWithPage?: boolean }) {
  const { edits, actions, categories, workspaceRef, formCategory } = layout
  const [column, setColumn] = useState<Column>('form')
  // Lets `openSettings` look for the first input inside this column instead of in the whole page.
  const settingsColumn = useRef<HTMLDivElement>(null)

  // The page scrolls, and another column may begin above what is visible.
  // biome-ignore lint/correctness/useExhaustiveDependencies: also for another column
  useEffect(() => {
    // A negative top means that the start of the workspace has been scrolled out above the window.
    // With the top at 0 or below, the page stays where it is.
    const workspace = workspaceRef.current
    if (scrollWithPage && workspace && workspace.getBoundingClientRect().top < 0) workspace.scrollIntoView()
  }, [scrollWithPage, column, workspaceRef])

  // The same functions between renders, so that no question renders for them.
  const { addAt, addFromPalette, reveal } = useMemo(() => {
    // Without a place, `edits` decides where the questions go. A single new question leads from
    // the palette column to its settings, while several at once leave the column alone. The
    // updater form reads the current column, so the memo need not depend on it and the function
    // keeps its identity. When nothing was added, there is nothing to scroll to.
    function addAt(items: NewFormField[], place?: FormItemPosition, group?: NewGroupInfo) {
      const added = edits.addQuestions(items, place, group)
      if (added.length === 1) setColumn((current) => (current === 'list' ? 'settings' : current))
      if (added[0]) scrollToBlock(questionSelector(added[0].id))
    }
    return {
      addAt,
      // The palette passes items and a group but no place, so the second argument of `addAt` is
      // filled with undefined here.
      addFromPalette: (items: NewFormField[], group?: NewGroupInfo) => addAt(items, undefined, group),
      // Selects the question, brings up the step it is on and shows the canvas column before
      // scrolling: a question on another step or in a hidden column could not be scrolled to.
      reveal(fieldId: string) {
        edits.setSelectedFieldId(fieldId)
        actions.showStepOf(fieldId)
        setColumn('form')
        scrollToBlock(questionSelector(fieldId), 'center')
      },
    }
  }, [edits, actions])

  function openSettings() {
    setColumn('settings')
    // In a narrow window the column is still hidden when the click is handled, and a hidden input
    // takes no focus. The next frame gives React time to show it first.
    requestAnimationFrame(() => settingsColumn.current?.querySelector<HTMLElement>('textarea, input')?.focus())
  }

  function closeSettings() {
    // Read before the selection is cleared on the next line, since the id is needed afterwards to
    // find the question's button.
    const fieldId = edits.latest().selectedFieldId
    edits.setSelectedFieldId(null)
    setColumn('form')
    if (fieldId) document.querySelector<HTMLElement>(`${questionSelector(fieldId)} [aria-pressed]`)?.focus()
  }

  // Columns are hidden by class and stay mounted, so what was typed or scrolled in one is not lost
  // to a remount on a switch. Unless the page scrolls, each scrolls by itself, and `min-h-0` lets
  // it shrink below its content so that it can.
  const columnClass = (one: Column) =>
    cn(
      'min-w-0 bg-card',
      column !== one && 'max-lg:hidden',
      !scrollWithPage && 'min-h-0 overflow-y-auto overscroll-contain',
    )

  return (
    <div ref={workspaceRef} className={cn('flex flex-col', !scrollWithPage && 'h-full min-h-0')}>
      <div className={cn('border-border border-b bg-card px-3 py-2 lg:hidden', scrollWithPage && 'sticky top-0 z-20')}>
        <Tabs value={column} onValueChange={(next) => setColumn(next as Column)}>
          <TabsList aria-label="Form builder" className="w-full">
            {COLUMNS.map(({ value, label }) => (
              <TabsTrigger key={value} value={value} className="flex-1">
                {label}
              </TabsTrigger>
            ))}
          </TabsList>
        </Tabs>
      </div>
      <BuilderDragDrop edits={edits} onAdd={addAt}>
        <div className={cn('flex min-h-0 flex-1', scrollWithPage && 'items-start')}>
          <aside
            aria-label="Add questions"
            className={cn(columnClass('list'), 'w-full border-border lg:w-72 lg:shrink-0 lg:border-r xl:w-80')}
          >
            <FollowForm edits={edits}>
              {({ fields }) => (
                <QuestionPalette
                  formCategory={formCategory}
                  categories={categories}
                  fields={fields}
                  onAdd={addFromPalette}
                  onReveal={reveal}
                />
              )}
            </FollowForm>
          </aside>
          <div className={cn('flex min-w-0 flex-1', column !== 'form' && 'max-lg:hidden')}>
            <FollowForm edits={edits}>
              {(builder) => (
                <DeskFormCanvas
                  {...layout}
                  builder={builder}
                  scrollWithPage={scrollWithPage}
                  onAddAt={addAt}
                  onOpenSettings={openSettings}
                />
              )}
            </FollowForm>
          </div>
          <aside
            ref={settingsColumn}
            aria-label="Question settings"
            className={cn(columnClass('settings'), 'w-full border-border lg:w-80 lg:shrink-0 lg:border-l')}
          >
            <FollowForm edits={edits}>
              {(builder) => (
                <>
                  <SettingsHeader field={builder.selectedField} onClose={closeSettings} />
                  <div className="p-4 pb-24 touch:pb-[45vh]">
                    {selectedSettings(builder, layout) ?? <NothingSelected />}
                  </div>
                </>
              )}
            </FollowForm>
          </aside>
        </div>
      </BuilderDragDrop>
    </div>
  )
})

const NothingSelected = () => (
  <div className="py-6 text-center">
    <p className="font-medium text-sm">Select a question to edit it</p>
    <p className="mt-1 text-balance text-dense text-muted-foreground">
      Drag questions from the list on the left, or use the + between two questions.
    </p>
  </div>
)

/**
 * Without a field there is nothing to close, so the button is left out and both lines say that
 * nothing is selected. A question whose text is still empty is called "New question".
 */
function SettingsHeader({ field, onClose }: { field: FormField | undefined; onClose: () => void }) {
  return (
    <header className="sticky top-0 z-10 flex items-start gap-2 border-border border-b bg-card px-4 py-3">
      <div className="min-w-0 flex-1">
        <h2 className="wrap-anywhere line-clamp-2 font-semibold text-heading">
          {field ? field.label || 'New question' : 'Question settings'}
        </h2>
        <p className="text-muted-foreground text-xs">{field ? itemKindLabel(field) : 'No question selected'}</p>
      </div>
      {field && (
        <Button variant="ghost" size="icon-sm" aria-label="Close question settings" onClick={onClose}>
          <X />
        </Button>
      )}
    </header>
  )
}
