/*
 * Edits an organisation's brand in a local form, with save, reset and an undo for the reset. Each
 * request remembers the form as it was when it started, so its answer can be merged in without
 * losing what was typed meanwhile. Answers go up to the parent through onAnswer and are also kept
 * here as the base for the next save. Pictures are uploaded at once, but their address only enters
 * the form and applies with the next save.
 */
import { useMutation } from '@tanstack/react-query'
import { Upload } from 'lucide-react'
import { type ChangeEvent, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/components/ui/Card'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { Textarea } from '@/components/ui/Textarea'
import { sendUndo } from '@/hooks/editing/toastDeleted'
import { useUndoToast } from '@/hooks/editing/useUndoToast'
import { toast } from '@/hooks/toast'
import { changesSince } from '@/lib/base/objects'
import {
  fetchBrandingSettings,
  resetBrandingSettings,
  saveBrandingSettings,
  uploadBrandingAsset,
} from '@/lib/settings/branding/api'
import {
  type BrandForm,
  type BrandingAsset,
  type BrandingChanges,
  type BrandingSettings,
  brandChangesOf,
  brandFault,
  brandFormOf,
  FALLBACK_COLOR,
  isBrandChanged,
  isHexColor,
  MAX_BRAND_PICTURE_MB,
  withAnswer,
  withChangesSince,
} from '@/lib/settings/branding/records'
import type { BrandingCardProps } from './BrandingSettingsTab'
import { BrandPreview } from './BrandPreview'

interface UndoneReset {
  /**
   * Missing when the server has no undo to offer. Then only the unsaved form content is brought
   * back.
   */
  undo_id?: string
  /**
   * The settings right after the reset, the base for telling what was written between reset and
   * undo.
   */
  after: BrandingSettings
  /** Puts on top of what is stored what stood in the form unsaved. */
  typed: (stored: BrandForm) => BrandForm
}

export function BrandCard({ orgId, record, onAnswer }: BrandingCardProps) {
  // Reads the record on the first render only. Later answers are merged into the form by the
  // handlers below, so a new record from the parent doesn't overwrite what is being typed.
  const [form, setForm] = useState(() => brandFormOf(record))
  // The settings this form last took from the server, and the base for what a save sends. It moves
  // only together with the form, while the record can be replaced by the parent.
  const [seen, setSeen] = useState<Partial<BrandingChanges>>(record)
  const offerUndo = useUndoToast()
  const change = (changes: Partial<BrandForm>) => setForm((last) => ({ ...last, ...changes }))

  // Needs the form as it was when the request started: a field that still equals what was sent
  // takes the answer, and one that was changed since is kept.
  function takeAnswer(answer: BrandingSettings, sent: BrandForm) {
    onAnswer(answer)
    setSeen(answer)
    // What was typed or uploaded meanwhile stays.
    setForm((last) => withAnswer(last, sent, answer))
  }
  const save = useMutation({
    // Sends only what differs from the settings last seen. If just the name was edited, the colour
    // stays out of the request, and one that a colleague saved meanwhile isn't overwritten.
    mutationFn: (sent: BrandForm) => saveBrandingSettings(orgId, changesSince(seen, brandChangesOf(sent))),
    meta: { failed: 'Failed to save branding.' },
    onSuccess: (answer, sent) => {
      takeAnswer(answer, sent)
      toast.success('Branding saved. Clients see it on their next refresh.')
    },
  })
  const reset = useMutation({
    // The request doesn't use the form. It is passed so that onSuccess gets it as its second
    // argument, as it stood at the click.
    mutationFn: (_shown: BrandForm) => resetBrandingSettings(orgId),
    meta: { failed: 'Failed to reset branding.' },
    // Splits the undo id off, so that what goes on as the new settings is the plain record.
    onSuccess: ({ undo_id, ...after }, shown) => {
      takeAnswer(after, shown)
      const text = 'Branding reset to Kalvoro defaults.'
      // With no undo on the server and no unsaved edits there is nothing to bring back, so a plain
      // message is enough. The record here is still the one from before the reset, because the
      // answer given to the parent only shows up in a later render.
      if (!undo_id && !isBrandChanged(shown, record)) return toast.success(text)
      // Keeps the unsaved edits as a difference, not as a finished form, because the settings to
      // put them on are known only after the undo. With "Northside" in the record and "Southside"
      // in the form, the name is put over whatever is fetched, while an untouched colour comes
      // from the server.
      const typed = (stored: BrandForm) => withChangesSince(brandFormOf(record), shown, stored)
      offerUndo(text, () => undoReset.mutate({ undo_id, after, typed }))
    },
  })
  const undoReset = useMutation({
    mutationFn: async ({ undo_id }: UndoneReset) => {
      // The undo has to be finished before the fetch, or the fetch could still return the
      // defaults.
      if (undo_id) await sendUndo([undo_id])
      return fetchBrandingSettings(orgId)
    },
    meta: { failed: 'Failed to bring the branding back.' },
    onSuccess: (answer, { after, typed }) => {
      onAnswer(answer)
      setSeen(answer)
      // Built in two layers: the fetched settings with the edits from before the reset, and over
      // them what was changed since the reset. A welcome message left empty after the reset thus
      // returns to the old one, while one written since then stays.
      setForm((last) => withChangesSince(brandFormOf(after), last, typed(brandFormOf(answer))))
    },
  })
  // The three requests all replace the base and the form, so while one runs neither save nor reset
  // can be started.
  const isBusy = save.isPending || reset.isPending || undoReset.isPending
  // Compared with the parent's record, so an edit typed back to the stored value no longer counts
  // as a change.
  const isChanged = isBrandChanged(form, record)

  // A fault is shown as a message and nothing is sent. Otherwise the form goes in as the
  // mutation's variable, which is how its answer later knows what was sent.
  function handleSave() {
    const fault = brandFault(form)
    if (fault) toast.error(fault)
    else save.mutate(form)
  }

  return (
    <Card>
      <CardHeader>
        <CardTitle>Brand</CardTitle>
        <CardDescription>
          What your clients see: on the login page at your own address, the client sign-up page, invite emails, the app
          download page and the installed app.
        </CardDescription>
      </CardHeader>
      <CardContent className="grid gap-6 lg:grid-cols-2">
        <UnsavedChangesGuard when={isChanged} isSaving={isBusy} />
        <div className="flex flex-col gap-4">
          <Field label="Brand name">
            {(field) => (
              <Input
                {...field}
                autoComplete="off"
                maxLength={120}
                placeholder={record.defaults.brand_name}
                value={form.name}
                onChange={({ target }) => change({ name: target.value })}
              />
            )}
          </Field>
          <Field label="Primary colour" error={!isHexColor(form.color) && 'Use a hex value like #7c3aed'}>
            {(field) => (
              <div className="flex items-center gap-2">
                <input
                  type="color"
                  aria-label="Pick primary colour"
                  value={isHexColor(form.color) ? form.color.toLowerCase() : FALLBACK_COLOR}
                  onChange={({ target }) => change({ color: target.value })}
                  className="h-9 w-12 shrink-0 cursor-pointer rounded-control border border-input bg-card p-1 touch:h-11"
                />
                <Input
                  {...field}
                  autoComplete="off"
                  spellCheck={false}
                  placeholder={FALLBACK_COLOR}
                  value={form.color}
                  onChange={({ target }) => change({ color: target.value.trim() })}
                  className="w-32"
                />
              </div>
            )}
          </Field>
          <Field label="Welcome message">
            {(field) => (
              <Textarea
                {...field}
                rows={2}
                maxLength={500}
                placeholder="Shown under your name on the login page"
                value={form.welcome}
                onChange={({ target }) => change({ welcome: target.value })}
                className="min-h-16"
              />
            )}
          </Field>
          <AssetFields orgId={orgId} form={form} onChange={change} />
          <div className="flex flex-wrap gap-2">
            <Button disabled={isBusy || !isChanged} busy={save.isPending} onClick={handleSave}>
              Save branding
            </Button>
            <Button variant="outline" disabled={isBusy} busy={reset.isPending} onClick={() => reset.mutate(form)}>
              Reset to Kalvoro
            </Button>
          </div>
          <p className="text-muted-foreground text-xs">
            Colours, logo and messages reach the web and the client app at once. The app's name and icon on a client's
            phone apply on the next app update.
          </p>
        </div>
        <BrandPreview form={form} defaultName={record.defaults.brand_name} />
      </CardContent>
    </Card>
  )
}

const ASSETS: { kind: BrandingAsset; label: string; note: string }[] = [
  { kind: 'logo', label: 'Logo', note: `PNG, JPG or WebP, up to ${MAX_BRAND_PICTURE_MB} MB.` },
  { kind: 'favicon', label: 'Favicon', note: 'Optional. If empty, your logo is used.' },
]

interface AssetFieldsProps {
  orgId: string
  form: BrandForm
  /**
   * Merges into the form, so a single field is enough.
   */
  onChange: (changes: Partial<BrandForm>) => void
}

function AssetFields({ orgId, form, onChange }: AssetFieldsProps) {
  const chooser = useRef<HTMLInputElement>(null)
  // One hidden file input serves both pictures, and its change event doesn't tell which button
  // opened it, so the kind is remembered here.
  const [chosenKind, setChosenKind] = useState<BrandingAsset>('logo')
  const upload = useMutation({
    // The kind travels with the file, so the answer lands in the right field and the busy mark
    // shows on the right button, while both upload buttons are locked.
    mutationFn: ({ kind, file }: { kind: BrandingAsset; file: File }) => uploadBrandingAsset(orgId, kind, file),
    meta: { failed: `Upload failed. Use a PNG, JPG or WebP up to ${MAX_BRAND_PICTURE_MB} MB.` },
    onSuccess: (url, { kind }) => {
      onChange({ [kind]: url })
      toast.success(kind === 'logo' ? 'Logo uploaded. Save to apply.' : 'Favicon uploaded. Save to apply.')
    },
  })

  function choose(kind: BrandingAsset) {
    // Set before the dialog opens. The file arrives in a later event, after a render, so
    // handleFile sees the new kind.
    setChosenKind(kind)
    chooser.current?.click()
  }
  function handleFile({ target }: ChangeEvent<HTMLInputElement>) {
    // Has to be read before the input is emptied, since that clears its file list. The File itself
    // stays usable for the upload. If no file was picked this is undefined and nothing is sent.
    const file = target.files?.[0]
    // Emptied, so that the same file can be chosen again.
    target.value = ''
    if (file) upload.mutate({ kind: chosenKind, file })
  }

  // Remove only puts null into the form, so like an upload it takes effect with the next save. The
  // preview picture and the Remove button appear only while the form has an address for that kind.
  return (
    <>
      <input
        ref={chooser}
        type="file"
        hidden
        accept="image/png,image/jpeg,image/webp"
        aria-label="Picture"
        onChange={handleFile}
      />
      {ASSETS.map(({ kind, label, note }) => (
        <section key={kind} aria-label={label} className="flex flex-col gap-1.5">
          <h4 className="font-medium text-dense">{label}</h4>
          <div className="flex items-center gap-2">
            {form[kind] && <img src={form[kind]} alt="" className="size-9 rounded-control bg-muted object-contain" />}
            <Button
              variant="outline"
              disabled={upload.isPending}
              busy={upload.isPending && upload.variables.kind === kind}
              aria-label={`Upload ${label.toLowerCase()}`}
              onClick={() => choose(kind)}
            >
              <Upload />
              Upload
            </Button>
            {form[kind] && (
              <Button
                variant="ghost"
                aria-label={`Remove ${label.toLowerCase()}`}
                onClick={() => onChange({ [kind]: null })}
              >
                Remove
              </Button>
            )}
          </div>
          <p className="text-muted-foreground text-xs">{note}</p>
        </section>
      ))}
    </>
  )
}
