/*
 * Lays out one showing of the settings from the boxes in SettingsBoxes, closing the gaps of rows
 * not offered and making room for added ones. The constructor fixes which rows exist, sizes the
 * card by them and then builds every control; Placed gives most of them their moved boxes. Tick
 * keeps the card fitted to the stage and runs the tip's short life. Choices are written to the
 * save or the preferences when tapped, while actions that need the card gone go through the
 * panel's CloseThen.
 */
namespace Velmora.Shop;

/// <summary>One showing of the settings: the rows that lead somewhere just now, and what each control does.</summary>
sealed class SettingsCard
{
    const float JobRowH = 67, CheatRowH = 52, SaveRowH = 60, RowGap = 9, WideGap = 14, WipeSeconds = 3, TipSeconds = 1.9f;

    /// <summary>Between two frames, and from a frame's last row to its edge.</summary>
    const float FrameGap = 10, FrameEnd = 3;

    /// <summary>
    /// The values kept in the save, in the order of the words in BuildChoices; a tapped segment's
    /// index picks its key. Change both together.
    /// </summary>
    static readonly string[] GraphicsKeys = ["auto", "high", "medium", "low"], FpsKeys = ["auto", "30", "60", "120", "max"];

    readonly SettingsPanel panel;
    readonly SettingsBoxes boxes;
    readonly SettingsControls controls;
    readonly BenchWorld world;
    readonly CanvasRect card;
    readonly Rect[] fpsSegments;
    /// <summary>
    /// The lower edge of the frame rates. Boxes below it move down by AddedHeight; without frame
    /// rates it is the largest float, so none do.
    /// </summary>
    readonly float fpsBottom;

    /// <summary>
    /// The rows that the layout doesn't have, in a frame of their own below the frame rates: each one's height, and what builds it from its top.
    /// </summary>
    readonly List<(float Height, Action<float> Build)> added = [];

    /// <summary>The layout's rows that not every moment offers.</summary>
    readonly (string Cls, bool Offered)[] jobRows;

    readonly Rect? closeBox;
    readonly CanvasRect? close;
    Label? info;
    OpacityGroup? tip;
    float tipAge;
    /// <summary>
    /// Infinitely long ago, so the first press can't fall within WipeSeconds and count as the
    /// second.
    /// </summary>
    double armedAt = double.NegativeInfinity;

    /// <summary>
    /// The order matters: jobRows, the segments and fpsBottom come before the added rows, these
    /// before the card's height, and the card before anything placed on it.
    /// </summary>
    public SettingsCard(SettingsPanel panel, UiLayer layer, SettingsBoxes boxes, BenchWorld world)
    {
        (this.panel, this.boxes, this.world) = (panel, boxes, world);
        // A missing callback means different things: restart is offered unless told no, the return
        // only when told yes.
        jobRows = [("wide", panel.restartAvail?.Invoke() != false), ("wide ret", panel.returnAvail?.Invoke() == true)];
        fpsSegments = boxes.Segments(2);
        fpsBottom = fpsSegments.Length > 0 ? fpsSegments.Max(segment => segment.YMax) : float.MaxValue;
        if (fpsSegments.Length > 0)
            ChooseAddedRows();

        // The sum comes before the ??, so a layout without "webl" gives 0, not 14. One row not
        // offered and a "webl" of 40 take off 67 + 54 = 121.
        float gone = JobRowH * jobRows.Count(row => !row.Offered) + (boxes.Find("webl")?.Height + WideGap ?? 0);
        float height = boxes.CardSize.Y + AddedHeight - gone;
        card = UiKit.PlaceCentre(UiKit.NewRect("card", layer.stage), 0, 0, boxes.CardSize.X, height);
        controls = new SettingsControls(layer, card);
        BuildFrames();
        BuildSwitches();
        BuildLanguage();
        BuildChoices();
        // Without a frame to hold them, the added rows start right under the frame rates.
        float top = AddedFrame?.Y ?? fpsBottom;
        foreach (var (rowHeight, build) in added)
        {
            // Each build gets the running top and must stay within its own height, since the next
            // row starts right after it.
            build(top);
            top += rowHeight;
        }
        BuildJobButtons();

        closeBox = boxes.Find("x");
        close = closeBox == null ? null : controls.CloseButton(panel.Close);
        // Sets the position and scale at once, without waiting for the first tick. closeBox and
        // close must be set before it.
        Place();
    }

    /// <summary>
    /// Zero without rows, so nothing moves. Two rows of 52 give 10 + 104 + 3 = 117.
    /// </summary>
    float AddedHeight => added.Count == 0 ? 0 : FrameGap + added.Sum(row => row.Height) + FrameEnd;

    /// <summary>
    /// Hangs below the layout's second "opt gfx" frame. FrameGap is part of AddedHeight and lies
    /// above the frame, so it comes off the height: 117 leaves 107.
    /// </summary>
    Rect? AddedFrame => added.Count > 0 && Placed("opt gfx", 1) is { } above
        ? above with { Y = above.YMax + FrameGap, Height = AddedHeight - FrameGap }
        : null;

    public void Tick(float dt)
    {
        // Repeated on each tick, so the card follows a change of the stage's size or safe edges.
        Place();
        if (tip == null)
            return;
        tipAge += dt;
        // Fades in over 0.15 seconds; half visible at 0.075.
        tip.Opacity = MathF.Min(1, tipAge / 0.15f);
        if (tipAge < TipSeconds)
            return;
        tip.Node.DestroyNow();
        tip = null;
    }

    static void Choose(Action store)
    {
        store();
        Save.Write();
    }

    /// <summary>As large as the stage allows, with the close button kept on it.</summary>
    void Place()
    {
        float room = world.h - world.safeTop - world.safeBottom;
        // The tighter side decides, up to 1.25. A card of 360 by 600 on a stage of 400 by 800
        // without safe edges gets the smaller of 380 / 360 and 760 / 600, about 1.06.
        float scale = MathF.Min(1.25f, MathF.Min((world.w - 20) / card.Size.X, (room - 40) / card.Size.Y));
        var centre = new Vector2(world.w / 2, world.safeTop + room / 2);
        (card.Position, card.Scale) = (centre with { Y = -centre.Y }, new Vector2(scale));
        if (closeBox is not { } box)
            return;
        // The scaled card's upper left corner on the stage, with Y counted downwards; Y is turned
        // negative only when a position is set.
        var corner = centre - card.Size * scale / 2;
        // The stage's limits turned into the card's units, hence the division by the scale. With a
        // stage of 400, the corner at 20, scale 1 and a button of 40, rightmost is 374 - 8 - 40 =
        // 326.
        float rightmost = (world.w - 6 - corner.X) / scale - 8 - box.Width, highest = (world.safeTop + 4 - corner.Y) / scale + 8;
        close!.Position = new Vector2(MathF.Min(box.X, rightmost), -MathF.Max(box.Y, highest));
    }

    /// <summary>A box of the layout, moved for the rows above it that are gone or added.</summary>
    Rect? Placed(string cls, int nth = 0)
    {
        if (boxes.Find(cls, nth) is not { } box)
            return null;
        // Counts the missing rows above this box. The 1 keeps a row from counting as above itself,
        // and a row that the layout lacks compares as false.
        int gaps = jobRows.Count(row => !row.Offered && box.Y > boxes.Find(row.Cls)?.Y + 1);
        // A box at 500 below the frame rates, with one row gone above it and 117 added, lands at
        // 500 - 67 + 117 = 550.
        return box with { Y = box.Y - JobRowH * gaps + (box.Y > fpsBottom ? AddedHeight : 0) };
    }

    void ChooseAddedRows()
    {
        // The rows appear on the card in the order they are added here. The lamp row needs three
        // segments because BuildChoiceRow reads the second and third.
        if (fpsSegments.Length >= 3 && LookScene.Instance != null)
            added.Add((CheatRowH, BuildLampRow));
        if (CheatAccess.Granted)
            added.Add((CheatRowH, BuildCheatRow));
        // The rows from here on take their left edge and width from the "wide" box, so a layout
        // without it gets none of them.
        if (boxes.Find("wide") is not { } wide)
            return;

        // Of the row's 60, 10 lie above the button, 46 are the button and 4 lie below.
        void Add(Action<Rect> build) => added.Add((SaveRowH, top => build(wide with { Y = top + 10, Height = 46 })));

        // All three must hold. BuildSaveRow later hands onSaveProgress on without testing it
        // again.
        if (panel.onSaveProgress != null && PlayerLogin.Offered && RemoteValues.SaveProgressOn)
            Add(BuildSaveRow);
        var (page, group, careUrl, careId) =
            (RemoteValues.FbPageUrl, RemoteValues.FbGroupUrl, RemoteValues.CustomerCareUrl, RemoteValues.CustomerCareId);
        if (page != "" || group != "")
            Add(box => BuildSocialRow(box, page, group));
        if (SettingsPanel.CustomerCareLink(careUrl, careId) != null)
        {
            string words = Lang.T("Settings/Customer_Care", "Customer care");
            Add(box => controls.Plate("customer care", box, words, 18, on: false, () => SettingsPanel.OpenCustomerCare(careUrl, careId)));
        }
        if (CheatAccess.Granted)
            added.Add((wide.Height + WideGap, top => BuildWipe(wide with { Y = top + 10 })));
    }

    void BuildFrames()
    {
        if (boxes.Title is { } title)
            controls.Title("h3", title, 30, Lang.T("Settings/Settings", "Settings"));
        controls.Dash(Placed("tiles"), roundTiles: true);
        controls.Dash(Placed("opt"));
        controls.Dash(Placed("opt gfx"));
        controls.Dash(Placed("opt gfx", 1));
        controls.Dash(AddedFrame);
    }

    void BuildSwitches()
    {
        // Without a vibration row the other two switches are centred anew below.
        string[] keys = Rumble.IsFelt || Quality.Phone ? ["sound", "music", "haptic"] : ["sound", "music"];
        if (Placed("tg on wi") is not { } first || Placed("tg on wi", 1) is not { } second)
            return;
        // The first two boxes give the size and the step. On a card of 360 with a width of 60, a
        // step of 80 and three keys, left is (360 - 60 - 160) / 2 = 70, and 70 stay free on the
        // right.
        float step = second.X - first.X, left = (card.Size.X - first.Width - (keys.Length - 1) * step) / 2;
        foreach (var (i, key) in keys.Index())
            controls.Switch(key, first with { X = left + i * step });
    }

    void BuildLanguage()
    {
        if (Placed("ic") is { } globe)
            UiKit.Shot("globe", card, UiKit.Load("Settings/globe"), globe.Grown(4));
        // The layout's language segments become one button, from the first one's left edge to the
        // last one's right, which opens the picker.
        if (boxes.Segments(0) is [var first, ..] segments)
            controls.Plate(
                "language", first with { Width = segments[^1].XMax - first.X }, Lang.Native(Lang.Id), 17, on: true, panel.PickLanguage);
    }

    void BuildChoices()
    {
        string auto = Lang.T("Settings/Auto", "Auto");
        string[] tiers = [auto, Lang.T("Settings/High", "High"), Lang.T("Settings/Medium", "Medium"), Lang.T("Settings/Low", "Low")];
        if (Placed("lbl") is { } ofGraphics)
            controls.Label(ofGraphics, Lang.T("Settings/Graphics", "Graphics"));
        controls.Segments(boxes.Segments(1), tiers, Array.IndexOf(GraphicsKeys, Save.Data.gfx), "tap", index =>
        {
            // The key is stored before ApplyGraphics runs and before the info line is asked for
            // its new words.
            Choose(() => Save.Data.gfx = GraphicsKeys[index]);
            SettingsPanel.ApplyGraphics();
            // info is made further down, and only if the layout has a "gfxinfo" box, so it can be
            // null.
            info?.Text = SettingsPanel.GraphicsInfo();
        });
        if (Placed("lbl", 1) is { } ofRates)
            controls.Label(ofRates, "FPS");
        controls.Segments(fpsSegments, [auto, "30", "60", "120", "Max"], Array.IndexOf(FpsKeys, Save.Data.fps), "tap", index =>
        {
            Choose(() => Save.Data.fps = FpsKeys[index]);
            SettingsPanel.ApplyFps();
        });

        if (Placed("gfxinfo") is not var (x, y, w, h))
            return;
        info = UiKit.Txt("gfxinfo", card, 10, Paper.TitleInk.WithAlpha(UiKit.DarkAlpha(0.55f)), TextAnchor.MiddleRight, x, y, w - 2, h);
        (info.Wrap, info.Ellipsis, info.Text) = (true, true, SettingsPanel.GraphicsInfo());
        UiKit.LineHeight(info, 13);
    }

    void BuildLampRow(float top)
    {
        string[] levels = [Lang.T("Settings/Dim", "Dim"), Lang.T("Settings/Mid", "Mid"), Lang.T("Settings/Bright", "Bright")];
        // The row was added only with a LookScene present, but the scene may be gone by the time
        // of a tap, so the callback tests again.
        BuildChoiceRow(top, Lang.T("Settings/Light", "Light"), levels, LookScene.Instance!.lampLevel, "lampSwitch", level =>
        {
            LookScene.Instance?.SetLampLevel(level);
            Preferences.Flush();
        });
    }

    void BuildCheatRow(float top)
    {
        BuildChoiceRow(top, "Cheat", [Lang.T("Settings/On", "On"), Lang.T("Settings/Off", "Off")], Save.Data.cheat ? 0 : 1, "tap", index =>
        {
            Choose(() => Save.Data.cheat = index == 0);
            CheatAccess.TopUp();
        });
    }

    /// <summary>Its segments share the room that the title leaves, but begin under the second or third of the frame rates.</summary>
    void BuildChoiceRow(float top, string title, string[] words, int chosen, string sound, Action<int> pick)
    {
        // Takes its columns from the frame rates, so at least three segments must exist.
        Rect second = fpsSegments[1], third = fpsSegments[2], last = fpsSegments[^1];
        float left = boxes.Find("lbl", 1)?.X ?? fpsSegments[0].X, gap = third.X - second.XMax;
        var label = controls.Label(new Rect(left, top + RowGap, third.X - left - 8, second.Height), title);
        // The segments start 14 after the title, but not left of the second frame rate nor right
        // of the third. A title ending at 80 with these at 100 and 150 gives 100; one ending at
        // 120 gives 134.
        float from = Math.Clamp(left + label.Layout.Width + 14, second.X, third.X);
        // Each segment takes an equal share, gaps taken off. From 100 to 295 with a gap of 5,
        // three words get 200 / 3 - 5 = 61.7 each.
        float width = (last.XMax - from + gap) / words.Length - gap;
        Rect[] segments = [.. words.Select((_, i) => new Rect(from + i * (width + gap), top + RowGap, width, second.Height))];
        controls.Segments(segments, words, chosen, sound, pick);
    }

    void BuildSaveRow(Rect box)
    {
        string words = PlayerLogin.Bound
            ? Lang.T("AccountPanel/Saved_Online_Row", "Progress saved online")
            : Lang.T("AccountPanel/Title_Save", "Save your progress");
        controls.Plate("save progress", box, words, 18, on: !PlayerLogin.Bound, () => panel.CloseThen(panel.onSaveProgress));
    }

    void BuildSocialRow(Rect box, string page, string group)
    {
        // Two links share the width with WideGap between them; a single one takes it all.
        float width = page != "" && group != "" ? (box.Width - WideGap) / 2 : box.Width;
        if (page != "")
            BuildJoinButton(box with { Width = width }, isPage: true, page);
        if (group != "")
            BuildJoinButton(box with { X = box.XMax - width, Width = width }, isPage: false, group);
    }

    /// <summary>Each link pays once in the life of a save.</summary>
    void BuildJoinButton(Rect box, bool isPage, string url)
    {
        string word = isPage ? Lang.Word("Settings/Follow", "Follow") : Lang.Word("Settings/Join_Group", "Join group");
        int reward = RemoteValues.SocialReward;
        // Reads the save on each call, so a tap on a link already paid for skips the reward and
        // only opens the page.
        bool Taken() => isPage ? Save.Data.joinFB : Save.Data.joinGroup;
        // A reward below 1 isn't written on the button, though the first tap still marks the link
        // as taken.
        string Words() => RtlText.Fix(Taken() || reward < 1 ? word : $"{word} <color=#ffe27a>+${reward}</color>")!;

        controls.Button(isPage ? "follow" : "join", box, ButtonTones.Choose, 18, Words(), button =>
        {
            if (!Taken())
            {
                (isPage ? ref Save.Data.joinFB : ref Save.Data.joinGroup) = true;
                // The mark is set before the payment, so Taken() already holds when the button
                // gets its new words without the amount.
                Reward(reward, isPage ? "facebook_follow" : "facebook_group", box.Y - 52);
                button.SetWords(Words());
            }
            Browser.Open(url);
        });
    }

    void Reward(int cash, string where, float tipY)
    {
        Economy.Add(cash, where, null);
        // Nothing was won, so there is no sound, no counting and no tip.
        if (cash < 1)
            return;
        BenchGame.Instance?.Hud.CountCash(Economy.Cash);
        GameAudio.Play("sparkle");
        // A tip still showing is removed first, since only the newest is kept in the field for
        // Tick to fade and remove.
        tip?.Node.DestroyNow();
        (tip, tipAge) = (controls.Tip($"+${cash}", tipY), 0);
    }

    void BuildWipe(Rect box)
    {
        controls.Button(
            "wipe", box, SettingsControls.Red, 16, Lang.T("Settings/Wipe_The_Data_Start_Over", "Wipe the data, start over"), button =>
        {
            // A double click only asks.
            if (Clock.UnscaledTime - armedAt is > UiInput.SettleSeconds and <= WipeSeconds)
            {
                // Reached only by a press later than SettleSeconds and at most 3 seconds after the
                // one before. After a press at 10.0, one at 13.5 comes too late and only asks
                // again.
                panel.CloseThen(panel.onFreshStart);
                return;
            }
            // Every press that doesn't confirm starts the time afresh.
            armedAt = Clock.UnscaledTime;
            button.SetWords(Lang.T("Settings/Press_Again_To_Wipe_It", "Press again to wipe it all"));
        });
    }

    void BuildJobButtons()
    {
        // Compares name and flag together, so a row counts only if it is listed as offered.
        bool Offers(string cls) => jobRows.Contains((cls, true));
        if (Offers("wide") && Placed("wide") is { } restart)
            controls.Button(
                "restart", restart, ButtonTones.Choose, 20, Lang.T("Settings/Restart", "↻ Restart"), _ => panel.CloseThen(panel.onRestart));
        if (!Offers("wide ret") || Placed("wide ret") is not { } box)
            return;
        var back = controls.Button(
            "return", box, SettingsControls.Red, 17, Lang.T("Settings/Return_The_Item", "   Return the item"), _ => panel.ReturnJob());
        if (!Ads.Offered)
            return;
        // A long caption pushes the sign of the advert aside.
        float x = MathF.Max(5, MathF.Min(0.2f * box.Width, (box.Width - back.Caption.Layout.Width) / 2 - 26));
        // x is a fifth of the width at most and 5 at least. On a button of 300, a caption of 200
        // gives min(60, 50 - 26) = 24, and one of 280 gives -16, raised to 5.
        UiKit.Img("ret ad", back.Cap, UiKit.Load("Hud2d/hint_ad"), x, (box.Height - 30) / 2 - 2, 33, 30).KeepAspect = true;
    }
}
