namespace Velmora.Bench;

/// <summary>
/// What a device performs once it is switched on, and the toolkit to write that with. Places and directions are those of the device's
/// record. The sounds are <see cref="Synth20"/>'s.
/// </summary>
public abstract partial class DeviceShow(Level level) : Topic(level)
{
    readonly Dictionary<Node, Vector3> pressRest = [];
    readonly List<ShowScreen> screens = [];
    string key = "";
    float show20Until = -1;

    /// <summary>Seconds for which the job's end still waits.</summary>
    public float Left => MathF.Max(0, show20Until - level.time);

    /// <summary>The device's glowing materials with their full light: its lamps first.</summary>
    public List<(Material material, Colour colour)> ShowGlows
    {
        get
        {
            var lamps = level.Finale.Power.poweredLit.Select(lamp => (lamp.material, colour: lamp.colour * Power.LampStrength));
            var others = level.device.AllUnder<MeshRenderer>().SelectMany(shown => shown.Materials).OfType<Material>()
                .Where(material => material.Has(LookIds.EmissionColor))
                .Select(material => (material, colour: material.GetColour(LookIds.EmissionColor))).Where(glow =>
                    glow.colour.Rgb.Largest > 0.05f);
            return [.. lamps.Concat(others).DistinctBy(glow => glow.material)];
        }
    }

    public static Colour Rgb(int hex) => Colour.Hex(hex);

    /// <summary>White when it can't be read.</summary>
    public static Colour Hex(string? text) => Colour.TryParse(text, out var colour) ? colour : Colour.White;

    /// <param name="h">In turns.</param>
    public static Colour Hsl(float h, float s, float l)
    {
        float most = l + s * MathF.Min(l, 1 - l);
        return Colour.FromHsv(Maths.Repeat(h, 1), most > 0 ? 2 * (1 - l / most) : 0, most);
    }

    /// <summary>A light of that colour, as strong as another.</summary>
    public static Colour AsBrightAs(Colour light, Colour colour) => colour.Linear * MathF.Max(1, light.Rgb.Largest);

    /// <summary>While the job is built.</summary>
    public virtual void Prepare() { }

    /// <summary>While the device turns to the light: time to make what would hold up a frame of the show.</summary>
    public virtual void Rehearse() { }

    /// <summary>Its owner plays with a part when the show is over.</summary>
    /// <returns>Seconds for which the show itself moves that part; 0 when it leaves that to the <see cref="Toy"/>.</returns>
    public virtual float Touched(Part part) => 0;

    /// <summary>A part is touched at that place in the world: perhaps a key of the game that it plays.</summary>
    public virtual void Keyed(Part part, Vector3 at) { }

    /// <summary>True when something that the show has added to the device answers a press at this stage point.</summary>
    public virtual bool Played(float x, float y) => false;

    /// <summary>True when something that the show has added answers a tap there. Pressed for longer, it lets the device be turned.</summary>
    public virtual bool Tapped(Vector2 at) => false;

    /// <summary>Its owner takes it home, as it should be seen.</summary>
    public virtual void GoHome() { }

    /// <summary>It stands on the counter before its owner.</summary>
    public virtual void Unwrapped() { }

    /// <summary>What its owner plays shows on its screen.</summary>
    public virtual bool OnScreen => false;

    /// <summary>Its owner is in the middle of a game, and needs no hand that points elsewhere.</summary>
    public virtual bool InPlay => false;

    /// <summary>The part on which a click plays, too.</summary>
    public virtual string? TouchScreen => null;

    /// <summary>The parts with which its owner can play on.</summary>
    public virtual IReadOnlyList<string> Playthings => [];

    /// <summary>The one of them through which one can see, and which is touched there too.</summary>
    public virtual string? Spoked => null;

    public void Start()
    {
        show20Until = level.time + ShowTime.GetValueOrDefault(key);
        var play = Play();
        play.Then(() =>
        {
            if (play.Fault is { } fault)
                Warn(fault);
        });
    }

    public virtual void Dispose() => screens.ForEach(screen => screen.Dispose());

    /// <summary>The script. A fault ends only it, and it never wakes up in a job that is gone: the tweens go with the job.</summary>
    protected abstract TweenTask Play();

    public TweenTask Wait(float seconds) => tw.Wait(seconds);

    /// <summary>Calls back in every frame with the seconds passed, the progress, and the step of at most 0.1 s; until it throws.</summary>
    public TweenTask ShowLoop(float dur, Action<float, float, float> fn)
    {
        var (last, failed) = (0f, false);
        return tw.Run(dur, k =>
        {
            if (failed || !level.alive)
                return;
            float step = Maths.Clamp(dur * k - last, 0, 0.1f);
            try
            {
                fn(last = dur * k, k, step);
            }
            catch (Exception fault)
            {
                failed = true;
                Warn(fault);
            }
        }, Ease.Linear);
    }

    void Warn(Exception fault) => Log.Warn($"[show] {level.data.AssetKey}: {fault.Message}");

    /// <summary>Drives every glowing material for a while, and then gives each its own light back.</summary>
    /// <param name="light">From the seconds passed, the material's place in <see cref="ShowGlows"/> and its own light.</param>
    public async TweenTask ShowLights(float dur, Func<float, int, Colour, Colour> light)
    {
        var lit = ShowGlows;
        await ShowLoop(dur, (t, _, _) => Shine(t, light));
        Shine(dur, (_, _, own) => own);

        void Shine(float t, Func<float, int, Colour, Colour> how)
        {
            for (int i = 0; i < lit.Count; i++)
                lit[i].material.IfAlive()?.Set(LookIds.EmissionColor, how(t, i, lit[i].colour));
        }
    }

    public Node? ShowFind(string id) => level.Finale.ShowFind(id);

    public void ShowPress(Node? o, Vector3 dir, float depth = 0.14f, float hold = 0.09f)
    {
        if (!o.Exists())
            return;
        pressRest.TryAdd(o, o.LocalPosition);
        o.LocalPosition = pressRest[o] + Maths.Mirror(dir) * depth;
        Wait(hold).Then(() => o.LocalPosition = pressRest[o]);
    }

    /// <summary>About one of its own axes.</summary>
    public TweenTask ShowTurn(Node? o, char axis, float turns, float dur, Func<float, float>? ease = null)
    {
        if (!o.Exists())
            return Wait(0);
        var (rest, (about, sense)) = (o.LocalRotation, Power.Axis(axis.ToString()));
        return ShowLoop(dur, (_, k, _) => o.LocalRotation = rest * Maths.AngleAxis(sense * 360 * turns * (ease?.Invoke(k) ?? k), about));
    }

    public void ShowSparkle(Node? o, int hex, int count = 10, float r = 0.5f)
    {
        if (o.Exists())
            WorldFx.Sparkle(o.Position, Rgb(hex), count, r * world.radius);
    }

    /// <summary>It goes with the job; so does a mesh or texture that is handed to <see cref="Finale.Made"/>.</summary>
    public Material ShowMat(Colour c, float rough, float metal, float alpha = 1) =>
        level.Finale.PlainMat("show", c.WithAlpha(alpha), rough, metal, seeThrough: alpha < 1);

    public static Node ShowPiece(string name, Mesh mesh, Material mat, Node parent, Vector3 pos, Vector3 scale)
    {
        var piece = new Node("show " + name, parent) { Layer = parent.Layer, LocalPosition = Maths.Mirror(pos), LocalScale = scale };
        piece.Add(new MeshRenderer(mesh, mat));
        return piece;
    }

    /// <summary>The first lit screen of a part, or of any.</summary>
    public ShowScreen? ShowScreenOf(string? part = null)
    {
        var lit = level.Finale.Screens.litScreens.Find(lit => lit.Material.Alive && (part == null || lit.Part == part));
        if (ShowScreen.On(lit?.Material, DeviceScreens.ScreenTexture(lit?.Picture)) is not { } screen)
            return null;
        screens.Add(screen);
        return screen;
    }

    /// <summary>So many symbols float up the stage from a node, or from the device. Symbols and colours each go round.</summary>
    public void ShowFloatUp(
        string[] chars, int n, string[] colors, float size = 30, float spread = 120, float dur = 2.4f, float every = 0.25f, Node? from =
            null)
    {
        foreach (int i in Enumerable.Range(0, n))
            Wait(i * every).Then(() => FloatUp(chars[i % chars.Length], Hex(colors[i % colors.Length]), size, spread, dur, from));
    }

    void FloatUp(string symbol, Colour colour, float size, float spread, float dur, Node? from)
    {
        if (!level.alive)
            return;
        var start =
            world.Project((from.IfAlive() ?? level.device).Position) + new Vector2((Chance.Value - 0.5f) * spread, -Chance.Between(40, 80));
        var way = new Vector2((Chance.Value - 0.5f) * 90, -170);
        var place = UiKit.NewRect("sym", ShowFx.FxLayer.stage);
        var label =
            place.Node.Add(new Label { Text = symbol, Colour = Colour.Clear, Shadow = new(new Colour(0, 0, 0, 0.35f), new(0, -2)) });
        label.Size = Maths.RoundEven(size * Chance.Between(0.8f, 1.3f)) / label.Font.Scale;

        // Notes and stars come from a fallback face that has no bold.
        label.Thickening = char.IsAscii(symbol[0]) ? 0 : label.Size * 0.013f;
        tw.Run(dur, k =>
        {
            float risen = 1 - (1 - k) * (1 - k);
            UiKit.PlaceCentre(place, start.X + way.X * risen, start.Y + way.Y * risen, 120, 80).Scale = new Vector2(0.6f + 0.55f * risen);
            label.Colour = colour.WithAlpha(k < 0.15f ? k / 0.15f : 1 - (k - 0.15f) / 0.85f);
        }, Ease.Linear).Then(place.Node.DestroyNow);
    }

    /// <summary>White over the whole window, fading.</summary>
    public void ShowFlash()
    {
        var flash =
            UiKit.Fill(UiKit.NewRect("flash", ShowFx.FxLayer.canvas)).Node.Add(new Picture { Colour = Colour.White.WithAlpha(0.95f) });
        tw.Run(0.45f, k => flash.Colour = Colour.White.WithAlpha(0.95f * (1 - k))).Then(flash.Node.DestroyNow);
    }
}
