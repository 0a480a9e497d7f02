/*
 * Answers for Windows and Linux what the signal interface asks: process id and age, free disk
 * space, network and low memory. Low memory is both a value to read and an event, and the event is
 * made by reading that value every few seconds from the frame callback. That callback is attached
 * with the first listener and detached with the last. Readings that fail become null, or no
 * network, instead of an exception.
 */
using System.Buffers.Text;
using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Tarvik.Analytics;

/// <summary>What a desktop knows of itself: its process, its disk, its memory, and whether there is a network.</summary>
/// <param name="memoryInfo">Where Linux tells of its memory.</param>
public sealed class DesktopSignalSource(string memoryInfo = "/proc/meminfo") : IDeviceSignalSource
{
    /// <summary>Memory is low when less than this share of it is left.</summary>
    const int LowShare = 20;

    const double WatchSeconds = 5;

    /// <summary>
    /// Opened once and kept, since each poll reads the same handle again. Null where the system
    /// isn't Linux or the file can't be opened.
    /// </summary>
    readonly SafeFileHandle? memory = OpenMemoryInfo(memoryInfo);
    Action? lowMemory;
    bool wasLow;
    double nextWatch;

    /// <summary>No desktop tells it by itself, so it is watched while somebody listens.</summary>
    public event Action? LowMemory
    {
        add
        {
            // Checked before the listener is added, so that only the first one attaches the
            // callback; remove checks afterwards, for the last.
            if (lowMemory == null)
                App.FrameBegan += WatchMemory;
            lowMemory += value;
        }
        remove
        {
            lowMemory -= value;
            if (lowMemory == null)
                App.FrameBegan -= WatchMemory;
        }
    }

    public int? ProcessId => Environment.ProcessId;
    public long? MsSinceProcessStart => (long)(Clock.SinceProcessStart * 1000);
    /// <summary>
    /// Only the storage is known here. A failed read gives -1, which StorageBucket turns into null.
    /// </summary>
    public DisplayReading? Display => new DisplayReading(null, null, null, DeviceSignalMaps.StorageBucket(FreeBytes()));
    /// <summary>
    /// The check doesn't tell the kind of network, so any that is available counts as Local.
    /// </summary>
    public NetworkReachability Reachability => HasNetwork() ? NetworkReachability.Local : NetworkReachability.None;

    // Polled in play, so neither way leaves garbage.
    public bool? SystemLowMemory => OperatingSystem.IsWindows() ? WindowsIsLow() : LinuxIsLow();

    static SafeFileHandle? OpenMemoryInfo(string path)
    {
        try
        {
            return OperatingSystem.IsLinux() ? File.OpenHandle(path, share: FileShare.ReadWrite) : null;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    static bool HasNetwork()
    {
        try
        {
            return NetworkInterface.GetIsNetworkAvailable();
        }
        catch (NetworkInformationException)
        {
            return false;
        }
    }

    static long FreeBytes()
    {
        try
        {
            string folder = Files.DataFolder;
            // On Windows DriveInfo wants the drive, so the folder is cut down to its root;
            // elsewhere it takes the path itself.
            return new DriveInfo(OperatingSystem.IsWindows() ? Path.GetPathRoot(folder)! : folder).AvailableFreeSpace;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return -1;
        }
    }

    static bool? WindowsIsLow()
    {
        // Windows refuses the call unless Length holds the struct's size.
        var status = new MemoryStatus { Length = (uint)Marshal.SizeOf<MemoryStatus>() };
        // 100 - 100 / 20 = 95, so memory is low from a load of 96 percent. A failed call gives
        // null.
        return GlobalMemoryStatusEx(ref status) ? status.LoadPercent > 100 - 100 / LowShare : null;
    }

    /// <summary>
    /// Finds the name and parses the digits after its spaces: "MemAvailable:   812345 kB" gives
    /// 812345. Null if the name or number is missing.
    /// </summary>
    static long? Kilobytes(ReadOnlySpan<byte> lines, ReadOnlySpan<byte> name)
    {
        int at = lines.IndexOf(name);
        return at >= 0 && Utf8Parser.TryParse(lines[(at + name.Length)..].TrimStart((byte)' '), out long number, out _) ? number : null;
    }

    [DllImport("kernel32")]
    static extern bool GlobalMemoryStatusEx(ref MemoryStatus status);

    void WatchMemory()
    {
        if (Clock.Real < nextWatch)
            return;
        nextWatch = Clock.Real + WatchSeconds;
        bool isLow = SystemLowMemory == true;
        // Raised only on the step from not low to low, so a lasting shortage is told once. An
        // unknown state counts as not low.
        if (isLow && !wasLow)
            lowMemory?.Invoke();
        wasLow = isLow;
    }

    bool? LinuxIsLow()
    {
        if (memory is null)
            return null;
        // Both lines stand at the top of the file, so its first 256 bytes are enough, and the
        // stack buffer leaves no garbage.
        Span<byte> text = stackalloc byte[256];
        ReadOnlySpan<byte> lines = text[..RandomAccess.Read(memory, text, 0)];
        // Low below a twentieth: with 16,000,000 kB in total, under 800,000 kB available. If
        // either number is missing, the comparison is false.
        return Kilobytes(lines, "MemAvailable:"u8) * LowShare < Kilobytes(lines, "MemTotal:"u8);
    }

    /// <summary>
    /// Passed straight to kernel32, so the order and sizes of the fields must stay as they are.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    struct MemoryStatus
    {
        public uint Length;
        public uint LoadPercent;
        public ulong TotalPhysical, FreePhysical, TotalPageFile, FreePageFile, TotalVirtual, FreeVirtual, FreeExtendedVirtual;
    }
}
