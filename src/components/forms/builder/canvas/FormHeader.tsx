/*
 * Renders the form's title and description, each as click-to-edit text when its callback is given
 * and as plain text when it isn't. Edits go from InlineText straight to the host's callbacks, so
 * no draft is kept here.
 */
import { InlineText } from './InlineText'

interface FormHeaderProps {
  name: string
  description: string
  /**
   * Also gets the `seen` value that InlineText hands on from its renaming hook.
   */
  onRename?: (name: string, seen: string) => void
  /**
   * Without it an empty description renders nothing, since there is no prompt to click.
   */
  onUpdateDescription?: (description: string, seen: string) => void
}

/** The head of the form as the client reads it. What the host can't store is only shown. */
export function FormHeader({ name, description, onRename, onUpdateDescription }: FormHeaderProps) {
  return (
    <header className="space-y-1" data-keeps-selection>
      {onRename ? (
        <InlineText
          value={name}
          label="Form title"
          empty="Untitled form"
          hint="Click to rename"
          onSave={onRename}
          className="font-semibold text-title"
        />
      ) : (
        <h2 className="wrap-anywhere font-semibold text-title">{name}</h2>
      )}
      {onUpdateDescription ? (
        <InlineText
          value={description}
          label="Form description"
          empty="Add a description…"
          hint="Click to edit description"
          placeholder="Describe what the client should do"
          optional
          maxLength={2000}
          hasLines
          onSave={onUpdateDescription}
          className="text-muted-foreground text-sm"
        />
      ) : (
        description && <p className="wrap-anywhere whitespace-pre-line text-muted-foreground text-sm">{description}</p>
      )}
    </header>
  )
}
