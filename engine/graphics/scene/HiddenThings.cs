using Silk.NET.OpenGL;

namespace Engine;

/// <summary>
/// Knows what lies wholly behind other things, such as the works in a closed case. Once the depth is drawn, things are drawn without
/// leaving a trace, which costs a tenth of lighting them, and the driver tells whether any of it would have been seen.
/// </summary>
sealed class HiddenThings
{
    const int FewestTriangles = 100;

    /// <summary>What was hidden is asked about in every frame, and what was seen once in so many.</summary>
    const int Frames = 8;

    readonly Material trace = new("Hidden/Seen");
    readonly List<uint> questions = [];
    readonly List<MeshRenderer> asked = [];
    readonly HashSet<int> hidden = [];
    readonly List<int> stillHidden = [];
    int frame;

    public bool Has(MeshRenderer renderer) => hidden.Contains(renderer.Id);

    public void Forget() => hidden.Clear();

    /// <summary>For a thing outside the part of the picture that is drawn.</summary>
    public void Leave(MeshRenderer renderer)
    {
        if (Has(renderer))
            stillHidden.Add(renderer.Id);
    }

    public void Ask(MeshRenderer renderer)
    {
        bool due = Has(renderer) || (renderer.Id + frame) % Frames == 0;
        if (!due || renderer.Mesh is not { } mesh || mesh.TriangleCount < FewestTriangles)
            return;
        if (asked.Count == questions.Count)
            questions.Add(Gpu.Gl.GenQuery());

        long draws = Gpu.DrawCount;
        Gpu.Gl.BeginQuery(QueryTarget.AnySamplesPassed, questions[asked.Count]);
        renderer.Draw(trace);
        Gpu.Gl.EndQuery(QueryTarget.AnySamplesPassed);
        // What could not be drawn says nothing.
        if (Gpu.DrawCount > draws)
            asked.Add(renderer);
    }

    /// <summary>Waits for the driver.</summary>
    public void HearAnswers()
    {
        hidden.Clear();
        foreach (int thing in stillHidden)
            hidden.Add(thing);
        stillHidden.Clear();
        for (int i = 0; i < asked.Count; i++)
        {
            Gpu.Gl.GetQueryObject(questions[i], QueryObjectParameterName.Result, out uint seen);
            if (seen == 0)
                hidden.Add(asked[i].Id);
        }
        asked.Clear();
        frame++;
    }
}
