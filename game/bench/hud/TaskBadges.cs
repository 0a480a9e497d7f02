namespace Velmora.Bench;

/// <summary>The tiles that rock over the parts that need work. Each frame is one pass: what isn't drawn in it is hidden.</summary>
public sealed class TaskBadges(UiLayer layer, BenchWorld world, List<string> artNames)
{
    const float Edge = 26, MoreStep = 28, RockSeconds = 1.6f;

    readonly Dictionary<string, TaskBadge> badges = [];
    readonly HashSet<string> seen = [];
    float clock;

    /// <summary>How many are on show.</summary>
    public int Count => badges.Values.Count(badge => badge.Shown);

    public void Tick(float dt)
    {
        clock += dt;
        foreach (var badge in badges.Values)
            badge.Tick(dt);
    }

    public void Begin() => seen.Clear();

    /// <param name="anchor">Where a line to the tile starts, when the tile had to move away from its part.</param>
    /// <param name="more">The icons of the work after the next.</param>
    public void Draw(string key, Vector2 at, string icon, string? kind, Vector2? anchor, List<string>? more)
    {
        seen.Add(key);
        var badge = Dressed(key, icon, more);

        bool broken = kind != null ? kind == "broken" : icon is not ("brush" or "sponge") && !SkinIcons.IsSkin(icon);
        badge.Lead(anchor, at with { X = Maths.Clamp(at.X, Edge, world.w - Edge) }, broken);

        float reserve = more is { Count: > 0 } ? MathF.Max(MoreStep * more.Count + 20, badge.Overhang) : 0;
        float rock = Maths.Smooth(0.5f - 0.5f * MathF.Cos(MathF.Tau * clock / RockSeconds));
        float x = at.X < Edge ? Edge : MathF.Min(at.X, world.w - Edge - reserve);
        badge.Show(new Vector2(x, at.Y - 1.76f * rock), degrees: 5 - 10 * rock);
    }

    /// <summary>Paints it without showing it.</summary>
    public void Prepare(string key, string icon, List<string>? more) => Dressed(key, icon, more).Hide();

    public void End()
    {
        foreach (var (key, badge) in badges)
        {
            if (!seen.Contains(key))
                badge.Hide();
        }
    }

    TaskBadge Dressed(string key, string icon, List<string>? more)
    {
        if (!badges.TryGetValue(key, out var badge))
            badges[key] = badge = new TaskBadge(key, layer.stage, linesBelow: badges.Count);
        badge.Dress(icon, more, world.pcStage ? "_pc" : "_phone", artNames);
        return badge;
    }

    public void Clear()
    {
        foreach (var badge in badges.Values)
            badge.Destroy();
        badges.Clear();
    }
}
