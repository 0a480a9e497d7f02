/*
 * Plays a job up to its hand-back, then switches to low quality and compares two enlarged cuttings
 * of the device, one before and one after a run of drawn frames. Afterwards it goes on to the bill
 * or the next level, opens the settings and takes the picture behind them. The console tells both
 * times whether the camera stands still.
 */
using Testing;

namespace Look;

/// <summary>The handed-back device on a software driver, enlarged: as the line comes, and once all has stood still; then behind an open sheet.</summary>
sealed class CounterStillScene(int job) : Exhibit
{
    const int Frames = 40;

    public CounterStillScene() : this(2) { }

    public override string Name => $"counter-still-{job}";
    public override IEnumerable<Exhibit> Variants => new[] { 2, 13 }.Select(static each => new CounterStillScene(each));

    protected override void Show()
    {
        // The exhibit counts jobs from one and the save from zero, so job 2 is stored as 1. It
        // must be set before the startup steps run.
        Velmora.Player.Save.Data.job = job - 1;
        App.RunSteps(Startup.WithStory);
        var flow = GameFlow.Instance!;
        TapUntil(() => flow.StepReady);
        flow.Level!.Shortcuts.CheatWin();
        TapUntil(() => flow.counter.Beat == "handback");
        Rig.Until(() => flow.talk.LineOut);
        Quality.WithoutCard = true;
        Quality.Apply("low");
        Rig.Seconds(1);
        AddToStrip(Device());
        Draw();
        AddToStrip(Device());
        Console.WriteLine($"{Name}: the counter {(flow.game.cam.StandsStill ? "stands still" : "goes on moving")}");

        TapUntil(() => flow.bill.Up || flow.Level is { phase: not Phase.Done });
        flow.bill.Hide();
        flow.settings.Open();
        Rig.Frames(3);
        Draw();
        Shoot("behind");
        Console.WriteLine($"{Name}: the picture behind the sheet {(flow.game.cam.StandsStill ? "is" : "isn't")} complete");

        static void Draw()
        {
            for (int frame = 0; frame < Frames; frame++)
            {
                Rig.Frames();
                Display.Draw();
            }
        }

        void TapUntil(Func<bool> reached) => Rig.Until(() =>
        {
            flow.AutoAdvance();
            return reached();
        }, seconds: 90);
    }

    static Texture Device()
    {
        const int Width = 190, Height = 230, Times = 3, Top = 290;
        // Cuts out 190 by 230 pixels and repeats each one 3 by 3, giving 570 by 690. Columns 0 to
        // 2 all read column 20, and the last, 569, reads 20 + 189 = 209. Height is the constant
        // here, so the picture must be at least 290 + 230 = 520 high.
        var (whole, near) = (Rig.Picture(), new Texture(Width * Times, Height * Times));
        for (int y = 0; y < near.Height; y++)
        {
            for (int x = 0; x < near.Width; x++)
                near.SetPixel(x, y, whole.GetPixel(20 + x / Times, whole.Height - Top - Height + y / Times));
        }
        return near;
    }
}
