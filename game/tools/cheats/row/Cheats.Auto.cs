/*
 * Runs the automatic player's pill, its speed chip and a short message in `autoLayer`, apart from
 * the row's own layer. `BuildAuto` makes the controls as part of `Build`, and `TickAuto` then
 * decides in every frame what is shown. `autoRunShown` remembers which look the pill has, so it is
 * redrawn only when a run starts or ends. The chosen speed lives in the preferences and reaches
 * `Speed.K` only while a run is on.
 */
namespace Velmora.Tools;

using Velmora.MiniGames;

// The automatic player's controls. Their layer lies above everything else, so that it can be stopped wherever it is.
public sealed partial class Cheats
{
    const string SpeedKey = "autoSpeed";

    /// <summary>In the order in which the chip goes through them.</summary>
    public static readonly int[] Speeds = [1, 2, 5, 10];

    static readonly Colour AutoRunPill = new(0.72f, 0.16f, 0.10f, 0.80f);

    UiLayer? autoLayer;
    CanvasRect autoPill = null!, autoStop = null!, speedChip = null!, autoToast = null!;
    Picture autoBg = null!;
    Label autoLabel = null!, speedLabel = null!, autoToastText = null!;
    double autoToastUntil = -1;
    bool autoRunShown;

    /// <summary>How many times as fast the automatic player makes the game run.</summary>
    public static int AutoSpeed
    {
        // A stored value that is not in `Speeds`, such as 3, reads as 1. `CycleSpeed` relies on
        // this to find the present speed in the list.
        get => Preferences.GetInt(SpeedKey, 1) is var speed && Speeds.Contains(speed) ? speed : 1;
        set => Preferences.Set(SpeedKey, value);
    }

    public Rect? SpeedRect => ShownRect(speedChip);
    public Rect? AutoRect => ShownRect(autoPill);
    public Vector2 AutoCentre => autoLayer == null ? default : UiInput.Centre(autoLayer, autoPill);

    public bool AutoToastShown => autoLayer is { Shown: true } && autoToast.Node.ActiveInScene;
    public string AutoToastText => autoLayer == null ? "" : autoToastText.Text;

    /// <summary>
    /// The pattern also fails when `flow` is null, so the controls are not offered before there is
    /// a game.
    /// </summary>
    bool AutoOffered => RowOn && flow is { JobIndex: >= 0, OverlayOpen: false, settings.IsOpen: false, dayCard.Up: false, bill.Up: false }
        && !PickerOpen;

    public void CycleSpeed()
    {
        // Wraps at the end: from 10 at index 3, (3 + 1) % 4 gives index 0 and so speed 1.
        PickSpeed(Speeds[(Array.IndexOf(Speeds, AutoSpeed) + 1) % Speeds.Length]);
        GameAudio.Play("tap", 1);
    }

    /// <summary>A run that goes on takes the speed at once.</summary>
    public void PickSpeed(int speed)
    {
        AutoSpeed = speed;
        if (auto.Running)
            Speed.K = speed;
        // Before the first build there is no label to write to; `BuildAuto` reads the saved speed
        // itself.
        if (autoLayer != null)
            speedLabel.Text = $"x{speed}";
    }

    /// <summary>Shows a line above the speed chip, as wide as its words, that ends where the pill does.</summary>
    public void AutoToast(string text, float seconds)
    {
        if (!CheatAccess.Granted || !auto.Alive)
            return;
        // Must come before the end time is set, because a rebuild puts `autoToastUntil` back to
        // -1. It also makes sure that the layer and the pill exist for the measuring below.
        NeedAuto();
        float stageW = autoLayer!.W, words = TextKit.Width(autoToastText, text);
        var pill = UiInput.StageRect(autoLayer, autoPill);
        // The right edge follows the pill but stays 8 inside the stage, and the left edge never
        // goes below 8. With a stage of 480, a pill ending at 410 and words 100 wide, the message
        // runs from 410 - 126 = 284 to 410.
        float right = MathF.Min(stageW - 8, pill.XMax), left = MathF.Max(8, right - MathF.Min(stageW - 16, words + 26));
        float width = right - left;
        UiKit.Place(autoToast, left, pill.Y - 62, width, 24);
        // The outline, the ground and the text are sized one by one, with the same insets as in
        // `Box`, because the box was built at another width.
        UiKit.Place(autoToastText.Rect.Parent!, 1, 1, width - 2, 22);
        UiKit.Place(autoToastText, 4, -1, width - 10, 22);
        TextKit.Words(autoToastText, text);
        autoToast.Node.Active = true;
        autoToastUntil = Clock.UnscaledTime + seconds;
    }

    /// <summary>Called by the automatic player in every frame.</summary>
    public void TickAuto(bool running)
    {
        // Hidden interface and shooting win over everything, even a run. Otherwise a message that
        // is still due keeps the layer up when neither a run nor an offer does.
        bool shown = CheatAccess.Granted && !CheatView.UiHidden && !CheatView.Shooting
            && (running || AutoOffered || Clock.UnscaledTime < autoToastUntil);
        if (!shown)
        {
            autoLayer?.Shown = false;
            return;
        }
        NeedAuto();
        autoLayer!.Shown = true;
        // When only a message is left, the pill and the chip go and the message stays alone.
        autoPill.Node.Active = speedChip.Node.Active = running || AutoOffered;
        autoToast.Node.Active = Clock.UnscaledTime < autoToastUntil;
        // `BuildAuto` sets `autoRunShown` to false, so after a rebuild during a run this check
        // lets the next frame restore the running look.
        if (running == autoRunShown)
            return;
        autoRunShown = autoStop.Node.Active = running;
        autoLabel.Node.Active = !running;
        autoBg.Colour = running ? AutoRunPill : Pill;
    }

    /// <summary>
    /// While a mini-game has the screen, it leaves presses on these controls alone. One that ends a run is nobody's move either.
    /// </summary>
    bool ClaimsOverGame(Vector2 screenPoint)
    {
        if (!MiniGames.IsOpen)
            return false;
        // The exit disc is tested with the screen point, the two rectangles with the stage point.
        // During a run every press is claimed, wherever it lands.
        var at = flow.World.ToStage(screenPoint);
        return auto.Running || exitDisc?.Covers(screenPoint) == true || AutoRect?.Contains(at) == true || SpeedRect?.Contains(at) == true;
    }

    /// <summary>
    /// The pill's place depends on the stage width, so a width other than the one last built for
    /// calls for a full `Build`.
    /// </summary>
    void NeedAuto()
    {
        if (autoLayer == null || autoLayer.W != lastW)
            Build();
    }

    void BuildAuto(float x)
    {
        autoLayer ??= new UiLayer("Cheats Auto", AutoOrder) { Shown = false };
        // The layer is kept across rebuilds and only emptied: first its input targets, then the
        // nodes they belonged to.
        UiInput.RemoveAll(autoLayer);
        while (autoLayer.stage.Node.Children.Count > 0)
            autoLayer.stage.Node.Children[^1].DestroyNow();
        float y = RowTop;

        var pill = Box("auto", autoLayer.stage, x, y, AutoW, RowH, "AUTO", 9, out autoLabel);
        (autoPill, autoBg, autoLabel.Colour) = (pill.Rect, pill.Node.Find("bg")!.Get<Picture>()!, Amber);
        // Centred in the pill: (36 - 10) / 2 = 13 from the left and (28 - 10) / 2 = 9 from the
        // top.
        autoStop = Plate("stop", autoBg, Colour.White, (AutoW - 10) / 2, (RowH - 10) / 2, 10, 10, 2).Rect;
        UiInput.Add(autoLayer, pill, auto.Toggle);

        var chip = Box("auto speed", autoLayer.stage, x, y - RowH - 4, AutoW, RowH, $"x{AutoSpeed}", 10, out speedLabel);
        (speedChip, speedLabel.Colour) = (chip.Rect, Amber);
        UiInput.Add(autoLayer, chip, CycleSpeed);

        // Only a first place and size; `AutoToast` fits the box to its words each time.
        autoToast = Box("toast", autoLayer.stage, 8, y - 32, autoLayer.W - 16, 24, "", 11, out autoToastText).Rect;
        autoToast.Node.Active = autoStop.Node.Active = autoRunShown = false;
        autoToastUntil = -1;
        // The look row takes up this space, so the stage is switched off there. `TickAuto` sets
        // only the layer's `Shown` and does not undo this.
        autoLayer.stage.Node.Active = !lookMode;
    }

    /// <summary>
    /// Null stands for a control that can't be pressed now: the layer is missing or hidden, or the
    /// control is destroyed or inactive.
    /// </summary>
    Rect? ShownRect(CanvasRect? control) =>
        autoLayer is { Shown: true } && control is { Alive: true, Node.ActiveInScene: true } ? UiInput.StageRect(autoLayer, control) : null;
}
