import type { Section } from '@/components/agreement'
import { names } from '@/settings'

const { product, company } = names

export const sections: Section[] = [
  {
    heading: '一、理解与接受',
    paragraphs: [
      `１、实名认证是${product}为注册用户提供的功能。请您先注册${product}账号，再申请实名认证。`,
      `２、您应当提供本人真实、有效的身份证件和资料，并同意${company}核实您的身份。使用虚假资料或者冒用他人身份的，由您承担相应的法律责任。`,
    ],
  },
  {
    heading: '二、隐私',
    paragraphs: [
      `${company}按照《隐私政策》保护您在认证时提供的信息。${product}会在您允许后使用手机的下列功能：`,
      '１、位置：在您发布帖子、上报问题或者进行其他需要核实地点的操作时，用来确定您所在的地点。',
      '２、相机：在您进行实名认证时，用来拍摄证件和本人照片；在您扫码时，用来识别二维码。',
    ],
  },
  {
    heading: '三、特别声明',
    paragraphs: [
      {
        bold: `${product}中的一部分功能由第三方提供。您使用这些功能，即授权${company}将该功能所需要的身份信息提供给相应的第三方，用来核实您的身份和办理您选择的业务。`,
      },
    ],
  },
  {
    heading: '四、其他',
    paragraphs: [`您阅读本协议后继续使用${product}的实名认证和相关功能，即表示您理解并接受本协议的全部内容。`],
  },
]
