namespace Velmora.UIKit;

/// <summary>The last frame's picture, fading away over the new one: where much comes or goes at once, it does so softly.</summary>
public sealed class Dissolve : Component
{
    const float Seconds = 0.15f;

    /// <summary>The frame that builds what comes is a long one: with it, the fade isn't over yet.</summary>
    const float LongestFirstStep = 1f / 30;

    /// <summary>Above the interface, under the puzzles.</summary>
    const int SortOrder = 29000;

    readonly RenderTarget last;
    readonly Rect[] areas;
    readonly OpacityGroup group;
    readonly int begunIn = Clock.Frame;
    float left = 1;

    Dissolve(RenderTarget last, Rect[] areas, OpacityGroup group) => (this.last, this.areas, this.group) = (last, areas, group);

    static Rect Everywhere => new(Vector2.Zero, Screen.Size);

    /// <summary>To be called in the frame of the change. Where no frame is drawn, it does nothing.</summary>
    public static void Begin() => Begin([Everywhere]);

    /// <summary>Only where something changes, in pixels: what moves elsewhere would be seen twice.</summary>
    public static void Within(params Rect[] areas) => Begin([.. areas.Union(Scene.First<Dissolve>()?.areas ?? [])]);

    /// <summary>Everywhere but where something sets off, in pixels: it would be seen twice.</summary>
    public static void Around(Rect moving)
    {
        var all = Everywhere;
        var hole = Rect.FromCorners(Vector2.Round(moving.Min), Vector2.Round(moving.Max)).Within(all);
        Begin([
            Rect.FromEdges(0, 0, all.XMax, hole.Y), Rect.FromEdges(0, hole.YMax, all.XMax, all.YMax),
            Rect.FromEdges(0, hole.Y, hole.X, hole.YMax), Rect.FromEdges(hole.XMax, hole.Y, all.XMax, hole.YMax),
        ]);
    }

    static void Begin(Rect[] areas)
    {
        if (Display.TakeShown() is not { } last)
            return;
        // The picture holds what was left of that.
        Scene.First<Dissolve>()?.Node.DestroyNow();
        var canvas = Canvas.Create("Dissolve", SortOrder);
        canvas.OnlyForTheEye = true;
        foreach (var area in areas)
        {
            var share = new Rect(area.Min / Screen.Size, area.Size / Screen.Size);
            var rect = UiKit.Fill(UiKit.NewRect("last frame", canvas));
            (rect.AnchorMin, rect.AnchorMax) = (share.Min, share.Max);
            rect.Node.Add(new Picture { Texture = last, Uv = share });
        }
        canvas.Node.Add(new Dissolve(last, areas, canvas.Node.Add<OpacityGroup>())).OnTick();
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
