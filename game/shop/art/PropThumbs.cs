namespace Velmora.Shop;

/// <summary>The shop's pictures of the props' colourways: a copy of the real prop is dressed in one and photographed.</summary>
public static class PropThumbs
{
    public const int W = 256, H = 192, Layer = 31;

    const float FieldOfView = 26;

    /// <summary>Of the studio's light, so that a white glaze keeps its shape.</summary>
    const float Brightness = 0.55f;

    static readonly Quaternion LyingAslant = Maths.Euler(0, 0, 50);

    static readonly Vector3 Studio = new(0, -1000, 0);
    static readonly Dictionary<string, Texture> cache = [];

    static PropThumbs() => App.Stopped += cache.Clear;

    /// <summary>The picture is kept. None while the prop isn't in the scene.</summary>
    public static Texture? Get(Cosmetics.PropSkin? skin)
    {
        if (skin == null || App.Unseen)
            return null;
        if (Made(skin))
            return cache[skin.key];
        if (Source(skin.prop) is not { } source)
            return null;

        var studio = new Node("Prop thumb studio");
        List<Material> made = [];
        try
        {
            return Photograph(Copy(source, skin, studio, made), skin, studio) is { } picture ? cache[skin.key] = picture : null;
        }
        finally
        {
            studio.DestroyNow();
            made.ForEach(material => material.Destroy());
        }
    }

    public static bool Made(Cosmetics.PropSkin skin) => cache.GetValueOrDefault(skin.key) is { Alive: true };

    public static Node? Source(string prop) =>
        (prop == "screwdriver" ? BenchGame.Instance?.Driver?.root : LookScene.Instance?.deskProps?.Find(prop)).IfAlive();

    static Node Copy(Node source, Cosmetics.PropSkin skin, Node studio, List<Material> made)
    {
        var copy = source.Clone(studio);
        PropBake.Unbake(copy);
        copy.AllUnder<MeshCollider>(inactiveToo: true).ForEach(collider => collider.DestroyNow());
        (copy.Name, copy.Active, copy.Position, copy.LocalScale) = ("thumb " + skin.key, true, Studio, source.WorldScale);
        // On the bench the screwdriver may point anywhere; here it lies aslant, its whole length to the eye.
        copy.Rotation = skin.prop == "screwdriver" ? LyingAslant : source.Rotation;
        PropPaint.Dress(copy, skin.prop, skin, made);
        return copy;
    }

    static Texture? Photograph(Node copy, Cosmetics.PropSkin skin, Node studio)
    {
        // The shadow that is painted under a prop belongs to the desk.
        var pieces = copy.AllUnder<MeshRenderer>();
        pieces.ForEach(piece => (piece.Enabled, piece.Shadows) = (!LookUtil.AoPool(piece), ShadowCasting.Off));
        var box = pieces.Where(piece => piece.Enabled).Aggregate(Bounds.Empty, (all, piece) => all.With(piece.Bounds));
        if (box.IsEmpty)
            return null;

        float elevation = skin.prop switch { "screwdriver" => 0, "screwdish" => 52, "mug" => 30, _ => 24 } * Maths.DegToRad;
        float distance = MathF.Max(box.Extents.Length(), 0.001f) / MathF.Sin(FieldOfView / 2 * Maths.DegToRad) * 0.78f;
        var toEye = new Vector3(0, MathF.Sin(elevation), MathF.Cos(elevation));
        var eye = new Node("Prop thumb camera", studio) { Position = box.Centre + toEye * distance };
        eye.LookAt(box.Centre);
        var camera = eye.Add(new Camera
        {
            Enabled = false,
            FieldOfView = FieldOfView,
            Near = 0.05f,
            Far = 500,
            Layers = 1 << Layer,
            Background = Colour.Clear,
            Grade = null,
            DrawsShadows = false,
        });
        PartIcons.LightStudio(studio, Brightness);
        studio.SetLayerOfTree(Layer);

        // Only the finished picture is kept: a target holds its samples and its depth too.
        var target = new RenderTarget(W, H, samples: 4) { Name = "Thumb " + skin.key, Premultiplied = true };
        PartIcons.DrawInStudioLight(camera, target, Brightness);
        var picture = target.Read();
        target.Destroy();
        return picture;
    }
}
