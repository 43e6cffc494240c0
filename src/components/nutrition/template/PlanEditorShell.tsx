/*
 * Lays out the page for templates that are edited as a single document: a fixed header above a
 * scrolling body. The plan's type picks the editor in the body and the badge in the header. All
 * data lives in the page object from usePlanTemplateEditor, which both halves read and write, so
 * the header's Save covers what was edited below. Only the rename switch is local.
 */
import { ArrowLeft, Copy, FileText, ListChecks, type LucideIcon, Save, Type, UserPlus } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { InlineRenameInput } from '@/components/ui/InlineRenameInput'
import type { PlanTemplateEditor } from '@/hooks/nutrition/usePlanTemplateEditor'
import type { EditorPlanType, MacrosPlan } from '@/lib/nutrition/editorPlan'
import { MacrosPlanEditor } from '../editors/MacrosPlanEditor'
import { PdfPlanEditor } from '../editors/PdfPlanEditor'
import { PlanFiles } from '../editors/PlanFiles'
import { WrittenPlanContentEditor } from '../editors/WrittenPlanContentEditor'
import { PlanStatusBadge } from './PlanStatusBadge'
import type { TemplateActions } from './PlanTemplateEditor'

/**
 * STRUCTURED has no entry, which is why the record is partial: PlanTemplateEditor gives those
 * plans another editor. A new type that is sent here needs an entry as well as a branch in the
 * body.
 */
const PLAN_TYPES: Partial<Record<EditorPlanType, { label: string; Icon: LucideIcon }>> = {
  TEXT: { label: 'Text', Icon: Type },
  PDF: { label: 'PDF', Icon: FileText },
  MACROS: { label: 'Macros', Icon: ListChecks },
}

/** A written, PDF or macros template: its name and actions above the editor of its type. */
export function PlanEditorShell({ page, actions }: { page: PlanTemplateEditor; actions: TemplateActions }) {
  // The page keeps two pieces of state. The PDF and macros editors change the plan through
  // setPlan, while written content and attachments go through setWritten. A macros template shows
  // its files only if it has some, and changing them spreads the rest of the written content so
  // that it isn't lost. The types exclude each other, so one editor at most is mounted.
  const { plan } = page
  return (
    <div className="absolute inset-0 flex flex-col bg-background">
      <ShellHeader page={page} actions={actions} />
      <ViewOnlyNote right="can_edit_nutrition" className="mx-4 mt-3" />
      <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain">
        <div className="mx-auto max-w-5xl p-4 pb-24">
          {plan.type === 'TEXT' && (
            <WrittenPlanContentEditor content={page.written} onContentChange={page.setWritten} />
          )}
          {plan.type === 'PDF' && <PdfPlanEditor plan={plan} onPlanChange={page.setPlan} />}
          {plan.type === 'MACROS' && (
            <div className="flex flex-col gap-4">
              <MacrosPlanEditor plan={plan as unknown as MacrosPlan} onPlanChange={page.setPlan} />
              {page.written.attachments.length > 0 && (
                <PlanFiles
                  attachments={page.written.attachments}
                  onChange={(attachments) => page.setWritten({ ...page.written, attachments })}
                />
              )}
            </div>
          )}
        </div>
      </div>
    </div>
  )
}

/**
 * Name, badges and actions. Duplicate and Assign appear only if their handler is given, so the
 * caller decides by leaving it undefined. Below the medium width their text is hidden, and the
 * aria-label still names the buttons.
 */
function ShellHeader({ page, actions }: { page: PlanTemplateEditor; actions: TemplateActions }) {
  const { plan, isSaving } = page
  // Swaps the title button for an input. The input starts from the current title, and cancelling
  // only swaps back, leaving the title untouched.
  const [isRenaming, setIsRenaming] = useState(false)
  // The assertion holds as long as only types listed in PLAN_TYPES reach this header; any other
  // would fail here on the destructuring.
  const { label, Icon } = PLAN_TYPES[plan.type]!
  // True only with at least one item: a missing artifact and an empty list both give false, and so
  // no badge.
  const hasPreview = Boolean(plan.structuredArtifact?.items.length)
  return (
    <header className="flex shrink-0 flex-wrap items-center gap-x-3 gap-y-1.5 border-border border-b bg-card px-4 py-2.5">
      <Button variant="ghost" size="icon" aria-label="Back to meal plan templates" onClick={page.back}>
        <ArrowLeft />
      </Button>
      {/* On a phone the badges stand beside the actions, under the name. */}
      <div className="flex min-w-0 flex-1 basis-40 flex-wrap items-center gap-x-2 gap-y-1 phone:contents">
        <div className="min-w-0 phone:flex-1 phone:basis-[calc(100%-5rem)]">
          {isRenaming ? (
            <InlineRenameInput
              value={plan.title}
              label="Plan name"
              className="max-w-96 font-semibold"
              onCommit={(title) => {
                // The new title goes into the page's state before the input closes, so the button
                // that returns shows it. It is stored with the rest of the plan by Save.
                page.setTitle(title)
                setIsRenaming(false)
              }}
              onCancel={() => setIsRenaming(false)}
            />
          ) : (
            <button
              type="button"
              title="Rename"
              onClick={() => setIsRenaming(true)}
              className="wrap-anywhere -ml-1.5 min-h-9 rounded-control px-1.5 text-left font-semibold text-subtitle hover:bg-accent/60 touch:min-h-11"
            >
              {plan.title || 'Untitled plan'}
            </button>
          )}
        </div>
        <span className="flex flex-wrap gap-2">
          <Badge>
            <Icon aria-hidden />
            {label}
          </Badge>
          {hasPreview && <Badge variant="outline">Structured Preview</Badge>}
          <PlanStatusBadge status={plan.status} />
        </span>
      </div>
      <div className="ml-auto flex shrink-0 gap-2">
        {actions.onDuplicate && (
          <Button variant="outline" aria-label="Duplicate" onClick={actions.onDuplicate}>
            <Copy />
            <span className="max-md:hidden">Duplicate</span>
          </Button>
        )}
        {actions.onAssign && (
          <Button variant="outline" aria-label="Assign" onClick={actions.onAssign}>
            <UserPlus />
            <span className="max-md:hidden">Assign</span>
          </Button>
        )}
        <Button busy={isSaving} onClick={() => void page.savePlan()}>
          <Save />
          Save
        </Button>
      </div>
    </header>
  )
}
