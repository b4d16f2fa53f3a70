/**
 * Keeps the contact details as constant data, so no request is needed to read them. `centre` turns
 * each row of texts into a `WelfareCentre` when the module loads. All importers share the one
 * exported array, so sorting it in place would change the order for the others too.
 */
interface WelfareCentre {
  name: string
  /** Who is in charge. */
  principal: string
  /** Landline; "无" if there is none. */
  tel: string
  /** Mobile number. */
  tel_phone: string
  /**
   * Leaves out the city. Starts with the town or subdistrict for some centres, and with the street
   * for others, as in "书院路36号".
   */
  address: string
}

/**
 * All five parameters are strings, so the compiler doesn't notice swapped ones: the landline, or
 * "无", comes before the mobile number.
 */
const centre = (name: string, principal: string, tel: string, tel_phone: string, address: string): WelfareCentre => ({
  name,
  principal,
  tel,
  tel_phone,
  address,
})

/** The city's welfare centres and homes for the elderly, in the order of their list. */
export const welfareCentres = [
  centre('Quistel市社会福利院', '沈书岚', '0380-5552001', '12055502001', '书院路36号'),
  centre('Quistel市儿童福利中心', '顾时雨', '0380-5552002', '12055502002', '市民大道52号'),
  centre('澄湾街道综合福利中心', '许安禾', '0380-5552003', '12055502003', '澄湾街道滨河路18号'),
  centre('石桥镇福利中心', '陆知遥', '0380-5552004', '12055502004', '石桥镇桥东路12号'),
  centre('北岭镇福利中心', '程远山', '0380-5552005', '12055502005', '北岭镇松坡路8号'),
  centre('青湖镇福利中心', '叶晚舟', '0380-5552006', '12055502006', '青湖镇环湖路25号'),
  centre('禾溪镇福利中心', '余长庚', '无', '12055502007', '禾溪镇稻香路6号'),
  centre('云杉镇福利中心', '江若谷', '0380-5552008', '12055502008', '云杉镇林场路15号'),
  centre('东篱镇福利中心', '陶采薇', '0380-5552009', '12055502009', '东篱镇菊圃路9号'),
  centre('柳汀镇福利中心', '柳明川', '无', '12055502010', '柳汀镇渡口路21号'),
  centre('茶坞镇福利中心', '余青芽', '0380-5552011', '12055502011', '茶坞镇采茶路17号'),
  centre('雁沙镇福利中心', '方北辰', '0380-5552012', '12055502012', '雁沙镇沙洲路30号'),
  centre('松岚镇福利中心', '宋听涛', '无', '12055502013', '松岚镇云脚路4号'),
  centre('望潮颐养院', '梁望舒', '0380-5552014', '12055502014', '望潮路28号'),
  centre('桂雨护理院', '秦丹桂', '0380-5552015', '12055502015', '桂雨路33号'),
  centre('柳堤邻里养老之家', '白露明', '无', '12055502016', '柳堤路41号'),
]
