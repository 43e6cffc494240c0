/*
 * Draws one photo of a comparison at a given placement in a fixed-size frame, or an icon with a
 * text when photo or placement is absent. A drag is kept in local state and added to the placement
 * while it lasts; the parent hears of it once, at its end. Wheel turns and the image's natural
 * size are passed up as they come. Over the photo lie a masked black layer, a face blur and guide
 * lines, which need the photo's body analysis, and the first two also wait until the image has
 * loaded.
 */
import { ImageIcon } from 'lucide-react'
import { type PointerEvent, useEffect, useRef, useState } from 'react'
import { forgetFailedAnalysis } from '@/hooks/progress/photos/useBodyAnalysisRunner'
import type { CompareSettings } from '@/hooks/progress/photos/useCompare'
import { useRetriedImage } from '@/hooks/progress/photos/useRetriedImage'
import {
  type Frame,
  faceBlur,
  faceEllipse,
  guideLines,
  guideLineTop,
  isBeyondResolution,
  type PhotoPlacement,
} from '@/lib/progress/photos/alignment'
import type { BodyAnalysis } from '@/lib/progress/photos/bodyAnalysis'
import type { ProgressPhoto } from '@/lib/progress/photos/photoSets'
import { formatPhotoDate } from '@/lib/progress/photos/texts'
import { PhotoNotLoaded } from './PhotoTile'

interface CompareFrameProps {
  photo: ProgressPhoto | null
  /** Stands there without a photo. */
  emptyText: string
  pose: string
  placement: PhotoPlacement | null
  frame: Frame
  settings: CompareSettings
  /** By so many pixels. */
  onMove: (dx: number, dy: number) => void
  onWheel: (deltaY: number) => void
  onSize: (photo: ProgressPhoto, width: number, height: number) => void
}

/** One photo in its frame, where it can be moved by mouse or finger. */
export function CompareFrame(props: CompareFrameProps) {
  const { photo, emptyText, placement, frame } = props
  const size = { width: frame.W, height: frame.H }
  const box = 'relative shrink-0 overflow-hidden rounded-panel bg-[#2a2220] text-white/70 select-none'
  if (!photo || !placement) {
    return (
      <div className={`${box} flex flex-col items-center justify-center gap-2 p-3 text-center text-dense`} style={size}>
        <ImageIcon className="size-6 opacity-60" aria-hidden />
        {emptyText}
      </div>
    )
  }
  // The key is the photo's URL, so another photo mounts a fresh PlacedPhoto. Its loaded state and
  // a half-finished drag can't carry over to the next picture.
  return (
    <div className={box} style={size}>
      <PlacedPhoto key={photo.url} {...props} photo={photo} placement={placement} />
    </div>
  )
}

type PlacedPhotoProps = CompareFrameProps & { photo: ProgressPhoto; placement: PhotoPlacement }

function PlacedPhoto({ photo, pose, placement: atRest, settings, onMove, onWheel, onSize }: PlacedPhotoProps) {
  const { image, retry } = useRetriedImage(photo.url)
  const [isLoaded, setIsLoaded] = useState(false)
  const area = useWheel(onWheel)
  // Null while nothing is held. It is a ref so that letGo reads the newest position at once
  // instead of the one of the last render.
  const grip = useRef<{ x: number; y: number; moved: { x: number; y: number } } | null>(null)
  // The whole comparison takes too long to render for every pixel of a move: it is told where the move ended.
  const [moved, setMoved] = useState({ x: 0, y: 0 })

  // This return has to stay below the hooks above, since React needs them called in the same order
  // on each render.
  if (retry) {
    const handleRetry = () => {
      forgetFailedAnalysis(photo)
      retry()
    }
    return (
      <div className="grid size-full place-items-center">
        <PhotoNotLoaded onRetry={handleRetry} />
      </div>
    )
  }

  function handleGrip(event: PointerEvent<HTMLDivElement>) {
    // Button 0 is the main mouse button, and also what a finger or pen reports on contact. Other
    // buttons start no drag.
    if (event.button !== 0) return
    // With the pointer captured, move and release events keep coming here even when the hand
    // leaves the frame.
    event.currentTarget.setPointerCapture(event.pointerId)
    grip.current = { x: event.clientX, y: event.clientY, moved: { x: 0, y: 0 } }
  }
  function handleMove({ clientX, clientY }: PointerEvent) {
    if (!grip.current) return
    // Measured from where the grip began, not from the last event, so lost events add no error.
    // Gripped at (200, 300) and now at (215, 290) gives (15, -10).
    grip.current.moved = { x: clientX - grip.current.x, y: clientY - grip.current.y }
    setMoved(grip.current.moved)
  }
  function letGo() {
    // A release also ends the capture, so this runs a second time for the same drag. The emptied
    // ref makes sure that onMove is called once.
    if (!grip.current) return
    // What is drawn may be behind a quick hand.
    const { x, y } = grip.current.moved
    grip.current = null
    // Set back in the same event as the call below: if the parent takes the move into its
    // placement there, React renders both together and the photo doesn't jump back in between. A
    // press without a move reports (0, 0).
    setMoved({ x: 0, y: 0 })
    onMove(x, y)
  }

  // The picture, the guide lines and the resolution notice all use this sum, so they follow the
  // hand together. At rest on x 40 and moved by 15, the photo is drawn at 55.
  const placement = { ...atRest, x: atRest.x + moved.x, y: atRest.y + moved.y }
  const { x, y, w, h } = placement
  return (
    <div
      ref={area}
      className="absolute inset-0 cursor-grab touch-none active:cursor-grabbing"
      onPointerDown={handleGrip}
      onPointerMove={handleMove}
      onPointerUp={letGo}
      onPointerCancel={letGo}
      onLostPointerCapture={letGo}
    >
      {!isLoaded && <div className="absolute inset-0 animate-pulse bg-white/10" />}
      <div className="absolute" style={{ left: x, top: y, width: w, height: h }}>
        <img
          {...image}
          alt={`${pose} ${formatPhotoDate(photo.photoSetId)}`}
          draggable={false}
          onLoad={({ currentTarget }) => {
            setIsLoaded(true)
            // The natural size is that of the image file, whatever size it is drawn at here.
            onSize(photo, currentTarget.naturalWidth, currentTarget.naturalHeight)
          }}
          className={`size-full max-w-none ${isLoaded ? '' : 'opacity-0'}`}
        />
        {photo.body && isLoaded && <Treatment body={photo.body} pose={pose} width={w} height={h} settings={settings} />}
      </div>
      {settings.lines && photo.body && <GuideLines body={photo.body} placement={placement} />}
      {isBeyondResolution(placement) && (
        <span className="absolute right-2 bottom-2 rounded-full bg-black/65 px-2 py-0.5 text-caption text-white">
          Beyond photo resolution
        </span>
      )}
    </div>
  )
}

const FACE_BLUR_PX = 14

interface TreatmentProps {
  body: BodyAnalysis
  pose: string
  width: number
  height: number
  settings: CompareSettings
}

/** What lies over the photo: a dark background, and a blur where the face is. */
function Treatment({ body, pose, width, height, settings: { background, hideFace } }: TreatmentProps) {
  // Worked out from the drawn width and height, so the ellipse comes in pixels of the photo's box
  // and grows with the zoom. It is null when the face isn't to be hidden or none is found.
  const face = hideFace ? faceEllipse(body, pose, { w: width, h: height }) : null
  const blur = face ? `blur(${faceBlur(FACE_BLUR_PX, face)}px)` : undefined
  // The black layer shows where the mask image is opaque, and the mask is stretched over the whole
  // box, so it must cover the same picture area as the photo. A background of 40 gives an opacity
  // of 0.4; without a mask nothing is darkened.
  return (
    <>
      {background > 0 && body.mask && (
        <div
          data-testid="darkened-background"
          className="absolute inset-0 bg-black"
          style={{
            opacity: background / 100,
            maskImage: `url(${body.mask})`,
            maskSize: '100% 100%',
            maskRepeat: 'no-repeat',
          }}
        />
      )}
      {face && (
        <div
          data-testid="hidden-face"
          className="absolute rounded-[50%] bg-[#c9b5a8]/25"
          style={{
            left: face.x - face.across,
            top: face.y - face.down,
            width: 2 * face.across,
            height: 2 * face.down,
            backdropFilter: blur,
            WebkitBackdropFilter: blur,
          }}
        />
      )}
    </>
  )
}

/**
 * These lie in the frame and not in the photo's box, so they span its full width, and their height
 * has to be worked out from the whole placement. Names serve as keys and must differ within one
 * body.
 */
const GuideLines = ({ body, placement }: { body: BodyAnalysis; placement: PhotoPlacement }) =>
  guideLines(body).map(({ name, line, color }) => (
    <div
      key={name}
      data-testid={`line-${name}`}
      className="pointer-events-none absolute inset-x-0 border-t-[1.5px] border-dashed"
      style={{ top: guideLineTop(placement, line), borderColor: color }}
    >
      <span
        className="absolute top-0 left-1 -translate-y-1/2 rounded-[4px] px-1 text-black text-micro leading-4"
        style={{ background: color }}
      >
        {name}
      </span>
    </div>
  ))

/** The wheel belongs to the frame alone; only a listener of our own may keep the page from scrolling. */
function useWheel(onWheel: (deltaY: number) => void) {
  const area = useRef<HTMLDivElement>(null)
  // Without a dependency list this runs after each render. So the listener calls the newest
  // onWheel, and it is also attached when the element first appears after a failed load, where an
  // empty list would have missed it.
  useEffect(() => {
    const element = area.current
    if (!element) return
    const handleWheel = (event: WheelEvent) => {
      event.preventDefault()
      onWheel(event.deltaY)
    }
    // In a passive listener preventDefault has no effect, and browsers may treat wheel listeners
    // as passive unless told otherwise.
    element.addEventListener('wheel', handleWheel, { passive: false })
    return () => element.removeEventListener('wheel', handleWheel)
  })
  return area
}
