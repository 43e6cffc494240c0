import { ImagePlus, ImageUp, Replace, Sparkles } from 'lucide-react'
import { type ChangeEvent, useRef } from 'react'
import { Button } from '@/components/ui/Button'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from '@/components/ui/DropdownMenu'
import { useAuth } from '@/hooks/core/useAuth'
import { useRecipePhoto } from '@/hooks/nutrition/useRecipePhoto'
import { useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'

const PHOTO_FILES = 'image/jpeg,image/png,image/webp,image/heic,image/heif'
const BUSY_LABELS = { upload: 'Uploading', generate: 'Generating' }

interface RecipePhotoControlProps {
  recipeId: string
  /** Photos of the platform's recipes are changed by its operator alone. */
  isSystem: boolean
  hasPhoto: boolean
  /** Where the button stands on the photo. */
  className?: string
  /** "prominent" keeps its label also where there is a photo. */
  variant?: 'overlay' | 'prominent'
}

/** Uploads or generates a recipe's photo. It may stand on a card that opens with a click. */
export function RecipePhotoControl({
  recipeId,
  isSystem,
  hasPhoto,
  className,
  variant = 'overlay',
}: RecipePhotoControlProps) {
  const isOperator = Boolean(useAuth().user?.is_super_admin)
  const { upload, generate, busy } = useRecipePhoto(recipeId, hasPhoto)
  const chooser = useRef<HTMLInputElement>(null)
  const replacing = useDialog()
  if (isSystem && !isOperator) return null

  const isRound = variant === 'overlay' && hasPhoto
  const label = busy ? BUSY_LABELS[busy] : hasPhoto ? 'Change photo' : 'Add photo'

  function handleFile({ target }: ChangeEvent<HTMLInputElement>) {
    const file = target.files?.[0]
    // The same file can be chosen again.
    target.value = ''
    if (file) upload(file)
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps clicks in
    // biome-ignore lint/a11y/useKeyWithClickEvents: it only keeps clicks in
    <span className={cn('inline-flex', className)} onClick={(event) => event.stopPropagation()}>
      <DropdownMenu>
        <DropdownMenuTrigger asChild>
          <Button
            variant="outline"
            size={isRound ? 'icon-sm' : 'sm'}
            busy={busy !== null}
            title={hasPhoto ? 'Change this photo' : 'Add a photo'}
            aria-label={hasPhoto ? 'Change photo' : 'Add photo'}
            className={cn('bg-card/90', isRound && 'rounded-full')}
          >
            {hasPhoto ? <Replace /> : <ImagePlus />}
            {!isRound && label}
          </Button>
        </DropdownMenuTrigger>
        {/* What opens a dialog or the file picker waits until the menu has closed. */}
        <DropdownMenuContent>
          <DropdownMenuItem onSelect={() => setTimeout(() => chooser.current?.click())}>
            <ImageUp />
            {hasPhoto ? 'Upload a different photo' : 'Upload a photo'}
          </DropdownMenuItem>
          <DropdownMenuItem onSelect={() => setTimeout(() => (hasPhoto ? replacing.show() : generate()))}>
            <Sparkles />
            {hasPhoto ? 'Generate a new one' : 'Generate with AI'}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      <input ref={chooser} type="file" accept={PHOTO_FILES} hidden onChange={handleFile} />
      {replacing.wasOpened && (
        <ConfirmDialog
          {...replacing.props}
          title="Replace this photo?"
          description="A new photo will be generated and the current one permanently replaced. There is no undo."
          confirmLabel="Replace"
          onConfirm={() => generate()}
        />
      )}
    </span>
  )
}
