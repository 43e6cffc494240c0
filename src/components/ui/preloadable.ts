import { type ComponentType, createElement, lazy, useEffect, useState } from 'react'
import { toast } from '@/hooks/toast'

type Code<Props> = { default: ComponentType<Props> }

/**
 * A part of a page whose code loads on first use. Take it in place of `lazy`, with which code that can't be fetched
 * takes the whole page down, and what was typed on it.
 *
 * After `preload` it renders at once: a lazy component would show its placeholder for a moment, and React holds back
 * what replaces one.
 */
export function preloadable<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  let loaded: Code<Props> | undefined
  const fetchCode = async () => {
    loaded ??= { default: await load() }
    return loaded
  }

  // For good, since `lazy` asks only once.
  const standIn = (): Code<Props> => ({
    default: (props) => createElement(MissingPart<Props>, { known: loaded, fetchCode, props }),
  })
  return Object.assign(
    lazy(() => (loaded ? resolvedSync(loaded) : fetchCode().catch(standIn))),
    { preload: fetchCode, isLoaded: () => loaded !== undefined },
  )
}

interface MissingPartProps<Props> {
  known: Code<Props> | undefined
  fetchCode: () => Promise<Code<Props>>
  props: Props
}

/** Says that the code did not come, and renders the part when another try has brought it. */
function MissingPart<Props extends object>({ known, fetchCode, props }: MissingPartProps<Props>) {
  const [code, setCode] = useState(known)
  useEffect(() => {
    if (code) return
    let isShown = true
    let message: string | number | undefined
    const tryAgain = () =>
      fetchCode().then(setCode, () => {
        if (isShown) message = reportMissing(tryAgain)
      })
    tryAgain()
    return () => {
      isShown = false
      if (message !== undefined) toast.dismiss(message)
    }
  }, [code, fetchCode])
  return code ? createElement(code.default, props) : null
}

const reportMissing = (tryAgain: () => void) =>
  toast.error('This could not be opened', {
    // After a release the files of the old one are gone, and only a reload helps.
    description: 'Check your connection. If it stays like this, save your work and reload the page.',
    duration: Number.POSITIVE_INFINITY,
    action: { label: 'Try again', onClick: tryAgain },
  })

/** React takes the code through `then`, and needs no placeholder when that resolves immediately. */
const resolvedSync = <Module>(module: Module) =>
  // biome-ignore lint/suspicious/noThenProperty: a promise would always resolve later
  ({ then: (take: (module: Module) => void) => take(module) }) as unknown as Promise<Module>
