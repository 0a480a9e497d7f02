/*
 * Plays the parts of a visit around the bench work and notes what it finds in the report it was
 * given. AtCounter comes before the work and After once it is done, both through Serve, which
 * answers what the counter waits for by listening or tapping. Look and the two LookFor methods
 * examine the moment at which they are called. Listen and Tap act as soon as they are called and
 * return only the pause that follows.
 */
using System.Collections;

namespace Velmora.Tools;

/// <summary>What a persona does besides its work: it listens at the counter, looks at the bench, pays, and goes shopping.</summary>
public sealed class PersonaVisit(GameFlow flow, Persona? persona, PersonaReport report, string dir)
{
    /// <summary>On a scale of 0 to 65280.</summary>
    const int Bright = 62975, Dark = 4608;

    const float CounterSeconds = 120, PickUpSeconds = 60, BillSeconds = 15;

    /// <summary>
    /// The fixed seed makes the same draws in each run, shared by all visits in turn, and the
    /// sequence starts anew when the app stops.
    /// </summary>
    static Random rnd = new(11);

    static PersonaVisit() => App.Stopped += () => rnd = new Random(11);

    public IEnumerator AtCounter()
    {
        double start = Clock.Real;
        yield return Serve(() => flow.StepReady, CounterSeconds);
        report.counterSeconds = (float)(Clock.Real - start);
    }

    /// <summary>A picture at half its size, and how much of it is nearly white or nearly black.</summary>
    public void Look(string moment)
    {
        var screen = Display.Capture();
        var pixels = screen.Pixels;
        var (samples, bright, dark) = (0, 0, 0);
        for (int at = 0; at + 3 < pixels.Length; at += 7 * 4)
        {
            // The weights add up to 256, so white gives 255 * 256 = 65280. A grey counts as bright
            // from 246 (62976) and as dark up to 17 (4352).
            int luminance = 54 * pixels[at] + 183 * pixels[at + 1] + 19 * pixels[at + 2];
            samples++;
            bright += luminance > Bright ? 1 : 0;
            dark += luminance < Dark ? 1 : 0;
        }
        report.glare = MathF.Max(report.glare, (float)bright / Math.Max(1, samples));
        report.dark = MathF.Max(report.dark, (float)dark / Math.Max(1, samples));

        string name = $"L{report.level:000}_{moment}.png";
        var half = screen.Resized(screen.Width / 2, screen.Height / 2);
        Directory.CreateDirectory(Path.Join(dir, "shots"));
        File.WriteAllBytes(Path.Join(dir, "shots", name), half.EncodePng());
        half.Destroy();
        screen.Destroy();
        report.shots.Add(name);
    }

    /// <summary>Dirty parts with a large piece that looks forgotten.</summary>
    public void LookForPatches(Level level)
    {
        var finds = level.Cleaning.Audit.PatchyDirt(0.03f);
        if (finds.Count == 0)
            return;
        foreach (var find in finds)
        {
            // Shares of 0.05 and 0.2 give two notes and a worst of 0.2, but only the second counts
            // as patchy.
            report.patchy += find.share >= 0.12f ? 1 : 0;
            report.patchyWorst = MathF.Max(report.patchyWorst, find.share);
            report.notes.Add(
                $"patchy: {find.part} ({find.partName}) · {find.mesh} · {find.colour} · {MathF.Round(100 * find.share)}% · {find.where}");
        }
        level.Cleaning.Audit.PatchyMark(finds);
        Look("1b_patchy");
        level.Cleaning.Audit.PatchyUnmark();
    }

    public void LookForHovering(Level level)
    {
        foreach (var part in level.parts.Where(part => part is { inDevice: false, busy: false, screw: false, spot: not null }))
        {
            var box = level.Queries.PartBounds(part);
            // From the height of the part's spot to its lowest point. A part whose box has a
            // diagonal of 5 may stand off 0.3; small ones get 0.15.
            float gap = box.Min.Y - (part.spot!.baseY + part.spot.y);
            if (gap <= MathF.Max(0.15f, 0.06f * box.Size.Length()))
                continue;
            report.floating++;
            report.notes.Add($"look: {part.Id} hovers {gap:0.00} over the mat");
        }
    }

    /// <summary>The hand-back, the bill, and perhaps the shop.</summary>
    public IEnumerator After()
    {
        yield return Serve(() => flow.bill.Up, PickUpSeconds);
        double billUp = Clock.Real;
        yield return RealTime.Until(() => !flow.bill.Up, BillSeconds);
        report.billSeconds = (float)(Clock.Real - billUp);
        if (rnd.NextSingle() < persona!.shopper)
            yield return Shop();
    }

    IEnumerator Serve(Func<bool> over, float seconds)
    {
        double end = Clock.Real + seconds;
        // Kept outside Hear, so a line that is still up when the counter asks again isn't counted
        // twice.
        string? heard = null;
        return CounterWalk.Until(() => over() || Clock.Real >= end, flow, awaits => awaits switch
        {
            Awaits.Talk => Hear(),
            Awaits.Parcel => TapAfter(0.8f, rest: 0.3f),
            Awaits.Done => TapAfter(0.5f),
            _ => null,
        });

        IEnumerator Hear()
        {
            yield return Listen(counts: flow.talk.LineText != heard);
            heard = flow.talk.LineText;
            yield return Tap(rest: 0.2f);
        }
    }

    IEnumerator TapAfter(float seconds, float rest = 0)
    {
        yield return Pause(seconds);
        yield return Tap(rest);
    }

    IEnumerator Shop()
    {
        yield return Pause(1);
        flow.shop.Open("mats");
        yield return Pause(1.2f);
        IEnumerable<Cosmetics.Item> offers = [.. Cosmetics.Mats, .. Cosmetics.Paints];
        // The cheapest that is affordable, not free and not yet owned: with 500 in cash and offers
        // at 300, 450 and 800 it's the one at 300. Without any there is no purchase.
        if (offers.Where(item => !Cosmetics.Owns(item) && item.coins > 0 && item.coins <= Economy.Cash).MinBy(item => item.coins) is { } item)
            yield return Buy(item);
        yield return Pause(0.8f);
        flow.shop.Close();
    }

    IEnumerator Buy(Cosmetics.Item item)
    {
        var (cash, matWas) = (Economy.Cash, Save.Data.matColor);
        // The purchase has to come first, as the other two tests check its effect: 500 less a
        // price of 300 must leave exactly 200.
        if (!Cosmetics.BuyWithCash(item) || !Cosmetics.Owns(item) || Economy.Cash != cash - item.coins)
        {
            report.shopFails++;
            report.notes.Add($"shop: buying {item.Id} for {item.coins} did not work (cash {cash} -> {Economy.Cash})");
            yield break;
        }
        report.shopBuys++;
        if (item is not Cosmetics.Mat)
            yield break;
        Cosmetics.SetMatColor(item.key);
        yield return Pause(0.8f);
        // The new mat lies for 0.8 s only; the earlier colour goes back into the save before the
        // scene sets its print again.
        Save.Data.matColor = matWas;
        Save.Write();
        LookScene.Instance?.SetMatPrint();
    }

    IEnumerator Listen(bool counts)
    {
        int length = flow.talk.LineText.Length;
        if (counts)
        {
            report.talkLines++;
            report.talkChars += length;
        }
        report.longestLine = MathF.Max(report.longestLine, length);
        // A line of 60 characters at 20 a second takes 60 / 20 + 0.6 = 3.6 s; a persona with no
        // reading speed waits 0.3 s, which also avoids a division by 0.
        return Pause(persona!.readCps > 0 ? length / persona.readCps + 0.6f : 0.3f);
    }

    IEnumerator Tap(float rest)
    {
        flow.AutoAdvance();
        return Pause(rest);
    }

    static IEnumerator Pause(float seconds) => RealTime.Until(() => false, seconds);
}
