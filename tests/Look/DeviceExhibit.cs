namespace Look;

/// <summary>A scene that there is for every device, named after it: "mat-bellclock".</summary>
abstract class DeviceExhibit<T>(string kind) : Exhibit where T : DeviceExhibit<T>, new()
{
    public override string Name => $"{kind}-{Key}";

    public override IEnumerable<Exhibit> Variants => GameLevels.Keys.Select(static key => new T { Key = key });

    protected string Key { get; private init; } = "";
}
