/*
 * Shows a client's progress board with its toolbar and decides what stands in its place while it
 * can't be shown. The layout and the operations on it come from `useProgressLayout`; the widgets
 * menu and the board both change it through the same `change`. Customising is a mode of this
 * component that counts only while the board is ready and without failure. Cycle widgets are held
 * back from display, not from the layout, for clients without cycle tracking.
 */
import { Check, LayoutGrid, RotateCcw } from 'lucide-react'
import { type ReactNode, useEffect, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useClientCycleSettings } from '@/hooks/progress/useCycleSettings'
import { useProgressLayout } from '@/hooks/progress/useProgressLayout'
import { useDialog } from '@/hooks/useDialog'
import type { Client } from '@/lib/client/records'
import { createWidget } from '@/lib/progress/layout'
import { BOARD_CLASS, ProgressBoard } from './board/ProgressBoard'
import { WidgetsMenu } from './board/WidgetsMenu'

export interface ProgressDashboardProps {
  clientId: string
  orgId: string
  /**
   * Cycle widgets are shown outside customising only for "female", and then only with the setting
   * enabled.
   */
  gender?: Client['gender']
  /** The host's own buttons. */
  toolbar?: ReactNode
}

/** Where an older version kept the order of the cards. */
const OLD_ORDER_KEY = 'cockpit-widget-order'

/** A client's progress as a board of widgets, which the coach arranges for this client or for all. */
export function ProgressDashboard({ clientId, orgId, gender, toolbar }: ProgressDashboardProps) {
  const board = useProgressLayout(clientId)
  // The menu gives `change` a function of the current layout, so an edit builds on the latest one.
  // Unticking a type removes every widget of that type, not just one.
  const { layout, isCustomized, change } = board
  const [isCustomising, setIsCustomising] = useState(false)
  // Only "Set as my default" asks first, as it reaches other clients; the reset runs at once.
  const confirmation = useDialog()
  // Splits the page into cases that exclude each other: not ready shows the placeholder, ready
  // with a failure shows the retry, and otherwise either the empty notice or the board appears.
  const canEdit = board.ready && !board.failure
  // Derived and not stored: a failure while customising hides the tools, and when it is over the
  // mode is on again.
  const editing = isCustomising && canEdit

  // Without a cycle widget in the layout there is nothing to decide, so the settings hook is told
  // that they aren't needed.
  const mayHaveCycle = gender === 'female' && layout.some(({ type }) => type === 'cycle')
  // The hook must run in each render, so the condition is passed to it instead of standing around
  // it. It is checked again on the result, so that settings data can't count for a client it
  // doesn't apply to. Until the data is there, this is false.
  const hasCycle = Boolean(useClientCycleSettings(clientId, mayHaveCycle).data?.is_enabled) && mayHaveCycle
  // While customising, the cycle widget stays so that it can be moved or removed. Otherwise a
  // layout of metric, cycle and photos shows two widgets when the client has no cycle, though all
  // three remain stored.
  const shown = editing || hasCycle ? layout : layout.filter(({ type }) => type !== 'cycle')

  // Runs after mounting; removing a key that is already gone does nothing.
  useEffect(() => {
    try {
      localStorage.removeItem(OLD_ORDER_KEY)
    } catch {
      // Without storage there is nothing to remove.
    }
  }, [])

  return (
    <div className="flex flex-col gap-3">
      <div className="flex flex-wrap items-center gap-2">
        {isCustomized && (
          <Badge variant="primary" className={editing ? 'phone:hidden' : undefined}>
            Customized for this client
          </Badge>
        )}
        {editing && isCustomized && (
          <>
            <Button variant="ghost" size="sm" onClick={board.resetToDefault}>
              <RotateCcw />
              Reset to my default
            </Button>
            <Button variant="ghost" size="sm" onClick={() => confirmation.show()}>
              Set as my default
            </Button>
          </>
        )}
        <div className="ml-auto flex flex-wrap items-center gap-2">
          {editing && (
            <WidgetsMenu
              layout={layout}
              onAdd={(type) => change((current) => [...current, createWidget(type, current)])}
              onRemoveType={(type) => change((current) => current.filter((widget) => widget.type !== type))}
            />
          )}
          <Button
            variant={editing ? 'default' : 'outline'}
            aria-pressed={editing}
            disabled={!canEdit}
            onClick={() => setIsCustomising(!editing)}
          >
            {editing ? <Check /> : <LayoutGrid />}
            {editing ? 'Done' : 'Customize'}
          </Button>
          {toolbar}
        </div>
      </div>

      {editing && (
        <p className="rounded-card border border-input border-dashed px-4 py-2 text-dense text-muted-foreground">
          Drag the cards to reorder, pick a size, tick or untick widgets in Widgets. Every change is saved at once, for
          this client only.
        </p>
      )}

      {!board.ready && <BoardPlaceholder />}
      {board.ready && board.failure && (
        <Card>
          <LoadFailed
            what="The Progress board"
            error={board.failure.error}
            busy={board.failure.busy}
            onRetry={board.failure.retry}
          />
        </Card>
      )}
      {canEdit && shown.length === 0 && (
        <Card className="border-dashed px-6 py-16 text-center text-muted-foreground shadow-none">
          No widgets on this page. Use Customize, then tick them in Widgets.
        </Card>
      )}
      {canEdit && shown.length > 0 && (
        <ProgressBoard
          clientId={clientId}
          orgId={orgId}
          widgets={shown}
          hasCycle={hasCycle}
          editing={editing}
          onChange={change}
        />
      )}

      <ConfirmDialog
        {...confirmation.props}
        title="Set as my default?"
        description="This becomes the layout of every client without their own customization."
        confirmLabel="Set as my default"
        onConfirm={board.setAsDefault}
      />
    </div>
  )
}

/**
 * Uses the board's own grid class, so that the placeholders follow its columns; the first one
 * spans three of them on large screens.
 */
const BoardPlaceholder = () => (
  <div className={BOARD_CLASS}>
    <Skeleton className="h-40 rounded-panel lg:col-span-3" />
    <Skeleton className="h-40 rounded-panel" />
    <Skeleton className="h-40 rounded-panel" />
    <Skeleton className="h-40 rounded-panel" />
  </div>
)
