/*
 * Lays out the form builder page for a phone: a bar with the editable name, a row of chips for the
 * tabs, the content of the current tab, and a sheet with further actions. The `page` object holds
 * the state and the operations, and the parts here call into it. What is kept locally is the name
 * being typed and whether the sheet is open. The name goes its own way: it is sent when the field
 * is left, apart from the save button.
 */
import { Eye, Pause, Send, UserPlus } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { Chip, ChipRow } from '@/components/ui/Chip'
import { SaveAndMore } from '@/components/ui/editing/SaveAndMore'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { BUILDER_FAB_BOTTOM_OFFSET, MobileBuilderTopBar } from '@/components/ui/phone/MobileBuilderTopBar'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { type FormBuilderPage, type FormBuilderTab, statusAction, templateNote } from '@/hooks/forms/useFormBuilderPage'
import { useDialog } from '@/hooks/useDialog'
import type { Form } from '@/lib/forms/records'
import { FormBuilderWorkspace } from '../builder/FormBuilderWorkspace'
import { formStatusBadge } from '../formStyle'
import { FormTabContent } from './FormTabContent'

interface PhoneFormBuilderProps {
  page: FormBuilderPage
  onTabChange: (tab: FormBuilderTab) => void
}

export function PhoneFormBuilder({ page, onTabChange }: PhoneFormBuilderProps) {
  const { form, builder, tab, tabs, canSave, isSaving } = page
  const navigate = useNavigate()
  const more = useDialog()
  const note = templateNote(page.startedBy)
  // Below the hooks, so that their order stays the same when the form arrives.
  if (!form) return null
  // Decides both the content and the space below it: the builder leaves room for its floating
  // button, the other tabs for the safe area of the screen.
  const isBuilder = tab === 'builder'
  // The key on the name bar mounts it anew when the stored name changes, for example after a
  // rename from within the workspace, so the field takes over the new name.
  return (
    <div className="absolute inset-0 flex flex-col bg-background">
      <NameBar
        key={form.name}
        form={form}
        // What could not be saved stays in the field.
        onRename={(name, seen) => void page.renameForm(name, seen).catch(() => {})}
        onBack={() => navigate('/forms')}
        trailing={
          <SaveAndMore
            isDirty={builder.isDirty}
            isSaving={isSaving}
            canSave={canSave}
            onSave={page.save}
            onMore={() => more.show()}
          />
        }
      />
      <ChipRow className="shrink-0 border-b bg-card px-3 py-1.5">
        {tabs.map(({ value, phoneLabel }) => (
          <Chip
            key={value}
            noChevron
            variant={value === tab ? 'primary' : 'picker'}
            aria-pressed={value === tab}
            onClick={(event) => {
              // Brings a chip that is partly out of view fully into the row; with "nearest" one
              // that is already visible does not move.
              event.currentTarget.scrollIntoView({ block: 'nearest', inline: 'nearest', behavior: 'smooth' })
              onTabChange(value)
            }}
          >
            {phoneLabel}
          </Chip>
        ))}
      </ChipRow>
      <div
        className="min-h-0 flex-1 overflow-y-auto overscroll-contain"
        style={{ paddingBottom: isBuilder ? BUILDER_FAB_BOTTOM_OFFSET : 'calc(1.5rem + var(--safe-bottom))' }}
      >
        <ViewOnlyNote right="can_respond_check_ins" className="m-4" />
        {note && (
          <p className="border-b px-4 py-2 text-muted-foreground text-xs">
            <b className="font-medium text-foreground">Template.</b> {note}
          </p>
        )}
        {isBuilder ? (
          <FormBuilderWorkspace
            phone
            builder={builder}
            formCategory={form.category}
            formName={form.name}
            formDescription={form.description}
            onRenameForm={page.renameForm}
            onUpdateFormDescription={page.updateFormDescription}
            orgId={form.org_id}
            answeredFieldIds={page.answeredFieldIds}
          />
        ) : (
          <div className="pt-3 pr-[max(0.75rem,var(--safe-right))] pl-[max(0.75rem,var(--safe-left))]">
            <FormTabContent page={page} />
          </div>
        )}
      </div>
      <MoreSheet page={page} form={form} {...more.props} onClose={more.close} />
    </div>
  )
}

interface NameBarProps {
  form: Form
  /**
   * `seen` is the stored name that the new one is meant to replace.
   */
  onRename: (name: string, seen: string) => void
  onBack: () => void
  trailing: ReactNode
}

/** The name is sent when its field is left. Give it the stored name as its key. */
function NameBar({ form, onRename, onBack, trailing }: NameBarProps) {
  // The initial value is read on mounting only, so without a changing key a new stored name would
  // not reach the field.
  const [name, setName] = useState(form.name)
  // A ref and not state, because `blur()` runs `commit` within the same key event, before a state
  // change could be rendered.
  const isReverted = useRef(false)

  // Sends a name only if it really differs. With "Weekly" stored, " Weekly " is trimmed to the
  // same name and the field goes back to "Weekly", as it does when left blank; "Daily" is sent
  // together with "Weekly" as `seen`.
  function commit() {
    const next = name.trim()
    if (next && next !== form.name && !isReverted.current) onRename(next, form.name)
    else setName(form.name)
    // Cleared after each commit, otherwise one Escape would discard the next edit too.
    isReverted.current = false
  }

  // Blur and key events bubble in React, so the wrapper hears those of the field inside the bar.
  // The check for an input element leaves out the buttons in the same bar, whose blur must not
  // commit anything.
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the events come from the field inside
    <div
      onBlur={(event) => event.target instanceof HTMLInputElement && commit()}
      onKeyDown={(event) => {
        if (event.key !== 'Escape' || !(event.target instanceof HTMLInputElement)) return
        // Has to be set before the blur, which calls `commit` at once and would otherwise send the
        // abandoned name.
        isReverted.current = true
        event.target.blur()
      }}
    >
      <MobileBuilderTopBar
        onBack={onBack}
        backLabel="Back to forms"
        name={name}
        onNameChange={setName}
        namePlaceholder="Form name"
        trailing={trailing}
      />
    </div>
  )
}

interface MoreSheetProps {
  page: FormBuilderPage
  form: Form
  open: boolean
  onOpenChange: (open: boolean) => void
  onClose: () => void
}

/**
 * The two rows treat a missing right differently: the status row stays visible but disabled, while
 * assigning is left out altogether.
 */
function MoreSheet({ page, form, open, onOpenChange, onClose }: MoreSheetProps) {
  const { builder, canAssign, isBusy, isUpdatingStatus } = page
  const action = statusAction(form.status, true)
  // Wraps a row's action so that the sheet is told to close first, which matters for actions that
  // open something of their own, like the preview. The action is called without arguments, so the
  // click event does not reach it.
  const closing = (act: () => unknown) => () => {
    onClose()
    act()
  }
  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      title={form.name || 'Form'}
      subtitle={`Status: ${formStatusBadge(form.status).label}${builder.isDirty ? ' · Unsaved changes' : ''}`}
    >
      <SheetRow
        icon={<Eye />}
        label="Preview"
        sublabel="What the client sees"
        onClick={closing(() => page.preview.show())}
      />
      <SheetRow
        icon={form.status === 'active' ? <Pause /> : <Send />}
        label={isUpdatingStatus ? action.busyLabel : action.label}
        disabled={isBusy || !page.canEdit}
        onClick={closing(() => page.setFormStatus(action.next))}
      />
      {canAssign && (
        <SheetRow icon={<UserPlus />} label="Assign to clients" disabled={isBusy} onClick={closing(page.assign)} />
      )}
    </BottomSheet>
  )
}
