/*
 * Holds the rotate boards whose numbers the tier plans leave free. RotateTable.Make puts them in
 * its sorted table first and notes their likenesses, so that no drawn board repeats one, then adds
 * the drawn boards around them.
 */
using static Velmora.MiniGames.Rotate.RotateGame;

namespace Workshop.Rotate;

/// <summary>The boards that teach, and the first of the hardest tier, by their numbers.</summary>
static class HandMadeBoards
{
    /// <summary>
    /// A key must stay out of the runs in TierPlan.All, because Fill adds by number and Add throws
    /// on one already taken. The second argument counts the lower-numbered boards with the same
    /// first argument: board 9 has 1, as only board 8 precedes it there.
    /// </summary>
    public static readonly Dictionary<int, BoardDef> All = new()
    {
        [1] = B(0, 0, "P4 w6 o8/w3 wB wC/o2 wA w9", "3×3 · 2 đèn · 1 ngã ba"),
        [2] = B(1, 0, ".. o4 w6 P8/w6 wB w9 ../w3 wE wC o4/o2 w9 w3 w9", "4×4 · 3 đèn · suy từ mép bàn"),
        [3] = B(1, 1, ".. o4 o4 P4/w6 wD w7 w9/o1 w5 w3 wC/.. w3 wA w9", "4×4 · 3 đèn · nghĩ trước 1 bước"),
        [4] = B(
            2, 0, ".. o4 s6 o8 ../w6 wD w3 wE wC/o1 w7 wC w5 o1/.. P1 w3 w9 ..",
            "MỚI · ô bắt vít: không xoay được", 's', "Ô bắt vít: không xoay được", "Screwed tile: it can't turn"),
        [6] = B(
            3, 0, ".. .. U4 .. ../.. c4 w7 c8 ../c2 wB w9 w6 P8/.. o2 wE w9 ../.. .. o1 .. ..",
            "MỚI · 2 nguồn không được chạm nhau", 'U', "Đèn xanh nối USB · 2 nguồn không chạm", "Blue lamps on USB · sources never touch"),
        [8] = B(
            4, 0, ".. .. U4 .. ../.. c2 wB wC ../o2 wE wE xF o8/.. P1 s5 c1 ../.. .. o1 .. ..",
            "MỚI · cầu nhảy: 2 dây đi qua nhau", 'x', "Cầu nhảy: 2 dây đi qua nhau", "Jumper: two wires cross over"),
        [9] = B(4, 1, "c4 c4 .. .. ../w3 sD o4 .. ../P2 xF wB o8 ../w6 w9 c2 wE wC/w3 wA wA w9 U1", "KẾT HỢP · vít + 2 nguồn + cầu nhảy"),
        [110] = B(
            5, 0,
            "c4 o2 wA wA sE o8/w3 sC .. .. w5 P4/o2 xF wE wE w9 w5/U2 wD w5 w3 wA wD/c4 w7 xF wE c8 w5/w3 wD o1 w3 wC o1/c2 w9 .. .. w3 c8",
            "6×7 · 2 nguồn · 10 đèn · 2 cầu nhảy · 2 ô bắt vít"),
    };
}
