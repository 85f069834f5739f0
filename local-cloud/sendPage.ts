import type { ServerResponse } from 'node:http'

const head = `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<style>
  html { background: #fff }
  body { max-width: 340px; margin: 32px auto; padding: 0 16px; font: 16px/1.4 system-ui; color: #333 }
  h1 { font-size: 22px }
  a { display: block; margin-top: 12px; padding: 16px; border: 1px solid #ddd; border-radius: 12px;
    color: inherit; text-decoration: none }
</style>`

/** The app can't read the address of a page in an iframe, so the page reports it. */
const tellWhere = '<script>parent.postMessage(location.href, "*")</script>'

/** Sends a page that the app shows in an iframe: a question, and a link for each answer. */
export function sendPage(
  response: ServerResponse,
  question: string,
  answers: Record<string, string> = {},
): void {
  const links = Object.entries(answers).map(([answer, to]) => `<a href="${to}">${answer}</a>`)
  response.writeHead(200, { 'content-type': 'text/html; charset=utf-8' })
  response.end([head, `<h1>${question}</h1>`, ...links, tellWhere].join('\n'))
}
