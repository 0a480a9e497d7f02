/*
 * Packs the device and what goes along with it into a parcel on the mat, slides that to the
 * counter and brings the customer in, who takes it closed or sees it unwrapped on the ledge. Play
 * runs these steps in order. Skipping ends the waits without playing the remaining frames, so end
 * states are set again afterwards, while a stale scene stops. A finished run leaves its result in
 * counter.back; any other way out goes through Undo.
 */
namespace Velmora.Shop;

/// <summary>A job's end: the device is packed on the bench and pushed over the counter to its owner.</summary>
/// <param name="found">What was inside a mended device, which is unwrapped on the ledge; none when the parcel is taken as it is.</param>
sealed class Handover(Counter counter, JobInfo job, Node? device, IReadOnlyList<Keepsake>? found) : CounterScene(counter, job)
{
    readonly Vector3 onMat = UnderOnMat(device.IfAlive()?.Position ?? Vector3.Zero);

    /// <summary>
    /// Read at construction: Showpiece turns the device by the camera's rotation since then, which
    /// keeps the side the player saw towards the viewer.
    /// </summary>
    readonly Quaternion seenFrom = counter.W.cam.Node.Rotation;

    List<Packed> more = [];
    Parcel parcel = null!;
    Showpiece? showpiece;

    public async TweenTask Play(string pose, IEnumerable<Node?> along)
    {
        Cut? cut = null;
        bool ended = false;
        try
        {
            counter.Room.Build();
            parcel = ParcelBox.CardboardBox(radius, counter.root, counter.ContentsPicture(mended: found != null));
            parcel.Place(onMat, size: 0.01f);
            parcel.Open(1);
            parcel.Tie(0);
            // Poses are recorded before anything flies, because PutBack returns to them.
            more = [.. along.Prepend(device).Where(thing => thing.Exists()).Select(thing => Packed.PackOf(thing!, parcel, onMat))];
            await Pack();
            if (Stale)
                return;

            var onLedge = OnLedge(found != null ? 47 : job.@short ? 42 : 0, back: 8);
            counter.Room.Show(true);
            var slide = counter.Slide(toCounter: true);
            Sound("SFX_Slide_Box");
            await Run(1, k =>
            {
                slide(k);
                parcel.Place(Carried(onMat, onLedge, k), float.Lerp(1, LedgeSize, k));
            });
            if (Stale)
                return;

            counter.FaceCounter();
            parcel.Place(onLedge, LedgeSize);
            // Assigned before the walk begins, so that Undo can remove the customer if the scene
            // goes stale on the way.
            counter.Customers.poseCut = cut = counter.Customers.CustomerCut(job, pose);
            await Appear(cut);
            // An empty list still unwraps; a null one, or a device that is gone, leaves the parcel
            // closed.
            await (found != null && device.Exists() ? Unwrap(device, found, onLedge, cut.stand) : Take(onLedge, cut));
            if (Stale)
                return;

            parcel.Visible = showpiece == null;
            (counter.back, counter.Playing, counter.skipping, ended) = ((cut, parcel, showpiece), false, false, true);
        }
        finally
        {
            if (!ended)
                Undo(cut);
        }
    }

    TweenTask Take(Vector3 onLedge, Cut cut)
    {
        var away = onLedge with { Y = 2.64f, Z = cut.stand.Z };
        Sound("SFX_Delivery");
        return Run(0.6f, k => parcel.Place(Vector3.Lerp(onLedge, away, k), (1 - 0.3f * k) * LedgeSize));
    }

    async TweenTask Unwrap(Node thing, IReadOnlyList<Keepsake> inside, Vector3 onLedge, Vector3 owner)
    {
        Sound("SFX_Open_Card_Box");
        await Run(0.3f, k =>
        {
            parcel.Tie(1 - k);
            parcel.Open(k);
        });
        if (Stale)
            return;
        showpiece = new Showpiece(counter, thing, inside, seenFrom);
        Sound("unbox");
        await Run(0.36f, k => showpiece.Rise(parcel, k), Ease.Linear);

        // The box has gone from under it before it comes down, and it mustn't hang there meanwhile.
        const float BoxGone = 0.4f, Falls = 0.04f;
        bool landed = false;
        var away = new Vector3(onLedge.X, Counter.LedgeY - 2 * parcel.h, owner.Z - parcel.innerD / 2);
        await Run(0.7f, k =>
        {
            // At k = 0.616, fallen is (0.616 - 0.04) / 0.96 = 0.6, the first touch, about 0.43
            // seconds in; the box is gone at 0.28.
            float gone = MathF.Min(1, k / BoxGone), fallen = Maths.InverseLerp(Falls, 1, k);
            parcel.Place(Showpiece.BehindLedge(onLedge, away, gone), LedgeSize * (1 - 0.4f * gone));
            parcel.Visible = gone < 1;
            showpiece.Land(Bounce(fallen));
            if (fallen < Landing || landed)
                return;
            landed = true;
            Knock();
            counter.Sparks.Sparkle(showpiece.Centre, Colour.Hex(0xFFE7A8), 18, 1.6f);
        }, Ease.Linear);
        if (showpiece.HoldsMore)
        {
            Sound("lift");
            await Run(0.45f, showpiece.HopOut, Ease.Linear);
        }
        // Found things hop without their shadows, which come only with this final pose.
        if (!Stale)
            showpiece.Stand();
    }

    /// <summary>
    /// PutAway switches the device off, so PutBack has to come after it to show it again. Parcel
    /// and customer can still be null when the run broke off early.
    /// </summary>
    void Undo(Cut? cut)
    {
        showpiece?.PutAway();
        parcel?.Kill();
        counter.Customers.KillCut(cut);
        more.ForEach(packed => packed.PutBack(shown: true));
        if (!Stale)
            counter.Cancel();
    }

    async TweenTask Pack()
    {
        var pop = Run(0.35f, k => parcel.Place(onMat, MathF.Max(0.01f, Ease.OutBack(k))), Ease.Linear);
        await Run(0.62f, k => more.ForEach(packed => packed.Fly(k)), Ease.Linear);
        await pop;

        parcel.Place(onMat);
        Sound("SFX_Drop_Into_Card_Box");
        Peanuts(onMat + Vector3.Up * parcel.h, 12, burst: 1);
        _ = Run(0.22f, k => parcel.Squash(0.06f * Arch(k) * (1 - 0.4f * k), bulge: 0.035f / 0.06f), Ease.Linear);
        // Takes 0.24 seconds beside the flaps' 0.36, so it is over before PutBack; later frames
        // would shrink the restored things again.
        _ = Run(0.24f, k => more.ForEach(packed => packed.Shrink(k)), Ease.InCubic);
        await Run(0.36f, k => parcel.Open(1 - k));
        parcel.Open(0);
        parcel.Place(onMat);
        // Restores full size while hidden, since Showpiece measures the device when it is
        // unwrapped.
        more.ForEach(packed => packed.PutBack(shown: false));

        Sound("tape");
        await Run(0.35f, parcel.Tie, Ease.OutCubic);
        parcel.Tie(1);
    }
}
