/*
 * Loads every device, shows each open language in turn and collects the places where words are
 * cut, run too long, lack a letter or name two parts alike. The test sets the language and lays
 * out the talk box, then Faults measures one job against its device and yields a line for each
 * problem. WaitsFor supplies the parts that have to come out before a given one. The list is
 * asserted only at the end, so one run shows all faults.
 */
using Velmora.MiniGames;

namespace GameTests;

/// <summary>What changes from job to job, in the narrowest window and in every language: each device's words where they are read.</summary>
public class DeviceWordsFitTests
{
    /// <summary>A customer's line may hide the counter, but not the face above it.</summary>
    const int MostTalkLines = 6;

    /// <summary>
    /// Title width and font are given here, so that titles can be measured without opening a
    /// puzzle.
    /// </summary>
    static readonly (float Width, FontSpec Font) puzzleTitle = (305, new FontSpec(FontFace.Hand, 400, 19));

    [Fact]
    public void TicketPuzzleFindAndTalkHoldTheWordsOfEveryDevice() => Rig.Run(475, 1020, () =>
    {
        var bench = Screens.Bench();
        var talk = new TalkBox();
        // Zip below pairs jobs and devices by position and stops at the shorter list, so
        // GameLevels.Keys must be in the same order as JobInfo.All.
        DeviceData[] devices = [.. GameLevels.Keys.Select(key => DeviceLoader.Load(key)!.data)];
        List<string> faults = [];
        foreach (string language in Lang.Open)
        {
            // Sets the language in both places, as the assignment also passes on its value. This
            // must come before the refresh and the talk.
            Lang.ShowFor(L.Id = language);
            TextKit.Refresh();
            // An empty line of talk is enough to lay out talk.Line, whose width and font Faults
            // reads.
            _ = talk.Talk([new TalkLine { said = "" }], "", who => who, null);
            // Faults is lazy. AddRange runs it to the end here, while its language is still the
            // one shown.
            foreach (var (job, device) in JobInfo.All.Zip(devices))
                faults.AddRange(Faults(bench.Hud, talk.Line, job, device).Select(fault => $"{language} {job.key}: {fault}"));
        }
        Assert.True(faults is [], string.Join('\n', faults));
    });

    /// <summary>All that must be out before this part.</summary>
    static HashSet<PartData> WaitsFor(DeviceData device, PartData part)
    {
        // Follows "after" through all its steps: if c waits for b and b for a, then c gives b and
        // a. Add returns false for a part already found, which keeps it from being pushed twice
        // and also ends a circle.
        HashSet<PartData> first = [];
        var open = new Stack<PartData>([part]);
        while (open.TryPop(out var next))
        {
            foreach (var other in device.parts.Where(other => next.after.Contains(other.id) && first.Add(other)))
                open.Push(other);
        }
        return first;
    }

    static IEnumerable<string> Faults(Hud hud, Label line, JobInfo job, DeviceData device)
    {
        if (hud.MeasureName(job.TicketName).stillOver)
            yield return $"the ticket cuts '{job.TicketName}'";

        var fonts = new MiniFonts();
        // Only parts with breaks are measured against the puzzle's title.
        foreach (var part in device.parts.Where(part => part.breaks != null))
        {
            string title = L.Words("Mini/Fix_Title", "Fix {[p0]}", Lang.Part(device.AssetKey, part.nameVi, part.name));
            if (fonts.Measure(title, puzzleTitle.Font) > puzzleTitle.Width)
                yield return $"the puzzle cuts '{title}'";
        }

        // "Wing nut first" says nothing to somebody who has just clicked another wing nut.
        string NameOf(PartData part) => Lang.Part(device.AssetKey, part.nameVi, part.name);
        // Screws are left out on both sides, since they may well share a name. The comparison uses
        // the shown language, because two names that differ in one can be the same in another.
        foreach (var part in device.parts.Where(part => !part.screw))
        {
            foreach (var first in WaitsFor(device, part).Where(first => !first.screw && NameOf(first) == NameOf(part)))
                yield return $"{part.id} waits for {first.id}, and both are called '{NameOf(part)}'";
        }

        foreach (var found in device.parts.Select(part => part.found).OfType<FoundData>())
        {
            var card = new FoundCard(Lang.Data(device.AssetKey, found.vi, found.en), 0, () => { });
            // The card just made is the newest layer, hence the last one in the list.
            foreach (var label in UiLayer.all[^1].root.AllUnder<Label>().Where(label => TextAudit.Finding(label) != ""))
                yield return $"the card of the find: '{label.Text}' {TextAudit.Finding(label)}";
            // Without this the cards would pile up, one for each find in each language.
            card.Destroy();
        }

        foreach (string words in job.open.Concat(job.after).Select(said => said.Text))
        {
            // The pattern tests the count and keeps it for the message. Exactly six lines still
            // pass.
            if (TextKit.Lines(line, words, line.Rect.Size.X) is > MostTalkLines and var lines)
                yield return $"{lines} lines of talk: {words}";
            if (TextAudit.Missing(words, line.Font).ToArray() is [_, ..] missing)
                yield return $"no letter for {string.Concat(missing)} in {words}";
        }
    }
}
