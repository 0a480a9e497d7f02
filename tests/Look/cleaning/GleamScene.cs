/*
 * Sweeps a part on the cleaning bench until little dirt shows, lets go of the tool and films the
 * light that then passes over the rest. After two seconds it flashes the same part in gold and
 * films that. Job numbers count from zero but names from one, so job 3 is "gleam-job4".
 */
using GameTests;
using Testing;

namespace Look;

/// <summary>The light that passes over what is still dirty, and the one on a part that is pointed out.</summary>
sealed class GleamScene(int job) : Exhibit
{
    public GleamScene() : this(3) { }

    public override string Name => $"gleam-job{job + 1}";
    public override IEnumerable<Exhibit> Variants => new[] { 3, 4 }.Select(each => new GleamScene(each));

    protected override int StripColumns => 6;

    protected override void Show()
    {
        const float PlainToSee = 0.18f;
        var level = CleanBench.Open(job);
        var part = level.Fetch();
        // The sweep zigzags: x runs from 1 to -1 and back every 16 steps, while y climbs from -1
        // to 0.98 over 100. The cap of 400 steps ends it if the dirt won't go.
        var hand = level.TakeTool();
        // Whoever rests before more dirt sees that.
        for (int step = 0; level.Cleaning.InView.DirtyShare > PlainToSee && step < 400; step++)
            hand.Sweep(level.OnPart(MathF.Abs(step % 16 / 4f - 2) - 1, step % 100 / 50f - 1), 2);
        hand.LetGo();
        AddToStrip(CleaningScene.Middle(Scale));
        // Filming waits for a material whose glint has risen above 0, or the first pictures could
        // miss the light.
        Rig.Until(() => part.obj.AllUnder<MeshRenderer>().Exists(shown => shown.Materials.Any(static m => m?.GetFloat("_Glint") > 0)), seconds: 30);
        for (int frame = 0; frame < 7; frame++)
        {
            Rig.Seconds(0.2);
            AddToStrip(CleaningScene.Middle(Scale));
        }
        Rig.Seconds(2);
        level.Cues.FlashGold(part);
        for (int frame = 0; frame < 4; frame++)
        {
            Rig.Seconds(0.2);
            AddToStrip(CleaningScene.Middle(Scale));
        }
    }
}
