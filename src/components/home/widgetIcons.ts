/*
 * Gives each dashboard widget type its icon; the `Record` type makes a forgotten widget type a
 * compile error.
 */
import {
  CalendarClock,
  ChartNoAxesColumn,
  ChartNoAxesCombined,
  HandHelping,
  ListTodo,
  type LucideIcon,
  Sun,
  UserPlus,
} from 'lucide-react'
import type { WidgetType } from '@/lib/home/layout'

export const WIDGET_ICONS: Record<WidgetType, LucideIcon> = {
  who: HandHelping,
  day: Sun,
  leads: UserPlus,
  plans: CalendarClock,
  perf: ChartNoAxesCombined,
  comp: ChartNoAxesColumn,
  tasks: ListTodo,
}
