/*
 * Turns the tuning state into sound. Sound runs with each tick: it plays the chimes that are due,
 * then keeps the static and carrier loops and the station's melody going, or after a win lets the
 * melody run out. MovePointer feeds Clicks, and QueueChime fills the list that PlayDueChimes
 * empties against clock.
 */
namespace Velmora.MiniGames.Radio;

// What is heard: the hiss, the whistle, each station's tune, the knob's ticks and the chime of a catch.
public sealed partial class RadioGame
{
    /// <summary>Seconds to a step of a melody.</summary>
    const float NOTE = 0.2f;

    const int Rest = -1;
    const float ChimeGap = 0.09f;
    const float TuneAfterWin = 1.6f;

    /// <summary>MHz of travel to a tick.</summary>
    const float TickEvery = 0.2f;

    static readonly float[] CHIME = [1.26f, 1.498f, 2];
    /// <summary>
    /// Pitch factors that MELODY's numbers index. Rest is -1 and must be skipped before the lookup.
    /// </summary>
    static readonly float[] SCALE = [1, 1.1225f, 1.2599f, 1.4983f, 1.6818f, 2, 2.2449f, 2.5198f];

    static readonly int[][] MELODY =
    [
        [0, 2, 4, 2, 3, Rest, 2, Rest, 0, 2, 4, 5, 4, Rest, Rest, Rest],
        [4, Rest, 3, 2, 3, Rest, 1, Rest, 2, 3, 4, Rest, 2, Rest, Rest, Rest],
        [2, 2, 4, Rest, 5, 4, 3, Rest, 1, 1, 2, Rest, 0, Rest, Rest, Rest],
    ];

    readonly List<(float Time, float Pitch, float Volume)> chime = [];
    float tickAcc;
    float tickCool;
    float winT;
    float noteT;
    int noteStep;

    /// <summary>The station whose melody plays, or -1.</summary>
    int tuneSrc;

    void ResetSound()
    {
        chime.Clear();
        (tickAcc, tickCool, winT) = (0, 0, 0);
        (noteT, noteStep, tuneSrc) = (0, 0, -1);
    }

    void Clicks(float moved)
    {
        tickAcc += moved;
        if (tickAcc < TickEvery)
            return;
        // The surplus is dropped, so one jump of 1 MHz makes one tick, not five. A tick that falls
        // within tickCool is lost, not delayed.
        tickAcc = 0;
        if (tickCool > 0)
            return;
        tickCool = 0.04f;
        MiniAudio.Play("tick");
    }

    void QueueChime()
    {
        // The three beeps fall at 0, 0.09 and 0.18 s from now.
        for (int i = 0; i < CHIME.Length; i++)
            chime.Add((clock + i * ChimeGap, CHIME[i], 1));
    }

    void Sound(float dt)
    {
        // Comes before the check for Won, so that chimes still queued at the win are heard.
        PlayDueChimes();
        if (Won)
        {
            winT += dt;
            if (winT <= TuneAfterWin)
                PlayMelody(dt);
            return;
        }

        KeepLoops();
        // Off the stations tuneSrc keeps its last value, so the melody after a win still has its
        // tune.
        if (IsStation(dom))
            tuneSrc = dom;
        if (Clarity <= 0.12f)
            noteT = 0;
        else
            PlayMelody(dt);
    }

    void PlayDueChimes()
    {
        for (int i = 0; i < chime.Count; i++)
        {
            if (chime[i].Time > clock)
                continue;
            MiniAudio.Play("beep", chime[i].Volume, chime[i].Pitch);
            // Stepping i back keeps the entry that slides into this place from being skipped.
            chime.RemoveAt(i--);
        }
    }

    void KeepLoops()
    {
        // At full Clarity 0.08 of the hiss is left, and a full whistle halves it.
        MiniAudio.Loop("static", (1 - 0.5f * WhistleK) * (1 - 0.92f * Clarity) * (dragging ? 1 : 0.76f));
        // The pitch rises from 2.2 on the whistle's centre to 2.9 at two widths away. dom must
        // name a source whenever WhistleK is above 0.
        if (WhistleK > 0)
            MiniAudio.Loop("carrier", WhistleK, 2.2f + 0.7f * Maths.Clamp01(MathF.Abs(ptr - src[dom].f) / (2 * src[dom].w)));
        else if (Clarity > 0)
            MiniAudio.Loop("carrier", 0.4f * Clarity);
    }

    void PlayMelody(float dt)
    {
        if (volt || tuneSrc < 0)
            return;
        noteT -= dt;
        if (noteT > 0)
            return;
        // Adding keeps the overshoot, so the rhythm doesn't drift with the frame rate: -0.01
        // becomes 0.19.
        noteT += NOTE;
        int[] melody = MELODY[tuneSrc % MELODY.Length];
        int note = melody[noteStep++ % melody.Length];
        if (note != Rest)
            MiniAudio.Play("beep", 0.2f + 0.8f * Clarity * Clarity, SCALE[note]);
    }
}
