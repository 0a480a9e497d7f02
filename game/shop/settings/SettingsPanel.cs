using Newtonsoft.Json.Linq;
using Puzzles = Velmora.MiniGames.MiniGames;

namespace Velmora.Shop;

/// <summary>The settings that open from the ticket's gear. The card is built anew each time, and gone while it is closed.</summary>
public sealed partial class SettingsPanel
{
    public const int Order = 40;

    const int ButtonOrder = 20;
    const float OpenDelay = 0.12f, VeilSeconds = 0.25f;

    public Action? onRestart, onReturnJob, onFreshStart;

    /// <summary>Hears the language that was picked.</summary>
    public Action<string> onLanguage = Lang.Set;

    /// <summary>Without it there is no row for the online save.</summary>
    public Action? onSaveProgress;

    /// <summary>Whether "Restart" and "Return the item" are offered; without an answer only the first is.</summary>
    public Func<bool>? restartAvail, returnAvail;

    readonly BenchGame game;
    readonly JObject? layout = UiKit.Json("Sheet/layout");
    UiLayer? layer, btnLayer;
    SettingsCard? card;
    LanguagePicker? picker;
    UiInput.Target? gear;
    Picture veil = null!;
    float veilT, openIn = float.PositiveInfinity;
    bool btnDown, advertRuns;

    public SettingsPanel(BenchGame game)
    {
        this.game = game;
        ApplyGraphics();
        ApplyFps();
    }

    public bool IsOpen => layer != null;

    /// <summary>The gear's stage point, while it can be pressed.</summary>
    public Vector2? ButtonCentre => btnLayer != null && ButtonLive() ? UiInput.Centre(btnLayer, game.Hud.SettingsHit) : null;

    /// <summary>"sound", "music" or "haptic".</summary>
    public static bool Get(string key) => key switch { "sound" => Save.Data.sound, "music" => Save.Data.music, _ => Save.Data.haptic };

    public static void SetSetting(string key, bool on) => Music.Set(key, on);

    public void Open()
    {
        Close();
        GameAudio.PanelOpen();
        // One layout serves every language that has none of its own.
        var settings = layout?["settings"];
        if ((settings?[Lang.Code] ?? settings?["en"])?["withReturn"] is not JArray { Count: > 0 } boxes)
        {
            Log.Warn("[settings] Sheet/layout.json missing");
            return;
        }
        Dissolve.Begin();
        layer = new UiLayer("Settings", Order, game.Node);
        (veil, veilT) = (UiKit.Veil("veil", layer, UiKit.Rgba(12, 7, 3, 0)), 0);
        UiInput.Add(layer, veil, Close, everywhere: true, closes: true);
        card = new SettingsCard(this, layer, new SettingsBoxes(boxes), game.World);
        UiInput.Settle(layer);
    }

    public void Close()
    {
        picker?.Close();
        picker = null;
        if (layer == null)
            return;
        GameAudio.PanelClose();
        Dissolve.Begin();
        layer.Destroy();
        (layer, card) = (null, null);
    }

    public void Tick(float dt)
    {
        if (card != null)
        {
            veilT = MathF.Min(1, veilT + dt / VeilSeconds);
            veil.Colour = veil.Colour.WithAlpha(UiKit.DarkAlpha(0.62f * UiKit.EaseCss(veilT)));
            card.Tick(dt);
        }
        openIn -= dt;
        if (openIn <= 0)
        {
            openIn = float.PositiveInfinity;
            if (ButtonLive())
                Open();
        }
        TickButton();
    }

    internal void CloseThen(Action? action)
    {
        Close();
        action?.Invoke();
    }

    internal void PickLanguage() => picker = new LanguagePicker(game.Node, code => CloseThen(() => onLanguage(code)));

    /// <summary>Handing a job back is earned by an advert; a second click while that runs asks for no second one.</summary>
    internal void ReturnJob()
    {
        if (advertRuns)
            return;
        advertRuns = true;
        Ads.ShowRewarded("return_item", earned =>
        {
            advertRuns = false;
            if (earned)
                CloseThen(onReturnJob);
        });
    }

    bool ButtonLive() =>
        !IsOpen && game is { Hud.TicketShown: true } and ({ Level: not null } or { Flow.NoJobsUp: true }) && !Puzzles.IsOpen
        && !CheatView.PickerOpen() && game.Flow is
        {
            Paused: false, Cinematic: false, StyleUp: false, Talking: false, OverlayOpen: false, BillUp: false, DayCardUp: false,
        } flow && (!flow.PayDue || flow.DoneShown);

    void TickButton()
    {
        if (game.Hud == null)
            return;
        gear ??= AddGear();
        if (btnDown && (UiInput.pressed != gear || !MetaKit.PointerStage(out _)))
            PressGear(false);
    }

    UiInput.Target AddGear()
    {
        btnLayer = new UiLayer("Settings button", ButtonOrder, game.Node);
        return UiInput.Add(btnLayer, game.Hud.SettingsHit, GearTapped, _ => PressGear(true), ButtonLive, sub: 1);
    }

    void PressGear(bool down)
    {
        btnDown = down;
        game.Hud.SettingsPress(down);
    }

    void GearTapped()
    {
        PressGear(false);
        GameAudio.Play("tap");
        openIn = OpenDelay;
    }
}
