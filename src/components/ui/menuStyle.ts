/** The look shared by everything that floats with a list in it: menus, selects, popovers. */
export const FLOATING_CLASS =
  'motion-pop z-50 rounded-card border border-border bg-popover text-popover-foreground shadow-float outline-none'

export const MENU_ITEM_CLASS =
  'relative flex min-h-8 cursor-default select-none items-center gap-2 rounded-[6px] px-2 py-1 text-dense outline-none data-disabled:pointer-events-none data-disabled:opacity-50 data-highlighted:bg-accent touch:min-h-11 phone:text-roomy [&_svg]:shrink-0 [&_svg:not([class*=size-])]:size-4 [&_svg:not([class*=text-])]:text-muted-foreground'

export const MENU_LABEL_CLASS = 'px-2 py-1.5 font-medium text-muted-foreground text-xs'

export const MENU_SEPARATOR_CLASS = '-mx-1 my-1 h-px bg-border'
