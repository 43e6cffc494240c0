/*
 * Turns stored icon names and form fields into icon components. Names go through a fixed table
 * with a fallback, so an unknown name still gives something to draw. Fields are first matched by
 * kind or type, then through a map built from the question kinds, which itself uses the name
 * lookup.
 */
import {
  Activity,
  AlignLeft,
  Apple,
  Brain,
  Calendar,
  Camera,
  CircleHelp,
  ClipboardCheck,
  Clock,
  Compass,
  Droplets,
  Dumbbell,
  FileText,
  Flag,
  Flame,
  Footprints,
  Gauge,
  Goal,
  Hash,
  Heading,
  Heading1,
  Heading2,
  Heart,
  HeartPulse,
  History,
  House,
  Images,
  ListChecks,
  ListTodo,
  type LucideIcon,
  Mail,
  MessageCircle,
  MessageSquareHeart,
  Mic,
  Moon,
  Package,
  Paperclip,
  Phone,
  Ruler,
  Salad,
  Scale,
  SlidersHorizontal,
  Smile,
  Sparkles,
  Star,
  Stethoscope,
  Target,
  ToggleLeft,
  Trophy,
  Type,
  User,
  UserPlus,
  Utensils,
  Video,
} from 'lucide-react'
import { lookUp } from '@/lib/base/objects'
import { FIELD_KINDS, fieldKindOfQuestion, MEDIA_FIELD_KINDS } from '@/lib/forms/questionKinds'
import type { FormField } from '@/lib/forms/structure'

/** The icons that forms and the question library name. */
const FORM_ICONS: Record<string, LucideIcon> = {
  Activity,
  AlignLeft,
  Apple,
  Brain,
  Calendar,
  Camera,
  ClipboardCheck,
  Clock,
  Compass,
  Droplets,
  Dumbbell,
  FileText,
  Flag,
  Flame,
  Footprints,
  Gauge,
  Goal,
  Hash,
  Heading,
  Heading1,
  Heading2,
  Heart,
  HeartPulse,
  History,
  Home: House,
  Images,
  ListChecks,
  ListTodo,
  Mail,
  MessageCircle,
  MessageSquareHeart,
  Mic,
  Moon,
  Package,
  Paperclip,
  Phone,
  Ruler,
  Salad,
  Scale,
  Sliders: SlidersHorizontal,
  Smile,
  Sparkles,
  Star,
  Stethoscope,
  Target,
  ToggleLeft,
  Trophy,
  Type,
  User,
  UserPlus,
  Utensils,
  Video,
}

/** The icon of that name, or a usual one: stored names can be older or newer than this list. */
export const formIcon = (name: string | null | undefined, usual: LucideIcon = Package): LucideIcon =>
  (name && lookUp(FORM_ICONS, name)) || usual

/**
 * Built once when the module loads. A kind whose icon name isn't in the table gets the Package
 * icon here, not the question mark below.
 */
const KIND_ICONS = new Map([...FIELD_KINDS, ...MEDIA_FIELD_KINDS].map(({ kind, icon }) => [kind, formIcon(icon)]))

/** The icon of a question or text block by what it is. */
export function fieldIcon(field: FormField): LucideIcon {
  const kind = fieldKindOfQuestion(field)
  // Email and phone are settled before the map is asked, so its entries can't change their icons.
  if (kind === 'email') return Mail
  if (kind === 'phone') return Phone
  // Only level 2 gets the second icon; a missing or different level counts as 1.
  if (field.type === 'heading') return field.headingLevel === 2 ? Heading2 : Heading1
  if (field.type === 'paragraph') return FileText
  if (field.type === 'section') return Heading
  // Reached by what no case above caught. CircleHelp covers both a field without a kind and a kind
  // that isn't in the map.
  return (kind && KIND_ICONS.get(kind)) || CircleHelp
}
