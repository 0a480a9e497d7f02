namespace Velmora.Tools;

// A small bar beside the button, for those who want jobs and the automatic player at hand without the sheet.
public sealed partial class CheatFab
{
    const string PrefPinned = "velmora.cheat.pinned";
    const float PinChipHeight = 52, PinGap = 10;

    /// <summary>A press ends the automatic player before a chip hears of it, so one seen running so lately counts as running.</summary>
    const double JustNow = 0.25;

    Block pinBar = null!, pinLevel = null!, pinAuto = null!, pinSpeed = null!;
    bool pinned, autoRunningAtDown;
    (int job, string source, bool running, int speed) pinDrawn;
    double autoSeenRunning = -1;

    static LiveAuto? Auto => Cheats.Instance?.auto;

    static bool AutoRunning => Auto is { Running: true };

    bool AutoWasRunning => AutoRunning || Clock.UnscaledTime - autoSeenRunning < JustNow;

    string PinText => pinned ? Lang.Tr("Bỏ ghim", "Unpin") : Lang.Tr("Ghim: màn + AUTO", "Pin: job + AUTO");

    /// <summary>Where the level of the job in hand comes from.</summary>
    static string PinSource(GameFlow flow) => GameLevels.SourceOf(flow.Level?.data.key ?? GameLevels.KeyAt(flow.JobIndex)) switch
    {
        "cms" => "CMS",
        "cdn" => "CDN",
        var other => other,
    };

    void BuildPinBar()
    {
        pinned = Preferences.GetInt(PrefPinned) == 1;
        pinLevel = PinChip("", () => Cheats.Instance?.OpenAnyPicker(), 170);
        pinAuto = PinChip("AUTO", PinAutoUp, 120, CheatUiKit.Tinted(CheatUiKit.Gold));
        pinAuto.label!.Colour = CheatUiKit.Gold;
        pinSpeed = PinChip("", PinSpeedUp, 84);
        pinAuto.down += _ => autoRunningAtDown = AutoWasRunning;
        pinSpeed.down += _ => autoRunningAtDown = AutoWasRunning;
        pinBar = CheatUiKit.Row(6,
            PinChip("◀", () => Cheats.Instance?.Step(-1), 64), pinLevel, PinChip("▶", () => Cheats.Instance?.Step(1), 64), pinAuto, pinSpeed);
        (pinBar.padding, pinBar.Shown, pinDrawn) = (new Sides(6), false, (int.MinValue, "", false, 0));
        CheatUiKit.Fill(pinBar, Slate, 32);
        panel!.Add(pinBar);
    }

    static Block PinChip(string text, Action onClick, float width, Colour? fill = null)
    {
        var chip = CheatUiKit.ActionButton(text, onClick, fill ?? ChipFill, 22, PinChipHeight, PinChipHeight / 2);
        (chip.grow, chip.width) = (0, width);
        return chip;
    }

    /// <summary>On the side of the button that has room.</summary>
    void PlacePinBar(Vector2 fabAt)
    {
        float width = pinBar.children.Sum(chip => chip.width!.Value) + pinBar.gap * (pinBar.children.Count - 1) + 12;
        pinBar.Lay(fabRight ? fabAt.X - PinGap - width : fabAt.X + FabSize + PinGap, fabAt.Y, width);
    }

    void UpdatePinBar()
    {
        if (AutoRunning)
            autoSeenRunning = Clock.UnscaledTime;
        // Over a picker it would cover what can be picked.
        pinBar.Shown = pinned && shown && !open && !dragging && Flow != null && !CheatView.PickerOpen() && !CheatView.UiHidden;
        if (!pinBar.Shown || Flow is not { } flow)
            return;
        var now = (job: TestPack.LabelKey(flow.JobIndex), source: TestPack.Active ? "" : PinSource(flow), AutoRunning, Cheats.AutoSpeed);
        if (now == pinDrawn)
            return;
        pinDrawn = now;
        pinLevel.Text = TestPack.Label(flow.JobIndex) + (now.source == "" ? "" : " · " + now.source);
        pinAuto.Text = AutoRunning ? "■ AUTO" : "AUTO";
        pinSpeed.Text = $"x{Cheats.AutoSpeed}";
    }

    void PinAutoUp()
    {
        if (Auto is { } auto && (autoRunningAtDown ? auto.Running : auto.CanBegin))
            auto.Toggle();
    }

    void PinSpeedUp()
    {
        Cheats.Instance?.CycleSpeed();
        // The press has ended the run; it goes on at the new speed.
        if (autoRunningAtDown && Auto is { CanBegin: true } auto)
            auto.Begin();
    }

    void SetPinned(bool on)
    {
        pinned = on;
        Preferences.Set(PrefPinned, on ? 1 : 0);
        Preferences.Flush();
        pinChip.Text = PinText;
    }
}
