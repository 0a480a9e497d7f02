namespace Velmora.Bench;

/// <summary>
/// Finds places on the mat. <see cref="LayoutSteps"/> is the whole search for a part that lands there. It is spread over frames, and so is each
/// method whose name ends like that: a <see cref="Search{T}"/>, which gives what it has found to whoever awaits it.
/// </summary>
public sealed partial class Places(Level level) : Topic(level)
{
    /// <summary>Stage units: the least gap between two parts, and between a part and the device's box.</summary>
    public const float LAY_GAP = 8, LAY_DEV = 12;

    const string Turned = " (turned)";

    public readonly DeviceOutline outline = new(level, bare: false), bareOutline = new(level, bare: true);

    /// <summary>Finds the part's place, if there is one, with an eye to the parts that are still to come.</summary>
    /// <param name="side">Negative for a place on the left, if there is one, positive for the right, and 0 for any.</param>
    public async Search<LayHold> LayoutSteps(Part part, int side)
    {
        if (part.screw)
            return new LayHold(null, null);

        var plan = await PlanSteps(part, StillToCome(part));
        if (plan.Whole)
        {
            plan = await SideSteps(part, plan, side);
            plan = await GrowSteps(part, plan, side);
            plan = await ClearSteps(part, plan, side);
            plan = await TwinSteps(part, plan, side);
        }
        if ((plan.Whole ? plan.PlaceOf(part) : await AnyPlaceSteps(part)) is { } place)
        {
            level.Mat.layWhere[part] = place.Stage.Replace(Turned, "");
            Log.Info($"[mat] lay {part.Id}: {place.Stage}");
            return new LayHold(place.Spot, plan);
        }

        var scope = ScopeAt(part, LastNotch, outline, []);
        return new LayHold(await LayOverSteps(Mat.LayFill ? scope : scope.Boxed(LayDeviceBox(rebuilt: true))), plan);
    }

    /// <summary>A free place for a part at its least size, whatever that leaves to the parts to come.</summary>
    async Search<MatPlan.Place?> AnyPlaceSteps(Part part)
    {
        // Where the device stands only until all is out, a part lies better than on others.
        foreach (var device in level.Order.AllOut ? [outline] : new[] { outline, bareOutline })
        {
            if (await FreePlaceSteps(ScopeAt(part, LastNotch, device, []), MatPlan.Way.StripLast) is { } place)
                return place;
        }
        return null;
    }

    /// <summary>
    /// Looks in the free bands round the device, then in the corners that its outline leaves, and last, or first of all, in the tool strip.
    /// </summary>
    async Search<MatPlan.Place?> FreePlaceSteps(LayScope scope, MatPlan.Way packing)
    {
        var dev = LayDeviceBox(rebuilt: true);
        if (!Mat.LayFill)
            return await RoundDevice();
        return packing == MatPlan.Way.StripFirst
            ? await InStrip() ?? await RoundDevice() ?? await AlongOutline()
            : await RoundDevice() ?? await AlongOutline() ?? await InStrip();

        Search<MatPlan.Place?> RoundDevice() => LayBandsSteps(scope.Boxed(dev), BandsRound(dev), "");

        Search<MatPlan.Place?> AlongOutline() => LayBandsSteps(scope, BandsRound(null), "fill ");

        Search<MatPlan.Place?> InStrip()
        {
            float top = world.toolRect.y;
            if (packing != MatPlan.Way.Roomy)
                top -= RowAt(scope.fp, scope.yaws[^1], top, standing: true).Height;
            return LayBandsSteps(scope, [new LayBand("strip", top, level.Mat.View.StripBottom, strip: true)], "");
        }
    }

    /// <summary>A range of the stage's rows, scanned from its bottom when <c>up</c>.</summary>
    readonly record struct LayBand(string name, float top, float bottom, bool up = true, bool strip = false);

    IEnumerable<LayBand> BandsRound(ScrBox? dev)
    {
        var (top, bottom) = (LayArea.y0, LayArea.y1);
        if (dev is { } box)
        {
            // The near corners of a wide stage come last.
            bottom = MathF.Min(bottom, level.Mat.View.StripTop);
            var (above, under) = (box.y0 - LAY_DEV, box.y1 + LAY_DEV);
            if (bottom - under > 8)
                yield return new LayBand("bottom", under, bottom);
            if (above - top > 8)
                yield return new LayBand("top", top, above, up: false);
            yield return new LayBand("side", MathF.Max(above, top), MathF.Min(under, bottom));
        }
        yield return new LayBand("open", top, LayArea.y1);
    }

    async Search<MatPlan.Place?> LayBandsSteps(LayScope scope, IEnumerable<LayBand> bands, string tag)
    {
        foreach (var band in bands)
        {
            foreach (float yaw in scope.yaws)
            {
                if (await LayScanSteps(scope, band, yaw) is { } spot)
                    return new MatPlan.Place(scope.p, spot, tag + band.name + (yaw == scope.yaws[0] ? "" : Turned), scope.notch);
            }
        }
        return null;
    }

    /// <summary>Has the search compiled while the job starts, instead of in the frame in which the first part is let go.</summary>
    public void RehearseSearch()
    {
        if (level.parts is not [var any, ..])
            return;
        outline.OutlineReset();
        var scope = ScopeFor(any, new Footprint(1, 1, 0, 1, 1), outline, []) with { issue = true };
        LayScanSteps(scope, BandsRound(null).First(), 0).Finish();
    }
}
