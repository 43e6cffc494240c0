import { fileURLToPath } from 'node:url'
import type { Rolldown } from 'vite'

type Graph = Parameters<Extract<Rolldown.CodeSplittingGroup['name'], (...args: never[]) => unknown>>[1]

export const SIGN_IN = ['main.tsx', 'pages/core/Login.tsx']
export const FIRST_SCREEN = [
  'components/core/ShellFrame.tsx',
  'components/assistant/AssistantLauncher.tsx',
  'pages/home/Dashboard.tsx',
  'components/home/widgets/WhoNeedsYouWidget.tsx',
  'components/home/widgets/YourDayWidget.tsx',
  'components/home/widgets/LeadsWidget.tsx',
]

/** Their one index names everything they have. What is really used comes along by itself. */
const CATALOGUES = /[\\/](lucide-react|date-fns)[\\/]/

/**
 * Left alone, the bundler makes a file of everything that two pages share, down to each icon: 80 requests for the first
 * screen, and 160 more for a client's page. So what everybody loads first comes in two files, one for signing in and one
 * for the dashboard in its frame, and what most other pages share in two more.
 */
export const codeSplitting: Rolldown.CodeSplittingOptions = {
  groups: [
    { ...chunk('start', SIGN_IN), priority: 3 },
    // Common icons on their own: a client's page must not load the coach's dashboard for a tick.
    { name: 'icons', test: /lucide-react.*icons/, minShareCount: 16, priority: 2 },
    { ...chunk('home', FIRST_SCREEN), priority: 1 },
    { name: 'more-icons', test: /lucide-react.*icons/, minShareCount: 2 },
    { name: 'kit', test: /src[\\/](components[\\/](ui|core)|hooks|lib[\\/](base|core))[\\/]/, minShareCount: 5 },
  ],
}

/** Puts these files, and all that they import at whatever distance, into one chunk. */
function chunk(name: string, files: string[]) {
  let reached: Set<string> | undefined
  return {
    debugName: name,
    name: (id: string, graph: Graph) => {
      reached ??= reachedFrom(files, graph)
      return reached.has(id) ? name : null
    },
  }
}

function reachedFrom(files: string[], graph: Graph) {
  const reached = new Set<string>()
  const waiting = files.map((file) => fileURLToPath(new URL(`../src/${file}`, import.meta.url)))
  for (const id of waiting) {
    if (reached.has(id) || CATALOGUES.test(id)) continue
    const module = graph.getModuleInfo(id)
    if (!module) throw new Error(`${id} is no longer part of the application: see scripts/chunks.ts`)
    reached.add(id)
    waiting.push(...module.importedIds)
  }
  return reached
}
