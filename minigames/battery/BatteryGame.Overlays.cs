/*
 * Draws and ages what lies briefly over the board, and the Undo button, from state that moves,
 * touches and the demo set. Sparkle fills the spark list, TickSparks moves and drops its entries,
 * and DrawSparks only reads it. The drag preview asks the same DropAt and Refusal that decide the
 * move on release, so its colour and the outcome agree. DrawUndo also measures its label, and that
 * width feeds the button's touch box.
 */
using static Velmora.MiniGames.Pen;

namespace Velmora.MiniGames.Battery;

// What comes and goes over the board: glints, sparks, the battery in the hand, the hands, the message and the Undo button.
public sealed partial class BatteryGame
{
    record struct Spark(Vector2 At, Vector2 Speed, float Age);

    public const float FlashMax = 308;

    const float SparkLives = 0.8f;
    const float TUT_LOOP = 2.6f;

    [Lasts(As.Scratch)] static readonly Gradient Glint = new();

    readonly List<Spark> sparks = [];
    /// <summary>
    /// The fixed seed gives the same series of sparks for every new game object.
    /// </summary>
    readonly Random rnd = new(14);

    readonly BoardNote note = BoardNote.Banner(
        TRAY.Bottom, FlashMax, stays: 2.8f, drawPicture: (ctx, type, at) => DrawMini(ctx, type % TYPE.Length, at, 26, 15));

    public string? FlashText => note.Text;

    public bool FlashBad => note is { Text: not null, Bad: true };

    public int FlashLines => note.Lines;

    public float FlashWidth => note.Width;

    void Say(string text, bool bad = false) => note.Show(text, bad);

    void Sparkle(Pt at)
    {
        // y grows downwards, so each spark starts upwards at 30 to 140 units a second, and up to
        // 80 to either side.
        for (int spark = 0; spark < 16; spark++)
            sparks.Add(new(at, new((rnd.NextSingle() - 0.5f) * 160, -30 - 110 * rnd.NextSingle()), 0));
    }

    void TickSparks(float dt)
    {
        // The ref into the list's own storage makes the assignment stick; a plain loop variable
        // would be a copy. Speed gains 300 a second downwards, which bends the paths into arcs.
        foreach (ref var spark in sparks.AsSpan())
            spark = new(spark.At + spark.Speed * dt, spark.Speed + Vector2.UnitY * 300 * dt, spark.Age + dt);
        sparks.RemoveAll(spark => spark.Age >= SparkLives);
    }

    void DrawSparks(VCanvas ctx)
    {
        // The radius shrinks from 2.6 to 1 over the 0.8 s life, so it stays positive as long as
        // TickSparks drops older sparks.
        foreach ((var at, _, float age) in sparks)
            Disc(ctx, at, 2.6f - 2 * age, Css.C(age < 0.3f ? "#fff6c8" : "#ffd84a").WithAlpha(1 - age / SparkLives));
    }

    void DrawJams(VCanvas ctx)
    {
        foreach (var slot in slots)
        {
            // Row and holder shift the phase, so that the glints don't pulse in unison.
            if (Seated(slot) is { } battery && WrongAt(slot, battery))
                DrawGlint(ctx, JamPos(slot), 1.7f * slot.k + 5 * time + slot.c, 1);
        }
    }

    static void DrawGlint(VCanvas ctx, Pt at, float phase, float alpha)
    {
        // In steps, so that the canvas keeps few ramps.
        float k = MathF.Round(32 + 32 * MathF.Sin(phase)) / 64, r = 6 + 2.5f * k;
        // The one shared gradient is refilled for each glint, so it must be used before the next
        // call. With phase 0, k is 32/64 = 0.5 and the radius 7.25.
        Glint.ClearStops().Stop(0, "rgba(255,226,214,0.95)").Stop(0.3f, Css.Rgba(255, 76, 56, 0.6f + 0.3f * k))
            .Stop(1, "rgba(255,60,40,0)");
        ctx.GlobalAlpha = alpha;
        Disc(ctx, at, r, Glint.Between(at.x, at.y, 0.4f, at.x, at.y, r));
        ctx.GlobalAlpha = 1;
    }

    void DrawDrag(VCanvas ctx)
    {
        if (press is not { Drag: true })
            return;
        var battery = cont[press.Slot];
        // DropAt may return the battery's own slot, which means it would go back, so no target is
        // shown.
        if (DropAt(press.Floating, press.Slot) is { } target && target != press.Slot)
        {
            bool blocked = Refusal(new(press.Slot, target)) != Why.None;
            float w = SZ_L[SizeOf(target.c)] + 10, h = SZ_D[SizeOf(target.c)] + 10;
            ctx.RoundRect(SlotPos(target).x - w / 2, SlotPos(target).y - h / 2, w, h, 10);
            StrokeIn(ctx, Css.C(blocked ? "#ff5a50" : "#7ee07a"), 3);
            DrawBattery(ctx, SeatPos(target, battery), battery.Code, 0.35f);
            if (!blocked && WrongAt(target, battery))
                DrawGlint(ctx, JamPos(target), 5 * time, 0.8f);
        }
        DrawBattery(ctx, press.Floating, battery.Code, 0.95f);
    }

    void DrawDemoHand(VCanvas ctx)
    {
        if (!Playing || demoHand is not { } step)
            return;
        var at = SlotPos(step.From).Moved(8, 10);
        ctx.GlobalAlpha = 0.9f;
        Disc(ctx, at, 13, Light(0.22f));
        Disc(ctx, at, 11, Colour.White);
        StrokeIn(ctx, Css.C("rgba(20,28,40,0.6)"), 2);
        ctx.GlobalAlpha = 1;
    }

    void DrawTutorial(VCanvas ctx)
    {
        if (!tutOn || Won || Playing || press != null)
            return;
        // One loop lasts 2.6 s: a is the share of it gone, with the hand fading in over the first
        // 6% and out over the last 10%.
        float a = tutT % TUT_LOOP / TUT_LOOP, alpha = MathF.Min(1, MathF.Min(a / 0.06f, (1 - a) / 0.1f));
        (var at, bool pressed) = (tutStep is { } step ? SlotPos(step.From) : UndoStage.Centre.Moved(0, -DY), a is > 0.3f and < 0.5f);
        // A drag presses from 12% to 80% of the loop but travels only from 18% to 72%, so the hand
        // visibly grips before it moves and rests before it lets go.
        if (tutStep is { Turn: false } drag)
        {
            (at, pressed) = (Vector2.Lerp(at, SlotPos(drag.To), Board.InOut((a - 0.18f) / 0.54f)), a is > 0.12f and < 0.8f);
            // Positive between 10% and 85% of the loop, and at full strength from 15% to 80%. The
            // battery itself stays in cont, so this is a second, paler picture of it.
            float ghost = MathF.Min(a - 0.1f, 0.85f - a) / 0.05f;
            if (ghost > 0)
                DrawBattery(ctx, at, cont[drag.From].Code, 0.5f * MathF.Min(ghost, alpha));
        }
        ShowTutHand(at.x + 8, at.y + 10 + DY, pressed ? 1 : 0, alpha);
    }

    void DrawUndo(VCanvas ctx)
    {
        string label = L.Tr("Lùi", "Undo");
        float top = UNDO_Y + (undoDown && CanUndo ? 2 : 0);
        ctx.Save();
        (ctx.Font, ctx.GlobalAlpha) = (new FontSpec(FontFace.SysUI, 800, 16), CanUndo ? 1 : 0.45f);
        // Measured before the slabs are drawn because UndoW is computed from it; InUndo then
        // follows the width of the current language's label.
        undoTextW = ctx.MeasureText(label);
        Slab(ctx, UNDO_X, UNDO_Y + 4, UndoW, UNDO_H, 14, Css.C("#1c2735"));
        Slab(ctx, UNDO_X, top, UndoW, UNDO_H, 14, Css.C("#33465c"));
        Txt(ctx, label, UNDO_X + 37, top + 22, 16, 800, Colour.White, TextAlign.Left);

        ctx.Translate(UNDO_X + 13, top + 12);
        ctx.Scale(0.75f, 0.75f);
        (ctx.LineCap, ctx.LineJoin) = (LineCap.Round, LineJoin.Round);
        Polyline(ctx, new(9, 14), new(4, 9), new(9, 4));
        ctx.MoveTo(4, 9);
        // The half circle runs from (14.5, 9) to (14.5, 20), so the lines from (4, 9) and to (11,
        // 20) meet it level.
        ctx.Arc(14.5f, 14.5f, 5.5f, -MathF.PI / 2, MathF.PI / 2);
        ctx.LineTo(11, 20);
        StrokeIn(ctx, Colour.White, 2.6f);
        ctx.Restore();
    }
}
