import type { FeeShop } from '@/areas/orders/records'
import { fire } from '@/platform/events'
import { find, useView } from '@/platform/views'

/** After a tap on a school: tells the student's form, and closes the pages that list schools. */
export function usePickedSchool() {
  const { close } = useView()
  return ({ id, shop_name }: FeeShop) => {
    fire('/tuition/student_edit', 'updateSchool', { schoolId: id, schoolName: shop_name })
    find('/tuition/company')?.close()
    close()
  }
}
