/*
 * Shows the signed-in user at the foot of the rail and opens a menu beside it with the theme, the
 * organisations to switch between, links to settings and setup, help and logging out. User and
 * role come from hooks and are only read here. The theme row keeps a small state that follows a
 * class on the document's root element, while the organisation section draws itself only when
 * there is something to choose from.
 */
import { CircleHelp, LogOut, Moon, Settings, Sparkles, Sun } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { Avatar } from '@/components/ui/Avatar'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { useAuth } from '@/hooks/core/useAuth'
import { useLogOut } from '@/hooks/core/useLogOut'
import { useOrg } from '@/hooks/core/useOrg'
import { useOrgSwitch } from '@/hooks/core/useOrgSwitch'
import { toast } from '@/hooks/toast'
import { cn } from '@/lib/base/classes'
import { initialsOf } from '@/lib/base/names'
import { capitalize } from '@/lib/base/text'
import { RAIL_BUTTON_CLASS, railMenuOffset } from './railStyle'

/**
 * A collapsed rail shows just the avatar; name, role and the green dot need the wide one. The
 * menu's distance from the trigger is computed from the same flag, so both have to change
 * together.
 */
export function AccountMenu({ collapsed }: { collapsed: boolean }) {
  const { user } = useAuth()
  const { currentRole } = useOrg()
  const logOut = useLogOut()
  // An empty name falls back to "User" as well as a missing one, which a nullish check would let
  // through.
  const name = user?.name || 'User'
  const initials = initialsOf(user?.name, 'U')
  // Being a super admin outranks the role in the current organisation. Without a role the caption
  // reads "Coach".
  const role = user?.is_super_admin ? 'Platform owner' : capitalize(currentRole ?? 'coach')

  return (
    <DropdownMenu modal={false}>
      <DropdownMenuTrigger
        aria-label="Account menu"
        className={cn(
          RAIL_BUTTON_CLASS,
          'mt-1 h-auto min-h-11 shrink-0 py-1 touch:h-auto',
          collapsed ? 'px-1' : 'px-2',
        )}
      >
        <Avatar initials={initials} name={user?.name} />
        {!collapsed && (
          <>
            <span className="grid min-w-0 flex-1">
              <span className="wrap-anywhere whitespace-normal text-white leading-4.5">{name}</span>
              <span className="truncate font-normal text-caption leading-4">{role}</span>
            </span>
            <span className="mr-1 size-2 shrink-0 rounded-full bg-emerald-500" aria-hidden />
          </>
        )}
      </DropdownMenuTrigger>
      <DropdownMenuContent side="right" align="end" sideOffset={railMenuOffset(collapsed)} className="w-60">
        <div className="flex items-center gap-3 px-2 py-2">
          <Avatar initials={initials} name={user?.name} />
          <div className="min-w-0">
            <p className="wrap-anywhere font-medium text-dense">{name}</p>
            <p className="wrap-anywhere text-muted-foreground text-xs">{user?.email}</p>
          </div>
        </div>
        <DropdownMenuSeparator />
        <DropdownMenuLabel>Quick Actions</DropdownMenuLabel>
        <ThemeSwitch />
        <DropdownMenuSeparator />
        <PracticeChoice />
        <DropdownMenuItem asChild>
          <Link to="/settings">
            <Settings /> Settings
          </Link>
        </DropdownMenuItem>
        <DropdownMenuItem asChild>
          <Link to="/setup-wizard">
            <Sparkles /> Setup Wizard
          </Link>
        </DropdownMenuItem>
        <DropdownMenuItem onSelect={() => toast.info('For help, write to whoever runs this platform for you.')}>
          <CircleHelp /> Help & Support
        </DropdownMenuItem>
        <DropdownMenuSeparator />
        <DropdownMenuItem variant="destructive" onSelect={logOut}>
          <LogOut /> Log out
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

function PracticeChoice() {
  const { practices, currentId, open } = useOrgSwitch()
  // Returning nothing here also leaves out the heading and the closing separator, so the menu
  // shows no empty section.
  if (practices.length === 0) return null
  return (
    <>
      <DropdownMenuLabel>Switch Organization</DropdownMenuLabel>
      <DropdownMenuRadioGroup value={currentId} onValueChange={open}>
        {practices.map(({ id, name }) => (
          <DropdownMenuRadioItem key={id} value={id} className="wrap-anywhere">
            {name}
          </DropdownMenuRadioItem>
        ))}
      </DropdownMenuRadioGroup>
      <DropdownMenuSeparator />
    </>
  )
}

/** Holds for this visit only. */
function ThemeSwitch() {
  // The starting value is read from the page itself, once per mount, so the row agrees with
  // whatever theme is already applied when the menu content appears.
  const [isDark, setIsDark] = useState(() => document.documentElement.classList.contains('dark'))
  const toggle = (event: Event) => {
    // Cancelling the select event keeps the menu from closing, so the row can be seen changing its
    // icon and words.
    event.preventDefault()
    // The second argument forces the class on or off instead of flipping it, so page and state end
    // up the same: with isDark true the class is removed and the state becomes false.
    document.documentElement.classList.toggle('dark', !isDark)
    setIsDark(!isDark)
  }
  return (
    <DropdownMenuItem onSelect={toggle}>
      {isDark ? <Sun /> : <Moon />} {isDark ? 'Light mode' : 'Dark mode'}
    </DropdownMenuItem>
  )
}
