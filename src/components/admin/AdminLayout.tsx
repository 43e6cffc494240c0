/*
 * Frames the admin pages with a horizontal strip of section links, a page header and the page's
 * own content. The strip can overflow on narrow screens, so it watches its own scroll position and
 * size and fades whichever edge has links out of sight. The router decides which link is active,
 * and the strip reads that back from the DOM when it mounts.
 */
import {
  Activity,
  Building2,
  CircleDollarSign,
  FileCheck2,
  LayoutDashboard,
  ScrollText,
  Sparkles,
  Users,
} from 'lucide-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { NavLink } from 'react-router'
import { PageHeader } from '@/components/ui/PageHeader'
import { isPhoneLayout } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'

/**
 * The first entry needs `end` because its path is a prefix of the others: without it, /admin would
 * also be marked active on /admin/users.
 */
const adminSections = [
  { label: 'Overview', to: '/admin', icon: LayoutDashboard, end: true },
  { label: 'Accounts', to: '/admin/accounts', icon: Building2 },
  { label: 'Users', to: '/admin/users', icon: Users },
  { label: 'Finance', to: '/admin/finance', icon: CircleDollarSign },
  { label: 'AI', to: '/admin/ai-usage', icon: Sparkles },
  { label: 'IRS compliance', to: '/admin/compliance', icon: FileCheck2 },
  { label: 'Audit log', to: '/admin/audit', icon: ScrollText },
  { label: 'System', to: '/admin/system', icon: Activity },
]

interface AdminLayoutProps {
  title: ReactNode
  subtitle?: ReactNode
  actions?: ReactNode
  children?: ReactNode
}

/** The frame of every page of the operator's console. */
export const AdminLayout = ({ title, subtitle, actions, children }: AdminLayoutProps) => (
  <div className="flex min-w-0 flex-col gap-4">
    <SectionStrip />
    <PageHeader title={title} subtitle={subtitle} actions={actions} />
    <p className="text-muted-foreground text-xs md:hidden">Better on a larger screen.</p>
    {children}
  </div>
)

function SectionStrip() {
  const strip = useRef<HTMLElement>(null)
  const [hidden, setHidden] = useState({ start: false, end: false })

  // Runs once per mount, so the active link is centred only then, and a later scroll by the user
  // is left alone.
  useEffect(() => {
    const nav = strip.current!
    const look = () => {
      // The one pixel of slack here and below absorbs fractional scroll positions, which would
      // otherwise leave a fade showing at the very end.
      const start = nav.scrollLeft > 1
      const end = nav.scrollLeft + nav.clientWidth < nav.scrollWidth - 1
      // Returning the previous object when neither edge changed lets React skip the render, which
      // matters because this runs on every scroll event.
      setHidden((last) => (last.start === start && last.end === end ? last : { start, end }))
    }
    const active = nav.querySelector('[aria-current="page"]')
    if (active && isPhoneLayout()) {
      const [outer, inner] = [nav.getBoundingClientRect(), active.getBoundingClientRect()]
      // Moves the link's centre to the strip's centre. With a strip 300 wide at left 0 and a link
      // 100 wide at left 400, the shift is 400 - 0 - 100 = 300, which leaves the link at 100 to
      // 200.
      nav.scrollLeft += inner.left - outer.left - (outer.width - inner.width) / 2
    }
    // Measured after the centring above, so the first fades match the position the user sees.
    look()
    const observer = new ResizeObserver(look)
    observer.observe(nav)
    nav.addEventListener('scroll', look, { passive: true })
    return () => {
      observer.disconnect()
      nav.removeEventListener('scroll', look)
    }
  }, [])

  return (
    <nav
      ref={strip}
      aria-label="Platform admin sections"
      className={cn(
        'scrollbar-none flex gap-1 overflow-x-auto',
        hidden.start && !hidden.end && 'max-md:mask-l-from-[calc(100%-2rem)]',
        hidden.end && !hidden.start && 'max-md:mask-r-from-[calc(100%-2rem)]',
        hidden.start && hidden.end && 'max-md:mask-x-from-[calc(100%-2rem)]',
      )}
    >
      {adminSections.map(({ label, to, icon: Icon, end }) => (
        <NavLink
          key={to}
          to={to}
          end={end}
          className={({ isActive }) =>
            cn(
              'inline-flex h-9 shrink-0 items-center gap-1.5 whitespace-nowrap rounded-control px-3 font-medium text-dense transition-colors max-md:h-11 touch:h-11',
              isActive
                ? 'bg-primary/8 text-primary-strong dark:text-foreground'
                : 'text-muted-foreground hover:text-foreground',
            )
          }
        >
          {/* On a tablet the names need the room. */}
          <Icon className="size-4 shrink-0 md:max-xl:hidden" aria-hidden />
          {label}
        </NavLink>
      ))}
    </nav>
  )
}
