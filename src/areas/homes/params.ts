import type { GasBill, GasCustomer, WaterArrears } from './records'
import type { Id, WebviewParam } from '@/api/records'

/** A saved customer number with its group. */
interface SavedAccount {
  code: string
  group: string
  codeId: Id
}

declare module '@/platform/pages' {
  interface PageParams {
    'life_housekeeper/detail': Partial<WebviewParam> & {
      /** Name of the city service, if its page needs special treatment. */
      pathId?: string
      /** For the main server's pages of forum posts and small videos. */
      postId?: string
      videoId?: string
      videoType?: string
    }
    'life_housekeeper/gas_bind': SavedAccount
    'life_housekeeper/gas_default': { group: string }
    'life_housekeeper/gas_detail': { row?: GasBill[]; user: GasCustomer; code: string }
    'life_housekeeper/gas_detail-info': { detailInfo?: GasBill; user?: GasCustomer }
    'life_housekeeper/gas_query': { code: string }
    'life_housekeeper/user_water_bind': SavedAccount
    'life_housekeeper/user_water_default': { group: string }
    'life_housekeeper/user_water_query': { code: string }
    /** Id and name of the market whose prices the page shows. */
    'life_housekeeper/vegetable_query': { dataId?: Id; title?: string }
    'life_housekeeper/water_detail': { code?: string }
    'life_housekeeper/water_query': { data?: WaterArrears }
    'my/cable-tv': { group: string }
    'my/cable-tv-edit': SavedAccount
    'my/select_group': {
      /** 1: water, 2: gas, 3: television. */
      type: number | string
      /** 1: the number is saved already, so the page also saves the group. */
      flag?: number | string
      codeId?: Id
      code?: string
    }
  }
}
