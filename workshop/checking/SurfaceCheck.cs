using Piece = Workshop.Checking.Specimen.Piece;

namespace Workshop.Checking;

/// <summary>Whether a piece looks whole once it is out and turned: no two colours flicker in one plane, and no face is missing.</summary>
sealed class SurfaceCheck
{
    // Lengths are shares of the device's radius.

    /// <summary>How wide a fault must be to be seen.</summary>
    const float Speck = 0.02f;

    /// <summary>How far apart the points are that are tried on a face.</summary>
    const float Grain = 0.02f;

    /// <summary>Of two faces that are closer, a picture's depth can't tell which is in front.</summary>
    const float Together = 3e-5f;

    /// <summary>The cosine between faces that still share a plane. Others cross, in a clean line.</summary>
    const float Parallel = 0.9999f;

    /// <summary>How much two colours differ when their flicker can be seen.</summary>
    const float Contrast = 0.1f;

    /// <summary>How wide a hole must be, which may be a long crack.</summary>
    const float Crack = 0.005f;

    readonly Piece piece;
    readonly float radius;
    readonly Dictionary<MeshCollider, Skin> skins;
    readonly RaySnapshot all, opaque;

    public SurfaceCheck(Piece piece, float radius)
    {
        (this.piece, this.radius) = (piece, radius);
        var node = new Node("Surface");
        skins = SkinsOf(piece).ToDictionary(skin => node.Add(new MeshCollider { Mesh = skin.Mesh }));
        all = Rays.Snapshot(skins.Keys);
        opaque = Rays.Snapshot(skins.Keys.Where(collider => !skins[collider].IsClear));
        node.DestroyNow();
    }

    /// <summary>All that one renderer shows in one material, in the world.</summary>
    sealed record Skin(string Name, Material? Material, Mesh Mesh)
    {
        /// <summary>It hides nothing behind it.</summary>
        public bool IsClear => Material?.Queue >= RenderQueue.Transparent;

        public Colour ColourAt(Vector2 uv)
        {
            var colour = Material == null ? Colour.White : RecipeBuilder.SrgbOf(Material);
            return Material?.Texture is { } picture ? (colour.Linear * picture.Sample(uv).Linear).Srgb : colour;
        }
    }

    readonly record struct Spot(Vector3 Point, Vector3 Normal, float Area);

    readonly record struct OpenEdge(Skin Skin, Vector3 Beside, Vector3 Normal, float Length);

    public IEnumerable<string> Faults() => [.. Flicker(), .. Tears()];

    IEnumerable<string> Flicker()
    {
        var shared = skins.Keys.AsParallel().AsOrdered().SelectMany(own => SpotsOn(own).SelectMany(spot => Overlaps(own, spot))).ToArray();
        // Pictures are read on one thread.
        var differing = shared.Where(at => Difference(ColourOf(at.own), ColourOf(at.other)) > Contrast).ToArray();
        return
            from at in differing.AsParallel().AsOrdered().Where(at => IsSeen(at.spot)).ToArray()
            group at.spot by NamesOf(at.own, at.other) into place
            where place.Sum(spot => spot.Area) / 2 > Speck * Speck * radius * radius // found from either face
            select $"{piece.Id} flickers {ShapeCheck.Where([.. place.Select(spot => spot.Point)])}: faces of {place.Key} lie in one plane. "
                + "Sink one, or let it stand out.";

        static float Difference(Colour one, Colour other) => Vector3.Distance(one.Rgb, other.Rgb) * one.A * other.A;

        Colour ColourOf(RayHit hit) => skins[hit.Collider].ColourAt(hit.Uv);

        string NamesOf(params RayHit[] hits) =>
            string.Join(" and ", hits.Select(hit => skins[hit.Collider].Name).Distinct().Order(StringComparer.Ordinal));
    }

    IEnumerable<Spot> SpotsOn(MeshCollider collider)
    {
        foreach ((var a, var b, var c) in Body.TrianglesOf(skins[collider].Mesh))
        {
            (var toB, var toC) = (b - a, c - a);
            var area = Vector3.Cross(toB, toC) / 2;
            float longest = new Vector3(toB.Length(), toC.Length(), Vector3.Distance(b, c)).Largest;
            int rows = (int)(longest / (Grain * radius)) + 1;
            float share = area.Length() / (rows * (rows + 1) / 2);
            for (int i = 0; i < rows; i++)
            {
                for (int j = 0; j < rows - i; j++)
                    yield return new Spot(a + (toB * (i + 1 / 3f) + toC * (j + 1 / 3f)) / rows, Vector3.Normalize(area), share);
            }
        }
    }

    /// <summary>Pairs the face that the spot lies on with each other one in its plane there.</summary>
    IEnumerable<(Spot spot, RayHit own, RayHit other)> Overlaps(MeshCollider collider, Spot spot)
    {
        float reach = Together * radius;
        List<RayHit> hits = [];
        if (all.All(new Ray(spot.Point + spot.Normal * reach, -spot.Normal), hits, 2 * reach, RayOptions.EveryFace) < 2)
            return [];
        hits.RemoveAll(hit => Vector3.Dot(hit.Normal, spot.Normal) < Parallel);
        return
            from own in hits.Where(hit => hit.Collider == collider).Take(1)
            from other in hits
            where other.Collider != collider && !(skins[collider].IsClear && skins[other.Collider].IsClear)
            select (spot, own, other);
    }

    bool IsSeen(Spot spot) =>
        Views(spot.Normal).Any(way => !opaque.Nearest(new Ray(spot.Point + spot.Normal * (2 * Together * radius), way), out _));

    IEnumerable<string> Tears() =>
        from edge in OpenEdges().AsParallel().AsOrdered().Where(IsTorn).ToArray()
        group edge by edge.Skin.Name into place
        where place.Sum(edge => edge.Length) > Speck * radius
        select $"{piece.Id} is torn {ShapeCheck.Where([.. place.Select(edge => edge.Beside)])}: past the edge of {place.Key} one sees "
            + "the back of a face. Close the hole, or cut it in another way.";

    /// <summary>Edges of one triangle only, whatever its neighbours are made of.</summary>
    OpenEdge[] OpenEdges()
    {
        var edges = new Dictionary<(Vector3, Vector3), OpenEdge>();
        foreach (var skin in skins.Values)
        {
            foreach ((var a, var b, var c) in Body.TrianglesOf(skin.Mesh))
            {
                var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
                foreach ((var from, var to) in (ReadOnlySpan<(Vector3, Vector3)>)[(a, b), (b, c), (c, a)])
                {
                    var beside = (from + to) / 2 + Vector3.Normalize(Vector3.Cross(to - from, normal)) * (Crack * radius);
                    if (!edges.Remove((Welded(to), Welded(from))))
                        edges[(Welded(from), Welded(to))] = new OpenEdge(skin, beside, normal, Vector3.Distance(from, to));
                }
            }
        }
        return [.. edges.Values];

        Vector3 Welded(Vector3 point) => Vector3.Round(point / (Speck / 100 * radius));
    }

    // A print also ends in open edges, and so does a face beside a longer one; but right beside those another face looks at the viewer.
    bool IsTorn(OpenEdge edge)
    {
        List<RayHit> hits = [];
        return Views(edge.Normal).Any(way => !all.Nearest(new Ray(edge.Beside, way), out _) && ShowsABack(-way));

        // A sheet may have a face for either side, at the same place.
        bool ShowsABack(Vector3 look) => all.All(new Ray(edge.Beside, look), hits, options: RayOptions.EveryFace) > 0
            && hits.TakeWhile(hit => hit.Distance < hits[0].Distance + Together * radius)
                .All(hit => Vector3.Dot(hit.Normal, look) > 0 && skins[hit.Collider].Material?.Cull == Cull.Back);
    }

    /// <summary>Where one may look at a face from.</summary>
    static IEnumerable<Vector3> Views(Vector3 normal) =>
        [normal, .. Body.Ring(normal, 0.6f, 8).Concat(Body.Ring(normal, 1.5f, 8)).Select(aside => (normal + aside).Normalised)];

    static IEnumerable<Skin> SkinsOf(Piece piece)
    {
        foreach (var renderer in piece.Node.AllUnder<MeshRenderer>())
        {
            if (renderer.Mesh is not { } own)
                continue;
            Vector3[] positions = [.. own.Positions.ToArray().Select(renderer.Node.PointToWorld)];
            Vector2[] uvs = [.. Enumerable.Range(0, own.VertexCount).Select(vertex => own.UvAt(0, vertex))];
            for (int slot = 0; slot < own.SubmeshCount; slot++)
            {
                var mesh = new Mesh();
                mesh.SetPositions(positions);
                mesh.SetUvs(0, uvs);
                mesh.SetIndices(own.IndicesOf(slot));
                yield return new Skin(renderer.Node.Name, renderer.Materials.ElementAtOrDefault(slot), mesh);
            }
        }
    }
}
