using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine;

/// <summary>The picture by which a task bar shows a window.</summary>
static unsafe class WindowIcon
{
    /// <summary>The system draws it smaller where it needs to.</summary>
    const int Size = 128;

    /// <param name="file">An icon file that holds this size. Windows knows it from the program itself, in every size.</param>
    public static void Put(SDL_Window* window, string file)
    {
        if (OperatingSystem.IsWindows())
            return;
        var picture = SDL_CreateSurface(Size, Size, SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888);
        using var icon = SKCodec.Create(file);
        if (icon?.GetPixels(new SKImageInfo(Size, Size, SKColorType.Bgra8888, SKAlphaType.Unpremul), picture->pixels) == SKCodecResult.Success)
            SDL_SetWindowIcon(window, picture);
        else
            Log.Warn($"[window] {file} holds no icon of {Size} pixels");
        SDL_DestroySurface(picture);
    }
}
