using GameTests;
using Testing;

namespace Look;

/// <summary>
/// "last-dirt-PART": what is left of the dirt after most of it has gone, as it is, as it glows by itself and as it does for who asks. It must
/// never pass for clean, whatever the part's colour.
/// </summary>
sealed class LastDirtScene(int job, string part) : Exhibit
{
    public LastDirtScene() : this(2, "shade") { }

    public override string Name => $"last-dirt-{part}";

    public override IEnumerable<Exhibit> Variants =>
    [
        new LastDirtScene(), new LastDirtScene(2, "stand"), new LastDirtScene(1, "bells"), new LastDirtScene(9, "horn"),
        new LastDirtScene(12, "cabinet"), new LastDirtScene(27, "frame"),
    ];

    protected override int StripColumns => 4;

    protected override void Show()
    {
        var level = CleanBench.Open(job);
        var layer = level.Cleaning.DirtOf(level.Fetch(part))!;
        AddToStrip(CleaningScene.Middle(Scale));
        var hand = level.TakeTool();
        foreach (float y in new[] { -0.4f, 0.4f })
        {
            hand.Sweep(level.OnPart(-0.9f, y), 4);
            hand.Sweep(level.OnPart(0.9f, y), 14);
            hand.Sweep(level.OnPart(-0.9f, y), 14);
        }
        hand.LetGo();
        Rig.Seconds(0.5);
        AddToStrip(CleaningScene.Middle(Scale));
        foreach (float strength in new[] { 0.9f, 2.2f })
        {
            layer.Glint(strength, Vector3.Zero, 0, 1);
            Rig.Frames();
            AddToStrip(CleaningScene.Middle(Scale));
        }
    }
}
