import { tell } from '@/platform/dialogs'

/** A page that the installed package lacks. */
export const showUpdateTip = () => tell('请先更新版本', { title: '提示' })
