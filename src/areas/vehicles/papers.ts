/** What residents can register: their car or their driving licence. Both share their pages, which differ only in these values. */
export interface PaperKind {
  title: string
  /**
   * Start of its pages' names. "my/car-1" embeds "my/car-4", which shows the registered car, or "my/car-2" if there is none.
   * "my/car-3" registers it.
   */
  pagePrefix: string
  /** Path of its endpoints. */
  endpoints: string
  /** Label of the owner's name, once the car or licence is registered. */
  owner: string
  /** Labels of its numbers, by field name. */
  numbers: Record<string, string>
  /** Names of the two photos. */
  sides: [front: string, back: string]
  /** What the photos show, for the message that one is missing. */
  photo: string
}

export const vehicle: PaperKind = {
  title: '车辆信息',
  pagePrefix: 'car',
  endpoints: 'car/car',
  owner: '车主姓名',
  numbers: { car_number: '车牌号码', engine_number: '发动机号' },
  sides: ['正面', '侧面'],
  photo: '车辆照',
}

export const licence: PaperKind = {
  title: '驾照信息',
  pagePrefix: 'drive',
  endpoints: 'driver/driver',
  owner: '姓名',
  numbers: { drivernumber: '驾驶证号', filenumber: '档案编号' },
  sides: ['正页', '副页'],
  photo: '身份证照',
}
