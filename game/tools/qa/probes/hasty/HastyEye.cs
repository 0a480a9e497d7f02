namespace Velmora.Tools;

/// <summary>What a player finds to aim at: only what can be seen, and looks as if it could be had. Points are stage points.</summary>
public sealed class HastyEye(Level level, Random dice)
{
    /// <summary>Stage units about a point that must be on the same part, for a hand that is a little off.</summary>
    const float Margin = 5;

    static readonly Vector2[] Beside = [new(Margin, 0), new(-Margin, 0), new(0, Margin), new(0, -Margin)];

    BenchWorld World => level.world;

    /// <summary>Parts that fly off are looked through: the hand has found its aim before.</summary>
    static bool Stays(Part part) => part.inDevice || !part.busy;

    public RayHit? Hit(Vector2 at) => level.Picking.FirstHit(at.X, at.Y, Stays);

    public Part? At(Vector2 at) => Hit(at) is { } hit ? level.colliderPart[hit.Collider] : null;

    /// <summary>Something that isn't a part shows there: a button, a badge, the screwdriver in its slot.</summary>
    public bool Covered(Vector2 at) =>
        at.X < 8 || at.Y < level.hud.FreeFrom(at.X, at.X) || at.X > World.w - 8 || at.Y > World.h - 8 || UiInput.Hit(at) != null
            || level.parts.Exists(part => level.Badges.BadgeOf(part) is { } badge && Vector2.Distance(badge, at) < Badges.BadgeReach + 8)
            || OnSlot(at);

    bool OnSlot(Vector2 at)
    {
        const float Width = 42;
        if (level.driver is not { Shown: true } driver || driver.DockLine() is not var (start, end, _, _))
            return false;
        var (from, to) = (World.Project(start), World.Project(end));
        float along = Maths.Clamp01(Vector2.Dot(at - from, to - from) / (to - from).LengthSquared());
        return Vector2.Distance(at, Vector2.Lerp(from, to, along)) < Width;
    }

    /// <summary>A point of the part that shows, in its own frame, so that the hand can follow it.</summary>
    public Vector3? PointOn(Part part)
    {
        const int Tries = 24;
        var outline = level.StageRectOf(Level.WorldBounds(part));
        Vector3? narrow = null;
        for (int i = 0; i < Tries; i++)
        {
            var at = i == 0 ? outline.Centre : outline.Min + outline.Size * new Vector2(dice.NextSingle(), dice.NextSingle());
            // Nobody means the glass before what shows through it.
            if (Hit(at) is not { } hit || level.colliderPart[hit.Collider] != part || Covered(at)
                || (level.Picking.PointedAt(at.X, at.Y) ?? part) != part)
                continue;
            var own = part.obj.PointToLocal(hit.Point);
            if (Beside.All(aside => At(at + aside) == part))
                return own;
            if (Beside.Count(aside => At(at + aside / 2) == part) >= 3)
                narrow ??= own;
        }
        // Of a screw less may show; any other part is only aimed at where there is room.
        return part.screw ? narrow : null;
    }

    /// <summary>Nothing that could be taken lies so near that the hand may mean it as well.</summary>
    public bool Alone(Vector2 at, Predicate<Part> free)
    {
        const float Near = 13, HoleReach = 34;
        bool holeNear = level.parts.Exists(part => level.Marks.Ghosts.HoleShown(part)
            && Vector2.Distance(World.Project(level.Marks.Ghosts.HoleAt(part)), at) < HoleReach);
        return !holeNear && Enumerable.Range(0, 12).Select(i => At(at + (i % 3 + 1) * Near / 3 * Maths.Direction(MathF.Tau * i / 12)))
            .All(part => part == null || !free(part));
    }

    public Vector2 Now(Part part, Vector3 own) => World.Project(part.obj.PointToWorld(own));

    public bool Shows(Part part, Vector3 own) => Now(part, own) is var at && At(at) == part && !Covered(at);

    public bool HoleShows(Part screw)
    {
        if (!level.Marks.Ghosts.HoleShown(screw) || !level.Marks.Ghosts.HoleReachable(screw))
            return false;
        var hole = level.Marks.Ghosts.HoleAt(screw);
        var at = World.Project(hole);
        return !Covered(at) && At(at) is null or { inDevice: true } && level.Sight.SeatInView(hole);
    }

    /// <summary>The nearest place at which a hand takes nothing, where it could begin to turn the device.</summary>
    public Vector2? BareSpot(Vector2 near)
    {
        const int Columns = 12, Rows = 20;
        return Enumerable.Range(0, Columns * Rows)
            .Select(i => new Vector2(World.w * (i % Columns + 0.5f) / Columns, World.h * (i / Columns + 0.5f) / Rows))
            .OrderBy(at => Vector2.Distance(at, near)).Where(IsBare).Cast<Vector2?>().FirstOrDefault();
    }

    public bool IsBare(Vector2 at)
    {
        const float Clear = 26;
        return !Covered(at) && level.driver?.Hit(at.X, at.Y) != true && LookScene.Instance?.OnDish(at.X, at.Y) != true && At(at) == null
            && Enumerable.Range(0, 8).All(i => At(at + Clear * Maths.Direction(MathF.Tau * i / 8)) == null)
            && level.Picking.TapOutcome(at.X, at.Y, old: false) == "none";
    }
}
