/** A document that residents register: their car or their driving licence. Both share their pages. */
export interface Paper {
  title: string
  /** Prefix of its pages: "my/car-1" embeds "car-4", the registered document, or "car-2" if there is none. "car-3" registers it. */
  pages: string
  /** Path of its endpoints. */
  endpoints: string
  /** Label of the name on the page of the registered document. */
  owner: string
  /** Labels of its numbers, by field name. */
  numbers: Record<string, string>
  /** Names of the two photos. */
  sides: [front: string, back: string]
  /** What the photos show, for the message that one is missing. */
  photo: string
}

export const vehicle: Paper = {
  title: '车辆信息',
  pages: 'car',
  endpoints: 'car/car',
  owner: '车主姓名',
  numbers: { car_number: '车牌号码', engine_number: '发动机号' },
  sides: ['正面', '侧面'],
  photo: '车辆照',
}

export const licence: Paper = {
  title: '驾照信息',
  pages: 'drive',
  endpoints: 'driver/driver',
  owner: '姓名',
  numbers: { drivernumber: '驾驶证号', filenumber: '档案编号' },
  sides: ['正页', '副页'],
  photo: '身份证照',
}
