using System.Text.RegularExpressions;

namespace Velmora.Bench;

/// <summary>The device shown off: its glass polished, its turn to the light as its wear leaves it, and its bounce of joy.</summary>
public sealed partial class Showcase(Level level) : Topic(level)
{
    TweenTask showcaseDone = TweenTask.Done();
    Quaternion scFrom, scRestLocal;
    float showcaseT, scScale0, scWear0;
    bool opticsDone;

    /// <summary>The finale's pose, turned for the stickers, once all is over.</summary>
    public Quaternion? withStickers { get; private set; }

    public bool showcaseOn { get; private set; }
    public bool showcaseHurry { get; private set; }

    float ShowcaseTurn => level.Finale.exThisWin ? 0.45f : 1;

    [GeneratedRegex("screen|display|lcd|lens|glass|viewfinder|visor|window|picture tube|crt|monitor", RegexOptions.IgnoreCase)]
    private static partial Regex Optic { get; }

    public TweenTask Turn(Quaternion restLocal)
    {
        (scFrom, scRestLocal, scScale0, scWear0) = (level.device.LocalRotation, restLocal, level.device.LocalScale.X, DeviceLook.WearAll);
        level.Finale.HideUi(true);
        level.Finale.SweepOver(level.device, ShowcaseTurn);
        level.Cleaning.Shine.RestoreAll(ShowcaseTurn);
        (showcaseT, showcaseOn, showcaseHurry) = (0, true, false);
        return showcaseDone = new TweenTask();
    }

    public void HurryShowcase() => showcaseHurry |= showcaseOn && showcaseT > 0.2f;

    public void Stop() => showcaseOn = false;

    public void TickShowcase(float dt)
    {
        if (!showcaseOn || !level.device.Alive)
            return;
        showcaseT += dt * (showcaseHurry ? 4 : 1);
        float turned = ExplodeCurves.InOutSine(showcaseT / ShowcaseTurn);
        level.device.LocalRotation = Maths.Slerp(scFrom, scRestLocal, turned);
        level.device.LocalScale = new Vector3(float.Lerp(scScale0, level.View.baseScale, turned));
        DeviceLook.WearAll = (1 - turned) * scWear0;
        if (showcaseT >= ShowcaseTurn)
            Rest();
    }

    /// <summary>Whatever fails here, the job's end goes on.</summary>
    void Rest()
    {
        showcaseOn = false;
        try
        {
            level.device.LocalRotation = scRestLocal;
            level.View.ResetZoom();
            if (!level.Finale.brandNewHeld)
                level.Finale.BrandNew();
        }
        finally
        {
            showcaseDone.Resolve();
        }
    }

    /// <summary>The exploded view has had its own burst of light.</summary>
    public void Celebrate()
    {
        if (!level.Finale.exThisWin)
        {
            level.Finale.Timeline.FinSfx("sparkle", 1, 0.9f);
            var box = WorldFx.BoundsOf(level.device);
            WorldFx.Burst(box.Centre, MathF.Max(box.Size.X, box.Size.Z) * 0.5f + 0.15f * world.radius, Colour.Hex(0xFFE9C4), big: false);
        }
        tw.Run(0.75f, k =>
        {
            float squash = MathF.Pow(1 - k, 1.4f) * 0.09f * MathF.Sin(4 * MathF.PI * k);
            // The window may change its size meanwhile.
            level.device.LocalScale = level.View.baseScale * level.View.zoom * new Vector3(1 + 0.6f * squash, 1 - squash, 1 + 0.6f * squash);
        }, Ease.Linear);
    }

    /// <summary>For the customer and the photo. A device without stickers, or with all of them in sight, stays as it is.</summary>
    public async TweenTask TurnToStickers()
    {
        const float Seconds = 0.9f;
        var (device, from, stickers) = (level.device, level.device.LocalRotation, level.Styling.Sticking);
        var to = stickers.Showing(from);
        withStickers = stickers.Showing(level.Finale.FinishRotation);
        if (Maths.Angle(from, to) < 1)
            return;
        level.Lock.LockInput(this, Seconds);
        await tw.Run(Seconds, k => device.LocalRotation = Maths.Slerp(from, to, k), Ease.InOutCubic);
        if (!level.alive)
            return;
        GameAudio.Play("sparkle", 1);
        foreach (var sticker in stickers.Stickers)
            WorldFx.Sparkle(sticker.decal.Position, Sticking.StickerGlint, 4, 0.2f * world.radius);
    }

    /// <summary>Screens and glass lose their wear once the rebuilding begins.</summary>
    public void PolishOptics()
    {
        if (!opticsDone && level.phase == Phase.Work && level.Order.tearDone && level.Assembling)
            Polish();
    }

    void Polish()
    {
        opticsDone = true;
        var faders = level.parts.FindAll(part => part.obj.Alive && Optic.IsMatch(part.def.name ?? ""))
            .ConvertAll(part => DeviceLook.WearFader(part.obj));
        if (faders.Count > 0)
            tw.Run(0.6f, k => faders.ForEach(fade => fade(k)));
    }
}
