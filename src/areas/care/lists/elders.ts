import { openRoute } from '@/api/opening/openers'
import type { ElderRecord } from '@/areas/care/records'
import { ageOf, phoneOf, sexOf } from '@/areas/care/rules'
import type { PersonRow } from './PersonCard.vue'

export const elderFacts = (elder: ElderRecord): PersonRow[] => [
  ['手机号：', phoneOf(elder)],
  ['性别：', sexOf(elder)],
  ['年龄：', ageOf(elder)],
]

export const openElder = (param: ElderRecord) => openRoute('/pages/oldage_care/senior/oldInfo', { param })
