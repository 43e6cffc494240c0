import { ImageOff, Play } from 'lucide-react'
import { memo, type ReactNode, useRef } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Card } from '@/components/ui/Card'
import { Checkbox } from '@/components/ui/Checkbox'
import { useOffscreenHeight } from '@/hooks/screen/useOffscreenHeight'
import { cn } from '@/lib/base/classes'
import { primaryMusclesOf } from '@/lib/exercises/records'
import { countClips, exerciseThumbnailUrl, exerciseVideo, type PlatformReference } from '@/lib/exercises/references'
import { videoPageUrl } from '@/lib/exercises/videoLinks'
import { EquipmentIcon } from './EquipmentIcon'
import { ExerciseActions, type ExerciseActionsProps } from './ExerciseActions'
import { PatternBadge, SourceBadge } from './ExerciseBadges'
import { ExercisePicture } from './ExercisePicture'

/** Roughly, whatever the number of columns. */
const CARD_PX = 230

/**
 * `triggerClassName` is left out because the item styles its own menu button; the card hides it
 * until hover, focus or an open menu, except on touch.
 */
export interface ExerciseItemProps extends Omit<ExerciseActionsProps, 'triggerClassName'> {
  references?: PlatformReference[]
  isSelected: boolean
  /**
   * Takes the id, so one stable function can serve many items instead of a new closure for each.
   */
  onToggle: (exerciseId: string) => void
}

/**
 * `memo` compares props shallowly: a parent that passes fresh `references`, `onToggle` or
 * `onAction` at each render makes the card render again for nothing.
 */
export const ExerciseCard = memo(function ExerciseCard({
  isFirst,
  exercise,
  references = [],
  isOperator,
  isSelected,
  onToggle,
  onAction,
}: ExerciseItemProps & {
  /** Among those that a screen shows at once. */
  isFirst: boolean
}) {
  // Attached to the box as well as to the full card, so the ref points at whichever of the two is
  // mounted.
  const card = useRef<HTMLDivElement>(null)
  const room = useOffscreenHeight(card, CARD_PX, isFirst)
  // Compared with null and not by truthiness, since a height of 0 would still mean the box. This
  // return has to stay below the hooks above, which React needs in the same order at each render.
  if (room !== null) {
    return (
      <div ref={card} style={{ height: room }}>
        {exercise.name}
      </div>
    )
  }

  // Just the first entry counts for icon and caption. A missing or empty list gives undefined, and
  // the icon's title then reads "Body weight".
  const equipment = exercise.equipment_json?.[0]
  const video = exerciseVideo(exercise, references)
  // Looks at the override's own link, not at the merged `youtube_url`. If it yields no page
  // address, the card falls back to the reference count, so the two video badges can't appear
  // together.
  const hasOwnVideo = videoPageUrl(exercise.override_youtube_url) !== null
  // With "chest" and "barbell" this gives "chest • barbell"; with the muscle alone, "chest"
  // without a dot. When both are missing it is an empty string, which brings up the "No muscle or
  // equipment set" text.
  const caption = [primaryMusclesOf(exercise)[0], equipment].filter(Boolean).join(' • ')

  return (
    <Card
      ref={card}
      data-item
      // Isolated, so that what changes elsewhere on the page doesn't paint all cards again.
      className={cn('group/card isolate flex min-w-0 flex-col overflow-clip', isSelected && 'ring-2 ring-primary')}
    >
      <div className="relative aspect-video bg-muted">
        <ExercisePicture
          url={exerciseThumbnailUrl(exercise, references)}
          videoUrl={exercise.youtube_url}
          fallback={<ImageOff role="img" aria-label="No image or video" className="size-6 opacity-50" />}
        />
        <PlayVeil video={video} name={exercise.name} onShowReferences={() => onAction('videos', exercise)} />
        <div className="absolute top-2 left-2 flex items-center gap-2">
          {isOperator && (
            <Checkbox
              aria-label={`Select ${exercise.name}`}
              checked={isSelected}
              onCheckedChange={() => onToggle(exercise.id)}
            />
          )}
          <OnPicture>
            <SourceBadge exercise={exercise} />
          </OnPicture>
        </div>
        <span
          title={equipment ?? 'Body weight'}
          className="absolute top-2 right-2 flex size-7 items-center justify-center rounded-full bg-card text-roomy text-muted-foreground shadow-hairline"
        >
          <EquipmentIcon equipment={equipment} />
        </span>
        {hasOwnVideo && (
          <Badge
            className="pointer-events-none absolute bottom-2 left-2 bg-[hsl(0_75%_42%)] text-white"
            title="Your own YouTube video (replaces the platform video)"
          >
            <Play className="fill-current" /> YouTube
          </Badge>
        )}
        {!hasOwnVideo && references.length > 0 && (
          <Badge
            className="pointer-events-none absolute right-2 bottom-2 bg-[hsl(152_60%_26%)] text-white"
            title="Approved MuscleWiki reference"
          >
            <Play className="fill-current" />
            {countClips(references)}
          </Badge>
        )}
      </div>
      <div className="flex flex-1 flex-col p-3 pt-2.5">
        <div className="relative flex items-start gap-1 touch:pr-7">
          <h3 title={exercise.name} className="line-clamp-3 min-w-0 flex-1 font-semibold text-heading leading-5">
            {exercise.name}
          </h3>
          <span className="touch:absolute touch:-top-3 touch:-right-3">
            <ExerciseActions
              exercise={exercise}
              isOperator={isOperator}
              onAction={onAction}
              triggerClassName="-mr-1.5 size-6 opacity-0 transition-opacity focus-visible:opacity-100 group-hover/card:opacity-100 data-[state=open]:opacity-100 touch:opacity-100 touch:size-11"
            />
          </span>
        </div>
        <p className="text-muted-foreground text-xs capitalize">
          {caption || <span className="normal-case">No muscle or equipment set</span>}
        </p>
        <div className="mt-auto pt-2">
          <PatternBadge exercise={exercise} />
        </div>
      </div>
    </Card>
  )
})

/** Tinted badges need a ground of their own on a picture. */
const OnPicture = ({ children }: { children: ReactNode }) => (
  <span className="inline-flex rounded-full bg-card">{children}</span>
)

interface PlayVeilProps {
  /**
   * Has three cases: nothing to play, the word 'references', or an object whose `link` is opened.
   */
  video: ReturnType<typeof exerciseVideo>
  name: string
  onShowReferences: () => void
}

/** Covers the picture while the mouse is over it; where there is no mouse only its button is seen. */
function PlayVeil({ video, name, onShowReferences }: PlayVeilProps) {
  if (!video) return null
  // Shared by button and link so that both look and read the same. Hidden by opacity, it can still
  // take keyboard focus, which makes it visible. Checkbox and source badge come later in the
  // markup and so lie above it; the video badges let clicks through to it.
  const veil = {
    'aria-label': `Play video of ${name}`,
    className:
      'absolute inset-0 flex items-center justify-center bg-black/45 text-white opacity-0 transition-opacity duration-150 hover:opacity-100 focus-visible:opacity-100 touch:bg-transparent touch:opacity-100',
    children: (
      <span className="flex size-10 items-center justify-center rounded-full bg-black/55">
        <Play className="size-4.5 translate-x-px fill-current" />
      </span>
    ),
  }
  // References have no single address to open, so a button calls back and the parent shows them.
  // Past this line `video` can only be the object with a link.
  if (video === 'references') return <button type="button" onClick={onShowReferences} {...veil} />
  return <a href={video.link} target="_blank" rel="noopener noreferrer" {...veil} />
}
