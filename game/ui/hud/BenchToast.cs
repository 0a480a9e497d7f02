using Velmora.Gameplay;

namespace Velmora.UI.Style;

public sealed class BenchToast(Node? parent, BenchWorld world)
{
    public readonly (Node?, BenchWorld) given = (parent, world);

    public void Show(string text, float ms, float? atTop) { }

    public void Hide() { }

    public void Layout() { }

    public void Tick(float dt) { }
}
