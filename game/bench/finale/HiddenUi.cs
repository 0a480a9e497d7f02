namespace Velmora.Bench;

/// <summary>The interface while it is out of the finale's way: faded, and deaf to taps.</summary>
public sealed class HiddenUi
{
    const float FadeSeconds = 0.35f;

    readonly List<(UiLayer layer, OpacityGroup group, float opacity, bool added)> hiddenUi = [];
    float uiFadeK = 1;

    public bool Hidden => hiddenUi.Count > 0;

    /// <summary>The shows' own layer stays: it is part of the picture.</summary>
    public void Hide()
    {
        if (Hidden)
            return;
        var effects = ShowFx.FxLayer;
        foreach (var layer in UiLayer.all.Where(layer => layer.Shown && layer != effects))
        {
            var own = layer.root.Get<OpacityGroup>();
            hiddenUi.Add((layer, own ?? layer.root.Add<OpacityGroup>(), own?.Opacity ?? 1, own == null));
        }
        uiFadeK = 1;
    }

    /// <summary>The layers go deaf only here, in the job's tick: a panel that holds the job still must stay able to close.</summary>
    public void TickUiFade(float dt)
    {
        if (!Hidden || uiFadeK == 0)
            return;
        uiFadeK = Maths.MoveTowards(uiFadeK, 0, dt / FadeSeconds);
        foreach (var (layer, group, opacity, _) in hiddenUi)
            (layer.Deaf, group.Opacity) = (true, uiFadeK * opacity);
    }

    public void RestoreUi()
    {
        if (Hidden)
            Dissolve.Begin();
        foreach (var (layer, group, opacity, added) in hiddenUi)
        {
            (layer.Deaf, group.Opacity) = (false, opacity);
            if (added)
                group.DestroyNow();
        }
        hiddenUi.Clear();
    }
}
