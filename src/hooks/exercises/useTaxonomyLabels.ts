import { useSyncExternalStore } from 'react'
import {
  currentTaxonomyLanguage,
  dimensionLabel,
  groupLabel,
  onTaxonomyLanguageChange,
  optionLabel,
  specialLabel,
  taxonomyLabel,
} from '@/lib/exercises/taxonomyLabels'

const labels = () => ({ taxonomyLabel, optionLabel, groupLabel, dimensionLabel, specialLabel })

// One object for each language: whoever remembers a text by these functions works it out anew when it changes.
const LABELS = { en: labels(), el: labels() }

/** The taxonomy's texts, for views that must follow a change of language. */
export const useTaxonomyLabels = () => LABELS[useSyncExternalStore(onTaxonomyLanguageChange, currentTaxonomyLanguage)]
