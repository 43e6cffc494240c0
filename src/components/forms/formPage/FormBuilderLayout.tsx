/*
 * Arranges a form's page on larger screens: the header with name, status and actions, the tab bar,
 * and the content of the open tab. Data and actions arrive in the page object, which is passed on
 * to the header and the tab content, while a change of tab goes up through onTabChange. The
 * builder tab gets a workspace that fills the space, and the other tabs share a centred column.
 * What is kept here is small: the rename in progress and whether the window is too small for areas
 * that scroll by themselves.
 */
import { ArrowLeft, Eye, Pause, Save, Send, UserPlus } from 'lucide-react'
import { Link } from 'react-router'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { useRenaming } from '@/hooks/editing/useRenaming'
import { type FormBuilderPage, type FormBuilderTab, statusAction, templateNote } from '@/hooks/forms/useFormBuilderPage'
import { useMediaQuery } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import { FormBuilderWorkspace } from '../builder/FormBuilderWorkspace'
import { formStatusBadge } from '../formStyle'
import { FormTabContent } from './FormTabContent'

/** Where columns of their own would be too small: a low window that is also narrow. */
const SCROLL_WITH_PAGE_QUERY = '(max-width: 767px), (max-width: 1023px) and (max-height: 500px)'

interface FormBuilderLayoutProps {
  page: FormBuilderPage
  onTabChange: (tab: FormBuilderTab) => void
}

/** The desk layout of a form's page: one bar, the tabs, and the open one below them. */
export function FormBuilderLayout({ page, onTabChange }: FormBuilderLayoutProps) {
  const { form, builder, tab, tabs } = page
  // The comma in the query means "or": a window 700 pixels wide matches at any height, one of 1000
  // pixels only up to a height of 500, and one of 1024 not at all. On a match the root grows with
  // its content and the page scrolls. Otherwise the root is pinned to its container and the area
  // below the tabs takes the remaining height, which needs min-h-0 there to be able to shrink.
  const scrollWithPage = useMediaQuery(SCROLL_WITH_PAGE_QUERY)
  // Without a note the paragraph beside the tabs is left out.
  const note = templateNote(page.startedBy)
  // Has to follow the hooks above. It also narrows the type, so that the form's fields can be read
  // below without further checks.
  if (!form) return null
  return (
    <div className={cn('flex flex-col bg-background', scrollWithPage ? 'min-h-full' : 'absolute inset-0')}>
      <FormHeader page={page} />
      <ViewOnlyNote right="can_respond_check_ins" className="mx-4 mt-3" />
      <div className="flex shrink-0 flex-wrap items-center gap-x-4 gap-y-1.5 border-b px-4 py-2">
        <Tabs value={tab} onValueChange={(next) => onTabChange(next as FormBuilderTab)}>
          <TabsList aria-label="Form">
            {tabs.map(({ value, label }) => (
              <TabsTrigger key={value} value={value}>
                {label}
              </TabsTrigger>
            ))}
          </TabsList>
        </Tabs>
        {note && (
          <p className="min-w-60 flex-1 text-muted-foreground text-xs">
            <b className="font-medium text-foreground">Template.</b> {note}
          </p>
        )}
      </div>
      {tab === 'builder' ? (
        <div className={cn('min-h-0', !scrollWithPage && 'flex-1')}>
          <FormBuilderWorkspace
            builder={builder}
            formCategory={form.category}
            scrollWithPage={scrollWithPage}
            formName={form.name}
            formDescription={form.description}
            onRenameForm={page.renameForm}
            onUpdateFormDescription={page.updateFormDescription}
            orgId={form.org_id}
            answeredFieldIds={page.answeredFieldIds}
          />
        </div>
      ) : (
        <div className={cn('p-4', !scrollWithPage && 'min-h-0 flex-1 overflow-y-auto')}>
          <div className="mx-auto max-w-5xl">
            <FormTabContent page={page} />
          </div>
        </div>
      )}
    </div>
  )
}

/**
 * Save and the status button trade places in emphasis: on an active form Save is the filled one,
 * and on any other the status button is. Both are missing without canEdit, while the preview is
 * offered regardless.
 */
function FormHeader({ page }: { page: FormBuilderPage }) {
  // canSave rules the Save button alone, and isBusy holds back assigning and the change of status.
  // The flags isSaving and isUpdatingStatus just swap the wording of their buttons here.
  const { form, builder, canEdit, canAssign, canSave, isSaving, isUpdatingStatus, isBusy } = page
  // The first argument is dropped, as this page has a single form to rename. Starting a rename
  // with the form's id sets renaming.id, and that swaps the title button for the input.
  const renaming = useRenaming((_, name, seen) => page.renameForm(name, seen))
  // Tested again because the check in the layout does not narrow the type of page.form in here.
  if (!form) return null
  const status = formStatusBadge(form.status)
  // Depends on the present status: it supplies the status that a click sets next, along with the
  // button's label at rest and while the change runs.
  const action = statusAction(form.status)
  const isActive = form.status === 'active'
  return (
    <header className="flex min-h-13 shrink-0 flex-wrap items-center gap-x-2 gap-y-1 border-b px-3 py-1.5">
      <Button asChild variant="ghost">
        <Link to="/forms">
          <ArrowLeft />
          Forms
        </Link>
      </Button>
      <div className="flex min-w-40 flex-1 items-center gap-2">
        {renaming.id ? (
          <InlineRenameInput
            {...renaming.field}
            value={form.name}
            placeholder="Form name"
            className="h-9 max-w-md font-semibold touch:h-11"
          />
        ) : (
          <button
            type="button"
            title="Rename form"
            onClick={() => renaming.start(form.id)}
            className="wrap-anywhere min-h-9 rounded-control px-2 text-left font-semibold text-subtitle leading-5 transition-colors hover:bg-accent touch:min-h-11"
          >
            {form.name}
          </button>
        )}
        <Badge variant={status.variant}>{status.label}</Badge>
        {builder.isDirty && <Badge variant="warning">Unsaved</Badge>}
      </div>
      <div className="ml-auto flex flex-wrap items-center gap-2">
        {canAssign && (
          <Button variant="outline" disabled={isBusy} onClick={page.assign}>
            <UserPlus />
            Assign to clients
          </Button>
        )}
        <Button variant="outline" onClick={() => page.preview.show()}>
          <Eye />
          Preview
        </Button>
        {canEdit && (
          <>
            <Button variant={isActive ? 'default' : 'secondary'} disabled={!canSave} onClick={page.save}>
              <Save />
              {isSaving ? 'Saving...' : 'Save'}
            </Button>
            <Button
              variant={isActive ? 'secondary' : 'default'}
              disabled={isBusy}
              onClick={() => page.setFormStatus(action.next)}
            >
              {isActive ? <Pause /> : <Send />}
              {isUpdatingStatus ? action.busyLabel : action.label}
            </Button>
          </>
        )}
      </div>
    </header>
  )
}
