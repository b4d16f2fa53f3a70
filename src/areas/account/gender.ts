import { has, read } from '@/platform/storage'

export const GENDERS: Record<string, string> = { 1: '男', 2: '女' }

/** The package's picture for who has no portrait. */
export const portraits: Record<string, string> = {
  '': '/hybrid/html/images/my/index/woman.png',
  1: '/hybrid/html/images/my/index/man.png',
  2: '/hybrid/html/images/my/index/woman.png',
}

/** Who has said nothing ("0" or an empty text) counts as a man, as at the server; '' as long as nothing is known. */
export const storedGender = () => (!has('jk_sex') ? '' : ['', '0', '1'].includes(read('jk_sex')) ? '1' : '2')
