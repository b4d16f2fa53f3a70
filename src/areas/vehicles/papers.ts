/** What residents file of their driving. The pages are the same for each paper, words and addresses are not. */
export interface Paper {
  title: string
  /** What its pages begin with: "my/car-1" shows what is filed, "car-4", or that nothing is, "car-2"; "car-3" files it. */
  pages: string
  /** Where its endpoints lie. */
  family: string
  /** The record page calls the name so. */
  owner: string
  /** The numbers beside the name, by the server's fields. */
  numbers: Record<string, string>
  /** The two photos, and what they are of. */
  sides: [front: string, back: string]
  photo: string
}

export const vehicle: Paper = {
  title: '车辆信息',
  pages: 'car',
  family: 'car/car',
  owner: '车主姓名',
  numbers: { car_number: '车牌号码', engine_number: '发动机号' },
  sides: ['正面', '侧面'],
  photo: '车辆照',
}

export const licence: Paper = {
  title: '驾照信息',
  pages: 'drive',
  family: 'driver/driver',
  owner: '姓名',
  numbers: { drivernumber: '驾驶证号', filenumber: '档案编号' },
  sides: ['正页', '副页'],
  photo: '身份证照',
}
