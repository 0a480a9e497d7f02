/*
 * Passes the mini-games' requests, by key, to the game's sound collection and its player; the keys
 * are the names in SfxKey, listed once per instance.
 */
using Tarvik.UI;
using Velmora.MiniGames;

namespace Velmora.Base;

/// <summary>The collection and its player, as the mini-games see them.</summary>
public sealed class CollectionTakes : ITakes
{
    public IReadOnlyList<string> Keys { get; } = Enum.GetNames<SfxKey>();

    public Clip? ClipOf(string key) => GameAudio.CollectionClip(key);

    public void Play(string key, float volume, float pitch) =>
        GameAudio.CollectionPlayer().PlaySfx(key, volume, pitch, allowOverlap: false);

    /// <summary>
    /// With no player there is nothing to stop.
    /// </summary>
    public void StopAll(string key) => AudioHandler.IfMade?.StopSfx(key);
}
