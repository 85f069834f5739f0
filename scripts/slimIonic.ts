import type { Plugin } from 'vite'

/**
 * Ionic's React package is one module that creates all its components when it loads. The bundler can't
 * know that this has no side effects and would ship the unused ones too, so we mark them here.
 */
export function slimIonic(): Plugin {
  return {
    name: 'slim-ionic',
    apply: 'build',
    enforce: 'pre',
    transform: {
      filter: { id: /@ionic[\\/]react[\\/]dist[\\/]index\.js$/ },
      handler: (code) =>
        `const { Component, PureComponent } = React;\n${code}`
          // Reading a property for the superclass counts as a possible side effect.
          .replaceAll(/extends React\.(Component|PureComponent)/g, 'extends $1')
          .replaceAll(/^(const \w+ = )(React\.\w+\(|create\w+\()/gm, '$1/*@__PURE__*/ $2'),
    },
  }
}
