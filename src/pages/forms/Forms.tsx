/*
 * Shows the form templates or the coaching data, as the view hook reads it from the URL. The tabs
 * or phone chips call handleOpen, which asks about unsaved input found in the shared guard set
 * before it opens another section. The search text and view mode live here and flow to the toolbar
 * and the library alike. One create dialog serves the header button, the phone button, the library
 * and a URL that asks for a new template.
 */
import { Plus } from 'lucide-react'
import { Suspense, useEffect, useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { CreateFormDialog } from '@/components/forms/list/CreateFormDialog'
import { FormLibrary } from '@/components/forms/list/FormLibrary'
import { FormsPhoneChips, FormsTabs } from '@/components/forms/list/FormsNavigation'
import { Button } from '@/components/ui/Button'
import { useLeaveConfirm } from '@/components/ui/editing/useLeaveConfirm'
import { LibraryToolbar } from '@/components/ui/library/LibraryToolbar'
import { PageHeader } from '@/components/ui/PageHeader'
import { MobileListToolbar } from '@/components/ui/phone/MobileListToolbar'
import { preloadable } from '@/components/ui/preloadable'
import { Spinner } from '@/components/ui/Spinner'
import type { ViewMode } from '@/components/ui/ViewToggle'
import { useOrg } from '@/hooks/core/useOrg'
import { useOrgId } from '@/hooks/core/useOrgId'
import { type DirtyGuards, DirtyGuardsProvider, findDirtyGuard } from '@/hooks/editing/dirtyGuards'
import { type FormsSection, useFormsView } from '@/hooks/forms/useFormsView'
import { usePhoneLayout } from '@/hooks/layout'
import { useDebounced } from '@/hooks/useDebounced'
import { useDialog } from '@/hooks/useDialog'
import { usePersistedState } from '@/hooks/usePersistedState'

const DailyLogTemplateManager = preloadable(
  async () => (await import('@/components/forms/coaching/DailyLogTemplateManager')).DailyLogTemplateManager,
)
const PostWorkoutFeedbackEditor = preloadable(
  async () => (await import('@/components/forms/coaching/PostWorkoutFeedbackEditor')).PostWorkoutFeedbackEditor,
)

/** What clients fill in: the form templates, the daily logs and the questions after a workout. */
export default function Forms() {
  const isPhone = usePhoneLayout()
  const orgId = useOrgId()
  // The right to respond to check-ins also decides who may create templates here: it gates the
  // header button, the phone button and the library's onCreate.
  const canEdit = useOrg().permissions.can_respond_check_ins
  const { section, sub, category, isOpen, open, wantsNew, forgetNew } = useFormsView()
  const [viewMode, setViewMode] = usePersistedState<ViewMode>('forms-view', 'cards')
  const [search, setSearch] = useState('')
  // The field shows `search` at once, while the library filters by this delayed value and so does
  // not follow each keystroke.
  const wanted = useDebounced(search)
  const creating = useDialog()
  const add = { label: 'New template', onClick: () => creating.show() }
  const isForms = section === 'forms'

  // The initializer keeps one and the same Set for the life of the page. Editors below reach it
  // through the provider, and handleOpen reads it at the moment of a press, so changes to it need
  // no render.
  const [guards] = useState<DirtyGuards>(() => new Set())
  const { confirmLeave, dialog } = useLeaveConfirm()
  async function handleOpen(next: FormsSection, nextSub?: string) {
    // A press on what is open leaves nothing.
    if (isOpen(next, nextSub)) return
    // Nothing opens until the answer is there; a refusal leaves the section and its input in
    // place.
    if (await confirmLeave(findDirtyGuard(guards))) open(next, nextSub)
  }

  // Once for each visit: the router takes several renders to change the URL.
  const { key } = useLocation()
  const answered = useRef<string | null>(null)
  // Without a dependency list this runs after each render. Example: wantsNew is true at key A, the
  // dialog opens and A is noted; further renders at A stop at the check. A later visit has another
  // key and opens the dialog again.
  useEffect(() => {
    if (!wantsNew || answered.current === key) return
    // Noted before show(), because showing causes a render that runs this effect again while
    // wantsNew may still be true. Otherwise a dialog closed in that time could open once more.
    answered.current = key
    creating.show()
    forgetNew()
  })

  const navigation = { section, sub, onOpen: handleOpen }
  // Both toolbars get this same object, so the search and the view mode carry over when the layout
  // changes between phone and desktop.
  const searching = {
    searchValue: search,
    onSearchChange: setSearch,
    searchPlaceholder: 'Search forms...',
    viewMode,
    onViewModeChange: setViewMode,
  }
  return (
    <div className="flex flex-col gap-4 phone:gap-3">
      <PageHeader
        title="Client Input & Forms"
        subtitle={
          isForms
            ? 'Templates live here. A form you create or change inside a client stays with that client and does not show in this list.'
            : 'Manage coaching data, forms, and check-ins'
        }
        actions={
          canEdit &&
          isForms &&
          !isPhone && (
            <Button onClick={add.onClick}>
              <Plus />
              {add.label}
            </Button>
          )
        }
      />
      {isPhone ? (
        <MobileListToolbar
          chips={<FormsPhoneChips {...navigation} />}
          {...(isForms && { ...searching, fab: canEdit ? add : undefined })}
        />
      ) : (
        <>
          <FormsTabs {...navigation} />
          {isForms && <LibraryToolbar {...searching} />}
        </>
      )}
      <DirtyGuardsProvider guards={guards}>
        {isForms && (
          <FormLibrary
            key={category}
            category={category}
            search={wanted}
            viewMode={viewMode}
            onCreate={canEdit ? add.onClick : undefined}
          />
        )}
        <Suspense fallback={<Spinner label="Loading" className="mx-auto my-12" />}>
          {section === 'coaching_data' && sub === 'daily_log' && <DailyLogTemplateManager orgId={orgId} />}
          {section === 'coaching_data' && sub === 'post_workout' && <PostWorkoutFeedbackEditor />}
        </Suspense>
      </DirtyGuardsProvider>
      <CreateFormDialog {...creating.props} category={category} />
      {dialog}
    </div>
  )
}
