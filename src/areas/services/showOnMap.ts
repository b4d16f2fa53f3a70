import { openWindow } from '@/api/opening/openers'

/** Shows an address of the city on the map. */
export const showOnMap = (address: string) => openWindow('executive_housekeeper/map', { extras: { address } })
