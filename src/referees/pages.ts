/*
 * Tells the type checker which extras the referee pages take and which payloads their events
 * carry. It adds entries to two interfaces of the windows module, and consists of types alone, so
 * it does nothing at run time. The shapes come from the modules that work with them: a change to
 * DutyExtras, for example, applies at once to the edit and show pages of all three duties. The
 * keys are the literal page and event names, and have to match the names used when a page is
 * opened or an event is sent.
 */
import type { FromData } from '@/core/from_data'
import type { Binding } from './card/referee_card'
import type { RefereeFilter } from './directory/directory'
import type { DriveExtras } from './drive/drive'
import type { DutyExtras } from './duties/duties'
import type { PractiseMode, PractiseRecord } from './questions/practise'
import type { RefereeRegistration } from './registration/registration'
import type { StageCode } from './sheets/sheets'
import type { Id, JobChecklist, MatchInfo } from './stage/stage'

/**
 * Without keys this comes down to the empty object type, so reading a property from such extras
 * doesn't compile.
 */
type NoExtras = Record<never, never>
/**
 * FromData may be missing as well as null, so a reader has to allow for both. Pages with extras of
 * their own intersect them with this.
 */
type Return = { FromData?: FromData | null }
type Registered = { RegisterData: RefereeRegistration }

/**
 * The imports above make this file a module, and so this block extends the existing declarations
 * instead of declaring the module anew.
 */
declare module '@/core/windows' {
  // Merged with the entries declared elsewhere, so a page name must not appear twice with
  // different types. Spelling counts: some pages take gameID, others GameID, and the two are
  // different properties.
  interface PageExtras {
    /**
     * From tells that the result page led here, as the result page's own From names the register
     * page. It is absent on other ways in.
     */
    about_referee_register_main: Registered & { From?: 'result' }
    /**
     * Like its main page, this sub page gets the registration. Most sub pages below take no
     * extras.
     */
    about_referee_register_sub: Registered
    about_referee_register_result_main: Registered & { From?: 'register' }
    about_referee_register_result_sub: Registered

    about_referee_team_main: NoExtras
    about_referee_team_sub: { Auto?: boolean }
    about_referee_filtrate: NoExtras
    about_referee_search_main: NoExtras
    about_referee_team_fci_main: NoExtras
    about_referee_team_fci_sub: NoExtras

    'referee/referee_questions_index': NoExtras
    'referee/referee_questions_list': NoExtras
    'referee/questions_practise_main': { type: PractiseMode }
    'referee/questions_practise_sub': NoExtras
    'referee/questions_practise_record': PractiseRecord
    'referee/questions_practise_set': { FromViewId: string }

    'referee_card/my_referee_card_main': NoExtras
    'referee_card/referee_card_bind_mode': Return
    'referee_card/referee_card_bind_nfc': Return
    'referee_card/referee_card_bind_qrcode': Return
    'referee_card/referee_info_edit_main': Return & Binding
    'referee_card/referee_info_edit_sub': NoExtras
    'referee_card/referee_card_bind_success': Return & { BindData: { card_no: string } }
    'referee_card/referee_experience_main': NoExtras
    'referee_card/referee_experience_sub': NoExtras

    'referee_card/loft_referee_match_list_main': NoExtras
    'referee_card/loft_referee_match_list_sub': NoExtras
    'referee_card/loft_match_game_list_main': { MatchID: Id; MatchName: string }
    'referee_card/loft_match_game_list_sub': NoExtras
    'referee_card/loft_referee_match_game_detail': { gameID: Id }
    'referee_card/loft_referee_match_game_qrcode': Partial<StageCode> & { gameID?: Id }
    'referee_card/apply_supervise_match_main': Return
    'referee_card/apply_supervise_match_sub': NoExtras
    'referee_card/apply_supervise_success': Return & { ApplyData: { list?: string[] } }
    'referee_card/apply_referee_match_main': Return & { MatchID: Id }
    'referee_card/apply_referee_match_sub': NoExtras
    'referee_card/apply_referee_success': Return & { ResultData: { time?: string; name?: string } }

    'referee_card/wait_referee_match_main': Return
    'referee_card/wait_referee_match_sub': NoExtras
    'referee_card/wait_referee_match_detail_main': { gameID: Id }
    'referee_card/wait_referee_match_detail_sub': NoExtras
    'referee_card/scene_referee_match_register': Return & { gameID: Id }
    'referee_card/scene_referee_match_register_suc': Return & { RegisterData: MatchInfo }
    'referee_card/referee_job_allocation_main': { GameID: Id }
    'referee_card/referee_job_allocation_sub': NoExtras
    'referee_card/referee_job_allocation_select': JobChecklist
    'referee_card/referee_summary_report': Return & { GameID: Id; CanEdit: boolean; ReportText?: string }

    'referee_card/fly_car_path_survey_main': DriveExtras
    'referee_card/fly_car_path_survey_sub': NoExtras

    'referee_card/referee_collect_info_edit_main': DutyExtras
    'referee_card/referee_collect_info_edit_sub': NoExtras
    'referee_card/referee_collect_info_show_main': DutyExtras
    'referee_card/referee_collect_info_show_sub': NoExtras
    'referee_card/referee_watch_info_edit_main': DutyExtras
    'referee_card/referee_watch_info_edit_sub': NoExtras
    'referee_card/referee_watch_info_show_main': DutyExtras
    'referee_card/referee_watch_info_show_sub': NoExtras
    'referee_card/referee_signup_info_edit_main': DutyExtras
    'referee_card/referee_signup_info_edit_sub': NoExtras
    'referee_card/referee_signup_info_show_main': DutyExtras
    'referee_card/referee_signup_info_show_sub': NoExtras
  }
  // Maps an event to its payload; void stands for an event that carries none.
  interface PageEvents {
    RefereeRegisterSubmit: void
    RefereeRegistered: void
    /**
     * The payload may be left out, or come without RegisterData, so a listener can't count on a
     * registration.
     */
    RefreshRefereeRegisterResult: Partial<Registered> | undefined
    RefereeMemberSearch: RefereeFilter
    ShowMenuList: void
    /**
     * The same type as the extras of the practise record page, so both ways of handing over a
     * record stay alike.
     */
    ShowPractiseRecordView: PractiseRecord
    ChangeQuestionsIndex: { Index: string }
    RefreshAutoChangeStatus: void
    RefreshRefereeInfo: void
    RefreshRefereeMatchList: void
    RefreshMatchGameList: void
    RefreshWaitRefereeMatchList: void
    RefreshMatchDetail: void
    RefreshRefereeJobInfo: void
    /**
     * Shares its type with the extras of referee_job_allocation_select in the same way.
     */
    ShowJobAllocationSelectView: JobChecklist
  }
}
