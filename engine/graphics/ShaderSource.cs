using System.Globalization;
using System.Text;

namespace Engine;

public enum PropertyKind { Float, Vector, Colour, Hdr, Texture }

/// <summary>An input that a shader declares, with the value that it has until a material sets it.</summary>
public sealed class ShaderProperty
{
    public required PropertyId Id { get; init; }
    public required PropertyKind Kind { get; init; }
    internal ShaderValue Default { get; init; }

    /// <summary>Of a texture: "white", "black" or "clear".</summary>
    internal string StandIn { get; init; } = "white";
}

/// <param name="Fixed">The draw states that the pass sets itself, whatever the material says.</param>
sealed record ShaderPass(string Name, ShaderValues Fixed)
{
    public bool DrawsColours { get; } = !Fixed.TryGet(DrawState.ColourMask, out var mask) || mask.Numbers.X != 0;
}

/// <summary>
/// A shader file with its includes pasted in and our own directives read (docs/graphics.md lists them). A directive gives way to
/// one line of GLSL, so the driver's messages name the right line of the right file.
/// </summary>
sealed class ShaderSource
{
    static readonly ulong CutOut = ShaderKeywords.BitOf("_ALPHATEST_ON");

    readonly StringBuilder code = new();
    readonly Func<string, string> readInclude;
    ulong optionalKeywords;

    /// <exception cref="FormatException">A directive makes no sense.</exception>
    public ShaderSource(string fileName, string text, Func<string, string> readInclude)
    {
        this.readInclude = readInclude;
        Paste(fileName, text);
        if (Passes.Count == 0)
            Passes.Add(new ShaderPass("Forward", new ShaderValues()));
        Code = code.ToString();
    }

    public string Code { get; }
    public List<string> Files { get; } = [];
    public List<ShaderProperty> Properties { get; } = [];
    public List<ShaderPass> Passes { get; } = [];
    public List<(PropertyId Texture, ulong Keyword)> OptionalTextures { get; } = [];
    public ulong Keywords { get; private set; }

    /// <summary>Those that a pass depends on. Where nothing is cut out, only one that draws colours reads any texture; a survey reads none.</summary>
    public ulong KeywordsOf(ShaderPass pass, ulong set) =>
        pass.Name == Survey.Pass ? 0 : pass.DrawsColours || (set & CutOut) != 0 ? Keywords : Keywords & ~optionalKeywords;

    public int Queue { get; private set; } = RenderQueue.Opaque;

    /// <summary>The names on a file's <c>#shader</c> lines; an include has none.</summary>
    public static IEnumerable<string> NamesIn(string text) =>
        text.Split('\n').Where(line => line.StartsWith("#shader ")).Select(line => line["#shader ".Length..].Trim().Trim('"'));

    void Paste(string fileName, string text)
    {
        int file = Files.Count;
        Files.Add(fileName);
        code.Append($"#line 1 {file}\n");
        string[] lines = text.Split('\n');
        for (int i = 0; i < lines.Length; i++)
        {
            // Even in a comment, GLSL 4.1 knows no quotation marks and no letters beyond English.
            string line = lines[i].Split("//")[0];
            string[] words = line.Split([' ', '\t', '\r', '='], StringSplitOptions.RemoveEmptyEntries);
            if (words is ["#include", var quoted])
            {
                string included = quoted.Trim('"');
                if (!Files.Contains(included))
                    Paste(included, readInclude(included));
                code.Append($"#line {i + 2} {file}\n");
            }
            else
            {
                code.Append(Translate(words, $"{fileName}:{i + 1}") ?? line).Append('\n');
            }
        }
    }

    /// <summary>The GLSL that stands for one of our directives; null for any other line.</summary>
    string? Translate(string[] words, string place)
    {
        switch (words)
        {
            case ["#shader", ..]:
                return "";
            case ["#queue", var queue]:
                Queue = (int)Number(queue);
                return "";
            case ["#keywords", .. var keywords]:
                foreach (string keyword in keywords)
                    Keywords |= ShaderKeywords.BitOf(keyword);
                return "";
            case ["#optional", .. var textures]:
                foreach (string texture in textures)
                {
                    // GLSL reserves names with two underscores in a row.
                    OptionalTextures.Add((texture, ShaderKeywords.BitOf("NO_" + texture.TrimStart('_'))));
                    optionalKeywords |= OptionalTextures[^1].Keyword;
                }
                Keywords |= optionalKeywords;
                return "";
            case ["#pass", var name, .. var states] when states.Length % 2 == 0:
                Passes.Add(new ShaderPass(name, FixedStates(states)));
                return "";
            case ["#property", var kindName, var name, .. var initial] when Enum.TryParse(kindName, true, out PropertyKind kind):
                return Declare(kind, name, initial);
            case ["#queue" or "#pass" or "#property", ..]:
                throw new FormatException($"{place}: can't read \"{string.Join(' ', words)}\"");
            default:
                return null;
        }
    }

    string Declare(PropertyKind kind, string name, string[] initial)
    {
        if (kind == PropertyKind.Texture)
        {
            Properties.Add(new ShaderProperty { Id = name, Kind = kind, StandIn = initial.FirstOrDefault("white") });
            return $"uniform sampler2D {name}; " + Declare(PropertyKind.Vector, name + "_ST", ["1", "1", "0", "0"]);
        }

        Vector4 numbers = default;
        for (int i = 0; i < Math.Min(initial.Length, 4); i++)
            numbers[i] = Number(initial[i]);
        Properties.Add(new ShaderProperty { Id = name, Kind = kind, Default = new() { Numbers = numbers } });
        return $"uniform {(kind == PropertyKind.Float ? "float" : "vec4")} {name};";
    }

    static ShaderValues FixedStates(string[] namesAndNumbers)
    {
        var states = new ShaderValues();
        foreach (string[] pair in namesAndNumbers.Chunk(2))
            states.Set(pair[0], Number(pair[1]));
        return states;
    }

    static float Number(string word) => float.Parse(word, CultureInfo.InvariantCulture);
}
