namespace Velmora.Bench;

// How the device turns to its next bare side by itself.
public sealed partial class Styling
{
    /// <summary>Seconds after a stroke until the device may turn to what is still bare, and until it may do so again without one.</summary>
    const float LookRoundAfter = 0.9f, LookRoundEvery = 3;

    float lookedRoundAt = LongAgo;

    /// <summary>The paint of the last stroke; null before the first. Whoever has picked another since has something in mind for this side.</summary>
    int? brushedWith;

    /// <summary>Once all that shows is painted, the side in the mirror turns to the player.</summary>
    void LookRound(PaintCoat coat)
    {
        const float Specks = 0.01f;
        float since = paintLastStrokeAt > lookedRoundAt ? LookRoundAfter : LookRoundEvery;
        bool anotherPicked = brushedWith is { } last && last != paintPick;
        if (paintCanDone || anotherPicked || level.Hands.Touching || level.View.Aiming || level.time < MathF.Max(paintLastStrokeAt, lookedRoundAt) + since)
            return;
        lookedRoundAt = level.time;
        string[] inView = Array.FindAll(PaintCoat.SIDES, side => SideToCam(side) > Slanting);
        int bare = coat.DryOn(inView.Contains).Count(point => InSight(coat, point));
        string next = NextSide(coat);
        if (bare <= Specks * inView.Sum(coat.SamplesOn) && !inView.Contains(next) && coat.BareOn(next) > 0)
            _ = TurnOnward(coat);
    }

    /// <summary>The paint first runs over the gaps that are left, so that nothing bare is turned away. A new stroke stops the turn.</summary>
    async TweenTask TurnOnward(PaintCoat coat)
    {
        float begun = paintLastStrokeAt;
        var gaps = coat.CoverSeen(Looks(out float apart), apart, FacingSide());
        if (gaps.Count > 0)
            GameAudio.Play("sparkle", 0.6f);
        for (int i = 0; i < Math.Min(gaps.Count, 7); i++)
            WorldFx.Sparkle(gaps[i * gaps.Count / 7], PickedColour, 1, 0.05f * world.radius);
        await tw.Wait(PaintCoat.FINISH_DUR);
        if (!level.alive || WetCoat != coat || paintCanDone || StyleBusy || level.Hands.Touching || paintLastStrokeAt > begun)
            return;
        cameRoundAt = level.time;
        _ = TurnToSide(NextSide(coat), 0.7f);
    }

    /// <summary>What the mirror shows, or else where most is left to paint.</summary>
    string NextSide(PaintCoat coat) =>
        mirrored.side is { } seen && SideToCam(seen) < Slanting && coat.BareOn(seen) > 0 ? seen : BareBehind(coat).side ?? coat.MostDrySide();

    /// <summary>A fine grid of looks at the device.</summary>
    List<Ray> Looks(out float apart)
    {
        const float Step = 4;
        var outline = level.StageRectOf(WorldFx.BoundsOf(level.device));
        apart = Vector3.Distance(world.RayAt(0, 0).Direction.Normalised, world.RayAt(Step, 0).Direction.Normalised);
        List<Ray> looks = [];
        for (float x = outline.Min.X; x < outline.Max.X; x += Step)
        {
            for (float y = outline.Min.Y; y < outline.Max.Y; y += Step)
                looks.Add(world.RayAt(x, y));
        }
        return looks;
    }

    bool InSight(PaintCoat coat, Vector3 point)
    {
        var eye = world.cam.Node.Position;
        return !Rays.Nearest(new Ray(eye, point - eye), out var hit, Vector3.Distance(eye, point) + 0.02f * world.radius)
            || (coat.meshes.Contains(RendererOf(hit)!) && Vector3.Distance(hit.Point, point) <= 0.05f * world.radius);
    }
}
