/*
 * Drives a running level with random but repeatable input: taps, drags, wheel turns, lost focus,
 * and changes of frame rate and window size, all drawn from one Random. Fidget picks a deed, notes
 * it in Deeds and hands back a routine that does nothing more until the caller runs it. A deed may
 * be dropped halfway, so LetGo is there to put buttons, focus and clock step back.
 */
using System.Collections;

namespace GameTests;

/// <summary>Does to the window whatever a seed gives, in the middle of whatever is going on. Most touches are aimed at something.</summary>
sealed class CarelessPlayer(Level level, Random dice)
{
    static readonly (int width, int height)[] Windows = [(475, 844), (360, 800), (768, 1024), (1280, 720), (200, 1000), (700, 710), (900, 90)];
    static readonly int[] FrameRates = [8, 20, 30, 144];

    readonly Fingertip[] fingers = [new(), new(), new(mouse: true)];

    /// <summary>What it has done, for the report of a failure.</summary>
    public List<string> Deeds { get; } = [];

    /// <summary>One deed, as a routine; one <paramref name="beside"/> another is done with the second finger.</summary>
    public IEnumerator Fidget(bool beside = false)
    {
        // Without beside the index is 0 or 2, the first finger or the mouse; index 1 stays free
        // for a deed that runs at the same time.
        var finger = fingers[beside ? 1 : 2 * dice.Next(2)];
        // The aim of a tap is fixed here, but Drag is an iterator and aims only as it runs, so its
        // legs follow parts that have moved since.
        var (name, deed) = dice.Next(15) switch
        {
            < 2 => ("tap", finger.Tap(Aim())),
            < 4 => ("double tap", DoubleTap(finger, Aim())),
            < 9 => ("drag", Drag(finger, MouseButton.Left)),
            9 => ("other button", Drag(fingers[2], MouseButton.Right)),
            10 => ("wheel", Wheel()),
            11 => ("lost focus", LookAway()),
            12 => ("frame rate", ChangePace()),
            _ => ("resize", Resize()),
        };
        Deeds.Add($"{level.time:0.00} {name}{(finger.IsMouse ? " (mouse)" : "")}");
        return deed;
    }

    /// <summary>
    /// Ends whatever an abandoned deed left pressed, unfocused or slowed. The window keeps the size
    /// that Resize last gave it.
    /// </summary>
    public void LetGo()
    {
        foreach (var finger in fingers)
            LetGo(finger);
        App.SetFocus(true);
        Clock.FixedStep = 1f / 60;
    }

    public static void LetGo(Fingertip finger)
    {
        finger.LetGo(MouseButton.Left);
        finger.LetGo(MouseButton.Right);
    }

    Vector2 Aim()
    {
        // The part is drawn before the case, so it costs a roll even where the case ignores it.
        // The level must have at least one part.
        var (world, part) = (level.world, level.parts[dice.Next(level.parts.Count)]);
        // Case 0 runs from a tenth of the width left of the stage to a tenth right of it, as 1.2 *
        // 0 - 0.1 = -0.1 and 1.2 * 1 - 0.1 = 1.1. Cases 6 to 9 share the last arm.
        var at = dice.Next(10) switch
        {
            0 => new Vector2(world.w * (1.2f * dice.NextSingle() - 0.1f), world.h * dice.NextSingle()),
            1 => world.Project(level.driver!.AlongTool(0.6f)),
            2 => world.Project(level.SeatCentre(part)) + new Vector2(0, Carrying.LIFT_PX),
            3 => world.Project(level.Marks.Ghosts.HoleAt(part)) + Screwdriver.DriverTipOffset,
            4 => world.Project(level.Marks.Ghosts.HoleAt(part)),
            5 => level.Badges.BadgeOf(part) ?? world.Project(world.ScrewBoxCentre),
            _ => world.Project(level.PartCentre(part)),
        };
        return world.ToScreen(at);
    }

    /// <summary>
    /// Two times in three the wait is 0 seconds. The dice are rolled at the call, not when the
    /// routine runs.
    /// </summary>
    IEnumerator Dither() => Pause(dice.Next(3) == 0 ? 1.2f * dice.NextSingle() : 0);

    static IEnumerator Pause(float seconds)
    {
        yield return Wait.RealSeconds(seconds);
    }

    static IEnumerator DoubleTap(Fingertip finger, Vector2 at)
    {
        yield return finger.Tap(at);
        yield return Pause(0.05f);
        yield return finger.Tap(at);
    }

    IEnumerator Drag(Fingertip finger, MouseButton button)
    {
        yield return finger.Press(Aim(), button);
        yield return Dither();
        for (int legs = dice.Next(1, 4); legs > 0; legs--)
        {
            yield return finger.Slide(Aim(), 0.02f + 0.3f * dice.NextSingle());
            yield return Dither();
        }
        yield return finger.Lift(button);
    }

    IEnumerator Wheel()
    {
        int notch = dice.Next(2) == 0 ? 1 : -1;
        // The upper bound is exclusive, so this gives 1 to 7 notches, one a frame and all in one
        // direction.
        for (int notches = dice.Next(1, 8); notches > 0; notches--)
        {
            Input.ReportWheel(notch);
            yield return null;
        }
    }

    IEnumerator LookAway()
    {
        App.SetFocus(false);
        yield return Dither();
        App.SetFocus(true);
    }

    IEnumerator ChangePace()
    {
        Clock.FixedStep = 1f / FrameRates[dice.Next(FrameRates.Length)];
        yield return null;
    }

    IEnumerator Resize()
    {
        var (width, height) = Windows[dice.Next(Windows.Length)];
        Screen.Resize(width, height);
        yield return null;
    }
}
