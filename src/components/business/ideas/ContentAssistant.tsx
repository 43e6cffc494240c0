/*
 * Places three tools, for generating ideas, writing a script and repurposing content, behind one
 * section switcher, below a notice about what the answers are. The only state here is which tool
 * is open; each tool is rendered without props and gets nothing from its neighbours.
 */
import { Bot, FileText, Lightbulb, RefreshCw } from 'lucide-react'
import { useState } from 'react'
import { Card } from '@/components/ui/Card'
import { PageSections } from '../PageSections'
import { GenerateIdeas } from './GenerateIdeas'
import { RepurposeContent } from './RepurposeContent'
import { WriteScript } from './WriteScript'

/**
 * The panels can be built once, outside the component, because they take no props. One that needed
 * state from `ContentAssistant` would have to move inside it.
 */
const MODES = [
  {
    value: 'generate',
    label: 'Generate Ideas',
    phoneLabel: 'Ideas',
    icon: <Lightbulb />,
    panel: <GenerateIdeas />,
  },
  {
    value: 'script',
    label: 'Turn Idea into Script',
    phoneLabel: 'Script',
    icon: <FileText />,
    panel: <WriteScript />,
  },
  {
    value: 'repurpose',
    label: 'Repurpose Content',
    phoneLabel: 'Repurpose',
    icon: <RefreshCw />,
    panel: <RepurposeContent />,
  },
]

/** A preview of an assistant: it answers with fixed texts, and asks no server. */
export function ContentAssistant() {
  // Must start as the `value` of one of the modes, as this string is what picks the open section.
  const [mode, setMode] = useState('generate')
  return (
    <>
      <Card className="flex items-start gap-3 border-primary/30 bg-primary/5 p-4">
        <Bot className="size-5 shrink-0 text-primary" aria-hidden />
        <div>
          <p className="font-semibold text-heading">AI Assistant (UI Preview)</p>
          <p className="mt-0.5 text-dense text-muted-foreground phone:text-sm">
            This is a placeholder UI: its answers are fixed texts, also with an AI provider.
          </p>
        </div>
      </Card>
      <PageSections keepsPanels title="Assistant" sections={MODES} value={mode} onChange={setMode} />
    </>
  )
}
