/*
 * Renders the game's sounds and one stereo mix to files, then judges them. Main makes the sounds
 * first, then records the mix while the rig plays a job or a finale, and writes WAV files and
 * sheets only after both. Each recorder gathers the blocks from Mixer.Tap in a list that becomes
 * the clip. The exit code is 0 when no sound has a fault and the mix peaks below 1.
 */
using Testing;

namespace Listening;

/// <summary>
/// Writes every sound and one job's mix, as WAV files and spectrograms, and measures them: [-o FOLDER] [-job N].
/// With -finale KEY, the mix is that device's finale alone, from the win on, with its show.
/// </summary>
static class Program
{
    static int Main()
    {
        string folder = Switches.Value("-o") ?? Path.Join("out", "sound");
        int job = (int)Switches.Float("-job", 1);
        string? finale = Switches.Value("-finale");
        Directory.CreateDirectory(folder);
        List<Sound> sounds = [];
        Rig.Run(() => sounds = Sound.All());
        var mix = finale != null ? new Sound("finale", finale, RecordFinale(finale), false)
            : new Sound("mix", $"job{job}", Record(job), false);
        foreach (var sound in sounds.Append(mix))
            sound.WriteWav(Path.Join(folder, $"{sound.Group}-{sound.Name}.wav"));
        // Sounds under 5 s get small cells, twelve to a row; longer ones share the other sheet
        // with the mix, in cells 900 pixels wide.
        Spectrograms.Write(Path.Join(folder, "sounds.png"), [.. sounds.Where(sound => sound.Clip.Seconds < 5)], 156, 70, 12);
        Spectrograms.Write(Path.Join(folder, "long.png"), [mix, .. sounds.Where(sound => sound.Clip.Seconds >= 5)], 900, 170, 2);

        string[] faults = [.. sounds.SelectMany(sound => sound.Faults().Select(fault => $"{sound.Group} {sound.Name}: {fault}"))];
        Array.ForEach(faults, Console.WriteLine);
        Console.WriteLine($"{sounds.Count} sounds, {faults.Length} faults, in {Path.GetFullPath(folder)}");
        Console.WriteLine($"{mix.Name}: {mix.Clip.Seconds:0} s, peak {mix.Peak:0.###}, rms {Loudness.Rms(mix.Clip.Samples):0.###}");
        Console.WriteLine(string.Join(", ", Spectrograms.Octaves(mix.Clip).Select(octave => $"{octave.Hz:0} Hz {octave.Db:0} dB")));
        // The mix isn't put through Faults. Only its peak counts, and exactly 1 already fails.
        return faults.Length == 0 && mix.Peak < 1 ? 0 : 1;
    }

    static Clip RecordFinale(string key)
    {
        var heard = new List<float>();
        Rig.Run(() =>
        {
            var level = GameTests.FinaleBench.Open(key);
            if (level.Finale.Show == null)
                level.Finale.PrepareShow(key);
            // Tapped only once the bench and the show are ready, so the mix begins at the win.
            Mixer.Tap = block => heard.AddRange(block);
            level.Shortcuts.CheatWin();
            Rig.Until(() => level.Finale.Timeline.finaleOn);
            // Two floats make one frame: at 48000 Hz, 96000 floats are 1.00 s.
            Console.WriteLine($"{key}: the power comes on at {(float)heard.Count / 2 / Mixer.Rate:0.00} s");
            Rig.Until(() => !level.Finale.ShowingOff);
            Rig.Seconds(2);
        });
        return new Clip("mix", [.. heard], channels: 2);
    }

    static Clip Record(int job)
    {
        var heard = new List<float>();
        Rig.Run(() =>
        {
            Baking.Background = true;
            // The save counts jobs from 0, so job 1 is stored as 0, and before the startup steps
            // run.
            Save.Data.job = job - 1;
            Mixer.Tap = block => heard.AddRange(block);
            App.RunSteps(Startup.Steps);
            Rig.Until(() => BenchGame.Instance?.Level != null);
            var player = new ScriptedPlayer(BenchGame.Instance!.Level!);
            var playing = Routines.Start(player.Play());
            Rig.Until(() => playing.Done, 900);
            // Playing can be done without the job being finished; throwing keeps such a recording
            // from passing as the job's mix.
            if (!player.Finished)
                throw new InvalidOperationException($"Job {job} wasn't finished: {player.Failure}");
            Rig.Seconds(3);
        });
        return new Clip("mix", [.. heard], channels: 2);
    }
}
