/*
 * Draws a developer page with one tab per entry of a single table, which supplies the tab's key,
 * its label and its content. The open key lives in state and is mirrored in the URL hash, so a
 * reload returns to the same sheet. The page brings its own tooltip provider and toaster for the
 * pieces that need them.
 */
import { type ReactNode, useState } from 'react'
import { Toaster } from '@/components/core/Toaster'
import { Button } from '@/components/ui/Button'
import { PageHeader } from '@/components/ui/PageHeader'
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { TooltipProvider } from '@/components/ui/Tooltip'
import { KitCards } from './KitCards'
import { KitCharts } from './KitCharts'
import { KitEditors } from './KitEditors'
import { KitFields } from './KitFields'
import { KitFloating } from './KitFloating'
import { KitLibrary } from './KitLibrary'
import { KitLists } from './KitLists'
import { KitPhone } from './KitPhone'

/**
 * Each entry holds key, label and render function. The key is also the hash, so renaming one
 * breaks saved URLs, and a new sheet needs only a new entry here.
 */
const SHEETS: [string, string, () => ReactNode][] = [
  ['fields', 'Buttons and fields', () => <KitFields />],
  ['floating', 'Dialogs and menus', () => <KitFloating />],
  ['cards', 'Cards and states', () => <KitCards />],
  ['lists', 'Lists and tables', () => <KitLists />],
  ['charts', 'Charts', () => <KitCharts />],
  ['phone', 'Phone', () => <KitPhone />],
  ['editors', 'Editors', () => <KitEditors />],
  ['library', 'Libraries', () => <KitLibrary />],
]

/** Every piece of the kit in its states, to look at while developing. The open sheet stands in the URL. */
export default function Kit() {
  // The hash is read once, on mount: '#charts' gives 'charts', and an empty hash gives 'fields'.
  const [sheet, setSheet] = useState(() => location.hash.slice(1) || 'fields')

  function handleSheet(next: string) {
    setSheet(next)
    // Replacing the entry keeps the back button from stepping through every sheet that was opened.
    history.replaceState(null, '', `#${next}`)
  }

  return (
    <TooltipProvider>
      <div className="h-dvh overflow-y-auto bg-background">
        <main className="mx-auto flex max-w-6xl flex-col gap-4 p-4 md:p-7">
          <PageHeader
            title="Kit"
            subtitle="Every piece in its states"
            actions={
              <Button variant="outline" onClick={() => document.documentElement.classList.toggle('dark')}>
                Light or dark
              </Button>
            }
          />
          <Tabs value={sheet} onValueChange={handleSheet}>
            <TabsList>
              {SHEETS.map(([key, label]) => (
                <TabsTrigger key={key} value={key}>
                  {label}
                </TabsTrigger>
              ))}
            </TabsList>
            {SHEETS.map(([key, , render]) => (
              <TabsContent key={key} value={key} className="flex flex-col gap-3">
                {render()}
              </TabsContent>
            ))}
          </Tabs>
        </main>
      </div>
      <Toaster />
    </TooltipProvider>
  )
}
