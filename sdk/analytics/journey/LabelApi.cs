namespace Tarvik.Analytics;

/// <summary>Keys and values by which the platform groups what it knows.</summary>
public sealed class ZLabelApi(LabelLogService labels, EntityLabelService entities)
{
    public void User(string labelKey, object? value) => labels.LabelUser(labelKey, value);

    public void Session(string labelKey, object? value) => labels.LabelSession(labelKey, value);

    public void LevelPlayTurn(string labelKey, object? value) => labels.LabelLevelPlayTurn(labelKey, value);

    public void AdView(AdType type, string labelKey, object? value) => labels.LabelAdView(type, labelKey, value);

    /// <summary>Kept, and told with the records of that level.</summary>
    public void Level(int levelId, string labelKey, object? value) => entities.Set(LabelEntityKind.Level, $"{levelId}", labelKey, value);
}

public sealed class LabelLogService : MySingleton<LabelLogService>
{
    public void LabelUser(string labelKey, object? value) { }

    public void LabelSession(string labelKey, object? value) { }

    public void LabelLevelPlayTurn(string labelKey, object? value) { }

    public void LabelAdView(AdType type, string labelKey, object? value) { }
}
