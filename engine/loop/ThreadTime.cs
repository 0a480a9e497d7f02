using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// The processor time that the calling thread has used. Unlike the wall clock it stands still while other programs have the processor, so
/// a limit on it cuts off what never ends, and never what merely had to wait.
/// </summary>
public static partial class ThreadTime
{
    const int ThreadOnLinux = 3, ThreadOnMac = 16;

    public static TimeSpan Now
    {
        get
        {
            if (OperatingSystem.IsWindows())
                return GetThreadTimes(GetCurrentThread(), out _, out _, out long system, out long user)
                    ? new TimeSpan(system + user) : Wall;
            return clock_gettime(OperatingSystem.IsMacOS() ? ThreadOnMac : ThreadOnLinux, out var now) == 0
                ? TimeSpan.FromSeconds(now.Seconds) + TimeSpan.FromMicroseconds(now.Nanoseconds / 1000.0)
                : Wall;
        }
    }

    static TimeSpan Wall => Stopwatch.GetElapsedTime(0);

    struct Moment
    {
        public nint Seconds, Nanoseconds;
    }

    [LibraryImport("libc")]
    private static partial int clock_gettime(int clock, out Moment now);

    [LibraryImport("kernel32")]
    private static partial nint GetCurrentThread();

    [LibraryImport("kernel32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool GetThreadTimes(nint thread, out long created, out long ended, out long system, out long user);
}
