/*
 * Plays the style step one move at a time. NextMove calls Style, which reads the tab, the picked
 * paint and the coat from the level and returns a single routine: wait, skip, tap the card, paint
 * or stick. Painting borrows Rows and Rub from cleaning, and so shares their alternating
 * direction. Play compares StyleStanding around the move, and its fruitless count makes the next
 * try turn the device elsewhere.
 */
using System.Collections;

namespace Velmora.Tools;

// The style step as a person does it: pick the starred paint, brush what is bare, turn the device, brush again; or stick one sticker on.
public sealed partial class ScriptedPlayer
{
    /// <summary>Stage units between two rows of the paint brush.</summary>
    const float BrushRows = 30;

    /// <summary>
    /// Coverage counts to two decimals, so going from 0.412 to 0.414 alone reads as no headway.
    /// </summary>
    string StyleStanding => level.Styling is { stylePart: { } part } style
        ? $"{part.Id} {part.style.painted} {part.style.stuck} {part.style.stickerCount} {style.paintPick} {part.style.coat?.Coverage():0.00} {style.paintCanDone}"
        : "";

    IEnumerator Style()
    {
        var (style, card) = (level.Styling, Dock.ui!);
        if (!level.StyleLeft)
            return Until(() => level.phase == Phase.Done);
        if (SkipsCleaning)
            return SkipTheRest();
        if (style.styleTab == "sticker")
            return style.Sticking.StickerCanFinish() ? TapCard(card.DoneCentre, "Done") : StickOneOn(style.stylePart!);
        // With paint 3 wanted and 1 picked, swatch 3 is tapped. With nothing wanted (-1) and
        // nothing picked, swatch 0 is; with nothing wanted, a paint already picked is kept.
        if (style.paintPick < 0 || (style.paintWantIx >= 0 && style.paintPick != style.paintWantIx))
            return TapCard(card.SwatchCentre(Math.Max(style.paintWantIx, 0)), "the wanted paint");
        return style is { paintCanDone: false, stylePart.style.coat: { } coat } ? Paint(coat) : TapCard(card.DoneCentre, "Done");
    }

    bool IsBareInStyle(Vector2 at) =>
        !level.Hands.ToolHit(at.X, at.Y) && !level.Picking.TakesDriver(at.X, at.Y) && at.Y < Dock.ui!.DockTop && !Dock.ui.Blocks(at.X, at.Y) && UiInput.Hit(at) == null;

    /// <summary>
    /// Without a button to tap it only waits briefly, leaving the next move to look again.
    /// </summary>
    IEnumerator TapCard(Vector2? button, string name)
    {
        lastTried = $"to tap {name} on the card";
        Reached?.Invoke("styling");
        return button is { } at ? finger.Tap(World.ToScreen(at)) : Pause(0.2f);
    }

    IEnumerator Paint(PaintCoat coat)
    {
        var style = level.Styling;
        lastTried = $"to paint: {coat.Coverage():0.00} covered, the largest gap {coat.BiggestGap():0.00}, most on {coat.MostDrySide()}";
        // Turns when too little of the dry coat is in view: with 80 dry entries, fewer than 10
        // points on the screen. From the second failure on, the view also leans about 31 degrees
        // aslant.
        if (fruitless > 0 || style.DryScreenPoints().Count < coat.Dry().Count / 8f)
        {
            var side = Maths.Mirror(PaintCoat.FaceDir(coat.MostDrySide()));
            var aslant = fruitless > 1 ? 0.6f * (Maths.AngleAxis(100 * fruitless, side) * Maths.Perpendicular(side)) : Vector3.Zero;
            yield return Show((side + aslant).Normalised);
        }
        yield return Until(() => level.Cleaning.Pose.ToolScreen() != null, 2);
        // A small part is covered before the brush has come far enough, and is then gone over once more.
        var bare = coat.Coverage() < 1 ? style.DryScreenPoints() : [.. WorldCorners(coat.meshes).Select(World.Project)];
        if (level.Cleaning.Pose.ToolScreen() is { } brush && bare.Count > 0)
            yield return Rub(brush, Rows(bare, BrushRows));
    }

    /// <summary>
    /// Nine points a mesh, which give Rows an area to sweep when no dry points are left.
    /// </summary>
    static IEnumerable<Vector3> WorldCorners(IEnumerable<MeshRenderer> shown) =>
        shown.SelectMany(mesh => Enumerable.Range(0, 8).Select(mesh.Bounds.Corner).Append(mesh.Bounds.Centre));

    IEnumerator StickOneOn(Part part)
    {
        lastTried = $"to find a flat spot on {part.Id}";
        if (fruitless > 0)
            yield return Show(Maths.Mirror(PaintCoat.FaceDir(PaintCoat.SIDES[fruitless % PaintCoat.SIDES.Length])));
        if (Dock.ui!.StickerCentre(0) is not { } tile)
            yield break;

        yield return finger.Press(World.ToScreen(tile));
        // The device slides up to make room for the card.
        yield return Pause(0.6f);
        // Worked out only after the pause, since the device has moved by then. The probe gets the
        // same finger points that the slide goes to, with StickerOffset already taken off.
        var middle = World.Project(Level.WorldBounds(part).Centre) - Sticking.StickerOffset;
        var spot =
            middle + Autoplay.StickerSpots(off => level.Styling.Sticking.StickerProbe(middle.X + off.X, middle.Y + off.Y).placeable)[0];
        yield return finger.Slide(World.ToScreen(spot), 0.4f);
        Reached?.Invoke("sticking");
        yield return finger.Lift();
    }
}
