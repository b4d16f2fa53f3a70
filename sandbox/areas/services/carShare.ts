import { done, type Endpoints } from '../../city/frame'

/** The address of the car company's page at the last tap on its "导航过去", by device. The app asks for it, to show the way. */
const lastTaps = new Map<string, string>()

export const carShare: Endpoints = {
  'car/CarAddress/setAddress': {
    needs: ['clientId', 'address'],
    withoutSignature: true,
    answer({ fields }) {
      lastTaps.set(fields.clientId!, fields.address!)
      return done()
    },
  },
  'car/CarAddress/getAddress': {
    needs: ['clientId'],
    withoutSignature: true,
    answer: ({ fields }) => done(lastTaps.get(fields.clientId!) ?? 0),
  },
}
