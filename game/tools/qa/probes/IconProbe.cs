/*
 * Goes through the jobs and fails every part that has no object, is inactive or draws nothing, and
 * every sheet picture that is late, empty or black. Walk brings up a job's bench, and Look runs
 * Presence on the parts, waits for the pictures and then measures them with Check. The wait must
 * come before Check, which makes missing pictures itself. Jobs named for it go on to Stress.
 * Failures are counted for each job into summary, which Conclude logs at the end.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>
/// Whether every part of a job is there to be seen, and whether the job sheet has a picture of each, also after whatever could have
/// taken the pictures away.
/// </summary>
public sealed partial class IconProbe(GameFlow flow, ProbeOrder order) : Probe(flow, order)
{
    /// <summary>
    /// A picture needs LeastPixels covered pixels, and a pixel is covered when its alpha, from 0 to
    /// 255, is above Solid.
    /// </summary>
    const int LeastPixels = 207, Solid = 25;
    /// <summary>
    /// Black is compared with a mean brightness from 0 to 1, LeastSize with the diagonal of a
    /// part's bounds.
    /// </summary>
    const float Black = 0.03f, LeastSize = 0.0001f;
    /// <summary>
    /// Frames to wait: the first for the pictures made ahead at the start, the second for those
    /// made again after being forgotten.
    /// </summary>
    const int AheadFrames = 1200, AgainFrames = 600;

    readonly List<string> summary = [];

    protected override string Tag => "iconprobe";
    protected override string ReportName => "iconcheck.txt";

    protected override void OnCreated()
    {
        base.OnCreated();
        JobSheet.Enabled = true;
    }

    protected override IEnumerator Walk()
    {
        // Without the argument all jobs are looked at, but none is stressed. A job named only for
        // stress is not visited, as the loop runs over jobs alone.
        var jobs = JobsAfter("-iconjobs", Enumerable.Range(1, GameFlow.JobCount));
        HashSet<int> stressed = [.. JobsAfter("-iconstress", [])];
        Log($"{Drawer} {Gpu.Name}, screen {Screen.Width}x{Screen.Height}, tier {Quality.Tier}, " +
            $"jobs {string.Join(',', jobs)}, stress {string.Join(',', stressed)}");
        foreach (int job in jobs)
        {
            // Fails runs on over all jobs, so a job's own count is the difference: 3 before and 5
            // after give "2 FAIL".
            int failsBefore = Fails;
            // A job that is already up is not started again.
            if (job != flow.JobIndex + 1)
                flow.StartLevel(job - 1);
            // A ready step alone could belong to the job before, so the index has to match too.
            // The test after it tells success from a wait that gave up.
            yield return TapOnUntil(() => flow.StepReady && flow.Level?.index == job - 1);
            if (flow.Level is not { } level || level.index != job - 1)
            {
                Fail($"FAIL job {job}: never reached its bench");
                summary.Add($"job {job,2}: no bench");
                continue;
            }
            yield return Look($"job {job} {level.data.key}", level, stressed.Contains(job));
            int fails = Fails - failsBefore;
            summary.Add($"job {job,2} {level.data.key,-16} {(fails == 0 ? "ok" : $"{fails} FAIL")}");
        }
    }

    protected override void Conclude()
    {
        Log("");
        Log($"summary: {Fails} failures");
        summary.ForEach(Log);
    }

    /// <summary>
    /// Screws get no picture check, but Presence still looks at them. The list is built anew at
    /// each call and so follows the level's parts.
    /// </summary>
    static List<Part> Pictured(Level level) => level.parts.FindAll(part => !part.screw);

    IEnumerator Look(string job, Level level, bool stressed)
    {
        Log($"{job}: {level.data.parts.Count} parts in the data, {level.parts.Count} on the bench");
        Presence(job, level);
        int frames = 0;
        // Asks only whether pictures are made and never calls IconNow, so the wait shows whether
        // they come without the probe's help.
        bool Missing() => Pictured(level).Exists(part => !flow.sheet.IconMade(part));
        for (; frames < AheadFrames && Missing(); frames++)
            yield return null;
        if (Missing())
            Fail($"FAIL {job}: {Pictured(level).Count(part => !flow.sheet.IconMade(part))} pictures still not made after {frames} frames");
        else
            Log($"  pictures made ahead within {frames} frames");
        Check(job, level, "start", strip: true);
        if (stressed)
            yield return Stress(job, level);
    }

    void Presence(string job, Level level)
    {
        // This loop compares the data with the bench, the next one looks at what the bench really
        // holds.
        foreach (var part in level.data.parts)
        {
            // A small part may ride on another, as a piece of it.
            if (!level.parts.Exists(live => live.Id == part.id) && level.device.FindDeep(part.id) == null)
                Fail($"FAIL {job}: part {part.id} of the data is not on the bench (its node missing in the model)");
        }
        foreach (var part in level.parts)
        {
            // Comes first, since the checks below all ask the object.
            if (!part.obj.Alive)
            {
                Fail($"FAIL {job}: part {part} has no object");
                continue;
            }
            if (!part.obj.ActiveInScene)
                Fail($"FAIL {job}: part {part} is inactive");
            // Inactive renderers are fetched too, so that the message can tell a part without
            // renderers from one whose renderers are all off.
            List<MeshRenderer> all = part.obj.AllUnder<MeshRenderer>(inactiveToo: true), drawn = all.FindAll(IsDrawn);
            // One box around all that is drawn. With nothing drawn it stays empty, so the count is
            // tested before the size.
            var size = drawn.Aggregate(Bounds.Empty, (box, renderer) => box.With(renderer.Bounds)).Size;
            if (drawn.Count == 0)
                Fail($"FAIL {job}: part {part}{(part.screw ? " (screw)" : "")} has nothing drawn ({all.Count} renderers, none enabled " +
                    $"with a mesh)");
            else if (size.Length() < LeastSize)
                Fail($"FAIL {job}: part {part} is of no size ({size})");
        }

        // The pattern on Mesh.VertexCount also turns down a renderer without a mesh. One material
        // that isn't null is enough.
        static bool IsDrawn(MeshRenderer renderer) =>
            renderer is { Active: true, ForcedOff: false, Mesh.VertexCount: > 0 }
            && Array.Exists(renderer.Materials, material => material != null);
    }

    void Check(string job, Level level, string when, bool strip = false)
    {
        string line = $"  {when}:";
        var pictures = new List<(Texture picture, bool isEmpty)>();
        foreach (var part in Pictured(level))
        {
            // Must be asked before IconNow, which makes a missing picture and would hide that it
            // was missing.
            bool made = flow.sheet.IconMade(part);
            var picture = flow.sheet.IconNow(part);
            var (covered, brightness) = Measure(part, picture);
            pictures.Add((picture, covered < LeastPixels));
            if (!made)
                Fail($"FAIL {job} [{when}]: part {part} had no picture (made now: {covered} px)");
            // An empty picture has brightness 0, so the else keeps it from being reported as black
            // as well.
            if (covered < LeastPixels)
                Fail($"FAIL {job} [{when}]: part {part}'s picture is empty ({covered} covered px)");
            else if (brightness < Black)
                Fail($"FAIL {job} [{when}]: part {part}'s picture is black (brightness {brightness:0.000})");
            line += $" {part}={covered}";
        }
        Log(line);
        // Without pictures the strip would have no rows and a height of 0.
        if (strip && pictures.Count > 0)
            SaveStrip($"iconsheet_job{level.index + 1:00}_{level.data.key}_{when}", pictures);
    }

    /// <summary>A token that stands in for a picture covers nothing.</summary>
    (int covered, double brightness) Measure(Part part, Texture picture)
    {
        if (flow.sheet.IconMissed(part))
            return (0, 0);
        int covered = 0;
        double sum = 0;
        var pixels = picture.Pixels;
        // Four bytes a pixel, alpha last. Dividing by 765, three times 255, brings the colours to
        // 0 to 1: 255, 128 and 0 give 0.5. Only covered pixels enter the mean, and with none the
        // result is 0 instead of 0 / 0.
        for (int at = 0; at < pixels.Length; at += 4)
        {
            if (pixels[at + 3] <= Solid)
                continue;
            covered++;
            sum += (pixels[at] + pixels[at + 1] + pixels[at + 2]) / 765.0;
        }
        return (covered, covered == 0 ? 0 : sum / covered);
    }

    /// <summary>
    /// Measures the textures that the rows really show, where Check asks the sheet for each part's
    /// picture. The sheet has to be open.
    /// </summary>
    void CheckRows(string job, Level level, string when)
    {
        if (flow.sheet.ListContent is not { } list)
        {
            Fail($"FAIL {job} [{when}]: the sheet's list is not drawn");
            return;
        }
        int rows = 0, without = 0;
        foreach (var row in list.Node.Children)
        {
            // Rows are matched by name, "li " and the part's text. Those of no part, or without a
            // picture element, are passed over and not counted.
            var part = level.parts.Find(part => row.Name == "li " + part);
            if (part == null || row.Find("ic")?.Get<Picture>() is not { } shown)
                continue;
            rows++;
            // A destroyed texture becomes null here, so its pixels are not read and the row counts
            // as having none.
            var picture = shown.Texture.IfAlive();
            int covered = picture == null ? 0 : Measure(part, picture).covered;
            if (covered >= LeastPixels)
                continue;
            without++;
            Fail($"FAIL {job} [{when}]: row {row.Name} shows {(picture == null ? "no texture" : $"an empty picture ({covered} px)")}");
        }
        Log($"  [{when}] sheet open: {rows} rows, {without} without a picture");
    }
}
