namespace Velmora.Flow;

/// <summary>The album's and the shop's lessons, which may follow a job, once each and one at a time. Both are switched off.</summary>
public sealed class JobTuts(AlbumPanel album, ShopPanel shop)
{
    const string Key = "mendryTuts2.";

    /// <summary>The first job, from 0, after which any lesson may come; and the same for the shop's.</summary>
    const int AnyFrom = 3, ShopFrom = 5;

    bool stopped;

    static JobTuts() => App.Stopped += () => AlbumLesson = ShopLesson = false;

    public static bool AlbumLesson { get; set; }
    public static bool ShopLesson { get; set; }
    public static string BackWords => Lang.T("JobTuts/Tap_To_Go_Back", "Tap to go back");

    public LessonRunner Runner { get; } = new();

    /// <summary>The last <see cref="Run"/> taught one.</summary>
    public bool Taught { get; private set; }

    public static bool Done(string key) => Save.Tip(Key + key);

    public static void SetDone(string key) => Save.SetTip(Key + key);

    /// <summary>A player who has bought a mat or a pack has found the shop already.</summary>
    public static bool ShopDue(int index) =>
        ShopLesson && index >= ShopFrom && !Done("shop") && Pick() != null
        && !Cosmetics.Mats.Any(mat => mat.price >= 1 && Cosmetics.Owns(mat))
        && !Cosmetics.Packs.Any(pack => pack.price >= 1 && Cosmetics.OwnsPack(pack.key));

    /// <summary>The cheapest pack that the player can buy now.</summary>
    public static Item? Pick() =>
        Cosmetics.Packs.Where(Cosmetics.AffordablePack).Select(pack => new Item(false, pack.key, pack.price, pack.Word))
            .MinBy(item => item.Price);

    public async TweenTask Run(int index)
    {
        Taught = false;
        if (index < AnyFrom)
            return;
        stopped = false;
        try
        {
            if (AlbumLesson && !Done("album"))
                await Teach("album", AlbumSteps(index));
            if (!stopped && !Taught && ShopDue(index))
                await Teach("shop", ShopSteps(Pick()!));
        }
        catch (Exception fault)
        {
            Log.Warn("[tuts] " + fault.Message);
        }
        Runner.Clear();
    }

    async TweenTask Teach(string key, LessonStep[] steps)
    {
        // It points at the buttons, which the bill has hidden, and brings its own dark.
        Dissolve.Begin();
        GameFlow.Instance?.bill.Hide();
        await Runner.Lesson(steps);
        if (stopped || Runner.result == "missing")
            return;
        SetDone(key);
        Taught = true;
        FtueLog.Step("end_tutorial_" + key);
    }

    public void Stop()
    {
        stopped = true;
        Runner.Clear();
    }

    public void Tick(float dt) => Runner.Tick(dt);

    public LessonStep[] AlbumSteps(int job)
    {
        int asked = 0;
        return
        [
            new("tab", () => album.IsOpen)
            {
                el = () => album.TabLive ? album.TabPiece : null,
                say = () => Lang.T("JobTuts/The_Photo_Of_Your_Repair_2", "The photo of your repair is in the album."),
                dim = true,
                press = true,
                onTap = album.Open,
            },
            new("photo", () => album.Viewing || album.NoPhotos)
            {
                el = () => album.PhotoPiece(job, reveal: asked++ == 0),
                say = () => Lang.T("JobTuts/TAP_The_Photo_To_See", "TAP the photo to see it big"),
                gone = () => !album.IsOpen,
            },
            new("view", () => !album.IsOpen) { card = () => BackWords, wait = 0.9f, onAny = album.Close },
        ];
    }

    public LessonStep[] ShopSteps(Item item)
    {
        shop.ViewNext(item.IsMat ? "mats" : "packs");
        var tile = GameFlow.Instance?.game.Hud.Piece("shop");
        return
        [
            new("shopbtn", () => shop.IsOpen)
            {
                el = () => tile?.Node.Find("shop tab")?.Get<CanvasRect>() ?? tile,
                say = () => Lang.T("JobTuts/You_Can_Afford_A_Decoration", "You can afford a decoration! TAP the shop to open it"),
                dim = true,
            },
            new("buy", Bought) { el = () => shop.CardButtonPiece(item.Key, reveal: true), say = Buy, gone = () => !shop.IsOpen },
            new("bought", () => !shop.IsOpen) { card = Thanks, wait = 1.2f, onAny = shop.Close },
        ];

        string Buy() => item.IsMat
            ? Lang.T("JobTuts/TAP_To_Buy_The_Mat", "TAP to buy the {[p0]} mat", item.Word)
            : Lang.T("JobTuts/TAP_To_Buy_The_Stickers", "TAP to buy the \"{[p0]}\" stickers", item.Word);

        string Thanks() => item.IsMat
            ? Lang.T("JobTuts/Your_New_Mat_Is_On", "Your new mat is on the bench! Fix more to buy more decorations.")
            : Lang.T("JobTuts/The_New_Stickers_Are_In", "The new stickers are in your box: use them when a customer asks for stickers!");

        // The card must stay under the hand until it is bought.
        bool Bought()
        {
            bool owned = item.IsMat ? Cosmetics.OwnsMat(item.Key) : Cosmetics.OwnsPack(item.Key);
            shop.ScrollLocked = shop.IsOpen && !owned;
            return owned;
        }
    }

    /// <summary>What the shop's lesson has the player buy: a mat, or a pack of stickers.</summary>
    public sealed record Item(bool IsMat, string Key, int Price, string Word);
}
