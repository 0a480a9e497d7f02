namespace Velmora.Shop;

/// <summary>A job's end: the device is packed on the bench and pushed over the counter to its owner.</summary>
sealed class Handover(Counter counter, JobInfo job, Node? device) : CounterScene(counter, job)
{
    readonly Vector3 onMat = UnderOnMat(device.IfAlive()?.Position ?? Vector3.Zero);

    List<Packed> more = [];
    Parcel parcel = null!;

    public async TweenTask Play(string pose, IEnumerable<Node?> along)
    {
        Cut? cut = null;
        bool ended = false;
        try
        {
            counter.Room.Build();
            parcel = ParcelBox.CardboardBox(radius, counter.root);
            parcel.Place(onMat, size: 0.01f);
            parcel.Open(1);
            parcel.Tie(0);
            more = [.. along.Prepend(device).Where(thing => thing.Exists()).Select(thing => Packed.PackOf(thing!, parcel, onMat))];
            await Pack();
            if (Stale)
                return;

            var onLedge = OnLedge(job.@short ? 42 : 0, back: 8);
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
            counter.Customers.poseCut = cut = counter.Customers.CustomerCut(job, pose);
            await Appear(cut);
            var away = onLedge with { Y = 2.64f, Z = cut.stand.Z };
            Sound("SFX_Delivery");
            await Run(0.6f, k => parcel.Place(Vector3.Lerp(onLedge, away, k), (1 - 0.3f * k) * LedgeSize));
            if (Stale)
                return;

            parcel.Visible = false;
            (counter.back, counter.Playing, counter.skipping, ended) = ((cut, parcel), false, false, true);
        }
        finally
        {
            if (!ended)
                Undo(cut);
        }
    }

    void Undo(Cut? cut)
    {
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
        _ = Run(0.24f, k => more.ForEach(packed => packed.Shrink(k)), Ease.InCubic);
        await Run(0.36f, k => parcel.Open(1 - k));
        parcel.Open(0);
        parcel.Place(onMat);
        more.ForEach(packed => packed.PutBack(shown: false));

        Sound("tape");
        await Run(0.35f, parcel.Tie, Ease.OutCubic);
        parcel.Tie(1);
    }
}
