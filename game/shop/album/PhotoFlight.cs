/*
 * Takes a finished job's photo, has a worker encode it, stores it in the album and plays the show
 * that goes with it. Snap starts the flash and queues the shot; Tick, which has to run on each
 * frame, hands the oldest encoded photo to Keep, which stores it and then launches the print,
 * shows only the note, or does neither if it is too late. A landed print ends in the same note.
 * The animations share one scheme: a clock below zero is stopped, and Step moves it on and stops
 * it at its end. Storing doesn't depend on the show.
 */
using static Velmora.UIKit.PanelKit;

namespace Velmora.Shop;

/// <summary>
/// A finished job's photo from the shutter to the album. The first jobs get the whole show: a flash, and a print that pops up over the
/// device and flies into the ticket. Later jobs and replays get only the note that it has been added.
/// </summary>
sealed class PhotoFlight(BenchGame game)
{
    const int FlyOrder = 30, FullJobs = 5, Quality = 82;
    /// <summary>
    /// In seconds, apart from PlusScale. The print hangs over the device for 0.85 and flies for
    /// 0.8, so its clock runs 1.65 in all.
    /// </summary>
    const float FlyHold = 0.85f, FlyLen = 0.8f, PlusScale = 1.6f, LatestStart = 1.5f;

    /// <summary>Photos that a worker encodes, oldest first.</summary>
    readonly Queue<(Photo Photo, Texture Shot, Task<byte[]> Jpeg)> developing = [];

    UiLayer? layer;
    /// <summary>
    /// Build sets these together with layer, so they may be touched only once layer isn't null.
    /// </summary>
    Picture flash = null!, pic = null!;
    CanvasRect print = null!, pill = null!;
    Label pillText = null!;

    /// <summary>Where the device was, in shares of the stage, which may change meanwhile.</summary>
    Rect from;

    /// <summary>Until when a photo that gets stored may still start its show.</summary>
    double flyUntil = -1;

    float flashT = -1, flyT = -1, plusT = -1, bobT = -1;
    bool full;

    CanvasRect Ticket => game.Hud.ticket.Root;
    Rect PaperBox => Ticket.Node.ActiveInScene ? UiInput.StageRect(layer!, Ticket) : new Rect(layer!.W - 120, 20, 100, 60);

    /// <summary>
    /// Prepare comes first, so the flash and the place of the device are set before the slow frame
    /// of the shot. A shot that fails is logged and nothing is queued.
    /// </summary>
    public void Snap(Level? lv, Photo photo)
    {
        Prepare(lv, photo.job);
        try
        {
            if (PhotoShot.Take(game, lv) is { } shot)
                developing.Enqueue((photo, shot, Task.Run(() => shot.EncodeJpeg(Quality))));
        }
        catch (Exception fault)
        {
            Log.Warn("[album] no photo: " + fault.Message);
        }
    }

    /// <summary>Ends the show at once. The photo is stored all the same.</summary>
    public void Finish()
    {
        (flyUntil, flashT) = (-1, -1);
        // Without a layer no show was ever built. A note that is already out runs on to its end.
        if (layer == null)
            return;
        flash.Node.Active = false;
        PutPrintAway();
    }

    public void Tick()
    {
        // A stepped clock would race past the show while the worker is busy.
        if (developing.TryPeek(out var first) && (first.Jpeg.IsCompleted || Clock.FixedStep != null))
            Keep(developing.Dequeue());
        if (layer == null)
            return;
        // A print in the air would cross a cinematic, so it is dropped there; its photo is stored
        // already.
        if (flyT >= 0 && game.Flow.Cinematic)
            Finish();

        // The flash climbs over the first sixth of its time to an alpha of 0.5, before LightAlpha,
        // and then fades evenly to nothing.
        if (Step(ref flashT, 0.32f) is { } lit)
        {
            flash.Colour = Colour.White.WithAlpha(UiKit.LightAlpha(Maths.Clamp01(6 * lit) * (1 - lit) * 0.6f));
            flash.Node.Active = lit < 1;
        }
        // Landing starts the clocks of the bob and the note, so this step stands before theirs and
        // they move in the same frame.
        if (Step(ref flyT, FlyHold + FlyLen) is { } flown)
            Fly(landed: flown >= 1);
        // The ticket belongs to the HUD, so the last step has to put its scale back to exactly 1.
        if (Step(ref bobT, 0.35f) is { } bobbed)
            Ticket.Scale = new Vector2(bobbed < 1 ? 1 + 0.09f * MathF.Sin(MathF.PI * bobbed) * (1 - 0.3f * bobbed) : 1);
        if (Step(ref plusT, 0.9f) is { } risen)
        {
            pill.Position += new Vector2(0, 10 * FrameTime);
            // It fades in until 0.15 of its time, stays full until 0.6 and is gone at 1.
            pill.Node.GetOrAdd<OpacityGroup>().Opacity = risen < 0.15f ? risen / 0.15f : Maths.Clamp01((1 - risen) / 0.4f);
            pill.Node.Active = risen < 1;
        }
        // The bob isn't asked for, as it moves only the ticket, which isn't on this layer.
        layer.Shown = flashT >= 0 || flyT >= 0 || plusT >= 0;
    }

    /// <summary>The frame of the shot is a long one, and must not swallow the flash.</summary>
    static float FrameTime => MathF.Min(Clock.UnscaledDelta, 0.1f);

    /// <summary>Moves a clock on and gives the share of its time that is over; none while it doesn't run. It stops itself.</summary>
    static float? Step(ref float clock, float seconds)
    {
        if (clock < 0)
            return null;
        // The share reaches 1 in just one call, which also stops the clock, and callers do their
        // tidying on it. At frames of 0.1 a clock of 0.32 gives 0.31, 0.63, 0.94 and 1, then none.
        float share = Maths.Clamp01((clock += FrameTime) / seconds);
        clock = share < 1 ? clock : -1;
        return share;
    }

    void Prepare(Level? lv, int job)
    {
        // Cleared first, so that a shot without a subject can't use the time left by an earlier
        // one. It is set again only after Build, which is why Launch and Plus can rely on the
        // layer.
        flyUntil = -1;
        if (PhotoShot.Subject(lv) is not [_, ..] subject)
            return;
        Build();
        var seen = PhotoShot.Seen(game.cam, subject).Within(new Rect(0, 0, 1, 1));
        // The viewport counts up from the bottom and the stage down from the top, so a box from
        // 0.2 to 0.6 gets a Y of 0.4. A box with next to no size is replaced by one near the
        // middle.
        seen = seen is { Width: > 0.01f, Height: > 0.01f } ? seen with { Y = 1 - seen.YMax } : new Rect(0.3f, 0.3f, 0.4f, 0.3f);
        (from, full) = (seen, job <= FullJobs && !game.Flow.Replaying);
        (flyUntil, flashT) = (Clock.UnscaledTime + LatestStart, full ? 0 : -1);
        GameAudio.Play("shutter", full ? 1 : 0.7f);
    }

    void Keep((Photo Photo, Texture Shot, Task<byte[]> Jpeg) taken)
    {
        // Stored stands first, so a photo that is too late for its show is saved all the same. It
        // also waits for the worker, which must be done with the texture before that is destroyed
        // below.
        if (Stored(taken.Photo, taken.Jpeg) && Clock.UnscaledTime <= flyUntil)
        {
            flyUntil = -1;
            if (full)
            {
                // The print now owns the texture, and PutPrintAway destroys it.
                Launch(taken.Shot);
                return;
            }
            Plus();
        }
        taken.Shot.Destroy();
    }

    static bool Stored(Photo photo, Task<byte[]> jpeg)
    {
        try
        {
            if (!AlbumStore.Put(photo, jpeg.Result))
                return false;
        }
        catch (AggregateException fault)
        {
            // Result wraps what the worker threw, so the message worth logging is the inner one.
            Log.Warn("[album] no photo: " + fault.InnerException?.Message);
            return false;
        }
        Save.Data.albumNew = true;
        Save.Write();
        return true;
    }

    void Launch(Texture shot)
    {
        // An earlier print may still be in the air, and its texture would otherwise be lost when
        // the new one is set.
        PutPrintAway();
        // A device 0.4 of an 800 wide stage gives a picture of about 198 by 265, with an edge of
        // 12 at the top and sides and a deeper one of 40 below.
        float width = Math.Clamp(MathF.Min(from.Width * layer!.W * 0.62f, layer.W / 2), 90, 230), edge = 0.06f * width, height = width * 4 / 3;
        print.Size = new Vector2(width + 2 * edge, edge + height + 0.2f * width);
        UiKit.Place(pic, edge, edge, width, height);
        (pic.Texture, print.Node.Active, flyT) = (shot, true, 0);
    }

    void Fly(bool landed)
    {
        if (landed)
        {
            PutPrintAway();
            Plus();
            return;
        }
        // Read anew on each frame, so the print still arrives if the ticket moves meanwhile.
        var goal = PaperBox;
        // During the hold the fraction is negative and clamped to 0, so the print stays over the
        // device.
        float u = Maths.Clamp01((flyT - FlyHold) / FlyLen), way = UiKit.EaseInOutCss(u);
        float popped = 0.6f + 0.4f * UiKit.Bezier(0.34f, 1.56f, 0.64f, 1, Maths.Clamp01(4 * flyT));
        // The print shrinks towards three quarters of the ticket's height, within 0.2 and 0.6 of
        // its own size.
        float last = Math.Clamp(goal.Height * 0.75f / MathF.Max(1, print.Size.Y), 0.2f, 0.6f);
        var centre = Vector2.Lerp(from.Centre * new Vector2(layer!.W, layer.H), goal.Centre, way);
        print.Position = new Vector2(centre.X, 40 * MathF.Sin(MathF.PI * way) - centre.Y);
        (print.Scale, print.Rotation) = (new Vector2(float.Lerp(popped, last, way)), -4 + 12 * way);
        // Full until half of the flight, gone at 0.85 of it, so the print vanishes just before it
        // arrives.
        print.Node.GetOrAdd<OpacityGroup>().Opacity = Maths.Clamp01((0.85f - u) / 0.35f);
    }

    void PutPrintAway()
    {
        pic.Texture?.Destroy();
        (pic.Texture, print.Node.Active, flyT) = (null, false, -1);
    }

    void Plus()
    {
        GameAudio.Play("pop", 1);
        // A replay's photo takes the place of the job's earlier one, so the words don't promise
        // one more.
        string words = game.Flow.Replaying ? Lang.T("Album/New_Photo", "New photo") : Lang.T("Album/Plus_1_Photo", "+1 photo");
        TextKit.Words(pillText, words);
        var paper = PaperBox;
        float width = MathF.Max(58, UiKit.Width(pillText, words) + 18), side = width * PlusScale / 2 + 6;
        float y = MathF.Max(paper.YMax, SafeTop) + 44;
        // The centre stays far enough inside for the enlarged pill to fit. The inner Max keeps the
        // upper bound from falling below the lower one on a narrow stage, where Clamp would throw.
        UiKit.PlaceCentre(pill, Math.Clamp(paper.Centre.X, side, MathF.Max(side, layer!.W - side)), y, width, 26);
        (bobT, plusT) = (0, 0);
    }

    void Build()
    {
        if (layer != null)
            return;
        layer = new UiLayer("Photo flight", FlyOrder, game.Node);
        flash = UiKit.Veil("flash", layer, Colour.Clear);
        // Launch gives the print its size for each photo; shadow and paper are set to fill it.
        print = Centred("photo", layer.stage, 0, 0, 0, 0);
        UiKit.Fill(UiKit.Rect("shadow", print, Colour.Black.WithAlpha(0.28f), 0, 0, 0, 0, UiKit.Round(8)), 3, 4, -3, -4);
        UiKit.Fill(UiKit.Rect("paper", print, UiKit.Rgba(251, 248, 241), 0, 0, 0, 0, UiKit.Round(6)));
        pic = Raw("pic", print, null, 0, 0, 0, 0);

        pill = Centred("plus", layer.stage, 0, 0, 0, 0);
        pill.Scale = new Vector2(PlusScale);
        UiKit.Fill(UiKit.Rect("bg", pill, UiKit.HintBg.WithAlpha(UiKit.DarkAlpha(UiKit.HintBg.A)), 0, 0, 0, 0, UiKit.Round(12)));
        pillText = UiKit.Txt("n", pill, 15, UiKit.HintVerb, TextAnchor.MiddleCentre, 0, 0, 0, 0);
        UiKit.Fill(pillText);
        flash.Node.Active = print.Node.Active = pill.Node.Active = false;
    }
}
