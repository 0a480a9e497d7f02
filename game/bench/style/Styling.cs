using Newtonsoft.Json.Linq;

namespace Velmora.Bench;

/// <summary>Paint and stickers. There is nothing to paint with yet, so every wish counts as fulfilled.</summary>
public sealed class Styling(Level level) : Topic(level)
{
    /// <summary>One paint of the palette; <c>hex</c> is 0xRRGGBB.</summary>
    public sealed record Paint(int hex, string css, string name, int baseIx)
    {
        public Vector4 fx;
        public string? vi;
    }

    public static readonly PropertyId StickerId = "_Sticker";

    public static readonly Paint[] BasePaints =
    [
        new(0xe5484d, "#e5484d", "cherry red", 0),
        new(0x3b82f6, "#3b82f6", "sky blue", 1),
        new(0xf5c518, "#f5c518", "sunny yellow", 2),
        new(0x30a46c, "#30a46c", "mint green", 3),
        new(0x8e4ec6, "#8e4ec6", "grape purple", 4),
        new(0xf97316, "#f97316", "tangerine", 5),
        new(0xf4a6c6, "#f4a6c6", "bubblegum pink", 6),
        new(0x2b2d33, "#2b2d33", "midnight black", 7),
        new(0xf4f1ea, "#f4f1ea", "milk white", 8),
    ];

    /// <summary>Set by the flow.</summary>
    public static Action? OpenStickerShop, OpenPaintShop;

    public static Paint[] palette = BasePaints;
    public static Paint[] PAINTS => palette;

    /// <summary>Places in the palette: the paint that the customer wants and the one that the player picked; -1 for none.</summary>
    public int paintWantIx { get; internal set; } = -1;
    public int paintPick { get; private set; } = -1;

    /// <summary>The wanted colour's name when the coat came out in another.</summary>
    public string wrongPaint { get; private set; } = "";
    public Economy.Ask paintAsk { get; private set; }
    public Economy.Ask stickerAsk { get; private set; }

    public Part? stylePart { get; private set; }
    public bool paintHasP { get; private set; }
    public bool coatFinishing { get; private set; }

    /// <summary>The sticker under the finger.</summary>
    public Node? stickerDrag { get; private set; }

    /// <summary>Stage units a second of the paint brush.</summary>
    public float paintSwishSpeed { get; private set; }

    /// <summary>From the finger to the sticker that it holds.</summary>
    public static Vector2 StickerOffset => Input.Lift(new Vector2(0, -46));

    public int PlacedStickers => 0;
    public int StickerCount => 0;
    public bool StickerDragOk => false;
    public bool StyleBusy => false;
    public bool paintCanDone => false;
    public static bool OldPaintFace => Switches.Has("-oldpaintface");
    public static bool OldStyleFrame => Switches.Has("-oldstyleframe");

    public static bool StickerByPart => !PaintCoat.Legacy;

    static Styling() => App.Stopped += () => (palette, OpenStickerShop, OpenPaintShop) = (BasePaints, null, null);

    /// <summary>A side's word, for use inside another text.</summary>
    public static string FaceWord(string? f) => f switch
    {
        "+y" => Lang.Word("Paint/Back", "back"),
        "-y" => Lang.Word("Paint/Front", "front"),
        "+x" => Lang.Word("Paint/Right_Side", "right side"),
        "-x" => Lang.Word("Paint/Left_Side", "left side"),
        "+z" => Lang.Word("Paint/Bottom_Edge", "bottom edge"),
        _ => Lang.Word("Paint/Top_Edge", "top edge"),
    };

    public TweenTask StyleStep()
    {
        level.phase = Phase.Style;
        GrantStyleWishes();
        paintAsk = level.parts.Exists(part => part.paintWant) ? Economy.Ask.Right : Economy.Ask.None;
        stickerAsk = level.parts.Exists(part => part.stickerWant) ? Economy.Ask.Right : Economy.Ask.None;
        return level.Finish();
    }

    public void TickPaint(float dt) { }

    public bool PaintLoaded() => false;

    public void BeginStroke()
    {
        stylePart?.coat?.Lift();
        paintHasP = false;
    }

    public void PaintAt(float x, float y, bool streak, bool place) { }

    public void PaintPath(float x, float y) { }

    public void PaintFlush() { }

    public void PaintLiftFinish() { }

    public void PeelAt(float x, float y) { }

    public List<Vector2> DryScreenPoints() => [];

    /// <summary>Whether a sticker held by a finger at this stage point would stick, and on the asked side.</summary>
    public (bool placeable, bool wanted) StickerProbe(float x, float y) => (false, false);

    public void AutoPickColor(int index) { }

    public void AutoTurnToDry() { }

    public void AutoFinishPaint() { }

    public void AutoStickerDone() { }

    public void LoadJob(JToken job)
    {
        wrongPaint = (string?)job["wrongPaint"] ?? "";
        paintPick = (int?)job["paintPick"] ?? -1;
        paintAsk = (Economy.Ask)((int?)job["paintAsk"] ?? 0);
        stickerAsk = (Economy.Ask)((int?)job["stickerAsk"] ?? 0);
    }

    public JArray SavePaint() => [];

    public void LoadPaint(JToken all) { }

    public JArray SaveStickers() => [];

    public void LoadStickers(JToken all) { }

    public void ShowStyleWish()
    {
        if (!level.parts.Exists(part => part.paintWant && !part.painted))
        {
            hud.SetWant(level.parts.Exists(part => part.stickerWant && !part.stuck), sticker: true, null);
            return;
        }
        var chosen = level.phase == Phase.Style && paintWantIx >= 0;
        hud.SetWant(true, sticker: false, chosen && Colour.TryParse(PAINTS[paintWantIx].css, out var colour) ? colour : null);
    }

    public void MarkStyleWishes()
    {
        foreach (var wish in level.data.game?.paint ?? [])
        {
            if (!string.IsNullOrEmpty(level.plan?.paintPart))
                wish.part = level.plan.paintPart;
            level.byId.GetValueOrDefault(wish.part ?? "")?.paintWant = true;
        }
        foreach (var wish in level.data.game?.sticker ?? [])
            level.byId.GetValueOrDefault(wish.part ?? "")?.stickerWant = true;
    }

    public void GrantStyleWishes()
    {
        foreach (var part in level.parts)
        {
            part.painted |= part.paintWant;
            part.stuck |= part.stickerWant;
        }
    }
}
