/*
 * Shows the coach's task list in the dashboard frame and again, with more height, in its large
 * view. The two lists get nothing from each other here; the widget itself keeps only whether the
 * large view is open.
 */
import { useState } from 'react'
import { DashboardWidgetFrame } from '../kit/DashboardWidgetFrame'
import { CoachTaskList } from '../tasks/CoachTaskList'
import { WIDGET_ICONS } from '../widgetIcons'
import type { DashboardWidgetProps } from './widget'

/** The coach's own to-do list. */
export function TasksWidget({ chrome }: DashboardWidgetProps) {
  const [isLarge, setIsLarge] = useState(false)
  return (
    <DashboardWidgetFrame
      type="tasks"
      title="Tasks"
      icon={WIDGET_ICONS.tasks}
      subtitle="Your own to-do list"
      chrome={chrome}
      bodyClassName="p-0"
      maximized={isLarge}
      onMaximizedChange={setIsLarge}
      maximizedClassName="max-w-2xl"
      maximizedContent={<CoachTaskList className="-mx-4 -mb-4 max-h-[75vh]" />}
    >
      <CoachTaskList className="max-h-[420px]" />
    </DashboardWidgetFrame>
  )
}
