import { replaceRoute } from '@/api/opening/openers'
import { charging } from '@/api/requests'
import { useTask } from '@/composables/requests'
import { usePage } from '@/platform/pages'
import type { ChargeTerminal } from './records'

/** Looks a charger up by its number or the text of its QR code, and replaces the page with that of the charger. */
export function useTerminal() {
  const { get } = charging
  const { signal } = usePage()
  return useTask(async (eq_no: string) => {
    const terminalData = await get<ChargeTerminal>('pile/terminal', { eq_no }, { needs: 'pile_id', signal })
    return () => replaceRoute('/pages/electric/e_terminal/index', { terminalData })
  })
}
