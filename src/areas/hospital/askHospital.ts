import { hybrid } from '@/api/requests'
import type { Fields } from '@/platform/network'

/** Reads public data of the hospital: departments, doctors and free slots. */
export const askHospital = <T>(action: string, fields: Fields, signal: AbortSignal) =>
  hybrid.get<T>(`home/Hospital_service/${action}`, fields, { by: { code: 1 }, needs: true, tokenRequest: false, signal })
