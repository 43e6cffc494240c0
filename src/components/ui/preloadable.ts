import { type ComponentType, lazy } from 'react'

/**
 * A component whose code can be fetched ahead of its first use. From then on it draws at once: any other lazy component
 * shows its placeholder for a moment, and React holds back what replaces one.
 */
export function preloadable<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  let loaded: { default: ComponentType<Props> } | undefined
  const fetchCode = async () => {
    loaded ??= { default: await load() }
    return loaded
  }
  return Object.assign(
    lazy(() => (loaded ? atOnce(loaded) : fetchCode())),
    { preload: fetchCode, isLoaded: () => loaded !== undefined },
  )
}

/** React takes the code through `then`, and needs no placeholder when that answers immediately. */
const atOnce = <Module>(module: Module) =>
  // biome-ignore lint/suspicious/noThenProperty: a promise would always answer later
  ({ then: (take: (module: Module) => void) => take(module) }) as unknown as Promise<Module>
