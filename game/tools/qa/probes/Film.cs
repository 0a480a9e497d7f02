namespace Velmora.Tools;

/// <summary>Pictures of the screen with their times in ms, and the sheets on which they lie side by side at half their size.</summary>
public sealed class Film
{
    readonly List<(float ms, Texture picture)> frames = [];

    public int Count => frames.Count;

    /// <summary>The frame as it is, if anything can be drawn.</summary>
    public void Take(float ms)
    {
        if (Gpu.Start())
            frames.Add((ms, Display.Capture()));
    }

    /// <summary>As <see cref="Take"/>, but at half the size from the start: many fit into memory.</summary>
    public void TakeSmall(float ms)
    {
        if (!Gpu.Start())
            return;
        var whole = Display.Capture();
        frames.Add((ms, Half(whole)));
        whole.Destroy();
    }

    public void Clear()
    {
        frames.ForEach(frame => frame.picture.Destroy());
        frames.Clear();
    }

    /// <summary>Each picture as a file that its time names.</summary>
    public void SaveFrames(string folder)
    {
        Directory.CreateDirectory(folder);
        foreach (var (ms, picture) in frames)
            File.WriteAllBytes(Path.Join(folder, $"{ms:00000}ms.png"), picture.EncodePng());
    }

    /// <summary>Every second picture, eight a row, on one sheet.</summary>
    /// <returns>The times of those on it.</returns>
    public List<float> SaveSheet(string file, int most = int.MaxValue)
    {
        List<(float ms, Texture picture)> shown = [.. frames.Where((_, i) => i % 2 == 0).Take(most)];
        if (shown.Count == 0)
            return [];
        var small = shown.ConvertAll(frame => Half(frame.picture));
        SaveSheet(file, small, 8, (small.Count + 7) / 8, 30);
        small.ForEach(picture => picture.Destroy());
        return shown.ConvertAll(frame => frame.ms);
    }

    /// <summary>All pictures as they are, eighteen a sheet.</summary>
    /// <returns>Each one's sheet, place on it and time.</returns>
    public List<(int sheet, int place, float ms)> SaveSheets(Func<int, string> file)
    {
        const int Across = 6, Down = 3;
        for (int sheet = 0; sheet * Across * Down < frames.Count; sheet++)
        {
            SaveSheet(file(sheet), [.. frames.Skip(sheet * Across * Down).Take(Across * Down).Select(frame => frame.picture)], Across, Down, 40);
        }
        return [.. frames.Select((frame, i) => (i / (Across * Down), i % (Across * Down), frame.ms))];
    }

    static void SaveSheet(string file, List<Texture> tiles, int columns, int rows, byte ground)
    {
        var (width, height) = (tiles[0].Width, tiles[0].Height);
        var sheet = new Texture(width * columns, height * rows);
        var pixels = sheet.Edit();
        pixels.Fill(ground);
        for (int i = 3; i < pixels.Length; i += 4)
            pixels[i] = 255;
        for (int i = 0; i < tiles.Count; i++)
        {
            // A window that changed its size meanwhile leaves tiles of another one.
            int across = Math.Min(width, tiles[i].Width) * 4;
            for (int y = 0; y < Math.Min(height, tiles[i].Height); y++)
            {
                int target = (((rows - 1 - i / columns) * height + y) * sheet.Width + i % columns * width) * 4;
                tiles[i].Pixels.Slice(y * tiles[i].Width * 4, across).CopyTo(pixels[target..]);
            }
        }
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, sheet.EncodePng(opaque: true));
        sheet.Destroy();
    }

    /// <summary>Every second pixel of every second row, so that small lines stay as sharp as they were.</summary>
    static Texture Half(Texture whole)
    {
        var half = new Texture(whole.Width / 2, whole.Height / 2);
        var from = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(whole.Pixels);
        var to = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(half.Edit());
        for (int y = 0; y < half.Height; y++)
        {
            for (int x = 0; x < half.Width; x++)
                to[y * half.Width + x] = from[2 * y * whole.Width + 2 * x];
        }
        return half;
    }
}
