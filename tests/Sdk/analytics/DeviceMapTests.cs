/*
 * Checks how raw device readings become the words and buckets that records carry, with null for
 * what isn't known. The mappings and the push resolver are plain functions, tested with tables and
 * without the Rig. The desktop source runs inside Rig.Run; it can be given the path of a memory
 * file, which the test rewrites while Rig.Seconds lets time pass.
 */
using Tarvik.Analytics;
using static Tarvik.Analytics.DeviceSignalMaps;

namespace SdkTests;

public class DeviceMapTests
{
    [Fact]
    public void APlatformsCodesBecomeWords()
    {
        // Codes 0 to 6 are Android's thermal states; 1 and 2 share "fair", 4 to 6 share
        // "critical", and 7 lies outside the range.
        Assert.Equal(["nominal", "fair", "fair", "serious", "critical", "critical", "critical", null], Enumerable.Range(0, 8)
            .Select(code => ThermalName(ThermalOrdinalFromAndroid(code))));
        Assert.Equal(["none", "ac", "usb", "wireless", "ac", null], new[] { 0, 1, 2, 4, 8, -1 }.Select(PlugFromAndroid));
        // The input is in tenths of a degree: 455 gives 45.5, while 100.5 and -40.5 are taken as
        // implausible and give null.
        Assert.Equal([45.5f, null, null, 0f], new[] { 455, 1005, -405, 0 }.Select(BatteryTempFromAndroid));
        // Rounds up to the next ten, so 0 is kept for real silence: 1 of 15 is 6.7 % and gives 10,
        // 14 of 15 is 93.3 % and gives 100. A maximum of 0 gives null instead of a division.
        Assert.Equal([0, 10, 100, 100, null, null],
            new[] { (0, 15), (1, 15), (14, 15), (15, 15), (3, 0), (-1, 5) }.Select(volume => VolumeBucket(volume.Item1, volume.Item2)));
        // With several outputs connected, bluetooth wins over wired and wired over the speaker,
        // whatever their place in the list.
        Assert.Equal(["wired", "bluetooth", "speaker", null], new int[][] { [2, 3], [3, 8], [2], [] }.Select(OutputFromAndroid));
        Assert.Equal([true, false, null], new[] { 300, 0, int.MaxValue }.Select(BoldFromAndroid));
        // A bucket includes its lower bound: exactly 1 GiB is already "1_5gb", one byte less is
        // "lt_1gb".
        Assert.Equal(["lt_1gb", "1_5gb", "gt_20gb", null], new[] { (1L << 30) - 1, 1L << 30, 20L << 30, -1 }.Select(StorageBucket));
    }

    /// <summary>
    /// With SDK 33, "not granted" alone is ambiguous: a rationale or an earlier request makes it
    /// "denied", a new installation "not_determined", and without either the answer stays null.
    /// With SDK 30 the enabled flag decides.
    /// </summary>
    [Theory]
    [InlineData(33, false, false, null, false, true, "not_determined")]
    [InlineData(33, false, false, null, false, null, null)]
    [InlineData(33, false, true, null, false, true, "denied")]
    [InlineData(33, false, false, null, true, true, "denied")]
    [InlineData(33, true, false, null, false, null, "granted")]
    [InlineData(30, null, null, false, false, null, "denied")]
    [InlineData(null, null, null, null, false, null, null)]
    public void ThePushPermissionsStateIsWorkedOut(int? sdk, bool? granted, bool? rationale, bool? enabled, bool asked, bool? newInstall,
        string? word) =>
        Assert.Equal(word,
            PushStatusResolver.Resolve(new PushPermissionReading(sdk, granted, rationale, enabled, null), asked, newInstall));

    [Fact]
    public void ADesktopTellsWhatItKnows() => Rig.Run(() =>
    {
        IDeviceSignalSource desktop = new DesktopSignalSource();
        Assert.Equal(Environment.ProcessId, desktop.ProcessId);
        Assert.True(desktop.MsSinceProcessStart > 0);
        Assert.NotNull(desktop.Display!.Value.StorageFreeBucket);
        Assert.True(!OperatingSystem.IsLinux() || desktop.SystemLowMemory is not null);
        Assert.Equal((null, null, null), (desktop.Audio, desktop.ThermalOrdinal, desktop.HistoricalExits(16)));
    });

    [Fact]
    public void ADesktopSaysWhenItRunsShortOfMemory() => Rig.Run(() =>
    {
        if (!OperatingSystem.IsLinux())
            return;
        string file = Files.InData("meminfo");
        Tell(available: 900);
        IDeviceSignalSource desktop = new DesktopSignalSource(file);
        int told = 0;
        desktop.LowMemory += Count;
        Rig.Seconds(11);
        Assert.Equal(0, told);
        // Once for each shortage.
        foreach (int available in new[] { 40, 30, 900, 40 })
        {
            Tell(available);
            // Each value must stay long enough for the source to read the file once, or a step of
            // the sequence would be missed.
            Rig.Seconds(6);
        }
        // 40 of 1000 kB begins a shortage, 30 continues it, 900 ends it and the second 40 begins
        // another, hence two.
        Assert.Equal(2, told);
        desktop.LowMemory -= Count;
        Tell(available: 900);
        Rig.Seconds(6);
        Tell(available: 40);
        Rig.Seconds(6);
        Assert.Equal(2, told);

        void Count() => told++;

        void Tell(int available) => File.WriteAllText(file, $"MemTotal: 1000 kB\nMemFree: 10 kB\nMemAvailable: {available} kB\n");
    });
}
