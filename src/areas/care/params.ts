/*
 * Ties each care page's path to the type of the parameters it opens with, by adding entries to the
 * platform's `PageParams`. It holds types alone, so nothing of it runs. Under `oldage_care` every
 * parameter is optional, and a single record may also arrive as a string, so a page there must
 * check what it got before reading fields. The offline pages always get their record, as an
 * object.
 */
import type { Id } from '@/api/records'
import type { ElderRecord, PlanRecord, ServiceDetail, ServiceLogRecord } from './records'
import type { OfflineServiceRecord } from './offline/visits'
import type { EnteredVisit } from './offline/steps'

/**
 * The imports above make this a module, so the block extends the existing interface. Without them
 * it would declare a separate module of that name.
 */
declare module '@/platform/pages' {
  interface PageParams {
    '/pages/oldage_care/schedule/InProgress': { list?: ServiceLogRecord[] }
    '/pages/oldage_care/schedule/PlanDetail': { param?: PlanRecord | string }
    '/pages/oldage_care/schedule/ServiceRecordDetail': { serviceDetail?: ServiceLogRecord | string }
    '/pages/oldage_care/senior/oldAddress': { latitude?: number | string; longitude?: number | string }
    '/pages/oldage_care/senior/oldInfo': { param?: ElderRecord | string }
    '/pages/oldage_care/senior/serverHistory': { oldId?: Id }
    /** `type` 1: the visit ends. Without `type` it starts. */
    '/pages/oldage_care/service/FaceRecogonition': { serviceDetail?: ServiceDetail | string; type?: string | number }
    '/pages/oldage_care/service/SearchList': { idCard?: string }
    '/pages/oldage_care/service/ServiceDetail': { serviceDetail?: ServiceDetail | string }
    /** `type` 1: the visit is resumed, and comes from the server's list of running visits. */
    '/pages/oldage_care/service/ServiceSubmit': { serviceDetail?: ServiceDetail | string; type?: string | number }
    '/pages/oldage_care_offline/IdCardConfirm': { serviceDetail: EnteredVisit }
    '/pages/oldage_care_offline/IdCardModify': { serviceDetail: OfflineServiceRecord }
    '/pages/oldage_care_offline/ServiceRecordDetail': { serviceDetail: OfflineServiceRecord }
    '/pages/oldage_care_offline/ServiceSave': { serviceDetail: OfflineServiceRecord }
  }
}
