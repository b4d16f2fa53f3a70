import { shallowReactive, shallowReadonly } from 'vue'
import type { Player } from './platform/media/sound'

/** State that pages of the newer layer share. It isn't stored. */
const state = shallowReactive({
  /** The selected tab of the tab shell. */
  tabName: 'Kestrun',
  /** The selected tab of the care workers' home. */
  oldageCareTabName: '排班记录',
  /** The selected tab of the charging section. */
  chargeTabName: '首页',
  /** "1" turns the pages gray. */
  grayDisplay: '0',
  /** The player for the radio and for posts; set once the city's radio is known. */
  videoContext: undefined as Player | undefined,
  /** What floats over all pages and controls the player: the radio's bar, or the small player of a post. */
  videoControlView: undefined as 'radio' | 'post' | undefined,
})

type State = typeof state
const setter =
  <K extends keyof State>(field: K) =>
  (value: State[K]) =>
    void (state[field] = value)

export const AppStore = shallowReadonly(state)
export const switchTab = setter('tabName')
export const switchOldageCareTab = setter('oldageCareTabName')
export const switchChargeTab = setter('chargeTabName')
export const updateGray = setter('grayDisplay')
export const updateVideoContext = setter('videoContext')
export const updateControlView = setter('videoControlView')
