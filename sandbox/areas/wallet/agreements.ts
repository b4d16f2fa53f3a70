/*
 * Supplies the two agreements of the wallet, for its payment service and for paying by bank card,
 * as pages under their addresses. Each text is a series of clauses built by `clauses` and joined
 * without separators, so their order here is the order on the page.
 */
import type { Page } from '../../city/pages'

/**
 * The first argument becomes the heading, each further one a paragraph. Texts go in as HTML
 * without escaping, so a literal "<" or "&" has to be written as an entity.
 */
const clauses = (title: string, ...paragraphs: string[]) =>
  `<article><h2>${title}</h2>${paragraphs.map(text => `<p>${text}</p>`).join('')}</article>`

/** Agreements with made-up texts. `untitled`: the app shows the title above the page. */
export const agreements: Record<string, Page> = {
  'static/h5/page/wallet/wallet_protocol': {
    title: '支付服务协议',
    untitled: true,
    text: [
      clauses(
        '一、这份协议说什么',
        '您开通Morvane钱包后，澄湾银行为您开立一个子账户，用来缴费、购物和收取退款。本协议说明双方的权利和义务。',
      ),
      clauses(
        '二、开通与使用',
        '钱包仅向通过实名认证的市民开放，一人一个，不得出借。',
        '支付密码为6位数字，请勿使用生日或连续数字，也不要告诉任何人，包括自称客服的人。',
      ),
      clauses('三、资金与限额', '余额归您本人所有，可以随时转出到您名下的储蓄卡。单笔和单日限额以支付页面显示的为准。'),
      clauses('四、安全', '支付密码连续输错5次将被锁定，凭短信验证码和身份证号解锁。如手机遗失，请立即拨打客服热线挂失。'),
      clauses('五、协议的变更与终止', '协议变更前30天会在应用内公告。余额转出后，您可以随时注销钱包。'),
    ].join(''),
  },
  'static/h5/page/wallet/pay_protocol': {
    title: '快捷支付服务协议',
    untitled: true,
    text: [
      clauses(
        '一、这份协议说什么',
        '您把本人的银行卡绑定到Morvane钱包后，可以用它付款，也可以在卡和钱包之间转账，不必再登录网上银行。',
      ),
      clauses(
        '二、绑定银行卡',
        '只能绑定本人名下的银行卡。发卡银行向您预留的手机号发送验证码，验证通过后绑定生效。',
        '信用卡的有效期和CW2码只用于绑定时的验证，请勿告诉他人。',
      ),
      clauses('三、付款与限额', '每次付款须输入支付密码，您另行设置了免密额度的除外。单笔和单日限额以发卡银行的规定为准。'),
      clauses('四、更换与解绑', '您可以随时更换或解绑银行卡。解绑前已经提交的付款和转账仍会完成。'),
    ].join(''),
  },
}
