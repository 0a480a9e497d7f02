namespace Velmora.Device;

/// <summary>The devices that the developers' viewer pages through.</summary>
public sealed class DeviceCatalog
{
    public sealed class Entry
    {
        public int job;
        public required string key;

        /// <summary>A template for the viewer to copy.</summary>
        public required Node model;

        /// <summary>The device record's text.</summary>
        public required string json;
    }

    public List<Entry> entries = [];

    /// <summary>The keys of the level list, one a line.</summary>
    public string? levels;

    public int Count => entries.Count;

    public Entry? ByKey(string key) => entries.Find(entry => entry.key == key);
}
