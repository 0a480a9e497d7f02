/*
 * Hands a box's arguments unchanged to the canvas, with fresh true by default.
 */
namespace Velmora.MiniGames.Tape;

// The puzzle's rounded box.
public sealed partial class TapeGame
{
    static void RR(VCanvas ctx, float x, float y, float w, float h, float r, bool fresh = true) => ctx.RoundRect(x, y, w, h, r, fresh);
}
