/*
 * Photographs the radio game in two languages, as a tuner, as a power supply and in its rule
 * lessons. The Show methods open a board, drag the pointer to frequencies read from the current
 * plan, and shoot pictures whose names start with the language. Open and Tune share the pointer
 * field, so a board must be opened before it is tuned.
 */
using Testing;
using Velmora.MiniGames;
using Velmora.MiniGames.Radio;

namespace Look;

/// <summary>The radio puzzle as a tuner and as a trimmer: its start, mid-play, its notes, the win, and every lesson.</summary>
sealed class RadioScene : Exhibit
{
    const string Tuner = "boombox";
    const string Supply = "projector";

    /// <summary>
    /// The frequency where the last drag should have left the pointer, from which Tune measures the
    /// next drag.
    /// </summary>
    float pointer;

    static MiniGameView View => MiniGameView.Current!;

    static RadioGame.Plan Plan => ((RadioGame)View.Session.Game).CurrentPlan;

    protected override void Show()
    {
        Resources.AddPainter("Tutorial/hand", PointingHand.Paint);
        MiniGames.CashSkipAllowed = () => true;
        foreach (string language in (string[])["en", "vi"])
        {
            L.Id = language;
            ShowTuner(language);
            ShowSupply(language);
            ShowLessons(language == "en" ? Tuner : Supply, language);
        }
    }

    void ShowTuner(string language)
    {
        Open(Tuner, board: 0, job: Tiers.TEACH);
        Rig.Seconds(0.9);
        Shoot($"{language}-start");

        Open(Tuner, board: 5);
        Tune(Plan.src[2].f, 1.2);
        Tune(Plan.src[0].f, 3.15);
        Shoot($"{language}-weak");
        Rig.Seconds(1);
        Tune(Plan.src[1].f, 0.6);
        Shoot($"{language}-play");

        Win();
        Shoot($"{language}-won");
    }

    void ShowSupply(string language)
    {
        Open(Supply, board: 6);
        Shoot($"{language}-supply-start");
        Tune(Plan.src[0].f, 1.2);
        Tune(Plan.src[2].f, 1.2);
        Tune(Plan.Whistle!.f, 2.3);
        Shoot($"{language}-supply-ripple");
        Win();
        Shoot($"{language}-supply-won");
    }

    void ShowLessons(string device, string language)
    {
        Open(device, board: 5, lesson: "two,near,whistle,antenna");
        Shoot($"{language}-lesson-two");
        Rig.Seconds(4.9);
        Shoot($"{language}-lesson-antenna");
        Tune(Plan.Whistle!.f, 1.2);
        Shoot($"{language}-lesson-whistle");
        Tune(Plan.src[2].f, 1.6);
        Shoot($"{language}-lesson-near");
    }

    void Open(string device, int board, string? lesson = null, int job = 14)
    {
        MiniGames.DeviceKey = device;
        string part = device == Tuner ? L.Vi ? "Bộ dò đài" : "Tuner" : L.Vi ? "Bộ nguồn" : "Power supply";
        MiniGames.Open(new MiniGameRequest { Game = "radio", Job = job, Board = board, RuleLesson = lesson, Title = part });
        // Read after MiniGames.Open, because Plan looks at the view that is current now.
        pointer = Plan.start;
        Rig.Seconds(0.5);
    }

    /// <summary>Drags the pointer to a frequency, and stays there.</summary>
    void Tune(float f, double seconds)
    {
        // The drag is relative: it starts at the dial's centre whatever the pointer reads, and
        // goes (f - pointer) / GEAR sideways. If GEAR were 0.5, going from 90 to 96 would take 12
        // units to the right.
        Vector2 from = RadioGame.DialB.Centre;
        var finger = TouchScreen.Press(View.ScreenPointOfGame(from));
        Rig.Frames();
        finger.MoveTo(View.ScreenPointOfGame(from + new Vector2((f - pointer) / RadioGame.GEAR, 0)));
        Rig.Frames();
        finger.Lift();
        pointer = f;
        Rig.Seconds(seconds);
    }

    /// <summary>
    /// Leaves the pointer field as it was although the player works the game, so Open has to come
    /// before the next Tune.
    /// </summary>
    static void Win()
    {
        var player = AutoPlayer.Play(View);
        // The condition does the playing: each time it is asked it moves the player on one step,
        // and the wait ends when no step is left.
        Rig.Until(() => !player.MoveNext());
        Rig.Seconds(1.4);
    }
}
