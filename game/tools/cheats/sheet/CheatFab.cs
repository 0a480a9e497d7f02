namespace Velmora.Tools;

/// <summary>
/// The developer's cheat button, which floats over the game, and the sheet that it opens. It sleeps until somebody has developer access:
/// until then nothing of it is built, and a frame costs one look at a flag.
/// </summary>
public sealed partial class CheatFab : Component
{
    public const int SortingOrder = 31000;

    const float SheetShare = 0.7f, ToastSeconds = 1.8f;

    static readonly Colour Slate = new(0.08f, 0.09f, 0.12f, UiKit.DarkAlpha(0.75f)), White = Colour.White;

    /// <summary>Run in this order each time the sheet opens.</summary>
    readonly List<Action> onShow = [];

    CheatPanel? panel;
    ScrollView? list;
    Block scrim = null!, sheet = null!, header = null!, subtitle = null!, toast = null!;
    string builtLang = "";
    double toastUntil;
    string? adInspectorNote;

    /// <summary>The button may be seen; the sheet is open; all of it is hidden for a picture.</summary>
    bool shown, open, shotHidden;

    public static CheatFab? Instance { get; private set; }

    public bool IsOpen => open;

    /// <summary>All that the sheet holds below its header, and what it says for a moment.</summary>
    internal Block? Content => list?.content;
    internal string Said => toast.Shown ? toast.Text : "";

    /// <summary>After the bench, which first asks whose a press is, and after the automatic player, which a press ends.</summary>
    public override int Order => 2;

    /// <summary>A mini-game has the screen.</summary>
    public static bool Busy => MiniGames.MiniGames.IsOpen;

    static GameFlow? Flow => GameFlow.Instance is { Booted: true } flow ? flow : null;

    /// <summary>The start-up step. A run that nobody sees gets none.</summary>
    public static void Create()
    {
        if (!App.Batch && Instance == null)
            new Node("[CheatFab]").Add<CheatFab>();
    }

    /// <summary>The account's number; "?" while there is none.</summary>
    public static string SafeCode()
    {
        try
        {
            return Tarvik.Services.AccountManager.Instance.Code is > 0 and var code ? $"{code}" : "?";
        }
        catch (Exception fault)
        {
            Log.WarnOnce("[cheat] no account number: " + fault.Message);
            return "?";
        }
    }

    public void Show()
    {
        if (builtLang != Lang.Code)
            BuildSheet();
        gameSections.Shown = Flow != null;
        DrawSubtitle();
        if (Flow is { } flow)
            jobField.Value = $"{Math.Max(1, flow.JobIndex + 1)}";
        Refresh();
        (open, scrim.Shown, fab.Shown) = (true, true, false);
    }

    public void Hide()
    {
        panel?.Focus(null);
        (open, scrim.Shown, fab.Shown) = (false, false, shown);
    }

    public void Apply(bool want)
    {
        if (want == shown)
            return;
        shown = want;
        if (want)
            fab.Shown = !open;
        else
            Hide();
    }

    /// <summary>At the top of the open sheet.</summary>
    public void ShowToast(string message)
    {
        (toast.Text, toast.Shown, toastUntil) = (message, true, Clock.UnscaledTime + ToastSeconds);
        panel!.Stale = true;
    }

    public void DrawSubtitle()
    {
        string job = Flow is { JobIndex: >= 0 and var at } ? TestPack.Label(at) + " · " : "";
        subtitle.Text = $"{job}${Economy.Cash:N0} · acc {SafeCode()}";
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        UiInput.OverlayClaims -= Claims;
        Instance = Instance == this ? null : Instance;
    }

    protected override void OnTick()
    {
        if (!CheatAccess.Granted && !AutoPresets && !Measures)
        {
            if (panel != null)
                Sleep();
            return;
        }
        if (panel == null)
            Wake();
        if (adInspectorNote is { } note)
        {
            ShowToast(Lang.Tr("Không mở được bảng kiểm tra quảng cáo; máy này đã là máy thử chưa? ",
                "The ad inspector did not open; is this a test device? ") + note);
            adInspectorNote = null;
        }
        CheatBackdrop.Tick();
        GfxTune.Tick(Clock.UnscaledDelta);
        AutoPresetsTick();
        Apply(CheatAccess.Granted && !Busy);
        if (CheatView.Shooting != shotHidden)
            panel!.canvas.Node.Active = !(shotHidden = CheatView.Shooting);

        toast.Shown &= Clock.UnscaledTime < toastUntil;
        panel!.Tick(open ? list : null);
        DisarmClear();
        UpdatePinBar();
        if (panel.Stale)
            LayOut();
        DrawCountdown();
        FadeButton();
    }

    /// <summary>Access has been taken away: nothing that it allowed goes on.</summary>
    void Sleep()
    {
        Apply(false);
        UpdatePinBar();
        CheatBackdrop.Tick();
    }

    void Wake()
    {
        panel = new CheatPanel("Cheat panel", SortingOrder, Node);
        BuildSheet();
        BuildFab();
        BuildPinBar();
        UiInput.OverlayClaims += Claims;
        CheatView.SheetOpen = () => open;
    }

    void Refresh()
    {
        onShow.ForEach(refresh => refresh());
        panel!.Stale = true;
    }

    void BuildSheet()
    {
        scrim?.rect.Node.DestroyNow();
        if (scrim != null)
            panel!.layers.Remove(scrim);
        onShow.Clear();
        builtLang = Lang.Code;

        scrim = new Block("cheat-scrim") { Shown = open };
        CheatUiKit.Fill(scrim, Colour.Black.WithAlpha(UiKit.DarkAlpha(0.45f)), 0);
        CheatUiKit.OnTap(scrim, Hide);
        sheet = new Block("cheat-sheet") { up = _ => { } };
        CheatUiKit.Fill(sheet, new Colour(0.075f, 0.08f, 0.1f, 0.985f), 36);
        list = new ScrollView();
        list.content.padding = new Sides(24, 0, 24, 36);
        BuildSections(list.content);
        scrim.Add(sheet.Add(header = Header()).Add(list.view));

        toast = CheatUiKit.Text("", 26, CheatUiKit.TextMain, bold: true, wrap: true);
        toast.Shown = false;
        CheatUiKit.Fill(toast, new Colour(0.18f, 0.2f, 0.25f, 0.97f), 36);
        toast.label!.Anchor = TextAnchor.MiddleCentre;
        scrim.Add(toast);
        panel!.layers.Insert(0, scrim);
        scrim.rect.Node.SetParent(panel.canvas.Node);
        scrim.rect.Node.SiblingIndex = 0;
        panel.Stale = true;
    }

    Block Header()
    {
        subtitle = CheatUiKit.Text("", 24, CheatUiKit.TextSub);
        subtitle.grow = 1;
        var close = CheatUiKit.ActionButton("✕", Hide, fontSize: 26, height: 60, corner: 30);
        (close.grow, close.width) = (0, 60);
        var row = CheatUiKit.Row(16, CheatUiKit.Text("Cheat", 36, CheatUiKit.TextMain, bold: true), subtitle, close);
        row.padding = new Sides(28, 12, 20, 8);
        return row;
    }

    void LayOut()
    {
        panel!.Stale = false;
        var size = panel.Size;
        if (size != placedFor)
            PlaceFab(animate: false);
        UiKit.Place(scrim.rect, 0, 0, size.X, size.Y);
        if (!open)
            return;
        float top = header.Lay(0, 0, size.X), height = top + list!.Lay(top, size.X, SheetShare * size.Y - top);
        // The lower corners lie below the screen.
        UiKit.Place(sheet.rect, 0, size.Y - height, size.X, height + 40);
        LayToast(size);
    }

    void LayToast(Vector2 size)
    {
        float width = MathF.Min(size.X - 48, TextKit.Width(toast.label!, toast.Text) + 68);
        UiKit.Fill(toast.label!, 32, 0, 32, 0);
        float height = TextKit.Tall(toast.label!, toast.Text, width - 64) + 28;
        UiKit.Place(toast.rect, (size.X - width) / 2, 0.12f * size.Y, width, height);
    }
}
