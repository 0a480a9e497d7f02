namespace Velmora.Bench;

using Velmora.MiniGames;

/// <summary>
/// The magnifier beside the device. A tap buys one hint with a booster, or with an advert that earns one; when there is none to buy, it
/// shows the last ones again, or says why not. What is left of some work it shows for nothing, and stirs to say that it can do that, too. It
/// also stirs when the player seems stuck. Its timers are -1 while they don't run.
/// </summary>
public sealed class HintButton
{
    public const float Size = 84, GlassR = GuidanceArt.GlassR;

    /// <summary>The corners of what it covers of the mat, badge and glass, about its spot there.</summary>
    public static readonly Vector2 From = new(-42, -44), To = new(44, 39);

    const int Order = 17;
    const float StuckAfter = 25, NudgeEvery = 15, NudgeLen = 0.9f, PressLen = 0.18f, NopeLen = 0.35f;

    /// <summary>Seconds for which a tap waits for a part that moves.</summary>
    const float LongestMove = 3;

    const float FadeSeconds = 0.15f;

    /// <summary>How often it looks whether the job has moved on: all the dirt that is left has to be measured for that.</summary>
    const float LookEvery = 0.25f;

    /// <inheritdoc cref="GuidanceArt.GlassAt"/>
    public static readonly Vector2 Glass = GuidanceArt.GlassAt, LensCentre = GuidanceArt.LensCentre;

    readonly BenchGame game;
    readonly UiLayer layer;
    readonly CanvasRect button;
    readonly OpacityGroup faded;
    readonly Picture shadow, lens, nudgeGlow, badge, badgeDepth, badgeShine, play;
    readonly Label badgeText;
    readonly HintBurst burst;

    float pressT = -1, nopeT = -1, nudgeT = -1, offerT = -1, stuckT, lookT;
    (int free, bool advert) shown = (-1, false);

    /// <summary>The job in which it was tapped while a part was on its way, and the job's time until which that may take.</summary>
    (Level? level, float until) asked;
    int lastKey;

    public HintButton(BenchGame game)
    {
        const float Side = GuidanceArt.LensSide;
        this.game = game;
        layer = new UiLayer("Hint button", Order, game.Node);
        button = UiKit.Place(UiKit.NewRect("hint", layer.stage), 0, 0, Size, Size);
        faded = button.Node.Add(new OpacityGroup { Opacity = 0 });
        shadow = UiKit.Rect("shadow", button, new Colour(0.12f, 0.07f, 0.03f, 0.32f), 49 - Side / 2, 60 - Side / 2, Side, Side);
        var back = OnGlass("fx back");
        nudgeGlow = HintBurst.Light("nudge glow", OnGlass("nudge"), FxSprites.RingPath, new Colour(1, 0.86f, 0.4f, 0), 3 * GlassR);
        lens = UiKit.Img("lens", button, null, LensCentre.X - Side / 2, LensCentre.Y - Side / 2, Side, Side);

        badgeDepth = UiKit.Rect("badge ring", button, UiKit.Hex("#4a2a18"), -6, -2, 30, 30, UiKit.Round(15));
        badge = UiKit.Rect("badge", button, UiKit.Hex("#d8453a"), -4, 0, 26, 26, UiKit.Round(13));
        badgeShine = UiKit.Rect("shine", badge, Colour.White.WithAlpha(0), 0, 0, 1, 1);
        badgeText = UiKit.Txt("n", badge, 17, UiKit.Hex("#fff3dc"), TextAnchor.MiddleCentre, 0, 0, 26, 26);
        play = UiKit.Img("ad", badge, UiKit.Load("Hud2d/hint_ad"), -4, -4, 32, 29);
        burst = new HintBurst(back, OnGlass("fx front"));

        LoadLens();
        Cosmetics.Changed += LoadLens;
        App.Quitting += () => Cosmetics.Changed -= LoadLens;
        UiInput.Add(layer, button, Tap).onMat = true;
        layer.Shown = false;

        CanvasRect OnGlass(string name) => UiKit.Place(UiKit.NewRect(name, button), Glass.X, Glass.Y, 0, 0);
    }

    public static bool AdAllowed => Ads.Allowed("hint");
    public static int Free => Boosters.Hints;
    static bool CanPay => Free > 0 || AdAllowed;

    /// <summary>Its middle on the stage; none while it is hidden.</summary>
    public Vector2? Centre => layer is { Shown: true, Deaf: false } ? UiInput.Centre(layer, button) : null;

    public bool Nudging => nudgeT >= 0;

    /// <summary>How many boosters a player has been given by the job of this index.</summary>
    public static int Earned(int jobIndex) =>
        RemoteValues.FreeHintNum + (RemoteValues.HintGiftEvery is >= 1 and var every ? Math.Max(jobIndex, 0) / every : 0);

    public static void GiveGifts(int jobIndex, string? key) => Boosters.GiveGifts(Earned(jobIndex), key);

    void LoadLens() => shadow.Sprite = lens.Sprite = UiKit.Load(Cosmetics.LensSprite());

    public void Tick(float dt)
    {
        bool offered = game.Flow is { StepReady: true, Cinematic: false, OverlayOpen: false, SheetOpen: false, SettingsOpen: false }
            && RemoteValues.HintOn && game.Flow.JobIndex + 1 >= RemoteValues.LevelShowHint && !MiniGames.IsOpen;
        if (!offered || game.Level is not { phase: not Phase.Done } level)
        {
            faded.Opacity = Maths.MoveTowards(faded.Opacity, 0, dt / FadeSeconds);
            (layer.Shown, layer.Deaf, asked) = (layer.Shown && faded.Opacity > 0, true, default);
            Dock.toast?.Spare = null;
            burst.Tick(HintBurst.FxLen);
            return;
        }
        (layer.Shown, layer.Deaf) = (!CheatView.UiHidden, false);
        faded.Opacity = Maths.MoveTowards(faded.Opacity, 1, dt / FadeSeconds);
        GiveGifts(game.Flow.JobIndex, level.data.key);
        WatchForStuck(level.Hints, dt);
        TickAsked(level);
        if (offerT >= 0 && !Advance(ref offerT, dt, Hints.SeenAfter) && level.Hints.WorkAsked && CanPay)
            nudgeT = 0;

        float hop = TickNudge(dt);
        float scale = Advance(ref pressT, dt, PressLen) ? 1 - 0.12f * MathF.Sin(MathF.PI * pressT / PressLen) : 1 + 0.16f * hop;
        float shake = Advance(ref nopeT, dt, NopeLen) ? (1 - nopeT / NopeLen) * 5 * MathF.Sin(40 * nopeT) : 0;
        scale *= burst.Tick(dt);
        // It grows about its glass.
        var corner =
            game.World.Project(game.World.hintSpot) + new Vector2(6 + shake, -14 * hop) - new Vector2(Size / 2) + Glass * (1 - scale);
        // The style card needs its place, and the meter over it stays in sight.
        if (Dock.ui is { CardOn: true } dock)
            corner.Y = MathF.Min(corner.Y, dock.DockTop - Size - 4 - 14 * hop);
        (button.Position, button.Scale) = (new Vector2(corner.X, -corner.Y), new Vector2(scale));
        Dock.toast?.Spare = layer.Shown ? new Rect(corner, new Vector2(Size)) : null;
        ShowBadge();
    }

    /// <summary>True while the timer runs.</summary>
    static bool Advance(ref float timer, float dt, float seconds)
    {
        if (timer >= 0)
            timer = timer + dt < seconds ? timer + dt : -1;
        return timer >= 0;
    }

    void WatchForStuck(Hints hints, float dt)
    {
        stuckT = HasMovedOn(hints, dt) || hints.ButtonHintOn || burst.Running ? 0 : stuckT + dt;
        if (stuckT >= StuckAfter && !Nudging && (stuckT - StuckAfter) % NudgeEvery < dt && hints.ButtonHintReady && CanPay)
            nudgeT = 0;
    }

    bool HasMovedOn(Hints hints, float dt)
    {
        lookT -= dt;
        if (lookT > 0)
            return false;
        (lookT, int before) = (LookEvery, lastKey);
        lastKey = hints.ProgressKey;
        return lastKey != before;
    }

    /// <summary>Gives the height of its hop, 0 to 1.</summary>
    float TickNudge(float dt)
    {
        float done = Advance(ref nudgeT, dt, NudgeLen) ? nudgeT / NudgeLen : 0;
        nudgeGlow.Colour = nudgeGlow.Colour.WithAlpha(0.75f * MathF.Sin(MathF.PI * done));
        nudgeGlow.Rect.Scale = new Vector2(0.8f + 0.6f * done);
        return (1 - done) * MathF.Abs(MathF.Sin(3 * MathF.PI * done));
    }

    /// <summary>The stock, or the advert's sign when that is empty. Without adverts hints never run out, and there is nothing to count.</summary>
    void ShowBadge()
    {
        if (shown == (Free, Ads.Offered))
            return;
        shown = (Free, Ads.Offered);
        bool counts = Free > 0 && Ads.Offered;
        TextKit.Words(badgeText, counts ? Free.ToString() : "");
        play.Node.Active = Free < 1 && Ads.Offered;
        badge.Colour = badge.Colour.WithAlpha(counts ? 1 : 0);
        badgeDepth.Enabled = badgeShine.Enabled = counts;
    }

    public void Tap()
    {
        if (game.Level is not { } level || Ads.Busy || burst.Running)
            return;
        var hints = level.Hints;
        bool more = hints.ButtonHintReady;
        if (hints.PlayerSticks)
        {
            Press();
            Sticking.SayHowToEnd();
            hints.ShowWork();
        }
        else if (hints.ShowsWork)
        {
            Press();
            burst.Play(() => ShowWork(level));
        }
        else if (more && CanPay)
        {
            Press();
            FtueLog.Step("hint_first_tap");
            Buy(level);
        }
        else if (level is { AtDevice: true, AnyBusy: true })
        {
            Press();
            asked = (level, level.time + LongestMove);
        }
        else if (level.AtDevice && hints.ButtonHintOn)
        {
            Press();
            burst.Play(hints.ShowButtonHintAgain);
        }
        else
        {
            Nope(more ? NoneLeft() : JustAMoment);
        }
    }

    void Press()
    {
        GameAudio.Play("tap");
        pressT = 0;
    }

    void Buy(Level level)
    {
        if (Free > 0)
            burst.Play(() => GiveHint(level));
        else
            Ads.ShowRewarded("hint", watched => AfterAdvert(level, watched));
    }

    void TickAsked(Level level)
    {
        bool late = level.time >= asked.until;
        if (asked.level != level || (level.AnyBusy && !late))
            return;
        asked = default;
        if (late)
            Nope(JustAMoment);
        else
            Tap();
    }

    void AfterAdvert(Level level, bool watched)
    {
        if (!watched)
        {
            string why = Ads.NoAdToShow ? Ads.NoAdText : Lang.T("HintButton/The_Ad_Was_Not_Finished", "The ad was not finished: no hint");
            Dock.ToastMsg(why, 1800);
            return;
        }
        Boosters.Give(1, Ads.Off ? "cheat" : Boosters.FromAds, level.data.key);
        if (game.Level == level)
            burst.Play(() => GiveHint(level));
    }

    void ShowWork(Level level)
    {
        if (game.Level != level)
            return;
        level.Hints.ShowWork();
        offerT = 0;
    }

    /// <summary>A hint that can't start costs nothing.</summary>
    void GiveHint(Level level)
    {
        if (game.Level != level)
            return;
        if (level.Hints.ButtonHint())
            Boosters.UseHint(level.data.key);
        else
            Nope(JustAMoment);
    }

    void Nope(string why)
    {
        nopeT = 0;
        GameAudio.Play("error");
        Styling.Refuse(why, 1800);
    }

    static string JustAMoment => Lang.T("HintButton/Just_A_Moment", "Just a moment!");

    /// <summary>A replay earns none, and neither does any job after the last.</summary>
    static string NoneLeft()
    {
        int every = RemoteValues.HintGiftEvery, owed = Boosters.Data.hintGifts - RemoteValues.FreeHintNum + 1;
        return every >= 1 && owed * every + 1 is var job && job <= GameLevels.JobCount
            ? Lang.T("HintButton/No_Hints_Left_The_Next", "No hints left. The next one comes with job {[p0]}", job)
            : Lang.T("HintButton/No_Hints_Left_For_Now", "No hints left for now");
    }
}
