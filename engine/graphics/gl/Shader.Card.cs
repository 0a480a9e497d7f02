using Silk.NET.OpenGL;

namespace Engine;

// The compiled variants of a shader.
public sealed partial class Shader
{
    static ShaderProgram? standInProgram;

    /// <summary>How often <see cref="DropUnused"/> was called.</summary>
    [Lasts(As.Count)] static int sweeps;

    readonly Dictionary<(int Pass, ulong Keywords), ShaderProgram?> variants = [];
    bool reportedBroken;

    /// <summary>While a single picture is drawn that needs variants of its own: <see cref="DropUnused"/> lets go of those.</summary>
    public static bool DrawsOnce { get; set; }

    /// <summary>Null when nothing should be drawn: only a broken first pass has a stand-in.</summary>
    internal ShaderProgram? Variant(GL gl, int pass, ulong keywords)
    {
        var key = (pass, keywords & Source.KeywordsOf(Source.Passes[pass], keywords));
        if (!variants.TryGetValue(key, out var program))
            variants[key] = program = Compile(gl, pass, key.Item2);
        if (!DrawsOnce)
            program?.LastSweep = sweeps;
        return program;
    }

    /// <summary>
    /// Lets go of the variants that nothing was drawn with since the last call. A software driver holds 1 to 8 MB for each, and has one
    /// back from its own files within a frame.
    /// </summary>
    internal static void DropUnused(GL gl)
    {
        lock (Loaded)
        {
            foreach (var shader in Loaded.Values)
                shader.DropUnusedVariants(gl);
        }
        sweeps++;
    }

    void DropUnusedVariants(GL gl)
    {
        foreach (var (key, program) in variants)
        {
            if (program is null || program == standInProgram || program.LastSweep == sweeps)
                continue;
            program.Delete(gl);
            variants.Remove(key);
        }
    }

    ShaderProgram? Compile(GL gl, int pass, ulong keywords)
    {
        if (ShaderProgram.Compile(gl, this, pass, keywords, out string complaint) is { } program)
            return program;
        if (!reportedBroken)
            Log.Warn($"[graphics] the shader \"{Name}\" does not compile ({complaint}): a plain one stands in");
        reportedBroken = true;
        return pass > 0 ? null : standInProgram ??= ShaderProgram.Compile(gl, new Shader("stand-in", StandInSource()), 0, 0, out _);
    }
}
