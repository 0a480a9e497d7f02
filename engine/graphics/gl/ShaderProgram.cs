/*
 * Compiles one pass of a shader for one set of keywords and sends its inputs before a draw.
 * Compile builds both stages from the same source with TextsOf, links them, and only on success
 * calls the private constructor, which asks the driver for the inputs in use and gives each
 * texture a unit. Use then makes the program current and sends the matrices that belong to the
 * drawn object, followed by the remaining uniforms.
 */
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>One pass of a shader, compiled for one set of keywords, and the inputs that it really reads.</summary>
sealed class ShaderProgram
{
    // What every shader may use without declaring it.
    const string Shared = """
        uniform mat4 uModel, uNormalMatrix, uView, uProjection, uViewProjection;
        uniform vec3 uCameraPosition;
        uniform vec4 uViewportRect;
        uniform float uTime;

        """;

    /// <summary>
    /// The locations equal the stream indices that Mesh.UploadStream passes to the driver, so the
    /// two must change together. "varying" becomes out here and in in the fragment stage, which
    /// lets a single declaration in the source serve both.
    /// </summary>
    const string VertexPrelude = """
        #define VERTEX
        #define varying out
        layout(location = 0) in vec3 aPosition;
        layout(location = 1) in vec3 aNormal;
        layout(location = 2) in vec4 aTangent;
        layout(location = 3) in vec4 aColour;
        layout(location = 4) in vec4 aUv0;
        layout(location = 5) in vec4 aUv1;
        layout(location = 6) in vec4 aUv2;
        layout(location = 7) in vec4 aUv3;
        layout(location = 8) in vec4 aUv4;
        invariant gl_Position;

        """;

    const string FragmentPrelude = """
        #define FRAGMENT
        #define varying in
        layout(location = 0) out vec4 oColour;

        """;

    readonly List<Uniform> uniforms = [];
    readonly uint name;
    /// <summary>
    /// Both are -1 when the program doesn't read the matrix.
    /// </summary>
    readonly int modelLocation, normalMatrixLocation;

    ShaderProgram(GL gl, uint name, Shader shader)
    {
        this.name = name;
        gl.UseProgram(name);
        modelLocation = gl.GetUniformLocation(name, "uModel");
        normalMatrixLocation = gl.GetUniformLocation(name, "uNormalMatrix");
        // The driver lists only the uniforms that are active after linking, so one that is
        // declared in Shared but not used costs nothing at a draw.
        for (uint i = 0; i < gl.GetProgram(name, GLEnum.ActiveUniforms); i++)
        {
            // An array is listed by its first element: "uLights[0]" with length 4 becomes
            // "uLights".
            string input = gl.GetActiveUniform(name, i, out int length, out var type).Replace("[0]", "");
            // These two change with each object and come as an argument of Use, not from the
            // material.
            if (input is "uModel" or "uNormalMatrix")
                continue;
            ReadsTime |= input == "uTime";
            var uniform = new Uniform(shader, input, type, length, gl.GetUniformLocation(name, input));
            // Textures get units 0, 1, 2 and so on in the order of the driver's list; TextureCount
            // ends up as their number.
            if (uniform.IsTexture)
                uniform.TakeUnit(gl, TextureCount++);
            uniforms.Add(uniform);
        }
    }

    public int TextureCount { get; }
    public bool ReadsTime { get; }

    /// <summary>The <see cref="Shader.DropUnused"/> since which something was drawn with it.</summary>
    public int LastSweep { get; set; } = -1;

    /// <summary>The two stages as the driver gets them.</summary>
    public static (string Vertex, string Fragment) TextsOf(Shader shader, int pass, ulong keywords)
    {
        string[] defined = [$"PASS_{shader.Source.Passes[pass].Name}", .. ShaderKeywords.NamesOf(keywords)];
        // GLSL wants #version before everything else, so the defines follow it. A pass named
        // "Main" gives "#define PASS_Main".
        string head = "#version 410 core\n" + string.Concat(defined.Select(word => $"#define {word}\n")) + Shared;
        return (head + VertexPrelude + shader.Source.Code, head + FragmentPrelude + shader.Source.Code);
    }

    /// <summary>Null when the driver refuses; <paramref name="complaint"/> then holds the first thing that it said.</summary>
    public static ShaderProgram? Compile(GL gl, Shader shader, int pass, ulong keywords, out string complaint)
    {
        var (vertex, fragment) = TextsOf(shader, pass, keywords);
        uint program = gl.CreateProgram();
        uint[] stages = [gl.CreateShader(ShaderType.VertexShader), gl.CreateShader(ShaderType.FragmentShader)];
        foreach (uint stage in stages)
            gl.AttachShader(program, stage);
        // The first failure ends the chain, so linking is tried only when both stages compiled.
        // Null means success; an empty log is still a failure.
        string? said = Translate(gl, stages[0], vertex) ?? Translate(gl, stages[1], fragment) ?? Link(gl, program);
        // Or the driver would keep the texts, and what it first made of them, as long as the program.
        foreach (uint stage in stages)
        {
            gl.DetachShader(program, stage);
            gl.DeleteShader(stage);
        }
        // Only the first line of the log is kept, followed by the source's files, numbered from 0
        // in the order of the list.
        complaint = said is null ? "" : $"{said.Trim().Split('\n')[0]}; files from 0: {string.Join(", ", shader.Source.Files)}";
        if (said is null)
            return new ShaderProgram(gl, program, shader);
        // No ShaderProgram owns the name on this path, so it is deleted here.
        gl.DeleteProgram(program);
        return null;
    }

    public unsafe void Use(GL gl, Material material, ShaderValues? overrides, Matrix4x4 model)
    {
        gl.UseProgram(name);
        if (modelLocation >= 0)
            gl.UniformMatrix4(modelLocation, 1, false, &model.M11);
        if (normalMatrixLocation >= 0)
        {
            // Worked out only for programs that read it, as this runs for each use.
            var normals = model.ForNormals;
            gl.UniformMatrix4(normalMatrixLocation, 1, false, &normals.M11);
        }
        foreach (var uniform in uniforms)
            uniform.Send(gl, material, overrides);
    }

    /// <summary>
    /// Deletes at once instead of queueing as GlObject does, so it must be called where the driver
    /// may be used, and the program must not be used afterwards.
    /// </summary>
    public void Delete(GL gl) => gl.DeleteProgram(name);

    static string? Translate(GL gl, uint stage, string code)
    {
        gl.ShaderSource(stage, code);
        gl.CompileShader(stage);
        return gl.GetShader(stage, GLEnum.CompileStatus) == 0 ? gl.GetShaderInfoLog(stage) : null;
    }

    static string? Link(GL gl, uint program)
    {
        gl.LinkProgram(program);
        return gl.GetProgram(program, GLEnum.LinkStatus) == 0 ? gl.GetProgramInfoLog(program) : null;
    }
}
