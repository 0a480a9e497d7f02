/*
 * Adds one extra trace over a finished coat of dust or grime. Paint calls Variant after the base
 * recipe, and that order matters: WipeStreaks and PrintsInDust take away dirt that must already be
 * there. They do so between BeginErasing and the line that puts c.op back, and then draw normally
 * again. The other traces only add paint, partly through Heap and Tape.
 */
namespace Velmora.Look;

// Dust and grime come up in every job, so three times in four they carry a trace of what happened to the thing.
sealed partial class Recipes
{
    void Variant(DirtLook look)
    {
        // Count gives 0 to 3, and 0 matches no row, so the coat stays plain. The number is thrown
        // before the rows are compared, whatever the look.
        Action? extra = (look, Count(0, 4)) switch
        {
            (DirtLook.Dust, 1) => WipeStreaks,
            (DirtLook.Dust, 2) => PrintsInDust,
            (DirtLook.Dust, 3) => CornerClumps,
            (DirtLook.Grime, 1) => Runs,
            (DirtLook.Grime, 2) => Scribbles,
            (DirtLook.Grime, 3) => PieceOfTape,
            _ => null,
        };
        extra?.Invoke();
    }

    void WipeStreaks()
    {
        c.roundCap = true;
        int streaks = Count(2, 2);
        // Shared by the streaks, which each turn a little from it, as strokes of one wipe would.
        float heading = Pi * Roll();
        for (int i = 0; i < streaks; i++)
        {
            var at = At(0.2f * m);
            float turn = heading + Sway(0.5f);
            var half = 0.5f * m * Roll(0.25f, 0.3f) * Maths.Direction(turn);
            var before = BeginErasing();
            // Erasing heeds only the alpha, not the black: 0.75 leaves a quarter of the dirt, so a
            // level of 0.8 drops to 0.2.
            Stroke(C(0, 0, 0, 0.75f), m * Roll(0.035f, 0.02f));
            Curve(at - half, at + Jitter(0.05f * m), at + half);
            // Put back before the blob, which is dust pushed up at the end of the streak and would
            // otherwise erase too.
            c.op = before;
            Blob(at + half, 0.03f * m, C(210, 200, 180, 0.6f), 0.7f, turn);
        }
    }

    void PrintsInDust()
    {
        for (int left = Count(2, 3); left > 0; left--)
        {
            var at = At(0.12f * m);
            float radius = m * Roll(0.045f, 0.02f), turn = Pi * Roll();
            var before = BeginErasing();
            Blob(at, radius, C(0, 0, 0, 0.7f), PrintSquash, turn);
            c.op = before;
            Stroke(C(190, 180, 160, 0.35f), 0.8f);
            // Dividing by 4.5 puts the ridges at 0.22, 0.44, 0.67 and 0.89 of the radius, so the
            // outermost stays within the cleared print.
            for (int ridge = 1; ridge <= 4; ridge++)
                Ridge(at, radius * ridge / 4.5f, turn, Tau * Roll(), 1.4f * Pi);
        }
    }

    void CornerClumps()
    {
        // Each clump throws its own corner, so both can land in the same one. The spread is less
        // than the inset, which keeps the centres at least 0.02 * m inside the edges.
        for (int i = 0; i < 2; i++)
            Heap(Corner(0.08f * m), 18, 0.06f, 0.012f, 0.02f, C(200, 196, 188, 0.9f));
    }

    void Runs()
    {
        for (int left = Count(2, 2); left > 0; left--)
        {
            var at = At(0.15f * m);
            var end = at + new Vector2(0, m * Roll(0.12f, 0.2f));
            float width = m * Roll(0.012f, 0.012f);
            c.roundCap = true;
            // The broad dark stroke lies under the narrower one and shows as its border. Their
            // lower ends sway separately, so the border is uneven.
            Stroke(C(120, 72, 30, 0.35f), 1.5f * width);
            Line(at, end + new Vector2(Sway(3 * width), 0));
            Stroke(C(170, 112, 50, 0.4f), width);
            Line(at, end + new Vector2(Sway(2 * width), 0));
            Blob(end, 1.4f * width, C(140, 86, 36, 0.5f), C(140, 86, 36, 0.1f));
            Blob(at - new Vector2(0, width), 2.4f * width, C(170, 112, 50, 0.3f), 0.8f);
        }
    }

    void Scribbles()
    {
        for (int left = Count(1, 2); left > 0; left--)
        {
            var at = At(0.2f * m);
            bool biro = Roll() < 0.6f;
            Stroke(biro ? C(40, 60, 150, 0.35f) : C(170, 40, 50, 0.3f), biro ? 1.1f : 2.6f);
            c.roundCap = true;
            Begin(at);
            float heading = Tau * Roll();
            for (int i = 0; i < 9; i++)
            {
                // The turn adds to the last heading instead of replacing it, so the line wanders
                // on without jumping.
                heading += Sway(2.2f);
                float step = m * Roll(0.02f, 0.03f);
                var next = at + step * Maths.Direction(heading);
                var control = (at + next) / 2 + Jitter(step);
                c.QuadraticCurveTo(control.X, control.Y, next.X, next.Y);
                at = next;
            }
            // Nine curves are stroked as one path. Stroked singly, the translucent ink would
            // darken at every joint.
            c.StrokePath();
        }
    }

    void PieceOfTape()
    {
        var at = At(0.2f * m);
        float width = m * Roll(0.16f, 0.12f);
        Tape(at, width, width * Roll(0.45f, 0.35f), Sway(0.6f));
    }
}
