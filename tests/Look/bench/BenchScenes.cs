using Testing;
using Velmora;
using Velmora.Flow;
using Velmora.Gameplay;

namespace Look;

/// <summary>The first job as the game opens it, and each of its steps.</summary>
sealed class BenchJobScene : Exhibit
{
    protected override void Show()
    {
        App.RunSteps(Startup.Steps);
        var bench = BenchGame.Instance!;
        var level = bench.Level!;
        Economy.Set(340);
        bench.Hud.SetCash(340);
        Rig.Seconds(0.3);
        Shoot("start");

        while (!level.tearDone && level.parts.Count(part => !part.inDevice && !part.screw) < 3)
            Play(level.Remove(level.FindHintPart()!));
        Rig.Seconds(1);
        Shoot("open");

        Play(level.CheatSkipTear());
        Rig.Seconds(1);
        Shoot("badges");

        Play(level.ToBench(level.parts.First(part => part.HasDirt)));
        for (var frame = 0; frame < 30; frame++)
        {
            level.ScrubAt(0, 0, place: true, streak: true);
            Rig.Frames();
        }
        bench.Hud.Headline("Finish this part first", 2);
        Level.ToastMsg("Spotless! ✨", 2000);
        Rig.Seconds(0.4);
        Shoot("rub");

        Play(level.CheatSkipStep());
        Play(level.CheatSkipStep());
        Rig.Until(() => level.finaleT > 0.3f);
        Shoot("done");
    }

    static void Play(TweenTask sequence) => Rig.Until(() => sequence.IsCompleted);
}
