/*
 * Runs the countdown in the popup that comes before the advert. UpdateUI turns the delay into an
 * end time on Clock.Real and counts once straight away, and OnTick goes on counting while a start
 * is pending. At zero, Count closes the popup and then runs the callback.
 */
using Tarvik.UI;

namespace Velmora.Player;

/// <summary>Counts down to an advert that the player didn't ask for, and then starts it.</summary>
public sealed class AdBreakCount : Component
{
    const float Height = 76, Widest = 300;

    Action? start;
    double end;
    Label? words;

    /// <summary>The mediation's message to the popup.</summary>
    public void UpdateUI((float Seconds, Action Start) advert)
    {
        (end, start) = (Clock.Real + advert.Seconds, advert.Start);
        words ??= MakeNote();
        Count();
    }

    protected override void OnTick()
    {
        if (start != null)
            Count();
    }

    protected override void OnCopied() => (start, words) = (null, null);

    void Count()
    {
        // Rounds up, so 2.1 seconds left reads 3, and 0 comes only when the time has run out.
        int left = (int)Math.Ceiling(end - Clock.Real);
        TextKit.Words(words!, Lang.T("Ads/Break_In", "A short ad in {[p0]}", Math.Max(left, 0)));
        if (left > 0)
            return;
        (var due, start) = (start!, null);
        // By now start is null, so no later tick can run the advert again.
        UIWrapper.ClosePopup(Node);
        due();
    }

    Label MakeNote()
    {
        float width = MathF.Min(Widest, (UiKit.World?.w ?? Widest) - 60);
        var note = Paper.Note.Put("note", Node.Find("Viewport")!.Get<CanvasRect>()!, 0, 0, width, Height);
        UiKit.PlaceCentre(note, 0, 0, width, Height);
        (note.AnchorMin, note.AnchorMax, note.Position) = (new Vector2(0.5f), new Vector2(0.5f), Vector2.Zero);
        return UiKit.Txt("words", note, 20, Paper.TitleInk, TextAnchor.MiddleCentre, 14, 0, width - 28, Height);
    }
}
