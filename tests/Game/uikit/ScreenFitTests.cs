/*
 * Walks through the screens in several window shapes and languages and collects every layout fault
 * before failing, so one run lists them all. Sheets supplies the window and language pairs,
 * ScreenStates and ShopStates bring up one state after another, and Faults examines the labels of
 * a layer while that state stands. Log lines starting with "[ui]" fail the run as well. A separate
 * test measures that hidden screens allocate nothing in an idle frame.
 */
using Look;

namespace GameTests;

public class ScreenFitTests
{
    /// <summary>The other languages have only the narrowest window, where words have the least room.</summary>
    public static TheoryData<string, string> Sheets()
    {
        var sheets = new TheoryData<string, string> { { "phone", "en" }, { "wide", "en" }, { "wide", "vi" }, { "wide", "ar" } };
        foreach (string language in Lang.Open)
            sheets.Add("tall", language);
        return sheets;
    }

    [Theory]
    [MemberData(nameof(Sheets))]
    public void NoWordsAreCutOrTouchAnEdgeOrEachOtherAndNoLetterOrPictureIsMissing(string window, string language)
    {
        // Looked up by name, so the names in Sheets must match those in ScreenStates.Windows.
        var (_, width, height) = Array.Find(ScreenStates.Windows, shape => shape.Name == window);
        Rig.Run(width, height, () =>
        {
            List<string> faults = [];
            // The layers are read inside the loop because they belong to the state just reached;
            // collecting the states first would examine the last one again and again.
            foreach (string state in ScreenStates.All(ScreenStates.Boot(language, withDesk: false)))
                faults.AddRange(UiLayer.all.SelectMany(Faults).Select(fault => $"{state}: {fault}"));
            Assert.True(faults is [], string.Join('\n', faults));
            Assert.DoesNotContain(Rig.Lines, line => line.Text.StartsWith("[ui]"));
        });
    }

    [Theory]
    [MemberData(nameof(Sheets))]
    public void TheSameHoldsForTheShopTheAlbumAndTheCatsCards(string window, string language)
    {
        var (_, width, height) = Array.Find(ScreenStates.Windows, shape => shape.Name == window);
        Rig.Run(() =>
        {
            Screen.Resize(width, height);
            List<string> faults = [];
            // Looks at the topmost shown layer alone, hidden ones counting as order 0, since the
            // layers beneath it are covered on purpose.
            foreach (string state in ShopStates.All(ShopStates.Boot(language)))
                faults.AddRange(Faults(UiLayer.all.MaxBy(layer => layer.Shown ? layer.order : 0)!).Select(fault => $"{state}: {fault}"));
            Assert.True(faults is [], string.Join('\n', faults));
            Assert.DoesNotContain(Rig.Lines, line => line.Text.StartsWith("[ui]"));
        });
    }

    [Fact]
    public void WithAllScreensMadeAndHiddenAnIdleFrameAllocatesNothing() => Rig.Run(() =>
    {
        var bench = Screens.Bench();
        var (bill, card, extras) = (new Invoice(bench.tw), new DayCard(bench.tw), new HudExtras(bench));
        var (sheet, settings) = (new JobSheet(bench), new SettingsPanel(bench));
        extras.Warm();
        // The handlers are joined into one delegate here, before measuring, so that this
        // allocation doesn't count.
        bench.onFrame = (Action<float>)bill.Tick + card.Tick + extras.Tick + sheet.Tick + settings.Tick;
        // Lets whatever is set up in the first frames happen before the count starts.
        Rig.Seconds(5);

        long least = long.MaxValue;
        for (int round = 0; round < 5; round++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            Rig.Frames(30);
            // The least of five rounds is kept: a stray allocation spoils one round, while one
            // made every frame shows in all of them.
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);
    });

    /// <summary>
    /// Measures the gap between the right end of the ink and the ticket's right edge, in the
    /// ticket's own coordinates, so its tilt doesn't matter. A "step" label needs 15, others 11.
    /// </summary>
    static bool Holds(CanvasRect ticket, Label label, Rect ink) =>
        ticket.Area.XMax - label.Rect.PointIn(ticket, ink.Max).X >= (label.Node.Name == "step" ? 15 : 11);

    /// <summary>
    /// Null for a label on none of these grounds, so two such labels count as sharing one and may
    /// not overlap.
    /// </summary>
    static string? GroundOf(Label label) => Array.Find(["/tip/", "/view/", "/list/"], label.Node.Path.Contains);

    static IEnumerable<string> Faults(UiLayer layer)
    {
        // Shrunk by 8 on each side: words nearer to the edge than that count as touching it.
        var stage = new Rect(0, 0, layer.W, layer.H).Grown(-8);
        List<(Label Label, Rect Ink)> seen = [];
        foreach (var label in layer.root.AllUnder<Label>().Where(label => label.Node.ActiveInScene && label.Ink != null))
        {
            // The box keeps its own height, or two lines on the tilted ticket would seem to meet.
            var own = label.Ink!.Value;
            Vector2 OnStage(Vector2 point) => label.Rect.PointIn(layer.stage, point) * new Vector2(1, -1);
            // The diagonal's length on the stage over its own length gives the scale, whatever the
            // turn. A box of 30 by 40 has a diagonal of 50; if that measures 25 on the stage, the
            // size becomes 15 by 20.
            var size = own.Size * Vector2.Distance(OnStage(own.Min), OnStage(own.Max)) / own.Size.Length();
            var ink = new Rect(OnStage(own.Centre) - size / 2, size);
            bool scrolls = label.Node.Path.Contains("/ol/") || label.Node.Path.Contains("/list/");
            // Clips the ink to the stage and compares sizes; if more than a rounding error is
            // lost, the words stick out. Scrolling lists are exempt, as their content may run past
            // the window.
            if (!scrolls && ink.Within(stage).Size is var inside && Vector2.Distance(inside, ink.Size) > 0.01f)
                yield return $"'{label.Text}' touches the edge";
            if (label.Node.Parent is { Name: "ticket" } ticket && !Holds(ticket.Get<CanvasRect>()!, label, own))
                yield return $"'{label.Text}' is too near the ticket's edge";
            if (TextAudit.Finding(label) is { Length: > 0 } finding)
                yield return $"'{label.Text}' {finding}";
            // A tip and a large photo have their own ground, and what is scrolled out doesn't show.
            if (seen.Find(earlier => earlier.Ink.Overlaps(ink) && GroundOf(earlier.Label) == GroundOf(label)).Label is { } under)
                yield return $"'{label.Text}' lies on '{under.Text}'";
            // Added after the check, so a label isn't compared with itself and each pair is looked
            // at once.
            seen.Add((label, ink));
        }
    }
}
