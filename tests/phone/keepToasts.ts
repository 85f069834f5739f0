/** Runs in the page: collects the texts of all toasts from now on. */
export function keepToasts(): string[] {
  const texts: string[] = []
  new MutationObserver((changes) => {
    for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes]))
      if (node.nodeName === 'ION-TOAST') texts.push((node as HTMLIonToastElement).message as string)
  }).observe(document.body, { childList: true, subtree: true })
  return texts
}
