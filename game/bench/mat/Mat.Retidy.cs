/*
 * Takes the spots from the loose parts, plans them all afresh and glides the parts there together.
 * RetidyMat tries the largest first, then desk order. TryRetidy writes spots as it goes, so a
 * failed try leaves them half set, and the old spots and plan must be saved before and put back
 * after.
 */
namespace Velmora.Bench;

// Two taps on the bare mat lay its parts out anew.
public sealed partial class Mat
{
    public void RetidyMat()
    {
        var loose = deskOrder.FindAll(part =>
            part is { screw: false, inDevice: false, busy: false, kept: false, spot: not null } && part != level.RepairBench.benchPart);
        if (level.phase != Phase.Work || loose.Count == 0)
            return;

        var (before, agreedBefore) = (loose.ConvertAll(part => part.spot), Places.agreed);
        // The yaw is drawn by chance but leaves hx and hz alone: halves of 2 and 3 rank as 6.
        List<Part> largestFirst = [.. loose.OrderByDescending(part => FootprintOf(part) is var print ? print.hx * print.hz : 0)];
        if (TryRetidy(largestFirst) || TryRetidy(loose))
        {
            GameAudio.Play("sparkle");
            HapticUtility.Play(HapticCode.H2);
            // Hides may count a hand-laid part as hidden at three covered points; now it takes
            // four again.
            loose.ForEach(part => part.rest.byHand = false);
            _ = GlideAll(loose);
            return;
        }

        Places.agreed = agreedBefore;
        foreach (var (part, spot) in loose.Zip(before))
            part.spot = spot;
        hud.Headline(Lang.T("Level.Tidy/No_Room_To_Tidy", "No room to tidy"), 1.6f);
        GameAudio.Play("error");
    }

    bool TryRetidy(List<Part> order)
    {
        order.ForEach(part => part.spot = null);
        LayDrop();
        // All are planned together, or the first would take the places that the others need.
        Places.agreed = LayoutMat ? Places.Planned(order[0], [.. order.Union(Places.StillToCome(order[0])).Skip(1)]) : null;
        foreach (var (part, spot, _, _) in Places.agreed?.Places.Where(place => order.Contains(place.Part)) ?? [])
            part.spot = spot;
        // Parts without a planned place search one by one; the first to find none ends the try.
        return order.TrueForAll(part => (part.spot ??= FreeSpot(part)) != null);

        // The first row of an empty mat runs into the tools, so rows alone would never begin.
        Spot? FreeSpot(Part part) =>
            LayoutMat ? LayoutSpot(part) ?? Places.TidyRowSpot(part, 0) : Places.TidyRowSpot(part, 0) ?? Places.PackedSpot(part);
    }

    async TweenTask GlideAll(List<Part> parts)
    {
        var leases = parts.ConvertAll(part => part.Take());
        // ToList starts all the glides at once; without it each would wait for the one before.
        foreach (var glide in parts.Zip(leases, GlideHome).ToList())
            await glide;
        if (!level.alive)
            return;
        Settle();
        level.AfterChange();
    }

    async TweenTask GlideHome(Part part, Lease lease)
    {
        using var held = lease;
        await level.Moves.Glide(part, DeskXf(part));
        lease.Return();
    }
}
