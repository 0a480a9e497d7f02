/*
 * Runs one looping voice and a small ring of voices for single takes. SkinSound moves the loop's
 * volume a step per call, so it needs calling repeatedly, also with null until the fade ends in
 * Stop. SkinTake leaves the loop alone.
 */
namespace Velmora.Bench;

/// <summary>The sounds that a skin brings with it: a loop that runs while it works, and single takes.</summary>
public sealed class SkinVoice
{
    const float RiseSeconds = 0.08f, FallSeconds = 0.18f, WindUpSeconds = 0.8f;

    readonly Voice[] skinShots = [new(), new(), new()];
    int skinShotNext;
    ToolSkin? looping;

    public Voice skinLoopSrc { get; } = new() { Loop = true };

    /// <param name="working">Null lets the loop fade.</param>
    /// <param name="held">Seconds for which the skin has been held to the part.</param>
    public void SkinSound(ToolSkin? working, float held, float dt)
    {
        var loop = skinLoopSrc;
        if (working == null)
        {
            // The fade is linear: from a volume of 0.5 it takes 0.09 seconds.
            loop.Volume = Maths.MoveTowards(loop.Volume, 0, dt / FallSeconds);
            if (loop.IsPlaying && (loop.Volume <= 0.001f || dt <= 0))
                Stop();
            return;
        }

        // A skin that returns during its fade keeps its clip and rises from the volume left.
        if (!ReferenceEquals(working, looping) || !loop.IsPlaying)
        {
            if (ToolSkinArt.Load(working.id)?.loop is not { } clip)
                return;
            (looping, loop.Clip, loop.Volume, loop.Pitch) = (working, clip, 0, Chance.Between(0.97f, 1.03f));
            loop.Play();
        }
        // Replaces the random pitch: a pitchRise of 0.2 held for 0.4 seconds gives 1.05.
        if (working.pitchRise > 0)
            loop.Pitch = 0.95f + working.pitchRise * Maths.Clamp01(held / WindUpSeconds);
        loop.Volume = dt <= 0 ? 0 : Maths.MoveTowards(loop.Volume, GameAudio.Muted ? 0 : working.loudness, dt / RiseSeconds);
    }

    public void SkinTake(ToolSkin skin, float vol, float pitch)
    {
        if (GameAudio.Muted || ToolSkinArt.Load(skin.id)?.takes is not [_, ..] takes)
            return;
        // Taking turns lets three takes overlap; a fourth reuses the first voice.
        var voice = skinShots[skinShotNext];
        skinShotNext = (skinShotNext + 1) % skinShots.Length;
        (voice.Clip, voice.Volume, voice.Pitch) = (takes[Chance.Below(takes.Length)], 0.8f * Maths.Clamp01(vol), pitch);
        voice.Play();
    }

    public void Stop()
    {
        skinLoopSrc.Stop();
        (looping, skinLoopSrc.Clip) = (null, null);
    }
}
