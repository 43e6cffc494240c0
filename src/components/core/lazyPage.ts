import { type ComponentType, type LazyExoticComponent, lazy } from 'react'
import { readStored, store } from '@/lib/core/browserStorage'
import { isSiteReachable } from '@/lib/core/request'

const RELOADED_KEY = 'chunk-reload'

type Loader<Props> = () => Promise<{ default: ComponentType<Props> }>

/** What a page of the route table is: its code loads when it is first shown, or ahead of that by `preload`. */
export type LazyPage<Props extends object> = LazyExoticComponent<ComponentType<Props>> & { preload: () => void }

/**
 * For pages of the route table only: any other success would take the mark away that keeps a page which never loads
 * from reloading for ever.
 */
export const lazyPage = <Props extends object>(load: Loader<Props>): LazyPage<Props> =>
  withPreload(load, async () => {
    const module = await loadOrReload(load)
    unmark()
    return module
  })

/** The frame around the pages. It loads like a page but leaves the mark to the page inside it. */
export const lazyFrame = <Props extends object>(load: Loader<Props>): LazyPage<Props> =>
  withPreload(load, () => loadOrReload(load))

const withPreload = <Props extends object>(load: Loader<Props>, loadToShow: Loader<Props>) =>
  Object.assign(lazy(loadToShow), {
    preload: () => {
      // A failure is dealt with when the page is shown.
      load().catch(() => {})
    },
  })

/** After a release the files of the old one are gone: one reload of the whole page fetches the new ones. */
async function loadOrReload<Module>(load: () => Promise<Module>): Promise<Module> {
  try {
    return await load()
  } catch (failure) {
    if (!(await isSiteReachable()) || !mark()) throw failure
    window.location.reload()
    return new Promise(() => {})
  }
}

/** False when the mark is already there, or can't be stored: then a reload might never end. */
const mark = () => !readStored(RELOADED_KEY, 'sessionStorage') && store(RELOADED_KEY, '1', 'sessionStorage')

const unmark = () => store(RELOADED_KEY, null, 'sessionStorage')
