import { done, type Endpoints } from '../../city/frame'

/** The page's address at the last tap on "导航过去", by device. */
const lastTaps = new Map<string, string>()

export const carShare: Endpoints = {
  'car/CarAddress/setAddress': {
    needs: ['clientId', 'address'],
    unsigned: true,
    answer({ fields }) {
      lastTaps.set(fields.clientId!, fields.address!)
      return done()
    },
  },
  'car/CarAddress/getAddress': {
    needs: ['clientId'],
    unsigned: true,
    answer: ({ fields }) => done(lastTaps.get(fields.clientId!) ?? 0),
  },
}
