namespace Velmora.Flow;

/// <summary>The mats, paints and skins of the shop. There are none yet.</summary>
public static class Cosmetics
{
    public static event Action? Changed;

    public static void NoteChange() => Changed?.Invoke();
}
