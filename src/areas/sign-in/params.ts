/*
 * Ties the paths of the sign-in pages to the types of their parameters by merging them into
 * `PageParams`, without any runtime code.
 */
import type { AuthorizationRequest } from './authorize'
import type { OutsideAccount, Service } from '@/platform/companies/accounts'

declare module '@/platform/pages' {
  interface PageParams {
    '/pages/login/BindMobile': OutsideAccount
    '/pages/login/EditNewPwd': { telphone: string }
    'login/authorize': AuthorizationRequest
    'login/bind_mobile': OutsideAccount & { loginType: Service }
    'login/edit_newpwd': { telphone: string }
  }
}
