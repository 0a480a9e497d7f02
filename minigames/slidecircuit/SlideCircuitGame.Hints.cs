/*
 * Words a board's hint from its own features and, for a cell that can't be slid, flashes the
 * reason and mostly blinks the cell that the text is about.
 */
namespace Velmora.MiniGames.SlideCircuit;

// The hint that a board gets, and the word to whoever taps a piece that can't move.
public sealed partial class SlideCircuitGame
{
    public override string Hint =>
        L.Tr("Trượt mảnh mạch vào ô trống cho tới khi đèn sáng.", "Slide circuit pieces into the gap until the lamp lights.");

    /// <summary>
    /// The arms are tried in order, so a board with a fuse gets the fuse text even if it has one
    /// load. [_] matches exactly one load, which leaves several to the last arm.
    /// </summary>
    public override string? BoardHint => B switch
    {
        null => null,
        { Fuse: true } => L.Tr("[TRƯỢT] mảnh · điện phải qua [CẦU CHÌ] trước", "[SLIDE] pieces · power goes through the [FUSE] first"),
        { Loads: [_] } => L.Tr("[TRƯỢT] mảnh sát ô trống · nối mạch cho [ĐÈN] sáng", "[SLIDE] pieces into the gap · light the [LAMP]"),
        _ => L.Tr("[TRƯỢT] mảnh · điện tới [ĐÈN] và [MÔ-TƠ]", "[SLIDE] pieces · power to the [LAMP] and [MOTOR]"),
    };

    void SayWhy(int k)
    {
        if (k == Gap)
        {
            Flash(L.Tr("Đây là ô trống: trượt một mảnh bên cạnh vào đây", "This is the gap: slide a piece beside it in here"), true);
        }
        else if (IsFixed(k))
        {
            Flash(L.Tr("Mảnh này bắt vít chặt, không trượt được", "This piece is screwed down, it can't slide"), false);
            Blink(k);
        }
        else
        {
            Flash(L.Tr("Chỉ trượt được mảnh nằm sát ô trống", "Only a piece next to the gap can slide"), true);
            Blink(Gap);
        }
    }
}
