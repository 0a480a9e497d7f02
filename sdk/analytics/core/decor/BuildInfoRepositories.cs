namespace Tarvik.Analytics;

public sealed class SdkVersionInfoRepository : IZCustomInfoRepository
{
    const string KEY = "sdkVersion";

    public FieldMap GetInfo() => new() { [KEY] = "1.8.4" };
}

/// <summary>Marks the records of a developer's build, so that they aren't taken for a player's.</summary>
public sealed class TestFlagInfoRepository : IZCustomInfoRepository
{
    const string KEY_IS_TEST = "isTest";
    const string KEY_TEST_SOURCE = "testSource";

    public static bool IsTestBuild => Source is not null;

    public static string? Source =>
#if DEBUG
        "dev_build";
#else
        null;
#endif

    public FieldMap GetInfo() => Source is { } source ? new() { [KEY_IS_TEST] = true, [KEY_TEST_SOURCE] = source } : [];
}
