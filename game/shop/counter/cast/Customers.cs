namespace Velmora.Shop;

/// <summary>
/// The figures behind the counter: they breathe, blink, hop when their pose changes, and are cut off at the ledge. Without a card they hold
/// their breath between two poses, since what stands still is drawn much finer.
/// </summary>
public sealed class Customers(Node root, Camera camera, CounterRoom room)
{
    const string Anybody = "zoe";

    static readonly PropertyId ClipY = "_ClipY";

    readonly List<Cut> idling = [];

    /// <summary>The pictures of who was here last. They are large, and are let go when somebody else comes.</summary>
    readonly HashSet<Texture> lastPictures = [];

    string? lastId;
    Cut? offCut;
    float hop;

    /// <summary>Whose pose the talk changes.</summary>
    public Cut? poseCut { get; internal set; }

    internal bool NearDoor => poseCut is { NearDoor: true } || offCut is { NearDoor: true };

    /// <summary>The job's customer, not yet to be seen.</summary>
    public Cut CustomerCut(JobInfo job, string? expr)
    {
        string? id = string.IsNullOrEmpty(job.cast) ? CastBook.CastId(job.who) : job.cast;
        if (id == null || CastBook.Find(id) == null)
        {
            Log.Warn("[counter] no cast art for " + job.who);
            (id, expr) = (Anybody, null);
        }
        if (id != lastId)
        {
            foreach (var picture in lastPictures)
                picture.Destroy();
            lastPictures.Clear();
        }
        lastId = id;

        var cut = new Cut(id, root);
        cut.UsePose(CastBook.CastPose(id, expr));
        FitClip(cut);
        FindDoor(cut);
        return cut;
    }

    /// <summary>Through the door, where the window shows that.</summary>
    void FindDoor(Cut c)
    {
        var eye = camera.Node.Position;
        float away = eye.Z - c.stand.Z, edge = away * MathF.Tan(camera.FieldOfView * Maths.DegToRad / 2) * camera.Aspect;
        c.GoBy(room.Door is { } door ? -door.Jamb.X * away / (eye.Z - door.Jamb.Z) : float.PositiveInfinity, edge);
    }

    public void SetPose(string? expr)
    {
        if (poseCut is { T.Alive: true } cut)
            cut.UsePose(CastBook.CastPose(cut.id, expr));
        hop = 1;
    }

    /// <summary>Somebody stands before what is so far away.</summary>
    internal bool StandBefore(Ray ray, float distance) => idling.Exists(cut => cut.IsHitBy(ray, out float near) && near < distance);

    public void KillCut(Cut? c)
    {
        if (c == null)
            return;
        idling.Remove(c);
        lastPictures.UnionWith(c.Pictures);
        poseCut = poseCut == c ? null : poseCut;
        c.Kill();
    }

    /// <summary>Cuts a figure off where the ledge's edge hides it from the camera.</summary>
    public void FitClip(Cut? c)
    {
        if (c is not { T.Alive: true })
            return;
        var eye = camera.Node.Position;
        float behind = (c.T.Position.Z - eye.Z) / (Counter.LedgeZ - eye.Z);
        float clip = float.IsFinite(behind) && behind > 1 ? float.Lerp(eye.Y, Counter.LedgeY, behind) - 0.02f * Cut.size : Counter.LedgeY;
        float fromAbove = Maths.Smooth(Maths.InverseLerp(-0.2f, -0.35f, camera.Node.Forward.Y));
        c.m.Set(ClipY, Math.Clamp(float.Lerp(clip, Counter.LedgeY, fromAbove), Counter.LedgeY - 0.6f * Cut.size, Counter.LedgeY));
    }

    internal void Settle(Cut c)
    {
        if (!c.T.Alive)
            return;
        c.SetOpacity(1);
        (c.T.Position, c.T.LocalScale) = (c.stand, Vector3.One);
        c.Blink.OpenEyes();
        if (!idling.Contains(c))
            idling.Add(c);
    }

    /// <param name="armful">What they take along.</param>
    internal async TweenTask WalkOff(Cut c, Tweens tw, Armful? armful)
    {
        if (c == offCut || !c.T.Alive)
            return;
        FindDoor(c);
        (offCut, poseCut) = (c, null);
        idling.Remove(c);
        c.Blink.OpenEyes();
        await tw.Run(c.WalkSeconds, k =>
        {
            if (!c.T.Alive)
                return;
            c.Walk(1 - k);
            armful?.Follow();
        }, Ease.InQuad);
        if (c.T.Alive)
            c.T.Active = false;
    }

    internal void Tick(float d)
    {
        hop = MathF.Max(0, hop - 2.4f * d);
        idling.RemoveAll(static cut => !cut.T.Alive);
        foreach (var cut in idling)
        {
            Sway(cut, cut.t += d);
            cut.Blink.Tick();
        }
        FitClip(poseCut);
    }

    void Sway(Cut cut, float t)
    {
        float life = Quality.WithoutCard ? hop : 1;
        float turn = (1 - hop) * MathF.PI, breath = 0.005f * life * MathF.Sin(1.6f * t), squash = 0.012f * hop * MathF.Sin(2 * turn);
        cut.T.Position = cut.stand + new Vector3(MathF.Sin(-0.7f * t) * 0.003f * life, hop * MathF.Sin(turn) * 0.018f, 0) * Cut.size;
        cut.T.LocalScale = new Vector3(1 - 0.6f * breath - 0.5f * squash, 1 + breath + squash, 1);
        cut.T.LocalRotation = Maths.Euler(0, 0, -0.003f * life * MathF.Sin(0.9f * t) * Maths.RadToDeg);
    }
}
