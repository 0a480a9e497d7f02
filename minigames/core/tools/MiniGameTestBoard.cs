/*
 * Builds a panel with a row of buttons for each game and a block of toggles, plus a second canvas
 * above the game view for the back button. Each button is a rect and an action in _buttons; OnTick
 * tests the pointer against that list and runs the action. A row's buttons go through OpenTeach or
 * OpenGame to Request, whose Done callback writes the result into the status line. While a game is
 * open, only the back button takes clicks.
 */
namespace Velmora.MiniGames;

/// <summary>
/// A developer's screen that opens one of ten games at any tier, or in its first lesson, without the repair game around it. It is
/// laid out on 390 by 844 units, from the middle of the top edge.
/// </summary>
public sealed class MiniGameTestBoard : Component
{
    const int RowsInAColumn = 12;
    const int BackOrder = MiniGameView.SortOrder + 10;

    /// <summary>
    /// Indexed by tier, so it needs an entry for each of Tiers.TIERS: AddRow makes a button for
    /// every one of those.
    /// </summary>
    static readonly int[] TierJob = [7, 14, 15, 20, 20];

    /// <summary>Those whose boards have no numbers for each tier.</summary>
    public static readonly string[] Games = [.. MiniGames.Kinds.Keys.Except(MiniGames.NewKeys)];

    /// <summary>In the order of <see cref="Games"/>.</summary>
    public static readonly string[] NamesVi = [.. Games.Select(key => MiniGames.Kinds[key].NameVi ?? key)];

    static readonly Colour Light = new(0.96f, 0.93f, 0.86f);
    static readonly Colour Dark = new(0.1f, 0.07f, 0.04f);

    readonly List<(CanvasRect Rect, Action Click)> _buttons = [];
    Canvas _panel = null!;
    Canvas _back = null!;
    CanvasRect _backButton = null!;
    Label _status = null!;
    Label _cash = null!;
    int _pressed = -1;

    static string Invitation => MiniGames.Vietnamese ? "Chọn trò và mức khó." : "Pick a game and a tier.";

    public static MiniGameTestBoard Open() => new Node("MiniGameTestBoard").Add<MiniGameTestBoard>();

    protected override void OnCreated()
    {
        // The language is set before anything is built, since captions such as the back button's
        // are read only once.
        MiniGames.HostLanguage = null;
        MiniGames.Vietnamese = true;

        _panel = Canvas.Create("Test Panel", 0, Node);
        var ground = CanvasRect.Create("Bg", _panel.Node);
        (ground.AnchorMin, ground.AnchorMax, ground.Size) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        ground.Node.Add(new Picture { Colour = new Colour(0.11f, 0.1f, 0.08f) });

        AddLabel(Place("Label", 0, -40, 360, 34), "Thử mini game sửa chữa", 22, Font.Bold);
        // The first 12 games fill the left column and the rest the right one: i = 13 gives x = 97
        // and y = -80 - 1 * 44 = -124.
        for (int i = 0; i < Games.Length; i++)
            AddRow(Games[i], NamesVi[i], i < RowsInAColumn ? -97 : 97, -80 - i % RowsInAColumn * 44);
        AddToggles();
        _cash = AddLabel(Place("Label", 0, -760, 360, 24), "", 15, Font.Regular);
        _status = AddLabel(Place("Label", 0, -790, 370, 40), "Pick a game and a tier.", 14, Font.Regular);
        _status.Style = _status.Style with { Italic = true };
        BuildBack();
    }

    protected override void OnTick()
    {
        // Set in each frame, so that the layout follows a resized window. Only the height counts:
        // twice STAGE_H gives a scale of 2 at any width.
        _panel.ScaleFactor = _back.ScaleFactor = Screen.Height / MiniSession.STAGE_H;
        _cash.Text = $"Cash: ${MiniGames.Cash}";
        _back.Node.Active = MiniGames.IsOpen;

        (var position, var button) = Input.Primary;
        // A click counts only if press and release hit the same button. Without the test for >= 0,
        // a press and release on empty ground would match as -1 and index the list with it.
        if (button.WentDown)
            _pressed = ButtonAt(position);
        else if (button.WentUp && _pressed >= 0 && _pressed == ButtonAt(position))
            _buttons[_pressed].Click();
    }

    /// <summary>An open game covers everything but the back button.</summary>
    int ButtonAt(Vector2 position) =>
        _buttons.FindIndex(button => (button.Rect == _backButton) == MiniGames.IsOpen && button.Rect.Covers(position));

    void AddRow(string key, string name, float x, float y)
    {
        AddLabel(Place("Label", x - 52, y, 84, 40), name, 11, Font.Bold);
        AddButton(Place("Button L", x + 2, y, 18, 34), "L", Css.C("#9cb0a4"), Dark, () => OpenTeach(key));
        // foreach gives each click its own tier; the counter of a for loop would be shared by them
        // all and stand past the last tier when a click comes.
        foreach (int tier in Enumerable.Range(0, Tiers.TIERS.Length))
        {
            var rect = Place($"Button {tier + 1}", x + 20 + 17 * tier, y, 15, 34);
            AddButton(rect, $"{tier + 1}", Css.C(Tiers.TIERS[tier].Color), Dark, () => OpenGame(key, tier));
        }
    }

    void AddToggles()
    {
        AddToggle(-120, -640, () => MiniGames.Vietnamese ? "Tiếng Việt" : "English", () => MiniGames.Vietnamese ^= true);
        AddToggle(0, -640, () => MiniGames.DeterministicPuzzles ? "Fixed puzzle" : "Web pick", () =>
            MiniGames.DeterministicPuzzles ^= true);
        AddToggle(120, -640, () => "Fresh player", () =>
        {
            MiniGames.ResetProgress();
            _status.Text = "Progress cleared: the first solder board teaches again.";
        });
        AddToggle(-60, -710, () => "+ $100", () => MiniGames.TestWallet += 100);
        AddToggle(60, -710, () => "$0", () => MiniGames.TestWallet = 0);
    }

    void BuildBack()
    {
        _back = Canvas.Create("Test Back", BackOrder, Node);
        _backButton = CanvasRect.Create("Back", _back.Node);
        // Anchored to the bottom left corner, unlike what Place makes. The size must be set before
        // AddButton, which copies it to the label.
        _backButton.AnchorMin = _backButton.AnchorMax = _backButton.Pivot = Vector2.Zero;
        (_backButton.Position, _backButton.Size) = (new Vector2(12, 14), new Vector2(104, 40));
        string caption = MiniGames.Vietnamese ? "← Quay lại" : "← Back";
        AddButton(_backButton, caption, new Colour(0.16f, 0.15f, 0.13f, 0.92f), Light, GoBack).Size = 15;
        _back.Node.Active = false;
        // Gives the game view this button's hit test, so that a press on it can be told from one
        // meant for the game beneath.
        MiniGameView.PressClaimed = _backButton.Covers;
    }

    void GoBack()
    {
        // The game closes first, so that the invitation replaces any result that Done might write
        // during the call.
        MiniGames.Close();
        _status.Text = Invitation;
    }

    void OpenTeach(string key)
    {
        _status.Text = $"{key} · lần đầu …";
        Request(key, 0, Tiers.TEACH, $"{key} · lần đầu");
    }

    void OpenGame(string key, int tier)
    {
        _status.Text = $"{key} · tier {tier} · job {TierJob[tier]} …";
        Request(key, tier, TierJob[tier], $"{key} · tier {tier}");
    }

    void Request(string key, int tier, int job, string subject) => MiniGames.Open(new MiniGameRequest
    {
        Game = key,
        Tier = tier,
        Job = job,
        Title = MiniGames.Vietnamese ? "bo mạch nguồn" : "power board",
        Done = result => _status.Text = $"{subject}: {result}",
    });

    CanvasRect Place(string name, float x, float y, float w, float h)
    {
        var rect = CanvasRect.Create(name, _panel.Node);
        // Anchored to the middle of the top edge: x = 0 is the centre, and y grows more negative
        // downwards.
        rect.AnchorMin = rect.AnchorMax = new Vector2(0.5f, 1);
        (rect.Position, rect.Size) = (new Vector2(x, y), new Vector2(w, h));
        return rect;
    }

    static Label AddLabel(CanvasRect rect, string text, float size, int weight) =>
        rect.Node.Add(new Label { Text = text, Colour = Light, Style = new TextStyle(Fonts.Sans, size) { Weight = weight, Wrap = true } });

    Label AddButton(CanvasRect rect, string caption, Colour colour, Colour ink, Action click)
    {
        rect.Node.Add(new Picture { Colour = colour });
        _buttons.Add((rect, click));
        var inner = CanvasRect.Create("Label", rect.Node);
        inner.Size = rect.Size;
        var label = AddLabel(inner, caption, 14, Font.Bold);
        label.Colour = ink;
        return label;
    }

    void AddToggle(float x, float y, Func<string> caption, Action click)
    {
        // Declared first because the click refers to the label that AddButton has yet to return.
        // click() comes before caption(), so the caption shows the new state.
        Label? label = null;
        label = AddButton(Place("Toggle", x, y, 112, 48), caption(), new Colour(0.3f, 0.27f, 0.22f), Light, () =>
        {
            click();
            label!.Text = caption();
        });
    }
}
