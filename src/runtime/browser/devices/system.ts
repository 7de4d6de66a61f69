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

/** WeChat on Android does nothing about a download, and doesn't say so: there is none. */
export const download =
  system === 'android' && userAgent.includes('MicroMessenger')
    ? undefined
    : (file: Blob, name: string) => {
        const link = Object.assign(document.createElement('a'), {
          href: URL.createObjectURL(file),
          download: name,
        })
        link.click()
        setTimeout(() => URL.revokeObjectURL(link.href), 60000)
      }
