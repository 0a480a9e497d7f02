/*
 * Chooses the standing hint for a board and the short lessons given while it is played. BoardHint
 * depends on what LoadBoard found in the whole deck, while Introduce looks only at the target now
 * on the dial. Handle calls it after the starting tap, and LockBolt after most bolts, when Safe
 * has already spawned the next target.
 */
namespace Velmora.MiniGames.SafeLock;

// The hint that a board gets, and what each new kind of mark needs said once.
public sealed partial class SafeLockGame
{
    public override string Hint => L.Tr("Gõ đúng lúc kim nằm trên vạch vàng", "Tap when the needle is on the gold mark");

    /// <summary>
    /// Doubles come before reds, so a board with both mentions only the double tap.
    /// </summary>
    public override string? BoardHint =>
        !Loaded ? null
        : hasPairs ? L.Tr(
            "[GÕ] khi kim ở [VẠCH VÀNG] · vạch đôi gõ [HAI LẦN]", "[TAP] when the needle is on [GOLD] · double marks: tap [TWICE]")
        : hasReds ? L.Tr("[GÕ] khi kim ở [VẠCH VÀNG] · tránh [VẠCH ĐỎ]", "[TAP] when the needle is on [GOLD] · avoid [RED]")
        : L.Tr("[GÕ] đúng lúc kim nằm trên [VẠCH VÀNG]", "[TAP] right when the needle is on [GOLD]");

    /// <summary>Explains the first double, drifting or red mark of a board; one kind at a time.</summary>
    void Introduce()
    {
        var item = deck.Seq[run.K];
        // A target that both drifts and is double teaches the double; the drift lesson waits for a
        // later drifting target. LoadBoard clears the flags.
        if (item.N == 2 && !seenPair)
        {
            Teach(ref seenPair, L.Tr(
                "Vạch đôi: gõ hai cái liền, kim chỉ quay đầu sau cái thứ hai",
                "Double mark: tap twice in a row, the needle turns back only after the second"));
        }
        else if (item.V != 0 && !seenMove)
        {
            Teach(ref seenMove, L.Tr(
                "Vạch trôi: nó tự trượt theo mũi tên, canh lúc kim gặp nó",
                "Drifting mark: it slides the way its arrows point, time it for when the needle meets it"));
        }
        else if (item.Reds.Length > 0 && !seenRed)
        {
            Teach(ref seenRed, L.Tr("Vạch đỏ: để kim đi qua, gõ trúng là trượt", "Red mark: let the needle pass, a tap on it is a miss"));
        }
    }

    void Teach(ref bool seen, string lesson)
    {
        seen = true;
        note.Show(lesson, bad: false);
    }
}
