namespace Velmora.MiniGames.Paste;

/// <summary>
/// Thermal paste: hold on the chip to squeeze a dab, let go while the gauge is green, and press the cooler down. The flattened dabs must
/// cover the chip without running off it, or it is wiped clean. A job has one to four chips. This file takes the touches and runs that
/// round.
/// </summary>
public sealed partial class PasteGame : MiniGame
{
    internal enum Verdict { Good, Thin, Spilled }

    internal sealed class Dab(Pt at)
    {
        public Pt At = at;

        /// <summary>The amount: 1 covers a cell. And how much of it the cooler has pressed flat already.</summary>
        public float m, flat;

        public bool pressed => flat > 0 && m <= flat;
    }

    /// <summary>The amount that is squeezed in a second, and the most that a dab takes.</summary>
    const float RATE = 0.8f, GMAX = 1.6f;

    /// <summary>A touch that squeezes less than this was a mere tap.</summary>
    const float LeastDab = 0.04f;

    /// <summary>A touch so near to a dab is meant for it, however small the dab is.</summary>
    const float LeastReach = 14;

    const float DEMO_RATE = 3.5f;
    const float SqueezeSounds = 0.18f;

    static readonly Box BUTTON = new(Board.PANEL.Centre.x - 110, Board.PANEL.Bottom - 96, 220, 60);

    internal readonly List<Dab> dabs = [];
    internal List<ChipSpec> chips = [];
    internal int round;

    /// <summary>The last verdict on this chip, if there has been one.</summary>
    internal Verdict? result;

    readonly List<Box> bare = [];
    readonly KeptText<(int Chip, int Chips)> status = new(now => L.T("Mini.Paste/Chip_P0_P1", "chip {[p0]}/{[p1]}", now.Chip, now.Chips));
    float needCover, maxSpill;
    bool marks;

    /// <summary>The dab that was touched last, which the gauge shows; and what it held before that touch.</summary>
    Dab? active;
    float activeHeld;

    bool squeezing;
    Pt at;

    /// <summary>How far the cooler has come down, to 1; -1 while it is up.</summary>
    float press = -1;

    /// <summary>Seconds since the verdict, and since a dab was let go in the green; -1 for none.</summary>
    float resultT = -1, okT = -1;

    float sqT, t0;
    bool demoOn;

    /// <summary>An automatic player has been told to hold its finger down.</summary>
    bool pressAsked, spoils;

    public override string Key => "paste";

    public override string Title => L.T("Mini.Paste/Thermal_Paste", "Thermal paste");

    public override string Hint => L.T("Mini.Paste/Hold_On_The_Chip_To_2", "Hold on the chip to squeeze, lift in the green, then Press.");

    public override string BoardHint => L.T("Mini.Paste/HOLD_To_Squeeze_LIFT_In", "[HOLD] to squeeze, [LIFT] in the green, then [PRESS]");

    public override string? BoardStatus =>
        chips is [] ? null : status.For((Math.Min(round + 1, chips.Count), chips.Count));

    public override float? FlashY => BUTTON.y - 52;

    public ChipSpec Spec => chips[Math.Min(round, chips.Count - 1)];

    public Box Chip => BoxOf(Spec);

    int Cells => Spec.cols * Spec.rows;

    float VerdictStays => demoOn ? 0.6f : result == Verdict.Thin ? 1 : 1.3f;

    internal bool CanPress => press < 0 && dabs.Exists(dab => !dab.pressed);

    public override float Progress() =>
        MathF.Min(1, (round + (resultT >= 0 && result == Verdict.Good ? 1f : 0)) / Math.Max(chips.Count, 1));

    /// <summary>The chips that are done, and the share of this one's cells that have their paste.</summary>
    public override float Headway
    {
        get
        {
            float served = 0;
            for (int cell = 0; cell < Cells; cell++)
                served += DabIn(cell)?.m >= needCover ? 1 : 0;
            return round + served / Cells;
        }
    }

    public override void Start(int job, int variant)
    {
        int puzzle = Tiers.PuzzleJob(job, variant), tier = Tiers.TierOf(puzzle);
        chips = MakeChips(puzzle, puzzle == Tiers.TEACH ? 0 : tier + 1);
        (needCover, maxSpill) = Limits[tier];
        (marks, round, Won, demoOn) = (tier < 2, 0, false, false);
        NewRound();
        StartHand(puzzle == Tiers.TEACH);
    }

    public override void Tick(float dt, float t)
    {
        (t0, okT) = (t0 + dt, okT < 0 ? okT : okT + dt);
        TickSyringe(dt);
        if (Won)
            return;
        TickHand(dt);
        if (squeezing && active!.m < GMAX)
            Squeeze(active, dt);
        if (press is >= 0 and < 1 && (press = MathF.Min(1, press + dt / (demoOn ? 0.6f : 0.8f))) >= 1)
            Judge();
        if (resultT >= 0 && (resultT += dt) > VerdictStays)
            EndVerdict();
    }

    public override void Down(Pt p)
    {
        if (Won || demoOn)
            return;
        DropHand();
        // Who squeezes again has seen what was wrong.
        if (resultT >= 0 && result != Verdict.Good && OnChip(p))
            EndVerdict();
        if (press >= 0)
            return;
        if (BUTTON.Holds(p))
            TryPress();
        else if (OnChip(p))
            StartDab(p);
        else if (AREA.Holds(p))
            AskToHold();
    }

    public override void Move(Pt p)
    {
        if (!squeezing || demoOn)
            return;
        // What is pressed flat lies where it lies.
        if (active!.flat == 0)
            active.At = Chip.Clamp(active.At.Moved(p.x - at.x, p.y - at.y));
        at = p;
    }

    public override void Up(Pt p)
    {
        pause.Release();
        if (demoOn || !squeezing)
            return;
        squeezing = false;
        if (active!.m < MathF.Min(activeHeld + LeastDab, GMAX))
        {
            active.m = activeHeld;
            if (activeHeld == 0)
                dabs.Remove(active);
            active = null;
            AskToHold();
        }
        else if (InGreen(active.m) && DabOk(active))
        {
            okT = 0;
            MiniAudio.Play("tick");
        }
    }

    public override float DemoStart()
    {
        NewRound();
        demoOn = true;
        return 0.1f + chips.Skip(round).Sum(chip => chip.cols * chip.rows * 0.4f + 1.3f);
    }

    public override void Demo(float k)
    {
        if (!Won && k >= 1)
            DemoFinish();
        if (Won || press >= 0 || (squeezing && active!.m < 1))
            return;
        if (squeezing)
            (active!.m, squeezing) = (1, false);
        if (dabs.Count >= Cells)
            TryPress();
        else
            StartDab(CellCentre(dabs.Count));
    }

    /// <summary>
    /// A dab in the middle of each cell, then the button. Where pressed paste lies so that this isn't enough, far too much has the chip
    /// wiped clean.
    /// </summary>
    public override (Pt At, bool Down)? NextPointer(float dt)
    {
        Pt[] centres = [.. Enumerable.Range(0, Cells).Select(CellCentre)];
        if (squeezing)
        {
            var centre = centres.MinBy(active!.At.DistanceTo);
            pressAsked = active.m + RATE * dt / 2 < (spoils ? GMAX : 1);
            return (at + ((Vector2)centre - active.At), pressAsked);
        }
        pressAsked = !pressAsked && press < 0;
        int next = Array.FindIndex(centres, centre => !dabs.Exists(dab => Fills(dab, centre)));
        spoils = next < 0 && !CanPress;
        return (next >= 0 ? centres[next] : spoils ? centres[0] : BUTTON.Centre, pressAsked);

        bool Fills(Dab dab, Pt centre) =>
            dab.m >= needCover && (dab.flat > 0 ? Spread(dab).Holds(centre) : dab.At.DistanceTo(centre) < 1);
    }

    Pt CellCentre(int cell) => new(Chip.x + Spec.cell * (cell % Spec.cols + 0.5f), Chip.y + Spec.cell * (cell / Spec.cols + 0.5f));

    bool OnChip(Pt p) => Chip.Grown(12).Holds(p);

    bool InGreen(float amount) => amount >= needCover && amount <= 1 + maxSpill;

    void NewRound()
    {
        dabs.Clear();
        (squeezing, active, result, press, resultT, okT) = (false, null, null, -1, -1, -1);
    }

    void AskToHold() => Flash(L.T("Mini.Paste/Hold_On_The_Chip_To_3", "Hold on the chip to squeeze paste"), true);

    /// <summary>Takes up a dab that lies there unpressed, or was pressed and is too small; or begins one.</summary>
    void StartDab(Pt p)
    {
        var on = Chip.Clamp(p);
        active = dabs.Where(dab => dab.pressed ? dab.m < needCover && Spread(dab).Grown(LeastReach).Holds(on)
                : dab.At.DistanceTo(on) < MathF.Max(0.3f * Spec.cell, LeastReach))
            .MinBy(dab => dab.At.DistanceTo(on));
        (activeHeld, squeezing, at, okT, sqT) = (active?.m ?? 0, true, p, -1, SqueezeSounds);
        if (active == null)
            dabs.Add(active = new(on));
    }

    void Squeeze(Dab dab, float dt)
    {
        dab.m = MathF.Min(GMAX, dab.m + dt * (demoOn ? RATE * DEMO_RATE : RATE));
        if (dab.flat > 0)
            dab.At = Roomiest(dab.At, dab.m);
        if ((sqT += dt) < SqueezeSounds)
            return;
        sqT -= SqueezeSounds;
        MiniAudio.Play("squeeze", 1, 0.92f + 0.16f * (t0 * 7.31f % 1));
    }

    void TryPress()
    {
        if (!CanPress)
        {
            Flash(dabs.Count > 0
                ? L.T("Mini.Paste/Add_Paste_To_The_Bare", "Add paste to the bare spots first")
                : L.T("Mini.Paste/Squeeze_Some_Paste_On_First", "Squeeze some paste on first"), true);
            return;
        }
        (squeezing, result, press) = (false, null, 0);
        MiniAudio.Play("lift");
        MiniAudio.Play("squish");
    }

    void Judge()
    {
        dabs.ForEach(dab => dab.flat = dab.m);
        result = !dabs.TrueForAll(DabOk) ? Verdict.Spilled : Covers() ? Verdict.Good : Verdict.Thin;
        (resultT, active) = (0, null);
        MiniHaptics.Vibrate(result == Verdict.Good ? 20 : 30);
        if (result == Verdict.Good)
            MiniAudio.Play("switch");
        else if (result == Verdict.Thin)
            Flash(L.T("Mini.Paste/Not_Enough_Add_A_Dab", "Not enough: add a dab"), true);
        else if (dabs.Exists(dab => ZoneHit(Spread(dab))))
            Flash(L.T("Mini.Paste/Paste_Got_On_The_Part", "Paste got on the part next to it"), false);
        else
            Flash(L.T("Mini.Paste/Too_Much_Paste_Ran_Off", "Paste ran off the chip"), false);
    }

    void EndVerdict()
    {
        round += result == Verdict.Good ? 1 : 0;
        Won = round >= chips.Count;
        if (result == Verdict.Thin)
        {
            press = resultT = -1;
        }
        else if (!Won)
        {
            Dissolve();
            NewRound();
        }
    }

    void DemoFinish()
    {
        round = chips.Count;
        NewRound();
        dabs.AddRange(Enumerable.Range(0, Cells).Select(cell => new Dab(CellCentre(cell)) { m = 1, flat = 1 }));
        (result, press, Won) = (Verdict.Good, 1, true);
    }
}
