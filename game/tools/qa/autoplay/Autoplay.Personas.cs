using System.Collections;

namespace Velmora.Tools;

// The simulated players, and their unsteady fingers.
public sealed partial class Autoplay
{
    const int Seed = 7;

    public static readonly Persona[] Personas =
    [
        // skill, finger, thinking from and to, patience, turning, poking, reading, puzzling, shopping
        new("commuter", "Đi tàu, một ngón cái", "One-thumb commuter", 0.6f, 14, 0.6f, 1.6f, 25, 0.1f, 0.05f, 25, 5, 0.2f),
        new("kid", "Trẻ nhỏ chạm lung tung", "Young tapper", 0.3f, 22, 0.25f, 0.8f, 15, 0.2f, 0.3f, 0, 9, 0.5f),
        new("lumo", "Thư giãn, chậm rãi", "Lumo savourer", 0.7f, 6, 1.5f, 3, 60, 0.15f, 0, 14, 6, 0.6f),
        new("speed", "Chơi nhanh, hiệu quả", "Speed player", 0.95f, 8, 0.15f, 0.45f, 8, 0, 0, 0, 2, 0.1f),
        new("explorer", "Thích xoay, khám phá", "Explorer", 0.5f, 10, 0.5f, 1.2f, 40, 0.45f, 0.1f, 18, 5, 0.7f),
        new("stuck", "Hay bí, cần gợi ý", "Hint-reliant", 0.25f, 12, 0.8f, 2, 10, 0.1f, 0.05f, 15, 10, 0.2f),
        new("senior", "Lớn tuổi, mắt kém", "Older, low vision", 0.55f, 18, 2, 4, 45, 0.05f, 0, 9, 12, 0.3f) { comfortPx = 44 },
        new("careless", "Bấm vội, hay sai", "Careless rusher", 0.45f, 16, 0.1f, 0.4f, 20, 0.05f, 0.2f, 0, 4, 0.3f),
        new("lowend", "Máy yếu, 24 khung hình", "Low-end phone", 0.6f, 12, 0.6f, 1.6f, 30, 0.1f, 0.05f, 18, 6, 0.2f) { fps = 24 },
        new("monkey", "Bấm ngẫu nhiên (kiểm tra lỗi)", "Monkey (robustness)", 0, 30, 0.05f, 0.3f, 0, 0.25f, 1) { maxSeconds = 90 },
    ];

    /// <summary>Personas play the puzzles; otherwise each counts as won as it opens.</summary>
    public static bool MiniFull = true;

    /// <summary>The one source of chance, so that a run repeats.</summary>
    public static Random prng = new(Seed);

    /// <summary>The parts that this play has looked over for being tiny.</summary>
    public readonly HashSet<Part> tinyNoted = [];

    /// <summary>What lay under the last tap; the part of the last carry, and the one that the finger really lifted.</summary>
    public Part? lastTapUnder, lastCarried, lastCarryGrabbed;

    public static float R01() => prng.NextSingle();

    /// <summary>Anywhere on the disc, evenly.</summary>
    public static Vector2 Jitter(Vector2 at, float r) => at + Heading(R01()) * MathF.Sqrt(R01()) * r;

    /// <summary>Until the job is done or replaced, or the persona's time is up.</summary>
    public IEnumerator PlayPersona(Level lv, Persona ps, PersonaReport rep) => new PersonaPlay(this, lv, ps, rep).Play();

    /// <summary>A tap; where that lands well and yet does nothing, a swipe along the part's way out.</summary>
    public IEnumerator TapPersona(Level lv, Part p, Persona ps, PersonaReport rep)
    {
        lastTapUnder = null;
        if (PointOn(lv, p) is not { } aim)
            yield break;
        var at = Jitter(aim, ps.accPx);
        lastTapUnder = lv.Queries.PartAt(at.X, at.Y);
        if (lastTapUnder != p)
            rep.fingerMiss++;
        yield return Touch(lv, TapId, at);
        yield return Until(() => !p.inDevice || p.busy, 0.6f);
        yield return Until(() => !p.busy, 4);
        if (!p.inDevice || !lv.Queries.PartCanRemove(p) || lastTapUnder != p)
            yield break;

        var way = lv.world.Project(lv.PartCentre(p) + lv.device.Rotation * p.outDir.Normalised * 0.3f * lv.world.radius) - CentreOf(lv, p);
        var to = at + 140 * (way.Length() < 1 ? -Vector2.UnitY : way.Normalised);
        Down(lv, TapId, at);
        yield return null;
        yield return Slide(lv, TapId, at, to, 0.3f);
        Up(lv, TapId, to);
        yield return Until(() => !p.busy, 4);
        if (!p.inDevice)
            rep.notes.Add($"{p.Id} came off by a swipe after a tap did nothing");
    }

    /// <summary>Carries a part roughly to its seat, then corrects until it is drawn in.</summary>
    public IEnumerator CarryPersona(Level lv, Part p, Persona ps)
    {
        lastCarryGrabbed = null;
        if (!lv.Queries.FitFacingNow(p))
            yield return Turn(lv, p);
        if (PointOn(lv, p) is not { } aim)
            yield break;
        var from = Jitter(aim, ps.accPx / 2);
        lastCarryGrabbed = GrabAt(lv, from);
        var carried = lastCarried = lastCarryGrabbed is { } grabbed && lv.Queries.CanInstallNow(grabbed) ? grabbed : p;

        yield return Lift(lv, from);
        var end = Jitter(SeatOf(lv, carried) - Carrying.CarryOffset, ps.accPx);
        yield return Glide(lv, CarryId, from, () => end, 0.35f + 0.45f * Maths.Clamp01(ps.thinkMin / 2));
        Move(lv, CarryId, end);
        yield return Wait(0.1f);
        for (int tries = 0; tries < 6 && lv.Queries.PartCanInstall(carried) && !lv.Carrying.DragNearNow; tries++)
        {
            var off = lv.Carrying.DragOffHome(carried);
            if (off.Length() < 4)
                break;
            end += 0.8f * off;
            Move(lv, CarryId, end);
            yield return Wait(0.12f);
        }
        Up(lv, CarryId, end);
        yield return Until(() => !carried.busy, 3);
    }
}
