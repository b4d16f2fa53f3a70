/*
 * Answers requests for version details, an advert, named menu groups and the resident's codes. The
 * version details and the advert are built anew from the city for each request, so a change in the
 * city shows in the next answer.
 */
import type { MenuGroup, VersionInfo, WelcomeInfo } from '@/api/records'
import { versionAfter } from '../packages'
import type { City } from './city'
import { done, open, signedIn, type Family } from './frame'

/** Groups of menu entries that the app asks for by name. The bottom bar has the app's own pictures. */
const menus: MenuGroup[] = [{ id: 1, name: '底部', application: [] }]

/**
 * The result has no `success` or `error_code`, so `formatted` passes it on unchanged.
 */
function versions(city: City): VersionInfo {
  const newer = versionAfter(city.appVersion)
  const version = city.newerVersion ? newer : city.appVersion
  // `time` counts whole seconds: 1700000000900 ms becomes 1700000000.
  return {
    aversion: version,
    aurl: city.outside('phone/package'),
    iversion: version,
    iurl: city.outside('store/index.html'),
    content: city.newerVersion ? `Morvane ${newer} 已发布：打开更快，阅读更舒适。` : '',
    time: Math.floor(Date.now() / 1000),
    app_gray: city.mourning ? 1 : 0,
    fm: city.main('static/radio.wav'),
    live_stream: city.main('static/h5/page/live.html'),
  }
}

const advert = (city: City): WelcomeInfo => ({
  image: 'upload/adverts/autumn-tea.svg',
  url: city.outside('shop/index.html'),
  is_other: 1,
})

/**
 * An unknown group name gets a successful answer with an empty list.
 */
export const home: Family = {
  // Older scripts ask without any field.
  'home/Version/index': { needs: [], unsigned: true, answer: ({ city }) => versions(city) },
  'base/home/getWelcomeInfo': open([], ({ city }) => done(advert(city))),
  'base/home/getApplicationByName': open(['applicationName'], ({ fields }) =>
    done(menus.filter(group => group.name === fields.applicationName)),
  ),
  'home/water/info_new': signedIn([], ({ resident }) => ({ code: 0, data: resident.codes })),
}
