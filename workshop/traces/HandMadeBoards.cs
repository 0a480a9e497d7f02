/*
 * Holds ready-made trace boards as plain data, looked up by board number, with their wires already
 * laid. Nothing is computed or checked here: a row is a bare object array, so the position and the
 * boxed type of each item are all that tell a reader what it is. Wires, obstacles and pads are
 * packed into short strings whose cell numbers count along the rows from the top left, the same
 * numbering that Layout uses for its bit masks. An edit to one string therefore has to be traced
 * by hand against the others in its row, and against the grid's side.
 */
namespace Workshop.Traces;

/// <summary>The boards that teach, and the first of each long run, by their numbers. A row is what a TraceBoard is made from.</summary>
static class HandMadeBoards
{
    /// <summary>
    /// The second item is the grid's side. A wire is its first cell and then its steps, L and R
    /// moving by 1, U and D by the side: on the 4×4 board 260, "3LLD" covers 3, 2, 1, 5. Next come
    /// obstacles as kind and cells, the jumper's cell or -1 for none, and pads as cell:wire, with
    /// wires counted from 0. On board 6 "15:2" puts a pad on the third wire, which passes cell 15.
    /// Rows have seven items, or ten with the two captions and the remark. A number entered twice
    /// silently replaces the earlier row.
    /// </summary>
    public static readonly Dictionary<int, object[]> All = new()
    {
        [1] =
        [
            0, 5, "21RRRUUULL,0DDDRR,18ULLUURR", "", -1, "", 1,
            "ba dây lồng nhau", "three nested wires",
            "nested: the hand joins blue down the left; red must go round the outside (bottom and right), yellow inside it",
        ],
        [2] =
        [
            1, 6, "19LUURRR,11DDLLLDLL,13RRRUULLLL,32RURR", "chip:34,35;screw:31", -1, "", -1,
            "MỚI · chip, lỗ ốc chặn lối", "NEW · chips, screws block the way",
            "corridor: purple is hemmed in between the screw and the chip and must climb a row; that pushes blue round the left",
        ],
        [3] =
        [
            1, 6, "19DDRRRRUUUUULLL,30UUURRDDRRU,21U,1DRRRD", "chip:0,6", -1, "", -1,
            "chip ở góc: dây đỏ vòng xa", "corner chip: red goes far round",
            "the corner chip sends purple along row 1, which walls red off the top; red's pins are close but it must go all the way "
                + "round",
        ],
        [4] =
        [
            2, 6, "21ULUULLDDDDD,28UUUUL,26ULUURR,5DDDDDLLLLU", "", 8, "", -1,
            "MỚI · cầu nhảy: 2 dây chéo", "NEW · jumper: two wires cross",
            "red climbs from the middle up through the bridge and down the left edge while yellow crosses the bridge sideways; no "
                + "other crossing",
        ],
        [5] =
        [
            2, 6, "17DDDLLLLL,27UULUUR,20LUURRRDDD,1LDDDDR,11U", "", 8, "", -1,
            "phải đi ngược để tới cầu", "go the wrong way to reach the jumper",
            "blue (bottom to top) and yellow (middle to right) must cross; the bridge is the only crossing, so yellow first goes "
                + "the wrong way to reach it",
        ],
        [6] =
        [
            3, 6, "24DRRURRRUUUULLDLL,22DDL,2LLDDRRRDLLD", "screw:10", 28, "15:2;31:0", -1,
            "MỚI · điểm đo kéo dây đi xa", "NEW · test pads pull wires far",
            "red's pad sits by its own pin but on the wrong side: red goes down, across the bridge and all the way round; yellow's "
                + "pad pulls it into the middle",
        ],
        [7] =
        [
            3, 6, "4LLLLDDDDRD,27RUUULLL,35LLLUULURRDRRUUU", "screw:30", 22, "13:2", -1,
            "điểm đo ở xa, cầu nhảy", "a far test pad, a jumper",
            "yellow's pins are both on the right edge but its pad is far left: it loops round blue's pin and crosses blue at the "
                + "bridge",
        ],
        [8] =
        [
            4, 6, "24UUURDRDD,8RDDRRDDLLLLUU,27RUUUULLLL", "chip:5,11", 22, "7:0", -1,
            "KẾT HỢP · chip, cầu, điểm đo", "MIX · chip, jumper, test pad",
            "red's pad pulls it up the left side; blue and yellow swap sides at the bridge, blue round the bottom right, yellow "
                + "over the top past the chip",
        ],
        [9] =
        [
            4, 6, "32RRRUUUULLDDDLLUUU,0DDDRRUUURR,16DD,31LU", "", 19, "21:0;6:1", -1,
            "KẾT HỢP · 2 điểm đo, cầu nhảy", "MIX · 2 test pads, a jumper",
            "red's pad in the middle turns it into a 19-cell snake that climbs through the bridge; blue's pad holds it to the left "
                + "edge before it crosses",
        ],
        [10] = [3, 6, "10UR,19DR,2LDL,29LLDLLLUUURRRRRU,23LLLUURU", "screw:34", 14, "7:2", -1],
        [60] = [4, 7, "42RUR,24RU,3LLL,12DDDLLLULLUURR,44RRRRUUUUUULLDLDLLDDLD", "chip:38,39;screw:40", 22, "17:4;21:3", -1],
        [110] = [5, 8, "24RD,54UU,44LUURR,26DDDRRRUUL,11DRRRRUULL,17LUURRRRDRRDDRDDDDLLLLLLUULU", "chip:10,18;screw:48", 22,
        "0:5;27:2;16:5", -1],
        [160] = [1, 5, "3DDDL,20UUUU,4DDDDLLLUURUU", "chip:1,6", -1, "", -1],
        [210] = [2, 6, "32ULUUUR,4DDDLLLLDDR,12UURRRDDL,5DDDDD", "chip:27,33;screw:34", 19, "", -1],
        [260] =
        [
            0, 4, "13RRUUL,3LLD,10LLU", "", -1, "", 1,
            "ba dây ngắn", "three short wires",
            "the first meeting, simpler: a 4×4 board, three short wires that sit in their own corners, nothing in the way",
        ],
        [341] =
        [
            3, 6, "12DRRRRRD,2DLDDDDL,5LDLDRR", "", 19, "9:2", -1,
            "dây ngắn · cầu nhảy · 1 điểm đo", "short wires · a jumper, 1 test pad",
            "the first meeting with a pad: short wires with several ways each; red and blue must cross, and yellow makes one small "
                + "detour",
        ],
    };
}
