import { formatUsd } from '@/lib/base/formats'

/** Prices below a dollar need a third decimal. */
export const priceText = (price: number | null) => (price === null ? '-' : formatUsd(price, price < 1 ? 3 : 2))
