/*
 * Lets a coach pick poses in a dialog, by single rows or by a preset, and hands the chosen ids to
 * onSave on submit. The choice is a draft in local state, compared with the current config to tell
 * whether there is something to discard. Favorites and custom poses go through the pose library's
 * mutations right away and do not wait for Save. A second dialog creates a custom pose and adds it
 * to the draft.
 */
import { Camera, Plus, Star } from 'lucide-react'
import { useId, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { FormDialog } from '@/components/ui/FormDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { SearchField } from '@/components/ui/SearchField'
import { Spinner } from '@/components/ui/Spinner'
import { PROGRESS_PHOTO_PRESETS } from '@/data/forms/posePresets'
import { usePoseLibraryWithFavorites } from '@/hooks/forms/usePoseLibrary'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { isSameValue } from '@/lib/base/sameValue'
import { matchesSearch } from '@/lib/base/search'
import type { Pose } from '@/lib/forms/library/poses'
import { CustomPoseDialog } from './CustomPoseDialog'

/**
 * The dialog props are passed on untouched to FormDialog, which leaves opening and closing to the
 * caller.
 */
interface PhotoPosePickerProps extends DialogProps {
  orgId: string
  /**
   * Both the starting choice and what the draft is compared with to find unsaved changes.
   */
  currentConfig: { poseIds: string[] }
  /**
   * Gets the full list of chosen ids, not the difference from before.
   */
  onSave: (config: { poseIds: string[] }) => void
}

/** Chooses the poses that a progress photo question asks for. */
export const PhotoPosePicker = resetOnClose(PosePicker)

function PosePicker({ orgId, currentConfig, onSave, ...dialog }: PhotoPosePickerProps) {
  // Supplies the poses, the favorites and both mutations. Toggling a favorite is sent at once, so
  // discarding the draft does not undo it.
  const library = usePoseLibraryWithFavorites(orgId)
  // The prop is read only when the component mounts, so a later currentConfig does not replace a
  // draft in progress. An empty draft cannot be submitted.
  const [poseIds, setPoseIds] = useState(currentConfig.poseIds)
  const [search, setSearch] = useState('')
  // This dialog is rendered beside the picker and not inside it, so its form is not nested in the
  // picker's form in this tree.
  const customPose = useDialog()
  // The search narrows only the rows on screen. Chosen poses that it hides stay chosen, are
  // counted in the badge and get saved. Presets ignore the search as well: they filter the full
  // library and replace the draft instead of adding to it.
  const shown = library.poses.filter((pose) => matchesSearch(search, pose.name, pose.description))
  // Takes a chosen id out or puts a new one at the end, so the list keeps the order of picking.
  // From a, b, toggling a twice gives first b, then b, a.
  const toggle = (id: string) =>
    setPoseIds((chosen) => (chosen.includes(id) ? chosen.filter((one) => one !== id) : [...chosen, id]))

  return (
    <>
      <FormDialog
        {...dialog}
        icon={<Camera />}
        title="Select Photo Poses"
        description="Choose which poses clients should capture"
        isDirty={!isSameValue(poseIds, currentConfig.poseIds)}
        discardWords={{ title: 'Discard your choice?', description: 'The poses you picked are not saved.' }}
        autoFocus={false}
        canSubmit={poseIds.length > 0}
        right="can_respond_check_ins"
        onSubmit={() => onSave({ poseIds })}
        submitLabel="Save"
        footerAction={
          <Badge variant={poseIds.length ? 'info' : 'neutral'}>
            {poseIds.length ? `${poseIds.length} selected` : 'No poses selected'}
          </Badge>
        }
      >
        <div className="flex flex-wrap gap-2">
          {PROGRESS_PHOTO_PRESETS.map((preset) => (
            <Button
              key={preset.label}
              variant="outline"
              size="sm"
              title={preset.description}
              onClick={() => setPoseIds(library.poses.filter(preset.accepts).map((pose) => pose.id))}
            >
              {preset.label}
            </Button>
          ))}
        </div>
        <SearchField value={search} onChange={setSearch} placeholder="Search poses..." />
        {library.isLoading ? (
          <p className="flex items-center justify-center gap-2 py-8 text-dense text-muted-foreground">
            <Spinner /> Loading poses...
          </p>
        ) : library.error ? (
          <LoadFailed error={library.error} onRetry={library.refetch} />
        ) : (
          <ul className="-mx-2 min-h-40">
            {shown.map((pose) => (
              <PoseRow
                key={pose.id}
                pose={pose}
                isChosen={poseIds.includes(pose.id)}
                isFavorite={library.favoriteIds.has(pose.id)}
                onToggle={() => toggle(pose.id)}
                onToggleFavorite={() => library.toggleFavorite.mutate({ poseId: pose.id })}
              />
            ))}
            {shown.length === 0 && (
              <li className="py-8 text-center text-dense text-muted-foreground">No poses found</li>
            )}
          </ul>
        )}
        <div className="border-border border-t pt-3">
          <Button variant="ghost" size="sm" onClick={() => customPose.show()}>
            <Plus /> Create Custom Pose
          </Button>
        </div>
      </FormDialog>
      <CustomPoseDialog
        {...customPose.props}
        onConfirm={async ({ name, description }) => {
          // The pose must exist before it can be chosen, since its id comes from the result. If
          // creating it fails, the error goes to the custom pose dialog and the draft stays as it
          // was.
          const pose = await library.createPose.mutateAsync({ name, description, orgId })
          // The updater form works on the draft as it is after the wait, so picks made in the
          // meantime are not lost. The question itself gets the new pose only on Save.
          setPoseIds((chosen) => [...chosen, pose.id])
        }}
      />
    </>
  )
}

/**
 * The callbacks take no arguments because the list has already bound each row's pose id to them.
 */
interface PoseRowProps {
  pose: Pose
  isChosen: boolean
  isFavorite: boolean
  onToggle: () => void
  onToggleFavorite: () => void
}

function PoseRow({ pose, isChosen, isFavorite, onToggle, onToggleFavorite }: PoseRowProps) {
  // Ties the label to the checkbox, so a click on the name or description toggles the pose. The
  // star lies outside the label, so marking a favorite does not change the choice.
  const id = useId()
  return (
    <li className={cn('flex items-center gap-2 rounded-control px-2', isChosen && 'bg-primary/5')}>
      <Checkbox id={id} checked={isChosen} onCheckedChange={onToggle} />
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label={`Favorite ${pose.name}`}
        aria-pressed={isFavorite}
        onClick={onToggleFavorite}
      >
        <Star className={cn(isFavorite ? 'fill-warning text-warning' : 'text-muted-foreground')} />
      </Button>
      <label htmlFor={id} className="min-w-0 flex-1 cursor-pointer py-2">
        <span className="wrap-anywhere block text-dense">{pose.name}</span>
        {pose.description && (
          <span title={pose.description} className="block truncate text-muted-foreground text-xs">
            {pose.description}
          </span>
        )}
      </label>
      {!pose.is_system && <Badge>Custom</Badge>}
    </li>
  )
}
