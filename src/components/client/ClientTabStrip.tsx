/*
 * Lets the user switch between the sections of a client's page. The items are built once from
 * CLIENT_TABS and serve both layouts: the phone's chooser takes them whole, the desk strip uses
 * only value, label and icon. The chosen tab is owned by the parent and changes through onChange.
 */
import {
  Apple,
  CalendarDays,
  ClipboardCheck,
  Dumbbell,
  IdCard,
  LayoutDashboard,
  Map as MapIcon,
  Pill,
  Scale,
} from 'lucide-react'
import { PhoneTabs } from '@/components/ui/phone/PhoneTabs'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { TONE_SOFT_BG_CLASSES, TONE_TEXT_CLASSES, toneForTab } from '@/components/ui/tones'
import { usePhoneFrame } from '@/hooks/layout'
import { CLIENT_TABS, type ClientTabKey } from '@/lib/client/tabs'

/**
 * The Record type makes a new tab key without an icon a type error.
 */
const ICONS: Record<ClientTabKey, typeof Pill> = {
  overview: LayoutDashboard,
  cockpit: ClipboardCheck,
  calendar: CalendarDays,
  training: Dumbbell,
  nutrition: Apple,
  supplements: Pill,
  roadmap: MapIcon,
  progress: Scale,
  brief: IdCard,
}

/**
 * Built at module load, since nothing in it depends on props; the order is that of CLIENT_TABS.
 */
const ITEMS = CLIENT_TABS.map(({ key, label, hint }) => {
  const Icon = ICONS[key]
  const tone = toneForTab(key)
  return {
    value: key,
    label,
    sublabel: hint,
    icon: <Icon className={TONE_TEXT_CLASSES[tone]} />,
    iconClassName: TONE_SOFT_BG_CLASSES[tone],
  }
})

interface ClientTabStripProps {
  tab: ClientTabKey
  onChange: (tab: ClientTabKey) => void
}

/** The sections of a client's page: a strip on the desk, a sheet to choose from on a phone. */
export function ClientTabStrip({ tab, onChange }: ClientTabStripProps) {
  // The tab components report plain strings. The cast holds because the values offered are the
  // keys from CLIENT_TABS.
  const change = (value: string) => onChange(value as ClientTabKey)
  if (usePhoneFrame()) {
    return <PhoneTabs title="Client sections" items={ITEMS} value={tab} onChange={change} />
  }
  return (
    <Tabs value={tab} onValueChange={change} className="@container">
      {/* On a tablet the icons make way, so that all sections stay in sight. */}
      <TabsList className="@max-[660px]:*:px-1.5 @max-[760px]:*:px-2 @max-[960px]:[&_svg]:hidden">
        {ITEMS.map(({ value, label, icon }) => (
          <TabsTrigger key={value} value={value}>
            {icon}
            {label}
          </TabsTrigger>
        ))}
      </TabsList>
    </Tabs>
  )
}
