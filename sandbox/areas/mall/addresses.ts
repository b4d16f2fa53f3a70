/*
 * Keeps each resident's address book and serves it to the app. Adding, editing and choosing a
 * default all end in `save`, which puts the address first and keeps the default unique. Deleting
 * is a variant of editing.
 */
import type { DeliveryAddress } from '@/areas/mall/records'
import { done, refused, signedIn, type Endpoints } from '../../city/frame'
import { heyin, type Resident } from '../../city/residents'

declare module '../../city/residents' {
  interface Resident {
    /** The address book, with at most one default address. */
    addresses: DeliveryAddress[]
  }
}

/**
 * Every address gets this region. The region ids that the app sends only have to be filled in.
 */
const region = { province_name: 'Caddera省', city_name: 'Brannick市', district_name: 'Quistel市' }

/**
 * Starts above the ids of the first addresses. The first new one is 901.
 */
let lastAddress = 900

export const firstAddresses = (like: string): DeliveryAddress[] =>
  like === heyin
    ? [
        {
          id: 801,
          user_name: '苏禾音',
          user_phone: '13800000001',
          detail: '澄湾街道云杉路18号3幢502室',
          is_default: 1,
          ...region,
        },
        { id: 802, user_name: '苏望川', user_phone: '13800000021', detail: '石桥镇桥东路26号', is_default: 0, ...region },
      ]
    : []

const addressOf = ({ addresses }: Resident, id?: string) => addresses.find(one => String(one.id) === id)

function save(resident: Resident, address: DeliveryAddress) {
  const isDefault = address.is_default == 1
  // Drops the older version of an edited address, so that it isn't listed twice. A new address has
  // an unused id and removes nothing.
  const others = resident.addresses.filter(({ id }) => id !== address.id)
  // The others lose their default mark only if this address takes it over. Otherwise they stay as
  // they are.
  resident.addresses = [address, ...others.map(one => (isDefault ? { ...one, is_default: 0 } : one))]
  return done()
}

const requiredFields = ['province_id', 'city_id', 'district_id', 'user_name', 'user_phone', 'detail', 'is_default'] as const
/**
 * Gives undefined if nothing is missing, so that callers can go on with `??`. An `is_default` of
 * "0" is text and counts as filled in.
 */
const faultOf = (fields: Record<string, string | undefined>) =>
  requiredFields.some(name => !fields[name]) ? refused('请把地址填写完整') : undefined
const addressFrom = ({ user_name = '', user_phone = '', detail = '', is_default }: Record<string, string | undefined>) => ({
  user_name,
  user_phone,
  detail,
  is_default: Number(is_default),
  ...region,
})

export const addressEndpoints: Endpoints = {
  'h5/Address/getList': signedIn([], ({ resident: { addresses } }) => done({ count: addresses.length, list: addresses })),
  'h5/Address/detail': signedIn([], ({ resident, fields: { id } }) =>
    done((id ? addressOf(resident, id) : resident.addresses.find(one => one.is_default == 1)) ?? []),
  ),
  // The `id` of a new address is sent empty.
  'h5/Address/add': signedIn(
    ['id'],
    ({ resident, fields }) => faultOf(fields) ?? save(resident, { id: ++lastAddress, ...addressFrom(fields) }),
  ),
  'h5/Address/setDefault': signedIn(['id'], ({ resident, fields }) => {
    const address = addressOf(resident, fields.id)
    return address ? save(resident, { ...address, is_default: 1 }) : refused('没有找到该地址')
  }),
  'h5/Address/edit': signedIn(['id'], ({ resident, fields }) => {
    const address = addressOf(resident, fields.id)
    if (!address) return refused('没有找到该地址')
    // Checked before the required fields, because a deletion needs no more than the id.
    if (fields.del_flag === '1') {
      resident.addresses = resident.addresses.filter(one => one !== address)
      return done()
    }
    return faultOf(fields) ?? save(resident, { id: address.id, ...addressFrom(fields) })
  }),
}
