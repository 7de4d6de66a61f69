import type { Feature } from '../feature'

/** The server has put the path of the kept file into the form in the file's place. */
export default {
  routes: {
    // These become part of an article's text, where they need an address that leads to them from any page.
    'POST {author}-manager-image.html': ({ form }) => ({ icon: { url: `/static${form.myfile}` } }),
    'POST culture-image.html': ({ form }) => ({ icon: { url: `/static${form.myfile}` } }),
    'POST proposal-image.html': ({ form }) => ({ icon: { url: form.myfile } }),
  },
} satisfies Feature
