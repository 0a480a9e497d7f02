namespace GameTests;

/// <summary>Which parts of an exploded view pass through each other, by their meshes and not by their boxes.</summary>
static class Crossings
{
    const int Moments = 16, MostEdges = 700;

    /// <summary>A corner that grazes something for a frame is not seen.</summary>
    const float Graze = 0.02f;

    /// <summary>
    /// The pairs that cut each other more at some moment of the view than they do at home, where a screw or a shaft may well stick in
    /// something that has no hole for it. Call it as the view starts.
    /// </summary>
    /// <returns>For each, the length of the edges that are cut, as a share of all edges of the part that suffers more.</returns>
    public static List<(string pair, float share, float at)> Of(Level level)
    {
        var (view, found) = (level.Finale.Exploded, new List<(string, float, float)>());
        var bodies = view.Flying.Select(e => new Body(e)).ToList();
        float burst = view.Curves.exDmax + 0.12f;
        float[] moments = [.. Enumerable.Range(1, Moments).Select(i => ExplodeCurves.EX_POP_AT + burst * i / Moments), view.ExplodeMarks.Y];
        foreach (var (i, a) in bodies.Index())
        {
            foreach (var b in bodies.Skip(i + 1))
            {
                float atHome = Cut(a, b, Vector3.Zero);
                var (share, at) = moments.Select(t => (share: Cut(a, b, Offset(a, t) - Offset(b, t)), t))
                    .Where(each => atHome == 0 || each.t == moments[^1]).Max();
                if (share > MathF.Max(2 * atHome, Graze))
                    found.Add(($"{a.Flight.p.Id}/{b.Flight.p.Id}", share, at));
            }
        }
        return found;

        Vector3 Offset(Body body, float t) =>
            level.inner.VectorToWorld(body.Flight.slot * view.Curves.ExK(body.Flight.delay, -1, 0, t));
    }

    static float Cut(Body a, Body b, Vector3 shift) => MathF.Max(a.ShareCutBy(b, shift), b.ShareCutBy(a, -shift));

    sealed class Body
    {
        readonly List<(Vector3 from, Vector3 to)> edges = [];
        readonly Bounds box;

        public Body(ExPart flight)
        {
            (Flight, box) = (flight, WorldFx.BoundsOf(flight.p.obj));
            var meshes = Level.MeshesUnder(flight.p.obj, withHidden: false).ToList();
            int every = 1 + meshes.Sum(each => each.mesh.Indices.Length) / 3 / MostEdges;
            foreach (var (node, mesh) in meshes)
            {
                for (int i = 0; i + 2 < mesh.Indices.Length; i += 3 * every)
                    edges.Add((Corner(i), Corner(i + 1)));

                Vector3 Corner(int i) => node.PointToWorld(mesh.Positions[mesh.Indices[i]]);
            }
        }

        public ExPart Flight { get; }

        public float ShareCutBy(Body other, Vector3 shift)
        {
            if (!Touch(box.Min + shift, box.Max + shift, other.box))
                return 0;
            float cut = edges.Where(edge => Cuts(edge.from + shift, edge.to + shift)).Sum(edge => Vector3.Distance(edge.from, edge.to));
            return cut / edges.Sum(edge => Vector3.Distance(edge.from, edge.to));

            bool Cuts(Vector3 from, Vector3 to) => Touch(Vector3.Min(from, to), Vector3.Max(from, to), other.box) && from != to
                && other.Flight.p.colliders.Any(each => each.Cast(new Ray(from, (to - from).Normalised), out _, (to - from).Length()));
        }

        static bool Touch(Vector3 min, Vector3 max, Bounds other) =>
            Vector3.LessThanOrEqualAll(min, other.Max) && Vector3.LessThanOrEqualAll(other.Min, max);
    }
}
