import { runtime } from '@/runtime'

// Never run: the type check fails when one of these mistakes compiles.

// @ts-expect-error
runtime.window.fire('UpdateLogin')
// @ts-expect-error
runtime.window.fire('UpdateLoginState')
// @ts-expect-error
runtime.window.fire('UpdateLoginState', { LoginState: 'true' })
// @ts-expect-error
runtime.on('UpdateLoginState', ({ State }) => State)
