/*
 * Measures how much dirt the vacuum removes from tick to tick and shows the total as soiled filter
 * parts, a tinted cup and a rising column of dust. TickVacFill adds up the fill and calls ShowFill
 * only when it has changed; the first such call runs Prepare, which collects the materials and
 * builds the dust. A fill set through RecallVacuum appears at the next tick that finds the
 * vacuum's rig.
 */
namespace Velmora.Bench;

/// <summary>The vacuum's clear cup, which fills with what it has taken in this job.</summary>
public sealed class VacuumCup(Level level) : CleaningTopic(level)
{
    static readonly Colour SoiledFilter = new(0.4f, 0.39f, 0.37f), SoiledCup = new(0.42f, 0.4f, 0.37f, 0.7f);
    static readonly Colour Dust = new(0.24f, 0.23f, 0.22f);
    static readonly string[] SoiledPieces = ["filter", "pleat", "cupbase"];

    /// <summary>The dirt that was left a frame ago; null unless the vacuum is at work.</summary>
    float? vacPrevLeft;

    /// <summary>
    /// Null until Prepare has run. The fresh colours are kept because each tint is blended from
    /// them, not from the last tint, so repeated calls don't add up.
    /// </summary>
    List<(Material material, Colour fresh)>? vacCupMats;
    MeshRenderer? cup;
    Colour vacCup0;
    Node? vacDust;
    float shownFill;

    /// <summary>0 to 1; it never falls.</summary>
    public float vacFill { get; private set; }

    public void RecallVacuum(float fill) => vacFill = fill;

    public void TickVacFill()
    {
        if (Cleaning.Tools.RigOf("vacuum") is not { } vacuum)
            return;
        float? left = Tool == "vacuum" && Cleaning.On ? Cleaning.CleanLeft : null;
        // With null on either side the difference is null and nothing is added, so the first tick
        // at work only sets the baseline. A fall from 0.5 to 0.4 adds 0.09; a rise in dirt is
        // ignored.
        if (vacPrevLeft - left is > 0 and var taken)
            vacFill = MathF.Min(vacFill + 0.9f * taken, 1);
        vacPrevLeft = left;
        if (vacFill > 0.001f && vacFill != shownFill)
            ShowFill(vacuum);
    }

    void ShowFill(ToolRig vacuum)
    {
        shownFill = vacFill;
        if (vacCupMats == null)
            Prepare(vacuum);
        foreach (var (material, fresh) in vacCupMats!)
            material.Set(LookIds.BaseColor, Colour.Lerp(fresh, SoiledFilter, 1.2f * vacFill));
        if (cup == null)
            return;

        // The cylinder is two units high.
        var room = cup.Mesh!.Bounds;
        // The root makes the first dirt show early: a fill of 0.25 already stands at 46% of the
        // cup's height, a full one at 86%.
        float half = room.Size.Y * (0.8f * MathF.Sqrt(vacFill) + 0.06f) / 2;
        vacDust!.LocalScale = (0.9f * room.Size) with { Y = half };
        // Raising the centre by the half height keeps the column's foot fixed, 2% above the cup's
        // floor, while it grows.
        vacDust.LocalPosition = room.Centre with { Y = room.Min.Y + 0.02f * room.Size.Y + half };
        cup.Material!.Set(LookIds.BaseColor, Colour.Lerp(vacCup0, SoiledCup, 0.8f * vacFill));
    }

    void Prepare(ToolRig vacuum)
    {
        vacCupMats = [];
        foreach (var soiled in vacuum.body.Where(shown => Array.Exists(SoiledPieces, shown.Node.Name.StartsWith)))
            vacCupMats.AddRange(soiled.Materials.OfType<Material>().Select(material => (material, material.GetColour(LookIds.BaseColor))));

        cup = vacuum.body.FindLast(shown => PieceOf(shown) == "cup" && shown.Material != null);
        if (cup == null)
            return;
        var like = vacuum.body.FindLast(shown => PieceOf(shown) == "filter")?.Material ?? cup.Material!;
        var dust = level.Own(new Material(like) { Name = "vac dust" });
        dust.Set(LookIds.BaseColor, Dust);
        dust.Set(LookIds.Roughness, 1);
        vacDust = new Node("vac dust", cup.Node) { Layer = cup.Node.Layer };
        vacDust.Add(new MeshRenderer(Primitives.Cylinder, dust) { Shadows = ShadowCasting.Off, ReceivesShadows = false });
        // The cup gets its own copy before it is tinted, so whatever else uses the shared material
        // keeps its colour.
        cup.Material = level.Own(new Material(cup.Material!));
        vacCup0 = cup.Material.GetColour(LookIds.BaseColor);
    }

    /// <summary>A mesh is named for its piece and, after a dot, its material.</summary>
    static string PieceOf(MeshRenderer shown) => shown.Node.Name.Split('.')[0];
}
