/*
 * Asks for the player's number once a second and writes it in a layer that is built only when
 * there first is one. Tick should run every frame, as it also decides each time whether the layer
 * shows.
 */
namespace Velmora.Tools;

/// <summary>The player's account number, faint in a corner, for whoever needs help. Nobody without a number sees it.</summary>
public sealed class AccountTag
{
    const int Order = 61;
    const float Side = 8, Edge = 8, OverRow = 16, W = 140, H = 12, Every = 1;

    UiLayer? layer;
    Label text = null!;
    float wait;
    string code = "?";

    public void Tick(float dt)
    {
        // Unscaled time keeps the interval when the game is slowed or paused.
        wait -= Clock.UnscaledDelta;
        if (wait <= 0)
            Refresh();
        layer?.Shown = code != "?" && !CheatFab.Busy && !CheatView.UiHidden && !CheatView.Shooting;
    }

    void Refresh()
    {
        (wait, code) = (Every, CheatFab.SafeCode());
        if (code == "?")
            return;
        if (layer == null)
            Build();
        text.Text = "ID " + code;
        // The tag stands 16 above the cheat row or, without the row, 8 above the safe edge.
        float bottom = Cheats.RowOn ? Cheats.RowTop - OverRow : BenchWorld.StageH - Cheats.SafeBottom - Edge;
        UiKit.Place(text, layer!.W - Side - W, bottom - H, W, H);
    }

    void Build()
    {
        layer = new UiLayer("Account Tag", Order);
        text = UiKit.Txt("id", layer.stage, 11, Colour.White.WithAlpha(0.28f), TextAnchor.MiddleRight, 0, 0, W, H);
        UiKit.TextShadow(text, Colour.Black.WithAlpha(0.18f), 0, 1);
    }
}
