namespace Velmora.Look;

/// <summary>A sheet shows its dirt on the back. Its front gets a frozen copy, which fades as the back is cleaned.</summary>
sealed class SheetOutside(Dirt dirt)
{
    const float OuterK = 0.85f;

    static readonly PropertyId FadeId = "_Fade";

    readonly List<(Node Node, Material Material)> outer = [];
    Texture? outerTex;
    float outerStart = -1;

    public bool IsMade => outerTex != null;

    /// <summary>By the amount of dirt that is left, against the first amount given; a negative one means in full.</summary>
    public void OuterFade(float amount)
    {
        if (!dirt.Overlay.insideSheet || dirt.Picture is not { } picture)
            return;
        if (!IsMade && !dirt.clean)
            Make(picture.Texture);
        if (amount >= 0 && outerStart < 0)
            outerStart = MathF.Max(amount, 0.001f);
        float fade = dirt.clean ? 0 : amount < 0 ? OuterK : Maths.Clamp01(amount / outerStart) * OuterK;
        foreach (var (node, material) in outer)
        {
            material.Set(FadeId, fade);
            node.Active = fade > 0.01f;
        }
    }

    public void Dispose()
    {
        foreach (var (node, material) in outer)
        {
            node.DestroyNow();
            material.Destroy();
        }
        outer.Clear();
        outerTex?.Destroy();
    }

    void Make(Texture layer)
    {
        outerTex = DirtPicture.NewTex(dirt.S, "dirt outside");
        outerTex.Write(layer.Pixels);
        foreach (var slots in dirt.Overlay.CoversByRenderer)
        {
            var front = DirtOverlay.Over(slots.Key, slots.Key.Mesh, " (dirt outside)");
            Material[] copies = [.. slots.Select(cover => new Material(cover.mat!) { Name = front.Node.Name, Cull = Cull.Back })];
            front.Materials = copies;
            foreach (var copy in copies)
            {
                copy.Set(LookIds.BaseMap, outerTex);
                outer.Add((front.Node, copy));
            }
        }
    }
}
