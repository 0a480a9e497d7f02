namespace Velmora.Bench;

/// <summary>What a skin looks and sounds like; under the id "fx", what all their particles are drawn with.</summary>
public sealed class ToolSkinArt : IDisposable
{
    public const string Folder = "ToolSkins/", Shared = "fx";

    const float IconSize = 48;

    readonly ToolSkin? skin;
    readonly Dictionary<string, Texture> sprites = [];
    [Lasts(As.Cache)] Sprite? painted;

    static ToolSkinArt() => Resources.SetReader(path => path[Folder.Length..] switch
    {
        Shared => new ToolSkinArt(null),
        var id => ToolSkins.Get(id) is { } skin ? new ToolSkinArt(skin) : null,
    });

    ToolSkinArt(ToolSkin? skin) => this.skin = skin;

    /// <summary>The name of its prop.</summary>
    public string? model => skin != null && Props.Has(skin.Model) ? skin.Model : null;

    /// <summary>None while a worker is still making it.</summary>
    public Clip? loop => SkinSounds.Of(skin?.loop)?.Get()?[0];

    public Clip[] takes => SkinSounds.Of(skin?.takes)?.Get() ?? [];

    public Sprite? icon => skin == null ? null : painted = painted.IfAlive() ?? SkinSigns.Picture(skin.id, IconSize);

    public Shader fxShader => Shader.Get("Hidden/Velmora/ToolSkinFx");

    public static ToolSkinArt? Load(string id) => Resources.Load<ToolSkinArt>(Folder + id);

    /// <summary>Lets workers make its sounds.</summary>
    public void Prepare()
    {
        SkinSounds.Of(skin?.loop)?.Start();
        SkinSounds.Of(skin?.takes)?.Start();
    }

    /// <summary>One of <see cref="ToolSkins.Sprites"/>.</summary>
    public Texture SpriteNamed(string name) => sprites.GetValueOrDefault(name) ?? (sprites[name] = SkinSprites.Paint(name));

    public void Dispose()
    {
        painted?.Texture.Destroy();
        foreach (var sprite in sprites.Values)
            sprite.Destroy();
    }
}
