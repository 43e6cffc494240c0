/** Macs, iPhones and iPads have a Cmd key. */
export const IS_APPLE_PLATFORM = typeof navigator !== 'undefined' && /Mac|iP/.test(navigator.platform)

export const PALETTE_SHORTCUT = IS_APPLE_PLATFORM ? '⌘K' : 'Ctrl K'
