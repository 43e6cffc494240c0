import { type ClassValue, clsx } from 'clsx'
import { extendTailwindMerge } from 'tailwind-merge'

const merge = extendTailwindMerge({
  extend: {
    theme: {
      radius: ['control', 'card', 'panel'],
      shadow: ['hairline', 'float'],
      // A size that is missing here is taken for a colour, and dropped beside a real one.
      text: ['micro', 'caption', 'dense', 'heading', 'roomy', 'subtitle', 'title'],
    },
  },
})

/** Joins class names; of two that set the same thing the later one stays. */
export const cn = (...classes: ClassValue[]) => merge(clsx(classes))
