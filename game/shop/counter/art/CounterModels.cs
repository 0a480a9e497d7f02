/*
 * Builds the shop and parcel models that CounterArt registers as painters. Shop and Box both begin
 * with Relit, which loads a prop and swaps its materials for ones made by ShopLight, and then
 * adjust single parts found by name. Relit has to come first, since it replaces the very materials
 * that the later steps write to. Where the prop does not load, both return null.
 */
namespace Velmora.Shop;

/// <summary>The workshop's shop and parcel, in the shop's own light and with the nodes that the counter looks for.</summary>
static class CounterModels
{
    /// <summary>A picture cannot be painted as bright as the street is shown.</summary>
    const float StreetGain = 1.08f / CounterRoom.BackGain;

    public static Node? Shop()
    {
        if (Relit("shop", dapple: 0.6f) is not { } shop)
            return null;

        Surface(shop, "counter_wall").SetKeyword("_WALL", true);
        Surface(shop, "Ledge").Texture = CounterArt.Load("Counter/Tex/room_static");
        foreach (var (name, glow) in new[] { ("clockScreen", 0.55f), ("calendarPage", 0) })
        {
            var face = Surface(shop, name);
            // Turns the picture upside down: v becomes 1 - v, so 0.25 reads at 0.75.
            face.SetTiling(ShopLight.BasePicture, new Vector2(1, -1), Vector2.UnitY);
            face.Set(ShopLight.Glow, glow);
        }

        var street = new Material(Counter.CutShader) { Queue = RenderQueue.Opaque, DepthWrite = true, Blend = Blend.Opaque };
        street.Set("_Gain", StreetGain);
        foreach (string outside in new[] { "BackPicture", "DoorPicture" })
            Renderer(shop, outside).Material = street;

        // An empty node that only marks a spot, placed in the shop's own units like the lights
        // below.
        new Node("CounterLampPlace", shop).LocalPosition = new Vector3(1, 23, -19);
        AddLight(shop, "Sconce", new Vector3(-7.2f, 13.5f, -23.4f), intensity: 3.6f, range: 10);
        AddLight(shop, "Over the ledge", new Vector3(3, 9, -17), intensity: 5, range: 13);
        return shop;
    }

    public static Node? Box()
    {
        if (Relit("parcel", dapple: 0) is not { } box)
            return null;
        // Runs before the blob gets its own material, which is thus left without this glow.
        foreach (var renderer in box.AllUnder<MeshRenderer>(inactiveToo: true))
            renderer.Material!.Set(ShopLight.Glow, ShopLight.ParcelGlow);
        var blob = Renderer(box, "blob");
        blob.Material = new Material(Counter.CutShader) { Texture = CounterArt.Load("Counter/Tex/box/shade"), Queue = 2980 };
        blob.Node.Add<ParcelShade>();
        return box;
    }

    static Node? Relit(string prop, float dapple)
    {
        var model = Props.Load(prop, DeviceLoader.ModelHolder);
        var made = new Dictionary<Material, Material>();
        foreach (var renderer in model?.AllUnder<MeshRenderer>(inactiveToo: true) ?? [])
        {
            var source = renderer.Material!;
            // Makes one new material for each source, so that parts which shared one still do.
            renderer.Materials = [made.GetValueOrDefault(source) ?? (made[source] = InShopLight(source, dapple))];
        }
        return model;
    }

    static Material InShopLight(Material source, float dapple)
    {
        var picture = source.IsSet(ShopLight.BasePicture) ? source.Texture : null;
        // Most of it faces the camera, and a software driver pays dearly for slanted reading.
        picture?.Anisotropy = 1;
        var material = ShopLight.NewMaterial(source.Name, source.Colour, picture, source.GetFloat(ShopLight.Roughness), dapple);
        // Only the first channel counts: a factor of (0.5, 0.2, 0) glows at 0.5.
        material.Set(ShopLight.Glow, source.GetVector("emissiveFactor").X);
        return material;
    }

    /// <summary>The one renderer of a part, which takes the part's name.</summary>
    static MeshRenderer Renderer(Node model, string part)
    {
        // The prop must have the part, with a renderer that may be inactive.
        var renderer = model.FindDeep(part)!.GetUnder<MeshRenderer>(inactiveToo: true)!;
        renderer.Node.Name = part;
        return renderer;
    }

    /// <summary>
    /// A change to the result shows on all parts that had the same source material, since Relit
    /// gives them one between them.
    /// </summary>
    static Material Surface(Node model, string part) => Renderer(model, part).Material!;

    static void AddLight(Node shop, string name, Vector3 at, float intensity, float range) =>
        new Node(name, shop) { LocalPosition = at }
            .Add(new Light { Colour = Colour.Hex(0xFFC982), Intensity = intensity, Range = range, CastsShadows = false });
}
