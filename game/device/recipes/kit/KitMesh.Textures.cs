using System.Globalization;

namespace Velmora.Device;

partial class KitMesh
{
    const int LabelWidth = 256;

    /// <summary>In pixels. What would be taller is stored squeezed, and looks the same on its plane.</summary>
    const int TallestLabel = 512;

    [Lasts(As.Cache)] static readonly TexCache labels = new(256);
    [Lasts(As.Cache)] static readonly TexCache boards = new(16);

    public static void ClearTextures()
    {
        labels.Clear();
        boards.Clear();
    }

    /// <summary>A text in the middle of a plane of w by l, as large as fits. <see cref="KitCanvas.Css"/> reads the colours.</summary>
    public static Texture LabelTex(string? text, float w, float l, string? color, string? bg, int weight)
    {
        string shown = Cut(text ?? "", 40);
        string key = string.Create(CultureInfo.InvariantCulture, $"{shown}|{w:0.###}|{l:0.###}|{color}|{bg}|{weight}");
        // A letter alone on a key is still drawn several times as fine as those of a line. A keyboard has dozens.
        int pixels = shown.Length == 1 && w < 1 ? LabelWidth / 2 : LabelWidth;
        return labels.Get(key, () => Draw("kit.label." + shown, w, l, pixels, (canvas, width, height) =>
        {
            if (!string.IsNullOrEmpty(bg))
                canvas.FillRoundRect(1, 1, width - 2, height - 2, MathF.Min(height, width) * 0.18f, KitCanvas.Css(bg, Colour.Black));
            float size = 0.62f * height, most = 0.9f * width, measured = KitCanvas.Measure(shown, size, weight);
            if (measured > most)
                size *= most / measured;
            var ink = KitCanvas.Css(color, new(0.91f, 0.89f, 0.85f));
            canvas.Text(shown, width / 2f, height / 2f + 0.04f * size, size, ink, weight, "center", "middle");
        }));
    }

    /// <summary>A picture for a plane of w by l. The key names everything that the drawing depends on.</summary>
    /// <param name="draw">Gets the canvas with its width and height.</param>
    /// <param name="px">The width in pixels.</param>
    public static Texture DecalTex(string key, float w, float l, Action<KitCanvas, int, int> draw, int px) =>
        labels.Get(key, () => Draw("kit.decal", w, l, px, draw));

    /// <summary>The first characters of a text, without half of one at the end.</summary>
    public static string Cut(string text, int most) =>
        text.Length <= most ? text : text[..(char.IsHighSurrogate(text[most - 1]) ? most - 1 : most)];

    static Texture Draw(string name, float w, float l, int width, Action<KitCanvas, int, int> draw)
    {
        int height = Math.Max(16, Maths.RoundEven(l * width / w)), stored = Math.Min(height, TallestLabel);
        var canvas = new KitCanvas(width, stored);
        canvas.Scale(1, (float)stored / height);
        draw(canvas, width, height);
        return canvas.ToTexture(name);
    }

    /// <summary>Keeps the textures used last, and destroys those that fall out. What shows one of them is then made again.</summary>
    public sealed class TexCache(int cap)
    {
        readonly Dictionary<string, LinkedListNode<(string Key, Texture Texture)>> map = [];

        /// <summary>The latest used first.</summary>
        readonly LinkedList<(string Key, Texture Texture)> order = [];

        public Texture Get(string key, Func<Texture> make)
        {
            if (map.TryGetValue(key, out var node))
            {
                order.Remove(node);
                if (node.Value.Texture.Alive)
                {
                    order.AddFirst(node);
                    return node.Value.Texture;
                }
                map.Remove(key);
            }
            var made = make();
            map[key] = order.AddFirst((key, made));
            while (order.Count > cap)
            {
                var (oldKey, old) = order.Last!.Value;
                order.RemoveLast();
                map.Remove(oldKey);
                old.Destroy();
            }
            return made;
        }

        public void KeepOnly(HashSet<Texture> wanted)
        {
            foreach (var node in map.Values.Where(node => !wanted.Contains(node.Value.Texture)).ToArray())
            {
                order.Remove(node);
                map.Remove(node.Value.Key);
                node.Value.Texture.Destroy();
            }
        }

        public void Clear()
        {
            foreach (var (_, texture) in order)
                texture.Destroy();
            order.Clear();
            map.Clear();
        }
    }
}
