import { has, read } from '@/platform/storage'

export const GENDERS: Record<string, string> = { 1: '男', 2: '女' }

/** Default portraits, by gender. */
export const portraits: Record<string, string> = {
  '': '/hybrid/html/images/my/index/woman.png',
  1: '/hybrid/html/images/my/index/man.png',
  2: '/hybrid/html/images/my/index/woman.png',
}

/** '' until the profile has been loaded. A gender that isn't set ("0" or '') counts as male, as on the server. */
export const storedGender = () => (!has('jk_sex') ? '' : ['', '0', '1'].includes(read('jk_sex')) ? '1' : '2')
