/*
 * Checks the ticket in three ways: by measuring names, by pressing the gear with a simulated
 * finger, and by taking pictures for a person to look at. Walk measures the names once, then takes
 * the chosen jobs in turn through Gear, Marks and, if a switch asks for it, Style. Those three act
 * on the one live game, so Gear closes the settings and shows the ticket again, and Marks clears
 * the wish it set, before the next step starts. Findings go to Log, broken rules to Fail, and
 * nearly all pictures of the ticket go through TicketShot.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Whether every device's name fits the job ticket, whether a finger on the gear opens the settings, and how the ticket looks meanwhile.
/// </summary>
public sealed class TicketProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    /// <summary>Round the ticket in its own pictures, in screen pixels.</summary>
    const int Margin = 12;

    /// <summary>
    /// Style stops at whichever limit it meets first: this many pictures, or this many passes of
    /// its loop.
    /// </summary>
    const int StyleShots = 8, StyleFrames = 720;

    static readonly Colour WishedPaint = Colour.Hex(0x4F97DD);

    /// <summary>
    /// Read once, so that the report and all pictures of a run carry the same code.
    /// </summary>
    readonly string lang = Lang.Code;

    protected override string Tag => "ticketprobe";
    protected override string ReportName => $"ticketcheck_{lang}.txt";

    /// <summary>
    /// Asked of the flow at each use and not kept, as starting a job may change what the flow
    /// holds.
    /// </summary>
    Hud Hud => flow.game.Hud;

    protected override IEnumerator Walk()
    {
        var jobs = JobsAfter("-ticketjobs", [1, 2, 3]);
        yield return JobOnBench();
        yield return Frames(90);
        Log($"lang {lang}, screen {Screen.Width}x{Screen.Height}, {Drawer}");
        Names();
        foreach (int job in jobs)
        {
            // Job numbers start at 1 and the level's index at 0, so job 3 is index 2. A job that
            // is already on the bench is not started again.
            if (Level.index != job - 1)
            {
                yield return StartJob(job);
                yield return Frames(90);
            }
            yield return Gear($"job{job:00}_{lang}", job);
            yield return Marks($"job{job:00}_{lang}_mark");
            // Style comes last because it skips the job on to later stages, and the pictures
            // before it are of the bench.
            if (Switches.Has("-ticketstyle"))
                yield return Style($"job{job:00}_{lang}_style");
        }
    }

    /// <summary>
    /// Measures every job in both languages, whichever one the game runs in. The local NameIn adds
    /// to the four counters above it, and the last line reports them.
    /// </summary>
    void Names()
    {
        Log("names (width at the normal size / the box beside the button; 'shrinks to k': the size it is set at):");
        int set = 0, shrunk = 0, cut = 0, tooWide = 0;
        foreach (var job in JobInfo.All)
        {
            var name = JobInfo.TicketWords(job.key);
            NameIn("vi", name?.vi, job.device?.vi);
            NameIn("en", name?.en, job.device?.en);

            void NameIn(string language, string? words, string? device)
            {
                var whole = Hud.MeasureName(device ?? "");
                // A job without a short name is left out of all the totals. It fails only if its
                // whole name is cut even at the smallest size.
                if (words == null)
                {
                    Log($"  job {job.job} {job.key} {language}: NO SHORT NAME");
                    if (whole.stillOver)
                        Fail($"FAIL: its whole name \"{device}\" is cut");
                    return;
                }
                var fit = Hud.MeasureName(words);
                set++;
                // The whole name is measured only for comparison: it counts as too wide but can't
                // fail here. The other two counters are about the short name.
                tooWide += whole.over ? 1 : 0;
                shrunk += fit.over ? 1 : 0;
                cut += fit.stillOver ? 1 : 0;
                int count = words.Split(' ', StringSplitOptions.RemoveEmptyEntries).Length;
                // An empty name needs no shrinking, so its size serves as the normal one: a name
                // set at 27 where the normal size is 36 logs "shrinks to 0.75".
                string verdict = fit.stillOver ? "CUT" : fit.over ? $"shrinks to {fit.size / Hud.MeasureName("").size:0.00}" : "fits";
                string was = whole.over ? $"   (was \"{device}\" {whole.width:0.0}{(whole.stillOver ? ", cut" : "")})" : "";
                // Keeps the report short: a name beyond job 50 gets a line only if it is too wide
                // or has more than two words. The totals count it all the same.
                if (fit.over || count > 2 || job.job <= 50)
                    Log($"  job {job.job,3} {job.key,-18} {language} \"{words}\" ({count} w) {fit.width:0.0}/{fit.box:0.0} {verdict}{was}");
                if (fit.stillOver)
                    Fail($"FAIL: the ticket cuts \"{words}\"");
            }
        }
        Log($"names: {set} set, {shrunk} shrink, {cut} cut ({tooWide} whole names too wide for the box)");
    }

    /// <summary>A real finger goes to the gear and finds it; while the ticket is hidden, it must not.</summary>
    IEnumerator Gear(string name, int job)
    {
        Log($"job {job} {Level.data.key}: ticket \"{flow.game.Node.Find("HUD/stage/ticket/name")?.Get<Label>()?.Text}\"");
        yield return ShotWhenDrawn(name + "_bench");
        yield return TicketShot(name + "_ticket");
        var gear = flow.settings.ButtonCentre;
        Log($"  gear centre {Autoplay.Point(gear)}, a press there hits " +
            $"{(gear is { } there ? UiInput.Describe(there) : "-")}");
        // Without a centre there is nothing to press, so the rest of Gear is left out; Walk still
        // goes on to the marks.
        if (gear is not { } centre)
        {
            Fail("FAIL: the gear can't be pressed");
            yield break;
        }

        // The centre is a point of the stage, but the simulated touch screen wants screen pixels.
        var finger = TouchScreen.Press(flow.World.ToScreen(centre));
        yield return Frames(4);
        // The button's state is read only if the first touch in the list is this very finger;
        // another touch there would say nothing about the press.
        bool current = Input.Touches is [var first, ..] && first.Id == finger.Id, pressed = current && Input.Primary.Button.Pressed;
        Log($"  held: touch current {current}, pressed {pressed}, gear live {flow.settings.ButtonCentre != null}, settings " +
            $"{flow.settings.IsOpen}");
        if (pressed)
        {
            yield return TicketShot(name + "_ticket_pressed");
            finger.Lift();
        }
        else
        {
            // The finger is lifted before the press is repeated through UiInput, so the two never
            // overlap. The run has failed by then, but the check of the gear itself can still go
            // on.
            finger.Lift();
            Fail($"FAIL: (finger not delivered: pressing through UiInput.Down at {Point(centre)})");
            UiInput.Down(centre);
            yield return null;
            yield return TicketShot(name + "_ticket_pressed");
            UiInput.Up(centre);
        }
        yield return Frames(40);
        Log($"  after the tap: settings open {flow.settings.IsOpen}, job sheet open {flow.sheet.IsOpen}");
        // Both halves matter: the settings must be open, and the tap must not have reached the job
        // sheet as well.
        if (!flow.settings.IsOpen || flow.sheet.IsOpen)
            Fail("FAIL: a tap on the gear must open the settings and nothing else");
        yield return ShotWhenDrawn(name + "_settings");

        // The settings are closed first, so that the next check depends on the hidden ticket
        // alone.
        flow.settings.Close();
        yield return Frames(20);
        // The ticket is hidden, questioned and shown again without a yield. The answers wait in
        // locals, so the ticket is back before either can fail the run.
        Hud.StyleHide(true);
        bool answers = flow.settings.ButtonCentre != null;
        string hits = UiInput.Describe(centre);
        Log($"  ticket hidden: gear {(answers ? "STILL ANSWERS" : "off")}, a press there hits {hits}");
        Hud.StyleHide(false);
        if (answers || hits != "nothing")
            Fail("FAIL: what nobody sees can be pressed");
        yield return null;
    }

    IEnumerator Marks(string name)
    {
        var (gear, sparkle, dot) = Hud.MarkTops;
        // A gap is the mark's top less the gear's bottom: 46 against 40 logs 6.0. The numbers are
        // for the reader; nothing fails on them.
        Log($"  marks: gear bottom {gear:0.0}, sparkle stars top {sparkle:0.0} (gap {sparkle - gear:0.0}), " +
            $"dot top {dot:0.0} (gap {dot - gear:0.0})");
        // One mark at a time: the sticker for the picture of the sparkle, the paint for that of
        // the dot. The last call takes both away again.
        Hud.SetWant(open: true, sticker: true, paint: null);
        yield return TicketShot(name + "_sparkle");
        Hud.SetWant(open: true, sticker: false, WishedPaint);
        yield return TicketShot(name + "_dot");
        Hud.SetWant(open: false, sticker: false, paint: null);
        yield return null;
    }

    /// <summary>How ticket and style panel make room for each other.</summary>
    IEnumerator Style(string name)
    {
        yield return SkipTo("work");
        yield return Frames(36);
        yield return TicketShot(name + "0_apart");
        yield return SkipTo("build");
        yield return SkipTo("style");
        var level = Level;
        int shots = 0;
        bool wasUp = false;
        for (int frame = 0; frame < StyleFrames && shots < StyleShots; frame++)
        {
            bool up = flow.StyleUp;
            // A picture is due whenever the panel comes or goes, and every 15th pass while the
            // style phase runs without it. As wasUp starts false, a panel that is up at once
            // counts as a change.
            if (up != wasUp || (level.phase == Phase.Style && !up && frame % 15 == 0))
            {
                Log($"  style f{frame}: phase {level.phase}, style panel {(up ? "up" : "down")}, " +
                    $"ticket {(Hud.TicketShown ? "shown" : "hidden")}, sparkle {Shows("want")}, dot {Shows("want dot")}");
                shots++;
                string shot = $"{name}{shots}_{(up ? "panel" : "ticket")}";
                yield return up ? ShotWhenDrawn(shot) : TicketShot(shot);
            }
            wasUp = up;
            // Ends early once the panel is up and three pictures exist: with the panel down at
            // passes 0 and 15 and up at 20, the third picture is the last.
            if (up && shots > 2)
                break;
            yield return null;
        }

        bool Shows(string mark) => flow.game.Node.Find("HUD/stage/ticket/" + mark) is { ActiveInScene: true };
    }

    /// <summary>The ticket alone, cut out of the screen and enlarged twice.</summary>
    IEnumerator TicketShot(string name)
    {
        // The screen is captured only when the frame is fully drawn. If there is no ticket, the
        // whole screen is saved at its own size.
        yield return Engine.Wait.EndOfFrame;
        var picture = Display.Capture();
        if (Hud.Piece("ticket") is { } ticket)
        {
            var box = ticket.Area;
            Vector2[] corners = [box.Min, box.Max, new(box.X, box.YMax), new(box.XMax, box.Y)];
            // All four corners are carried over to the screen, since two opposite ones would not
            // bound a ticket that stands at an angle.
            corners = Array.ConvertAll(corners, corner => Vector2.Transform(corner, ticket.ToScreen));
            Vector2 min = corners.Aggregate(Vector2.Min) - new Vector2(Margin), max = corners.Aggregate(Vector2.Max) + new Vector2(Margin);
            var whole = picture;
            // Edges are rounded outwards, so 10.4 to 200.2 becomes 10 to 201, and then held within
            // the screen, as the margin may reach past it.
            var cut = Pictures.Cut(whole, RectInt.FromEdges(
                (int)MathF.Floor(min.X), (int)MathF.Floor(min.Y), (int)MathF.Ceiling(max.X), (int)MathF.Ceiling(max.Y))
                .Within(new RectInt(0, 0, whole.Width, whole.Height)));
            // The capture, the cut and the enlarged copy are three pictures, and each is destroyed
            // here once it has served.
            picture = cut.Resized(2 * cut.Width, 2 * cut.Height);
            cut.Destroy();
            whole.Destroy();
        }
        SavePicture(picture, name);
        picture.Destroy();
        yield return null;
    }
}
