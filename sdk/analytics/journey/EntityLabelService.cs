namespace Tarvik.Analytics;

/// <summary>Keeps a bundle of labels for each level.</summary>
public sealed class EntityLabelService : MySingleton<EntityLabelService>
{
    public void Set(LabelEntityKind kind, string? entityId, string? labelKey, object? value) { }

    /// <summary>A label of the module's own, for which room is always left.</summary>
    public void SetRegistered(LabelEntityKind kind, string? entityId, string? labelKey, object? value) { }

    public FieldMap? BundleFor(LabelEntityKind kind, string? entityId) => null;
}
