/*
 * Keeps the customer numbers a resident has saved, in one list for each type of supply. The
 * endpoints change these lists on the resident directly, so what is bound, edited or unbound shows
 * in the next `getCode`. Within a list a code appears once, which both binding and editing check.
 */
import type { BoundAccount } from '@/areas/homes/records'
import { done, refused, signedIn, type Endpoints } from '../../city/frame'
import { heyin } from '../../city/residents'

/**
 * Adds the field to the shared `Resident` type from here, so the type needs no knowledge of this
 * area.
 */
declare module '../../city/residents' {
  interface Resident {
    /** The resident's customer numbers, by type of supply. 1: water, 2: gas, 3: television. */
    customerNumbers: Record<string, BoundAccount[]>
  }
}

/** Customer numbers that a resident starts with. Only the first resident has any. */
export const customerNumbersOf = (like: string): Record<string, BoundAccount[]> =>
  like === heyin
    ? {
        1: [
          { id: 1, code: '20260418', group: '我家' },
          { id: 2, code: '20260731', group: '租房' },
        ],
        2: [{ id: 3, code: '300512', group: '我家' }],
        3: [{ id: 4, code: '8601181200351', group: '奶奶家' }],
      }
    : {}

/**
 * Shared by all residents and types. It starts above the ids 1 to 4 given at the beginning, so new
 * ids don't clash with them.
 */
let lastId = 100

export const customerNumbers: Endpoints = {
  'my/number/getCode': signedIn(['type', 'page', 'pageSize'], ({ resident, fields }) =>
    done((resident.customerNumbers[fields.type] ?? []).slice(0, Number(fields.pageSize))),
  ),
  'my/number/bind': signedIn(['code', 'group', 'type'], ({ resident, fields: { code, group, type } }) => {
    // `??=` also stores the new list on the resident; with `??` the first number of a type would
    // be lost.
    const accounts = (resident.customerNumbers[type] ??= [])
    if (accounts.some(account => account.code === code)) return refused('该户号已绑定')
    accounts.unshift({ id: ++lastId, code, group })
    return done()
  }),
  'my/number/edit': signedIn(['code', 'group', 'id'], ({ resident, fields: { code, group, id } }) => {
    // The request names no type, so the list is found through the id.
    const accounts = Object.values(resident.customerNumbers).find(all => all.some(account => account.id === Number(id)))
    const edited = accounts?.find(account => account.id === Number(id))
    if (!accounts || !edited) return refused('没有这个户号')
    // Leaves out the edited account itself, so that its group can change while its code stays.
    if (accounts.some(account => account !== edited && account.code === code)) return refused('该户号已绑定')
    Object.assign(edited, { code, group })
    return done()
  }),
  'my/number/unbind': signedIn(['code', 'type'], ({ resident, fields: { code, type } }) => {
    const accounts = resident.customerNumbers[type] ?? []
    if (!accounts.some(account => account.code === code)) return refused('没有这个户号')
    resident.customerNumbers[type] = accounts.filter(account => account.code !== code)
    return done()
  }),
}
