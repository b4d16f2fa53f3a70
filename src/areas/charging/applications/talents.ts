/*
 * Holds the text that explains the classes of recognised talents and shapes it into sections for
 * the agreement component.
 */
import type { Section } from '@/components/agreement'

/** Officially recognised talents may apply for the subsidy and the discount. These are their classes, the highest first. */
const classes = [
  {
    title: 'A类',
    sub: '（顶尖特优人才）',
    content:
      ' \t包括：诺贝尔奖、图灵奖、菲尔兹奖等国际最高学术奖项获得者；国家最高科学技术奖获得者；中国科学院院士、中国工程院院士；发达国家最高学术权威机构会员；相当于上述层次的人才。',
  },
  {
    title: 'B类',
    sub: '（杰出领军人才）',
    content:
      '\t包括：国家级重点人才工程入选者；国家自然科学奖、国家技术发明奖、国家科学技术进步奖一等奖前三位完成人；世界500强企业总部研发机构主要负责人；中华技能大奖获得者；世界技能大赛金牌获得者；相当于上述层次的人才。',
  },
  {
    title: 'C类',
    sub: '（重点领军人才）',
    content:
      '\t包括：Caddera省重点人才工程入选者；省科学技术奖一等奖前三位完成人；中国500强企业总部研发机构主要负责人；全国技术能手；国家级技能大师工作室领办人；相当于上述层次的人才。',
  },
  {
    title: 'D类',
    sub: '（高端人才）',
    content:
      '\t包括：Caddera省其他人才工程入选者；Brannick市重点人才工程入选者；省科学技术奖二等奖、市科学技术奖一等奖前三位完成人；省级工艺美术大师、省首席技师；具有正高级专业技术职称或者博士学位，且年度申报应纳税所得额不低于30万元的企业高级管理人员；相当于上述层次的人才。',
  },
]

/**
 * The order of `classes` is the order of the sections. The subtitle becomes the first paragraph,
 * and the content follows unchanged, including its leading white space.
 */
export const sections: Section[] = classes.map(({ title, sub, content }) => ({ heading: title, paragraphs: [sub, content] }))
