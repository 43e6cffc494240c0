/*
 * Gives a metric's category an icon and a tone, so that the chips and summaries of a phone need no
 * table of their own.
 */
import { Activity, Apple, CalendarHeart, HeartPulse, Moon, Ruler, Scale, Smile, Sparkles } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Tone } from '@/components/ui/tones'
import { lookUp } from '@/lib/base/objects'

interface MetricCategoryStyle {
  icon: ReactNode
  tone: Tone
}

/**
 * Stands apart from the table because it serves twice: as the entry for custom, and as the answer
 * for a category that the table doesn't have. A new category therefore gets an icon before it gets
 * an entry.
 */
const CUSTOM: MetricCategoryStyle = { icon: <Sparkles />, tone: 'checkin' }

const METRIC_CATEGORY_STYLES: Record<string, MetricCategoryStyle> = {
  body_composition: { icon: <Scale />, tone: 'weight' },
  body_measurements: { icon: <Ruler />, tone: 'weight' },
  body_vitals: { icon: <HeartPulse />, tone: 'cardio' },
  sleep: { icon: <Moon />, tone: 'sleep' },
  activity: { icon: <Activity />, tone: 'steps' },
  nutrition: { icon: <Apple />, tone: 'nutrition' },
  wellness: { icon: <Smile />, tone: 'wellness' },
  menstrual_cycle: { icon: <CalendarHeart />, tone: 'photos' },
  custom: CUSTOM,
}

/** The icon and colour of a metric, by its category. */
export const metricCategoryStyle = (category: string | null | undefined): MetricCategoryStyle =>
  lookUp(METRIC_CATEGORY_STYLES, category ?? '') ?? CUSTOM
