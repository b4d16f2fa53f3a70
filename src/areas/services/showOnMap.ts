import { openWindow } from '@/api/opening'

/** Where an address of the city is. */
export const showOnMap = (address: string) => openWindow('executive_housekeeper/map', { extras: { address } })
