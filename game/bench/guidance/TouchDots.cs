/*
 * Shows touches as dots: Down puts one under a finger, Move carries it along and drops small trail
 * dots, and Up hands it to the fading list, where OnTick shrinks and destroys it. A single
 * component, made by Down while On is set, keeps the dots by finger id. Move and Up do nothing for
 * an id without a live dot, so Down must come first. Points come with y growing downwards, and
 * positions negate it.
 */
namespace Velmora.Bench;

/// <summary>A dot under every finger and a fading trail behind it, so that a recording shows where the player touches.</summary>
public sealed class TouchDots : Component
{
    const int SortOrder = 900;
    const float Size = 26, TrailEvery = 14;

    static TouchDots? inst;

    readonly UiLayer layer = new("Touch dots", SortOrder);
    readonly Dictionary<int, CanvasRect> held = [];
    readonly Dictionary<int, Vector2> lastTrail = [];
    readonly List<(CanvasRect dot, float elapsed, float seconds)> fading = [];

    static TouchDots() => App.Stopped += () => (On, inst) = (false, null);

    public static bool On { get; set; }

    public static void Down(int id, float x, float y)
    {
        if (!On)
            return;
        var dots = inst = inst.IfAlive() ?? new Node("[TouchDots]").Add<TouchDots>();
        // A second Down with the same id and no Up between would otherwise leave the first dot on
        // the stage with nothing to remove it.
        dots.held.GetValueOrDefault(id).IfAlive()?.Node.DestroyNow();
        dots.held[id] = dots.Dot(x, y, Size, strength: 1);
        dots.lastTrail[id] = new Vector2(x, y);
    }

    public static void Move(int id, float x, float y)
    {
        if (Held(id) is not { } dot)
            return;
        dot.Position = new Vector2(x, -y);
        // Measured from the last trail dot, not from the last call, so slow moves add up: three
        // steps of 5 make 15 and drop one.
        if (Vector2.Distance(inst!.lastTrail[id], new Vector2(x, y)) < TrailEvery)
            return;
        inst.lastTrail[id] = new Vector2(x, y);
        inst.fading.Add((inst.Dot(x, y, 0.45f * Size, strength: 0.7f), 0, 0.45f));
    }

    public static void Up(int id, float x, float y)
    {
        if (Held(id) is not { } dot)
            return;
        dot.Position = new Vector2(x, -y);
        inst!.held.Remove(id);
        inst.fading.Add((dot, 0, 0.35f));
    }

    public static void Clear()
    {
        if (!inst.Exists())
            return;
        foreach (var dot in inst.held.Values.Concat(inst.fading.Select(entry => entry.dot)))
            dot.IfAlive()?.Node.DestroyNow();
        inst.held.Clear();
        inst.fading.Clear();
    }

    static CanvasRect? Held(int id) => On ? inst.IfAlive()?.held.GetValueOrDefault(id).IfAlive() : null;

    CanvasRect Dot(float x, float y, float size, float strength)
    {
        var rim = UiKit.Rect("dot", layer.stage, Colour.Black.WithAlpha(0.35f * strength), 0, 0, 0, 0, UiKit.Circle());
        UiKit.Rect("in", rim, Colour.White.WithAlpha(0.55f * strength), 1.5f, 1.5f, size, size, UiKit.Circle());
        return UiKit.PlaceCentre(rim, x, y, size + 3, size + 3);
    }

    protected override void OnTick()
    {
        // Backwards, so that RemoveAt shifts only entries already visited.
        for (int i = fading.Count - 1; i >= 0; i--)
        {
            var (dot, elapsed, seconds) = fading[i];
            elapsed += Clock.UnscaledDelta;
            if (!dot.Alive || elapsed >= seconds)
            {
                dot.IfAlive()?.Node.DestroyNow();
                fading.RemoveAt(i);
                continue;
            }
            fading[i] = (dot, elapsed, seconds);
            // A lifted dot lasts 0.35 s: after 0.175 s its scale is 0.75 and its opacity 0.5.
            dot.Scale = new Vector2(1 - 0.5f * elapsed / seconds);
            dot.Node.GetOrAdd<OpacityGroup>().Opacity = 1 - elapsed / seconds;
        }
    }
}
