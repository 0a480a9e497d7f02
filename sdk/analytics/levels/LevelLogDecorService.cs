namespace Tarvik.Analytics;

/// <summary>Completes each level record: its turn, its times, its labels and how often the level was played.</summary>
public sealed class LevelLogDecorService : MySingleton<LevelLogDecorService>;
