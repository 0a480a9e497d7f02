namespace Velmora.MiniGames.PlugMatch;

/// <summary>The shades of one of the plugs' colours.</summary>
sealed record Ramp(Colour Light, Colour Main, Colour Dark, Colour Soft)
{
    /// <summary>By the number that cells and plugs carry: red, yellow, blue, green, purple.</summary>
    public static readonly Ramp[] COLORS =
    [
        Of("#ffd0c9", "#ec4b3f", "#a3241a", "#f6b9b2"),
        Of("#fff3c2", "#f5b824", "#b07a06", "#f8dc8c"),
        Of("#d3ecff", "#2f8fe6", "#14549c", "#a9d1f5"),
        Of("#ddf7cd", "#45b84a", "#1f6e24", "#b3e3a8"),
        Of("#efdcff", "#9a58db", "#5a2b8f", "#d3b8f0"),
    ];

    static Ramp Of(string light, string main, string dark, string soft) => new(Css.C(light), Css.C(main), Css.C(dark), Css.C(soft));
}
