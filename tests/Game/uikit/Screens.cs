namespace GameTests;

/// <summary>Finding things on the screens and pressing them with the mouse, for use inside <c>Rig.Run</c>.</summary>
static class Screens
{
    /// <summary>The box device on a bench whose presses reach the screens.</summary>
    public static BenchGame Bench(int job = 0)
    {
        var bench = TestBench.Boot();
        (bench.uiDown, bench.uiUp) = (UiInput.Down, UiInput.Up);
        bench.StartJob(job);
        return bench;
    }

    public static UiLayer? Layer(string name) => UiLayer.all.Find(layer => layer.root.Name == name);

    public static Node? Find(string layer, string name) => Layer(layer)?.root.FindDeep(name);

    public static Rect BoxOf(string layer, string name) => UiInput.StageRect(Layer(layer)!, Find(layer, name)!.Get<CanvasRect>()!);

    public static string[] Words(Node? under) => [.. under!.AllUnder<Label>().Select(label => label.Text)];

    public static void Click(string layer, string name) => Click(BoxOf(layer, name).Centre);

    public static void Click(Vector2 stage)
    {
        Mouse(stage, pressed: true);
        Mouse(stage, pressed: false);
    }

    public static void Mouse(Vector2 stage, bool pressed)
    {
        Input.ReportMouseMove(UiKit.World!.ToScreen(stage));
        Input.ReportMouseButton(MouseButton.Left, pressed);
        Rig.Frames();
    }

    public static void Drag(Vector2 from, float dy, int frames = 6)
    {
        for (int frame = 0; frame <= frames; frame++)
            Mouse(from + new Vector2(0, dy * frame / frames), pressed: true);
        Mouse(from + new Vector2(0, dy), pressed: false);
    }

    /// <summary>Waits until a panel that has just opened takes presses.</summary>
    public static void Settle() => Rig.Seconds(UiInput.SettleSeconds + 0.05f);
}
