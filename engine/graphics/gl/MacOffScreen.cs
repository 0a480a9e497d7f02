/*
 * Loads the system's OpenGL library, makes a 4.1 core context without a window current on the
 * calling thread, and returns a GL that looks up its calls in that same library, or null if any
 * step fails.
 */
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A context without a window on macOS, which lets only a process's first thread open windows: never that of a test.</summary>
static class MacOffScreen
{
    const string Framework = "/System/Library/Frameworks/OpenGL.framework/OpenGL";
    /// <summary>
    /// Profile takes the value after it, AlsoCardsWithoutDisplay stands alone, and End must close
    /// the list.
    /// </summary>
    const int Profile = 99, Core41 = 0x4100, AlsoCardsWithoutDisplay = 96, End = 0;

    public static GL? Open()
    {
        if (!NativeLibrary.TryLoad(Framework, out nint library)
            || CGLChoosePixelFormat([Profile, Core41, AlsoCardsWithoutDisplay, End], out nint format, out _) != 0 || format == 0)
            return null;
        // The context is made current only if it could be created; the format is released either
        // way.
        bool made = CGLCreateContext(format, 0, out nint context) == 0 && CGLSetCurrentContext(context) == 0;
        CGLReleasePixelFormat(format);
        return made ? GL.GetApi(name => NativeLibrary.TryGetExport(library, name, out nint call) ? call : 0) : null;
    }

    [DllImport(Framework)]
    static extern int CGLChoosePixelFormat(int[] wishes, out nint format, out int screens);

    [DllImport(Framework)]
    static extern void CGLReleasePixelFormat(nint format);

    [DllImport(Framework)]
    static extern int CGLCreateContext(nint format, nint sharedWith, out nint context);

    [DllImport(Framework)]
    static extern int CGLSetCurrentContext(nint context);
}
