/*
 * Shows one proposal of the assistant and turns a click into a decision for the caller. The words
 * and the name of the field that may be edited come from `describeApproval`. The draft lives here,
 * while the parent decides which card is open and carries the decision out. In reading mode the
 * card offers refusing, editing and approving; in editing mode Cancel and a send or save button
 * take their place.
 */
import { Check, Pencil, Send, X } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Textarea } from '@/components/ui/Textarea'
import type { ApprovalDecision } from '@/lib/assistant/api'
import { describeApproval } from '@/lib/assistant/approvals'
import type { AiApproval } from '@/lib/assistant/records'
import { firstNameOf } from '@/lib/base/names'
import { clientPath } from '@/lib/client/links'
import { HintTooltip } from '../kit/notes'

interface ApprovalCardProps {
  approval: AiApproval
  /**
   * Owned by the parent. Turning it off hides the text field but leaves the draft in this card's
   * state.
   */
  isEditing: boolean
  /** Opens the text for editing, or closes it. */
  onEdit: (isOpen: boolean) => void
  /** A decision is on its way. */
  busy: boolean
  /**
   * Gets the approval's id and an action. Only an edited approval carries text, stored under the
   * field name from `editable`.
   */
  onResolve: (decision: ApprovalDecision) => void
}

export function ApprovalCard({ approval, isEditing, onEdit, busy, onResolve }: ApprovalCardProps) {
  const { id, name, client_id, client_name, sends, only_noted: onlyNoted } = approval
  // Set exactly when approving sends something, so it also picks the worded send button over the
  // check mark. If no first name comes out, it reads "the client", which keeps it truthy.
  const sendsTo = sends ? firstNameOf(client_name ?? '') || 'the client' : undefined
  const { title, body, editable, link } = describeApproval(approval)
  // Outlives a change to another card, so that only "Cancel" drops what was written.
  const [text, setText] = useState(body)

  // Resetting the text makes it equal to `body` again, which takes the unsaved changes guard away.
  // Closing alone would keep both the draft and the guard.
  const cancel = () => {
    setText(body)
    onEdit(false)
  }

  // The guard compares the draft with `body` and ignores `isEditing`, so a draft in a closed card
  // still counts as unsaved. A closed card shows `body`, not the draft. Blank text, such as three
  // spaces, blocks the button only when something is sent; a plain save may be blank.
  return (
    <li className="flex flex-col gap-1.5 px-4 py-3">
      <div className="flex items-center gap-2 text-dense">
        <Badge>{name}</Badge>
        {client_name &&
          (client_id ? (
            <Link
              to={clientPath(client_id)}
              className="finger-margin wrap-anywhere relative font-medium underline-offset-4 hover:underline"
            >
              {client_name}
            </Link>
          ) : (
            <span className="wrap-anywhere font-medium">{client_name}</span>
          ))}
      </div>
      <p className="font-medium text-dense">{title}</p>
      {isEditing ? (
        <Textarea
          rows={4}
          autoFocus
          aria-label={title}
          value={text}
          onChange={(event) => setText(event.target.value)}
        />
      ) : (
        <p className="wrap-anywhere whitespace-pre-line text-dense text-muted-foreground">{body}</p>
      )}
      {text !== body && <UnsavedChangesGuard when />}
      <div className="mt-1 flex flex-wrap items-center justify-end gap-1">
        {link && (
          <Button asChild variant="outline" size="sm" className="mr-auto">
            <Link to={link}>Open in builder</Link>
          </Button>
        )}
        {isEditing && editable ? (
          <>
            <Button variant="ghost" size="sm" onClick={cancel}>
              Cancel
            </Button>
            <Button
              size="sm"
              disabled={busy || (sends && !text.trim())}
              onClick={() => onResolve({ id, action: 'approved_with_edit', edited: { [editable]: text }, sendsTo })}
            >
              {sendsTo ? <SendTo name={sendsTo} /> : 'Save'}
            </Button>
          </>
        ) : (
          <>
            <IconAction label="Not useful" disabled={busy} onClick={() => onResolve({ id, action: 'rejected' })}>
              <X />
            </IconAction>
            {editable && (
              <IconAction label="Edit first" onClick={() => onEdit(true)}>
                <Pencil />
              </IconAction>
            )}
            {sendsTo ? (
              <Button size="sm" disabled={busy} onClick={() => onResolve({ id, action: 'approved', sendsTo })}>
                <SendTo name={sendsTo} />
              </Button>
            ) : (
              <IconAction
                label={onlyNoted ? 'Useful' : 'Accept'}
                disabled={busy}
                onClick={() => onResolve({ id, action: 'approved', onlyNoted })}
                className="text-success"
              >
                <Check />
              </IconAction>
            )}
          </>
        )}
      </div>
    </li>
  )
}

/** In words, since it can't be taken back and a finger gets no tooltip. */
const SendTo = ({ name }: { name: string }) => (
  <>
    <Send /> Send to {name}
  </>
)

/**
 * The label serves as both tooltip and accessible name, since the button shows just an icon. Other
 * props are spread last, so they win over the defaults set here.
 */
const IconAction = ({ label, ...props }: { label: string } & React.ComponentProps<typeof Button>) => (
  <HintTooltip label={label}>
    <Button variant="ghost" size="icon-sm" aria-label={label} {...props} />
  </HintTooltip>
)
