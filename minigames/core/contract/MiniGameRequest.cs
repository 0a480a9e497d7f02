namespace Velmora.MiniGames;

public enum MiniGameResult
{
    /// <summary>The player solved the puzzle.</summary>
    Fixed = 0,

    /// <summary>The player skipped it for cash or for an advert.</summary>
    Bought = 1,

    /// <summary>The game was closed before it ended, or its caller had gone.</summary>
    Cancelled = 2,
}

/// <summary>What a repair job asks of <see cref="MiniGames.Open(MiniGameRequest)"/>: one request for each opening.</summary>
public class MiniGameRequest
{
    public string Game = "tape";

    /// <summary>The native game to play when <see cref="Game"/> has no native version, or its web version fails.</summary>
    public string? Fallback;

    /// <summary>Set by the web host when it hands the request back; the web is then not tried again.</summary>
    public bool WebFailed;

    /// <summary>0 to 4; -1 takes the tier from <see cref="Job"/>.</summary>
    public int Tier = -1;

    /// <summary>The repair job's number, from 1. It chooses the puzzle and the price of a skip.</summary>
    public int Job = 1;

    /// <summary>Above 0: this puzzle, whatever the job.</summary>
    public int Puzzle;

    /// <summary>The name of the broken part.</summary>
    public string Title = "";

    /// <summary>What the circuit board has printed on it; without it, the game's own print.</summary>
    public string? Print;

    /// <summary>What the board's wires lead to, as the cable has it written on it.</summary>
    public string? WiresTo;

    /// <summary>The part is a heater: what its board feeds glows with heat, not with light.</summary>
    public bool Heats;

    public int MaxSolderLines;

    /// <summary>How many jobs up to and including this one use this game.</summary>
    public int Meeting;

    /// <summary>1 or more: the game starts on this board of its table.</summary>
    public int Board;

    /// <summary>The rule words that this job introduces, joined with ",".</summary>
    public string? RuleLesson;

    /// <summary>Called at most once.</summary>
    public Action<MiniGameResult>? Done;

    /// <summary>Called after <see cref="Done"/> when the player leaves the unsolved game for later. Without it, nobody can.</summary>
    public Action? Left;

    /// <summary>Asked before the game opens and in every frame while it shows; false closes it.</summary>
    public Func<bool>? Alive;
}
