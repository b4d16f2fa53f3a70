import { done, type Family } from '../../city/frame'

/** The last place to navigate to, by device. */
const asked = new Map<string, string>()

export const carShare: Family = {
  'car/CarAddress/setAddress': {
    needs: ['clientId', 'address'],
    unsigned: true,
    answer({ fields }) {
      asked.set(fields.clientId!, fields.address!)
      return done()
    },
  },
  'car/CarAddress/getAddress': {
    needs: ['clientId'],
    unsigned: true,
    answer: ({ fields }) => done(asked.get(fields.clientId!) ?? 0),
  },
}
