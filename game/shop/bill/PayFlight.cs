/*
 * Animates a payment: notes arc from one point to the till, and a sum pops up under it when the
 * first one lands. The constructor builds them all inactive; Start sets the origin and the clock,
 * and Tick derives each position from the elapsed time. Points come in with y downwards and are
 * negated for the layer, where y goes up.
 */
using static Velmora.UIKit.PanelKit;

namespace Velmora.Shop;

/// <summary>What was paid: notes that fly from the bill's stamp into the cash display, and the sum that rises beside that.</summary>
sealed class PayFlight
{
    const float Every = 0.09f, Seconds = 0.7f, Arc = 70, NoteSize = 92, SumSeconds = 1.6f, SumWidth = 34, SumHeight = 42;
    const int Fewest = 3, Most = 8, CashPerNote = 12;

    readonly Rect till;
    readonly List<Picture> notes = [];
    readonly CanvasRect sum;
    Vector2 from;
    float clock = -1;

    public PayFlight(UiLayer layer, Rect till, int paid)
    {
        this.till = till;
        // One note for each 12 paid, within 3 to 8: 60 gives five, while 20 would give one and so
        // gets three.
        for (int i = Math.Clamp(paid / CashPerNote, Fewest, Most); i > 0; i--)
        {
            notes.Add(Sign("note", layer.stage, UiKit.Load("Rewards/cash"), 0, 0, NoteSize, NoteSize));
            notes[^1].Node.Active = false;
        }

        sum = Paper.DarkPill.PutStretchy("sum", layer.stage, 0, 0, 10, SumHeight);
        sum.Pivot = new Vector2(0.5f);
        var words = UiKit.Txt("n", sum, 26, UiKit.HintVerb, TextAnchor.MiddleCentre, 0, 0, 10, SumHeight);
        words.Text = "+" + Hud.CashWords(paid);
        sum.Size = new Vector2(UiKit.Width(words, words.Text) + SumWidth, SumHeight);
        words.Rect.Size = sum.Size;
        sum.Node.Active = false;
    }

    public void Start(Vector2 from) => (this.from, clock) = (from, 0);

    /// <returns>True once the first note has landed.</returns>
    public bool Tick(float dt)
    {
        // The clock is -1 until Start, so nothing shows before that.
        if (clock < 0)
            return false;
        clock += dt;
        for (int i = 0; i < notes.Count; i++)
            Fly(notes[i], i, (clock - i * Every) / Seconds);
        Rise((clock - Seconds) / SumSeconds);
        // Stays true on later calls while other notes still fly, so the caller must react only
        // once.
        return clock >= Seconds;
    }

    void Fly(Picture note, int i, float flown)
    {
        note.Node.Active = flown is > 0 and < 1;
        if (!note.Node.Active)
            return;
        float way = UiKit.EaseInOutCss(flown), side = i % 2 == 0 ? 1 : -1;
        var at = Vector2.Lerp(from + new Vector2(9 * side, 5 * (i % 3)), till.Centre, way);
        // The sine is 0 at both ends, so the lift of 82 or 58 bends only the way between.
        note.Rect.Position = new Vector2(at.X, (Arc + 12 * side) * MathF.Sin(MathF.PI * way) - at.Y);
        note.Rect.Rotation = side * (18 - 40 * way);
        note.Rect.Scale = new Vector2(float.Lerp(1, 0.55f, way) * BackOut(Maths.Clamp01(5 * flown)));
        Fade(note, Maths.Clamp01((1 - flown) / 0.12f));
    }

    void Rise(float shown)
    {
        const float Gap = 8, Climb = 6;
        sum.Node.Active = shown is > 0 and < 1;
        if (!sum.Node.Active)
            return;
        float popped = BackOut(Maths.Clamp01(6 * shown));
        // Keeps the pill's left edge at least Gap inside the layer when the till is near its side.
        float x = MathF.Max(till.Centre.X, sum.Size.X / 2 + Gap);
        // With popped at 1, the pill's top edge rests Gap below the till.
        sum.Position = new Vector2(x, Climb * popped - till.YMax - Gap - Climb - SumHeight / 2);
        sum.Scale = new Vector2(popped);
        sum.Node.GetOrAdd<OpacityGroup>().Opacity = Maths.Clamp01((1 - shown) / 0.2f);
    }
}
