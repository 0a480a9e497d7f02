using System.Globalization;
using Newtonsoft.Json;

namespace Velmora.Tools;

/// <summary>How one persona fared in one job. The bench's fields are filled by the play, the others by whoever drives it.</summary>
public sealed class PersonaReport
{
    /// <summary>A size or gap where there was nothing to measure.</summary>
    public const float Unmeasured = 999;

    public readonly List<string> shots = [], notes = [];
    public string? persona, key;
    public int level;
    public bool finished;
    public float seconds, longestStuck, cleanSeconds, miniSeconds;
    public int actions, turns, hints, miniGames;

    /// <summary>Moves after which the part stayed in; stayed out; the most of them in a row; the mistakes that the level counted.</summary>
    public int wrongTear, wrongBuild, wrongStreakMax, gameTurns;

    /// <summary>Taps beside their part; allowed carries that didn't go in; right moves that the game didn't carry out.</summary>
    public int fingerMiss, dropMiss, engineMiss;

    /// <summary>Moves that had to be made good by a shortcut: see <see cref="Autoplay"/>.</summary>
    public int misses;

    /// <summary>The targets as the job began, in stage units and counts.</summary>
    public float minTargetPx = Unmeasured, minGapPx = Unmeasured;
    public int underHud, smallTargets, crowdedTargets;

    /// <summary>The most dirt that was still in view when a cleaning ended, and on which part.</summary>
    public float worstResidue;
    public string residuePart = "";

    public int talkLines, talkChars, shopBuys, shopFails;
    public float longestLine, counterSeconds, billSeconds, jobSeconds;

    /// <summary>The largest shares of nearly white and of nearly black pixels in a picture.</summary>
    public float glare, dark;

    /// <summary>Parts seen hovering over the mat; surfaces of dirty parts that have no dirt, and the largest of them.</summary>
    public int floating, patchy;
    public float patchyWorst;

    /// <summary>One line. Readers rely on the order of the members and on their decimals.</summary>
    public string Json()
    {
        (string name, object value)[] members =
        [
            ("persona", Text(persona)), ("level", level), ("key", Text(key)), ("finished", finished ? "true" : "false"),
            ("seconds", Tenths(seconds)), ("longestStuck", Tenths(longestStuck)), ("cleanSeconds", Tenths(cleanSeconds)),
            ("wrongTear", wrongTear), ("wrongBuild", wrongBuild), ("wrongStreakMax", wrongStreakMax), ("turns", turns), ("hints", hints),
            ("fingerMiss", fingerMiss), ("dropMiss", dropMiss), ("talkLines", talkLines), ("talkChars", talkChars),
            ("longestLine", Number(longestLine, "0")), ("counterSeconds", Tenths(counterSeconds)), ("miniGames", miniGames),
            ("miniSeconds", Tenths(miniSeconds)), ("billSeconds", Tenths(billSeconds)), ("glare", Share(glare)), ("dark", Share(dark)),
            ("floating", floating), ("patchy", patchy), ("patchyWorst", Share(patchyWorst)), ("shots", Texts(shots)),
            ("jobSeconds", Tenths(jobSeconds)), ("shopBuys", shopBuys), ("shopFails", shopFails), ("gameTurns", gameTurns),
            ("actions", actions), ("engineMiss", engineMiss), ("minTargetPx", Tenths(minTargetPx)), ("minGapPx", Tenths(minGapPx)),
            ("underHud", underHud), ("smallTargets", smallTargets), ("crowdedTargets", crowdedTargets),
            ("worstResidue", Share(worstResidue)), ("residuePart", Text(residuePart)), ("notes", Texts(notes)),
            ("misses", misses),
        ];
        return $"{{{string.Join(',', members.Select(member => FormattableString.Invariant($"\"{member.name}\":{member.value}")))}}}";

        static string Number(float value, string format) => value.ToString(format, CultureInfo.InvariantCulture);
        static string Tenths(float value) => Number(value, "0.0");
        static string Share(float value) => Number(value, "0.000");
        static string Text(string? text) => JsonConvert.ToString((text ?? "").Replace('"', '\''));
        static string Texts(List<string> texts) => $"[{string.Join(',', texts.Select(Text))}]";
    }
}
