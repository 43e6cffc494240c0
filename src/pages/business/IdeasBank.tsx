/*
 * Lays out a header, a note and four switchable sections for ideas, pillars, an assistant and its
 * settings. The page keeps the value of the open tab and hands it to PageSections with the
 * constant list and the setter. The panels receive nothing from the page, so whatever they share
 * has to pass through somewhere other than this component.
 */
import { Bot, Columns3, Lightbulb, Settings2 } from 'lucide-react'
import { useState } from 'react'
import { ContentAssistant } from '@/components/business/ideas/ContentAssistant'
import { IdeasBoard } from '@/components/business/ideas/IdeasBoard'
import { MarketingAiSettingsForm } from '@/components/business/ideas/MarketingAiSettingsForm'
import { PillarsPanel } from '@/components/business/ideas/PillarsPanel'
import { PageSections } from '@/components/business/PageSections'
import { StoredHereNote } from '@/components/business/StoredHereNote'
import { PageHeader } from '@/components/ui/PageHeader'

const TABS = [
  { value: 'ideas', label: 'Ideas', icon: <Lightbulb />, panel: <IdeasBoard /> },
  { value: 'pillars', label: 'Pillars', icon: <Columns3 />, panel: <PillarsPanel /> },
  { value: 'ai-assistant', label: 'AI Assistant', icon: <Bot />, panel: <ContentAssistant /> },
  { value: 'ai-settings', label: 'AI Settings', icon: <Settings2 />, panel: <MarketingAiSettingsForm /> },
]

/** Ideas for posts, and the themes they belong to. */
export default function IdeasBank() {
  // Starts on the first tab at each mount; the choice is not written to the URL or to storage
  // here.
  const [tab, setTab] = useState('ideas')
  return (
    <div className="flex flex-col gap-4 phone:gap-3">
      <PageHeader title="Ideas Bank" subtitle="Organize and develop your content ideas" />
      <StoredHereNote />
      <PageSections title="Ideas Bank" sections={TABS} value={tab} onChange={setTab} />
    </div>
  )
}
