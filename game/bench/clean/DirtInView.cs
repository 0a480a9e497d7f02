namespace Velmora.Bench;

/// <summary>
/// How much of the bench part's dirt the player has before him. Three answers, each wider than the one before: <see cref="NothingHere"/>,
/// <see cref="MostIsElsewhere"/>, <see cref="LittleHere"/>. What they need is looked up when somebody first asks, and anew after each
/// measurement.
/// </summary>
public sealed class DirtInView(Level level) : CleaningTopic(level)
{
    /// <summary>Of what shows of the part: nobody sees less dirt than this. With a larger share, specks in plain view pass for hidden.</summary>
    const float Unseen = 0.002f;

    /// <summary>Of the dirt in the dirtiest view. With a larger share, the player is sent on from a side that still has more to rub off.</summary>
    const float FarLess = 0.1f;

    /// <summary>The cosine between two ways from which one sees the same of a part. With a larger one, a smaller turn shows another view.</summary>
    const float SameView = 0.99f;

    /// <summary>What has been looked up since the last measurement.</summary>
    float? dirtyShare, shownOfAll;
    bool? glintsHere;

    /// <summary>The places of the stage at which a glint was looked for, in steps, and at how many of them there is one.</summary>
    readonly HashSet<(int, int)> lookedAt = [];
    int glints;
    Func<Vector3, Vector3, bool>? showsGlint;

    /// <summary>The part's way to the camera at the last stroke; none once it has been turned.</summary>
    Vector3 rubbedFrom;

    /// <summary>The side in view is clean, and another is not. What glows here is plain to see, however small.</summary>
    public bool NothingHere =>
        Cleaning.BenchDirt is { clean: false } layer && (Cleaning.Glow.On ? !GlintsHere(layer) : HardlyAnythingHere(layer));

    /// <summary>
    /// Another side holds nearly all that is left, and words may say so. A trace that shows here doesn't tell whoever looks that the part is half
    /// dirty; once it glows, it does.
    /// </summary>
    public bool MostIsElsewhere
    {
        get
        {
            // Of what shows of the part. With a larger share, words name another side while there is plainly work on this one. The lugs of the
            // telephone's bells are less: beside bells that shine, nobody notices their dust.
            const float Trace = 0.04f;
            return NothingHere
                || (Cleaning.BenchDirt is { clean: false } && !Cleaning.Glow.On && HoldsLessThan(FarLess) && DirtyShare < Trace);
        }
    }

    /// <summary>Whoever asks for the rest means the dirt on another side, and not what little shows here, be it that this glows.</summary>
    public bool LittleHere
    {
        get
        {
            // Of what another view shows. With a larger share, the part is turned away from the last dirt here for hardly more of it elsewhere.
            const float Less = 0.3f;
            return NothingHere || HoldsLessThan(FarLess) || (Cleaning.BenchDirt is { clean: false } layer && HardlyAnythingHere(layer)
                && ShownOfAll(layer) < Less * layer.ShownToward(Cleaning.Turning.DirtiestElsewhere(layer)));
        }
    }

    /// <summary>Another side is much dirtier, so whoever rubs this one in vain isn't stuck on the last specks.</summary>
    public bool FrontSideDone
    {
        get
        {
            // With a larger share, rubbing in vain counts less often as being stuck.
            const float MuchLess = 0.25f;
            return HoldsLessThan(MuchLess);
        }
    }

    /// <summary>How near the side in view is to being clean, from 0 with more than a little on it to 1 with hardly any.</summary>
    public float LastOfSide
    {
        get
        {
            // Of all the dirt that there was. With larger shares, the last of a side begins to stand out sooner.
            const float Little = 0.1f, HardlyAny = 0.03f;
            return Cleaning.Verdict.Begun ? Maths.InverseLerp(Little, HardlyAny, ShownOfAll(Cleaning.BenchDirt!)) : 0;
        }
    }

    /// <summary>
    /// What is left may go by itself: the hand has just rubbed off the last that could be seen, and so little isn't worth a turn. Whoever has
    /// turned the part since looks for the rest, which mustn't go before his eyes, unless he looks from where it should show best, and can't
    /// see it: nobody will.
    /// </summary>
    public bool RestIsHidden
    {
        get
        {
            // Of all the dirt that there was. With larger shares, more goes that would have been found on another side.
            const float LastOfAll = 0.02f, HardlyWorthATurn = 0.004f;
            // With a larger one, he must look straighter at the rest before it may go.
            const float Squarely = 0.9f;
            if (Cleaning.BenchDirt is not { clean: false } layer || layer.Amount() is var left && left >= LastOfAll)
                return false;
            bool isTrace = left < HardlyWorthATurn;
            if (isTrace ? DirtyShare >= Unseen : GlintsHere(layer))
                return false;
            return (isTrace && Vector3.Dot(rubbedFrom, WayToCamera) > SameView)
                || layer.DirtySide() is not { } side || Vector3.Dot(side, WayToCamera) > Squarely;
        }
    }

    /// <summary>Of what shows of the part, the share that is dirty.</summary>
    public float DirtyShare => dirtyShare ??= LookForDirt(level.RepairBench.benchPart!, Cleaning.BenchDirt!);

    /// <summary>As the layer reckons.</summary>
    Vector3 WayToCamera => Cleaning.Turning.ToCamPart(level.RepairBench.benchPart!);

    /// <summary>The side in view holds less dirt than this share of what the dirtiest one does.</summary>
    public bool HoldsLessThan(float share) => Cleaning.BenchDirt?.LeftToward(WayToCamera) is var (here, most) && here < share * most;

    /// <summary>The part may have turned since somebody looked, or some of its dirt has gone.</summary>
    public void LookAnew()
    {
        (dirtyShare, shownOfAll, glintsHere, glints) = (null, null, null, 0);
        lookedAt.Clear();
    }

    /// <summary>Notes whether the player still sees what he saw at his last stroke.</summary>
    public void WatchView()
    {
        if (level.RepairBench.benchPart == null)
            return;
        if (level.Hands.scrubMode)
            rubbedFrom = WayToCamera;
        else if (Vector3.Dot(rubbedFrom, WayToCamera) < SameView)
            rubbedFrom = default;
    }

    /// <summary>Hardly anything that shows of the part is dirty, and hardly any of its dirt lies on this side.</summary>
    bool HardlyAnythingHere(Dirt layer)
    {
        // With larger shares, a side passes for clean with more dirt on it. Those of all that is left count while that is much: beside a side
        // that is full of dirt, one whose walls keep a little is clean.
        const float OfWhatShows = 0.01f, OfItsDirt = 0.0075f, OfWhatShowsByRest = 0.03f, OfItsDirtByRest = 0.05f;
        float left = layer.Amount();
        return DirtyShare < Unseen || (DirtyShare < MathF.Max(OfWhatShows, OfWhatShowsByRest * left)
            && ShownOfAll(layer) < MathF.Max(OfItsDirt, OfItsDirtByRest * left));
    }

    /// <summary>Of all the dirt that there was, the share that its layer finds on this side.</summary>
    float ShownOfAll(Dirt layer) => shownOfAll ??= layer.ShownToward(WayToCamera);

    /// <summary>By rays: a layer knows only fourteen views, and from none of them all the walls of a hollow into which one looks.</summary>
    float LookForDirt(Part part, Dirt layer)
    {
        // Rays across and down. With more of them, thinner dirt is found, and the look takes longer.
        const int Side = 30;
        var frame = level.StageRectOf(Level.WorldBounds(part));
        int seen = 0, dirty = 0;
        for (int i = 0; i < Side * Side; i++)
        {
            var at = frame.Min + frame.Size * new Vector2(i % Side + 0.5f, i / Side + 0.5f) / Side;
            world.PickShared(at.X, at.Y, out var hits);
            if (hits.Count == 0 || !part.colliders.Contains(hits[0].Collider))
                continue;
            seen++;
            dirty += IsDirty(layer, hits[0], films: 2) ? 1 : 0;
        }
        return dirty / MathF.Max(1, seen);
    }

    /// <summary>Some of what glows shows from here, be it as thin as a rim, which those rays pass by.</summary>
    bool GlintsHere(Dirt layer) => glintsHere ??= DirtyShare >= Unseen || layer.RestIsSeen(showsGlint ??= ShowsGlint);

    /// <summary>A glint catches the eye, with what shows at this place of the bench part and just beside it.</summary>
    bool ShowsGlint(Vector3 place, Vector3 normal)
    {
        // At an edge, the faces of one place look several ways.
        const float Step = 4, Away = -0.35f;
        // With more, larger glints pass for hidden.
        const int Enough = 2;
        var (part, layer) = (level.RepairBench.benchPart!.obj, Cleaning.BenchDirt!);
        var point = part.PointToWorld(place);
        if (Vector3.Dot(part.DirectionToWorld(normal), (world.cam.Node.Position - point).Normalised) < Away)
            return false;
        var at = Vector2.Round(world.Project(point) / Step);
        for (int i = 0; i < 9 && glints < Enough; i++)
        {
            var (x, y) = ((int)at.X + i % 3 - 1, (int)at.Y + i / 3 - 1);
            if (!lookedAt.Add((x, y)))
                continue;
            world.PickShared(Step * x, Step * y, out var hits);
            glints += hits.Count > 0 && IsDirty(layer, hits[0], films: 1) ? 1 : 0;
        }
        return glints >= Enough;
    }

    /// <param name="films">How many times as thick as the film that no eye sees any more.</param>
    static bool IsDirty(Dirt layer, in RayHit hit, float films) =>
        layer.Colliders.Contains(hit.Collider) && layer.DirtAt(hit.Uv) > films * layer.Film && Cleaning.CanWipe(layer, hit);
}
