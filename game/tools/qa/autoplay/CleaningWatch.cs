using System.Collections;

namespace Velmora.Tools;

/// <summary>Looks over a persona's shoulder while it cleans: how long that takes, and whether dirt goes that it never saw.</summary>
sealed class CleaningWatch(Autoplay bot, Level lv, PersonaReport rep)
{
    /// <summary>A side that faces the camera less than this hasn't been seen.</summary>
    const float Faced = 0.2f;

    /// <summary>So much dirt on a side still shows.</summary>
    const float Visible = 0.06f;

    const float TooLong = 30;

    /// <summary>By side: its best facing so far, and its dirt at first and while there was last some to see.</summary>
    readonly Dictionary<int, (string name, float faced, float startLeft, float lastLeft)> sides = [];

    Part? cleaningPart;
    float cleanStart;
    (float left, string name) seen;

    public IEnumerator Clean(Part p)
    {
        if (p != cleaningPart)
            (cleaningPart, cleanStart) = (p, lv.time);
        bot.forcedClean = false;
        sides.Clear();
        Look(p);
        for (var steps = Autoplay.Flatten(bot.CleanBench(lv, p, lv.index + 1)); steps.MoveNext();)
        {
            if (Autoplay.BeingCleaned(lv, p))
                Look(p);
            yield return null;
        }
        if (Autoplay.BeingCleaned(lv, p))
            yield break;
        Note(p, lv.time - cleanStart);
        cleaningPart = null;
    }

    void Look(Part p)
    {
        var now = lv.Cleaning.Turning.SidesNow(p);
        foreach (var (side, left, name, facing) in now)
        {
            var known = sides.GetValueOrDefault(side, (name, -1, left, left));
            sides[side] = known with { faced = MathF.Max(known.faced, facing) };
        }
        if (now.Exists(side => side.left > Visible && sides[side.side].faced >= Faced))
            now.ForEach(side => sides[side.side] = sides[side.side] with { lastLeft = side.left });
        seen = lv.Cleaning.Turning.DirtSeen(p);
    }

    void Note(Part p, float seconds)
    {
        string part = $"{p.Id} ({DirtAudit.NameOf(p)})";
        rep.cleanSeconds += seconds;
        if (seen.left > rep.worstResidue)
            (rep.worstResidue, rep.residuePart) = (seen.left, p.Id);

        foreach (var side in sides.Values.Where(side => side is { startLeft: > 0.3f, lastLeft: < 0.1f, faced: < Faced }))
        {
            rep.notes.Add($"wipethrough: {part} mặt {side.name} sạch theo dù chưa quay về phía người chơi "
                + $"(bẩn {Percent(side.startLeft)}% -> {Percent(side.lastLeft)}%)");
        }
        if (seconds > TooLong)
            rep.notes.Add($"cleanhard: {part} lau {seconds:0}s (quá 30s)");
        if (bot.forcedClean)
            rep.notes.Add($"cleanforced: {part} bot bỏ cuộc, còn {Percent(seen.left)}% bẩn trước mắt");
        else if (seen.left >= Visible)
            rep.notes.Add($"cleanseen: {part} xong khi mặt {seen.name} trước mắt còn {Percent(seen.left)}% bẩn");
        rep.notes.Add($"cleantime: {part} {seconds:0}s dụng cụ {lv.Cleaning.ToolFor(p)}");
    }

    static int Percent(float share) => (int)MathF.Round(100 * share);
}
