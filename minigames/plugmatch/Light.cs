namespace Velmora.MiniGames.PlugMatch;

/// <summary>How a plug and its socket shine.</summary>
/// <param name="lit">0 to 1: it is seated right.</param>
/// <param name="boost">The flare just after that.</param>
/// <param name="wrong">It rests on a socket of another colour.</param>
public readonly record struct Light(float lit, float boost = 0, bool wrong = false);
