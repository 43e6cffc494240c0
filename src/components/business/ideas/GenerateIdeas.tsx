/*
 * Offers sample ideas on request and lets each of them be saved as an idea or sent to the planner.
 * The fixed-answer hook supplies the ideas and the busy flag that disables the button; the cards
 * appear once there is an answer. Both ways of keeping an idea combine its own title and format
 * with the pillar chosen in the form, then store the result through `storeAndTell`.
 */
import { CalendarPlus, Save, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/components/ui/Card'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { ChoiceSelect } from '@/components/ui/Select'
import { SAMPLE_CONTENT_IDEAS, type SampleIdea } from '@/data/business/assistantTexts'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { useFixedAnswer } from '@/hooks/business/useFixedAnswer'
import { useStoredRecords } from '@/hooks/business/useStoredRecords'
import { newMarketingId } from '@/lib/business/marketing'
import { getPillars, saveIdea, savePostSlot } from '@/lib/business/marketingDataStore'
import { draftSlot } from '@/lib/business/planner'
import { CardGrid, ItemCard } from '../ItemCard'
import { PillarSelect } from '../PillarSelect'

const FORMATS = [
  { value: 'any', label: 'Any format' },
  { value: 'reel', label: 'Reel' },
  { value: 'carousel', label: 'Carousel' },
  { value: 'story', label: 'Story' },
  { value: 'post', label: 'Post' },
]

export function GenerateIdeas() {
  const pillars = useStoredRecords(getPillars)
  // Null stands for 'Any pillar' and is stored as such, leaving the saved idea or slot without a
  // pillar.
  const [pillarId, setPillarId] = useState<string | null>(null)
  const [format, setFormat] = useState('any')
  const [context, setContext] = useState('')
  // There is no answer before the first request, so the default empty list lets the grid below map
  // over nothing instead of failing on undefined.
  const { answer: ideas = [], isBusy, ask } = useFixedAnswer(SAMPLE_CONTENT_IDEAS, 1500, 'Ideas generated!')

  // Turns a sample into a full idea record. The `format` here is the sample's own and hides the
  // form state of the same name. `pillarId` does come from the form and is read at the click, so
  // changing the pillar after generating also affects ideas already on screen.
  function saveToIdeas({ title, description, format }: SampleIdea) {
    // Taken once, so that `createdAt` and `updatedAt` are exactly equal in a new idea.
    const now = new Date().toISOString()
    // `as const` keeps 'new' and 'all' literal types; as plain strings they would not fit the
    // fixed sets of statuses and platforms. The sample's id is left out, as the record gets a
    // newly made one.
    const idea = { title, description, format, pillarId, status: 'new', platform: 'all' } as const
    storeAndTell(
      () => saveIdea({ id: newMarketingId('i'), ...idea, createdAt: now, updatedAt: now }),
      'Saved to Ideas Bank',
    )
  }
  // Makes a planner slot straight from the sample, without saving an idea first, which is why no
  // linked idea is passed. A sample names no platform, so the slot is given 'instagram'. As above,
  // `format` is the sample's and `pillarId` the form's.
  const sendToPlanner = ({ title, format }: SampleIdea) =>
    storeAndTell(
      () => savePostSlot(draftSlot({ title, format, pillarId, platform: 'instagram' })),
      'Sent to Content Planner',
    )

  return (
    <>
      <Card>
        <CardHeader>
          <CardTitle>Generate Content Ideas</CardTitle>
          <CardDescription>Get AI-powered suggestions based on your content strategy</CardDescription>
        </CardHeader>
        <CardContent className="flex flex-col items-start gap-4 phone:items-stretch">
          <div className="grid w-full gap-3 md:grid-cols-3">
            <Field label="Pillar (optional)">
              {(field) => (
                <PillarSelect
                  control={field}
                  pillars={pillars}
                  noneLabel="Any pillar"
                  value={pillarId}
                  onChange={setPillarId}
                />
              )}
            </Field>
            <Field label="Format (optional)">
              {(field) => <ChoiceSelect {...field} value={format} options={FORMATS} onChange={setFormat} />}
            </Field>
            <Field label="Context (optional)">
              {(field) => (
                <Input
                  {...field}
                  placeholder="e.g., trending topic, event"
                  value={context}
                  onChange={(event) => setContext(event.target.value)}
                />
              )}
            </Field>
          </div>
          <Button disabled={isBusy} onClick={ask}>
            <Sparkles />
            {isBusy ? 'Generating...' : 'Generate Ideas'}
          </Button>
        </CardContent>
      </Card>
      <CardGrid columns="md:grid-cols-2">
        {ideas.map((idea) => (
          <li key={idea.id}>
            <ItemCard
              title={idea.title}
              actions={<Badge variant="outline">{idea.format}</Badge>}
              footer={
                <div className="flex w-full gap-2 phone:*:flex-1">
                  <Button variant="outline" size="sm" onClick={() => saveToIdeas(idea)}>
                    <Save />
                    Save to Ideas
                  </Button>
                  <Button variant="outline" size="sm" onClick={() => sendToPlanner(idea)}>
                    <CalendarPlus />
                    To Planner
                  </Button>
                </div>
              }
            >
              <p className="text-dense text-muted-foreground phone:text-sm">{idea.description}</p>
            </ItemCard>
          </li>
        ))}
      </CardGrid>
    </>
  )
}
