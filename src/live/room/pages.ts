import type { PushMessage } from '@/widgets/chat/push_message'
import type { LiveData } from '../live_data'

declare module '@/core/windows' {
  interface PageExtras {
    vexa_normal_live_play_main: { unique_key: string }
    vexa_normal_live_play_video: { unique_key: string; LiveData: LiveData }
    vexa_normal_live_play_chat: { CanChat: boolean }
    vexa_normal_live_play_system: Record<never, never>
    vexa_normal_live_play_intro: { LiveIntro?: string }
    vexa_word_achievement_main: { relation_id: string }
  }
  interface PageEvents {
    /** From the chat tab at the frame, and from there at the video view. */
    SendDanMu: { Text: string; Color?: string }
    /** From the video view at the frame. */
    ShowShareView: void
    ClickExitBut: void
    /** The frame holds the room's one connection: it hands the chat topic on to the tabs, and sends their lines. */
    LiveChatMessage: PushMessage
    SendChatLine: { Text: string }
    ChatLineRefused: { Text: string }
  }
}
