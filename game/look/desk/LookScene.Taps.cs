namespace Velmora.Look;

// A prop that is tapped rocks a little.
public sealed partial class LookScene
{
    const float WobbleSeconds = 0.7f;
    const string Dish = "screwdish";

    readonly List<(Node prop, Quaternion rest, float left)> wobbles = [];

    /// <summary>What a tap at this stage point hits: "dish", "prop" for any other, which then rocks, or null.</summary>
    public string? TapDesk(float x, float y)
    {
        if (PropAt(x, y) is not { } prop)
            return OverDish(x, y) ? "dish" : null;
        if (prop.Name == Dish)
            return "dish";
        Wobble(prop, WobbleSeconds);
        return "prop";
    }

    /// <summary>Something on the desk lies at this stage point.</summary>
    public bool OnDesk(float x, float y) => PropAt(x, y) != null || OverDish(x, y);

    /// <summary>The dish has no collider of its own, which would come between a finger and the screws in it.</summary>
    bool OverDish(float x, float y) => game?.Stage is { } world && deskProps?.Find(Dish) is { } dish
        && WorldFx.BoundsOf(dish).IsHitBy(world.RayAt(x, y), out _);

    public Node? PropAt(float x, float y) =>
        game?.Stage?.Pick(x, y).Select(hit => PropOf(hit.Collider?.Node)).FirstOrDefault(static prop => prop != null);

    /// <summary>A stage point is on the round dish itself, and not on the tool beside it.</summary>
    public bool OnDish(float x, float y)
    {
        if (game?.Stage is not { } world || deskProps?.Find(Dish) is not { } dish)
            return false;
        var box = WorldFx.BoundsOf(dish);
        return Vector3.Distance(world.GroundAt(x, y, box.Centre.Y), box.Centre) < box.Extents.X;
    }

    /// <summary>One that rocks already goes on as it is.</summary>
    public void Wobble(Node prop, float seconds)
    {
        if (!wobbles.Exists(wobble => wobble.prop == prop))
            wobbles.Add((prop, prop.LocalRotation, seconds));
    }

    public void TickWobbles(float dt)
    {
        for (int i = wobbles.Count - 1; i >= 0; i--)
        {
            var (prop, rest, left) = wobbles[i] = wobbles[i] with { left = wobbles[i].left - dt };
            if (left <= 0 || !prop.Exists())
            {
                prop.IfAlive()?.LocalRotation = rest;
                wobbles.RemoveAt(i);
                continue;
            }
            float share = left / WobbleSeconds, swing = share * share * MathF.Sin((1 - share) * MathF.PI * 7) * Maths.RadToDeg;
            prop.LocalRotation = rest * Maths.Euler(0.05f * swing, 0, -0.12f * swing);
        }
    }

    Node? PropOf(Node? piece) => piece?.Parent is null ? null : piece.Parent == deskProps ? piece : PropOf(piece.Parent);
}
