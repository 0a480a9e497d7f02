using Testing;
using Velmora.Base;
using Velmora.Device;

namespace TermCheck;

/// <summary>The English texts of devices, each under the device in whose language table the game looks it up.</summary>
public static class DeviceTexts
{
    /// <summary>
    /// Of every job, by the game's own loaders. A device that is built on another's model keeps its customer's words in that one's
    /// table, and may well have its parts in its own.
    /// </summary>
    public static SortedDictionary<string, List<string>> OfTheGame()
    {
        var texts = new SortedDictionary<string, List<string>>(StringComparer.Ordinal);
        Rig.Run(() =>
        {
            foreach (var job in JobInfo.All)
            {
                foreach (var (device, text) in OfStory(job).Concat(OfDevice(job.key!)))
                {
                    if (!texts.TryGetValue(device!, out var its))
                        texts[device!] = its = [];
                    if (!string.IsNullOrEmpty(text) && !its.Contains(text))
                        its.Add(text);
                }
            }
        });
        return texts;
    }

    static IEnumerable<(string? Device, string? Text)> OfStory(JobInfo job)
    {
        Words?[] words = [JobInfo.TicketWords(job.key), job.device, job.name];
        return words.OfType<Words>().Select(some => (some.dev, some.en))
            .Concat(job.open.Concat(job.after).Select(line => (line.dev, line.en)));
    }

    static IEnumerable<(string? Device, string? Text)> OfDevice(string key)
    {
        var device = DeviceLoader.Load(key) ?? throw new InvalidDataException($"The device {key} can't be loaded.");
        device.Unload();
        var data = device.data;
        var faults = LevelPlan.For(key)?.tasks.Select(task => task.fault) ?? [];
        return new[] { data.name, data.tip }
            .Concat(data.parts.SelectMany(part => new[] { part.name, part.breaks, part.found?.en, part.found?.noteEn }))
            .Concat(faults)
            .Select(text => ((string?)data.AssetKey, text));
    }
}
