import { distance, toPoint, toPosition, type Position } from '../town/ground'

/** Positions at equal distances along a path, including its end. */
export function stepsAlong(path: Position[], metres: number): Position[] {
  const points = path.map(toPoint)
  const steps = points.slice(0, 1)
  let left = metres
  for (let next = 1; next < points.length; next++) {
    const [from, to] = [points[next - 1]!, points[next]!]
    const length = distance(from, to)
    while (left <= length) {
      const part = left / length
      steps.push([from[0] + (to[0] - from[0]) * part, from[1] + (to[1] - from[1]) * part])
      left += metres
    }
    left -= length
  }
  const end = points.at(-1)
  return (end ? [...steps, end] : steps).map(toPosition)
}
