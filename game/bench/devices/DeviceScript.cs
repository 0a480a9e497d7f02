namespace Velmora.Bench;

/// <summary>What one device does by itself: its script during the work, and its show once it runs. This plain one does nothing.</summary>
public class DeviceScript(Level level) : Topic(level)
{
    /// <summary>By the device's asset key.</summary>
    static readonly Dictionary<string, Func<Level, DeviceScript>> Scripts = new()
    {
        ["bellclock"] = level => new BellClock(level),
        ["brickgame"] = level => new BatteryScreen(level, "bg-screen", Colour.Hex(0x84946C), "battery1", "battery2"),
        ["bubblemachine"] = level => new BubbleMachine(level),
        ["dinorobot"] = level => new DinoRobot(level),
        ["gamingpc"] = level => new GamingPc(level),
        ["miniarcade"] = level => new BatteryScreen(level, "arcade-screen", Colour.Hex(0x1E2638), "battery", "board", "screen"),
        ["oldlamp"] = level => new OldLamp(level),
        ["toaster2"] = level => new Toaster(level),
        ["y2kdigicam"] = level => new SnailCamera(level),
        ["y2kkeyboard"] = level => new FrontPage(level),
        ["yellowphone"] = level => new YellowPhone(level),
    };

    /// <summary>The device is about to turn by itself, or turns: lessons and automatic players wait.</summary>
    public virtual bool DeviceTurning => false;

    /// <summary>How the device stands, while its script moves it to and fro about that.</summary>
    public virtual Quaternion? Rest => null;

    /// <summary>The axis of the world about which alone the hand turns the device now; none for any.</summary>
    public virtual Vector3? TurnsAbout => null;

    /// <summary>The part to hint at before all others that could come out.</summary>
    public virtual Part? FirstToTakeOut => null;

    public static DeviceScript For(Level level) =>
        Scripts.TryGetValue(level.data.AssetKey, out var make) ? make(level) : new DeviceScript(level);

    /// <summary>Changes the model while the job is built, once it has its look.</summary>
    public virtual void Prepare() { }

    /// <summary>The job has been brought back from a memory.</summary>
    public virtual void Recalled() { }

    public virtual void Tick(float dt) { }

    /// <summary>True when something of the device uses up a press at this stage point.</summary>
    public virtual bool Down(float x, float y) => false;

    /// <summary>What is said instead to whoever asks there for something in a part that never comes out.</summary>
    public virtual string? WhyItStays(Part part, Vector2 at) => null;

    /// <summary>What a finished device has to play with, where nobody would look for it.</summary>
    public virtual IEnumerable<Node> Playthings => [];

    /// <summary>Once the device is finished, something of it may answer a press at this stage point.</summary>
    /// <returns>The playthings that the player has thereby found out about; none when nothing answers.</returns>
    public virtual IReadOnlyList<Node> Played(float x, float y) => [];

    /// <summary>The player begins to turn the device.</summary>
    public virtual void TurnedByPlayer() { }

    public virtual void Mended(Part part) { }

    /// <summary>The finale switches the device on.</summary>
    public virtual void PowerOn() { }

    /// <summary>Its owner takes it home, as it should be seen.</summary>
    public virtual void GoHome() { }

    /// <summary>A click on this stage point means that thing, however thin it is.</summary>
    protected bool Near(Node thing, float x, float y)
    {
        const float Reach = 34;
        return Vector2.Distance(world.Project(WorldFx.BoundsOf(thing).Centre), new Vector2(x, y)) < Reach;
    }

    /// <summary>Shows the finale's waves of that picture once more; those of its sounds have none.</summary>
    protected void Waves(string picture)
    {
        foreach (var beat in level.Finale.Timeline.finaleBeats.Where(beat => beat.Kind == "waves" && (beat.Text("tex") ?? "") == picture))
            level.Finale.Timeline.Again(beat);
    }

    protected void RingBell(float from, int strokes, float every)
    {
        for (int stroke = 0; stroke < strokes; stroke++)
        {
            tw.Wait(from + stroke * every).Then(() =>
            {
                if (level.alive)
                    GameAudio.Play("bell");
            });
        }
    }

    /// <summary>Turns a node about one of its own axes by radians that follow the progress, and leaves it as it was.</summary>
    protected TweenTask Rock(Node? node, float seconds, Func<float, float> angle, Vector3 axis)
    {
        if (node == null)
            return TweenTask.Done();
        var rest = node.LocalRotation;
        return tw.Run(seconds, t => node.LocalRotation = t < 1 ? rest * View.Radians(angle(t), axis) : rest, Ease.Linear);
    }
}
