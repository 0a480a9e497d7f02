namespace Velmora.MiniGames;

/// <summary>What it takes to get a canvas's drawing into a texture: a mesh, a material, and a target of the wanted size.</summary>
public sealed class CanvasSurface : IDisposable
{
    readonly Mesh _mesh = new("MiniGame") { Dynamic = true };
    Material? _material;

    /// <summary>The last picture, as sRGB numbers; none before the first.</summary>
    public RenderTarget? Target { get; private set; }

    public RenderTarget Render(VCanvas ctx, int width, int height, Action<VCanvas> draw)
    {
        if (Target == null || Target.Width != width || Target.Height != height)
        {
            Target?.Destroy();
            Target = MiniGameView.MakeTarget(width, height);
        }
        _material ??= new Material(MiniAssets.Load().vectorShader);
        MiniSession.Render(ctx, _mesh, _material, Target, draw);
        return Target;
    }

    public void Dispose()
    {
        _mesh.Destroy();
        _material?.Destroy();
        Target?.Destroy();
    }
}
