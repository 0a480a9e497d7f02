namespace Velmora.UIKit;

/// <summary>The last frame's picture, fading away over the new one: where much comes or goes at once, it does so softly.</summary>
public sealed class Dissolve : Component
{
    const float Seconds = 0.15f;

    /// <summary>The frame that builds what comes is a long one: with it, the fade isn't over yet.</summary>
    const float LongestFirstStep = 1f / 30;

    /// <summary>Above the interface, under the puzzles.</summary>
    const int SortOrder = 29000;

    /// <summary>The soft edge round what moves: so many steps, each this share of the screen's height.</summary>
    const int EdgeSteps = 10;
    const float EdgeStep = 0.008f;

    readonly RenderTarget last;
    readonly OpacityGroup group;
    readonly int begunIn = Clock.Frame;
    (Rect Area, float Share)[] areas = [];
    float left = 1;

    Dissolve(RenderTarget last, OpacityGroup group) => (this.last, this.group) = (last, group);

    /// <summary>The last picture hasn't gone yet.</summary>
    public static bool Runs => Scene.First<Dissolve>() != null;

    static Rect Everywhere => new(Vector2.Zero, Screen.Size);

    /// <summary>To be called in the frame of the change. Where no frame is drawn, it does nothing.</summary>
    public static void Begin() => Begin([(Everywhere, 1)]);

    /// <summary>Only where something changes, in pixels: what moves elsewhere would be seen twice.</summary>
    public static void Within(params Rect[] areas) =>
        Begin([.. areas.SelectMany(static area => Parts(area, inside: 1, outside: 0)).Union(Scene.First<Dissolve>()?.areas ?? [])]);

    /// <summary>Everywhere but where something sets off, in pixels: it would be seen twice.</summary>
    public static void Around(Rect moving) => Begin([.. Parts(moving, inside: 0, outside: 1)]);

    /// <summary>The last picture's share in an area and outside, and a soft edge between them: whatever reaches across would be cut.</summary>
    static IEnumerable<(Rect Area, float Share)> Parts(Rect area, float inside, float outside)
    {
        var inner = Whole(area);
        var parts = new List<(Rect, float Share)> { (inner, inside) };
        for (int step = 1; step <= EdgeSteps; step++)
        {
            var outer = step < EdgeSteps ? Whole(area.Grown(step * EdgeStep * Screen.Height)) : Everywhere;
            float share = float.Lerp(inside, outside, Maths.Smooth((float)step / EdgeSteps));
            parts.AddRange([
                (Rect.FromEdges(outer.X, outer.Y, outer.XMax, inner.Y), share), (Rect.FromEdges(outer.X, inner.YMax, outer.XMax, outer.YMax), share),
                (Rect.FromEdges(outer.X, inner.Y, inner.X, inner.YMax), share), (Rect.FromEdges(inner.XMax, inner.Y, outer.XMax, inner.YMax), share),
            ]);
            inner = outer;
        }
        return parts.Where(static part => part.Share > 0);

        static Rect Whole(Rect area) => Rect.FromCorners(Vector2.Round(area.Min), Vector2.Round(area.Max)).Within(Everywhere);
    }

    static void Begin((Rect, float)[] areas)
    {
        var before = Scene.First<Dissolve>();
        if (before?.begunIn == Clock.Frame)
        {
            // The picture before both changes is taken. Where all of the screen changes, all of it fades.
            if (areas is [var (area, _)] && area == Everywhere)
                before.Lay(areas);
            return;
        }
        if (Display.TakeShown() is not { } last)
            return;
        // The picture holds what was left of that.
        before?.Node.DestroyNow();
        var canvas = Canvas.Create("Dissolve", SortOrder);
        canvas.OnlyForTheEye = true;
        var dissolve = canvas.Node.Add(new Dissolve(last, canvas.Node.Add<OpacityGroup>()));
        dissolve.Lay(areas);
        dissolve.OnTick();
    }

    void Lay((Rect, float)[] areas)
    {
        this.areas = areas;
        foreach (var old in Node.Children.ToArray())
            old.DestroyNow();
        foreach (var (area, share) in areas)
        {
            var uv = new Rect(area.Min / Screen.Size, area.Size / Screen.Size);
            var rect = UiKit.Fill(UiKit.NewRect("last frame", Node.Get<Canvas>()!));
            (rect.AnchorMin, rect.AnchorMax) = (uv.Min, uv.Max);
            rect.Node.Add(new Picture { Texture = last, Uv = uv, Colour = Colour.White.WithAlpha(share) });
        }
    }

    protected override void OnTick()
    {
        left -= (Clock.Frame <= begunIn + 1 ? MathF.Min(Clock.UnscaledDelta, LongestFirstStep) : Clock.UnscaledDelta) / Seconds;
        // Colours blend as light, in which the old picture would long seem to stay and then jump away.
        group.Opacity = left * left;
        if (left <= 0 || (last.Width, last.Height) != (Screen.Width, Screen.Height))
            Node.DestroyNow();
    }

    protected override void OnDestroyed() => last.Destroy();
}
