import { Link, type LinkProps } from 'react-router'
import { clientPath } from '@/lib/client/links'

interface GoalOnDashboardLinkProps extends Omit<LinkProps, 'to'> {
  clientId: string
  hasGoal: boolean
}

/** To the one place where a client's nutrition goal is changed. */
export function GoalOnDashboardLink({ clientId, hasGoal, ...props }: GoalOnDashboardLinkProps) {
  return (
    // The moment makes the client page choose the tab again, should its URL have named it before.
    <Link
      to={`${clientPath(clientId, 'overview')}&t=${Date.now()}`}
      className="finger-margin relative font-medium text-primary text-xs hover:underline dark:text-foreground"
      {...props}
    >
      {hasGoal ? 'Change on Dashboard' : 'Set it on Dashboard'}
    </Link>
  )
}
