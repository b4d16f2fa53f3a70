/*
 * Manages the students of a resident and derives their schools, classes and bills from the
 * identity number, so none of these is stored. The endpoints list, add, change and delete entries,
 * and `faultOf` checks the input before adding or changing. The bill functions work on any
 * student, whether or not a resident has added it.
 */
import { validateIdCard } from '@/shared/identity'
import type { TuitionStudent } from '@/areas/orders/records'
import { done, pageOf, refused, signedIn, type Endpoints } from '../../city/frame'
import type { Bill } from './bills'

/** The children whose school fees a resident pays. Schools know them by their identity numbers. */

export interface Student {
  id: number
  name: string
  idCard: string
}

/**
 * The order matters: `digitsOf` picks a school by its position, and the position plus 1 is the
 * `company_id`.
 */
export const schools = ['市实验小学', '市第一中学', '望潮街道中心小学', '北岭镇中心学校', '市第三幼儿园', '云杉外国语学校']

export const xiaoman: Student = { id: 1, name: '苏小满', idCard: '860181201609120024' }

/**
 * Takes the date of birth and the serial number. The last character is left out because it may be
 * an X, which would make the result NaN.
 */
const digitsOf = ({ idCard }: Student) => Number(idCard.slice(6, 17))
/**
 * For `xiaoman` the remainder is 2, which gives 望潮街道中心小学. `classOf` uses the same remainder for
 * the year, here 三.
 */
const schoolOf = (student: Student) => schools[digitsOf(student) % schools.length]
const classOf = (student: Student) => `${schoolOf(student)}${'一二三四五六'[digitsOf(student) % 6]}年级2班`

/** The bill's id is derived from the student, so that paid bills stay paid if the student is deleted and added again. */
const billOf = (student: Student, lastDigit: number, name: string, price: number): Bill => ({
  id: (digitsOf(student) % 1e8) * 10 + lastDigit,
  name,
  price,
  count: 1,
  unit: classOf(student),
  person: student.name,
})

/** The year in which the present school year began, or an earlier one. School years begin in autumn. */
const schoolYear = (ago = 0) => new Date(Date.now() - 243 * 86_400_000).getFullYear() - ago
/**
 * The last digits 1, 2 and 3 keep a student's bills apart: `xiaoman` gets 609120021 and 609120022
 * here and 609120023 for last year. Going back 243 days turns 1 September into 1 January in a
 * common year, so the name changes with the new school year.
 */
export const billsOfStudent = (student: Student) => [
  billOf(student, 1, `${schoolYear()}学年第一学期`, 36000),
  billOf(student, 2, `${schoolYear()}学年第二学期`, 34050),
]
export const billOfLastYear = (student: Student) => billOf(student, 3, `${schoolYear(1)}学年`, 68000)

/**
 * Returns a refusal, or undefined if the input is fine. The callers pass it on as their answer.
 */
const faultOf = ({ id_card, user_name }: Record<'id_card' | 'user_name', string>, others: Student[]) => {
  if (!user_name.trim()) return refused('请输入学生姓名')
  if (validateIdCard(id_card)) return refused('未查询到该学生，请核对身份证号')
  if (others.some(({ idCard }) => idCard === id_card)) return refused('该学生已添加')
}

/**
 * Shared by all residents. It starts at the id of `xiaoman`, so the next student gets 2.
 */
let lastStudent = 1

export const students: Endpoints = {
  'my/Schooling/getStudents': signedIn([], ({ resident, fields }) => {
    const list = resident.students.map((student): TuitionStudent => ({
      id: student.id,
      company_id: schools.indexOf(schoolOf(student)) + 1,
      user_name: student.name,
      id_card: student.idCard,
    }))
    return done({ list: pageOf(list, fields) })
  }),
  'my/Schooling/bindStu': signedIn(['id_card', 'user_name'], ({ resident, fields }) => {
    const fault = faultOf(fields, resident.students)
    if (fault) return fault
    resident.students.push({ id: ++lastStudent, name: fields.user_name, idCard: fields.id_card })
    return done({ id: lastStudent })
  }),
  'my/Schooling/editStu': signedIn(['id_card', 'user_name', 'id'], ({ resident, fields }) => {
    const student = resident.students.find(({ id }) => String(id) === fields.id)
    if (!student) return refused('该学生已删除')
    // The student itself is left out, or changing the name alone would be refused as a duplicate.
    const others = resident.students.filter(other => other !== student)
    const fault = faultOf(fields, others)
    // The id stays, but a new identity number also means another school, class and set of bills.
    if (!fault) Object.assign(student, { name: fields.user_name, idCard: fields.id_card })
    return fault ?? done({ id: student.id })
  }),
  'my/Schooling/delete': signedIn(['id_card'], ({ resident, fields }) => {
    const others = resident.students.filter(({ idCard }) => idCard !== fields.id_card)
    // An unchanged length means that no student had this number.
    if (others.length === resident.students.length) return refused('该学生已删除')
    resident.students = others
    return done({ id_card: fields.id_card })
  }),
}
