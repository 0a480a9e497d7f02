/*
 * Pairs resource paths with functions that paint them, and hands the pairs to Resources. All holds
 * sprites and Illustrations holds textures; both gather the lists of other art classes besides
 * their own entries. Register goes through the two and passes the functions on without calling
 * them.
 */
namespace Velmora.UIKit;

/// <summary>The pictures that screens find by a path. Each is painted when it is first asked for.</summary>
public static class Painters
{
    // The measures of the plates stand in content/Buttons/plain.json too.
    const float PlateWidth = 170, BannerWidth = 220, BannerHeight = 58;

    /// <summary>
    /// An entry with Cut has the size its picture is shown for, and one with Stretchy can be sliced
    /// to any size. The pill and its ring must be cut to the same size, as they lie over each
    /// other. The arrow delays the painting, but the spread lists at the end are read as soon as
    /// this class is initialized.
    /// </summary>
    public static readonly (string Path, Func<Sprite> Paint)[] All =
    [
        ("Buttons/green", () => ButtonShape.Large.Whole(ButtonTones.Go).Cut(PlateWidth, ButtonShape.Large.Height)),
        ("Buttons/blue", () => ButtonShape.Large.Whole(ButtonTones.Choose).Cut(PlateWidth, ButtonShape.Large.Height)),
        ("Buttons/lost", () => Paper.Note.Cut(BannerWidth, BannerHeight)),
        ("Buttons/note", () => Paper.Toast.Stretchy),
        ("Paper/card", () => Paper.Card.Stretchy),
        ("Paper/note", () => Paper.Note.Stretchy),
        ("Paper/well", () => Paper.Well.Stretchy),
        ("Paper/tab", () => Paper.Tab.Stretchy),
        ("Paper/pill", () => Paper.LightPill.Cut(64, Paper.PillHeight)),
        ("Paper/pill_ring", () => Paper.PillRing.Cut(64, Paper.PillHeight)),
        ("Paper/hint", () => Paper.DarkPill.Stretchy),
        ("Paper/new", () => Paper.NewTag.Cut(40, 20)),
        ("Paper/tape", () => Paper.Tape.Cut(48, 16)),
        ("Paper/cash", () => CashDisplay.Piece.Cut(CashDisplay.Width, CashDisplay.Height)),
        ("Tutorial/hand", PointingHand.Paint),
        ("Icons/tick", () => Icons.Tick.Cut(Icons.Size, Icons.Size)),
        ("Icons/cross", () => Icons.Cross.Cut(Icons.Size, Icons.Size)),
        ("Icons/play", () => Icons.Play.Cut(Icons.Size, Icons.Size)),
        ("Icons/again", () => Icons.Again.Cut(Icons.Size, Icons.Size)),
        ("Icons/padlock", () => Icons.Padlock.Cut(Icons.Size, Icons.Size)),
        ("Rewards/cash", () => Signs.Picture("cash", 48, 48)),
        ("Rewards/hint", () => Signs.Picture("hint", 48, 48)),
        .. HudArt.Paths,
        .. BadgeArt.Paths,
        .. BillArt.Paths,
        .. DayArt.Paths,
        .. SettingsArt.Paths,
        .. SheetArt.Paths,
        .. ShopPictures.Paths,
        .. TalkArt.Paths,
        .. GuidanceArt.Paths,
    ];

    /// <summary>Whole pictures that are loaded as textures.</summary>
    public static IEnumerable<(string Path, Func<Texture> Paint)> Illustrations =>
        [.. CastArt.Paths, .. ComicArt.Paths, .. DayScenes.Paths, .. ShopPictures.Tiles];

    /// <summary>
    /// Paths must match what the screens ask for letter by letter, since nothing here checks them.
    /// </summary>
    internal static void Register()
    {
        foreach (var (path, paint) in Illustrations)
            Resources.AddPainter(path, paint);
        foreach (var (path, paint) in All)
            Resources.AddPainter(path, paint);
    }
}
