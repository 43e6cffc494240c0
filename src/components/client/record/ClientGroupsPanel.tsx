/*
 * Shows which groups and group chats a client is in, and lets the user add and remove them. Both
 * kinds run through the same block: a hook supplies the memberships, everything there is to choose
 * from and the actions, and an object of words supplies the texts. The block takes the memberships
 * out of the full list and passes the rest to Choices, which reports the chosen id back.
 */
import { MessagesSquare, Plus, Users } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { RemovableChip } from '@/components/ui/RemovableChip'
import { Spinner } from '@/components/ui/Spinner'
import {
  type ClientMemberships,
  type MembershipChoice,
  useClientGroupChats,
  useClientGroups,
} from '@/hooks/client/useClientMemberships'
import { PanelHeading } from './PanelHeading'

/**
 * The block's words prop takes its type from this object, so a text added here is required of
 * GROUP_CHATS as well.
 */
const GROUPS = {
  title: 'Groups',
  addTo: 'Add to Group',
  what: 'Groups',
  none: 'Not in any groups',
  noneLeft: 'No available groups',
  unnamed: 'Unnamed group',
  unnamedChip: 'Unnamed',
}
const GROUP_CHATS = {
  title: 'Group Chats',
  addTo: 'Add to Group Chat',
  what: 'Group chats',
  none: 'Not in any group chats',
  noneLeft: 'No available group chats',
  unnamed: 'Unnamed chat',
  unnamedChip: 'Unnamed',
}

/** The groups and group chats of one client: joins and leaves without opening them. */
export function ClientGroupsPanel({ clientId, orgId }: { clientId: string; orgId: string }) {
  // Each block gets the result of its own hook, so one kind can be loading or have failed while
  // the other is in use.
  return (
    <div className="flex flex-col gap-4">
      <MembershipBlock words={GROUPS} icon={<Users />} {...useClientGroups(clientId, orgId)} />
      <MembershipBlock words={GROUP_CHATS} icon={<MessagesSquare />} {...useClientGroupChats(clientId, orgId)} />
    </div>
  )
}

interface MembershipBlockProps extends ClientMemberships {
  words: typeof GROUPS
  icon: ReactNode
}

/**
 * A membership has two ids: id is its own, which remove takes, and ofId is that of the group,
 * which is compared with the full list. With groups a, b and c and a membership m1 of b, the
 * choices are a and c, and the chip removes m1. The add button waits for the memberships, because
 * without them the choices couldn't be narrowed. The two queries load and fail separately, so each
 * has its own spinner and retry.
 */
function MembershipBlock({ words, icon, memberships, all, add, isAdding, remove }: MembershipBlockProps) {
  // Held here so that add can close the popover through the callback it is given; the click on a
  // choice doesn't close it by itself.
  const [isOpen, setIsOpen] = useState(false)

  return (
    <section>
      <PanelHeading icon={icon} title={words.title}>
        {memberships.data && (
          <Popover open={isOpen} onOpenChange={setIsOpen}>
            <PopoverTrigger asChild>
              <Button variant="ghost" size="sm" aria-label={words.addTo}>
                <Plus />
                Add
              </Button>
            </PopoverTrigger>
            <PopoverContent align="end" className="p-1">
              <p className="px-2 py-1.5 font-semibold text-dense">{words.addTo}</p>
              {all.isLoading && <Spinner label="Loading" className="m-2" />}
              {all.isLoadingError && <LoadFailed inline what={words.what} onRetry={all.refetch} className="px-2" />}
              {all.data && (
                <Choices
                  words={words}
                  items={all.data.filter(({ id }) => !memberships.data.some(({ ofId }) => ofId === id))}
                  disabled={isAdding}
                  onChoose={(id) => add(id, () => setIsOpen(false))}
                />
              )}
            </PopoverContent>
          </Popover>
        )}
      </PanelHeading>
      {memberships.isLoading && <Spinner label="Loading" className="my-1 text-muted-foreground" />}
      {memberships.isLoadingError && <LoadFailed inline what={words.what} onRetry={memberships.refetch} />}
      {memberships.data?.length === 0 && <p className="text-muted-foreground text-sm italic">{words.none}</p>}
      <ul className="flex flex-wrap gap-1.5">
        {memberships.data?.map(({ id, name }) => (
          <li key={id}>
            <RemovableChip label={name || words.unnamedChip} onRemove={() => remove(id)} />
          </li>
        ))}
      </ul>
    </section>
  )
}

interface ChoicesProps {
  words: typeof GROUPS
  items: MembershipChoice[]
  /**
   * True while an add is running. It locks all the choices and not just the chosen one, so a
   * second click can't start another add.
   */
  disabled: boolean
  onChoose: (id: string) => void
}

function Choices({ words, items, disabled, onChoose }: ChoicesProps) {
  // The caller has already taken out the client's own groups, so this covers both cases: there are
  // no groups at all, or the client is in each of them.
  if (items.length === 0) return <p className="px-2 py-3 text-muted-foreground text-sm">{words.noneLeft}</p>
  return (
    <ul>
      {items.map(({ id, name, type }) => (
        <li key={id}>
          <button
            type="button"
            disabled={disabled}
            onClick={() => onChoose(id)}
            className="flex min-h-9 w-full items-center gap-2 rounded-[6px] px-2 py-1.5 text-left text-dense hover:bg-accent disabled:opacity-50 touch:min-h-11"
          >
            <span className="wrap-anywhere min-w-0 flex-1">{name || words.unnamed}</span>
            {type && <Badge>{type}</Badge>}
          </button>
        </li>
      ))}
    </ul>
  )
}
