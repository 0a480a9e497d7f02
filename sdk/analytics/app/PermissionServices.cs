namespace Tarvik.Analytics;

public sealed class PermissionLogService : MySingleton<PermissionLogService>
{
    /// <summary>True when the value was new, and so was told.</summary>
    public bool ReportPermission(PermissionType type, string? value, int? currentLevel = null, FieldMap? extraMeta = null) => false;
}

public sealed class PermissionAutoReadService : MySingleton<PermissionAutoReadService>
{
    public (string? push, string? att) ReadNow() => default;
}
