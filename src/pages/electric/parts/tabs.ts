import type { Component } from 'vue'
import home from '../e_home/index.vue'
import map from '../e_map/index.vue'
import my from '../e_my/index.vue'
import order from '../e_order/index.vue'

export interface TabEntry {
  name: string
  icon: string
  tab: Component
}

/** The tabs of the charging section, in the order of its tab bar. */
export const tabs: TabEntry[] = [
  { name: '首页', icon: 'home', tab: home },
  { name: '地图', icon: 'place', tab: map },
  { name: '订单', icon: 'document', tab: order },
  { name: '我的', icon: 'person', tab: my },
]
