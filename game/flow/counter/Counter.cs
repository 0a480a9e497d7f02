/*
 * Lets a job pass the counter without a scene: preparing, walking off and handing back return
 * finished tweens, so a caller that waits on them goes on at once. Only the talk passed to Play
 * can take time. Playing and Beat keep their initial values, so StandsStill and Tap answer false.
 */
namespace Velmora.Flow;

/// <summary>The shop's counter, where a customer brings a device and fetches it again.</summary>
public sealed class Counter(BenchGame game)
{
    public Action<bool>? onBoxWait;

    public static bool HoldOpenBox => Switches.Has("-openboxshot");

    public bool Playing { get; private set; }
    public string Beat { get; private set; } = "";
    public bool BoxOpenHeld { get; private set; }
    public bool BoxWaiting => ParcelStage != null;
    public bool StandsStill => Playing && Beat is "boxwait" or "ready";
    public bool UsesNewRoom => true;
    public Vector2? ParcelStage => null;
    public BenchWorld W => game.World;

    /// <summary>
    /// The wanted pose wins even when it equals the one to avoid: want "smile" with avoid "smile"
    /// still gives "smile", whatever the seed.
    /// </summary>
    public static string PickPose(string? who, string want, string? avoid, int seed) => want;
    public static string? CastId(string? who) => who;
    public static void PlaceRoomProps(Node? lamp, Node? mug, bool on) { }

    public TweenTask Prepare() => TweenTask.Done();
    public TweenTask WalkOff() => TweenTask.Done();
    public TweenTask HandBack(JobInfo job, Node? device, string? pose, IEnumerable<Node?>? along) => TweenTask.Done();

    /// <summary>
    /// Starts the talk at once and returns its tween, without waiting for shown or ready. A null
    /// talk, or one that returns null, yields a finished tween, so the caller always has something
    /// to wait on.
    /// </summary>
    public TweenTask Play(
        JobInfo job, Node? device, Func<TweenTask?>? talk, TweenTask? shown, string? arrivePose, string? handoverPose, TweenTask? ready) =>
        talk?.Invoke() ?? TweenTask.Done();

    public bool Tap(Vector2 stage) => Playing;
    public void Tick(float dt) { }
    public void Cancel() { }
    public void Leave() { }
    public void ReapplyLook() { }
    public void SetPose(string? expr) { }
    public void SetStreet(string? t) { }
    public void SetHour(float hour) { }
    public void SetTime(float hour, int day) { }
}
