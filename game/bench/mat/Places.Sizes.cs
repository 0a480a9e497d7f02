namespace Velmora.Bench;

// How short a part may lie. Where the mat is too full, the longest parts are shortened, a notch at a time. Small parts never are.
public sealed partial class Places
{
    /// <summary>Each notch allows this share of the length that the one before allows; notch 0 allows any.</summary>
    const float NotchShare = 0.9f;

    /// <summary>About half the greatest length. A part that is shorter than that counts as small.</summary>
    const int ShortestNotch = 7;

    /// <summary>A part that the greatest length has shortened already is spared that many notches, up to this many.</summary>
    const int MostSpared = 2;

    /// <summary>Here every part is as short as it may be.</summary>
    const int LastNotch = ShortestNotch + MostSpared;

    /// <summary>A part that is picked up from the mat comes down again at the size that it had.</summary>
    public readonly Dictionary<Part, float> lastSqueeze = [];

    float LengthAt(int notch) => notch == 0 ? float.PositiveInfinity : level.Mat.LongestOnMat * MathF.Pow(NotchShare, notch);

    Footprint FootprintAt(Part part, int notch)
    {
        var print = level.Mat.UsualFootprint(part, 0);
        return print.Squeezed(MathF.Min(1, LengthAt(Math.Clamp(notch - Spared(part), 0, ShortestNotch)) / (2 * print.r)));
    }

    int Spared(Part part)
    {
        float shortened = level.Mat.UsualScale(part) / (level.View.trayK * part.scale * Mat.DESK_SHRINK);
        return Math.Clamp(Maths.RoundEven(MathF.Log(shortened, NotchShare)), 0, MostSpared);
    }

    public float LeastSqueeze(Part part) => FootprintAt(part, LastNotch).Squeeze;

    /// <summary>The size at which a part is put down without the solver: as it lay before, or as the others need it to be.</summary>
    public float SqueezeOf(Part part)
    {
        if (part.spot != null || part.screw || LeastSqueeze(part) == 1)
            return part.spot?.Squeeze ?? 1;
        if (lastSqueeze.TryGetValue(part, out float squeeze))
            return squeeze;
        agreed ??= Planned(part, StillToCome(part));
        return FootprintAt(part, agreed.Notch).Squeeze;
    }

    public static float TrueSize(Part part) => part.scale * part.box.Size.Length();

    /// <summary>
    /// A plan shortens all the longest alike, and leaves room over. The part that lands may grow into that, but those that are larger
    /// in the device do so first: or a cover would lie beside a case that is far too small for it.
    /// </summary>
    async Search<MatPlan> GrowSteps(Part landing, MatPlan plan, int side)
    {
        var grown = new MatPlan(plan.Notch, plan.Packing, plan.Places) { Whole = true };
        var larger = plan.Places.Where(place => place.Notch == plan.Notch && TrueSize(place.Part) > TrueSize(landing));
        foreach (var part in larger.Select(place => place.Part).OrderByDescending(TrueSize).Append(landing))
        {
            int i = grown.Places.FindIndex(place => place.Part == part);
            while (grown.Places[i] is { Spot: { Squeeze: < 1 } spotNow, Notch: var had })
            {
                int notch = Math.Min(had, ShortestNotch + Spared(part)) - 1;
                bool stays = part == landing && level.Mat.View.OnSide(spotNow.x, spotNow.z, side);
                var scope = ScopeIn(grown, part, notch, landing) with { Side = stays ? side : 0 };
                if (await FreePlaceSteps(scope, MatPlan.Way.StripLast) is not { } place)
                    break;
                grown.Places[i] = place;
            }
        }
        return grown;
    }
}
