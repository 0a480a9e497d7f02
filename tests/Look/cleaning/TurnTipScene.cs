/*
 * Sweeps the side in view until nothing is left there, lets go of the tool and films the pointer
 * once it starts pointing.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>The hand that shows which way the last of the dirt lies.</summary>
sealed class TurnTipScene : Exhibit
{
    public override string Name => "clean-turn-tip";

    protected override int StripColumns => 6;

    protected override void Show()
    {
        var level = CleanBench.Open(9);
        level.Fetch();
        var hand = level.TakeTool();
        // Rows swing between x -1.2 and 1.2, while y goes from -1 to 0.9 in steps of 0.1 and
        // starts over after 20 rows.
        for (int row = 0; !level.Cleaning.InView.NothingHere && row < 200; row++)
            hand.Sweep(level.OnPart(row % 2 == 0 ? -1.2f : 1.2f, row % 20 / 10f - 1), 12);
        hand.LetGo();
        Rig.Until(() => Pointer.Pointing, seconds: 12);
        for (int frame = 0; frame < 6; frame++)
        {
            AddToStrip(CleaningScene.Middle(Scale));
            Rig.Seconds(0.4);
        }
    }
}
