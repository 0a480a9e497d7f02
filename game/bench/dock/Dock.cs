namespace Velmora.Bench;

/// <summary>The dock of tools and the toast.</summary>
public sealed class Dock(Level level) : Topic(level)
{
    /// <summary>The dock at the foot of the stage and the toast; they outlive a job, and either may be absent.</summary>
    public static BenchUi? ui;
    public static BenchToast? toast;
    static BenchWorld? uiWorld;
    float uiW = -1, uiH = -1;

    static Dock() => App.Stopped += () => (ui, toast, uiWorld) = (null, null, null);

    public static void ToastMsg(string text, float ms) => toast?.Show(text, ms, null);

    /// <summary>A toast just under the ticket, clear of the work.</summary>
    public void ToastHigh(string text, float ms) => toast?.Show(text, ms, hud.TicketBottom + 62);

    /// <summary>Gets the dock and the tools ready before the first job, while something else is on the screen.</summary>
    public static void WarmTools(BenchWorld world)
    {
        if (BenchGame.Instance is { } bench && MakeUi(world, bench.Node))
            ui!.HideAll();
        _ = CleanToolArt.Instance;
    }

    /// <summary>False when this stage has its dock already.</summary>
    static bool MakeUi(BenchWorld world, Node? parent)
    {
        if (ui != null && uiWorld == world)
            return false;
        ui?.Dispose();
        toast?.Dispose();
        (ui, uiWorld) = (new BenchUi(parent, world, dockBottom: 96), world);
        toast = new BenchToast(parent, world) { Bench = ui };
        return true;
    }

    public void InitDock()
    {
        MakeUi(world, level.root.Parent);
        toast!.Headline = hud.headline;
        ui!.HideAll();
    }

    public void LayOutDock()
    {
        if (ui == null || (uiW, uiH) == (world.w, world.h))
            return;
        (uiW, uiH) = (world.w, world.h);
        ui.Layout();
        toast?.Layout();
        ui.SetDockBottom(MathF.Max(8, world.h - world.toolRect.y + 4));
    }

    public static void TickDock(float dt)
    {
        ui?.Tick(dt);
        toast?.Tick(dt);
    }

    public static void HideDock()
    {
        ui?.HideAll();
        toast?.Hide();
    }
}
