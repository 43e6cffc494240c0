/** What the phone shell tells the page about itself, set before the application's code runs. */
export interface NativeConfig {
  platform?: string
  brand?: string
  host?: string
  apiBaseUrl?: string
  appName?: string
  primaryColor?: string
}

/** The shell's plugins. All of them are optional: an older shell may lack any. */
interface NativePlugins {
  statusBar?: { setOverlay?: (overlay: boolean) => unknown; hide?: () => unknown }
  safeArea?: { hideSystemBar?: (bar: 'status') => unknown }
  splash?: { hide?: (options: { fadeOutMs: number }) => unknown }
}

declare global {
  interface Window {
    __KALVORO_NATIVE__?: NativeConfig
    __KALVORO_PLUGINS__?: NativePlugins
  }
}

const page = () => (typeof window === 'undefined' ? undefined : window)

export const getNativeConfig = (): NativeConfig | undefined => page()?.__KALVORO_NATIVE__

export const isNativeShell = () => Boolean(getNativeConfig())

/** The host that the application stands for: the shell's when it names one, else the address bar's. */
export const getAppHost = () => getNativeConfig()?.host ?? page()?.location?.host ?? ''

/** Lets the page run under the phone's status bar and hides it. */
export function hideNativeStatusBar() {
  const plugins = page()?.__KALVORO_PLUGINS__
  attempt(() => plugins?.statusBar?.setOverlay?.(true))
  attempt(() => plugins?.statusBar?.hide?.())
  attempt(() => plugins?.safeArea?.hideSystemBar?.('status'))
}

export function hideNativeSplash() {
  attempt(() => page()?.__KALVORO_PLUGINS__?.splash?.hide?.({ fadeOutMs: 200 }))
}

/** A missing or failing shell never stops the application, whether it throws at once or later. */
function attempt(call: () => unknown) {
  try {
    Promise.resolve(call()).catch(() => {})
  } catch {
    // Nothing depends on it.
  }
}
