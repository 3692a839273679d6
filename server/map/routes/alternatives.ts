import type { Path, RoadGraph } from './roadGraph';

/** How much dearer the roads of the paths found so far become, so that the next search looks for others. */
const PENALTY = 1.5;
const MAX_SEARCHES = 6;
/**
 * An alternative takes at most so much more than the best path, and shares less than so much of another one: where no road
 * lies between start and end, there is none.
 */
const MAX_DETOUR = 1.4;
const MAX_SHARED = 0.7;

/** The best path, then up to `count` − 1 others that differ enough to be a choice and that somebody may want to drive. */
export function findAlternatives(graph: RoadGraph, start: number, end: number, count: number): Path[] {
  const weights = new Map<number, number>();
  const paths: Path[] = [];
  for (let search = 0; search < MAX_SEARCHES && paths.length < count; search++) {
    const path = graph.findPath(start, end, weights);
    if (!path) {
      break;
    }
    const isWorthwhile =
      path.cost <= (paths[0]?.cost ?? path.cost) * MAX_DETOUR &&
      paths.every((other) => getSharedCost(graph, path, other) < path.cost * MAX_SHARED);
    if (isWorthwhile) {
      paths.push(path);
    }
    for (const edge of path.edges) {
      weights.set(edge, (weights.get(edge) ?? 1) * PENALTY);
    }
  }
  return paths.sort((a, b) => a.cost - b.cost);
}

function getSharedCost(graph: RoadGraph, path: Path, other: Path): number {
  const edges = new Set(other.edges);
  return path.edges.reduce((sum, edge) => sum + (edges.has(edge) ? graph.getCost(edge) : 0), 0);
}
