/*
 * Paints the tools as layered shapes round the origin, with no slant of their own: Signs holds a
 * slant for each and turns the canvas before the call. Parts are painted from the back to the
 * front, and a ferrule, collar or lid often comes late because it hides the joint between two
 * others. Moving a call can therefore bare a raw edge, even when no coordinate changes. Body gives
 * the solid parts, Cord the wires and hoses, and Strokes and Patch the details.
 */
using static Velmora.UIKit.Sketch;

namespace Velmora.UIKit;

/// <summary>The tools among the <see cref="Signs"/>, upright.</summary>
static class ToolSigns
{
    const string White = "#FFFFFF";

    public static void Brush(Easel easel)
    {
        easel.Body("M-6.4 3 L-8.6 17 Q0 19.6 8.6 17 L6.4 3 Z", "#C0954E", "#F6DFA6", "#E3BC72");
        easel.Strokes("M-3.8 6 L-5 17 M-1.2 6 L-1.6 17.6 M1.3 6 L1.7 17.6 M3.8 6 L5 17", "#B98C48", 0.6f, 0.7f);
        easel.Body("M-2.6 -3 Q-2 -8 -3.6 -15 A3.8 4.4 0 1 1 3.6 -15 Q2 -8 2.6 -3 Z", "#23776D", "#4FBBAB", "#2E958A");
        easel.Strokes("M-1.5 -18 Q-1.7 -14 -0.9 -10", White, 0.4f, 1.1f);
        // The ferrule runs from -3.6 to 4 and so covers both the handle's foot at -3 and the top
        // of the bristles at 3.
        easel.Body("M-5 -3.6 H5 Q6 -3.6 6.1 -2.4 L6.6 4 H-6.6 L-6.1 -2.4 Q-6 -3.6 -5 -3.6 Z", "#8F959B", "#F2F3F4", "#BFC4C9");
        easel.Strokes("M-5.8 1.6 H5.8", "#8F959B", 0.7f, 0.7f);
    }

    public static void Sponge(Easel easel)
    {
        easel.Body("M-15 -4 H15 V7 Q15 11 11 11 H-11 Q-15 11 -15 7 Z", "#C9961F", "#FFDF66", "#F3BE34");
        // Overlaps the yellow block by 1 unit, so that no gap can show between the two layers.
        easel.Body("M-15 -3 V-7 Q-15 -10 -12 -10 H12 Q15 -10 15 -7 V-3 Z", "#2F7345", "#5DB57A", "#3F9160");
        easel.Strokes("M-9 2 h0.1 M1 6 h0.1 M9 1.5 h0.1", "#CF9A22", 0.9f, 3.2f);
        easel.Strokes("M-6 7 h0.1 M-1.5 1 h0.1 M10 7 h0.1 M5 3 h0.1", "#CF9A22", 0.8f, 1.8f);
        // The suds come last, to stand in front of the sponge's top edge at -10.
        easel.Body(Disc(9, -13, 3.4f), "#8FC3DE", White, "#D9EEF9");
        easel.Body(Disc(2.5f, -14.5f, 2), "#8FC3DE", White, "#D9EEF9");
    }

    public static void AirDuster(Easel easel)
    {
        easel.Cord("M1 -13.4 H-13", "#9C3324", "#EE6B52", 1.5f);
        easel.Cord("M2.4 -17 L10 -18.8", "#22262F", "#5A6275", 1.6f);
        // The head goes over the roots of the thin tube and the lever, and its own foot is covered
        // next by the dome.
        easel.Body(Box(1, -16.6f, 7.6f, 7, 1.8f), "#22262F", "#5A6275", "#3B4252");
        easel.Body("M-2.2 -5 Q-2 -10.6 5 -10.6 Q12 -10.6 12.2 -5 Z", "#7B838B", "#F2F3F4", "#AEB6BD");
        easel.Body("M-2.8 -5.4 H12.8 V16 Q12.8 18.6 10.2 18.6 H-0.2 Q-2.8 18.6 -2.8 16 Z", "#235F86", "#7CC4EC", "#4899CB");
        // The label keeps 0.6 clear of the can's edge on both sides, so the blue shows round it.
        easel.Patch(Box(-2.2f, -1.6f, 14.4f, 12, 0.4f), "#FBF0D2");
        easel.Patch(Box(-2.2f, 12.4f, 14.4f, 2.2f, 0.4f), "#F3BE34");
        easel.Strokes("M0 3.2 H7.4 Q9.8 3.2 9.4 1 M1 6 H7 Q9.4 6 9 8.2", "#24466B", 1, 1.2f);
        easel.Strokes("M-15.4 -8.6 L-11.4 -9.6 M-13.4 -4.2 L-10 -6.4", "#6DB2E8", 1, 1.6f);
    }

    public static void WireBrush(Easel easel)
    {
        // The wires start at y 1, inside the wood that is painted next, and lean outward toward
        // both ends of the row.
        const string wires = "M-17 1 L-18 9.4 M-14 1 L-14.6 9.8 M-11 1 V10 M-8 1 L-7.6 10 M-5 1 L-4.2 9.8 M-2 1 L-0.8 9.4";
        easel.Cord(wires, "#7C5A16", "#E0B350", 1.1f);
        easel.Body("M-17 -5 H0 L6 -4.6 V0.2 L0 2 H-17 A3.5 3.5 0 0 1 -17 -5 Z", "#8A5526", "#EEC584", "#D19C55");
        // The handle starts at x 4 and the wood ends at 6, so the handle overlaps it by 2.
        easel.Body("M4 -5 L16 -7 A3.6 3.6 0 0 1 16.6 0.4 L4 0.8 Z", "#9C3324", "#F27E5E", "#D94F32");
        easel.Strokes("M-16.6 -3 H0", White, 0.4f, 1.1f);
        easel.Patch(Disc(15.6f, -3.3f, 1.3f), "#5E2016");
    }

    public static void Vacuum(Easel easel)
    {
        // Both ends of the loop lie at x 5, within the motor housing, which reaches 6.6 and is
        // painted later.
        easel.Cord("M5 -17.4 Q12.4 -18.4 12.4 -13 Q12.4 -8 5 -9", "#A23A22", "#EE7654", 2.2f);
        // Of this neck only the part from 8.8 to 12.8 stays in sight, between the funnel and the
        // floor head.
        easel.Body(Box(-1.8f, 7, 3.6f, 8, 0.8f), "#2C3140", "#8B94A9", "#5F687E");
        easel.Body(Box(-8.6f, 12.8f, 17.2f, 6.2f, 2.6f), "#2C3140", "#8B94A9", "#5F687E");
        easel.Body(Box(-5.8f, -7, 11.6f, 11, 0.8f), "#7796A8", "#F4FAFD", "#C9E0EC");
        easel.Strokes("M-2.4 -5 L-2 0 M0 -5 V0.4 M2.4 -5 L2 0", "#B59F72", 0.9f, 1.2f);
        easel.Body("M-6 2.8 H6 Q6 6 2.2 8.8 H-2.2 Q-6 6 -6 2.8 Z", "#A88E56", "#FFF3D2", "#EBD39C");
        // Covers the top unit of the clear bin, as the funnel covers its bottom, so the bin seems
        // held between them.
        easel.Body("M-6.6 -6 V-15 Q-6.6 -20.4 0 -20.4 Q6.6 -20.4 6.6 -15 V-6 Z", "#A23A22", "#F68C68", "#DD5634");
        easel.Strokes("M-2.6 -16.6 H2.6 M-2.6 -14.2 H2.6", "#7C2A18", 0.8f, 1.1f);
        easel.Patch(Disc(0, -9.8f, 1.8f), "#FBF3E1");
    }

    public static void Scraper(Easel easel)
    {
        easel.Body("M-3.2 -1 C-7 1 -8.8 6 -8.8 17 H8.8 C8.8 6 7 1 3.2 -1 Z", "#C08A14", "#FFD648", "#F2B21E");
        easel.Strokes("M-7.2 15 H7.2", "#FFF3CE", 1, 2);
        easel.Body(Box(-4, -20.5f, 8, 18, 3.6f), "#1B2B4A", "#6A87C4", "#3D5A96");
        // Painted after the blade and the handle, since it hides where they meet: the handle ends
        // at -2.5 and the blade starts at -1.
        easel.Body(Box(-4.6f, -4.4f, 9.2f, 4.4f, 1.4f), "#C08A14", "#FFD648", "#F2B21E");
        easel.Strokes("M0 -16.4 h0.1", "#FBF3E1", 1, 2.4f);
        easel.Strokes("M-1.8 -11.4 H1.8 M-1.8 -8.4 H1.8", "#16223C", 0.8f, 1.1f);
    }

    public static void SprayGun(Easel easel)
    {
        // The trigger's upper end lies inside the barrel, which is painted over it.
        easel.Cord("M0 1 Q1.6 5 0.4 7.6 Q0 9.6 1.2 11.6", "#22262F", "#5A6275", 1.6f);
        easel.Body("M11.4 14 L14.4 13 L16 18.6 L13.2 19.6 Z", "#A87A16", "#FFDF66", "#E0AA2A");
        // The neck spans from -7.4 to -3, enough to run under both the cup, which ends at -6.6,
        // and the barrel, which starts at -4.
        easel.Body(Box(-4.6f, -7.4f, 3.2f, 4.4f, 0.6f), "#A87A16", "#FFDF66", "#E0AA2A");
        easel.Body("M-9 -16 H3 V-12.6 Q3 -6.6 -3 -6.6 Q-9 -6.6 -9 -12.6 Z", "#66707A", "#F2F3F4", "#A9B3BC");
        easel.Body(Box(-9.8f, -18.6f, 13.6f, 3, 1.4f), "#66707A", "#F2F3F4", "#BFC4C9");
        easel.Body(Box(10, -5, 5.4f, 5, 1.4f), "#22262F", "#5A6275", "#3B4252");
        // Barrel and grip are a single outline, so no line parts them. It hides the inner sides of
        // the brass fitting at the grip's foot and of the dark knob behind.
        easel.Body("M-8 -4 H2.6 Q4 -7.6 7.6 -7.4 Q11.4 -7 11.4 -2 L15.8 12 Q16.4 14.2 14.2 14.8 L11.4 15.6 Q9.4 16 8.8 14 L4.8 2.6 H-8 Z",
            "#17584F", "#4CC2A4", "#259079");
        // The nozzle overlaps the barrel's front end at -8, so it must follow the body.
        easel.Body(Box(-11.6f, -4.8f, 4.4f, 8.2f, 1.4f), "#22262F", "#5A6275", "#3B4252");
        easel.Strokes("M9 6.6 L11.6 5.8 M10 9.6 L12.6 8.8", "#17584F", 0.8f, 1.1f);
        easel.Strokes("M-15 -0.8 h0.1 M-18.2 -3.8 h0.1 M-18.2 2.4 h0.1", "#4FB6CE", 1, 2.2f);
    }

    public static void Can(Easel easel)
    {
        easel.Body("M-2.4 -17 H2.4 V-11 H-2.4 Z", "#8F959B", White, "#DDE0E3");
        // The dome covers the foot of the spray button, and the can's body then covers the edge of
        // the dome.
        easel.Body("M-7 -6 Q-7 -12.5 0 -12.5 Q7 -12.5 7 -6 Z", "#7B838B", "#E4E8EB", "#A3ADB6");
        easel.Body("M-7.5 -6 H7.5 V14 Q7.5 16.5 5 16.5 H-5 Q-7.5 16.5 -7.5 14 Z", "#A5481A", "#F59A4C", "#DD6F22");
        // A single stroke 4 wide makes the label band, from 3 to 7.
        easel.Strokes("M-5.4 5 H5.4", "#FBF3E1", 1, 4);
        easel.Strokes("M-7 -14 h0.1 M-11 -15 h0.1 M-11 -10.6 h0.1 M-15 -12.6 h0.1", "#DD6F22", 0.8f, 2);
    }

    public static void SandingBlock(Easel easel)
    {
        easel.Body("M-13 2 V-5 Q-13 -10 -7 -10 H7 Q13 -10 13 -5 V2 Z", "#8A5526", "#EBC088", "#CC9350");
        easel.Strokes("M-8.6 -6.4 H3 M-3 -3.4 H8.6", "#A9702F", 0.6f, 1);
        // The pad starts at 0 and the wooden block ends at 2, so the block seems pressed into it.
        easel.Body(Box(-16, 0, 32, 9.6f, 2.6f), "#7E3620", "#CC7048", "#A9502E");
        easel.Strokes("M-12 3.4 h0.1 M-8 6.6 h0.1 M-4 3 h0.1 M0 6.2 h0.1 M4 3.4 h0.1 M8 6.8 h0.1 M12 3.6 h0.1", "#F6DFA6", 0.9f, 1.4f);
        easel.Strokes("M-11 13 h0.1 M-4 14.4 h0.1 M3 13 h0.1", "#CBAE80", 1, 2);
    }

    public static void Palette(Easel easel)
    {
        easel.Body(
            "M0 -15 C11 -15 17.4 -8 17.4 -1 C17.4 7 10 5 7 7 C4 9.4 8 15.6 -1 15.6 C-10 15.6 -17.4 9 -17.4 0 C-17.4 -9 -10 -15 0 -15 Z",
            "#9A6F3F", "#F3D9A8", "#DDB273");
        easel.Body(Disc(-10.4f, 0, 3), "#9C3324", "#EE7B66", "#D9523F");
        easel.Body(Disc(-6, -7.8f, 3), "#C9961F", "#FFDF66", "#F3BE34");
        easel.Body(Disc(3, -9, 3), "#3F7F22", "#86C957", "#67B23A");
        easel.Body(Disc(10.4f, -3, 3), "#235F96", "#6DB2E8", "#3E8FD0");
        // The thumb hole is a disc of darker wood, not an opening, so the background does not show
        // through it.
        easel.Body(Disc(-2.4f, 8.4f, 2.7f), "#9A6F3F", "#B98850", "#D2A669");
    }

    public static void Screwdriver(Easel easel)
    {
        // Tip down and handle up, the tool is about 43 units long, more than the box. The slant of
        // 45 degrees in Signs lays it along the diagonal, with the tip at the lower left.
        easel.Body("M-1.4 0 H1.4 V14 L2.6 16.4 L1.6 22 H-1.6 L-2.6 16.4 L-1.4 14 Z", "#66707A", "#F2F3F4", "#A9B3BC");
        easel.Body(Box(-3.2f, -1.6f, 6.4f, 4.4f, 1.2f), "#A87A16", "#FFDF66", "#E0AA2A");
        // Comes after the collar and covers its top unit.
        easel.Body(Box(-5, -21.6f, 10, 21, 4.2f), "#A5481A", "#F59A4C", "#DD6F22");
        easel.Strokes("M-1.8 -17 V-5", White, 0.4f, 1.3f);
        easel.Strokes("M1.8 -17 V-5", "#A5481A", 0.45f, 1.3f);
    }

    public static void Spanner(Easel easel)
    {
        // One path makes the jaw and the shaft: two arcs of 8.8 form the round head, and the notch
        // between x -3.6 and 3.6 goes down to a point at -9.4.
        easel.Body("M-3.2 -3 A8.8 8.8 0 0 1 -3.6 -19.4 V-11.5 L0 -9.4 L3.6 -11.5 V-19.4 A8.8 8.8 0 0 1 3.2 -3 V6 H-3.2 Z",
            "#66707A", "#E4E8EB", "#A3ADB6");
        // The grip starts at 2 and hides the shaft's square end at 6.
        easel.Body("M-4 2 H4 V16.5 A4 4 0 0 1 -4 16.5 Z", "#1E4F80", "#62ABE6", "#2F74B0");
        easel.Strokes("M-1.8 4.5 V15", White, 0.35f, 1.2f);
    }
}
