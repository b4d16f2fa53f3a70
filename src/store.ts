import { reactive, readonly } from 'vue'

/** What pages of the newer layer share while the app runs. */
const state = reactive({
  /** The selected tab of the tab shell. */
  tabName: 'Kestrun',
  /** "1" turns the pages gray. */
  grayDisplay: '0',
})

type State = typeof state
const setter =
  <K extends keyof State>(field: K) =>
  (value: State[K]) =>
    void (state[field] = value)

export const AppStore = readonly(state)
export const switchTab = setter('tabName')
export const updateGray = setter('grayDisplay')
