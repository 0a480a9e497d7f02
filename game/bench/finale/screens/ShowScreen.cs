namespace Velmora.Bench;

using Velmora.MiniGames;

/// <summary>A lit screen that a show draws on, with the puzzles' canvas or pixel by pixel.</summary>
public sealed class ShowScreen : IDisposable
{
    public readonly int W = 256, H;

    /// <summary>Pixels of a drawn picture for each of its units: half as many as a printed screen has, so both look alike.</summary>
    const float Fineness = 1.5f;

    static VCanvas? showCtx;

    readonly Material target;
    readonly Texture? wasMap, wasEm;
    RenderTarget? rt, outRt;
    Mesh? mesh;
    Material? vmat;
    Texture? pixels;

    /// <summary>The frame that is due. It is drawn when the picture is, which a run without a window seldom does.</summary>
    Action<VCanvas>? due;

    static ShowScreen() => App.Stopped += () =>
    {
        showCtx?.Dispose();
        showCtx = null;
    };

    ShowScreen(Material target, Texture? picture)
    {
        (this.target, wasMap, wasEm) = (target, target.GetTexture(LookIds.BaseMap), target.GetTexture(LookIds.EmissionMap));
        H = picture == null ? 192 : Math.Max(32, Maths.RoundEven((double)W * picture.Height / picture.Width));
        Display.Preparing += Render;
    }

    /// <summary>The caller disposes it; a show has that done by asking <see cref="DeviceShow.ShowScreenOf"/>.</summary>
    public static ShowScreen? On(Material? material, Texture? picture) => material.Exists() ? new ShowScreen(material, picture) : null;

    public void Draw(Action<VCanvas> fn)
    {
        if (!target.Alive)
            return;
        Show(outRt ??= new RenderTarget(Fine(W), Fine(H), mips: true) { Name = "show screen", Wrap = TextureWrap.Clamp });
        due = fn;
    }

    /// <param name="px">W by H, the top row first.</param>
    public void Pixels(ReadOnlySpan<Pixel> px)
    {
        if (!target.Alive)
            return;
        pixels ??= new Texture(W, H) { Name = "show snow", Filter = TextureFilter.Point, Wrap = TextureWrap.Clamp };
        pixels.Write(px);
        Show(pixels);
    }

    public void Show(Texture? texture) => DeviceScreens.Show(target, texture);

    public void Restore()
    {
        target.Set(LookIds.BaseMap, wasMap);
        target.Set(LookIds.EmissionMap, wasEm);
    }

    public void Dispose()
    {
        Display.Preparing -= Render;
        foreach (var asset in (Asset?[])[rt, outRt, mesh, vmat, pixels])
            asset?.Destroy();
    }

    static int Fine(int size) => Maths.RoundEven(Fineness * size);

    void Render()
    {
        if (due is not { } draw)
            return;
        due = null;
        showCtx ??= new VCanvas(new MiniFonts());
        (showCtx.PixelScale, showCtx.ShadowScale, showCtx.Width, showCtx.Height) = (Fineness, 1, W, H);
        try
        {
            MiniSession.Render(showCtx, mesh ??= new Mesh("show screen") { Dynamic = true },
                vmat ??= new Material(MiniAssets.Load().vectorShader), rt ??= MiniGameView.MakeTarget(Fine(W), Fine(H)), draw);
        }
        catch (Exception fault)
        {
            Log.WarnOnce($"[show] its screen: {fault.Message}");
            return;
        }
        Gpu.SetTarget(outRt!);
        Gpu.Copy(rt, upsideDown: true, holdsSrgb: true);
    }
}
