namespace Velmora.Bench;

/// <summary>The layer over the bench on which glints, floating symbols and flashes are drawn. It outlasts the jobs.</summary>
public static class ShowFx
{
    const int Order = 35;

    static UiLayer? layer;

    static ShowFx() => App.Stopped += () => layer = null;

    public static UiLayer FxLayer => layer is { root.Alive: true } ? layer : layer = new UiLayer("Show fx", Order);

    /// <summary>Takes away what a job that ended early left on it.</summary>
    public static void ClearShowFx()
    {
        if (layer is not { root.Alive: true })
            return;
        List<Node> left = [.. layer.stage.Node.Children, .. layer.root.Children.Where(child => child != layer.stage.Node)];
        left.ForEach(node => node.DestroyNow());
        if (left.Count > 0)
            Log.Info($"[show] cleared {left.Count} effect(s) left over the game");
    }
}
