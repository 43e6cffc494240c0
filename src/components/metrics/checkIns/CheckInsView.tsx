/*
 * Puts the daily and the weekly check-ins of one client behind two tabs, with the daily one chosen
 * at first. The tabs keep the choice themselves, and orgId goes only to the daily card, as the
 * weekly part takes just the client.
 */
import { Tabs, TabsContent, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { DailyCheckInCard } from './DailyCheckInCard'
import { WeeklyCheckIns } from './WeeklyCheckIns'

interface CheckInsViewProps {
  clientId: string
  orgId: string
}

/** What a client answers every day and every week. */
export function CheckInsView({ clientId, orgId }: CheckInsViewProps) {
  return (
    <Tabs defaultValue="daily">
      <TabsList>
        <TabsTrigger value="daily">Daily</TabsTrigger>
        <TabsTrigger value="weekly">Weekly</TabsTrigger>
      </TabsList>
      <TabsContent value="daily">
        <DailyCheckInCard clientId={clientId} orgId={orgId} />
      </TabsContent>
      <TabsContent value="weekly">
        <WeeklyCheckIns clientId={clientId} />
      </TabsContent>
    </Tabs>
  )
}
