namespace Velmora.Shop;

// The scenes that play at the counter: which one runs, what a tap does to it, and how it is ended.
public sealed partial class Counter
{
    /// <summary>For so many seconds a parcel that has begun to wait takes no tap: that is still one meant for the talk.</summary>
    public const float BoxLock = 0.35f;

    static readonly Colour NoteColour = Colour.Hex(0xFF8A1E);

    /// <summary>Told when the parcel begins to wait for its tap, and when it stops.</summary>
    public Action<bool>? onBoxWait;

    /// <summary>A scene that began under another number is stale.</summary>
    internal int gen;

    internal bool skipping, afterTalk;
    internal Gate skipGate = new(), abortGate = new();

    /// <summary>The customer, the parcel and the unwrapped device that a hand-back left at the counter.</summary>
    internal (Cut Cut, Parcel Parcel, Showpiece? Showpiece)? back;

    /// <summary>What the customer is leaving with.</summary>
    Armful? armful;

    bool leaving;

    /// <summary>What its owner left to the shop.</summary>
    Showpiece? gift;

    /// <summary>Lets go of the gift's job, which is over.</summary>
    Action? releaseGift;

    /// <summary>The shop is shown although nobody comes.</summary>
    bool quiet;

    Action? tapToOpen;
    Parcel? waitBox;
    double boxWaitAt;

    /// <summary>
    /// The parcel that is on its way to the bench, since when, and whether the player has tapped meanwhile. It then opens as soon as it may:
    /// wherever that tap was, nothing else can be meant. Only right after the talk, one beside the parcel was still meant for that.
    /// </summary>
    (Parcel Parcel, double Since, bool Tapped)? coming;

    /// <summary>The opened parcel stays a while, for a picture.</summary>
    public static bool HoldOpenBox => Switches.Has("-openboxshot");

    public bool Playing { get; internal set; }
    public string Beat { get; internal set; } = "";
    public bool BoxOpenHeld { get; internal set; }

    /// <summary>What its owner left to the shop stands on the ledge.</summary>
    public bool HasGift => gift is { Shown: true };

    public bool BoxWaiting => tapToOpen != null;
    public bool StandsStill => Playing && Beat is "boxwait" or "ready";

    /// <summary>Where to tap the parcel, while it waits for that.</summary>
    public Vector2? ParcelStage =>
        BoxWaiting && waitBox is { root.Alive: true } box ? W.Project(box.root.Position + Vector3.Up * box.h / 2) : null;

    /// <summary>A customer brings a parcel and talks; it goes to the bench, waits for a tap, and gives up the device.</summary>
    /// <param name="shown">Ends when nothing covers the counter any more.</param>
    /// <param name="ready">Ends when the device can be worked on.</param>
    public TweenTask Play(
        JobInfo job, Node? device, Func<TweenTask?>? talk, TweenTask? shown, string? arrivePose, string? handoverPose, TweenTask? ready)
    {
        Abort();
        Leave();
        (Beat, skipping, Playing, afterTalk) = ("", false, true, false);
        return new Arrival(this, job, device, ready).Play(talk, shown, arrivePose, handoverPose);
    }

    /// <summary>The device is packed and goes to its owner, who stays at the counter until <see cref="Leave"/>.</summary>
    /// <param name="along">What else goes into the parcel.</param>
    /// <param name="found">
    /// What was inside a mended device: its owner unwraps both, and they stand on the counter as long as the owner does. None for a device
    /// that wasn't mended.
    /// </param>
    public TweenTask HandBack(JobInfo job, Node? device, string? pose, IEnumerable<Node?>? along, IReadOnlyList<Keepsake>? found = null)
    {
        // First, so that a hand-back still under way runs to its end and is cleared like any other.
        skipGate.Fire();
        Leave();
        (Beat, Playing, skipping, skipGate) = ("handback", true, false, new Gate());
        return new Handover(this, job, device, found).Play(pose ?? "happy", along ?? []);
    }

    /// <param name="leaveDevice">A mended device stays, and is put in the window.</param>
    public async TweenTask WalkOff(bool leaveDevice = false)
    {
        if (back is not var (cut, parcel, showpiece) || leaving)
            return;
        leaving = true;
        if (leaveDevice && showpiece != null)
        {
            (gift, back) = (showpiece, (cut, parcel, null));
            await Customers.WalkOff(cut, tw, armful: null);
            if (gift == showpiece)
                await showpiece.GoToWindow(tw);
            return;
        }
        if (showpiece != null)
            await Take(showpiece, cut);
        if (back?.Cut != cut)
            return;
        armful = new Armful(cut, W.cam.Node.Position, root, showpiece?.Carried ?? [parcel.root]);
        await Customers.WalkOff(cut, tw, armful);
        armful?.Hide();
        showpiece?.GoOut();
    }

    async TweenTask Take(Showpiece showpiece, Cut owner)
    {
        await showpiece.SlipIn(tw);
        // In a tall window there is no room for its owner where it stands.
        if (back?.Cut == owner && W.Wide)
            await showpiece.Fetch(owner, tw);
        if (back?.Cut != owner)
            return;
        SetPose(CastArt.Carrying);
        GameAudio.Play("lift");
        await showpiece.GoTo(owner, tw);
    }

    /// <summary>From now on the gift stands in the window whenever nobody comes, until <see cref="DropGift"/>.</summary>
    /// <param name="release">Lets go of its job.</param>
    public void KeepGift(Action release)
    {
        gift?.LeaveJob();
        releaseGift = release;
    }

    /// <summary>The same for what was left when the game was last open.</summary>
    public void FetchGift(int job)
    {
        if (MendedDevice.Load(job) is not var (device, release))
            return;
        gift = new Showpiece(this, device, [], Maths.LookRotation(-W.benchPos, Vector3.Up));
        KeepGift(release);
    }

    public void DropGift()
    {
        releaseGift?.Invoke();
        gift?.PutAway();
        (gift, releaseGift) = (null, null);
    }

    /// <summary>The shop without a customer, until <see cref="Leave"/>, with what was left to it.</summary>
    public void ShowShop()
    {
        if (back != null || quiet)
            return;
        quiet = true;
        gift?.Shown = true;
        Room.Build();
        Room.Show(true);
        FaceCounter();
    }

    public void Leave()
    {
        if (back is var (cut, parcel, showpiece))
        {
            armful?.PutDown();
            showpiece?.PutAway();
            Customers.KillCut(cut);
            parcel.Kill();
        }
        else if (!quiet)
        {
            return;
        }
        (back, armful, leaving, quiet) = (null, null, false, false);
        if (releaseGift == null)
            DropGift();
        gift?.Shown = false;
        Room.Show(false);
        FaceBench();
    }

    /// <summary>Ends the scene that is playing, at once, with the camera over the bench and the device in sight.</summary>
    public void Cancel()
    {
        if (!Playing)
            return;
        (Playing, skipping) = (false, false);
        Customers.poseCut = null;
        Room.Show(false);
        FaceBench();
        // Last, because whoever awaits the scene goes on inside this call, and may begin the next.
        Abort();
    }

    /// <summary>Opens the waiting parcel, or skips the customer's entrance. False when no scene plays.</summary>
    public bool Tap(Vector2 stage)
    {
        if (!Playing)
            return false;
        if (tapToOpen is { } open)
        {
            // The second click of one that skipped the entrance isn't meant for the parcel.
            if ((skipping && Clock.Real - boxWaitAt < BoxLock) || !Opens(stage))
                return true;
            tapToOpen = null;
            open();
        }
        else if (coming is var (parcel, since, tapped))
        {
            coming = (parcel, since, tapped || Clock.Real - since > BoxLock || parcel.IsHitBy(W.RayAt(stage.X, stage.Y)));
        }
        else if (!afterTalk)
        {
            skipping = true;
            skipGate.Fire();
        }
        return true;
    }

    const float Rocks = 0.7f;

    /// <summary>Whoever clicks a thing in the shop wants to see it answer, and nothing else.</summary>
    public bool RockAt(Vector2 stage)
    {
        const float NoteSize = 0.9f;
        const int Notes = 3;
        if (!facesCounter)
            return false;
        if (Room.LooseThingAt(W.RayAt(stage.X, stage.Y), Customers.StandBefore) is not var (thing, sound))
            return RockOnDesk(stage);
        GameAudio.Play(sound);
        LookScene.Instance?.Wobble(thing, Rocks);
        var box = WorldFx.BoundsOf(thing);
        if (sound == "lampSwitch")
            Room.SwitchLamp(thing);
        else if (sound is not ("bell" or "tune"))
            WorldFx.Sparkle(box.Centre with { Y = box.Max.Y }, new Colour(1, 0.93f, 0.7f), 6, 0.6f * box.Size.Length());
        for (int note = 0; note < Notes && sound is ("bell" or "tune"); note++)
        {
            var way = new Vector3(note - 1, 1.8f - 0.3f * note, 0);
            WorldFx.Note(box.Centre with { Y = box.Max.Y }, NoteSize, NoteColour, life: 1.8f, way, note, swayAmp: 0.2f, swayHz: 1, glow: 0.2f);
        }
        return true;
    }

    static bool RockOnDesk(Vector2 stage)
    {
        if (LookScene.Instance is not { } desk || desk.PropAt(stage.X, stage.Y) is not { } prop)
            return false;
        bool isLamp = prop.Name == "lamp";
        if (isLamp)
            desk.LampLit = !desk.LampLit;
        GameAudio.Play(isLamp ? "lampSwitch" : "tap");
        desk.Wobble(prop, Rocks);
        return true;
    }

    /// <summary>The parcel's label looks like a button, so it is one.</summary>
    bool Opens(Vector2 stage) => waitBox?.IsHitBy(W.RayAt(stage.X, stage.Y)) == true || Label.Box?.Contains(stage) == true;

    internal void ParcelComes(Parcel parcel) => coming = (parcel, Clock.Real, false);

    internal void BeginBoxWait(Parcel parcel, Action open)
    {
        bool tapped = coming is { Tapped: true };
        coming = null;
        if (tapped)
        {
            open();
            return;
        }
        (tapToOpen, waitBox, boxWaitAt) = (open, parcel, Clock.Real);
        onBoxWait?.Invoke(true);
        Label.Show(true);
    }

    internal void EndBoxWait()
    {
        Label.ShowWaitDots(false);
        Label.Show(false);
        if (waitBox == null)
            return;
        (tapToOpen, waitBox) = (null, null);
        onBoxWait?.Invoke(false);
    }

    /// <summary>Makes the running scene stale and wakes it, so that it clears away what it has made.</summary>
    void Abort()
    {
        gen++;
        BoxOpenHeld = false;
        coming = null;
        Hidden.Reveal();
        EndBoxWait();
        var (aborted, skipped) = (abortGate, skipGate);
        (abortGate, skipGate) = (new Gate(), new Gate());
        aborted.Fire();
        skipped.Fire();
    }
}
