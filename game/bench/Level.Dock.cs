namespace Velmora.Bench;

// The dock of tools and the toast.
public sealed partial class Level
{
    /// <summary>The dock at the foot of the stage and the toast; they outlive a job, and either may be absent.</summary>
    public static BenchUi? ui;
    public static BenchToast? toast;
    float uiW = -1, uiH = -1;

    public static void ToastMsg(string text, float ms) => toast?.Show(text, ms, null);

    void InitDock()
    {
        ui ??= new BenchUi(root.Parent, world, dockBottom: 96);
        toast ??= new BenchToast(root.Parent, world) { Bench = ui };
    }

    void LayOutDock()
    {
        if (ui == null || (uiW, uiH) == (world.w, world.h))
            return;
        (uiW, uiH) = (world.w, world.h);
        ui.Layout();
        toast?.Layout();
        ui.SetDockBottom(MathF.Max(8, world.h - world.toolRect.y + 4));
    }

    static void TickDock(float dt)
    {
        ui?.Tick(dt);
        toast?.Tick(dt);
    }

    static void HideDock()
    {
        ui?.HideAll();
        toast?.Hide();
    }
}
