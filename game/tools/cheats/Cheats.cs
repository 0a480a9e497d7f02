namespace Velmora;

/// <summary>What the developers' tools and the game share.</summary>
public static class Cheats
{
    /// <summary>The developers' cheats are switched on. Nothing grants access to them yet.</summary>
    public static bool On => false;
}
