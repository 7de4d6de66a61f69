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

/** WeChat on Android does nothing about a download, and doesn't say so. */
export const canDownload = !(system === 'android' && userAgent.includes('MicroMessenger'))
