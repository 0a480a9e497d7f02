/*
 * Builds a bench with job 0 and a hand-driven counter and talk box, for scenes to derive from.
 * OpenShop must run first: it fills Bench, Counter and Talk, which Arrive needs. After that, time
 * passes only through Rig, whose frames reach the counter and then the talk by way of the bench's
 * onFrame.
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>A bench with its first job and a counter, which the scene plays by hand.</summary>
abstract class CounterExhibit : Exhibit
{
    protected static readonly JobInfo Job = new() { who = "zoe" };

    protected BenchGame Bench { get; private set; } = null!;
    protected Counter Counter { get; private set; } = null!;
    protected TalkBox Talk { get; private set; } = null!;

    protected void OpenShop()
    {
        Bench = BenchScene.Build();
        Bench.externalStart = true;
        Bench.Boot(Screen.Width, Screen.Height);
        Bench.StartJob(0);
        (Counter, Talk) = (new Counter(Bench), new TalkBox());
        // Counter is read at each call, so the bench is held for as long as the counter plays.
        Bench.Flow = new StandInFlow { Holds = () => Counter.Playing };
        Bench.onFrame = dt =>
        {
            Counter.Tick(dt);
            Talk.Tick();
            Counter.PlaceRoomProps(Bench.deskProps!.Find("lamp"), Bench.deskProps.Find("mug"), Counter.NeedsDesk, dt);
        };
        Rig.Frames(2);
        UiLayer.all.ForEach(layer => layer.Shown = false);
        Counter.SetTime(8.25f, 1);
    }

    /// <summary>
    /// Returns the running task without waiting; the talk starts only when the counter calls
    /// Request.
    /// </summary>
    protected TweenTask Arrive(string line = "Morning! My radio went quiet. Could you take a look inside?", bool skippable = false)
    {
        TweenTask Request() => Talk.Talk([new TalkLine { said = line }], "zoe", _ => "Zoe", null, skippable);
        return Counter.Play(Job, Bench.Level!.device, Request, shown: null, "neutral", "happy", ready: null);
    }

    /// <summary>Adds a frame to the strip after each of so many equal waits.</summary>
    protected void Film(int frames, double seconds)
    {
        for (int frame = 0; frame < frames; frame++)
        {
            Rig.Seconds(seconds);
            AddToStrip();
        }
    }
}
