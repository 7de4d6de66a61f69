const { userAgent, maxTouchPoints, platform } = navigator

/** An iPad calls itself a Mac. HarmonyOS takes the place of Android, and names it no more. */
export const system =
  /iPhone|iPad|iPod/.test(userAgent) || (/Macintosh/.test(userAgent) && maxTouchPoints > 1)
    ? 'ios'
    : /Android|OpenHarmony/.test(userAgent)
      ? 'android'
      : 'other'

export const systemVersion =
  /(?:Android|Harmony|OS) ([\d._]+)/.exec(userAgent)?.[1]?.replaceAll('_', '.') ?? '0'
export const model = /; ([^;)]+)(?: Build|\))/.exec(userAgent)?.[1] ?? platform

/** Another app's own view on Android. A browser's name before `TBS` or `UWS` is only that of its engine. */
const isView =
  system === 'android' &&
  /Version\/4\.0|ArkWeb/.test(userAgent) &&
  !/Quark|Browser(?!\S* (TBS|UWS))/i.test(userAgent)

/** Such a view does nothing about a download, and doesn't say so: there is none. */
export const download = isView
  ? undefined
  : (file: Blob, name: string) => {
      const link = Object.assign(document.createElement('a'), {
        href: URL.createObjectURL(file),
        download: name,
      })
      link.click()
      setTimeout(() => URL.revokeObjectURL(link.href), 60000)
    }
