namespace Velmora.Bench;

// The testers' lab, which plays one part of a device with one kind of work.
public sealed partial class Level
{
    public static bool IsLab => TestPack.Active && TestPack.Current.labPart != null;

    /// <summary>All the work that was asked for is done. A job that asks for nothing never is.</summary>
    public bool LabDone
    {
        get
        {
            if (!alive || RepairBench.benchPart != null || RepairBench.benchBusy)
                return false;
            var work = Tally(
                part => (part.dirt != null, part.dirtClean), part => (part.refinish, part.refinished),
                part => (part.style.paintWant, part.style.painted), part => (part.style.stickerWant, part.style.stuck));
            return work.total > 0 && work.done == work.total;
        }
    }

    /// <summary>Straight to the paint or the stickers, with nothing taken apart.</summary>
    public void LabToStyle()
    {
        if (!alive || phase != Phase.Work || !StyleLeft)
            return;
        Order.tearDone = true;
        UpdateProgress();
        _ = EnterStyle();
    }

    /// <summary>Puts what is left of the device in the middle of the view, and fills it.</summary>
    void LabFrame()
    {
        const float LeastRadius = 0.3f, Room = 1.1f;
        var seen = parts.SelectMany(part => part.renderers).Where(shown => shown.Alive);
        var corners = Enumerable.Range(0, 8);
        var box = Bounds.Of([.. seen.SelectMany(_ => corners, (shown, k) => device.PointToLocal(shown.Bounds.Corner(k)))]);
        if (box.IsEmpty)
            return;
        inner.LocalPosition -= box.Centre;
        radius = MathF.Max(LeastRadius, Room * box.Size.Length() / 2);
    }
}
