namespace Velmora.Bench;

/// <summary>Where a part comes to lie that a hand lets go.</summary>
public enum Landing
{
    /// <summary>The mat chooses.</summary>
    Planned,

    /// <summary>Right there, if the mat is free and the device doesn't reach there when it is turned. Otherwise the mat chooses.</summary>
    ThereIfClear,

    /// <summary>Right there, or as near as there is room.</summary>
    Near,
}
