/*
 * Draws each sample four times: in the high tier with an empty materials table, then in the high,
 * medium and low tiers with the real one. The content folders are remembered at the start and put
 * back after each picture with the empty table. Two samples fill a row of eight.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>"look-tables": parts that content/Look/materials.json knows, without it and then with it in the three tiers.</summary>
sealed class LookTablesScene : Exhibit
{
    static readonly Quaternion FaceUp = Maths.Euler(0, 0, 180), Tipped = Maths.Euler(-50, 20, 0);

    static readonly (string Key, string Part, Quaternion Turn)[] Samples =
    [
        ("cdboombox", "disc", Quaternion.Identity),
        ("instantcamera", "lensfront", Tipped),
        ("instantcamera", "lens", Tipped),
        ("bubblemachine", "fan", Tipped),
        ("kittyheadset", "cushionL", Tipped),
        ("musicbox", "drawer", Tipped),
        ("gramophone", "platter", Quaternion.Identity),
        ("oldlamp", "felt", FaceUp),
        ("cottoncandy", "bowl", Quaternion.Identity),
    ];

    public override (int Width, int Height) Size => (320, 300);

    protected override int StripColumns => 8;

    protected override void Show()
    {
        Sample.SetUpDesk();
        var content = Resources.Folders;
        foreach (var (key, part, turn) in Samples)
        {
            SampleBeats.Write("Look/materials", "{}");
            Shoot("high");
            Resources.Folders = content;
            foreach (string tier in (string[])["high", "medium", "low"])
                Shoot(tier);

            // Hides the inherited Shoot: this one adds to the strip instead of saving a file. The
            // sample is built anew each time, after the table and the tier are set.
            void Shoot(string tier)
            {
                Quality.WithoutCard = tier == "low";
                Quality.Apply(tier);
                var sample = new Sample(key, part, turn);
                DeviceLook.SetWear(sample.Dress().Part, 0);
                AddToStrip();
                sample.Stand.DestroyNow();
            }
        }
    }
}
