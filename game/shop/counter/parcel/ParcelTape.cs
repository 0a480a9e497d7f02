namespace Velmora.Shop;

/// <summary>The tape over a parcel's seam. It is laid run by run; a knife line runs along it, and it splits into halves.</summary>
/// <param name="runs">Up one wall, over the lid, down the other.</param>
/// <param name="slits">The knife line on each run.</param>
/// <param name="cutPieces">What shows once it has split: a half on each flap, and the ends on the walls.</param>
public sealed class ParcelTape(Node tapeWhole, Node[] runs, Node[] slits, Node[] cutPieces)
{
    const float Tied = 0.999f;

    float lastTie = -1;
    bool packing;

    /// <summary>Grows the runs one after the other, each along its z.</summary>
    public static void Lay(Node[] rs, float k)
    {
        for (int i = 0; i < rs.Length; i++)
        {
            float laid = Maths.Clamp01(rs.Length * k - i);
            rs[i].Active = laid > 0.001f;
            rs[i].LocalScale = rs[i].LocalScale with { Z = MathF.Max(0.001f, laid) };
        }
    }

    /// <summary>A parcel that begins untied is being taped up; any drop from fully tied cuts.</summary>
    public void Tie(float k)
    {
        if (lastTie < 0 || (k < Tied && lastTie >= Tied))
            packing = lastTie < 0 && k < 0.5f;
        lastTie = k;

        float cut = packing ? 0 : Maths.Clamp01(4 * (1 - k));
        bool split = cut >= 1;
        tapeWhole.Active = packing ? k > 0.01f : !split;
        Lay(runs, packing ? k : 1);
        Lay(slits, split ? 0 : cut);
        foreach (var piece in cutPieces)
            piece.Active = split;
    }
}
