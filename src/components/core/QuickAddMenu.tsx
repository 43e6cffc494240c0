import { ListTodo, Package, Plus, UserPlus, UsersRound } from 'lucide-react'
import { type ComponentType, Suspense, useState } from 'react'
import { useNavigate } from 'react-router'
import { Button } from '@/components/ui/Button'
import { DropdownMenu, DropdownMenuContent, DropdownMenuItem, DropdownMenuTrigger } from '@/components/ui/DropdownMenu'
import { preloadable } from '@/components/ui/preloadable'
import { useOrgId } from '@/hooks/core/useOrgId'
import { RAIL_BUTTON_CLASS, railMenuOffset } from './railStyle'

const AddClientsDialog = preloadable(async () => (await import('@/components/home/AddClientsDialog')).AddClientsDialog)
const CoachTaskDialog = preloadable(async () => (await import('@/components/home/CoachTaskDialog')).CoachTaskDialog)
const InviteTeamMemberDialog = preloadable(
  async () => (await import('@/components/settings/InviteTeamMemberDialog')).InviteTeamMemberDialog,
)

/** While the coach still chooses from the menu. A failure shows when the dialog does. */
const fetchDialogs = () =>
  void Promise.allSettled([AddClientsDialog, CoachTaskDialog, InviteTeamMemberDialog].map((one) => one.preload()))

/** Each stays mounted once opened, so that it can close with its motion. */
const DIALOGS = { client: ClientDialog, member: MemberDialog, task: TaskDialog }
type DialogName = keyof typeof DIALOGS

interface QuickAddMenuProps {
  align?: 'start' | 'center' | 'end'
  placement?: 'header' | 'rail'
  collapsed?: boolean
}

/** What a coach adds most, from anywhere. */
export function QuickAddMenu({ align = 'end', placement = 'header', collapsed = false }: QuickAddMenuProps) {
  const navigate = useNavigate()
  const [dialog, setDialog] = useState<{ name: DialogName; open: boolean } | null>(null)
  const show = (name: DialogName) => setDialog({ name, open: true })
  const isInRail = placement === 'rail'
  const OpenDialog: ComponentType<DialogProps> | null = dialog && DIALOGS[dialog.name]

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
          <DropdownMenuItem onSelect={() => show('client')}>
            <UserPlus /> Add Client
          </DropdownMenuItem>
          <DropdownMenuItem onSelect={() => show('member')}>
            <UsersRound /> Invite Team Member
          </DropdownMenuItem>
          <DropdownMenuItem onSelect={() => navigate('/products')}>
            <Package /> Add Product
          </DropdownMenuItem>
          <DropdownMenuItem onSelect={() => show('task')}>
            <ListTodo /> Add Coach Task
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      {dialog && OpenDialog && (
        <Suspense>
          <OpenDialog open={dialog.open} onClose={() => setDialog({ ...dialog, open: false })} />
        </Suspense>
      )}
    </>
  )
}

interface DialogProps {
  open: boolean
  onClose: () => void
}

function ClientDialog({ open, onClose }: DialogProps) {
  return <AddClientsDialog open={open} onOpenChange={(next) => !next && onClose()} orgId={useOrgId()} />
}

function MemberDialog({ open, onClose }: DialogProps) {
  return <InviteTeamMemberDialog open={open} onClose={onClose} onInvited={onClose} />
}

function TaskDialog({ open, onClose }: DialogProps) {
  return <CoachTaskDialog open={open} onClose={onClose} />
}
