/*
 * Gives the counter and talk box tests a running shop. The constructor starts job 0, passes clicks
 * that the talk box doesn't want to the counter, and ticks first the counter and then the box in
 * each frame. A test then starts a sequence, moves time on with Rig, and calls ExpectPlainBench to
 * see that all was cleared away.
 */
namespace GameTests;

/// <summary>A bench with a counter and a talk box, for use inside <c>Rig.Run</c>.</summary>
sealed class Shopfront
{
    public readonly BenchGame Bench = TestBench.Boot();
    public readonly Counter Counter;
    public readonly TalkBox Talk;
    public readonly JobInfo Job = new() { who = "zoe" };
    public readonly List<string> Sounds = [];
    public readonly List<bool> BoxWaits = [];

    public Shopfront()
    {
        Bench.StartJob(0);
        (Counter, Talk) = (new Counter(Bench) { onBoxWait = BoxWaits.Add }, new TalkBox());
        (Talk.meansOther, Talk.onClickedAway) = (Counter.RockAt, at => Counter.Tap(at));
        Bench.Flow = new StandInFlow { Holds = () => true };
        Bench.onFrame = dt =>
        {
            Counter.Tick(dt);
            Talk.Tick();
        };
        Rig.Frames();
        // Listening starts after the first frame, so sounds from the start-up are not in the list.
        GameAudio.Heard += Sounds.Add;
    }

    public Node Device => Bench.Level!.device;
    public Node? Parcel => Counter.root.Children.ToList().Find(node => node is { Name: "parcel", Active: true });
    /// <summary>
    /// Being active is not enough: each node must also be on a layer that the bench's camera draws.
    /// </summary>
    public bool DeviceShows => Device.ActiveInScene && Device.Tree().TrueForAll(node => Bench.cam.Sees(node.Layer));

    /// <summary>Lays a file over the shipped content.</summary>
    public static void Replace(string path, string text)
    {
        string file = Files.InData("over", path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
        // The folder goes in front of the others so that its files are found first.
        Resources.Folders = [Files.InData("over"), .. Resources.Folders];
    }

    public TweenTask Arrive(Func<TweenTask?>? talk = null, TweenTask? ready = null, TweenTask? shown = null) =>
        Counter.Play(Job, Device, talk, shown, "worried", "happy", ready);

    public void TapParcel()
    {
        Rig.Until(() => Counter.BoxWaiting);
        Rig.Seconds(0.4);
        Counter.Tap(Counter.ParcelStage!.Value);
    }

    /// <summary>Nothing of the shop is left, and the device can be worked on.</summary>
    public void ExpectPlainBench()
    {
        // Leaves time for whatever is still fading or moving to end.
        Rig.Seconds(2);
        Assert.False(Counter.Playing || Counter.Room.Shown || Counter.BoxWaiting || Counter.Label.Shown || LookPreset.AtCounter);
        Assert.DoesNotContain(Counter.root.Children.ToList(), node => node.Name is "parcel" or "spark" || node.Name.StartsWith("customer"));
        Assert.True(DeviceShows);
        Near.Equal(Bench.World.benchPos, Bench.cam.Node.Position);
        Assert.Equal(Counter.BaseFov, Bench.cam.FieldOfView);
    }
}
