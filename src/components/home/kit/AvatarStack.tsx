/*
 * Draws up to max avatars and a chip with the number left over. The list is first reduced to one
 * person per client_id, so the faces and the number both count distinct people. An empty list
 * renders nothing.
 */
import { Avatar } from '@/components/ui/Avatar'
import { cn } from '@/lib/base/classes'
import { initialsOf } from '@/lib/base/names'

interface StackedPerson {
  client_id: string
  client_name: string
  avatar_url?: string | null
}

interface AvatarStackProps {
  people: StackedPerson[]
  max?: number
  size?: 'sm' | 'md'
}

/** The first few of a group as overlapping faces, and how many more there are. Who is named twice shows once. */
export function AvatarStack({ people: named, max = 4, size = 'sm' }: AvatarStackProps) {
  // A Map keeps the first position of a key but its last value: ids a, b, a give a then b, with
  // a's name and picture from the third entry.
  const people = [...new Map(named.map((person) => [person.client_id, person])).values()]
  if (people.length === 0) return null
  // Six distinct people with max 4 give +2; at zero or below the chip is left out.
  const hidden = people.length - max
  return (
    <span className="flex shrink-0 items-center -space-x-[5px]">
      {people.slice(0, max).map((person) => (
        <Avatar
          key={person.client_id}
          size={size}
          src={person.avatar_url}
          name={person.client_name}
          initials={initialsOf(person.client_name, '?')}
          title={person.client_name}
          className={cn('ring-[1.5px] ring-card', size === 'sm' && 'text-micro')}
        />
      ))}
      {hidden > 0 && (
        <span
          className={cn(
            'inline-flex shrink-0 items-center justify-center rounded-full bg-muted font-semibold text-micro text-muted-foreground tabular-nums ring-[1.5px] ring-card',
            size === 'sm' ? 'size-7' : 'size-8',
          )}
        >
          +{hidden}
        </span>
      )}
    </span>
  )
}
