/*
 * Puts up a full-window card, times it by the real clock and takes it away again. Show builds the
 * layer, Tick has to run each frame to drop the sign and pulse the dots, and Lift waits, fades and
 * calls Drop. The layer field tells whether a card is up, and comparing it after a wait tells
 * whether it is still the same one. A held card stays at the start of its drop until Release.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Shop;

/// <summary>
/// The card that covers the screen before a job: the shop in the day's weather, its sign dropping in, and the day's title.
/// </summary>
public sealed class DayCard(Tweens tw)
{
    public const int Order = 60;
    /// <summary>
    /// MinShow counts from the start of the drop, so the sign rests for a second after its 0.9 s of
    /// falling.
    /// </summary>
    public const float MinShow = 1.9f, DropTime = 0.9f;

    const float FadeSeconds = 0.45f, DotGap = 17, DotSide = 9;

    /// <summary>The sign falls, lands squashed, bounces and settles.</summary>
    static readonly (float T, float Y, Vector2 Scale)[] DropKeys =
    [
        (0, -260, Vector2.One), (0.55f, 0, new(1.04f, 0.94f)), (0.72f, -14, new(0.98f, 1.02f)), (0.88f, 0, new(1.01f, 0.99f)),
        (1, 0, Vector2.One),
    ];

    UiLayer? layer;
    readonly Picture[] waitDots = new Picture[3];
    CanvasRect logo = null!;
    Vector2 logoRest, builtFor;
    JObject? lay;
    Texture? lastScene;
    (int Day, bool Rainy, bool Afternoon) facts;
    double shownAt;
    /// <summary>
    /// Null until a Tick with time in it finds the card not held.
    /// </summary>
    double? dropStart;

    public bool Up => layer != null;
    public Node? Root => layer?.root;

    /// <summary>The sign waits above the screen until <see cref="Release"/>.</summary>
    public bool Held { get; set; }

    /// <summary>The index of the job that it was shown for.</summary>
    public int For { get; set; } = -1;

    public bool Dropping => DropLeft > 0;

    /// <summary>
    /// 0 without a card, and the full 0.9 s while it is held or hasn't begun, so Dropping is true
    /// then, too. Begun at 10.0, it has 0.6 left at 10.3.
    /// </summary>
    public float DropLeft => !Up ? 0 : Held || dropStart is not { } start ? DropTime : (float)Math.Max(0, start + DropTime - Now);

    static double Now => Clock.Real;

    public void Show(int day, bool rainy, bool afternoon, bool hold = false, int forJob = -1)
    {
        Dissolve.Begin();
        // Has to come before the fields are set, since Drop resets Held and For.
        Drop();
        (facts, Held, For, shownAt, dropStart) = ((day, rainy, afternoon), hold, forJob, Now, null);
        // Where no layout is found this is an empty object, so that looking up a key in Build
        // gives null instead of throwing.
        lay ??= UiKit.Json("Day/layout") ?? [];
        BootMarks.Mark("card: layout json");
        layer = new UiLayer("Day Card", Order);
        layer.root.Add<OpacityGroup>();
        BootMarks.Mark("card: layer");
        Build(layer);
        // Poses the sign above its place at once; with dt 0 the drop doesn't start yet.
        Tick(0);
        UiInput.Add(layer, layer.stage, null, everywhere: true);
    }

    public void Release()
    {
        // Time spent held doesn't count: the least showing starts over, and the next Tick with
        // time in it begins the drop.
        if (Held)
            (Held, shownAt, dropStart) = (false, Now, null);
    }

    public void Drop()
    {
        layer?.Destroy();
        (layer, Held, For) = (null, false, -1);
    }

    /// <summary>Lets the card stand its least time, then fades it away. A card that has been replaced meanwhile is left alone.</summary>
    public async TweenTask Lift()
    {
        if (layer is not { } lifted)
            return;
        // If the drop began at 10.0 and Lift is called at 11.2, it waits 10.0 + 1.9 - 11.2 = 0.7
        // s.
        float left = (float)((dropStart ?? shownAt) + MinShow - Now);
        if (left > 0)
            await tw.Wait(MathF.Min(left, MinShow));
        if (layer != lifted)
            return;
        var group = lifted.root.Get<OpacityGroup>()!;
        await tw.Run(FadeSeconds, k => group.Opacity = 1 - k, UiKit.EaseCss);
        if (layer == lifted)
            Drop();
    }

    public void Tick(float dt)
    {
        if (layer == null)
            return;
        // A resized window gets a newly laid-out card; dropStart is kept, so the sign goes on from
        // where it was in its fall.
        if (builtFor != WindowOf(layer))
            Build(layer);
        if (dt > 0 && !Held)
            dropStart ??= Now;

        float at = dropStart is { } start ? Maths.Clamp01((float)(Now - start) / DropTime) : 0;
        int next = 1;
        // Can't run past the last key, because at is at most 1 and that key's T is 1.
        while (at > DropKeys[next].T)
            next++;
        var (from, to) = (DropKeys[next - 1], DropKeys[next]);
        // With at 0.8 the keys are those at 0.72 and 0.88, so u is 0.08 / 0.16 = 0.5: before
        // easing, halfway from -14 to 0.
        float u = (at - from.T) / (to.T - from.T);
        float eased = Maths.Clamp01(next == 1 ? UiKit.Bezier(0.3f, 0.7f, 0.4f, 1, u) : Maths.Smooth(u));
        logo.Position = new Vector2(logoRest.X, -logoRest.Y - float.Lerp(from.Y, to.Y, eased));
        logo.Scale = Vector2.Lerp(from.Scale, to.Scale, eased);
        // Negative until MinShow is over, which TickDots clamps to invisible.
        TickDots((float)(Now - (dropStart ?? Now)) - MinShow);
    }

    /// <summary>The job opens by itself, so a card that has to stand longer shows that it is being made ready.</summary>
    void TickDots(float waited)
    {
        foreach (var (i, dot) in waitDots.Index())
            dot.Colour = Colour.White.WithAlpha(Maths.Clamp01(waited) * (0.65f + 0.35f * MathF.Sin(5 * waited - i)));
    }

    void Build(UiLayer card)
    {
        var (w, h, extra) = (card.W, card.H, BenchWorld.StageExtra);
        var window = WindowOf(card);
        StyleKit.Clear(card.stage);
        Whole("bg", null).Colour = Colour.Hex(0x9488B4);
        builtFor = window;
        // Rain goes before afternoon, and a picture that can't be had falls through to the next;
        // without one, the plain ground stays.
        var scene = (facts.Rainy ? DayScenes.Fitted("Day/Tex/loading_rain") : null)
            ?? (facts.Afternoon ? DayScenes.Fitted("Day/Tex/loading_afternoon") : null)
            ?? DayScenes.Fitted("Day/Tex/loading");
        // Each is large, and quickly painted again.
        if (lastScene != scene)
            lastScene?.Destroy();
        lastScene = scene;
        BootMarks.Mark("card: picture loaded");
        if (scene != null)
            Whole("picture", null).Texture = scene;
        Whole("shade", DayArt.Shade);
        var sign = UiKit.Load("Day/logo");
        BootMarks.Mark("card: shade, logo loaded");

        var box = SignBox(sign, w);
        // Keeps the sign at the same fraction of a taller stage: with h 900 and extra 100, a
        // centre at 200 goes to 200 * 900 / 800 = 225.
        logoRest = box.Centre * new Vector2(1, extra > 0 ? h / MathF.Max(h - extra, 1) : 1);
        logo = UiKit.PlaceCentre(UiKit.Img("logo", card.stage, sign, 0, 0, 0, 0), logoRest.X, logoRest.Y, box.Width, box.Height);
        BootMarks.Mark("card: logo placed");

        var words = DayWords.Of(facts.Day, facts.Rainy, facts.Afternoon);
        BootMarks.Mark("card: words (Lang)");
        Rect Lowered(JToken? entry) => UiKit.Box(entry) is var found ? found with { Y = found.Y + extra } : default;
        var foot = Lowered(lay!["sub"]);
        if (window.X > window.Y)
        {
            words.PutInTheMiddle(card.stage, w, Lowered(lay!["day"]), foot);
        }
        else
        {
            var icon = lay!["emoji"]?[words.Icon];
            float left = UiKit.Box(icon?["rect"]).XMax + 4.5f;
            words.Put(
                card.stage, Lowered(lay["day"]) with { X = 22, Width = w - 44 }, Lowered(icon?["shot"]),
                foot with { X = left, Width = w - 22 - left });
        }
        for (int i = 0; i < waitDots.Length; i++)
        {
            // Counted from the right margin: with w 390 the last dot is at 359, the others at 342
            // and 325.
            float x = w - 22 - DotSide - DotGap * (waitDots.Length - 1 - i);
            waitDots[i] = UiKit.Rect("wait", card.stage, Colour.Clear, x, foot.Centre.Y - DotSide / 2, DotSide, DotSide, UiKit.Circle());
        }
        BootMarks.Mark("card: day text, emoji, sub");

        Picture Whole(string name, Sprite? sprite) =>
            UiKit.Img(name, card.stage, sprite, (w - window.X) / 2, (h - window.Y) / 2, window.X, window.Y);
    }

    /// <summary>The card fills the window, also where that is wider than the stage.</summary>
    static Vector2 WindowOf(UiLayer card) => UiKit.World?.WindowSize ?? new Vector2(card.W, card.H);

    /// <summary>A picture of another shape than the layout was measured on is simply shown whole.</summary>
    Rect SignBox(Sprite? sign, float stageWidth)
    {
        Rect shot = UiKit.Box(lay!["logoShot"]), board = UiKit.Box(lay["logo"]);
        if (sign != null && MathF.Abs(sign.Size.X / sign.Size.Y - shot.Width / MathF.Max(shot.Height, 1)) > 0.05f)
        {
            float whole = MathF.Min(0.98f * stageWidth, 400);
            return new Rect((stageWidth - whole) / 2, 22, whole, whole * sign.Size.Y / sign.Size.X);
        }
        // The board, a part of the whole picture, is what gets sized and centred. On a stage 390
        // wide it becomes min(343.2, 340) = 340 wide and lies 30 from the top; the picture's
        // corner is then moved back by the board's scaled offset within it.
        float width = MathF.Min(0.88f * stageWidth, 340), scale = width / MathF.Max(board.Width, 1);
        return new Rect(new Vector2((stageWidth - width) / 2, 30) - (board.Min - shot.Min) * scale, shot.Size * scale);
    }
}
