import type { ComponentType } from 'react'
import { OperatorOnly } from '@/components/core/OperatorOnly'

/** A page of the console: for anybody else it doesn't even begin, so it asks the server nothing. */
export const operatorPage = (Page: ComponentType) =>
  function OperatorPage() {
    return (
      <OperatorOnly>
        <Page />
      </OperatorOnly>
    )
  }
