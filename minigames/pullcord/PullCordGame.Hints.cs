namespace Velmora.MiniGames.PullCord;

// The hints, and what a newcomer sees before the first touch: a short cord that a hand steers round one part to the port, again and again.
public sealed partial class PullCordGame
{
    const double LessonStarts = 0.7;

    const float HandY = OY + K * 470;

    readonly KeptText<Level> hint =
        new(level => L.Tr("[GIỮ] và [LÁI] tới cổng {[p0]}", "[HOLD] and [STEER] to the {[p0]} port", level.Label));

    /// <summary>The lesson's cord. It starts where the player's will.</summary>
    internal RunState? lesson;

    public override string Hint => L.Tr("Lái đầu cắm tới đúng cổng", "Steer the plug to its port");

    public override string BoardHint => hint.For(Lvl);

    /// <summary>The cord that is drawn.</summary>
    RunState Seen => lesson ?? State;

    RunState NewLesson()
    {
        var level = new Level { N = 1, Part = Lvl.Part, Seed = Lvl.Seed, Len = 300, PortX = Level.TCX, Wire = 99 };
        level.Obs.Add(new(Ob.Kind.Part, 150) { X = Level.TCX, Wd = 84, Ref = "U1" });
        return new(level, 0);
    }

    void StepLesson(double dt)
    {
        if (lesson == null)
            return;
        var part = lesson.Lv.Obs[0];
        lesson.TargetX = lesson.HeadS < part.S + Ob.Ht ? part.X + part.Wd / 2 + 26 : lesson.Lv.PortX;
        if (lesson.T > LessonStarts)
            lesson.StartRun();
        lesson.Update(dt);
        // All of it is in sight.
        lesson.CamS = 0;
        // The click and the running device are the player's own win.
        if (lesson.Phase != Phase.Flow)
            return;
        Dissolve();
        lesson = NewLesson();
    }

    void ShowHand()
    {
        if (lesson is { Phase: Phase.Ready or Phase.Run })
            ShowTutHand(OX + K * ((float)lesson.HeadX + 45), HandY, 4 * (float)lesson.T - 1.6f, 4 * (float)lesson.T);
    }
}
