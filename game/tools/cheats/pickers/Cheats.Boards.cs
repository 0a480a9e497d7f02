/*
 * Shows which mini-games the level plan uses and lets a tester play any of their boards with the
 * settings of its level. OpenMiniPicker draws a row for each game, a row opens OpenMiniGamePage,
 * and a tile there closes the picker and calls PlayMiniUse. From then on the result steers: a
 * solved board starts the next one in the list, while any other result, or the end of the list,
 * returns to the game's page. Both pages gather the plan anew through MiniInUse, so only a game's
 * key passes between them.
 */
namespace Velmora.Tools;

using Velmora.MiniGames;

// The mini-game picker: the games that the plan uses, and for each a page with its boards.
public sealed partial class Cheats
{
    static readonly Colour BoardsVeil = new(0.03f, 0.06f, 0.10f, 0.9f);

    /// <summary>By tier, from easy to extreme.</summary>
    static readonly Colour[] TierColors =
        [new(0.36f, 0.72f, 0.42f), new(0.93f, 0.75f, 0.25f), new(0.95f, 0.52f, 0.22f), new(0.86f, 0.30f, 0.32f), new(0.69f, 0.30f, 1)];

    /// <summary>
    /// Runs parallel to TierColors: one tier number indexes both, so a new tier needs an entry in
    /// each.
    /// </summary>
    static readonly (string vi, string en)[] TierNames =
        [("Dễ", "Easy"), ("Vừa", "Medium"), ("Khó", "Hard"), ("Rất khó", "Very hard"), ("Cực khó", "Extreme")];

    /// <summary>One board, as a job of the plan plays it.</summary>
    /// <param name="teach">The game's first meeting, in which it teaches itself.</param>
    /// <param name="key">The device under repair.</param>
    public readonly record struct MiniUse(string game, int tier, int lv, bool teach, string key, int board, int puzzle);

    /// <summary>Each game that the plan uses, with its boards in the order of the levels: first the ten oldest games.</summary>
    public static List<(string key, string name, List<MiniUse> uses)> MiniInUse()
    {
        // Pairs each task with its level before grouping by game. Levels without tasks and tasks
        // without a game drop out, and a level that uses a game twice gives two uses.
        var byGame = LevelPlan.All()
            .SelectMany(entry => entry.tasks ?? [], (entry, task) => (entry, task))
            .Where(use => !string.IsNullOrEmpty(use.task?.game))
            .GroupBy(use => use.task.game!)
            .ToDictionary(group => group.Key, group => UsesOf([.. group]));
        // Games known to the test board keep its order; Except appends the others, so that a game
        // in the plan is listed even when the board does not know it.
        string[] known = [.. MiniGameTestBoard.Games.Where(byGame.ContainsKey)];
        return [.. known.Concat(byGame.Keys.Except(known)).Select(key => (key, NameOf(key), byGame[key]))];
    }

    static List<MiniUse> UsesOf((LevelPlan.Entry entry, LevelPlan.Task task)[] uses)
    {
        // A group holds at least one use, so Min has something to work on. Should this first level
        // use the game twice, both uses count as teaching unless their noTeach is set.
        int first = uses.Min(use => use.entry.lv);
        // The tier is clamped because it later indexes TierColors and TierNames: a 7 in the plan
        // becomes 4, the last of the five.
        return
        [
            .. uses.OrderBy(use => use.entry.lv).Select(use => new MiniUse(
                use.task.game!, Math.Clamp(use.task.tier, 0, TierColors.Length - 1), use.entry.lv,
                use.entry.lv == first && !use.task.noTeach, use.entry.key ?? "", use.task.board, use.task.puzzle)),
        ];
    }

    static string NameOf(string key)
    {
        if (Array.IndexOf(MiniGameTestBoard.Games, key) is >= 0 and var at)
            return MiniGameTestBoard.NamesVi[at];
        // When no game matches, Find gives a default entry whose key is null, and the raw key then
        // serves as the name.
        var (known, vi, en) = Array.Find(MiniGames.NewGames, game => game.Key == key);
        return known == null ? key : Lang.Tr(vi, en);
    }

    public void OpenMiniPicker()
    {
        var games = MiniInUse();
        Begin("Mini game picker", BoardsVeil, Lang.Tr("Thử mini game", "Try a mini game"), room: Margin + 84);
        Subtitle(string.Format(
            Lang.Tr(
                "{0} game đang dùng · {1} màn chơi · chạm để xem từng màn",
                "{0} games in use · {1} boards · tap one to see its boards"),
            games.Count, games.Sum(game => game.uses.Count)));
        MiniBack(OpenPicker, Lang.Tr("‹ Màn", "‹ Jobs"));

        // The rows share the space between the subtitle and the legend, each with a gap of 6: 400
        // units for 10 games give 400 / 10 - 6 = 34. The Max keeps an empty plan from dividing by
        // zero.
        float top = PickTop + 56, height = Math.Clamp((CloseY - 22 - top) / Math.Max(1, games.Count) - 6, 28, 54);
        foreach (var (i, game) in games.Index())
            AddGame(game.key, game.name, game.uses, new Rect(Margin, top + (height + 6) * i, GridW, height));
        var faint = Colour.White.WithAlpha(0.6f);
        Txt("legend", pick!.stage, 11, faint, TextAnchor.MiddleCentre, Margin, CloseY - 22, GridW, 18, bold: false).Text = Lang.Tr(
            "Số màn theo độ khó: Dễ · Vừa · Khó · Rất khó · Cực khó", "Boards by tier: Easy · Medium · Hard · Very hard · Extreme");
        Bottom("close", CloseY, Lang.Tr("Đóng", "Close"), ClosePicker);
    }

    void AddGame(string key, string name, List<MiniUse> uses, Rect box)
    {
        var line = AddCell("mini " + key, box, Edge, new Colour(0.12f, 0.14f, 0.18f, 0.97f));
        float share = 0.42f * PickW, side = MathF.Min(box.Height - 8, 24);
        Txt("name", line, 13, Colour.White, TextAnchor.MiddleLeft, 12, 0, share - 12, box.Height).Text = name;
        Txt("count", line, 11, Colour.White.WithAlpha(0.7f), TextAnchor.MiddleLeft, share, 0, 80, box.Height, bold: false).Text =
            string.Format(Lang.Tr("{0} màn", "{0} boards"), uses.Count);
        for (int tier = 0; tier < TierColors.Length; tier++)
        {
            // A tier without boards still gets a square, a faint one with a 0, so that the tiers
            // line up from row to row.
            int count = uses.Count(use => use.tier == tier);
            // Counts back from the right edge. With a side of 24 the step is 27: the last tier
            // starts 36 from the edge and the first 144.
            float x = box.Width - 9 - (side + 3) * (TierColors.Length - tier);
            var fill = count > 0 ? TierColors[tier] : Colour.White.WithAlpha(0.08f);
            var square = Plate($"tier {tier + 1}", line, fill, x, (box.Height - side) / 2 + 1, side, side, 6);
            Words("t", square, 11, Colour.White.WithAlpha(count > 0 ? 1 : 0.3f), $"{count}");
        }
        Tap(line, () => OpenMiniGamePage(key));
    }

    public void OpenMiniGamePage(string key)
    {
        var (game, name, uses) = MiniInUse().Find(game => game.key == key);
        // Find gives a default tuple for a key that the plan does not use; the list of games is
        // shown instead.
        if (game == null)
        {
            OpenMiniPicker();
            return;
        }
        Begin("Mini game page", BoardsVeil, name, room: Margin + 84);
        Subtitle(string.Format(
            Lang.Tr("{0} màn · ★ màn dạy chơi · màu = độ khó", "{0} boards · ★ teaching board · colour = tier"), uses.Count));
        MiniBack(OpenMiniPicker, Lang.Tr("‹ Game", "‹ Games"));

        // Four columns with three gaps of 6 between them, hence the 18.
        float top = PickTop + 56, width = (GridW - 18) / 4;
        // Rounds up, so 9 boards take 3 rows. A listed game has at least one use, so rows is at
        // least 1 and can be divided by below.
        int rows = (uses.Count + 3) / 4;
        float height = Math.Clamp((CloseY - 12 - top) / rows - 6, 24, 44);
        for (int i = 0; i < uses.Count; i++)
            AddBoard(uses, i, new Rect(Margin + (width + 6) * (i % 4), top + (height + 6) * (i / 4), width, height));
        Bottom("close", CloseY, Lang.Tr("Đóng", "Close"), ClosePicker);
    }

    void AddBoard(List<MiniUse> uses, int at, Rect box)
    {
        var use = uses[at];
        var tile = Plate($"board L{use.lv}", pick!.stage, TierColors[use.tier], box.X, box.Y, box.Width, box.Height, 8);
        // Only a tile higher than 34 has room for two lines. At 44 the level takes the upper 24.2
        // and the tier's name the remaining 19.8; a lower tile shows the tier by its colour alone.
        bool tall = box.Height > 34;
        float share = tall ? 0.55f * box.Height : box.Height - 1;
        var title = Txt(
            "t", tile, tall ? 13 : 11, Colour.White, tall ? TextAnchor.LowerCentre : TextAnchor.MiddleCentre, 4, 0, box.Width - 8, share);
        title.Text = string.Format(Lang.Tr("Màn {0}", "Lv {0}"), use.lv) + (use.teach ? " ★" : "");
        if (tall)
        {
            var (vi, en) = TierNames[use.tier];
            float below = box.Height - share;
            Txt("tier", tile, 10, Colour.White.WithAlpha(0.85f), TextAnchor.UpperCentre, 4, share, box.Width - 8, below, bold: false).Text =
                Lang.Tr(vi, en);
        }
        Tap(tile, () =>
        {
            // Closed before play starts: should the result arrive while PlayMiniUse still runs, a
            // later close would take away the page that Finished has just opened.
            ClosePicker();
            PlayMiniUse(uses, at);
        });
    }

    /// <summary>Plays a board as its level does. While each is solved, the next one follows.</summary>
    public void PlayMiniUse(List<MiniUse> uses, int at)
    {
        var use = uses[at];
        MiniGames.DeviceKey = use.key;
        Log.Info($"[mini] try {use.game} as level {use.lv} plays it (tier {use.tier + 1}{(use.teach ? ", teaching" : "")})");
        // A teaching board is asked for with tier 0 and puzzle 0 whatever the plan says, while
        // Board passes unchanged. Meeting is the place in the list counted from 1, so the third
        // tile gives 3.
        MiniGames.Open(new MiniGameRequest
        {
            Game = use.game,
            Tier = use.teach ? 0 : use.tier,
            Job = RepairBench.MiniJob(use.lv, use.teach),
            Puzzle = use.teach ? 0 : use.puzzle,
            Board = use.board,
            MaxSolderLines = Script20.SolderCap(use.lv - 1),
            Meeting = at + 1,
            Title = string.Format(Lang.Tr("màn {0}", "level {0}"), use.lv),
            Done = Finished,
        });
        // Asked after Open, so that no exit button is left standing over a board that did not open
        // or has already closed.
        if (MiniGames.IsOpen)
            ShowMiniExit();

        // Takes the exit button down first, since the next board puts up its own. With 8 uses,
        // solving the one at index 6 starts index 7; solving that one returns to the page.
        void Finished(MiniGameResult result)
        {
            CloseMiniExit();
            if (result == MiniGameResult.Fixed && at + 1 < uses.Count)
                PlayMiniUse(uses, at + 1);
            else
                OpenMiniGamePage(use.game);
        }
    }

    /// <summary>
    /// Fills the rightmost 84 units inside the margin, the same 84 that both pages add to Margin in
    /// the room they give to Begin.
    /// </summary>
    void MiniBack(Action to, string words) =>
        Link("back", PickW - Margin - 84, PickTop - 2, 84, ButtonH, Faint, Colour.White, 13, words, to, sub: 2);
}
