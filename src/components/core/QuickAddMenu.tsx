/*
 * Opens a menu of things to add, either from a button in a header or from an entry in the
 * navigation rail. Three of its items open dialogs, and one goes to the products page. The
 * dialogs' code is loaded on demand: opening the menu starts fetching it, and choosing an item
 * mounts the dialog. Each dialog has its own state and stands beside the menu, so it outlives the
 * menu's closing.
 */
import { ListTodo, Package, Plus, UserPlus, UsersRound } from 'lucide-react'
import { Suspense } from 'react'
import { useNavigate } from 'react-router'
import { Button } from '@/components/ui/Button'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from '@/components/ui/DropdownMenu'
import { preloadable } from '@/components/ui/preloadable'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useDialog } from '@/hooks/useDialog'
import { RAIL_BUTTON_CLASS, railMenuOffset } from './railStyle'

/**
 * The dialogs are split off in this way because the menu is there long before anybody needs them.
 * Each import runs on preload or on first render, and the named export is picked out of the
 * module.
 */
const AddClientsDialog = preloadable(async () => (await import('@/components/home/AddClientsDialog')).AddClientsDialog)
const CoachTaskDialog = preloadable(async () => (await import('@/components/home/CoachTaskDialog')).CoachTaskDialog)
const InviteTeamMemberDialog = preloadable(
  async () => (await import('@/components/settings/InviteTeamMemberDialog')).InviteTeamMemberDialog,
)

/** While the coach still chooses from the menu. A failure shows when the dialog does. */
const fetchDialogs = () =>
  void Promise.allSettled([AddClientsDialog, CoachTaskDialog, InviteTeamMemberDialog].map((one) => one.preload()))

/**
 * align counts only in the header; in the rail the menu always opens to the right, aligned to the
 * end. collapsed matters only in the rail, where it hides the word "Add", gives the button a title
 * instead and changes the menu's offset.
 */
interface QuickAddMenuProps {
  align?: 'start' | 'center' | 'end'
  placement?: 'header' | 'rail'
  collapsed?: boolean
}

/** What a coach adds most, from anywhere. */
export function QuickAddMenu({ align = 'end', placement = 'header', collapsed = false }: QuickAddMenuProps) {
  const navigate = useNavigate()
  // One state for each dialog, so that opening one leaves what was begun in another untouched. Its
  // wasOpened keeps the dialog's code from being rendered, and thereby loaded, before the first
  // use.
  const client = useDialog()
  const member = useDialog()
  const task = useDialog()
  const orgId = useOrgId()
  const isInRail = placement === 'rail'

  // The preload runs on opening only, not when the menu closes. If an item is chosen before its
  // code has arrived, Suspense shows nothing in the dialog's place until it has, and the menu
  // itself is unaffected because it stands outside that boundary.
  return (
    <>
      <DropdownMenu modal={false} onOpenChange={(isOpen) => isOpen && fetchDialogs()}>
        <DropdownMenuTrigger asChild>
          {isInRail ? (
            <button type="button" aria-label="Add" title={collapsed ? 'Add' : undefined} className={RAIL_BUTTON_CLASS}>
              <Plus aria-hidden />
              {!collapsed && 'Add'}
            </button>
          ) : (
            <Button size="sm">
              <Plus /> Add
            </Button>
          )}
        </DropdownMenuTrigger>
        <DropdownMenuContent
          className="w-52"
          {...(isInRail
            ? { side: 'right', align: 'end', sideOffset: railMenuOffset(collapsed) }
            : { side: 'bottom', align })}
        >
          <DropdownMenuItem onSelect={() => client.show()}>
            <UserPlus /> Add Client
          </DropdownMenuItem>
          <DropdownMenuItem onSelect={() => member.show()}>
            <UsersRound /> Invite Team Member
          </DropdownMenuItem>
          <DropdownMenuItem onSelect={() => navigate('/products')}>
            <Package /> Add Product
          </DropdownMenuItem>
          <DropdownMenuItem onSelect={() => task.show()}>
            <ListTodo /> Add Coach Task
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      {/* Each stays mounted once opened: a half-written client or task is there again next time. */}
      <Suspense>
        {client.wasOpened && <AddClientsDialog {...client.props} orgId={orgId} />}
        {member.wasOpened && (
          <InviteTeamMemberDialog open={member.props.open} onClose={member.close} onInvited={member.close} />
        )}
        {task.wasOpened && <CoachTaskDialog open={task.props.open} onClose={task.close} />}
      </Suspense>
    </>
  )
}
