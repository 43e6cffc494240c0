/*
 * Shows a resizable side panel with the exercise list and, unless showSectionsTab is false, a
 * second tab with section templates. usePanelWidth supplies the width and the dragging that the
 * panel and its handle share, within limits that depend on the laptop layout. Adding is left to
 * the caller's callbacks.
 */
import { X } from 'lucide-react'
import { memo, type RefObject, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { PanelResizeHandle } from '@/components/ui/PanelResizeHandle'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { useLaptopLayout } from '@/hooks/layout'
import { usePanelWidth } from '@/hooks/screen/usePanelWidth'
import type { LibraryExercise } from '@/lib/exercises/records'
import { ExerciseList } from './library/ExerciseList'
import { SectionTemplateList, type SectionTemplateView } from './library/SectionTemplateList'

export type { SectionTemplateView }

export interface ExerciseLibraryPanelProps {
  /** The caller decides where in the workout it goes. */
  onAddExercise: (exercise: LibraryExercise) => void
  onAddSectionTemplate?: (template: SectionTemplateView) => void
  /** For callers that lead the keyboard to the search. */
  searchInputRef?: RefObject<HTMLInputElement | null>
  /**
   * When false, no tabs are drawn and the close button moves into ExerciseList as `trailing`.
   */
  showSectionsTab?: boolean
  /** Starts with cardio exercises only. */
  cardioDefault?: boolean
  defaultWidth?: number
  /**
   * Used as given on a laptop. Without it defaultWidth is capped at 280 there: 320 becomes 280,
   * while 260 stays 260.
   */
  laptopDefaultWidth?: number
  /**
   * Without it there is no close button; with it, the button still hides from the lg width up.
   */
  onClose?: () => void
}

/** What a workout is made from, beside its canvas. Give it props that stay the same, or each key typed renders it again. */
export const ExerciseLibraryPanel = memo(function ExerciseLibraryPanel({
  onAddExercise,
  onAddSectionTemplate,
  searchInputRef,
  showSectionsTab = true,
  cardioDefault = false,
  defaultWidth = 320,
  laptopDefaultWidth,
  onClose,
}: ExerciseLibraryPanelProps) {
  const isLaptop = useLaptopLayout()
  const { width, isResizing, startResize } = usePanelWidth({
    storageKey: 'exerciseLibraryPanelWidth',
    min: isLaptop ? 240 : 280,
    max: 430,
    defaultWidth: isLaptop ? (laptopDefaultWidth ?? Math.min(defaultWidth, 280)) : defaultWidth,
  })
  const [tab, setTab] = useState('exercises')
  const closeButton = onClose && (
    <Button
      variant="ghost"
      size="icon"
      aria-label="Close library"
      data-testid="library-close"
      onClick={onClose}
      className="shrink-0 lg:hidden"
    >
      <X />
    </Button>
  )
  // Spread into ExerciseList in either layout, so this object being new at each render changes
  // none of the props.
  const exercises = { onAddExercise, searchInputRef, cardioDefault }

  // An inline width beats an ordinary class, hence the "!": below md the panel fills its parent,
  // whatever width was dragged.
  return (
    <aside aria-label="Library" className="relative flex h-full flex-col bg-card max-md:w-full!" style={{ width }}>
      <PanelResizeHandle
        label="Resize library"
        isResizing={isResizing}
        onPointerDown={startResize}
        data-testid="library-resize-handle"
      />
      {showSectionsTab ? (
        <Tabs value={tab} onValueChange={setTab} className="flex min-h-0 flex-1 flex-col">
          <div className="flex items-center gap-1.5 p-3 pb-2.5">
            <TabsList className="flex-1 *:flex-1">
              <TabsTrigger value="exercises">Exercises</TabsTrigger>
              <TabsTrigger value="sections">Sections</TabsTrigger>
            </TabsList>
            {closeButton}
          </div>
          {/* Both stay, so that search and filters survive a look at the other. */}
          <TabsContent value="exercises" forceMount className={TAB_CLASS}>
            <ExerciseList {...exercises} />
          </TabsContent>
          <TabsContent value="sections" forceMount className={TAB_CLASS}>
            <SectionTemplateList onAdd={onAddSectionTemplate} />
          </TabsContent>
        </Tabs>
      ) : (
        <div className="flex min-h-0 flex-1 flex-col pt-3">
          <ExerciseList {...exercises} trailing={closeButton} />
        </div>
      )}
    </aside>
  )
})

/**
 * With forceMount both tabs stay in the document, and the "inactive" rule here is what hides the
 * other one.
 */
const TAB_CLASS = 'mt-0 flex min-h-0 flex-1 flex-col data-[state=inactive]:hidden'
