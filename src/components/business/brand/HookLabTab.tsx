/*
 * Shows the hook library and the caption builder as two sections of one page, both fed from the
 * same list of stored hooks. The open section and the unfinished caption are state of this
 * component; the builder gets the caption and reports its changes through a callback.
 */
import { Library, PenLine } from 'lucide-react'
import { useState } from 'react'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { useStoredRecords } from '@/hooks/business/useStoredRecords'
import { getHooks } from '@/lib/business/marketingDataStore'
import { composeCaption } from '@/lib/business/texts'
import { PageSections } from '../PageSections'
import { CaptionBuilder, NO_CAPTION } from './CaptionBuilder'
import { HookLibrary } from './HookLibrary'

/** Opening lines for posts, and captions made with them. */
export function HookLabTab() {
  const hooks = useStoredRecords(getHooks)
  const [tab, setTab] = useState('hooks')
  // Kept here, so that a look at the hooks loses nothing.
  const [caption, setCaption] = useState(NO_CAPTION)

  // The guard is on only while the caption is not marked as kept and its composed text holds more
  // than whitespace. An untouched builder, or one with only spaces in it, does not count as
  // unsaved work.
  return (
    <>
      <UnsavedChangesGuard when={!caption.isKept && composeCaption(caption).trim() !== ''} />
      <PageSections
        title="Hook & Caption Lab"
        value={tab}
        onChange={setTab}
        sections={[
          {
            value: 'hooks',
            label: 'Hooks Library',
            phoneLabel: 'Hooks',
            icon: <Library />,
            panel: <HookLibrary hooks={hooks} />,
          },
          {
            value: 'builder',
            label: 'Caption Builder',
            phoneLabel: 'Captions',
            icon: <PenLine />,
            panel: <CaptionBuilder hooks={hooks} caption={caption} onChange={setCaption} />,
          },
        ]}
      />
    </>
  )
}
