namespace Velmora.Bench;

// The lessons' line of text, and where the device stands so that they can keep clear of it.
public sealed partial class Level
{
    /// <summary>While set, the line stands here instead of at <see cref="TutLineTop"/>.</summary>
    public float? tutLineTopNow;

    public bool TutLineUp => hud.TutLineOn;

    public void TutLine(string text, float seconds) => hud.TutLine(text, seconds, TutLineTop);

    /// <summary>Keeps the line up for at least this long if it shows this text; false when it doesn't.</summary>
    public bool TutLineKeep(string text, float seconds) => hud.TutLineKeep(text, seconds);

    /// <summary>How far down the stage the part on the repair bench reaches, or else the device.</summary>
    public float ModelLow()
    {
        var box = WorldFx.BoundsOf(benchPart?.obj.IfAlive() ?? device);
        return box.Size == Vector3.Zero ? 0.6f * world.h : StageRectOf(box).YMax;
    }

    public Vector2 DeviceScreenCentre() => world.Project(WorldFx.BoundsOf(device).Centre);
}
