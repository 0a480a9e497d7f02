namespace Velmora.Base;

/// <summary>A list of running animations, stepped once a frame by its owner.</summary>
public sealed class Tweens
{
    const float Shortest = 0.0001f;

    sealed class Job(float dur, float delay, Func<float, float> ease, Action<float> fn)
    {
        public readonly float dur = dur;
        public readonly Func<float, float> ease = ease;
        public readonly Action<float> fn = fn;
        public readonly TweenTask task = new();
        public float delay = delay;
        public float t;
    }

    readonly List<Job> jobs = [];

    /// <summary>Where the pass under way goes on. A field, because a callback may clear the list under it.</summary>
    int next;

    /// <summary>Factor on the frame time for every job, delays included.</summary>
    public float speed = 1;

    public bool Busy => jobs.Count > 0;

    /// <summary>How far each job is, and how long it takes.</summary>
    public IEnumerable<(float elapsed, float seconds)> Progress => jobs.Select(static job => (job.t, job.dur));

    /// <summary>
    /// Calls <paramref name="fn"/> with the eased progress in every pass from the next one on, the last time with exactly 1.
    /// The curve is <see cref="Ease.OutCubic"/> unless another is given.
    /// </summary>
    public TweenTask Run(float dur, Action<float> fn, Func<float, float>? ease = null, float delay = 0)
    {
        var job = new Job(dur >= Shortest ? dur : Shortest, delay, ease ?? Ease.OutCubic, fn);
        jobs.Add(job);
        return job.task;
    }

    public TweenTask Wait(float sec) => Run(sec, static _ => { }, Ease.Linear);

    /// <summary>Drops every job. Their tasks never resolve, which is how the routines of a finished job are ended.</summary>
    public void Clear()
    {
        jobs.Clear();
        next = 0;
    }

    /// <summary>Jobs started during the pass are advanced in it, so a sequence of awaited tweens has no idle frame.</summary>
    public void Tick(float dt)
    {
        float step = speed * dt;
        next = 0;
        while (next < jobs.Count)
        {
            var job = jobs[next++];
            if (job.delay > 0)
                job.delay -= step;
            else if (Advance(job, step))
                Finish(job);
        }
    }

    static bool Advance(Job job, float step)
    {
        job.t += step;
        float progress = MathF.Min(job.t / job.dur, 1);
        try
        {
            job.fn(job.ease(progress));
        }
        catch (Exception e)
        {
            Log.Error("[tweens] a step threw", e);
        }
        return progress >= 1;
    }

    void Finish(Job job)
    {
        bool droppedByItsCallback = next == 0 || jobs[next - 1] != job;
        if (droppedByItsCallback)
            return;
        jobs.RemoveAt(--next);
        job.task.Resolve();
    }
}
