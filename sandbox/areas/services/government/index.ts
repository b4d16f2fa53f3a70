/*
 * Brings together the endpoints for procedures, notices and vaccines, and adds static pages about
 * schools. The pages are generated from the table of schools, one for each kind. The openings give
 * the app's pages the parameters they would get from a tap, so their ids have to agree with the
 * data of the modules imported here.
 */
import type { Area } from '../../../city/areas'
import { affairEndpoints } from './affairs'
import { noticeEndpoints } from './notices'
import { vaccineEndpoints } from './vaccines'

/**
 * Keys become part of the page's address, as in `school/middle_school_content.html`, so renaming
 * one moves its page.
 */
const schools: Record<string, [name: string, subdistrict: string, details: string][]> = {
  middle_school: [
    ['第一中学', '云杉街道', '云杉路、书院路、桂花巷'],
    ['澄湾中学', '澄湾街道', '澄湾街、码头路、南大街双号'],
    ['茶岭中学', '茶岭镇', '全镇'],
  ],
  primary_school: [
    ['书院小学', '云杉街道', '书院路、桂花巷'],
    ['湖滨小学', '澄湾街道', '澄湾街、码头路'],
    ['南街小学', '澄湾街道', '南大街'],
    ['茶岭小学', '茶岭镇', '全镇'],
  ],
  kindergarten: [
    ['小杉树幼儿园', '云杉街道', '九个班，明年新增两个托班'],
    ['湖畔幼儿园', '澄湾街道', '十二个班'],
    ['茶花幼儿园', '茶岭镇', '六个班，有校车'],
  ],
}

const districtsHtml = (rows: (typeof schools)[string]) =>
  rows.map(([name, subdistrict, details]) => `<article><h2>${name}</h2><p>${subdistrict}：${details}</p></article>`).join('')

const PAGES = '/hybrid/html/pages/executive_housekeeper/'

/**
 * With spreads, a later module would silently replace an endpoint of the same path. In the
 * openings, 100, 200 and 3001 are the first category, office and procedure, and the titles beside
 * them repeat the names in those tables.
 */
export const government = {
  main: { ...affairEndpoints, ...noticeEndpoints, ...vaccineEndpoints },
  pages: Object.fromEntries(
    Object.entries(schools).map(([code, rows]) => [
      `static/h5/page/school/${code}_content.html`,
      // `untitled`: the app shows a title above the page.
      { title: '学区划分', text: districtsHtml(rows), untitled: true },
    ]),
  ),
  openings: {
    [`${PAGES}detail`]: { given: { pageId: '100', pageTitle: '户籍身份' } },
    [`${PAGES}service`]: { given: { pageId: '200', pageTitle: '公安局' } },
    [`${PAGES}main_detail`]: { given: { pageId: '3001' } },
    [`${PAGES}civil_detail`]: { given: { detail_id: '501' } },
    [`${PAGES}insititution_detail`]: { given: { detail_id: '601' } },
    [`${PAGES}statisitical_detail`]: { given: { detail_id: '701' } },
    [`${PAGES}housing_detail`]: { given: { value: 3 } },
    [`${PAGES}vaccine_list`]: { given: { vaccineName: '流感病毒裂解疫苗' } },
    [`${PAGES}vaccine_result`]: {
      given: {
        result: {
          real_code: 3,
          product_name: '流感病毒裂解疫苗',
          info: '每年秋天接种一次',
          manufacturer: '云杉生物技术股份有限公司',
          batch_number: '202601002',
          date: '2026-03-12',
          recallUrl: 'http://outside.localhost:PORT/office/recall.html',
        },
      },
    },
  },
} satisfies Area
