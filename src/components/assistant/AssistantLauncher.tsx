export interface AssistantLauncherProps {
  /** Lifts the button clear of the phone's tab bar. */
  aboveTabBar?: boolean
  className?: string
}

/** Keeps the place of the button that opens the assistant. */
export function AssistantLauncher(_props: AssistantLauncherProps) {
  return null
}
