/*
 * Lets a client add, change or remove the photo of their onboarding form. The picture's address
 * belongs to the parent: a choice is checked for size, saved through a single mutation, and the
 * result is handed up, to come back as the prop that is drawn. While a save is pending the buttons
 * are disabled, so that two saves can't overlap. The line under the buttons shows either a hint or
 * the latest error.
 */
import { useMutation } from '@tanstack/react-query'
import { Camera } from 'lucide-react'
import { type ChangeEvent, useRef, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Spinner } from '@/components/ui/Spinner'
import { useI18n } from '@/hooks/core/useI18n'
import { asShownPicture } from '@/hooks/media/shownPicture'
import { cn } from '@/lib/base/classes'
import { deleteOnboardingAvatar, uploadOnboardingAvatar } from '@/lib/core/onboarding/api'
import { MAX_AVATAR_BYTES } from '@/lib/core/onboarding/draft'

interface OnboardingAvatarPickerProps {
  token: string
  url: string | null
  firstName: string
  lastName: string
  onChange: (url: string | null) => void
}

export function OnboardingAvatarPicker({ token, url, firstName, lastName, onChange }: OnboardingAvatarPickerProps) {
  const { t } = useI18n()
  // The file input is hidden; the round picture and the button beside it both open it by a click
  // through this ref.
  const chooser = useRef<HTMLInputElement>(null)
  const [isTooLarge, setIsTooLarge] = useState(false)
  // A file uploads and null deletes, so both share one pending and one error state. The parent
  // gets the outcome through onChange, which is null after a removal. The picture is prepared
  // inside the mutation, so a failure there shows as a photo error as well.
  const save = useMutation({
    mutationFn: async (file: File | null) => {
      if (file) return uploadOnboardingAvatar(token, await asShownPicture(file))
      await deleteOnboardingAvatar(token)
      return null
    },
    meta: { unreported: 'Shown below the photo' },
    onSuccess: onChange,
  })
  // "ann" and " lee" give "AL". With both names blank nothing is left, and the camera icon is
  // drawn instead.
  const initials = (firstName.trim().charAt(0) + lastName.trim().charAt(0)).toUpperCase()
  const chooseText = t(url ? 'onboard.changePhoto' : 'onboard.addPhoto')
  // The size message goes before a failed save. With neither, this is false and the hint is shown.
  const error = isTooLarge ? 'onboard.photoTooLarge' : save.isError && 'onboard.photoError'

  const openChooser = () => chooser.current?.click()
  const handleChoice = (event: ChangeEvent<HTMLInputElement>) => {
    // Must be read before the input is cleared, since clearing empties its list of files.
    const file = event.target.files?.[0]
    // So that the same file can be chosen again after a failure.
    event.target.value = ''
    // Nothing was chosen, so an earlier message stays as it is.
    if (!file) return
    save.reset()
    // A file of exactly the limit is accepted. What counts is the size as chosen, before the
    // picture is prepared; a larger one never starts the mutation.
    setIsTooLarge(file.size > MAX_AVATAR_BYTES)
    if (file.size <= MAX_AVATAR_BYTES) save.mutate(file)
  }
  const handleRemove = () => {
    // The size message is state of this component, so starting a mutation wouldn't clear it.
    setIsTooLarge(false)
    save.mutate(null)
  }

  return (
    <div className="flex items-center gap-4">
      <button
        type="button"
        aria-label={chooseText}
        disabled={save.isPending}
        onClick={openChooser}
        className="relative grid size-18 shrink-0 place-items-center overflow-hidden rounded-full bg-muted font-semibold text-lg text-muted-foreground"
      >
        {url ? <img src={url} alt={t('onboard.photo')} className="size-full object-cover" /> : initials || <Camera />}
        {save.isPending && (
          <span className="absolute inset-0 grid place-items-center bg-card/70">
            <Spinner className="size-5" />
          </span>
        )}
      </button>
      <div className="min-w-0">
        <div className="flex flex-wrap gap-x-2">
          <Button
            variant="outline"
            size="sm"
            className="h-auto min-h-8 min-w-0 shrink whitespace-normal py-1"
            disabled={save.isPending}
            onClick={openChooser}
          >
            {chooseText}
          </Button>
          {url && (
            <Button variant="ghost" size="sm" disabled={save.isPending} onClick={handleRemove}>
              {t('onboard.removePhoto')}
            </Button>
          )}
        </div>
        <p
          role={error ? 'alert' : undefined}
          className={cn('mt-1.5 text-xs', error ? 'text-destructive' : 'text-muted-foreground')}
        >
          {t(error || 'onboard.photoHint')}
        </p>
      </div>
      <input ref={chooser} type="file" accept="image/*" hidden onChange={handleChoice} />
    </div>
  )
}
