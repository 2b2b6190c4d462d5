import type { Plugin } from 'postcss'

const all = 'translate(var(--tw-translate-x, 0), var(--tw-translate-y, 0)) rotate(var(--turn)) scale(var(--size))'

/**
 * `translate`, `rotate` and `scale` as properties of their own are unknown to Android's web view 100: they
 * become one `transform`, in which each keeps its value.
 */
export const oldTransforms = (): Plugin => ({
  postcssPlugin: 'old-transforms',
  Declaration: {
    translate: decl => void decl.replaceWith(decl.clone({ prop: 'transform', value: all })),
    rotate: decl => void decl.replaceWith(
      decl.clone({ prop: '--turn' }), decl.clone({ prop: 'transform', value: all }),
    ),
    scale: decl => void decl.replaceWith(
      decl.clone({
        prop: '--size', value: decl.value.replace(/\) (?=var)/g, '), ').replace(/^([-\d.]+) ([-\d.]+)$/, '$1, $2'),
      }),
      decl.clone({ prop: 'transform', value: all }),
    ),
  },
})
