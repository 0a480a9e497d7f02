/*
 * Rubs a part in three rows, has its dirt layer finished from there, and films it once the layer
 * counts as clean. Pictures of the untouched part and of the finished rubbing come first. Variants
 * are named by part alone, so two jobs with a part of the same name would clash.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>A part that has just been rubbed clean: as it came, at the full meter, and while it becomes new.</summary>
sealed class SpotlessScene(int job, string part) : Exhibit
{
    public SpotlessScene() : this(15, "bowl") { }

    public override string Name => $"spotless-{part}";
    public override IEnumerable<Exhibit> Variants => [new SpotlessScene(), new SpotlessScene(15, "awning"), new SpotlessScene(19, "filter")];

    protected override int StripColumns => 4;

    protected override void Show()
    {
        var level = CleanBench.Open(job);
        var layer = level.Cleaning.DirtOf(level.Fetch(part))!;
        AddToStrip(CleaningScene.Middle(Scale));
        foreach (float y in new[] { -0.5f, -0.2f, 0.1f })
        {
            // The tool is taken up and let go for each row, with half a second's rest after it.
            var hand = level.TakeTool();
            hand.Sweep(level.OnPart(-0.7f, y), 5);
            hand.Sweep(level.OnPart(0.3f, y), 40);
            hand.LetGo();
            Rig.Seconds(0.5);
        }
        AddToStrip(CleaningScene.Middle(Scale));
        layer.Finish(0.97f);
        // The six pictures start from the moment the layer turns clean, not from the call to
        // Finish.
        Rig.Until(() => layer.clean, seconds: 20);
        for (int frame = 0; frame < 6; frame++)
        {
            AddToStrip(CleaningScene.Middle(Scale));
            Rig.Seconds(0.4);
        }
    }
}
