namespace Velmora.Shop;

/// <summary>It opens for who comes or goes, and falls shut behind them. Only a wide window sees it.</summary>
sealed class ShopDoor(Node leaf)
{
    public const float OpensIn = 0.14f;
    const float Widest = 72, ShutsIn = 0.5f;

    readonly Quaternion shut = leaf.Rotation;
    float open;

    /// <summary>The one at which it hangs, to the viewer's right.</summary>
    public Vector3 Jamb { get; } = leaf.Position;

    public void Tick(float dt, bool wanted)
    {
        float next = Maths.Clamp01(open + (wanted ? dt / OpensIn : -dt / ShutsIn));
        if (next == open)
            return;
        open = next;
        leaf.Rotation = Maths.Euler(0, -Widest * Maths.Smooth(open), 0) * shut;
    }
}
