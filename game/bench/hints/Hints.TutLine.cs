namespace Velmora.Bench;

// The lessons' line of text, and where the device stands so that they can keep clear of it.
public sealed partial class Hints
{
    /// <summary>Where a device's own lesson wants the line. It stays at the top of the stage all the same.</summary>
    public float? tutLineTopNow { get; private set; }

    public bool TutLineUp => hud.TutLineOn;

    public bool HeadlineUp => hud.HeadlineShown;

    /// <summary>Something is said, or glows as the answer to a wrong move: a lesson that asks for anything else waits.</summary>
    public bool Answers => answering || (hud.HeadlineShown && !hud.TutLineOn);

    public float TutLineTop => MathF.Min(ModelLow() + 8, world.h - 90);

    public void MoveTutLine(float? top) => tutLineTopNow = top;

    public void TutLine(string text, float seconds) => hud.TutLine(text, seconds, TutLineTop);

    /// <summary>Puts it in the place of any other lesson, but a headline, which may be the answer to a wrong move, is read to its end.</summary>
    public void TeachLine(string text, float seconds)
    {
        if (!TutLineKeep(text, seconds) && (TutLineUp || !hud.HeadlineShown))
            TutLine(text, seconds);
    }

    /// <summary>Keeps the line up for at least this long if it shows this text; false when it doesn't.</summary>
    public bool TutLineKeep(string text, float seconds) => hud.TutLineKeep(text, seconds);

    public void TutLineOff(string? text) => hud.TutLineOff(text);

    /// <summary>Holds the line up with this text, unless another is up.</summary>
    public void HoldLine(string text, float seconds)
    {
        if (!TutLineKeep(text, seconds) && !hud.HeadlineShown)
            TutLine(text, seconds);
    }

    /// <summary>How far down the stage the part on the repair bench reaches, or else the device.</summary>
    public float ModelLow()
    {
        var box = WorldFx.BoundsOf(level.RepairBench.benchPart?.obj.IfAlive() ?? level.device);
        return box.Size == Vector3.Zero ? 0.6f * world.h : level.StageRectOf(box).YMax;
    }

    public Vector2 DeviceScreenCentre() => world.Project(WorldFx.BoundsOf(level.device).Centre);
}
