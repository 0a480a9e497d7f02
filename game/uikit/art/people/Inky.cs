/*
 * Paints the cat in two poses, plus a separate paw and head, straight onto the Gouache and without
 * keeping any state. Sitting and Asleep lay tail, body and paws first, then move the origin and
 * call Head last, so that it covers the neck. Head works round its own origin, so a caller must
 * place it.
 */
using static Velmora.UIKit.Stance;

namespace Velmora.UIKit;

/// <summary>The night watchman's cat, who is everywhere first. The origin is the ground under him.</summary>
static class Inky
{
    static readonly Pigment Fur = "#463C4C", Eye = "#F3DA74";

    /// <summary>80 high.</summary>
    public static void Sitting(Gouache paint, Moods mood, bool tailHangs = false)
    {
        bool startled = mood == Moods.Surprised;
        // Surprise wins over tailHangs. The hanging tail goes down to y = 42, below the ground
        // line at 0, so it needs an edge to sit on.
        string tail = startled ? "14,-8 30,-22 34,-62" : tailHangs ? "14,-6 28,6 25,28 32,42" : "14,-4 32,-6 38,-22 33,-36 38,-45";
        paint.Cord(paint.Trace(tail), Fur, startled ? 11 : 7);
        paint.Solid(paint.Curve("-14,-42 10,-44 23,-20 20,0 0,3 -19,-2 -20,-20"), Fur, 3, rim: true);
        paint.Fill(paint.Oval(-5, -27, 7, 10), Pigment.Cream);
        paint.Flat(paint.Oval(-12, -1, 6, 4.4f), Pigment.Cream);
        paint.Flat(paint.Oval(1, 1, 6, 4.4f), Pigment.Cream);
        using (paint.At(-2, -50))
            Head(paint, mood);
    }

    public static void Asleep(Gouache paint)
    {
        paint.Solid(paint.Curve("-28,-4 -22,-26 4,-38 30,-30 40,-10 30,1 0,2"), Fur, 3, rim: true);
        paint.Line("10,-8 14,-22 28,-22", Fur.Line, 1.2f);
        paint.Cord(paint.Trace("36,-8 28,1 4,3"), Fur, 7);
        // Covers the tail's end at 4,3 and so must follow it.
        paint.Flat(paint.Oval(0, 3, 6, 3.8f), Pigment.Cream);
        paint.Flat(paint.Oval(-40, -1, 7, 4), Pigment.Cream);
        using (paint.At(-24, -15, degrees: -14))
            Head(paint, Moods.Happy, asleep: true);
    }

    public static void Paw(Gouache paint, Vector2 from, Vector2 to)
    {
        paint.Solid(paint.Band(from, 6, to, 4.6f), Fur, 1.5f);
        paint.Flat(paint.Oval(to.X, to.Y, 6.4f, 5), Pigment.Cream);
    }

    public static void Head(Gouache paint, Moods mood, bool asleep = false)
    {
        paint.Solid(paint.Mirrored("0,-16 7,-15! 19,-29! 21,-8 22,5 13,15 0,17"), Fur, 2.5f, rim: true);
        foreach (int side in (int[])[-1, 1])
        {
            paint.Fill(paint.Moved(paint.Polygon("11,-15 17,-23 18,-12"), 0, 0, scaleX: side), "#D98C8C");
            paint.Line(paint.Moved(paint.Trace("14,6 29,3|14,9 28,11"), -1, 0, scaleX: side), Pigment.Cream, 0.8f, 0.8f);
            using var eye = paint.At(side * 9 - 1, -1);
            if (mood is Moods.Happy or Moods.Laugh)
            {
                // The lid arches up when glad and sags in sleep. The asleep flag counts only with
                // Happy or Laugh, which is why Asleep passes Happy.
                paint.Line(asleep ? "-4,0 0,2.6 4,0" : "-4,1 0,-2.6 4,1", Eye, 1.8f);
                continue;
            }
            float open = mood switch { Moods.Surprised => 6.4f, Moods.Serious => 2.4f, _ => 4.6f };
            // Half the width never falls below 5: Surprised gives a round eye of 6.4, Serious a
            // slit 5 by 2.4. The pupil's height is capped by the opening, so it stays within the
            // slit.
            paint.Fill(paint.Oval(0, 0, MathF.Max(5, open), open), Eye);
            paint.Fill(paint.Oval(-0.4f, 0, mood == Moods.Worried ? 3.2f : 1.6f, MathF.Min(3.8f, open)), Pigment.Dark);
        }
        paint.Fill(paint.Polygon("-3.6,5 1.6,5 -1,8"), "#E9A0A0");
        paint.Line("-6,10.4 -3,11 -1,8.6! 1,11 4,10.4", Pigment.Cream, 0.9f, 0.8f);
    }
}
