/*
 * Shows tool skins in two ways. SkinScene opens a level with one skin and takes pictures before
 * the tool is picked up, after two sweeps and after a curling run of 14 more; its variants cover
 * the skins in ToolSkins.All. SkinIconsScene plays no level: it paints icons and particle sprites
 * onto tiles, pixel by pixel.
 */
using GameTests;

namespace Look;

/// <summary>A tool skin on its badge, waiting, and at work.</summary>
sealed class SkinScene(string skin) : Exhibit
{
    public SkinScene() : this(ToolSkins.All[0].id) { }

    public override string Name => $"skin-{skin}";

    public override IEnumerable<Exhibit> Variants => ToolSkins.All.Select(each => new SkinScene(each.id));

    protected override void Show()
    {
        var level = FinishBench.WithSkin(4, skin);
        level.Fetch();
        AddToStrip(CleaningScene.Middle(Scale));
        var hand = level.TakeTool();
        hand.Sweep(level.OnPart(-0.6f, 0), 8);
        hand.Sweep(level.OnPart(-0.4f, -0.2f), 22);
        AddToStrip(CleaningScene.Middle(Scale));
        // The tool circles with a radius of 0.35 while the middle drifts right by 0.04 a step,
        // from 0 to 0.52 at the last.
        for (int step = 0; step < 14; step++)
            hand.Sweep(level.OnPart(0.04f * step - 0.35f * MathF.Cos(step), 0.35f * MathF.Sin(step)), 4);
        AddToStrip(CleaningScene.Middle(Scale));
    }
}

/// <summary>The skins' icons on a badge's cream and on the meter's brown, and the sprites of their particles.</summary>
sealed class SkinIconsScene : Exhibit
{
    protected override int StripColumns => 9;

    protected override void Show()
    {
        foreach (var skin in ToolSkins.All)
            AddOnTwoGrounds(SkinSigns.Picture(skin.id, 60)!.Texture);
        foreach (string sprite in ToolSkins.Sprites)
            AddOnTwoGrounds(ToolSkinArt.Load(ToolSkinArt.Shared)!.SpriteNamed(sprite));
    }

    void AddOnTwoGrounds(Texture picture)
    {
        const int Side = 150, Small = 50;
        var tile = new Texture(Side, Side + Small);
        // One index walks the tile row by row: i = 151 is x 1, y 1. The tile is 150 wide and 200
        // high, with the small copy in the first 50 rows and the large one in the rest.
        for (int i = 0; i < Side * (Side + Small); i++)
        {
            var (x, y) = (i % Side + 0.5f, i / Side + 0.5f);
            bool light = y > Small && picture.Premultiplied;
            var ground = Colour.Hex(light ? 0xFBF3E1 : 0x4A3424);
            // Beside the small copy x is held at 49, so its last column is repeated across the
            // rest of the row.
            var texel = picture.Sample(y > Small ? new Vector2(x, y - Small) / Side : new Vector2(MathF.Min(x, Small - 1), y) / Small);
            // Blending is done in linear light. A premultiplied texel already carries its alpha,
            // and multiplying again would darken its edges; others are multiplied here. At alpha
            // 0.25 the ground keeps three quarters of its colour.
            var over = picture.Premultiplied ? texel.Linear.Rgb : texel.Linear.Rgb * texel.A;
            tile.SetPixel(i % Side, i / Side, Colour.From(over + ground.Linear.Rgb * (1 - texel.A)).Srgb);
        }
        AddToStrip(tile);
    }
}
