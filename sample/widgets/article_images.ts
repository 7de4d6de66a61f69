import type { Feature } from '../feature'

/** The server has put the path of the kept file into the form in the file's place. */
export default {
  routes: {
    // It becomes part of an article's text, where it needs an address that leads to it from any page.
    'POST culture-image.html': ({ form }) => ({ icon: { url: `/static${form.myfile}` } }),
    'POST proposal-image.html': ({ form }) => ({ icon: { url: form.myfile } }),
  },
} satisfies Feature
