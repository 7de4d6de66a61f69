/** By the number under which the server keeps an account's question. */
const questions = [
  '您母亲的姓名是？',
  '您父亲的姓名是？',
  '您配偶的姓名是？',
  '您的出生地是哪里？',
  '您小学班主任的姓名是？',
  '您高中就读的学校是？',
  '您的第一羽赛鸽叫什么名字？',
  '您最好的朋友叫什么名字？',
]

/** A question that the server gives as text is shown as it stands; there is none for an absent value. */
export function getQuestion(value?: string | number | null): string {
  if (!value || value === 'null') return ''
  return questions[Number(value) - 1] ?? `${value}`
}
