namespace Velmora.Shop;

/// <summary>What arrival and hand-back share: steps that a tap may skip, and that fall silent once the scene is stale.</summary>
abstract class CounterScene(Counter counter, JobInfo job)
{
    /// <summary>When what falls by <see cref="Bounce"/> first touches the ground.</summary>
    protected const float Landing = 0.6f;

    protected readonly Counter counter = counter;
    protected readonly JobInfo job = job;
    protected readonly float radius = counter.W.radius;
    protected Gate skipped = counter.skipGate;

    readonly int myGen = counter.gen;

    protected bool Stale => myGen != counter.gen;
    protected bool Done => counter.skipping || !counter.Playing || Stale;

    /// <summary>A large device's parcel is shown smaller on the ledge.</summary>
    protected float LedgeSize => MathF.Min(1, 3.8f / (1.25f * radius));

    protected static Vector3 OnLedge(float aside, float back) => Counter.RoomPt(Counter.U(new Vector3(-aside, Counter.LEDGE_TOP, -back)));

    /// <summary>Where a customer holds what comes up onto the ledge, out of sight.</summary>
    protected static Vector3 BehindLedge(Vector3 onLedge, Parcel parcel, Cut holder) =>
        new(onLedge.X / 3, Counter.LedgeY - 1.2f * parcel.h, holder.stand.Z - parcel.innerD / 2);

    protected static Vector3 UnderOnMat(Vector3 position) => position with { Y = BenchWorld.DeskTop };

    /// <summary>The way of a parcel that is carried between ledge and mat.</summary>
    protected static Vector3 Carried(Vector3 from, Vector3 to, float k) => Vector3.Lerp(from, to, k) + Vector3.Up * 1.5f * Arch(k);

    protected static float Arch(float k) => MathF.Sin(MathF.PI * k);

    /// <summary>The way of what falls and bounces once or twice.</summary>
    protected static float Bounce(float t)
    {
        float after = (t - Landing) / (1 - Landing);
        return t < Landing ? Ease.InCubic(t / Landing) : 1 - (1 - after) * MathF.Abs(Arch(2 * after)) * 0.06f;
    }

    protected TweenTask Run(float dur, Action<float> fn, Func<float, float>? ease = null)
    {
        if (Done)
            return TweenTask.Done();
        // A skipped tween runs on after its wait has ended, and must stay idle even when skipping is over.
        var gate = skipped;
        return gate.Race(counter.tw.Run(dur, Frame, ease ?? Ease.InOutCubic));

        void Frame(float k)
        {
            if (!Done && !gate.fired)
                fn(k);
        }
    }

    protected TweenTask Wait(float seconds) => Done ? TweenTask.Done() : skipped.Race(counter.tw.Wait(seconds));

    protected void Sound(string name)
    {
        if (!Done)
            GameAudio.Play(name, 1);
    }

    protected void Knock()
    {
        Sound("place");
        if (!Done)
            HapticUtility.Play(HapticCode.H1);
    }

    protected void Peanuts(Vector3 at, int count, float burst)
    {
        if (!Done)
            WorldFx.Peanuts(at, 0.9f * radius, count, burst);
    }

    /// <summary>The bell rings, and the customer walks in.</summary>
    protected async TweenTask Appear(Cut c)
    {
        Sound("bell");
        c.Walk(0);
        // Nobody steps through the leaf.
        if (c.ThroughDoor)
            await Wait(ShopDoor.OpensIn);
        await Run(c.WalkSeconds, c.Walk, Ease.OutQuad);
        c.t = 0;
        counter.Customers.Settle(c);
    }
}
