namespace Velmora.Bench;

// The wish for stickers: which side to show for it, and Done.
public sealed partial class Sticking
{
    [Lasts(As.Cache)] static Texture? slotTex;

    /// <summary>When the light passes over the part that was asked for, next time.</summary>
    float lightAt;

    Part? stickerViewOf;
    string? stickerView;

    /// <summary>How many packs were owned when the card opened the shop; -1 while no new one is waited for.</summary>
    public int packsSeen = -1;

    /// <summary>How many packs the card has.</summary>
    int packsShown;

    /// <summary>The card names a part for the stickers, not a side.</summary>
    public static bool StickerByPart => !PaintCoat.Legacy;

    /// <summary>The pack that the card shows.</summary>
    public string stickerPack { get; private set; } = "chat";

    /// <summary>A white rounded square with a grey line just inside its soft edge.</summary>
    public static Texture SlotTex()
    {
        const int Side = 64;
        const float Corner = 0.22f, Soft = 0.08f;
        if (slotTex.Exists())
            return slotTex;
        slotTex = new Texture(Side, Side) { Name = "slot", Wrap = TextureWrap.Clamp };
        for (int i = 0; i < Side * Side; i++)
        {
            var beyond = Vector2.Abs(new Vector2(i % Side + 0.5f, i / Side + 0.5f) / Side - new Vector2(0.5f)) - new Vector2(0.5f - Corner);
            float outside = MathF.Min(MathF.Max(beyond.X, beyond.Y), 0) + Vector2.Max(beyond, Vector2.Zero).Length() - Corner;
            float grey = 1 - 0.35f * Maths.Clamp01(1 - MathF.Abs(outside + 0.1f) / Soft);
            slotTex.SetPixel(i % Side, i / Side, new Colour(grey, grey, grey, Maths.Clamp01(-outside / Soft)));
        }
        return slotTex;
    }

    public string StickerWhere(Part p) => StickerByPart ? level.Styling.PaintName(p) : Styling.FaceWord(p.style.stickerFace);

    public bool StickerCanFinish() =>
        level.Styling.stylePart is { style.stickerWant: true } p && (p.style.stickerCount >= 1 || placed.Count > 2);

    /// <summary>The side that was asked for, unless another shows more than four times as much of the part.</summary>
    public string? StickerViewSide(Part? p)
    {
        if (p == null || !StickerByPart)
            return p?.style.stickerFace;
        if (p == stickerViewOf)
            return stickerView;
        var asked = (side: p.style.stickerFace, seen: PartSeenFrom(p, p.style.stickerFace));
        var others = PaintCoat.SIDES.Where(side => side != "+z" && side != asked.side);
        var best = others.Select(side => (side: (string?)side, seen: PartSeenFrom(p, side))).Prepend(asked).MaxBy(view => view.seen);
        (stickerViewOf, stickerView) = (p, 4 * asked.seen >= best.seen ? asked.side : best.side);
        Log.Info($"[style] {level.Styling.JobName}: stickers on {p.Id}, side {asked.side} shows it on {asked.seen} rays, "
            + $"best {best.side} {best.seen}: turn to {stickerView}");
        return stickerView;
    }

    /// <summary>How many of a grid of rays at that side land where the part could take a sticker.</summary>
    public int PartSeenFrom(Part p, string? side)
    {
        const int Grid = 14;
        var (outward, box) = (level.Styling.SideInWorld(side), WorldFx.BoundsOf(level.device));
        float radius = MathF.Max(box.Extents.Length(), 0.001f);
        var across = Vector3.Cross(outward, MathF.Abs(outward.Y) < 0.9f ? Vector3.Up : Vector3.Right).Normalised;
        var along = Vector3.Cross(outward, across);
        List<RayHit> hits = [];
        return Enumerable.Range(0, Grid * Grid).Count(i =>
        {
            var place = new Vector2(i / Grid + 0.5f, i % Grid + 0.5f) * 2 / Grid - Vector2.One;
            Rays.All(new Ray(box.Centre + radius * (2 * outward + place.X * across + place.Y * along), -outward), hits, 4 * radius);
            return FirstOnDevice(hits) is { } hit && PartOfCollider(hit.Collider) == p && !NoStickerOn(p, hit);
        });
    }

    /// <summary>Whether the part is what shows at this stage point.</summary>
    public bool ShowsAt(Part part, Vector2 at) => DevicePick(at.X, at.Y) is { } hit && PartOfCollider(hit.Collider) == part;

    /// <summary>Its name alone may not tell which part was asked for, so a light passes over that until a sticker is on.</summary>
    public void TickLight()
    {
        const float Every = 4, First = 0.4f;
        if (!CanMoveStickers || level.Styling.StyleBusy || placed.Count > 0)
            lightAt = level.time + First;
        if (level.time < lightAt)
            return;
        lightAt = level.time + Every;
        var asked = level.Styling.stylePart!;
        level.Cleaning.Shine.Sweep(asked);
        level.Cues.Flash(asked, Cues.Gold, 1.8f, 2, 0.8f);
    }

    public void WiggleSticker(Placed s)
    {
        if (s.wiggling || !s.decal.Alive)
            return;
        s.wiggling = true;
        var rest = s.decal.LocalRotation;
        tw.Run(0.4f, Shake, Ease.Linear).Then(() => s.wiggling = false);

        void Shake(float k) => s.decal.LocalRotation =
            rest * Quaternion.CreateFromAxisAngle(Vector3.Forward, (1 - k) * MathF.Sin(2 * MathF.Tau * k) * -0.18f);
    }

    /// <summary>The card's button: Skip while there is no sticker, then Done.</summary>
    public void StickerDone()
    {
        if (level.Styling.stylePart is not { } p || !Styling.NeedsStickers(p) || !level.Styling.InStep || StickerDragging)
            return;
        bool met = StickerCanFinish();
        level.Styling.stickerAsk = met ? Economy.Ask.Right : Economy.Ask.Skipped;
        p.style.stuck = true;
        GameAudio.Play(met ? "sparkle" : "tap", 1);
        if (met)
        {
            HapticUtility.Play(HapticCode.H4);
            WorldFx.Sparkle(level.device.Position, StickerGlint, 12, 0.7f * world.radius);
            level.Dock.ToastHigh(Praise(p.style.stickerCount), 1600);
        }
        level.UpdateProgress();
        level.Styling.AfterStyleTask();
    }

    public void AutoStickerDone()
    {
        if (level.Styling.stylePart is { } p && Styling.NeedsStickers(p) && !StickerCanFinish())
            p.style.stickerCount = 1;
        StickerDone();
    }

    /// <summary>The card shows at once what is bought from it, and chooses the first of that.</summary>
    public void PacksChanged()
    {
        level.Styling.PaintsChanged();
        if (!level.Styling.InStep || level.Styling.styleTab != Styling.StickerTab
            || Styling.OwnedPacks() is not [.., var last] owned || owned.Count == packsShown)
            return;
        if (packsSeen >= 0)
            (packsSeen, stickerPack) = (-1, last);
        level.Styling.ShowStylePanel();
    }

    public static string FreshPaint => Lang.T("Paint/Fresh_Paint", "Fresh paint! 🎨");

    /// <summary>Whether a toast with these words, which come without their emoji, praises what has been painted or stuck on.</summary>
    public static bool IsPraise(string words) =>
        words != "" && new[] { FreshPaint, Praise(1), Praise(3), Praise(6) }.Any(praise => praise.Contains(words));

    static string Praise(int stickers) => stickers switch
    {
        >= 6 => Lang.T("Sticker/Dazzling_They_Will_Love_It", "Dazzling! They will love it 🌟"),
        >= 3 => Lang.T("Sticker/So_Cute", "So cute! ✨"),
        _ => Lang.T("Sticker/Neat_And_Sweet", "Neat and sweet ✨"),
    };

    public StickerOptions StickerCard(Part p)
    {
        var owned = Styling.OwnedPacks();
        if (owned.Count > 0 && !owned.Contains(stickerPack))
            stickerPack = owned.Contains(Cosmetics.FreePack) ? Cosmetics.FreePack : owned[0];
        packsShown = owned.Count;
        return new StickerOptions
        {
            face = StickerWhere(p),
            count = p.style.stickerCount,
            packs = owned.ConvertAll(key =>
                new StickerPackOption { key = key, icon = StickerArt.PackIcon(key), ids = StickerArt.PackIds(key) }),
            pack = stickerPack,
            done = p.style.stuck,
            canDone = StickerCanFinish(),
            more = owned.Count < Cosmetics.Packs.Count,
            scale = Maths.RoundEven(100 * stickerScale),
        };
    }

    public void PickPack(string key)
    {
        stickerPack = key;
        GameAudio.Play("tap", 1);
        level.Styling.ShowStylePanel();
    }
}
