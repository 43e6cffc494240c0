export interface Box {
  top: number
  right: number
  bottom: number
  left: number
}

export interface Surroundings {
  /** The visible part of the window: above the keyboard while that is up. */
  screen: Box
  /** The page area, beside the rail. */
  page: Box
  /** The dialog or sheet on top, if one is open. */
  dialog?: Box
  /** What can't be scrolled out from under a toast: the dialog's pinned elements, or else the page's. */
  pinned: Box[]
}

const MARGIN = 16
const GAP = 8

/**
 * The lower left corner for a stack of toasts: at the foot of the page area, centred, above what is pinned there.
 * It stands clear of an open dialog (below, beside or above it), or where there is no room, above the dialog's buttons.
 */
export function placeToasts(size: { width: number; height: number }, { screen, page, dialog, pinned }: Surroundings) {
  const floor = screen.bottom - MARGIN
  const centreOf = (box: Box) => (box.left + box.right - size.width) / 2

  function lowestFree(left: number, obstacles: Box[]) {
    let bottom = floor
    for (const box of [...obstacles].sort((a, b) => b.bottom - a.bottom)) {
      const isBeside = box.right <= left || box.left >= left + size.width
      if (!isBeside && box.top - GAP < bottom && box.bottom > bottom - size.height) bottom = box.top - GAP
    }
    return { left, bottom }
  }

  if (!dialog) return lowestFree(centreOf(page), pinned)
  const free = [centreOf(dialog), screen.right - MARGIN - size.width]
    .map((left) => lowestFree(left, [dialog]))
    .filter(({ bottom }) => bottom - size.height >= screen.top)
  return free.find(({ bottom }) => bottom === floor) ?? free[0] ?? lowestFree(centreOf(dialog), pinned)
}

/** Measures what toasts have to keep clear of. An element joins in with the attribute `data-pinned`. */
export function measureSurroundings(): Surroundings {
  const { offsetTop = 0, height = window.innerHeight } = window.visualViewport ?? {}
  const screen = { top: offsetTop, right: window.innerWidth, bottom: offsetTop + height, left: 0 }
  // Popovers are dialogs too, but have a side.
  const dialog = [...document.querySelectorAll('[role$="dialog"][data-state="open"]:not([data-side])')].at(-1)
  const page = [...document.querySelectorAll('main')].find((main) => main.offsetWidth > 0)
  return {
    screen,
    page: page?.getBoundingClientRect() ?? screen,
    dialog: dialog?.getBoundingClientRect(),
    pinned: [...(dialog ?? document).querySelectorAll('[data-pinned]')].map((one) => one.getBoundingClientRect()),
  }
}
