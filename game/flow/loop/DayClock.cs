namespace Velmora.Flow;

/// <summary>The hour in the shop. Odd jobs are mornings, even ones afternoons; job numbers count from 1.</summary>
public sealed class DayClock(GameFlow flow)
{
    /// <summary>Seconds at the bench from a shift's first hour to its last.</summary>
    const float ShiftSeconds = 120;

    const float RelightEvery = 0.25f;

    float lightT;

    public float dayHour { get; private set; } = 8;

    /// <summary>The day on the shop's calendar.</summary>
    public int Day => flow.Job?.day ?? JobInfo.DayOf(flow.JobIndex);

    int Number => flow.JobIndex + 1;

    /// <summary>A throw that is always the same for one job.</summary>
    public static float ShiftStart(int n)
    {
        uint hash = unchecked((uint)n * 0x9E3779B1);
        float x = (hash ^ (hash >> 15)) % 1000 / 999f;
        return n % 2 == 1 ? 8.25f + 2.5f * x : 13.25f + 3.25f * x;
    }

    public static float ShiftEnd(int n) => n % 2 == 1 ? 11.9f : 18.5f;

    /// <summary>The street as the owner of the job with that index comes back for it.</summary>
    public static string StreetAtEnd(int index, bool rainy) => rainy ? "rain" : index % 2 == 0 ? "morning" : "evening";

    /// <param name="played">Seconds of the job that are over already.</param>
    public void StartShift(float played = 0)
    {
        dayHour = ShiftStart(Number);
        Advance(played);
        flow.counter.SetHour(dayHour);
        Tell();
    }

    /// <summary>While nobody comes, the shop stays as the last customer has left it.</summary>
    public void EndShift()
    {
        int last = Math.Max(0, Math.Min(Save.Data.job, GameFlow.JobCount) - 1);
        var (day, rainy) = JobInfo.CardFacts(last);
        dayHour = ShiftEnd(last + 1);
        flow.counter.SetStreet(StreetAtEnd(last, rainy));
        flow.counter.SetTime(dayHour, day);
        Music.SetRain(rainy);
        // While the shop is still in sight, that job's light is on the desk already.
        if (!flow.counter.Room.Shown)
            LookScene.Instance?.OnJob(last);
    }

    /// <summary>It stands still at the counter, where a minute would pass in less than a second.</summary>
    public void Tick(float dt)
    {
        if (flow.Paused || flow.counter.Playing || flow.JobIndex < 0 || flow.JobEnd.Ending || flow.NoJobsUp)
            return;
        Advance(dt);
        if ((lightT -= dt) > 0)
            return;
        lightT = RelightEvery;
        Tell();
    }

    void Advance(float seconds) =>
        dayHour = MathF.Min(ShiftEnd(Number), dayHour + (ShiftEnd(Number) - ShiftStart(Number)) * seconds / ShiftSeconds);

    void Tell() => flow.counter.SetTime(dayHour, Day);
}
