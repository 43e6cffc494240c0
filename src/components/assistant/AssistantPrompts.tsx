/*
 * Offers ready questions in an empty conversation, with a line on what the assistant can do. The
 * client decides both the wording and the list of prompts. A complete prompt is asked at once
 * through onAsk, while one ending in OPEN_END goes to onFill without its dots.
 */
import { Button } from '@/components/ui/Button'

/**
 * Each text is also its button's key, so it must be unique within its list. "Brief της ..." fills
 * the field with "Brief της " and keeps the space, ready for a name.
 */
const ROSTER_PROMPTS = [
  'Ποιος με χρειάζεται σήμερα;',
  'Ποιοι δεν έχουν στείλει check-in τον τελευταίο μήνα;',
  'Brief της ...',
  'Ποιοι σε cut έχουν κολλήσει 2 εβδομάδες;',
  'Τι δουλεύει στους πελάτες μου;',
]
const CLIENT_PROMPTS = [
  'Σύνοψη του τελευταίου μήνα',
  'Τι είχαμε πει για ...',
  'Ιστορικό τραυματισμών και ενοχλήσεων',
  'Πώς πάει η διατροφή του σε σχέση με τον στόχο;',
]
/** Ends a prompt that the coach is to complete. */
const OPEN_END = '...'
/**
 * Completes both introductions, so the text before it must end where "are saved" can follow.
 */
const PROMISE = 'are saved only when you press Apply.'

interface AssistantPromptsProps {
  client?: { name: string } | null
  onAsk: (question: string) => void
  onFill: (beginning: string) => void
}

/** What can be asked, while nothing has been. */
export const AssistantPrompts = ({ client, onAsk, onFill }: AssistantPromptsProps) => (
  <div className="flex flex-col gap-4">
    <p className="text-muted-foreground">
      {client
        ? `Ask about ${client.name}'s history and past conversations, or give it a task, e.g. "raise the breakfast oats by 30 g and update the nutrition goal". Changes appear as cards and ${PROMISE}`
        : `Ask about your roster, a client, or who needs you today. Changes it prepares appear as cards and ${PROMISE}`}
    </p>
    <div className="flex flex-wrap gap-2">
      {(client ? CLIENT_PROMPTS : ROSTER_PROMPTS).map((prompt) => (
        <Button
          key={prompt}
          variant="outline"
          size="sm"
          lang="el"
          onClick={() => (prompt.endsWith(OPEN_END) ? onFill(prompt.slice(0, -OPEN_END.length)) : onAsk(prompt))}
          className="h-auto min-h-8 shrink whitespace-normal rounded-full py-1 text-left touch:h-auto"
        >
          {prompt}
        </Button>
      ))}
    </div>
  </div>
)
