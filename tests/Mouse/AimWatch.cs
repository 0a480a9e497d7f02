namespace Mouse;

/// <summary>
/// Holds a player with a mouse to exact aim: the cursor itself is on each screw that turns, and on the seat of each part that is let go.
/// It knows nothing of how far a held thing rides from a finger.
/// </summary>
public sealed class AimWatch
{
    /// <summary>Stage units: a cursor stands on whole pixels; a carried part is a little enlarged.</summary>
    const float Exactly = 2, Nearly = 4;

    readonly Level level;

    public AimWatch(Level level, ScriptedPlayer player)
    {
        this.level = level;
        player.Reached += Look;
    }

    public int ScrewsOut { get; private set; }
    public int ScrewsIn { get; private set; }
    public int PartsIn { get; private set; }
    public List<string> Misses { get; } = [];

    Vector2 Cursor => level.world.ToStage(Input.MousePosition);

    void Look(string moment)
    {
        switch (moment)
        {
            case "unscrewing" when level.Unscrewing.hold?.p is { } screw:
                ScrewsOut++;
                Check(screw, "the cursor is off the screw", Cursor - level.world.Project(level.DeviceXf(screw, approach: false).pos), Exactly);
                break;
            case "screwing" when level.Screwdriver.drv.fit is { } screw:
                ScrewsIn++;
                Check(screw, "the cursor is off the hole", Cursor - level.world.Project(level.Marks.Ghosts.HoleAt(screw)), Exactly);
                break;
            case "fitting" when level.Carrying.dragging is { } part:
                PartsIn++;
                Check(part, "the cursor is off the seat", Cursor - level.world.Project(level.SeatCentre(part)), Exactly);
                Check(part, "the part is off its seat", level.Carrying.DragOffHome(part), Nearly);
                break;
        }
    }

    void Check(Part part, string fault, Vector2 off, float allowed)
    {
        if (off.Length() > allowed)
            Misses.Add($"{part.Id}: {fault} by {off.Length():0.0}");
    }
}
