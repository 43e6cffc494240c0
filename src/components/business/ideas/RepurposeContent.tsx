/*
 * Asks for a description of posted content and then shows a numbered list of ideas for reusing it.
 * The ideas are the fixed REPURPOSE_SUGGESTIONS, which useFixedAnswer hands out once ask has been
 * called. What the user types only decides whether ask may run; it has no influence on the ideas.
 */
import { RefreshCw } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/components/ui/Card'
import { Field } from '@/components/ui/Field'
import { Textarea } from '@/components/ui/Textarea'
import { REPURPOSE_SUGGESTIONS } from '@/data/business/assistantTexts'
import { useFixedAnswer } from '@/hooks/business/useFixedAnswer'
import { toast } from '@/hooks/toast'

export function RepurposeContent() {
  // Kept as typed and trimmed only for the check on the button, so spaces alone count as no
  // description.
  const [original, setOriginal] = useState('')
  // The answer is empty until ask has delivered it, and the second card is rendered only once it
  // is there.
  const { answer: suggestions, ask } = useFixedAnswer(REPURPOSE_SUGGESTIONS, 1000, 'Repurpose ideas generated!')
  // A blank description leads to an error message instead of a call to ask, and leaves ideas
  // already on screen alone. Each suggestion is its own list key, so the texts must differ from
  // one another. Positions count from 0, hence the 1 added for the number shown.
  return (
    <>
      <Card>
        <CardHeader>
          <CardTitle>Repurpose Posted Content</CardTitle>
          <CardDescription>Get ideas to repurpose your successful content</CardDescription>
        </CardHeader>
        <CardContent className="flex flex-col items-start gap-4 phone:items-stretch">
          <Field label="Original Content" className="w-full">
            {(field) => (
              <Textarea
                {...field}
                rows={4}
                placeholder="Describe your posted content that performed well..."
                value={original}
                onChange={(event) => setOriginal(event.target.value)}
              />
            )}
          </Field>
          <Button onClick={() => (original.trim() ? ask() : toast.error('Please describe your posted content'))}>
            <RefreshCw />
            Get Repurpose Ideas
          </Button>
        </CardContent>
      </Card>
      {suggestions && (
        <Card>
          <CardHeader>
            <CardTitle>Repurpose Ideas</CardTitle>
          </CardHeader>
          <CardContent>
            <ol className="flex flex-col gap-3 text-sm">
              {suggestions.map((suggestion, at) => (
                <li key={suggestion} className="flex items-start gap-3">
                  <span className="flex size-6 shrink-0 items-center justify-center rounded-full bg-primary/10 font-medium text-primary text-xs dark:text-foreground">
                    {at + 1}
                  </span>
                  <span className="min-w-0 leading-6">{suggestion}</span>
                </li>
              ))}
            </ol>
          </CardContent>
        </Card>
      )}
    </>
  )
}
