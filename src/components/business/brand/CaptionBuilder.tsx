/*
 * Joins a hook, a body and a call to action into one text, previews it, and lets it be copied,
 * stored as a caption asset or turned into a planner slot. The parts live with the caller, which
 * passes them in and receives state updaters back. Every edit marks the caption as not kept, and
 * an export that reports success marks it as kept again, so the caller can tell whether leaving
 * would lose work.
 */
import { Copy, Save, Send } from 'lucide-react'
import type { Dispatch, SetStateAction } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/components/ui/Card'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { ChoiceSelect } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { copyAndTell } from '@/hooks/business/copyAndTell'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { type MarketingHook, newMarketingId } from '@/lib/business/marketing'
import { saveCopyAsset, savePostSlot } from '@/lib/business/marketingDataStore'
import { draftSlot } from '@/lib/business/planner'
import { beginningOf, composeCaption } from '@/lib/business/texts'

/**
 * Only the texts are stored, not the id of a chosen hook, so a later change to that hook leaves a
 * caption already begun as it is.
 */
export interface Caption {
  hook: string
  body: string
  callToAction: string
  /** It was copied, saved or sent as it stands. */
  isKept: boolean
}

/**
 * Counts as kept because an empty caption has nothing to lose.
 */
export const NO_CAPTION: Caption = { hook: '', body: '', callToAction: '', isKept: true }

interface CaptionBuilderProps {
  hooks: MarketingHook[]
  caption: Caption
  /**
   * Has to accept an updater function as well as a value, since `change` passes only functions.
   */
  onChange: Dispatch<SetStateAction<Caption>>
}

const TITLE_LENGTH = 50

/** Puts a caption together for the copy bank or the content planner. */
export function CaptionBuilder({ hooks, caption, onChange }: CaptionBuilderProps) {
  const { hook, body, callToAction } = caption
  // The order of the spread matters: `isKept: false` comes before `changes`, so an ordinary edit
  // resets the mark while `change({ isKept: true })` can still set it. The updater starts from the
  // newest caption, so a mark set after the awaited copying doesn't bring back older text.
  const change = (changes: Partial<Caption>) => onChange((last) => ({ ...last, isKept: false, ...changes }))
  const text = composeCaption(caption)
  // Whitespace alone counts as blank and disables all three buttons, so no export starts without
  // visible text.
  const isBlank = text.trim() === ''

  // Runs after each export with its outcome. On false the caption stays marked as it was, so a
  // failed copy or store doesn't pass for a kept one.
  const keep = (isDone: boolean) => void (isDone && change({ isKept: true }))

  // The record is built inside the callback, so id and time are those of the click. The result of
  // `storeAndTell` is returned for `keep`.
  const saveToCopyBank = () =>
    storeAndTell(
      () =>
        saveCopyAsset({
          id: newMarketingId('ca'),
          type: 'caption',
          content: text,
          tags: [],
          createdAt: new Date().toISOString(),
        }),
      'Saved to Copy Bank',
    )

  // The hook alone supplies the title, while the notes carry the whole composed text. If
  // `beginningOf` returns an empty string, the slot is titled 'New Post' even when the body has
  // words. The slot starts without a pillar.
  const sendToPlanner = () =>
    storeAndTell(
      () =>
        savePostSlot(
          draftSlot({
            platform: 'instagram',
            format: 'post',
            pillarId: null,
            title: beginningOf(hook, TITLE_LENGTH) || 'New Post',
            notes: text,
          }),
        ),
      'Sent to Content Planner',
    )

  // The select and the input below it edit the same `hook`. The select finds its value by
  // comparing texts: a custom text matches no hook and gives '', and of two hooks with equal text
  // the first one shows as chosen. Choosing goes by id, and the non-null assertion holds because
  // the options come from the same `hooks` array.
  return (
    <div className="grid items-start gap-4 lg:grid-cols-2 phone:gap-3">
      <Card>
        <CardHeader>
          <CardTitle>Build Your Caption</CardTitle>
          <CardDescription>Combine a hook, body, and CTA</CardDescription>
        </CardHeader>
        <CardContent className="flex flex-col gap-4">
          <div className="flex flex-col gap-2">
            <Field label="Hook">
              {(field) => (
                <ChoiceSelect
                  {...field}
                  // Two hooks may say the same.
                  value={hooks.find((one) => one.text === hook)?.id ?? ''}
                  placeholder="Select a hook or type custom..."
                  options={hooks.map(({ id, text: label }) => ({ value: id, label }))}
                  onChange={(id) => change({ hook: hooks.find((one) => one.id === id)!.text })}
                />
              )}
            </Field>
            <Input
              aria-label="Custom hook"
              placeholder="Or type a custom hook..."
              value={hook}
              onChange={(event) => change({ hook: event.target.value })}
            />
          </div>
          <Field label="Body">
            {(field) => (
              <Textarea
                {...field}
                rows={5}
                placeholder="Main content of your caption..."
                value={body}
                onChange={(event) => change({ body: event.target.value })}
              />
            )}
          </Field>
          <Field label="Call to Action">
            {(field) => (
              <Textarea
                {...field}
                rows={2}
                className="min-h-0"
                placeholder="e.g., Save this for later! Follow for more tips."
                value={callToAction}
                onChange={(event) => change({ callToAction: event.target.value })}
              />
            )}
          </Field>
        </CardContent>
      </Card>
      <div className="flex flex-col gap-3">
        <Card>
          <CardHeader>
            <CardTitle>Preview</CardTitle>
          </CardHeader>
          <CardContent>
            <div className="wrap-anywhere min-h-50 whitespace-pre-wrap rounded-card bg-muted p-3 text-sm">
              {text || <span className="text-muted-foreground italic">Your caption will appear here...</span>}
            </div>
          </CardContent>
        </Card>
        <div className="flex flex-wrap gap-2 *:grow">
          <Button variant="outline" disabled={isBlank} onClick={async () => keep(await copyAndTell(text))}>
            <Copy />
            Copy
          </Button>
          <Button variant="outline" disabled={isBlank} onClick={() => keep(saveToCopyBank())}>
            <Save />
            Save to Copy Bank
          </Button>
          <Button disabled={isBlank} onClick={() => keep(sendToPlanner())}>
            <Send />
            Send to Planner
          </Button>
        </div>
      </div>
    </div>
  )
}
