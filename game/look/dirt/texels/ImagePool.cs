namespace Velmora.Look;

/// <summary>Working images of the usual size, kept from one layer for the next. Any thread may use it.</summary>
static class ImagePool
{
    const int MaxSpare = 24, Side = 256;

    static readonly Stack<CanvasImage> spare = [];

    static ImagePool() => App.Stopped += Empty;

    /// <summary>For when no layer will be made for a while: what lies here is large.</summary>
    public static void Empty()
    {
        lock (spare)
            spare.Clear();
    }

    /// <summary>Clear.</summary>
    public static CanvasImage Rent(int size)
    {
        lock (spare)
        {
            if (size != Side || !spare.TryPop(out var image))
                return new CanvasImage(size, size);
            image.Clear();
            return image;
        }
    }

    public static void Give(CanvasImage? image)
    {
        lock (spare)
        {
            if (image is { W: Side, H: Side } && spare.Count < MaxSpare)
                spare.Push(image);
        }
    }
}
