import type { FeeShop } from '@/areas/orders/records'
import { fire } from '@/platform/events'
import { find, useView } from '@/platform/views'

/** A school that was tapped: the student's form hears of it, and the pages on which it was looked for go. */
export function usePickedSchool() {
  const { close } = useView()
  return ({ id, shop_name }: FeeShop) => {
    fire('/tuition/student_edit', 'updateSchool', { schoolId: id, schoolName: shop_name })
    find('/tuition/company')?.close()
    close()
  }
}
