namespace Velmora.Bench;

/// <summary>
/// What the player mends makes the rest new as well: a ring of light spreads from it over the mat, and takes wear along. The first time it
/// leaves a little, so that each part still has something to lose when it is put back. Without such an act nothing turns new, or things
/// would seem to clean themselves.
/// </summary>
public sealed class Renewal(Level level) : CleaningTopic(level)
{
    const float RingSeconds = 1.5f, WidthShare = 0.22f, OnMat = 0.45f, OnParts = 0.4f;

    /// <summary>Of its wear, what a part on the mat keeps until it is back in its seat.</summary>
    const float Kept = 0.35f;

    /// <summary>Of one part, the largest pieces carry the light.</summary>
    const int MostTwins = 12;

    /// <summary>What was last on the repair bench.</summary>
    Part? mended;

    /// <summary>The first mended part has had its ring; the player knows that all is fixed; the last part has had its ring.</summary>
    bool begun, told, complete;

    public void Tick()
    {
        mended = level.RepairBench.benchPart ?? mended;
        if (complete || level.parts.Count < 2 || level.phase != Phase.Work || !level.Order.tearDone || level.lost)
            return;
        bool allFixed = !level.parts.Exists(Level.HasIssue), apart = level.parts.Exists(static part => !part.screw && !part.inDevice);
        if (allFixed && apart && !told && !level.RepairBench.taskOpen)
            Tell();
        // Until a mended part is back, the others are out of sight.
        if (level.RepairBench is not { benchPart: null, benchBusy: false, benchReturning: null })
            return;
        if (!allFixed)
            NoteFirst();
        else if (apart)
            Complete();
    }

    void NoteFirst()
    {
        if (begun || mended == null || Level.HasIssue(mended))
            return;
        begun = true;
        GameAudio.Play("sparkle", 1);
        Spread(level.parts.FindAll(part => !Level.HasIssue(part) && IsInView(part)), _ => Kept);
    }

    /// <summary>All is mended, and only the rebuilding is left.</summary>
    void Complete()
    {
        complete = true;
        GameAudio.Play("sparkle", 1);
        Spread(level.parts.FindAll(IsInView), static part => part.inDevice ? 0 : Kept);
    }

    /// <summary>While the last part is still up close: whoever has just mended it looks for what comes next.</summary>
    void Tell()
    {
        told = true;
        // The part that is still to be painted keeps its worn coat until then.
        hud.Announce(level.Styling.PaintIsAsked
            ? Lang.T("Level.Tools/All_Fixed_Rebuild_Then_Paint", "✨ All fixed! Rebuild, then paint")
            : Lang.T("Level.Tools/All_Fixed_Now_Rebuild", "✨ All fixed! Now rebuild"), 3.6f);
    }

    static bool IsInView(Part part) => part is { screw: false, obj.ActiveInScene: true };

    /// <param name="left">The share of its wear that a part may keep.</param>
    void Spread(List<Part> parts, Func<Part, float> left)
    {
        // A single part has nothing round it that the ring could reach.
        if (parts.Count < 2)
            return;
        Bounds[] boxes = [.. parts.Select(part => WorldFx.BoundsOf(part.obj))];
        var from = OnPicture(mended is { obj.Alive: true } ? WorldFx.BoundsOf(mended.obj).Centre : level.device.Position);
        float furthest = boxes.Max(box => Away(box.Centre) + box.Extents.Length() / Depth(box.Centre));
        var ring = new Shine.Streak(new Vector3(from, 0), 0, furthest, WidthShare * furthest, boxes.Aggregate(static (a, b) => a.With(b)), IsRing: true);

        foreach (var (part, box) in parts.Zip(boxes))
        {
            TakeWear(part, ring, part.style.paintWant ? 1 : left(part));
            float arrives = Maths.InverseLerp(ring.At(0), ring.At(1), Away(box.Centre));
            tw.Wait(arrives * RingSeconds).Then(() => Greet(part));
        }
        _ = Cleaning.Shine.RunBand(ring, [.. parts.SelectMany(LargestPieces)], RingSeconds, OnParts);
        _ = CrossMat(ring);

        float Away(Vector3 place) => Vector2.Distance(OnPicture(place), from);
    }

    static IEnumerable<MeshRenderer> LargestPieces(Part part) =>
        Shine.Drawn(part.obj).OrderByDescending(static shown => shown.Mesh!.Bounds.Size.LengthSquared()).Take(MostTwins);

    float Depth(Vector3 place) => Vector3.Transform(place, world.cam.View).Z;

    Vector2 OnPicture(Vector3 place) => Vector3.Transform(place, world.cam.View) is var seen ? new Vector2(seen.X, seen.Y) / seen.Z : default;

    void TakeWear(Part part, in Shine.Streak ring, float left)
    {
        float worn = DeviceLook.WearLeft(part.obj);
        if (worn <= left + 0.001f)
            return;
        _ = Cleaning.Shine.Reveal(part.obj, ring, OldLook.RevealKind(part.obj), RingSeconds, Keep, share: 1 - left / worn);

        void Keep()
        {
            // A part that has gone back meanwhile is new already, and stays so.
            if (DeviceLook.WearLeft(part.obj) > left)
                DeviceLook.SetWear(part.obj, left);
        }
    }

    void Greet(Part part)
    {
        if (!level.alive || !part.obj.Alive)
            return;
        level.Cues.Flash(part, Cues.Gold, 0.8f, part == mended ? 2 : 1, part == mended ? 0.55f : 0.3f);
        var box = WorldFx.BoundsOf(part.obj);
        WorldFx.Sparkle(box.Centre + Vector3.Up * box.Extents.Y, Colour.Hex(0xfff1c8), 5, 0.9f * MathF.Max(box.Extents.X, box.Extents.Z));
    }

    /// <summary>The ring shows on the mat too, paler, and dies away as it grows.</summary>
    async TweenTask CrossMat(Shine.Streak ring)
    {
        if (BenchGame.Instance?.cuttingMat is not { Alive: true } mat || Cleaning.Shine.NewBand() is not { } band)
            return;
        Shine.Aim(band, ring, OnMat);
        var twins = Shine.Drawn(mat).Select(shown => Shine.Twin(shown, "ring on the mat", band)).ToList();
        await tw.Run(RingSeconds, k =>
        {
            Shine.Move(band, ring, k);
            band.Set(Shine.StrengthId, OnMat * (1 - k * k));
        }, ring.Pace);
        twins.ForEach(static twin => twin.DestroyNow());
        band.Destroy();
    }
}
