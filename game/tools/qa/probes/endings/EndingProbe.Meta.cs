/*
 * Goes through the album, the shop, the settings and the job sheet by touch, and logs and audits
 * each one on the way. Meta plays them in turn, and each is meant to close its panel before the
 * next one opens. Positions are asked for just before they are tapped and may be missing, in which
 * case the step is skipped or logged. Failures are reported through Expect, mostly when a panel
 * hasn't closed.
 */
using System.Collections;

namespace Velmora.Tools;

// The album, the shop, the settings and the job sheet.
public sealed partial class EndingProbe
{
    /// <summary>
    /// In order of preference: BuyMat takes the first that isn't owned yet and has a button in the
    /// shop.
    /// </summary>
    static readonly string[] MatsToBuy = ["slate", "mustard", "ocean", "rose", "olive", "crimson", "ink"];

    IEnumerator Meta()
    {
        yield return Until(() => flow.StepReady, 60);
        yield return Wait(1);
        Begin("meta");
        Audit("bench");
        yield return Album();
        yield return Shop();
        yield return Settings();
        yield return Sheet();
        End();
    }

    IEnumerator Album()
    {
        var album = flow.album;
        if (album.TabCentre is not { } tab)
        {
            Log("no album tab");
            yield break;
        }
        yield return Tap(tab, "album tab");
        yield return Wait(1.2f);
        Log($"album open {album.IsOpen}, {album.Count} photos");
        Audit("album");
        if (album.PhotoCentre(0) is { } photo)
        {
            yield return Tap(photo, "first photo");
            yield return Wait(1);
            Log($"  viewing {album.Viewing}");
            Audit("album photo");
            // One swipe from 75% to 20% of the stage's width and then one back, so 750 to 200 on a
            // stage 1000 wide.
            var (right, left) = (new Vector2(0.75f * StageW, 420), new Vector2(0.2f * StageW, 420));
            yield return Swipe(right, left, 8);
            yield return Wait(0.8f);
            yield return Swipe(left, right, 8);
            yield return Wait(0.8f);
            // Asked for after the swipes. Without a back button the routine goes straight on to
            // closing the album.
            if (album.ViewBackCentre is { } back)
                yield return TapAndWait(back, "photo back", 0.8f);
        }
        yield return Close("Album", "album", album.Close);
        Expect(!album.IsOpen, "the album closes");
    }

    IEnumerator Shop()
    {
        var shop = flow.shop;
        if (flow.album.CashCentre is not { } cash)
            yield break;
        yield return TapAndWait(cash, "cash", 1.2f);
        Log($"shop open {shop.IsOpen} ({shop.View}), cash ${Economy.Cash}");
        Audit("shop mats");
        yield return FlingShop("shop mats");
        yield return BuyMat();

        if (shop.TabCentre("packs") is { } packs)
        {
            yield return TapAndWait(packs, "tab packs", 1);
            Audit("shop packs");
            yield return FlingShop("shop packs");
            // Goes back to the mats and to the packs once more, to see the tabs change both ways.
            // Each centre is asked for again because the tap before has changed the panel.
            if (shop.TabCentre("mats") is { } mats)
                yield return TapAndWait(mats, "tab mats again", 1);
            if (shop.TabCentre("packs") is { } again)
                yield return TapAndWait(again, "tab packs again", 1);
        }
        // There is no closing by code here, unlike in Close: if the x is missing the shop stays
        // open and the check below fails.
        if (shop.CloseCentre is { } close)
            yield return TapAndWait(close, "shop x", 0.9f);
        Log($"shop open {shop.IsOpen}");
        Expect(!shop.IsOpen, "the shop closes");
    }

    IEnumerator FlingShop(string what)
    {
        // A list that fits its panel has a ScrollMax of 0 and nothing to fling. The position goes
        // in as a function, so that Fling can read it again while the list moves.
        if (flow.shop is { ListStageRect: { } list, ScrollMax: > 0 } shop)
            yield return Fling(list, () => shop.ScrollNow, what, 300);
    }

    IEnumerator BuyMat()
    {
        var shop = flow.shop;
        if (Array.Find(MatsToBuy, key => !Cosmetics.OwnsMat(key) && shop.CardButton(key) != null) is not { } mat)
            yield break;
        int before = Economy.Cash;
        yield return Wait(0.4f);
        // Asked for again after the wait, as the button found during the search may have moved or
        // gone.
        if (shop.CardButton(mat) is { } button)
            yield return TapAndWait(button, "buy mat " + mat, 1.2f);
        // A purchase that didn't go through is not a failure here; it shows in the log as not
        // owned with the cash unchanged.
        Log($"  bought {mat}: owned {Cosmetics.OwnsMat(mat)}, cash ${before} -> ${Economy.Cash}, on the bench {Cosmetics.MatColor}");
        Audit("shop after buy");
        // If the mat is already on the bench after the purchase, there is nothing left to choose;
        // otherwise a second tap on the same card puts it there.
        if (shop.CardButton(mat) is not { } use || Cosmetics.MatColor == mat)
            yield break;
        yield return TapAndWait(use, "use mat " + mat, 1);
        Log("  on the bench " + Cosmetics.MatColor);
    }

    IEnumerator Settings()
    {
        var settings = flow.settings;
        if (settings.ButtonCentre is not { } gear)
        {
            Log("no settings button");
            yield break;
        }
        yield return TapAndWait(gear, "settings button", 1);
        Log($"settings open {settings.IsOpen}");
        Audit("settings");
        yield return Close("Settings", "settings", settings.Close);
        Log($"settings open {settings.IsOpen}");
        Expect(!settings.IsOpen, "the settings close");
    }

    IEnumerator Sheet()
    {
        var sheet = flow.sheet;
        sheet.TapTicket();
        yield return Wait(1);
        Log($"sheet open {sheet.IsOpen}");
        if (!sheet.IsOpen)
        {
            // Reached with the sheet closed, so it fails exactly when job sheets are enabled; when
            // they are switched off, a closed sheet is right.
            Expect(!JobSheet.Enabled, "the job sheet opens");
            yield break;
        }
        Audit("job sheet");
        if (sheet is { ListStageRect: { } list, ScrollMax: > 0 })
            yield return Fling(list, () => sheet.ScrollNow, "job sheet", 200);
        // The same call that opened the sheet is used to put it away again.
        sheet.TapTicket();
        yield return Wait(1);
    }

    /// <summary>By its x, as a player does.</summary>
    IEnumerator Close(string layer, string panel, Action byCode)
    {
        // Looks for a target whose layer name contains the given word in any case and whose own
        // name starts with a small x. The first match is tapped; with none, byCode closes the
        // panel. The callers check afterwards that it has really closed.
        var x = Targets().Find(target =>
            target.layer.root.Name.Contains(layer, StringComparison.OrdinalIgnoreCase) && target.rect.Node.Name.StartsWith('x'));
        if (x != null)
        {
            yield return TapAndWait(UiInput.Centre(x.layer, x.rect), panel + " x", 0.8f);
            yield break;
        }
        Log($"{panel}: no x found, closed by code");
        byCode();
        yield return Wait(0.8f);
    }

    IEnumerator TapAndWait(Vector2 at, string what, float seconds)
    {
        yield return Tap(at, what);
        yield return Wait(seconds);
    }

    void Expect(bool holds, string what)
    {
        if (!holds)
            Fail("FAIL: not so: " + what);
    }
}
