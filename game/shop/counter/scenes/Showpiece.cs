namespace Velmora.Shop;

/// <summary>
/// A mended device as it stands on the ledge beside its glad owner, turned as in its finale, with what was found in it leaning beside it, in
/// its true size.
/// </summary>
sealed class Showpiece
{
    /// <summary>The room on the ledge to the left of a customer's face, in the world.</summary>
    const float Middle = 4.9f, Width = 5.6f, Height = 6.4f, Depth = 6;

    /// <summary>So much farther aside it stands in a wide window, or a tail would end right at a sleeve and look cut off.</summary>
    const float FartherOnWide = 1.8f;

    const float Front = Counter.LedgeZ - 0.35f, LedgeBack = -18.3f, Behind = 0.7f, FoundSize = 2.3f, FoundAside = 2, SlipSeconds = 0.55f, StepSeconds = 0.4f, TakeSeconds = 0.35f;

    /// <summary>The room in the shop's window: its middle at the panes, beside the plant, and its size.</summary>
    static readonly Vector3 Sill = new(0.1f, 4.3f, -24.75f), SillRoom = new(4.2f, 5.4f, 2.6f);

    /// <summary>Where a thing that leans back a little looks.</summary>
    static readonly Vector3 ToViewer = new Vector3(0, 0.25f, 1).Normalised;

    readonly List<Piece> pieces = [];
    readonly Node root;
    readonly Light light;
    readonly WallCats? cats;

    /// <summary>How far from the customer's place it stands.</summary>
    float aside;

    /// <param name="seenFrom">How the camera was turned when the player saw the device finished.</param>
    public Showpiece(Counter counter, Node device, IReadOnlyList<Keepsake> found, Quaternion seenFrom)
    {
        root = new Node("showpiece", counter.root);
        float farther = counter.W.Wide ? FartherOnWide : 0;
        aside = Middle + farther;
        var before = device.Rotation;
        var turn = Upright(counter.W.cam.Node.Rotation * seenFrom.Inverted * counter.AsFinished(device));
        List<(Node Thing, Quaternion Turn)> inside = [];
        foreach (var (thing, face) in found.Where(static keepsake => keepsake.Thing.Alive))
        {
            var mounted = turn * before.Inverted * thing.Rotation;
            thing.SetParent(root, keepWorldPose: true);
            inside.Add((thing, Facing(mounted * face) * mounted));
        }
        pieces.Add(new Piece(device, turn, new(Width, Height, Depth), new(aside, 0, Front - Behind), root));
        foreach (var (i, (thing, facing)) in inside.Index())
            pieces.Add(new Piece(thing, facing, new(FoundSize), new(farther + FoundAside + i * FoundSize, 0, Front), root, pieces[0].Fit));

        light = new Node("showpiece light", root).Add(new Light { Colour = Colour.Hex(0xFFF1DE), Range = 16 });
        if (counter.CatLightOf(device) is { } colour)
            cats = new WallCats(counter, pieces[0].Centre, colour);
        Shine(0);
    }

    public Vector3 Centre => pieces[0].Centre;
    public bool HoldsMore => pieces.Count > 1;

    /// <summary>Set only after <see cref="LeaveJob"/>.</summary>
    public bool Shown
    {
        get => root.Active;
        set => root.Active = value;
    }

    /// <summary>The device comes up out of an open parcel, until it hangs clear of the flaps.</summary>
    public void Rise(Parcel from, float k)
    {
        pieces[0].Rise(from, k);
        Shine(k);
    }

    /// <summary>From there it comes down on the ledge.</summary>
    public void Land(float k)
    {
        pieces[0].Land(k);
        Shine(1);
    }

    /// <summary>What was found in it hops out.</summary>
    public void HopOut(float k) => Slip(1 - k);

    public void Stand()
    {
        pieces.ForEach(static piece => piece.Stand());
        Shine(1);
    }

    /// <summary>A window that has become narrow would cut it off where it stands.</summary>
    public void KeepInView(bool wide)
    {
        float to = Middle + (wide ? FartherOnWide : 0), by = to - aside;
        if (by == 0)
            return;
        aside = to;
        pieces.ForEach(piece => piece.MoveAside(by));
        Stand();
        cats?.StandAnew();
    }

    /// <summary>What is left to the shop is put in its window.</summary>
    public async TweenTask GoToWindow(Tweens tw)
    {
        const float Seconds = 0.8f;
        await SlipIn(tw);
        GameAudio.Play("lift");
        await tw.Run(Seconds, StandInWindow, Ease.InOutCubic);
        GameAudio.Play("place");
    }

    /// <summary>It keeps its place when the window changes and the bench lays itself out anew.</summary>
    public void Stay() => pieces[0].Stay();

    /// <summary>
    /// Its job may go out of sight without it. It is as new for good: what is left of its wear, the finale hides only until the next job.
    /// </summary>
    public void LeaveJob()
    {
        StandInWindow(1);
        pieces[0].Node.SetParent(root, keepWorldPose: true);
        DeviceLook.SetWear(root, 0);
    }

    /// <summary>What was found in the device goes back into it.</summary>
    public async TweenTask SlipIn(Tweens tw)
    {
        if (!HoldsMore)
            return;
        GameAudio.Play("lift");
        await tw.Run(SlipSeconds, Slip, Ease.Linear);
        GameAudio.Play("pop");
    }

    /// <summary>Its owner steps up behind it.</summary>
    public TweenTask Fetch(Cut owner, Tweens tw)
    {
        float from = owner.stand.X;
        return tw.Run(StepSeconds, k => owner.StandAt(float.Lerp(from, aside, k)), Ease.InOutCubic);
    }

    /// <summary>Its owner takes it into their arms, and closes the hands on it.</summary>
    public async TweenTask GoTo(Cut owner, Tweens tw)
    {
        var (at, share) = pieces[0].InArms(owner);
        await tw.Run(TakeSeconds, k =>
        {
            pieces[0].Lift(at, share, k);
            if (root.Alive)
                Shine(1);
        }, Ease.InOutCubic);
        if (owner.T.Alive)
            owner.Grip.Close(at.Z);
    }

    /// <summary>The device, and the light that goes with it.</summary>
    public Node[] Carried => [pieces[0].Node, light.Node];

    public void GoOut()
    {
        light.IfAlive()?.Intensity = 0;
        cats?.Shine(0);
    }

    public void Tick(float dt) => cats?.Follow(pieces[0].Node, dt);

    public void PutAway()
    {
        pieces[0].PutAway();
        cats?.End();
        Level.Kill(root);
    }

    /// <summary>
    /// The bench's sun comes from above and behind: what faces the viewer here would be in its own shade. This light goes along with the
    /// device, so that the box below it isn't lit up, and out with it, or it would glare on the bench.
    /// </summary>
    void Shine(float k)
    {
        (light.Node.Position, light.Intensity) = (pieces[0].Middle + new Vector3(1.5f, 4, 7), 90 * k);
        cats?.Shine(k);
    }

    /// <param name="k">The share of the way there from the ledge.</param>
    void StandInWindow(float k)
    {
        pieces[0].StandOnSill(k);
        if (root.Alive)
            Shine(1);
    }

    /// <summary>They shrink before the device: further back they would stick out of it.</summary>
    void Slip(float k) => pieces[1..].ForEach(piece => piece.SlipInto(Centre with { Z = Front }, k));

    /// <summary>The way of what leaves the ledge: back first and then down, or it would sink through it.</summary>
    public static Vector3 BehindLedge(Vector3 from, Vector3 to, float k) =>
        from + (to - from) * new Vector3(Ease.OutCubic(k), Ease.InCubic(Maths.InverseLerp(0.25f, 1, k)), Ease.OutCubic(k));

    /// <summary>Turned on by as little as makes it stand on one of its sides.</summary>
    static Quaternion Upright(Quaternion turn)
    {
        Vector3[] sides = [Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY, -Vector3.UnitZ];
        return Maths.FromTo(sides.Select(side => turn * side).MaxBy(static side => side.Y), Vector3.UnitY) * turn;
    }

    /// <summary>Brings a face round to the viewer without standing it on its head.</summary>
    static Quaternion Facing(Vector3 face)
    {
        var round = MathF.Abs(face.Y) > 0.9f
            ? Quaternion.Identity : Maths.AngleAxis(MathF.Atan2(-face.X, face.Z) * Maths.RadToDeg, Vector3.Up);
        return Maths.FromTo(round * face, ToViewer) * round;
    }

    /// <summary>
    /// Exact, since boxes round turned boxes would leave it hanging over the ledge. Glows and bubbles take no room.
    /// </summary>
    /// <param name="upTo">Only what lies no higher counts.</param>
    public static Bounds Shape(Node node, float upTo = float.PositiveInfinity)
    {
        var box = Bounds.Empty;
        foreach (var solid in node.AllUnder<MeshRenderer>().Where(IsSolid))
        {
            foreach (var vertex in solid.Mesh!.Positions)
            {
                if (solid.Node.PointToWorld(vertex) is var point && point.Y <= upTo)
                    box = box.With(point);
            }
        }
        return box.IsEmpty ? new Bounds(node.Position, node.Position + Vector3.One) : box;
    }

    static bool IsSolid(MeshRenderer shown) => shown is { Active: true, ForcedOff: false, Mesh.VertexCount: > 0 }
        && shown.Materials.Any(static material => material != null && !Level.Blended(material));

    sealed class Piece
    {
        readonly Node shade;
        readonly (Vector3 Position, Quaternion Rotation, Vector3 Scale) home;
        readonly Vector3 size, scale, offset, shadeSize;
        Vector3 foot, raised, at;
        float share = 1;

        /// <param name="place">The middle of its front, on the ledge.</param>
        /// <param name="most">It isn't enlarged more than this, however much room there is.</param>
        public Piece(Node node, Quaternion turn, Vector3 room, Vector3 place, Node root, float most = float.PositiveInfinity)
        {
            (Node, home) = (node, (node.Position, node.Rotation, node.LocalScale));
            (node.Active, node.Rotation) = (true, turn);
            var box = Shape(node);
            float fit = Fit = MathF.Min(most, MathF.Min(room.X / box.Size.X, MathF.Min(room.Y / box.Size.Y, room.Z / box.Size.Z)));
            offset = (node.Position - new Vector3(box.Centre.X, box.Min.Y, box.Max.Z)) * fit;
            (scale, size) = (home.Scale * fit, box.Size * fit);
            at = foot = place with { Y = Counter.LedgeY, Z = place.Z + Forward(node, box, fit, place.Z) };

            var material = new Material(Counter.CutShader) { Texture = CounterArt.Load("Counter/Tex/box/shade"), Colour = Colour.White.WithAlpha(0.7f), Queue = 2980 };
            shade = Counter.Flat("shade", root, Counter.Quad(-0.5f, 0.5f, -0.5f, 0.5f), material).Node;
            shade.Rotation = Maths.Euler(-90, 0, 0);
            // No deeper than the ledge, or it would hang in the air behind that.
            const float Spread = 1.12f;
            float front = MathF.Min(foot.Z, Front), deep = MathF.Min(size.Z, front - LedgeBack);
            (shade.Position, shadeSize) = (new Vector3(foot.X, foot.Y + 0.02f, front - deep / 2), new Vector3(size.X, deep, 1) * Spread);
            node.Active = shade.Active = false;
        }

        /// <summary>What reaches out far over its foot, as a lamp does, would have that behind the ledge: it comes forward until the foot stands on it.</summary>
        static float Forward(Node node, Bounds box, float fit, float front)
        {
            const float Foot = 0.06f;
            var foot = Shape(node, upTo: box.Min.Y + Foot * box.Size.Y);
            float over = (box.Max.Z - foot.Max.Z) * fit, back = front - (box.Max.Z - foot.Min.Z) * fit;
            return Maths.Clamp(LedgeBack - back, 0, Front - front + over);
        }

        public Node Node { get; }

        public Vector3 Centre => foot + Vector3.Up * size.Y / 2;

        /// <summary>The same where it is now.</summary>
        public Vector3 Middle => Centre + at - foot;

        /// <summary>How much larger it is than over the mat.</summary>
        public float Fit { get; }

        /// <summary>In a hop, and smaller as it gets there.</summary>
        public void SlipInto(Vector3 middle, float k)
        {
            if (!Node.Alive || !shade.Alive)
                return;
            float size = 1 - Ease.InCubic(k);
            var hop = Vector3.Lerp(Centre, middle, Ease.InOutCubic(k)) + Vector3.Up * MathF.Sin(MathF.PI * k);
            (Node.Position, Node.LocalScale) = (hop + (foot + offset - Centre) * size, scale * MathF.Max(size, 0.001f));
            (Node.Active, shade.Active) = (k < 1, false);
        }

        /// <summary>Never larger than its way out, which widens above the rim, since the flaps lean.</summary>
        public void Rise(Parcel from, float k)
        {
            const float Bed = 0.6f, Clear = 0.45f;
            float boxSize = from.root.LocalScale.Y, rim = from.h * boxSize;
            float acrossOver = size.X - from.innerW * boxSize, deepOver = size.Z - from.innerD * boxSize;
            float up = float.Lerp(Bed * rim, rim + MathF.Max(Clear * rim, MathF.Max(acrossOver, deepOver) / 2), k);
            float mouth = 2 * MathF.Max(0, up - rim);
            float fits = MathF.Min(1 - (acrossOver - mouth) / size.X, 1 - (deepOver - mouth) / size.Z);
            float grown = MathF.Min(1, MathF.Min(fits, float.Lerp((1 - Bed) * rim / size.Y, 1, k)));
            raised = from.root.Position + new Vector3(0, up, size.Z * grown / 2);
            Place(raised, grown, shadow: 0);
        }

        public void Land(float k) => Place(Vector3.Lerp(raised, foot, k), 1, shadow: k);

        public void Stand() => Place(foot, 1, shadow: 1);

        public void MoveAside(float by) => (foot.X, shade.Position) = (foot.X + by, shade.Position + by * Vector3.UnitX);

        public void StandOnSill(float k)
        {
            float fits = MathF.Min(1, MathF.Min(SillRoom.X / size.X, MathF.Min(SillRoom.Y / size.Y, SillRoom.Z / size.Z)));
            var way = Vector3.Lerp(foot, Sill + Vector3.UnitZ * size.Z * fits, k) + Vector3.Up * MathF.Sin(MathF.PI * k);
            Place(way, float.Lerp(1, fits, k), shadow: 0);
        }

        public void Stay()
        {
            if (Vector3.Distance(Node.Position, at + offset * share) > 0.001f)
                Place(at, share, shade.Active ? 1 : 0);
        }

        /// <summary>
        /// Before the owner's chest, in the hands and under the chin: the middle of its front, and how much of its size is left.
        /// </summary>
        public (Vector3 At, float Share) InArms(Cut owner)
        {
            const float Broad = 4.6f, Deep = 5, Chest = 0.42f, OverLedge = 0.2f, UnderChin = 0.5f, InHands = 0.3f;
            float high = owner.Chin - Counter.LedgeY, room = high - OverLedge - UnderChin;
            float share = MathF.Min(1, MathF.Min(Broad / size.X, MathF.Min(room / size.Y, Deep / size.Z)));
            float up = MathF.Max(OverLedge, MathF.Min(owner.Hands - Counter.LedgeY - InHands, Chest * high - size.Y * share / 2));
            // As far back as what is drawn behind everything on the ledge lets it.
            return (new(owner.stand.X, Counter.LedgeY + up, owner.stand.Z - 0.85f * Cut.Behind + size.Z * share), share);
        }

        /// <summary>Up from the ledge and over to there.</summary>
        public void Lift(Vector3 to, float share, float k)
        {
            if (!Node.Alive || !shade.Alive)
                return;
            float left = float.Lerp(1, share, k);
            at = Vector3.Lerp(foot, to, k) + Vector3.Up * 0.6f * MathF.Sin(MathF.PI * k);
            (Node.Position, Node.LocalScale) = (at + offset * left, scale * left);
            shade.Active = false;
        }

        void Place(Vector3 to, float grown, float shadow)
        {
            if (!Node.Alive || !shade.Alive)
                return;
            (at, share) = (to, grown);
            (Node.Active, Node.Position, Node.LocalScale) = (true, at + offset * grown, scale * grown);
            (shade.Active, shade.LocalScale) = (shadow > 0, shadeSize * MathF.Max(shadow, 0.001f));
        }

        public void PutAway()
        {
            if (Node.Alive)
                (Node.Active, Node.Position, Node.Rotation, Node.LocalScale) = (false, home.Position, home.Rotation, home.Scale);
        }
    }
}
