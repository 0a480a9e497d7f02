namespace Tarvik.UI;

/// <summary>Lays out again, just before the picture, what was marked since the last one.</summary>
public static class Layouts
{
    const int MostRounds = 8;

    static readonly List<CanvasRect> marked = [];
    static bool listening;

    static Layouts() => App.Stopped += () =>
    {
        marked.Clear();
        listening = false;
    };

    public static void Mark(CanvasRect rect)
    {
        if (!listening)
            App.BeforeDraw += RebuildMarked;
        listening = true;

        // A group's size may depend on the groups in it, so the outermost is laid out, and with it all the others.
        var outermost = rect;
        while (outermost.Parent is { } parent && parent.Node.Get<LayoutGroup>() is { Active: true })
            outermost = parent;
        if (!marked.Contains(outermost))
            marked.Add(outermost);
    }

    /// <summary>Lays out a rectangle and everything below it now.</summary>
    public static void Rebuild(CanvasRect rect)
    {
        if (!rect.Alive)
            return;
        marked.Remove(rect);
        var controllers = rect.Node.AllUnder<ILayoutController>();
        controllers.RemoveAll(static controller => controller is Component { Active: false });
        // What a group needs is known from within; where things lie, from without.
        for (int i = controllers.Count - 1; i >= 0; i--)
            (controllers[i] as LayoutGroup)?.CalculateLayoutInputHorizontal();
        controllers.ForEach(static controller => controller.SetLayoutHorizontal());
        for (int i = controllers.Count - 1; i >= 0; i--)
            (controllers[i] as LayoutGroup)?.CalculateLayoutInputVertical();
        controllers.ForEach(static controller => controller.SetLayoutVertical());
    }

    /// <summary>Whoever needs a size now needn't wait for the picture.</summary>
    public static void RebuildMarked()
    {
        // A group that fits its own size marks itself again; two that never agree must not hold up the picture.
        for (int round = 0; round < MostRounds && marked.Count > 0; round++)
        {
            CanvasRect[] due = [.. marked];
            marked.Clear();
            foreach (var rect in due)
                Rebuild(rect);
        }
    }
}
