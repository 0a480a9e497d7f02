namespace Velmora.UIKit;

/// <summary>The sheet of named pictures for the dock, the style card and the toast, and the stickers.</summary>
public sealed class StyleArt
{
    public const string Path = "StyleArt";

    public readonly List<Piece> pieces = [];
    public readonly List<Sticker> stickers = [];

    static StyleArt? instance;

    static StyleArt()
    {
        Resources.AddPainter(Path, Shipped);
        App.Stopped += () => instance = null;
    }

    public static StyleArt? Instance
    {
        get => instance ??= Resources.Load<StyleArt>(Path);
        set => instance = value;
    }

    /// <summary>Makes the sheet before it is needed. Each picture is painted only when it is first shown.</summary>
    public static void LoadAhead() => _ = Instance;

    /// <summary>Lets workers paint what a tab of the style card will soon show, or the "meter" of the tools.</summary>
    public static void PaintAhead(string tab)
    {
        string[] kinds = tab == "meter" ? ["meter"] : tab == "paint" ? ["card", "swatch", "star", "done", "skip_paint", "more", "meter"]
            : ["card", "pack", "slider", "pill", "done_on", "skip", "more"];
        foreach (var piece in Instance?.pieces.Where(piece => Array.Exists(kinds, piece.name.StartsWith)) ?? [])
            piece.PaintAhead();
    }

    /// <summary>Of two pieces of one name, the later.</summary>
    public Piece? Get(string name) => pieces.FindLast(piece => piece.name == name);

    public Sticker? GetSticker(string? id) => id == null ? null : stickers.FindLast(sticker => sticker.id == id);

    static StyleArt Shipped()
    {
        var sheet = new StyleArt();
        sheet.pieces.AddRange([.. DockArt.Pieces, .. CardArt.Pieces]);
        sheet.stickers.AddRange(StickerPack.All.SelectMany(pack => pack.Stickers));
        return sheet;
    }

    /// <summary>A picture of w by h stage units whose body, the shape without its shadow, is bw by bh at (bx, by).</summary>
    public sealed class Piece(string name, UIKit.Piece art, float bw, float bh)
    {
        public readonly string name = name;
        public readonly float bx = art.Margin, by = art.Margin, bw = bw, bh = bh;
        public readonly float w = bw + 2 * art.Margin, h = bh + 2 * art.Margin;

        public Sprite sprite => art.Cut(bw, bh);

        public void PaintAhead() => art.CutAhead(bw, bh);
    }

    public sealed class Sticker(string id, string pack, string? name, Func<Sprite?> paint)
    {
        public readonly string id = id, pack = pack;
        public readonly string? name = name;

        readonly Lock painting = new();
        [Lasts(As.Cache)] Sprite? painted;

        /// <summary>Whoever asks while another thread paints it waits for that.</summary>
        public Sprite? sprite
        {
            get
            {
                lock (painting)
                    return painted = painted.IfAlive() ?? paint();
            }
        }

        public bool Painted => painted.Exists();
    }
}
