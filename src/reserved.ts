/**
 * Pages that only the app itself opens: they rely on what comes before them (a code, a password, an outside account) or
 * on who names the address or gives the words that they show. To a link or message from outside they don't exist.
 */
export const reserved = [
  '/pages/WebviewTemplate',
  '/pages/WebviewTemplateNoHeader',
  '/pages/RechargeWebviewTemplate',
  '/pages/publish/InterviewDetail',
  '/pages/publish/InterviewRecord',
  '/pages/login/BindMobile',
  '/pages/login/EditNewPwd',
  '/pages/electric/e_my/passwordSetting',
  '/pages/electric/e_my/secondPassword',
  '/hybrid/html/pages/address_list/scan_detail',
  '/hybrid/html/pages/executive_housekeeper/exposure',
  '/hybrid/html/pages/executive_housekeeper/jump_header',
  '/hybrid/html/pages/life_housekeeper/detail',
  '/hybrid/html/pages/login/bind_mobile',
  '/hybrid/html/pages/login/edit_newpwd',
  '/hybrid/html/pages/my/modify-mobile-1',
  '/hybrid/html/pages/my/modify-mobile-detail',
  '/hybrid/html/pages/my/modify-mobile-index',
  '/hybrid/html/pages/my/modify-mobile-result',
  '/hybrid/html/pages/party/pay_success',
  '/hybrid/html/pages/wallet/forget_password_reset',
  '/hybrid/html/pages/wallet/forget_password_reset_confirm',
  '/hybrid/html/pages/wallet/protocol_index',
  '/hybrid/html/pages/wallet/set_gesture_password',
  '/hybrid/html/pages/wallet/verify_id_card',
  '/hybrid/html/pages/wallet/wallet_set_password',
]
