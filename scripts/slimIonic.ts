import type { Plugin } from 'vite'

/**
 * Ionic's React package is a single module that makes all of its components when it loads. The
 * bundler can't know that making one does nothing else, and would keep those that nobody uses, with
 * the elements behind them. Here it is told.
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
          // Reading a superclass from an object might run something.
          .replaceAll(/extends React\.(Component|PureComponent)/g, 'extends $1')
          .replaceAll(/^(const \w+ = )(React\.\w+\(|create\w+\()/gm, '$1/*@__PURE__*/ $2'),
    },
  }
}
