namespace Velmora.Tools;

/// <summary>A kind of player.</summary>
/// <param name="skill">The chance that it picks a part which can really move now.</param>
/// <param name="accPx">How far its finger lands from where it aims, in stage units at most.</param>
/// <param name="thinkMin">With <paramref name="thinkMax"/>, its pause before each move in seconds.</param>
/// <param name="patience">Seconds without headway before it takes a hint; 0 for never.</param>
/// <param name="turnHabit">The chance that it turns the device instead of making a move.</param>
/// <param name="pokeRandom">The chance that it pokes any part although some are still untried.</param>
/// <param name="readCps">Characters that it reads in a second; 0 when it doesn't read.</param>
/// <param name="figureOut">About so many seconds go by before it has solved a puzzle.</param>
/// <param name="shopper">The chance that it goes shopping after the bill.</param>
public sealed record Persona(
    string key, string vi, string en, float skill = 0, float accPx = 0, float thinkMin = 0, float thinkMax = 0, float patience = 0,
    float turnHabit = 0, float pokeRandom = 0, float readCps = 18, float figureOut = 4, float shopper = 0)
{
    /// <summary>The smallest part that it taps with ease, in stage units.</summary>
    public float comfortPx { get; init; } = 32;

    /// <summary>The frame rate of its machine; 0 for any.</summary>
    public int fps { get; init; }

    public float maxSeconds { get; init; } = 600;
}
