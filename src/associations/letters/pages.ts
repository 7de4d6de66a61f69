/**
 * Types the letter pages by the key they need: one letter's, or its association's.
 */
declare module '@/core/windows' {
  interface PageExtras {
    assoc_mail_detail: { MailKey: string }
    assoc_write_mail: { AssocNumber: string }
    assoc_write_mail_sub: { AssocNumber: string }
    assoc_mail_list: { AssocNumber: string }
  }
  interface PageEvents {
    SubmitMail: void
  }
}
