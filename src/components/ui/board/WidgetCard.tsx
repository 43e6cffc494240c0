import { ChevronDown, GripVertical, Maximize2 } from 'lucide-react'
import {
  type ComponentProps,
  type CSSProperties,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { cn } from '@/lib/base/classes'
import { Button } from '../Button'
import { Card } from '../Card'
import { Dialog, DialogBar, DialogContent } from '../Dialog'
import { BARRED_DIALOG_CLASS, PHONE_SCREEN_DIALOG_CLASS } from '../dialogStyle'
import { ToneIcon } from '../ToneIcon'
import type { Tone } from '../tones'

const SPANS = { 1: '', 2: 'lg:col-span-2', 3: 'lg:col-span-3' }

export interface WidgetCardProps {
  title: string
  icon?: ReactNode
  tone?: Tone
  subtitle?: ReactNode
  /** Right after the title, also in the large view. */
  titleActions?: ReactNode
  /** At the right end of the header. */
  headerActions?: ReactNode
  /** Attributes of a handle to drag the card by; without them there is none. */
  dragHandleProps?: ComponentProps<'button'>
  colSpan?: keyof typeof SPANS
  /** Least height in pixels on a desk; the body fills it. */
  cardHeight?: number
  /** With `cardHeight`: the body scrolls instead of being cut off. */
  scrollBody?: boolean
  /** With `cardHeight`: the card grows with a body that needs more room. */
  growsWithBody?: boolean
  /** Without `cardHeight`: how high the body grows before it scrolls; "auto" lets it grow. */
  expandedHeight?: string
  noMaximize?: boolean
  /** Opens a view of the caller's own in place of the large view. */
  onMaximize?: () => void
  /** What the large view shows in place of the widget. */
  maximizedContent?: ReactNode
  maximizedClassName?: string
  maximizedOpen?: boolean
  onMaximizedOpenChange?: (open: boolean) => void
  className?: string
  children: ReactNode
}

/**
 * The frame of a widget: header, fold, large view. A widget that has nothing to show says so with
 * `data-widget-empty="true"` on any element, and its card folds by itself.
 */
export function WidgetCard(props: WidgetCardProps) {
  const { title, icon, tone, subtitle, titleActions, headerActions, dragHandleProps, children } = props
  const {
    colSpan = 1,
    cardHeight,
    scrollBody = false,
    growsWithBody = false,
    expandedHeight = '400px',
    className,
  } = props
  const { noMaximize = false, onMaximize, maximizedContent, maximizedClassName } = props
  const { maximizedOpen, onMaximizedOpenChange } = props

  const body = useRef<HTMLDivElement>(null)
  const [isFolded, setIsFolded] = useState(false)
  const [isEmpty, setIsEmpty] = useState(false)
  const [isLargeOpen, setIsLargeOpen] = useState(false)
  const setLargeOpen = onMaximizedOpenChange ?? setIsLargeOpen

  // Only a change folds the card, so a coach can open an empty one.
  const lookIfEmpty = useEffectEvent(() => {
    const saysEmpty = Boolean(body.current?.querySelector('[data-widget-empty="true"]'))
    if (saysEmpty === isEmpty) return
    setIsEmpty(saysEmpty)
    if (saysEmpty) setIsFolded(true)
  })
  useLayoutEffect(() => lookIfEmpty())
  useEffect(() => {
    // The widget loads and empties on its own, without the card.
    const changes = new MutationObserver(() => lookIfEmpty())
    changes.observe(body.current!, { childList: true, subtree: true })
    return () => changes.disconnect()
  }, [])

  const fillsCard = cardHeight !== undefined
  const maxHeight = fillsCard || expandedHeight === 'auto' ? undefined : expandedHeight

  return (
    <Card
      className={cn(
        'flex min-w-0 flex-col overflow-hidden border-t-2 border-t-primary/20',
        // Folded it is as low as its header, however high its neighbours are.
        !isFolded && 'h-full',
        SPANS[colSpan],
        fillsCard && !isFolded && 'md:min-h-(--card-height)',
        className,
      )}
      style={{ '--card-height': `${cardHeight ?? 0}px` } as CSSProperties}
    >
      <div className="@container flex shrink-0 flex-wrap items-center gap-x-2 gap-y-1 py-2 pr-2 pl-3">
        <div
          className={cn(
            'flex min-w-0 flex-wrap items-center gap-x-2 gap-y-1',
            // On a phone a title action may take a row of its own below the header: `phone:order-1`.
            titleActions && 'phone:contents',
            // A long title takes two lines before the buttons take a row of their own.
            !titleActions && !dragHandleProps && 'flex-1 basis-28',
          )}
        >
          <div className="flex min-w-0 items-center gap-2">
            {dragHandleProps && (
              <button
                type="button"
                aria-label={`Move ${title}`}
                {...dragHandleProps}
                className={cn(
                  'finger-margin relative -ml-1 flex cursor-grab touch-none text-muted-foreground/60',
                  dragHandleProps.className,
                )}
              >
                <GripVertical className="size-4" />
              </button>
            )}
            <WidgetIcon icon={icon} tone={tone} />
            <h3 className="min-w-0 text-balance font-semibold text-heading leading-5">{title}</h3>
          </div>
          {titleActions}
          {subtitle && <span className="min-w-0 text-muted-foreground text-xs">{subtitle}</span>}
          {isFolded && isEmpty && <span className="whitespace-nowrap text-muted-foreground text-xs">· no entries</span>}
        </div>
        {/* On a tablet they may need more than the width of a small card. */}
        <div className="ml-auto flex flex-wrap items-center justify-end gap-0.5">
          {headerActions}
          {!noMaximize && (
            <HeaderButton
              title={onMaximize ? 'Open full sheet' : 'Open the large view'}
              onClick={onMaximize ?? (() => setLargeOpen(true))}
            >
              <Maximize2 className="size-3.5" />
            </HeaderButton>
          )}
          <HeaderButton
            title={isFolded ? 'Expand the card' : 'Collapse the card'}
            aria-expanded={!isFolded}
            onClick={() => setIsFolded(!isFolded)}
          >
            <ChevronDown className={cn('transition-transform duration-200', !isFolded && 'rotate-180')} />
          </HeaderButton>
        </div>
      </div>

      {/* Folded, the widget lives on out of sight, so that it can say when it has something to show. */}
      <div
        className={cn(
          'fold-motion',
          !isFolded && fillsCard && (growsWithBody ? 'md:flex-auto' : 'md:min-h-0 md:flex-[1_1_0px]'),
        )}
        data-folded={isFolded}
        inert={isFolded}
      >
        <div
          ref={body}
          className={cn('min-h-0 px-3 pb-3', fillsCard && !scrollBody ? 'overflow-hidden' : 'overflow-y-auto')}
          style={{ maxHeight }}
        >
          {children}
        </div>
      </div>

      {!noMaximize && (
        <Dialog open={maximizedOpen ?? isLargeOpen} onOpenChange={setLargeOpen}>
          <DialogContent
            hideClose
            aria-describedby={undefined}
            className={cn(
              BARRED_DIALOG_CLASS,
              'h-[85vh] w-[90vw] max-w-none',
              PHONE_SCREEN_DIALOG_CLASS,
              maximizedClassName,
            )}
          >
            <DialogBar
              icon={tone ? <WidgetIcon icon={icon} tone={tone} /> : icon}
              title={title}
              action={titleActions}
            />
            <div className="min-h-0 flex-1 overflow-y-auto p-4">{maximizedContent ?? children}</div>
          </DialogContent>
        </Dialog>
      )}
    </Card>
  )
}

function WidgetIcon({ icon, tone }: { icon?: ReactNode; tone?: Tone }) {
  if (!icon) return null
  if (!tone) return <span className="shrink-0 text-primary [&_svg]:size-4">{icon}</span>
  return (
    <ToneIcon tone={tone} size="sm" className="phone:size-5.5 phone:[&_svg]:size-3.5">
      {icon}
    </ToneIcon>
  )
}

function HeaderButton(props: ComponentProps<typeof Button>) {
  return <Button variant="ghost" size="icon-sm" aria-label={props.title} {...props} className="text-muted-foreground" />
}
