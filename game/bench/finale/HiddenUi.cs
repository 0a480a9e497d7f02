namespace Velmora.Bench;

/// <summary>The interface while it is out of the finale's way: faded, and deaf to taps.</summary>
public sealed class HiddenUi
{
    const float FadeSeconds = 0.35f;

    readonly List<(UiLayer layer, OpacityGroup group)> hiddenUi = [];
    float uiFadeK = 1;

    public bool Hidden => hiddenUi.Count > 0;

    /// <summary>The shows' own layer stays: it is part of the picture.</summary>
    public void Hide()
    {
        if (Hidden)
            return;
        var effects = ShowFx.FxLayer;
        hiddenUi.AddRange(UiLayer.all.Where(layer => layer.Shown && layer != effects).Select(layer => (layer, layer.root.GetOrAdd<OpacityGroup>())));
        uiFadeK = 1;
    }

    /// <summary>The layers go deaf only here, in the job's tick: a panel that holds the job still must stay able to close.</summary>
    public void TickUiFade(float dt)
    {
        if (!Hidden || uiFadeK == 0)
            return;
        uiFadeK = Maths.MoveTowards(uiFadeK, 0, dt / FadeSeconds);
        foreach (var (layer, group) in hiddenUi)
            (layer.Deaf, group.Opacity) = (true, MathF.Min(uiFadeK, group.Opacity));
    }

    public void RestoreUi()
    {
        foreach (var (layer, _) in hiddenUi.Where(hidden => hidden.layer.root.Alive))
        {
            layer.Deaf = false;
            layer.FadeIn();
        }
        hiddenUi.Clear();
    }
}
