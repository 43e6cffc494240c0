import { Download, ScrollText } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'

/** Both wait for what they will open. */
export const DataPanel = () => (
  <Card>
    <CardHeader>
      <CardTitle>Data Management</CardTitle>
    </CardHeader>
    <CardContent className="flex flex-col gap-2">
      <Button variant="outline" disabled className="w-full">
        <Download />
        Export All Data (GDPR)
      </Button>
      <Button variant="outline" disabled className="w-full">
        <ScrollText />
        View Audit Log
      </Button>
    </CardContent>
  </Card>
)
