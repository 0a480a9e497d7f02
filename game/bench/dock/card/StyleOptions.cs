namespace Velmora.Bench;

/// <summary>All that the style card shows. The card keeps no state of the game: it is handed new options after every change.</summary>
public sealed class StyleOptions
{
    public PaintOptions? paint;
    public StickerOptions? sticker;

    /// <summary>"paint" or "sticker".</summary>
    public string tab = "paint";
    public int size = 1;

    internal PaintOptions? PaintShown => tab == "paint" ? paint : null;
    internal StickerOptions? StickersShown => tab == "sticker" ? sticker : null;
}

public sealed class PaintOptions
{
    public List<Swatch> swatches = [];

    /// <summary>Places among the swatches; -1 for none.</summary>
    public int want = -1, selected = -1;

    /// <summary>The words for the wanted colour and for what is to be painted; either may be empty.</summary>
    public string wantName = "", face = "";

    /// <summary>No other part takes paint.</summary>
    public bool onePart;

    /// <summary>Most of what is painted has another colour than the wanted one.</summary>
    public bool isOff;

    /// <summary>A first stroke was made; enough is painted.</summary>
    public bool started, canDone;
    public bool done;
}

public sealed record Swatch(string css, string name)
{
    /// <summary>Its finish; 0 is plain.</summary>
    public int fx;

    /// <summary>It fulfils the wish.</summary>
    public bool isAsked;
}

public sealed class StickerOptions
{
    /// <summary>The word for where they go; may be empty.</summary>
    public string face = "";
    public int count;
    public List<StickerPackOption> packs = [];
    public string pack = "gadgets";
    public bool done, canDone;

    /// <summary>In percent.</summary>
    public float scale = 100;

    /// <summary>The shop has further packs.</summary>
    public bool more;

    /// <summary>The stickers of the pack that is open.</summary>
    public List<string> Ids => packs.Find(one => one.key == pack)?.ids ?? [];
}

public sealed class StickerPackOption
{
    public string key = "", icon = "";
    public List<string> ids = [];
}
