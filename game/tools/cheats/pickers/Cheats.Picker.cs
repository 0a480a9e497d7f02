/*
 * Builds the cheats' full-screen pickers in a layer of their own, held in `pick`. `Begin` closes
 * whatever picker is open and makes the new layer, so it must run before the helpers that lay
 * links, cells and buttons on `pick!`. `OpenPicker` then adds the links and has `LayCells` put
 * jobs and test entries in one grid. A tap on a playable cell closes the picker first, then starts
 * the job through `flow` or the entry through `PackPlay`.
 */
namespace Velmora.Tools;

// The pickers' common frame, and the level picker: every job as a numbered square, with the testers' devices that sit between them.
public sealed partial class Cheats
{
    const float Margin = 18, CloseH = 40, ButtonH = 30;

    static readonly Colour Playing = new(0.55f, 0.24f, 0.62f), CellFill = new(0.13f, 0.13f, 0.15f);
    static readonly Colour Pink = new(1, 0.56f, 0.69f), Faint = Colour.White.WithAlpha(UiKit.LightAlpha(0.2f));

    /// <summary>The open picker. There is never more than one.</summary>
    UiLayer? pick;

    public bool PickerOpen => pick != null;

    static float PickTop => SafeTop + 22;

    /// <summary>
    /// This and the measures that build on it read `pick!`, so they hold only between `Begin` and
    /// `ClosePicker`.
    /// </summary>
    float PickW => pick!.W;
    float GridW => PickW - 2 * Margin;

    /// <summary>The top of the lowest button.</summary>
    float CloseY => pick!.H - SafeBottom - Margin - CloseH;

    public void ShowPicker() => OpenAnyPicker();

    public void OpenAnyPicker()
    {
        if (TestPack.Active)
            OpenPackPicker();
        else
            OpenPicker();
    }

    /// <summary>
    /// Harmless when no picker is open. Clearing the field is what makes `PickerOpen` false again,
    /// and that in turn lets the automatic player's controls be offered.
    /// </summary>
    public void ClosePicker()
    {
        pick?.Destroy();
        pick = null;
    }

    public void OpenPicker()
    {
        int count = GameFlow.JobCount;
        // The room of 262 is the leftmost link's offset of 244 plus the margin of 18, so the title
        // ends 8 short of that link. The subtitle's 194 comes from 176 + 18 in the same way.
        Begin("Level picker", Colour.Black.WithAlpha(0.82f), Lang.Tr("Chọn màn", "Pick a level"), room: 262);
        Subtitle(string.Format(Lang.Tr("Màn 1–{0}: chạm để chơi", "Jobs 1–{0}: tap to play"), count), room: 194);

        float x = PickW - Margin, y = PickTop - 2;
        // `FindIndex` gives -1 when no pack is marked as lab; `Math.Max` turns that into 0, so the
        // link then opens the first pack.
        int lab = Math.Max(0, TestPack.Packs.ToList().FindIndex(pack => pack.lab));
        Link("pack y2k", x - 132, y, 132, ButtonH, Pink, Colour.White, 13,
            Lang.Tr("Thử dụng cụ ›", "Tool lab ›"), () => OpenPackPicker(lab));
        Link("mini games", x - 244, y, 104, ButtonH, new Colour(0.25f, 0.62f, 0.86f), Colour.White, 13,
            Lang.Tr("Mini game ›", "Mini games ›"), OpenMiniPicker);
        Link("intro", x - 84, y + 32, 84, 22, new Colour(0.95f, 0.72f, 0.30f), Colour.White, 12, "Intro ›", ShowIntro);
        // The picker goes first, because setting `LookMode` rebuilds the row at once and the look
        // row is to be seen without a veil over it.
        Link("look test", x - 176, y + 32, 84, 22, Picked, PickedInk, 12, Lang.Tr("Test màu ›", "Colours ›"), () =>
        {
            ClosePicker();
            LookMode = true;
        });

        LayCells(count);
        Bottom("close", CloseY, Lang.Tr("Đóng", "Close"), ClosePicker);
    }

    void LayCells(int count)
    {
        // Tests are grouped by the 1-based job they follow. Levels outside 1 to `count` are
        // dropped here, since no job would lay them out and they would still be counted in the
        // grid's size.
        var between = TestPack.Between().Where(test => test.level >= 1 && test.level <= count).ToLookup(test => test.level);
        float top = PickTop + 60;
        var grid = CellGrid.For(count + between.Sum(group => group.Count()), GridW, CloseY - 30 + Margin - top);
        // One running index serves jobs and tests, so a test pushes later jobs on by a cell. With
        // one test after job 1, job 1 takes cell 0, the test cell 1 and job 2 cell 2.
        int k = 0;
        for (int job = 0; job < count; job++)
        {
            AddJob(job, Cell(k++));
            // A lookup gives an empty group for a missing key, so a job without tests needs no
            // check.
            foreach (var (pack, at, _, entry) in between[job + 1])
                AddTest(pack, at, entry, Cell(k++));
        }

        // Fills row by row: with 5 columns, index 7 gives column 7 % 5 = 2 and row 7 / 5 = 1, both
        // counted from 0.
        Rect Cell(int at) => new(
            Margin + grid.Left + grid.Step * (at % grid.Columns), top + grid.Step * (at / grid.Columns), grid.Cell, grid.Cell);

        void AddJob(int job, Rect cell)
        {
            // While a test pack is active no job is marked as current, even though `flow.JobIndex`
            // may match one.
            bool current = !TestPack.Active && job == flow.JobIndex, playable = GameLevels.Playable(job);
            var fill = current ? Playing : CellFill.WithAlpha(playable ? 0.95f : 0.6f);
            var square = AddCell($"job {job + 1}", cell, Outline(current, playable), fill);
            Words("t", square, grid.TextSize, Colour.White.WithAlpha(playable ? 1 : 0.3f), $"{job + 1}");
            if (playable)
                Tap(square, () => PickJob(job));
        }

        void AddTest(int pack, int at, TestPack.Entry entry, Rect cell)
        {
            // Playability hangs on the entry's key being found in `TestPack`; without it the cell
            // is dimmed and gets no tap.
            bool current = IsPlaying(pack, at), playable = TestPack.Has(entry.key);
            var fill = current ? Playing : new Colour(0.36f, 0.24f, 0.08f, playable ? 0.95f : 0.6f);
            var square = AddCell("test " + entry.label, cell, current ? Colour.White : Picked, fill);
            Words("t", square, grid.TextSize, new Colour(1, 0.93f, 0.75f, playable ? 1 : 0.3f), entry.label!);
            if (playable)
                Tap(square, () => PlayEntry(pack, at));
        }
    }

    /// <summary>What can't be played hardly stands out.</summary>
    static Colour Outline(bool current, bool playable) => current ? Colour.White : playable ? Edge : Edge.WithAlpha(0.04f);

    static bool IsPlaying(int pack, int at) => TestPack.Active && TestPack.Sel == pack && TestPack.At == at;

    /// <summary>
    /// A tap on the job already being played only closes the picker, unless a test pack was active:
    /// then the job is started even if its index is the same. `Active` is read before
    /// `PackPlay.Stop`, so that the answer describes the moment of the tap.
    /// </summary>
    void PickJob(int job)
    {
        ClosePicker();
        bool tested = TestPack.Active;
        PackPlay.Stop(flow);
        if (tested || job != flow.JobIndex)
            flow.StartLevel(job);
    }

    void PlayEntry(int pack, int at)
    {
        ClosePicker();
        PackPlay.Play(flow, pack, at);
    }

    void ShowIntro()
    {
        // The comic would otherwise come up with the picker still open. `Lift` is called when
        // `Finished` completes, and its result is not awaited.
        ClosePicker();
        flow.comic.Show(1, rainy: false, afternoon: false);
        flow.comic.Finished.OnCompleted(() => _ = flow.comic.Lift());
    }

    /// <param name="room">What the title leaves free at its right.</param>
    void Begin(string name, Colour veil, string title, float room)
    {
        ClosePicker();
        pick = new UiLayer(name, PickOrder);
        var ground = UiKit.Veil("veil", pick, veil.WithAlpha(UiKit.DarkAlpha(veil.A)));
        // A press on the veil closes the picker. The veil is added before the links and cells, so
        // it lies behind them.
        UiInput.Add(pick, ground, ClosePicker, everywhere: true, closes: true);
        Txt("title", pick.stage, 20, Colour.White, TextAnchor.MiddleLeft, Margin, PickTop, PickW - Margin - room - 8, 26).Text = title;
    }

    /// <summary>
    /// Without links beside it the line may run to the right margin; a caller with links passes the
    /// room they take.
    /// </summary>
    void Subtitle(string words, float room = Margin)
    {
        float y = PickTop + 28, width = PickW - Margin - room - 8;
        Txt("sub", pick!.stage, 12, Colour.White.WithAlpha(0.7f), TextAnchor.MiddleLeft, Margin, y, width, 20, bold: false).Text = words;
    }

    void Link(
        string name, float x, float y, float w, float h, Colour fill, Colour ink, float size, string words, Action tap, int sub = 1)
    {
        // A corner of half the height makes the ends of the plate round.
        var plate = Plate(name, pick!.stage, fill, x, y, w, h, h / 2);
        Txt("t", plate, size, ink, TextAnchor.MiddleCentre, 6, -1, w - 12, h).Text = words;
        Tap(plate, tap, sub);
    }

    void Bottom(string name, float y, string words, Action tap) =>
        Tap(Box(name, pick!.stage, Margin, y, GridW, CloseH, words, 15, out _), tap);

    void Tap(CanvasPart target, Action tap, int sub = 1) => UiInput.Add(pick!, target, tap, sub: sub);

    /// <summary>An outline that bears the name, and in it the fill.</summary>
    Picture AddCell(string name, Rect cell, Colour outline, Colour fill)
    {
        // The rim reaches 1 beyond the cell on each side and the fill sits 1.5 inside the rim. For
        // a cell of 40 the rim is 42 and the fill 39, which leaves an outline of 1.5 all round.
        var rim = Plate(name, pick!.stage, outline, cell.X - 1, cell.Y - 1, cell.Width + 2, cell.Height + 2, 11);
        Plate("bg", rim, fill, 1.5f, 1.5f, cell.Width - 1, cell.Height - 1, 10);
        return rim;
    }

    /// <summary>
    /// Takes the picture that `AddCell` returns, so the box is the rim's size and not the cell's.
    /// </summary>
    static void Words(string name, Picture cell, float size, Colour ink, string words)
    {
        var box = cell.Rect.Size;
        Txt(name, cell, size, ink, TextAnchor.MiddleCentre, 2, 0, box.X - 4, box.Y - 1).Text = words;
    }
}
