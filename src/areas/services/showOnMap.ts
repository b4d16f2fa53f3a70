import { openWindow } from '@/api/opening/openers'

/** Where an address of the city is. */
export const showOnMap = (address: string) => openWindow('executive_housekeeper/map', { extras: { address } })
