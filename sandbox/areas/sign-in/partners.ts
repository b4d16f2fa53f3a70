import { randomUUID } from 'node:crypto'
import { done, refused, signedIn, type Endpoints } from '../../city/frame'

/** Partner apps that residents may sign in to with their account, by `appId`. */
const partners: Record<string, { app_name: string; icon: string }> = {
  library: { app_name: 'Quistel城市书房', icon: 'upload/partners/library.svg' },
  // The charging operator. The setting `VITE_CHARGING_APP` has the same id.
  Rq7tKw2NbX9mPz4LcV6hJs3D: { app_name: '电动Quistel', icon: 'upload/partners/parking.svg' },
  parking: { app_name: 'Quistel智慧停车', icon: 'upload/partners/parking.svg' },
}

const unknownPartner = refused('该应用尚未接入，无法授权')

export const partnerApps: Endpoints = {
  'personal/user/getAppName': signedIn(['appId'], ({ fields }) =>
    Object.hasOwn(partners, fields.appId) ? done(partners[fields.appId]) : unknownPartner,
  ),
  'personal/user/getGrantCode': signedIn(['appId'], ({ city, resident, fields }) => {
    if (!Object.hasOwn(partners, fields.appId)) return unknownPartner
    const code = randomUUID().replaceAll('-', '')
    city.grants.set(code, resident)
    return done({ code })
  }),
}
