namespace Velmora.Bench;

/// <summary>
/// The night that a star projector throws on the mat round it: all its lights are one mesh. Places are seen from the middle of the device,
/// to the right and up the screen; it reaches about 1 to each side.
/// </summary>
public sealed class StarSky : Topic
{
    const float RiseSeconds = 2.6f, FallSeconds = 0.9f;

    /// <summary>While the device waits, the sky moves at this share of its pace, and shines at that of its light.</summary>
    const float WaitingPace = 0.5f, WaitingLight = 0.85f;

    /// <summary>The share of the device's greatest reach on the mat that this one covers to each side.</summary>
    const float DeviceShare = 0.62f;

    const float MoonRadius = 0.6f;
    const int Roamers = 60;

    /// <summary>The second star of the Bear's tail has a companion.</summary>
    const int Mizar = 1;

    /// <summary>In degrees of the sky, north up: the tail, the cup, and back to where they meet.</summary>
    static readonly Vector2[] GreatBear =
    [
        new(-11.9f, -7.7f), new(-8.5f, -2.1f), new(-4.3f, -1), new(1.2f, 0), new(4.3f, -3.3f), new(11.7f, -0.6f), new(11.4f, 4.8f),
        new(1.2f, 0),
    ];

    static readonly Vector2[] Cassiopeia = [new(6.5f, -1), new(2.5f, -3.6f), new(0.4f, 0.6f), new(-3.3f, 0.1f), new(-6.9f, 3.6f)];

    static readonly Colour Warm = Colour.Hex(0xFFD792), Cool = Colour.Hex(0xA9CBFF), Rose = Colour.Hex(0xFFC9BE);
    static readonly Colour Pale = Colour.Hex(0xFFF4DA), Moonlight = Colour.Hex(0xFFE9B8);

    static readonly Vector2[] Corners = [new(-1, -1), new(1, -1), new(1, 1), new(-1, 1)];
    static readonly int[] Quad = [0, 1, 2, 0, 2, 3];

    readonly List<Spot> spots = [];

    /// <summary>The stars of the constellations.</summary>
    readonly List<Vector2> named = [];

    readonly Vector3[] places;
    readonly Colour[] colours;
    readonly Mesh mesh;
    readonly Node node;
    readonly Light onDevice;

    /// <summary>The sky's own time, how far it has risen, and how much it has calmed down since the show.</summary>
    float time, risen, calm;

    (float, float, float, Vector3, float) drawn;

    /// <param name="Reach">Half its length, in its direction.</param>
    /// <param name="Twinkles">Where it is in its twinkling; 0 for a steady light.</param>
    /// <param name="Roams">It goes all the way round the device. The others only sway, so that they can be made out.</param>
    readonly record struct Spot(
        Vector2 At, Vector2 Reach, float HalfWidth, Shape Shape, Colour Light, float Twinkles = 0, bool Roams = false);

    /// <summary>What a light looks like: the tiles of one picture.</summary>
    enum Shape { Round, Pointed, Moon, Haze }

    /// <param name="lights">From <see cref="Paint"/>.</param>
    public StarSky(Level level, Texture lights) : base(level)
    {
        Fill();
        (places, colours) = (new Vector3[4 * spots.Count], new Colour[4 * spots.Count]);
        mesh = level.Finale.Made(new Mesh("star sky") { Dynamic = true });
        mesh.SetPositions(places);
        mesh.SetUvs(0, [.. spots.SelectMany(spot => Corners.Select(corner => TileOf(spot.Shape) + (corner + Vector2.One) / 4))]);
        mesh.SetIndices([.. Enumerable.Range(0, 6 * spots.Count).Select(i => i / 6 * 4 + Quad[i % 6])]);
        var material = level.Finale.Made(new Material("Sprites/Default")
        {
            Name = mesh.Name,
            Texture = level.Finale.Made(lights),
            Blend = new Blend(BlendFactor.SourceAlpha, BlendFactor.One),
            Colour = new Colour(1.35f, 1.35f, 1.35f),
        });
        node = level.Finale.Made(new Node(mesh.Name, level.root) { Layer = level.root.Layer, Active = false });
        node.Add(new MeshRenderer(mesh, material) { Shadows = ShadowCasting.Off, ReceivesShadows = false });
        onDevice = level.Finale.Made(new Node("starlight", level.root))
            .Add(new Light { Colour = Warm, Intensity = 0, CastsShadows = false });
    }

    public bool On { get; set; }

    /// <summary>From 0 to 1.</summary>
    float Lit => Maths.Smooth(risen);

    float Unit => DeviceShare * world.matRadius;

    public void Tick(float dt)
    {
        risen = Maths.Clamp01(risen + (On ? dt / RiseSeconds : -dt / FallSeconds));
        calm = Maths.Clamp01(calm + (level.Finale.ShowingOff ? -dt : dt / 2));
        if (!level.Finale.Rests)
            time += dt * float.Lerp(1, WaitingPace, calm);
        LookScene.Instance?.Evening = Lit;
        ShineOnDevice();
        node.Active = risen > 0;
        var state = (time, risen, calm, world.anchorOnMat, Unit);
        if (risen == 0 || state == drawn)
            return;
        drawn = state;
        Draw();
    }

    /// <summary>It is day again.</summary>
    public void End()
    {
        (On, risen) = (false, 0);
        onDevice.Node.IfAlive()?.Active = false;
        node.IfAlive()?.Active = false;
        LookScene.Instance?.Evening = 0;
    }

    /// <summary>The device stays in sight in its own night.</summary>
    void ShineOnDevice()
    {
        var middle = level.device.Position;
        onDevice.Node.Position = middle + 1.6f * level.Finale.DevR * (level.ToCamera(middle) + new Vector3(0.5f, 0, -0.4f));
        level.Finale.Brighten(onDevice, 3, 1.1f * Lit);
    }

    void Draw()
    {
        const float Above = 0.012f, SwayDegrees = 5, SwaySeconds = 23, RoundSeconds = 200;
        node.Position = world.anchorOnMat + Vector3.Up * Above;
        node.LocalScale = new Vector3(Unit);
        var sway = Turned(SwayDegrees * Maths.DegToRad * MathF.Sin(MathF.Tau * time / SwaySeconds));
        var round = Turned(MathF.Tau * time / RoundSeconds);
        float strength = (On ? 1 : Lit) * float.Lerp(1, WaitingLight, calm);
        for (int i = 0; i < spots.Count; i++)
            Lay(spots[i], 4 * i, sway, round, strength);
        mesh.SetPositions(places);
        mesh.SetColours(colours);
    }

    void Lay(in Spot spot, int first, Vector2 sway, Vector2 round, float strength)
    {
        const float LastLeaves = 0.4f, StageTall = 1.25f;
        // Each leaves the device a little after the last; a constellation comes as one.
        float leaves = LastLeaves * (spot.Roams ? first * 0.1545f % 1 : 0.6f);
        float come = On ? Ease.OutCubic(Maths.Clamp01((risen - leaves) / (1 - LastLeaves))) : 1;
        var (at, along) = spot.Roams
            ? (Turn(spot.At, round) * new Vector2(1, StageTall) * come, spot.Reach)
            : (Turn(spot.At, sway) * come, Turn(spot.Reach, sway) * come);
        var across = new Vector2(-along.Y, along.X).Normalised * spot.HalfWidth;

        float light = spot.Light.A * strength * Maths.Smooth(Maths.Clamp01(3 * come));
        if (spot.Roams)
            light *= Alone(Turn(at, sway with { Y = -sway.Y }));
        if (spot.Twinkles > 0)
            light *= 0.66f + 0.34f * MathF.Sin(2.1f * (1 + spot.Twinkles) * time + 40 * spot.Twinkles);
        for (int corner = 0; corner < Corners.Length; corner++)
        {
            var place = at + along * Corners[corner].X + across * Corners[corner].Y;
            places[first + corner] = new Vector3(-place.X, 0, -place.Y);
            colours[first + corner] = spot.Light.WithAlpha(light * InsideMat(place));
        }
    }

    /// <summary>What roams fades as it passes a constellation's star, or each of them would seem to be a double one.</summary>
    float Alone(Vector2 place)
    {
        float nearest = float.MaxValue;
        foreach (var star in named)
            nearest = MathF.Min(nearest, Vector2.Distance(star, place));
        return Maths.Smooth(Maths.Clamp01((nearest - 0.16f) / 0.12f));
    }

    /// <summary>The light ends softly before the mat does.</summary>
    float InsideMat(Vector2 place)
    {
        const float Soft = 0.3f;
        var middle = world.anchorOnMat;
        float x = middle.X - place.X * Unit + world.matPos.X, z = middle.Z - place.Y * Unit - world.matPos.Z;
        float inside = MathF.Min(world.matW / 2 - MathF.Abs(x), world.matD / 2 - MathF.Abs(z));
        return Maths.Smooth(Maths.Clamp01(inside / (Soft * Unit)));
    }

    static Vector2 TileOf(Shape shape) => new Vector2((int)shape % 2, (int)shape / 2) / 2;

    static Vector2 Turned(float angle) => new(MathF.Cos(angle), MathF.Sin(angle));

    static Vector2 Turn(Vector2 place, Vector2 by) => new(place.X * by.X - place.Y * by.Y, place.X * by.Y + place.Y * by.X);

    void Fill()
    {
        Haze(new(-1.1f, -1.5f), 1.7f, Colour.Hex(0x5B7BFF, 0.16f));
        Haze(new(1, -1.2f), 1.5f, Colour.Hex(0xB36BFF, 0.12f));
        Haze(new(0.1f, 1.3f), 1.7f, Colour.Hex(0x5B9BFF, 0.14f));
        Constellation(GreatBear, new(0.08f, -1.31f), -14, 0.071f, 0.13f);
        Constellation(Cassiopeia, new(0.45f, 1.25f), 0, 0.06f, 0.1f);
        spots.Add(new(new(-0.45f, 1.22f), 0.3f * Turned(0.3f), 0.3f, Shape.Moon, Moonlight));

        var dice = new Random(6);
        Colour[] lights = [Warm, Cool, Pale, Cool, Warm, Rose];
        for (int i = 0; i < Roamers; i++)
        {
            float far = float.Lerp(0.9f, 2.1f, MathF.Sqrt((i + 0.5f) / Roamers));
            float size = float.Lerp(0.035f, 0.1f, MathF.Pow(dice.NextSingle(), 2));
            var light = lights[i % lights.Length].WithAlpha(float.Lerp(0.5f, 0.95f, dice.NextSingle()));
            Star(far * Turned(2.4f * i), size, light, twinkles: i % 3 == 0 ? 0 : 0.1f + dice.NextSingle(), roams: true);
        }

        void Haze(Vector2 at, float size, Colour light) => spots.Add(new(at, size * Vector2.UnitX, size, Shape.Haze, light));
    }

    void Star(Vector2 at, float size, Colour light, float twinkles = 0, bool roams = false) =>
        spots.Add(new(at, size * Vector2.UnitX, size, size > 0.09f ? Shape.Pointed : Shape.Round, light, twinkles, roams));

    /// <param name="line">Through its stars; the last may be one of them again.</param>
    void Constellation(Vector2[] line, Vector2 at, float degrees, float scale, float size)
    {
        var turn = Turned(degrees * Maths.DegToRad);
        Vector2[] stars = [.. line.Select(star => at + Turn(star * scale, turn))];
        for (int i = 1; i < stars.Length; i++)
            spots.Add(new((stars[i - 1] + stars[i]) / 2, (stars[i] - stars[i - 1]) / 2, 0.03f, Shape.Haze, Cool.WithAlpha(0.32f)));
        named.AddRange(stars);
        foreach (var (i, star) in stars.Distinct().Index())
            Star(star, size * (1 + 0.3f * (i % 2)), i % 3 == 0 ? Warm : Pale);
        if (line == GreatBear)
            Star(stars[Mizar] + new Vector2(0.05f, 0.12f), 0.5f * size, Cool);
    }

    /// <summary>Any thread may do it.</summary>
    public static Texture Paint()
    {
        const int Tile = 128;
        var texture = new Texture(2 * Tile, 2 * Tile, mips: true) { Name = "star sky", Wrap = TextureWrap.Clamp };
        for (int row = 0; row < 2 * Tile; row++)
        {
            for (int column = 0; column < 2 * Tile; column++)
            {
                var at = (new Vector2(column % Tile, row % Tile) + new Vector2(0.5f)) / Tile * 2 - Vector2.One;
                texture.SetPixel(column, row, Colour.White.WithAlpha(LightOf((Shape)(row / Tile * 2 + column / Tile), at)));
            }
        }
        return texture;
    }

    static float LightOf(Shape shape, Vector2 at)
    {
        float far = at.Length(), soft = Maths.Smooth(Maths.Clamp01((1 - far) / 0.4f));
        return soft * shape switch
        {
            Shape.Round => Bell(far, 0.26f) + 0.3f * Bell(far, 0.55f),
            Shape.Pointed => Bell(far, 0.2f) + 0.22f * Bell(far, 0.5f) + 0.7f * (Ray(at.X, at.Y) + Ray(at.Y, at.X)),
            Shape.Moon => float.Lerp(0.3f, 0.75f, far / MoonRadius) * Crescent(at),
            _ => Bell(far, 0.45f),
        };

        static float Bell(float x, float width) => MathF.Exp(-x * x / (width * width));
        static float Ray(float along, float across) => MathF.Pow(1 - MathF.Abs(along), 2) * Bell(across, 0.05f * (2 - MathF.Abs(along)));
        static float Crescent(Vector2 at) => Edge(MoonRadius - at.Length()) * Edge(Vector2.Distance(at, new(0.27f, 0.12f)) - 0.5f);
        static float Edge(float inside) => Maths.Smooth(Maths.Clamp01(inside / 0.16f + 0.5f));
    }
}
