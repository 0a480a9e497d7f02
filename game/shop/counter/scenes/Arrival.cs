/*
 * Plays the opening of a job as one long sequence: the customer appears, sets the parcel on the
 * ledge and talks, the parcel is carried to the bench and waits for a tap, then it opens and the
 * device rises out of it. Play awaits one step after another and asks Stale between them, so an
 * opening that has been overtaken stops early. Whatever way it ends, End clears parcel and
 * customer away and gives the counter back only if the scene is not stale. The steps share
 * onCounter and onMat, which SetDown and CarryToBench set for those after them.
 */
using System.Diagnostics;

namespace Velmora.Shop;

/// <summary>A job's opening, from the shop's bell to the device on its place over the mat.</summary>
sealed class Arrival(Counter counter, JobInfo job, Node? device, TweenTask? ready) : CounterScene(counter, job)
{
    /// <summary>
    /// About -14.3 degrees; CarryToBench turns it back to 0.
    /// </summary>
    const float LedgeTurn = -0.25f * Maths.RadToDeg;

    /// <summary>
    /// Taken once, so the scene goes on listening to the gate it was made with, even if the counter
    /// gets another.
    /// </summary>
    readonly Gate aborted = counter.abortGate;

    Cut? cut;
    Parcel parcel = null!;
    (Vector3 Position, Quaternion Rotation, float Scale) home;
    Vector3 onCounter, onMat;
    /// <summary>
    /// waiting keeps Rock going, landed lets the knock sound once, and ended tells End that the
    /// whole sequence was played.
    /// </summary>
    bool waiting, landed, ended;

    bool NotReady => ready is { IsCompleted: false } && !Stale;
    /// <summary>
    /// Means nothing until CarryToBench has set onMat.
    /// </summary>
    Vector3 Lid => onMat + Vector3.Up * parcel.h;

    public async TweenTask Play(Func<TweenTask?>? talk, TweenTask? shown, string? arrivePose, string? handoverPose)
    {
        try
        {
            counter.Room.Build();
            counter.Room.Show(true);
            counter.FaceCounter();
            counter.Hidden.Hide(device);
            counter.Customers.poseCut = cut = counter.Customers.CustomerCut(job, arrivePose);
            parcel = ParcelBox.CardboardBox(radius, counter.root, counter.ContentsPicture(mended: false));
            parcel.Visible = false;
            await aborted.Race(shown);
            if (Stale)
                return;

            counter.Beat = "arrive";
            await Appear(cut);
            await Wait(0.2f);
            if (Stale)
                return;

            counter.Beat = "ledge";
            parcel.Visible = true;
            parcel.Tie(1);
            await SetDown();
            await (talk == null || Stale ? Wait(1.1f) : aborted.Race(talk()));
            if (Stale)
                return;

            (counter.afterTalk, counter.skipping) = (true, false);
            // A fresh gate, so that a skip during the arrival or the talk does not end the wait
            // for the tap too.
            skipped = counter.skipGate = new Gate();
            if (talk != null && handoverPose != null)
                counter.SetPose(handoverPose);
            counter.ParcelComes(parcel);
            await CarryToBench();
            await WaitForTap();
            // WaitForTap returns at once when Done, without asking whether the job is ready. The
            // parcel must still not open before it is.
            if (NotReady)
                await WaitReady(dots: false);
            await Unpack();
            if (Stale)
                return;

            await Rise();
            ended = true;
        }
        finally
        {
            End();
        }
    }

    void End()
    {
        parcel?.Kill();
        counter.Customers.KillCut(cut);
        // A rise that was broken off leaves the device small, turned and in mid-air, so its noted
        // pose is put back even when the scene is stale.
        if (home.Scale != 0 && device.Exists())
            (device.Position, device.Rotation, device.LocalScale) = (home.Position, home.Rotation, new Vector3(home.Scale));
        if (Stale)
            return;
        // The early returns in Play all follow from Stale, so an unfinished scene that gets here
        // was most likely ended by an exception.
        if (!ended)
        {
            counter.Cancel();
            return;
        }
        counter.FaceBench();
        counter.Room.Show(false);
        (counter.Playing, counter.skipping) = (false, false);
    }

    async TweenTask SetDown()
    {
        onCounter = OnLedge(job.@short ? Chance.Between(38, 42) : Chance.Between(30, 42), back: 2);
        var behind = BehindLedge(onCounter, parcel, cut!);
        parcel.Place(behind, LedgeSize, LedgeTurn);
        await Run(0.55f, k => parcel.root.Position = Showpiece.BehindLedge(onCounter, behind, 1 - k) + Vector3.Up * 0.3f * Arch(k));
        parcel.root.Position = onCounter;
        Knock();
        await Run(0.35f, k => parcel.Squash((1 - 0.5f * k) * Arch(k) * 0.06f, bulge: 0.5f, LedgeSize), Ease.Linear);
        parcel.Place(onCounter, LedgeSize, LedgeTurn);
    }

    async TweenTask CarryToBench()
    {
        counter.Beat = "tilt";
        GameAudio.Play("slide", 1);
        // The parcel's place is worked out from the hidden device, or from the origin if there is
        // none.
        onMat = UnderOnMat(device.IfAlive()?.Position ?? Vector3.Zero);
        var slide = counter.Slide(toCounter: false);
        await Run(1, k =>
        {
            slide(k);
            parcel.Place(Carried(onCounter, onMat, k), float.Lerp(LedgeSize, 1, k), LedgeTurn * (1 - k));
            counter.Customers.FitClip(cut);
        });
        if (Stale)
            return;
        parcel.Place(onMat);
        Sound("box_thud");
        Quality.CounterUp(false);
    }

    async TweenTask WaitForTap()
    {
        if (Done)
            return;
        (counter.Beat, waiting) = ("boxwait", true);
        var tapped = new TweenTask();
        counter.BeginBoxWait(parcel, tapped.Resolve);
        // Not awaited: it hops beside the wait and stops by itself once waiting is false.
        _ = Rock();
        await Await.Race(tapped, skipped.Wait(), aborted.Wait());
        // A tap can come before the job is ready. Waiting is still true here, so the box goes on
        // hopping under the dots.
        if (NotReady)
            await WaitReady(dots: true);
        waiting = false;
        if (Stale)
            return;
        counter.EndBoxWait();
        // Rock may have been stopped in the middle of a hop, so the box is set straight again.
        parcel.Place(onMat);
    }

    async TweenTask WaitReady(bool dots)
    {
        counter.Beat = "ready";
        if (dots && !counter.Label.Shown)
            counter.Label.Show(true);
        var watch = Stopwatch.StartNew();
        counter.Label.ShowWaitDots(dots);
        await aborted.Race(ready);
        counter.Label.ShowWaitDots(false);
        Log.Info($"[counter] the box waited {watch.ElapsedMilliseconds} ms for the job to be ready{(dots ? " (tapped)" : "")}");
    }

    /// <summary>Something in the parcel wants out: now and then it hops.</summary>
    async TweenTask Rock()
    {
        bool Waits() => waiting && !Done && parcel.root.Alive;
        while (Waits())
        {
            // The hop comes down at k = 0.55, which is 0.55 * 0.9 = 0.495 seconds in, so the thud
            // at 0.5 meets the landing.
            _ = counter.tw.Wait(0.5f).Then(() =>
            {
                if (Waits())
                    Sound("box_thud");
            });
            await counter.tw.Run(0.9f, k =>
            {
                if (Waits())
                    Hop(k);
            }, Ease.Linear);
            if (Waits())
                await counter.tw.Wait(Chance.Between(2.8f, 4));
        }
    }

    void Hop(float k)
    {
        float flight = Arch(Maths.InverseLerp(0.15f, 0.55f, k)), settling = Maths.InverseLerp(0.55f, 1, k);
        // Three phases: a crouch until 0.15, a stretch in flight until 0.55, where the sign turns,
        // and then a squash that dies away as it settles.
        float squash = k < 0.15f ? 0.08f * Arch(k / 0.3f) : k < 0.55f ? -0.07f * flight : (1 - settling) * 0.07f * Arch(2 * settling);
        parcel.root.Position = onMat + Vector3.Up * flight * parcel.h * 0.16f;
        parcel.root.Rotation = Maths.Euler(0, 0, (1 - k) * -0.03f * Arch(2 * k) * Maths.RadToDeg);
        parcel.Squash(squash, bulge: 0.6f);
    }

    async TweenTask Unpack()
    {
        if (Stale)
            return;
        counter.Beat = "open";
        Sound("SFX_Open_Card_Box");
        // The tie is loosened to 0.751 here, and the next run takes it on from 0.75 without a
        // visible jump. There it is gone at k = 0.55, while the lid begins to open at 0.08.
        await Run(0.3f, k => parcel.Tie(1 - 0.249f * k));
        Peanuts(Lid, 26, burst: 1.5f);
        await Run(0.4f, k =>
        {
            parcel.Tie(0.75f - 0.75f * MathF.Min(1, k / 0.55f));
            parcel.Open(MathF.Max(0, (k - 0.08f) / 0.92f));
            parcel.Squash(-0.07f * Arch(MathF.Min(1, 2.2f * k)), bulge: 0.5f);
        }, Ease.Linear);
        parcel.Tie(0);
        parcel.Open(1);
        parcel.Place(onMat);

        if (Counter.HoldOpenBox && !Done)
        {
            counter.BoxOpenHeld = true;
            await Wait(2.5f);
            counter.BoxOpenHeld = false;
        }
        if (!Done)
            counter.Sparks.Sparkle(Lid, Colour.Hex(0xFFE7A8), 22, 0.9f * radius);
    }

    TweenTask Rise()
    {
        counter.Hidden.Reveal();
        // Asked only now: a window that changed its size meanwhile has given the device another place.
        if (device.Exists())
            (home, device.Active) = ((device.Position, device.Rotation, device.LocalScale.X), true);
        Sound("whoosh");
        Sound("unbox");
        Peanuts(Lid, 20, burst: 1.2f);
        counter.Beat = "rise";
        // Puts the device small into the box at once, so that it is not seen at its final place
        // before the run begins.
        LiftDevice(0);
        return Run(0.95f, k =>
        {
            if (k > 0.62f && !landed)
            {
                landed = true;
                Knock();
            }
            LiftDevice(k);
            PopParcel(Maths.InverseLerp(0.12f, 1, k));
        }, Ease.Linear);
    }

    void LiftDevice(float k)
    {
        if (!device.Exists())
            return;
        // The way up takes the first 38 percent and the way down the rest. Size goes from 0.3 of
        // home to 1.05 at the peak and ends at 1; the full turn is over at 0.75, where it matches
        // the home rotation again.
        float rising = Ease.OutCubic(MathF.Min(1, k / 0.38f)), falling = Maths.InverseLerp(0.38f, 1, k);
        Vector3 inBox = onMat + Vector3.Up * 0.4f * parcel.h, peak = Lid + Vector3.Up * 0.8f * radius;
        device.Position = Vector3.Lerp(Vector3.Lerp(inBox, peak, rising), home.Position, Bounce(falling));
        device.LocalScale = new Vector3(home.Scale * (0.3f + 0.75f * rising - 0.05f * falling));
        device.Rotation = Maths.AngleAxis(-360 * Ease.InOutCubic(MathF.Min(1, k / 0.75f)), Vector3.Up) * home.Rotation;
    }

    /// <summary>The empty box crouches, hops, lands, and shrinks to nothing.</summary>
    void PopParcel(float d)
    {
        const float Gone = 0.94f;
        float hop = Maths.InverseLerp(0.14f, 0.46f, d);
        var (squash, bulge) = d switch
        {
            < 0.14f => (0.2f * Arch(d / 0.28f), 0.6f),
            < 0.46f => (-0.16f * Arch(MathF.Min(1, 1.6f * hop)), 0.45f),
            _ => (0.22f * Arch(Maths.InverseLerp(0.46f, 0.6f, d)), 0.14f / 0.22f),
        };
        // Both branches give 0.82 at d = 0.78, so the size does not jump; it reaches 0 at Gone,
        // and the floor of 0.001 below keeps the scale from being zero.
        float size = d < 0.78f
            ? 1 - 0.18f * Ease.OutCubic(Maths.InverseLerp(0.6f, 0.78f, d))
            : 0.82f * (1 - Ease.InCubic(Maths.InverseLerp(0.78f, Gone, d)));
        parcel.root.Position = onMat + Vector3.Up * Arch(hop) * parcel.h * 0.55f;
        parcel.Squash(squash, bulge, MathF.Max(size, 0.001f));
        // Visible is switched off just after this, so the sparkle comes in the first frame past
        // Gone and not again.
        if (d >= Gone && parcel.Visible)
            counter.Sparks.Sparkle(onMat + Vector3.Up * parcel.h / 2, Colour.Hex(0xFFF1D0), 12, 1.6f);
        parcel.Visible = d < Gone;
    }
}
