/*
 * Films one cleaning tool on a dirty part, in ten pictures. The scene makes the first strokes with
 * its own hand, then passes that hand to a scripted player, which goes on until the part has no
 * dirt. Frame crops each picture through Middle.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>One tool at work, from its first stroke to the gleam. The scripted player finishes what the scene begins.</summary>
sealed class CleaningScene(string tool, int job) : Exhibit
{
    public CleaningScene() : this("brush", 0) { }

    public override string Name => $"clean-{tool}";

    /// <summary>
    /// Pairs each tool with a job that is opened for it; Zip stops at the shorter list.
    /// </summary>
    public override IEnumerable<Exhibit> Variants =>
        CleanBench.ToolNames.Zip([0, 2, 3, 4, 4, 4, 1], (name, at) => new CleaningScene(name, at));

    protected override int StripColumns => 5;

    protected override void Show()
    {
        var level = CleanBench.Open(job, tool);
        var part = level.Fetch();
        Frame();
        var hand = level.TakeTool();
        hand.Sweep(level.OnPart(-0.75f, 0.05f), 8);
        hand.Sweep(level.OnPart(0, -0.05f), 16);
        Frame();
        hand.Sweep(level.OnPart(0.45f, -0.1f), 10);
        Frame();
        // Strokes alternate between -0.35 and 0.3 across the part, and the fifth ends on the left.
        for (int stroke = 0; stroke < 5; stroke++)
            hand.Sweep(level.OnPart(stroke % 2 == 0 ? -0.35f : 0.3f, 0.3f), 9);
        Frame();
        hand.LetGo();

        Routines.Start(new ScriptedPlayer(level, hand).Play(enough: () => !part.HasDirt));
        // The second case ends the wait if the cleaning is over before a picture of the last dirt
        // could be taken.
        Rig.Until(() => (level.Hands.toolHeld && level.Cleaning.BenchDirt!.Amount() < 0.3f)
            || !level.Cleaning.On, seconds: CleanVerdict.WayOut);
        Frame();
        Rig.Until(() => !level.Cleaning.On, seconds: CleanVerdict.WayOut);
        // These are gaps, not times: the pictures fall 1, 13, 23, 37 and 57 frames after the
        // cleaning ends.
        foreach (int frames in (int[])[1, 12, 10, 14, 20])
        {
            Rig.Frames(frames);
            Frame();
        }
    }

    void Frame() => AddToStrip(Middle(Scale));

    /// <summary>The stage without the band of the HUD.</summary>
    public static Texture Middle(float scale)
    {
        var screen = Rig.Picture();
        var (bottom, height) = ((int)(80 * scale), (int)(610 * scale));
        var middle = new Texture(screen.Width, height);
        // Four bytes a pixel: at scale 1 this skips 80 rows and copies the next 610.
        middle.Write(screen.Pixels.Slice(4 * bottom * screen.Width, 4 * height * screen.Width));
        return middle;
    }
}
