/*
 * Shows the device's name, a line about the step at hand and a bar for its progress. The paper
 * stays hidden until Begin, which also resets every step to hidden. SetCheck stores the state of
 * one step and then works out the line, its colour and the bar's share afresh from all of checks.
 * The bar glides to that share only while Tick is called.
 */
namespace Velmora.UI;

/// <summary>The paper at the top right that names the device and the step at hand.</summary>
public sealed class Ticket
{
    const float Width = 170, Height = 101, Inset = 15, Inner = Width - 2 * Inset;

    static readonly Colour StepOn = Colour.Hex(0xC2611F), StepDone = Colour.Hex(0x6D9A23);
    /// <summary>
    /// The place in this list is the step's number, which SetCheck and checks use too.
    /// </summary>
    static readonly (string term, string english)[] Steps =
        [("Hud/Take_Apart", "Take apart"), ("Hud/Clean", "Clean"), ("Hud/Repair", "Repair"), ("Hud/Rebuild", "Rebuild"), ("Hud/Style", "Style")];

    /// <summary>
    /// Hud reads the old state here before it calls SetCheck, to tell whether a step has just been
    /// finished. A direct write would leave the line and the bar as they were.
    /// </summary>
    public readonly (Hud.Check state, int done, int total, bool hidden)[] checks = new (Hud.Check, int, int, bool)[Steps.Length];
    public readonly Label name, step;

    readonly UiLayer layer;
    readonly CanvasRect paper;
    readonly Bar bar;

    public Ticket(UiLayer layer)
    {
        this.layer = layer;
        paper = Paper.Note.Put("ticket", layer.stage, 0, 0, Width, Height);
        paper.Rotation = 1.5f;
        paper.Node.Active = false;
        UiKit.PlaceCentre(Paper.Tape.Put("tape", paper, 0, 0, 48, 15), 52, 0, 48, 15).Rotation = 3;

        name = Line("name", 25, Paper.TitleInk, middle: 26);
        name.Weight = TextKit.TitleWeight;
        step = Line("step", 21, StepOn, middle: 54);
        HudPieces.Groove.Put("groove", paper, Inset, 76, Inner, 11);
        bar = new Bar(paper, HudPieces.OrangeBar, Inset, 76, Inner, 11);
    }

    Label Line(string title, float css, Colour ink, float middle)
    {
        var line = UiKit.Txt(title, paper, css, ink, TextAnchor.MiddleLeft, Inset, middle - 20, Inner, 40);
        (line.ShrinkTo, line.Ellipsis) = (18, true);
        return line;
    }

    public void Layout(float safeTop) => UiKit.PlaceCentre(paper, layer.W - 14 - Width / 2, safeTop + 13 + Height / 2, Width, Height);

    public void Tick(float dt) => bar.Tick(dt);

    public void Begin(string device)
    {
        paper.Node.Active = true;
        Array.Fill(checks, (Hud.Check.Todo, 0, 0, true));
        SetName(device);
        bar.Jump(0);
    }

    public void SetName(string device) => TextKit.Words(name, device);

    public void SetCheck(int index, (Hud.Check state, int done, int total, bool hidden) check)
    {
        // The same state again changes nothing on the paper, so repeated calls cost little.
        if (checks[index] == check)
            return;
        checks[index] = check;

        // The first open step wins; a finished one is named only when none is open.
        var open = Array.FindIndex(checks, check => check is { hidden: false, state: Hud.Check.On });
        // With nothing finished, the first name in Steps is shown. That case has to come before
        // the test for all done, which is also true when every step is hidden.
        var last = Array.FindLastIndex(checks, check => check is { hidden: false, state: Hud.Check.Done });
        // With 3 of 8 done, the line reads "Clean (3/8)" and the bar goes to 0.375; the cast keeps
        // the division from giving 0. With a total of 0, the name stands alone and the bar is
        // full.
        if (open >= 0 && checks[open] is var (_, done, total, _))
            Show(total > 0 ? $"{NameOf(open)} ({done}/{total})" : NameOf(open), StepOn, total > 0 ? (float)done / total : 1);
        else if (last < 0)
            Show(NameOf(0), StepOn, 0);
        else if (Array.TrueForAll(checks, check => check.hidden || check.state == Hud.Check.Done))
            Show(Lang.T("Hud/Done", "✓ Done"), StepDone, 1);
        else
            Show("✓ " + NameOf(last), StepOn, 1);
    }

    static string NameOf(int step) => Lang.T(Steps[step].term, Steps[step].english);

    void Show(string words, Colour ink, float share)
    {
        TextKit.Words(step, words);
        step.Colour = ink;
        bar.Target = share;
    }
}
