/*
 * Takes a content idea and shows a script that can be copied. The script is a fixed text prepared
 * when the module loads, and useFixedAnswer releases it after ask is called. The idea has to be
 * filled in but is not worked into the script.
 */
import { Copy, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/components/ui/Card'
import { Field } from '@/components/ui/Field'
import { Textarea } from '@/components/ui/Textarea'
import { SCRIPT_TEMPLATE } from '@/data/business/assistantTexts'
import { copyAndTell } from '@/hooks/business/copyAndTell'
import { useFixedAnswer } from '@/hooks/business/useFixedAnswer'
import { toast } from '@/hooks/toast'

/**
 * With a string as the pattern, replace takes the brackets literally and changes only the first
 * match. A second "[exercise]" in the template would stay as it is.
 */
const SCRIPT = SCRIPT_TEMPLATE.replace('[exercise]', 'squats')

export function WriteScript() {
  const [idea, setIdea] = useState('')
  // While isBusy is set, the button is disabled and its label changes, so it can't start a second
  // request before the first has finished.
  const { answer: script, isBusy, ask } = useFixedAnswer(SCRIPT, 1500, 'Script generated!')
  // An idea of nothing but spaces gets the error message and ask isn't called. The script's
  // paragraph needs whitespace-pre-wrap, because HTML would otherwise run the line breaks of the
  // text together. The copy button takes the same string that is displayed.
  return (
    <>
      <Card>
        <CardHeader>
          <CardTitle>Turn Idea into Script</CardTitle>
          <CardDescription>Generate hooks, talking points, and CTAs for your content</CardDescription>
        </CardHeader>
        <CardContent className="flex flex-col items-start gap-4 phone:items-stretch">
          <Field label="Your Idea" className="w-full">
            {(field) => (
              <Textarea
                {...field}
                rows={3}
                placeholder="Describe your content idea..."
                value={idea}
                onChange={(event) => setIdea(event.target.value)}
              />
            )}
          </Field>
          <Button disabled={isBusy} onClick={() => (idea.trim() ? ask() : toast.error('Please enter an idea first'))}>
            <Sparkles />
            {isBusy ? 'Generating...' : 'Generate Script'}
          </Button>
        </CardContent>
      </Card>
      {script && (
        <Card>
          <CardHeader className="flex-row items-center justify-between">
            <CardTitle>Generated Script</CardTitle>
            <Button variant="outline" size="sm" onClick={() => copyAndTell(script)}>
              <Copy />
              Copy Script
            </Button>
          </CardHeader>
          <CardContent>
            <p className="whitespace-pre-wrap rounded-card bg-muted p-3 text-sm">{script}</p>
          </CardContent>
        </Card>
      )}
    </>
  )
}
