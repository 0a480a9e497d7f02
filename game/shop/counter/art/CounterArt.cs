namespace Velmora.Shop;

/// <summary>What the counter finds by a path: the shop and the box from the workshop, and pictures that are painted on first use.</summary>
public static class CounterArt
{
    const string Folder = "Counter/";

    /// <summary>In two pieces, or the check of the texts would take it for a term.</summary>
    public const string ShopPath = Folder + "CounterRoomNew";

    static CounterArt()
    {
        // The customers' painters come with those of the interface.
        Painters.Register();
        Resources.AddPainter(ShopPath, CounterModels.Shop);
        Resources.AddPainter("Counter/parcel", CounterModels.Box);
        foreach (var (path, paint) in StreetArt.Paths.Concat(ShopFittingsArt.Paths).Concat(ParcelArt.Paths))
            Resources.AddPainter(Folder + path, paint);
    }

    public static Texture? Load(string path) => Resources.Load<Texture>(path);

    /// <summary>A new copy of a model; none when there is none at the path.</summary>
    public static Node? Copy(string path, Node parent) => Resources.Load<Node>(path)?.Clone(parent);
}
