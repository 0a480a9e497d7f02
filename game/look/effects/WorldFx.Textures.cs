/*
 * Supplies the sprites' textures in two ways: Load fetches the sprite resources and sets up the
 * material, while the shape properties and variant methods make theirs in code. What is made here
 * passes through Own, which lists it in drawn so that ForgetTextures can destroy it when the app
 * stops. Loaded resources are not listed, so they are left alone there.
 */
namespace Velmora.Look;

// The sprites' pictures, each drawn when it is first needed and kept for the run.
public static partial class WorldFx
{
    const int ShapeSize = 64, GlossSize = 96;

    /// <summary>The scale of a sprite that its first tick will size.</summary>
    static readonly Vector2 Unseen = new(0.001f);

    static readonly List<Texture> drawn = [];
    static Texture? puffTex, sparkTex, ringTex, rayTex, bubbleTex, glossTex;
    static Texture? glowTex, noteTex, heartTex, starTex, catTex, note2Tex, note3Tex;
    static Texture[]? flakeTex, rustTex, grimeTex, plasticTex;

    public static Texture GlowTex => Shape(ref glowTex, FxShapes.Glow);
    public static Texture NoteTex => Shape(ref noteTex, FxShapes.Note);
    public static Texture HeartTex => Shape(ref heartTex, FxShapes.Heart);
    public static Texture StarTex => Shape(ref starTex, FxShapes.Star);

    /// <summary>It is shown larger than the others.</summary>
    public static Texture CatTex => catTex = catTex.IfAlive() ?? Own(FxShapes.MakeTex(2 * ShapeSize, FxShapes.Cat));

    /// <summary>Two notes under one slanted beam.</summary>
    public static Texture Note2Tex => Shape(ref note2Tex, FxShapes.Quavers);

    /// <summary>Two notes under two beams.</summary>
    public static Texture Note3Tex => Shape(ref note3Tex, FxShapes.Semiquavers);

    public static Texture? RingTex
    {
        get
        {
            Load();
            return ringTex;
        }
    }

    // Each of these four gives any one of a few variants.
    public static Texture RustTex() => Variant(ref rustTex, DirtBits.Rust);
    public static Texture GrimeTex() => Variant(ref grimeTex, DirtBits.Grime);
    public static Texture PlasticTex() => Variant(ref plasticTex, DirtBits.Plastic);
    public static Texture FlakeTex() => Variant(ref flakeTex, DirtBits.Flake);

    public static void Load()
    {
        // The puff stands for the whole set: while it exists nothing is loaded again, and
        // ForgetTextures nulls it to let the next call through.
        if (puffTex.Exists())
            return;
        FillPool();
        puffTex = Resources.Load<Texture>(FxSprites.PuffPath);
        sparkTex = Resources.Load<Texture>(FxSprites.SparkPath);
        ringTex = Resources.Load<Texture>(FxSprites.RingPath);
        rayTex = Resources.Load<Texture>(FxSprites.RayPath);
        bubbleTex = Resources.Load<Texture>(FxSprites.BubblePath);
        glossTex ??= Own(FxShapes.GlossBubble(GlossSize));
        // Without the shader mat stays null and the atlas is not set.
        mat ??= Shader.Find(ShaderName) is { } shader ? new Material(shader) : null;
        mat?.Set(AtlasId, atlas);
    }

    /// <summary>
    /// IfAlive takes a destroyed texture for none, so these fields refill themselves without being
    /// nulled.
    /// </summary>
    static Texture Shape(ref Texture? kept, Func<float, float, float> alpha) =>
        kept = kept.IfAlive() ?? Own(FxShapes.MakeTex(ShapeSize, alpha));

    /// <summary>
    /// The first call makes and owns the whole set; each call then picks at random, so two calls
    /// may differ.
    /// </summary>
    static Texture Variant(ref Texture[]? kept, Func<Texture[]> make) => AnyOf(kept ??= Array.ConvertAll(make(), Own));

    static Texture Own(Texture texture)
    {
        drawn.Add(texture);
        return texture;
    }

    static void ForgetTextures()
    {
        drawn.ForEach(texture => texture.Destroy());
        drawn.Clear();
        // These are kept by ??= or guard Load, so a stale value would block their renewal.
        puffTex = glossTex = null;
        flakeTex = rustTex = grimeTex = plasticTex = null;
    }
}
