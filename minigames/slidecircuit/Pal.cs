/*
 * Holds three colours that are drawn together, built directly or from CSS strings.
 */
namespace Velmora.MiniGames.SlideCircuit;

/// <summary>The colours of current.</summary>
public readonly record struct Pal(Colour Line, Colour Core, Colour Glow)
{
    public Pal(string line, string core, string glow)
        : this(Css.C(line), Css.C(core), Css.C(glow))
    {
    }
}
