using GameTests;
using Testing;

namespace Look;

/// <summary>
/// "last-dirt-PART": what is left of the dirt once the meter has passed 85 %, as it is, as it glows by itself through half a breath, and as it does
/// for who asks. It must never pass for clean, whatever the part's colour.
/// </summary>
sealed class LastDirtScene(int job, string part) : Exhibit
{
    public LastDirtScene() : this(2, "shade") { }

    public override string Name => $"last-dirt-{part}";

    public override IEnumerable<Exhibit> Variants =>
    [
        new LastDirtScene(), new LastDirtScene(2, "stand"), new LastDirtScene(1, "bells"), new LastDirtScene(9, "horn"),
        new LastDirtScene(12, "cabinet"), new LastDirtScene(27, "frame"),
        new LastDirtScene(7, "tray"), new LastDirtScene(7, "belly"),
    ];

    protected override int StripColumns => 5;

    protected override void Show()
    {
        var level = CleanBench.Open(job);
        var layer = level.Cleaning.DirtOf(level.Fetch(part))!;
        var hand = level.TakeTool();
        var cleaning = Routines.Start(new ScriptedPlayer(level, hand).Play(enough: () => Cleaning.ShownLeft(layer) < 0.13f));
        Rig.Until(() => Cleaning.ShownLeft(layer) < 0.13f, seconds: CleanVerdict.WayOut);
        cleaning.Stop();
        hand.LetGo();
        Rig.Seconds(0.5);
        layer.Glint(0, Vector3.Zero, 0, 1);
        AddToStrip(CleaningScene.Middle(Scale));
        for (int moment = 0; moment < 3; moment++)
        {
            Rig.Seconds(0.45);
            AddToStrip(CleaningScene.Middle(Scale));
        }
        layer.Glint(2.2f, Vector3.Zero, 0, 1);
        AddToStrip(CleaningScene.Middle(Scale));
    }
}
