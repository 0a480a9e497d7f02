namespace Velmora.Bench;

/// <summary>
/// A light that runs over a part again and again while the player rests. It stays with the part between two runs, because a frame
/// in which nothing happens allocates nothing.
/// </summary>
public sealed class HintSweep(Level level) : Topic(level)
{
    readonly List<Node> twins = [];
    Part? part;
    Material? band;
    Shine.Streak streak;
    Blink? blink;
    float began, seconds;

    /// <summary>Pulses of the part's glow that go with the light.</summary>
    public readonly record struct Blink(float Seconds, int Pulses, float Strength);

    public void Run(Part part, float seconds, Blink? blink = null)
    {
        var shine = level.Cleaning.Shine;
        EndBlink();
        if (shine.StreakOf(part.obj) is not { } streak)
            return;
        if (part != this.part || twins.Exists(static twin => !twin.Alive))
        {
            Drop();
            shine.Lay(part.obj, streak, band ??= shine.NewBand(), twins);
        }
        (this.part, this.streak, this.seconds, this.blink, began) = (part, streak, seconds, blink, level.time);
        Shine.Aim(band, streak);
        Show(true);
    }

    /// <param name="resting">The player still does nothing, so the light may soon run again.</param>
    public void Tick(bool resting)
    {
        if (part == null)
            return;
        float passed = level.time - began;
        if (blink is { } pulses)
        {
            level.Cues.FlashAt(part, Cues.Gold, MathF.Min(passed / pulses.Seconds, 1), pulses.Pulses, pulses.Strength);
            if (passed >= pulses.Seconds)
                blink = null;
        }
        if (passed < seconds)
            Shine.Move(band, streak, Ease.InOutCubic(passed / seconds));
        else if (resting)
            Show(false);
        else if (blink == null)
            Drop();
    }

    void Show(bool shown)
    {
        foreach (var twin in twins)
            twin.Active = shown;
    }

    void EndBlink()
    {
        if (blink is { } pulses)
            level.Cues.FlashAt(part!, Cues.Gold, 1, pulses.Pulses, pulses.Strength);
        blink = null;
    }

    void Drop()
    {
        twins.ForEach(static twin => twin.DestroyNow());
        twins.Clear();
        part = null;
    }
}
