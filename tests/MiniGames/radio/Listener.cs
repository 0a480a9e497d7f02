/*
 * Plays a RadioGame directly, with no view or session. The constructor sets the shared MiniGames
 * settings, hooks the audio, haptics and flash outputs to lists, and starts the game. The input
 * methods then send touches in game coordinates, and time passes only in Wait. The audio and
 * haptics hooks are static, so a newer Listener takes them over from an older one.
 */
using Velmora.MiniGames.Radio;

namespace MiniGameTests;

/// <summary>A radio game without a screen, played by presses, moves and releases, and all that it has said and sounded.</summary>
sealed class Listener : ITakes
{
    public const string Tuner = "boombox";
    public const string Supply = "projector";

    /// <summary>The pinned plan with every rule: stations 0 (antenna), 1 (weak) and 2 (strong), then the whistle.</summary>
    public const int FullBoard = 5;

    public readonly RadioGame Game = new();
    public readonly List<string> Notes = [];
    public readonly List<string> Sounds = [];
    public readonly List<int> Buzzes = [];

    readonly int job;
    float t;

    public Listener(int board = FullBoard, string? lesson = null, string? device = Tuner, int job = 7)
    {
        (MiniGames.Board, MiniGames.RuleLesson, MiniGames.DeviceKey) = (board, lesson, device);
        MiniAudio.Collection = this;
        MiniAudio.Played = (name, _, _, _) => Sounds.Add(name);
        MiniHaptics.OnVibrate = Buzzes.Add;
        // A message that isn't soft gets a prefix, so a test that expects the plain text fails on
        // it.
        Game.Flash = (text, soft) => Notes.Add(soft ? text : $"refused: {text}");
        this.job = job;
        Restart();
    }

    public IReadOnlyList<string> Keys { get; } = ["mg_tap", "mg_tick", "mg_switch"];

    public void Restart() => Game.Start(job, 0);

    public void Wait(double seconds)
    {
        // Rounding matters: 1.1 * 100 is slightly over 110 in floating point and would otherwise
        // give a 111th tick.
        for (int frame = 0; frame < Math.Round(seconds * 100); frame++)
            Game.Tick(0.01f, t += 0.01f);
    }

    public void Drag(Pt from, float dx)
    {
        Game.Down(from);
        Game.Move(from + new Vector2(dx, 0));
        Game.Up(from + new Vector2(dx, 0));
    }

    /// <summary>Drags the dial to a frequency and stays there.</summary>
    public void Tune(float f, double seconds)
    {
        // GEAR is megahertz per unit of drag, 1 for 37 units, so going from 90.4 to 103.9 takes a
        // drag of about 500.
        Drag(RadioGame.DialB.Centre, (f - Game.ptr) / RadioGame.GEAR);
        Wait(seconds);
    }

    public void StayOn(int source, double seconds) => Tune(Game.src[source].f, seconds);

    public void TapAntenna(int dir, int times = 1)
    {
        for (int i = 0; i < times; i++)
            Drag(new Pt(RadioGame.AntBtnX(dir), RadioGame.AntBtnY), 0);
    }

    public int Heard(string name) => Sounds.Count(sound => sound == MiniAudio.Prefix + name);

    public Clip? ClipOf(string key) => new(key, new float[16]);

    public void Play(string key, float volume, float pitch)
    {
    }

    public void StopAll(string key)
    {
    }
}
