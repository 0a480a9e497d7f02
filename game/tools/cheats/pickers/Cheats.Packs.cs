/*
 * Lets a tester pick a pack by its tab and start one of its jobs. OpenPackPicker builds the page,
 * with PackGrid or, for a lab pack, LabGrid below the tabs; another tab calls it again with its
 * own index. Tiles and lab parts start play through PlayEntry with the indexes of pack and job,
 * both counted from 0 although the tiles show numbers from 1. An entry whose key TestPack.Has
 * rejects is drawn dim and gets no tap.
 */
namespace Velmora.Tools;

// The picker of the testers' packs: a tab for each, and a tile or, in the tool lab, a row of parts.
public sealed partial class Cheats
{
    static readonly Colour TagInk = new(1, 0.72f, 0.40f);

    /// <summary>The tab that was looked at last.</summary>
    int packView;

    /// <summary>
    /// While a pack is being played its own tab opens, whichever was looked at last.
    /// </summary>
    public void OpenPackPicker() => OpenPackPicker(TestPack.Active ? TestPack.Sel : packView);

    public void OpenPackPicker(int view)
    {
        // Remembers the clamped number, so packView stays a valid index. There must be at least
        // one pack: Math.Clamp throws when the upper bound falls below 0.
        packView = view = Math.Clamp(view, 0, TestPack.Packs.Count - 1);
        var pack = TestPack.Packs[view];
        Begin("Pack picker", new Colour(0.06f, 0.03f, 0.10f, 0.88f), pack.Title, room: Margin + 84);
        Subtitle(PackWords(view, pack));
        AddTabs(view);
        Link("back", PickW - Margin - 84, PickTop - 2, 84, ButtonH, Faint, Colour.White, 13, Lang.Tr("‹ Màn", "‹ Jobs"), OpenPicker);

        float top = PickTop + 88;
        if (pack.lab)
            LabGrid(view, top);
        else
            PackGrid(view, pack, top);
        if (TestPack.Active)
            Bottom("leave", CloseY - CloseH - 8, Lang.Tr("Rời bộ test, về màn chính", "Leave the pack"), LeavePack);
        Bottom("close", CloseY, Lang.Tr("Đóng", "Close"), ClosePicker);
    }

    static string PackWords(int view, TestPack.Pack pack)
    {
        int missing = TestPack.Missing(view).Length;
        if (pack.lab)
        {
            return string.Format(
                Lang.Tr(
                    "{0} loại · mỗi loại 5 linh kiện khác hình dáng · chạm để thử",
                    "{0} tools · five parts of different shapes each · tap to try"),
                TestPack.LabTools.Count);
        }
        string words = missing > 0
            ? Lang.Tr("{0} màn ({1} màn chưa có trong bản này)", "{0} jobs ({1} not exported yet)")
            : Lang.Tr("{0} màn: chạm để chơi, xong màn tự sang màn sau", "{0} jobs: tap to play, the next starts by itself");
        // Serves both wordings; the one without {1} just ignores the second number.
        return string.Format(words, pack.jobs.Length, missing);
    }

    void AddTabs(int view)
    {
        float x = Margin;
        foreach (var (p, pack) in TestPack.Packs.Index())
        {
            // Estimated from the number of characters, not measured: a title of 6 gives 6 * 8.2 +
            // 26 = 75.2, and the next tab starts 83.2 further on.
            float width = pack.Tab.Length * 8.2f + 26;
            var tab = Plate($"tab {p}", pick!.stage, p == view ? Pink : Faint, x, PickTop + 52, width, 28, 14);
            Txt("t", tab, 13, Colour.White, TextAnchor.MiddleCentre, 6, -1, width - 12, 28, bold: p == view).Text = pack.Tab;
            // The open tab takes no tap, as it would only rebuild the same page.
            if (p != view)
                Tap(tab, () => OpenPackPicker(p));
            x += width + 8;
        }
    }

    void PackGrid(int view, TestPack.Pack pack, float top)
    {
        // Two columns, filled downwards, the first one first: 7 jobs make 4 rows, and the job at
        // index 5 lands in the second column, second row.
        int count = pack.jobs.Length, rows = (count + 1) / 2;
        float room = pick!.H - top - 80 - CloseH - SafeBottom;
        // Packs of more than 20 jobs may shrink their tiles to 27 instead of 34. An empty pack has
        // 0 rows, but this is a float division, which does not throw, and the loop then draws
        // nothing.
        float height = Math.Clamp(room / rows - 6, count > 20 ? 27 : 34, 56), width = (GridW - 6) / 2;
        foreach (var (k, entry) in pack.jobs.Index())
        {
            var cell = new Rect(Margin + (width + 6) * (k / rows), top + (height + 6) * (k % rows), width, height);
            AddEntry(view, k, entry, cell);
        }
    }

    void AddEntry(int view, int k, TestPack.Entry entry, Rect cell)
    {
        bool current = IsPlaying(view, k), playable = TestPack.Has(entry.key);
        // The text starts at 32, right of the number, and the 36 leaves 4 free at the right edge.
        float seen = playable ? 1 : 0.35f, height = cell.Height, width = cell.Width - 36;
        var plain = entry.Tag != null
            ? new Colour(0.24f, 0.13f, 0.25f, playable ? 0.97f : 0.6f)
            : CellFill.WithAlpha(playable ? 0.95f : 0.6f);
        var tile = AddCell($"pack {k + 1}", cell, Outline(current, playable), current ? Playing : plain);
        Txt("n", tile, 15, new Colour(1, 0.75f, 0.85f, seen), TextAnchor.MiddleCentre, 2, 0, 28, height).Text = $"{k + 1}";
        if (entry.Tag is { } tag)
        {
            // The name takes the upper 55 per cent and the tag the rest. Tiles under 34, found
            // only in packs of more than 20 jobs, get smaller type and a slightly taller name box:
            // at 30 the name has 18 units for size 10.5.
            float share = 0.55f * height, less = height < 34 ? 1.5f : 0;
            Txt("name", tile, 12 - less, Colour.White.WithAlpha(seen), TextAnchor.LowerLeft, 32, 0, width, share + less).Text = entry.Name;
            Txt("tag", tile, 10 - less, TagInk.WithAlpha(seen), TextAnchor.UpperLeft, 32, share, width, height - share, bold: false).Text =
                tag;
        }
        else
        {
            Txt("name", tile, 12, Colour.White.WithAlpha(seen), TextAnchor.MiddleLeft, 32, 0, width, height).Text = entry.Name;
        }
        if (playable)
            Tap(tile, () => PlayEntry(view, k));
    }

    /// <summary>A row for each tool of the lab, with the parts to try it on.</summary>
    public void LabGrid(int view, float gridTop)
    {
        const float NameWidth = 92;
        var tools = TestPack.LabTools;
        float height = Math.Clamp((pick!.H - gridTop - 80 - 48 - SafeBottom) / Math.Max(1, tools.Count) - 6, 34, 64);
        foreach (var (i, tool) in tools.Index())
        {
            float y = gridTop + (height + 6) * i;
            var line = Plate("lab " + tool.tool, pick.stage, CellFill.WithAlpha(0.95f), Margin, y, GridW, height, 10);
            Txt("name", line, 12, Colour.White, TextAnchor.MiddleLeft, 8, 0, NameWidth - 10, height).Text = tool.Name;
            // What is left beside the name, less 6 at the right and gaps of 4, split evenly: a
            // GridW of 360 with 5 parts gives (360 - 92 - 6 - 16) / 5 = 49.2.
            float width = (GridW - NameWidth - 6 - 4 * (tool.count - 1)) / Math.Max(1, tool.count);
            // A tool's parts must stand side by side in the pack's jobs, since first + j is used
            // as the index there.
            for (int j = 0; j < tool.count; j++)
                AddPart(view, tool.first + j, $"part {j + 1}", line, new Rect(NameWidth + (width + 4) * j, 4, width, height - 8));
        }
    }

    /// <summary>
    /// The box is relative to the tool's row, not to the stage, because the row is the part's
    /// parent.
    /// </summary>
    void AddPart(int view, int at, string name, Picture line, Rect box)
    {
        var entry = TestPack.Packs[view].jobs[at];
        bool playable = TestPack.Has(entry.key);
        float seen = playable ? 1 : 0.35f;
        var fill = IsPlaying(view, at) ? Playing : Colour.White.WithAlpha(UiKit.LightAlpha(playable ? 0.12f : 0.05f));
        var part = Plate(name, line, fill, box.X, box.Y, box.Width, box.Height, 7);
        var words = Txt("t", part, 10, Colour.White.WithAlpha(seen), TextAnchor.MiddleCentre, 2, 2, box.Width - 4, 0.6f * box.Height);
        (words.Wrap, words.Text) = (true, entry.Name);
        var (middle, rest) = (0.5f * box.Height, 0.48f * box.Height);
        Txt("s", part, 9, TagInk.WithAlpha(seen), TextAnchor.LowerCentre, 2, middle, box.Width - 4, rest, bold: false).Text =
            entry.labShapeVi ?? "";
        if (playable)
            Tap(part, () => PlayEntry(view, at));
    }

    void LeavePack()
    {
        ClosePicker();
        PackPlay.Stop(flow);
        // Goes back to the job in the save; a negative number there becomes level 0.
        flow.StartLevel(Math.Max(0, Save.Data.job));
    }
}
