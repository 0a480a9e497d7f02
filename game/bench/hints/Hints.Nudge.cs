namespace Velmora.Bench;

// In the first job, and in those played for pictures, the parts that may come out hop a little now and then.
public sealed partial class Hints
{
    const float NudgeEvery = 3.2f, NudgeStagger = 0.06f;
    float nudgeIn = 2.5f;
    double nudgeUntil;

    /// <summary>The parts of the last nudge, and the seconds since it began.</summary>
    readonly List<Part> nudged = [];
    float nudgedFor;

    public bool Nudging => Engine.Clock.UnscaledTime < nudgeUntil;

    public void TickNudge(float dt)
    {
        HopNudged(dt);
        if (!level.Refusals.GuidesOn || level.Finale.explodeOn || !level.AtDevice || level.Assembling
            || level.Carrying.dragging != null || level.Unscrewing.hold != null || level.Screwdriver.drv.on || level.Hands.Touching)
        {
            nudgeIn = 2.5f;
            return;
        }
        nudgeIn -= dt;
        if (nudgeIn > 0)
            return;
        nudgeIn = NudgeEvery;

        nudged.Clear();
        nudgedFor = 0;
        foreach (var part in level.parts)
        {
            if (level.Order.CanRemove(part) && level.Sight.FacesCamera(part) && (!part.screw || level.Sight.ScrewVisible(part)))
                nudged.Add(part);
        }
        if (nudged.Count > 0)
            nudgeUntil = Engine.Clock.UnscaledTime + 0.45f + NudgeStagger * nudged.Count;
    }

    /// <summary>One after another the parts hop a little along their way out. No tweens: an idle bench allocates nothing.</summary>
    void HopNudged(float dt)
    {
        const float HopSeconds = 0.42f;
        for (int i = 0; i < nudged.Count; i++)
        {
            var (part, begun) = (nudged[i], nudgedFor - NudgeStagger * i);
            float k = Ease.OutCubic(Maths.Clamp01((begun + dt) / HopSeconds));
            if (k <= 0 || begun >= HopSeconds || level.Finale.explodeOn || !part.inDevice || level.Hands.InHand(part)
                || (level.Carrying.dragging != null && k < 1))
                continue;
            float height = part.screw ? 0.12f : part.dist == 0 ? 0.2f : Maths.Clamp(0.08f * MathF.Abs(part.dist), 0.1f, 0.4f);
            float hop = k < 1 ? (1 - 0.35f * k) * MathF.Sin(MathF.PI * k) : 0;
            part.obj.LocalPosition = part.homePos + part.outDir * hop * height;
        }
        nudgedFor += dt;
    }
}
