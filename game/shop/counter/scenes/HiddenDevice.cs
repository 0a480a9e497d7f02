namespace Velmora.Shop;

/// <summary>Keeps a device out of every picture while it is supposed to be in its parcel, without switching it off.</summary>
public sealed class HiddenDevice(Camera benchCamera)
{
    public const int HiddenLayer = PlanarShadows.HiddenLayer;

    readonly Dictionary<Node, int> hiddenWas = [];
    Node? hiddenDevice;

    public void Hide(Node? device)
    {
        if (!device.Exists())
            return;
        Reveal();
        hiddenDevice = device;
        benchCamera.Layers &= ~(1 << HiddenLayer);
        foreach (var camera in Camera.All)
            camera.Layers &= ~(1 << HiddenLayer);
        KeepHidden();
    }

    /// <summary>Dirt is still being put on the device: what has come since the last frame is hidden too.</summary>
    public void KeepHidden()
    {
        if (hiddenDevice.Exists())
            Conceal(hiddenDevice);
    }

    public void Reveal()
    {
        foreach (var node in hiddenDevice.IfAlive()?.Tree() ?? [])
        {
            if (node.Layer == HiddenLayer)
                node.Layer = hiddenWas.TryGetValue(node, out int was) ? was : node.Parent?.Layer ?? 0;
        }
        hiddenDevice = null;
        hiddenWas.Clear();
    }

    void Conceal(Node node)
    {
        if (node.Layer != HiddenLayer)
            (hiddenWas[node], node.Layer) = (node.Layer, HiddenLayer);
        foreach (var child in node.Children)
            Conceal(child);
    }
}
