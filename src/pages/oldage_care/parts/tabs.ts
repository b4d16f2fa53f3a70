/*
 * Ties each tab's label to its page component and picture. The pages are imported statically, so
 * they load together with this list.
 */
import type { Component } from 'vue'
import schedule from '../schedule/index.vue'
import senior from '../senior/index.vue'
import service from '../service/index.vue'
import statistics from '../statistics/index.vue'

/**
 * The path stops after the name, as in `ic_schedule`, with no file extension.
 */
const pictureOf = (name: string) => `/static/images/oldage_care/tabar/ic_${name}`

/** The tabs of the care workers' home, as its bar shows them. */
export const tabs: { name: string; tab: Component; picture: string }[] = [
  { name: '排班记录', tab: schedule, picture: pictureOf('schedule') },
  { name: '长者信息', tab: senior, picture: pictureOf('senior') },
  { name: '开始服务', tab: service, picture: pictureOf('service') },
  { name: '工时统计', tab: statistics, picture: pictureOf('statistics') },
]
