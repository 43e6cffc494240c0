/*
 * Shows the demonstration programs as a grid of cards, narrowed by a search text and a category.
 * Both filters belong to the parent: the fields report changes through callbacks, and the new
 * props lead to a fresh filtering of the fixed program list. Each card takes its badge colour from
 * the category table and its short facts from a small helper component.
 */
import { CalendarRange, Copy, Dumbbell, Eye, Repeat, UserPlus, Users } from 'lucide-react'
import { Badge, type BadgeVariant } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { SearchField } from '@/components/ui/SearchField'
import { ChoiceSelect } from '@/components/ui/Select'
import { DEMO_PROGRAMS, PROGRAM_CATEGORIES, type ProgramCategory } from '@/data/program/demonstration'
import { matchesSearch } from '@/lib/base/search'
import { pluralize } from '@/lib/base/text'

/**
 * Typed as a Record over the category union, so a category added there does not compile until it
 * has a tone here.
 */
export const PROGRAM_CATEGORY_TONES: Record<ProgramCategory, BadgeVariant> = {
  Hypertrophy: 'info',
  Strength: 'danger',
  Lifestyle: 'success',
  Rehab: 'warning',
}

/**
 * 'all' stands beside the real categories as the choice that switches the category filter off; no
 * program carries it.
 */
export type CategoryChoice = ProgramCategory | 'all'

/**
 * The casts give each option the same value type. Without the first one 'all' would widen to
 * string, and the options would no longer fit onCategoryChange.
 */
const CATEGORY_OPTIONS = [
  { value: 'all' as CategoryChoice, label: 'All Categories' },
  ...PROGRAM_CATEGORIES.map((category) => ({ value: category as CategoryChoice, label: category })),
]

interface DemoLibraryProps {
  search: string
  onSearchChange: (search: string) => void
  category: CategoryChoice
  onCategoryChange: (category: CategoryChoice) => void
}

export function DemoLibrary({ search, onSearchChange, category, onCategoryChange }: DemoLibraryProps) {
  // A program has to pass both tests. With 'Rehab' chosen, a Strength program drops out even if
  // its name matches; with 'all', the name alone decides. Goal and equipment are not searched.
  const shown = DEMO_PROGRAMS.filter(
    (program) => matchesSearch(search, program.name) && (category === 'all' || program.category === category),
  )
  // The inner min(20rem,100%) lets a column shrink in a container narrower than 20rem, where a
  // plain 20rem minimum would overflow. In each card mt-auto pushes the buttons to the bottom, so
  // they line up across a row of cards with texts of different length.
  return (
    <div className="flex flex-col gap-4">
      <div className="flex flex-wrap gap-2">
        <SearchField
          placeholder="Search programs..."
          value={search}
          onChange={onSearchChange}
          className="grow basis-56"
        />
        <ChoiceSelect
          aria-label="Category"
          placeholder="Category"
          className="w-48"
          value={category}
          options={CATEGORY_OPTIONS}
          onChange={onCategoryChange}
        />
      </div>
      <ul className="grid grid-cols-[repeat(auto-fill,minmax(min(20rem,100%),1fr))] gap-3">
        {shown.map((program) => (
          <li key={program.id} className="grid">
            <Card className="flex flex-col gap-3 p-4">
              <div>
                <Badge variant={PROGRAM_CATEGORY_TONES[program.category]}>{program.category}</Badge>
                <h2 className="mt-2 font-semibold text-roomy">{program.name}</h2>
                <p className="text-muted-foreground text-sm">{program.goal}</p>
              </div>
              <ul className="grid grid-cols-2 gap-x-2 gap-y-1.5 text-muted-foreground text-xs [&_svg]:size-3.5">
                <Fact icon={<CalendarRange />}>{program.duration}</Fact>
                <Fact icon={<Repeat />}>{program.daysPerWeek} days/week</Fact>
                <Fact icon={<Dumbbell />}>{program.equipment}</Fact>
                <Fact icon={<Users />}>{pluralize(program.assignedClients, 'client')}</Fact>
              </ul>
              <div className="mt-auto flex flex-wrap gap-1.5 *:grow">
                <Button variant="outline" size="sm">
                  <Eye />
                  Preview
                </Button>
                <Button variant="outline" size="sm">
                  <Copy />
                  Duplicate
                </Button>
                <Button size="sm">
                  <UserPlus />
                  Assign
                </Button>
              </div>
            </Card>
          </li>
        ))}
      </ul>
    </div>
  )
}

/**
 * Sets no icon size itself: the list around it does so through its svg selector, and a Fact used
 * elsewhere would show the icon at its default size. Being a const below its user is fine, as it
 * is read only at render time, after the module has been evaluated.
 */
const Fact = ({ icon, children }: { icon: React.ReactNode; children: React.ReactNode }) => (
  <li className="flex items-center gap-1.5">
    {icon}
    <span>{children}</span>
  </li>
)
