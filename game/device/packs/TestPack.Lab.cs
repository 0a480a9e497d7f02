using Newtonsoft.Json;

namespace Velmora.Device;

// The tool lab: single parts, each with one kind of work. It is a pack made from a list of its own.
public static partial class TestPack
{
    const string LabList = "ToolLab", Paint = "paint", Sticker = "sticker", LabFace = "+y";

    /// <summary>One tool's entries in the lab's pack.</summary>
    public sealed record LabTool(string tool, string vi, string en, int first, int count)
    {
        public string Name => Lang.Tr(vi, en);
    }

    /// <summary>The list as it is written: a tool, and the parts to try it on.</summary>
    public sealed record LabFile(string tool, string vi, string en, List<LabPart> parts);

    /// <param name="key">The device.</param>
    /// <param name="part">The part's id.</param>
    /// <param name="name">The part, and the device, in words.</param>
    public sealed record LabPart(string key, string part, string name, string device, string shape, string shapeVi);

    public static IReadOnlyList<LabTool> LabTools { get; private set; } = [];

    /// <summary>Reads the list; also fills <see cref="LabTools"/>.</summary>
    public static Entry[] LabJobs()
    {
        List<Entry> jobs = [];
        List<LabTool> groups = [];
        try
        {
            foreach (var file in JsonConvert.DeserializeObject<List<LabFile>>(Resources.Text(LabList) ?? "[]") ?? [])
            {
                groups.Add(new LabTool(file.tool, file.vi, file.en, jobs.Count, file.parts.Count));
                jobs.AddRange(file.parts.Select(part => EntryFor(file, part)));
            }
        }
        catch (Exception fault)
        {
            Log.Warn($"[lab] {LabList}.json unreadable: {fault.Message}");
        }
        LabTools = groups;
        return [.. jobs];
    }

    static Entry EntryFor(LabFile file, LabPart part) => new(part.key, part.name, part.name)
    {
        tagVi = $"{file.vi} · {part.shapeVi}",
        tagEn = $"{file.en} · {part.shape}",
        tools = file.tool is Paint or Sticker ? null : $"{part.part}:{file.tool}",
        labPart = part.part,
        labTool = file.tool,
        labShapeVi = part.shapeVi,
        labDevice = part.device,
    };

    /// <summary>Leaves of a device's record the one part, with nothing to do to it but the entry's work.</summary>
    public static void PrepareLab(LoadedDevice? device, Entry entry)
    {
        if (device?.data is not { } data)
            return;
        data.parts.RemoveAll(part => part.id != entry.labPart);
        data.parts.ForEach(part => part.after.Clear());

        var job = data.game ??= new JobState();
        (job.repairs, job.paint, job.sticker, job.innerOffset, job.radius) = ([], [], [], null, 0);
        foreach (var live in job.parts)
            (live.broken, live.dirt) = (false, null);
        if (entry.labTool == Paint)
        {
            job.paint.Add(new PaintRequest
            {
                part = entry.labPart,
                color = "#5ab9f6",
                nameEn = "sky blue",
                nameVi = "xanh da trời",
                face = LabFace,
                whole = true,
            });
        }
        else if (entry.labTool == Sticker)
        {
            job.sticker.Add(new StickerRequest { part = entry.labPart, face = LabFace });
        }
    }
}
