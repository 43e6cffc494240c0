import { InPreparation } from '@/components/core/InPreparation'

export default function Products() {
  return <InPreparation title="Products" />
}
