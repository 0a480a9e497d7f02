/*
 * Takes a node tree to encoded text or bytes and proves the result by decoding it again. Encode
 * runs Capture, writes the model, reads it back and lets Check compare the two against the
 * quantize tolerances. Capture also repairs broken UVs, so it has to come before encoding.
 * Textures keep the picture bytes of the GLB when FindImage is sure of a match, and are otherwise
 * encoded as PNG by ReadBackPng. A Result gathers the error, warnings and counts along the way.
 */
using System.Text.RegularExpressions;
using static System.FormattableString;

namespace Velmora.Device;

// The authoring side: capture a tree of nodes, encode it, read it back and compare.
public static partial class ModelTxtCodec
{
    /// <summary>
    /// A relative allowance for rounding in the measured errors: a bound of 0.01 lets 0.01001 pass.
    /// </summary>
    public const double ToleranceSlack = 0.001;

    public static readonly QE_ModelQuantize Quantize = new();

    public sealed class Result
    {
        public string? Error;
        public List<string> Warnings = [];
        public string? Text;
        public byte[]? Bytes;
        /// <summary>
        /// Stays set when encoding or checking fails, unlike Text and Bytes, which are cleared.
        /// </summary>
        public QE_ModelData? Model;
        /// <summary>
        /// Keeps this empty value when verification is off or isn't reached.
        /// </summary>
        public QE_ModelDiff Diff = new();
        public int VertexCount;
        public int TexturesFromFile, TexturesReadBack;

        public bool Ok => Error == null;
    }

    [GeneratedRegex(@"^image_(\d+)$")]
    private static partial Regex GltfImageName { get; }

    /// <summary>
    /// Turns "wood_sampler2" or "wood_sampler-1" into "wood", the name to look for in the GLB.
    /// </summary>
    [GeneratedRegex(@"_sampler-?\d+$")]
    private static partial Regex SamplerSuffix { get; }

    /// <summary>Failures are told in the result, not thrown.</summary>
    /// <param name="glbPathOrNull">The file that the tree was read from: its pictures are then kept as they are.</param>
    public static Result Encode(Node? root, string? glbPathOrNull, bool asText = false, QE_ModelQuantize? quantize = null, bool verify = true)
    {
        quantize ??= Quantize;
        var result = Capture(root, glbPathOrNull, quantize);
        if (!result.Ok)
            return result;

        // Names the running step for the error message. A fault thrown inside Check is told as
        // "decode" too.
        string stage = "encode";
        try
        {
            if (asText)
                result.Text = QE_ModelBinary.ToText(result.Model!, quantize);
            else
                result.Bytes = QE_ModelBinary.ToBytes(result.Model!, quantize);
            stage = "decode";
            if (verify)
                result.Error = Check(result.Model!, asText ? Decode(result.Text) : Decode(result.Bytes), quantize, out result.Diff);
        }
        catch (Exception fault)
        {
            result.Error = $"{stage} failed: {fault.Message}";
        }
        // Output that failed its check is withheld, so that a caller can't store it by mistake.
        if (!result.Ok)
            (result.Text, result.Bytes) = (null, null);
        return result;
    }

    public static Result Capture(Node? root, string? glbPathOrNull, QE_ModelQuantize? quantize = null)
    {
        if (root is not { Alive: true })
            return new Result { Error = "no model" };
        var result = new Result();
        // An unreadable GLB costs a warning, not the capture: glb is null then and textures are
        // read back.
        var glb = glbPathOrNull == null ? null : TryLoadGlb(glbPathOrNull, result.Warnings);
        // A null path gives a null name, and the root's name steps in.
        string name = Path.GetFileNameWithoutExtension(glbPathOrNull) ?? root.Name;
        try
        {
            result.Model = QE_ModelMeshBuilder.Capture(root, name, result.Warnings, texture => CaptureTexture(texture, glb, result));
        }
        catch (Exception fault)
        {
            result.Error = $"capture failed: {fault.Message} (meshes must be readable)";
            return result;
        }

        // Counted straight from the renderers, inactive ones included, as a check on what was
        // captured. Both sides count a shared mesh once for each node, so the totals agree when
        // the meshes were read in full.
        int counted = root.AllUnder<MeshRenderer>(inactiveToo: true).Sum(renderer => renderer.Mesh?.VertexCount ?? 0);
        if (result.Model.VertexCount != counted)
        {
            result.Error = $"read {result.Model.VertexCount} of {counted} vertices (meshes must be readable)";
            return result;
        }
        result.VertexCount = counted;
        // Changes the captured model itself, so Check later compares against the clamped values
        // and not the broken ones.
        ClampBrokenUvs(result.Model, quantize ?? Quantize, result.Warnings);
        return result;
    }

    /// <summary>Why the decoded model is not good enough; null when it is.</summary>
    public static string? Check(QE_ModelData captured, QE_ModelData decoded, QE_ModelQuantize quantize, out QE_ModelDiff diff)
    {
        diff = QE_ModelDiff.Measure(captured, decoded);
        if (!diff.sameTopology)
            return "read back differs: " + diff.topologyIssue;
        if (!diff.sameColors)
            return "read back differs: vertex colours";
        if (quantize.preserveVertexCount && diff.vertexCountChanged > 0)
            return $"read back differs: {diff.vertexCountChanged} meshes changed vertex count";

        // The tolerance is a fraction of the model's extent: 0.001 with an extent of 20 allows an
        // error of 0.02.
        double positionBound = quantize.positionTolerance * diff.extent;
        if (diff.positionError > positionBound * (1 + ToleranceSlack))
            return Invariant($"position error {diff.positionError:G4} over {positionBound:G4}");
        // Rounding to a grid misses by half a step at most. With a step of 1/1024 the bound is
        // about 0.00049, slack included.
        double uvBound = QE_ModelBinary.UvStep(quantize.uvTolerance) * 0.5 * (1 + ToleranceSlack) + 1e-6;
        return diff.uvError > uvBound ? Invariant($"UV error {diff.uvError:G4} over {uvBound:G4}") : null;
    }

    /// <summary>Brings NaNs and runaway UVs back onto the grid, where they would otherwise stop the whole model.</summary>
    public static void ClampBrokenUvs(QE_ModelData model, QE_ModelQuantize quantize, List<string>? warnings)
    {
        // The largest size kept is 2^26 grid steps; a step of 1/1024 would give 65536.
        float limit = QE_ModelBinary.UvStep(quantize.uvTolerance) * (1 << 26);
        foreach (var node in model.MeshNodes)
        {
            // Nodes may share a UV array. It is mended on the first visit and passes on later
            // ones, so the warning names the first node. A missing array becomes an empty span.
            Clamp(node.name, "UV0", node.mesh!.uv0);
            Clamp(node.name, "UV1", node.mesh.uv1);
        }

        void Clamp(string? part, string set, Span<float> uvs)
        {
            int broken = 0;
            float largest = 0;
            foreach (ref float value in uvs)
            {
                // Written so that NaN falls through: it fails every comparison, and testing for
                // "greater than limit" would let it pass as good.
                if (Math.Abs(value) <= limit)
                    continue;
                broken++;
                // Math.Max passes NaN on, so one NaN makes the reported largest value NaN.
                largest = Math.Max(largest, Math.Abs(value));
                // NaN becomes 0; infinities and oversized values go to the limit with their sign.
                value = float.IsNaN(value) ? 0 : MathF.CopySign(limit, value);
            }
            if (broken > 0)
                warnings?.Add(Invariant($"part '{part}' {set}: {broken} broken UV values (largest {largest:G4}) clamped to ±{limit:0}"));
        }
    }

    public static QE_ModelTexture? CaptureTexture(Texture texture, QE_ModelGlb? glb, Result result)
    {
        if (texture.Shape != TextureShape.Flat)
        {
            result.Warnings.Add($"texture '{texture.Name}': {texture.Shape} is not kept");
            return null;
        }

        bool linear = texture.Format != TextureFormat.Srgb;
        // No match gives -1, for which ImageBytes returns null. FormatOf then says Unknown, which
        // leads to the read-back below.
        byte[]? bytes = glb?.ImageBytes(FindImage(texture, glb, result.Warnings));
        if (QE_ModelGlb.FormatOf(bytes) != QE_ModelImageFormat.Unknown)
        {
            result.TexturesFromFile++;
        }
        else
        {
            bytes = ReadBackPng(texture, linear);
            // The caller, TextureIndex, adds the warning and drops the slot.
            if (bytes == null)
                return null;
            result.TexturesReadBack++;
            if (glb != null)
                result.Warnings.Add($"texture '{texture.Name}': not matched to an image of the GLB, read back from the GPU as PNG");
        }
        return new QE_ModelTexture
        {
            name = texture.Name,
            format = QE_ModelGlb.FormatOf(bytes),
            bytes = bytes,
            width = texture.Width,
            height = texture.Height,
            linear = linear,
            mipmaps = texture.HasMips,
            wrapU = (byte)texture.WrapU,
            wrapV = (byte)texture.WrapV,
            filter = (byte)texture.Filter,
            aniso = (byte)Math.Clamp(texture.Anisotropy, 0, byte.MaxValue),
        };
    }

    /// <summary>The image of the file that a texture was made from, by name and size; -1 when that is not certain.</summary>
    public static int FindImage(Texture texture, QE_ModelGlb glb, List<string>? warnings)
    {
        var named = ImagesNamed(SamplerSuffix.Replace(texture.Name, ""), glb);
        if (named.Count == 0)
            return -1;
        // Sizes come from the picture headers, so an image that is neither PNG nor JPG can't fit.
        var fitting = named.FindAll(image =>
            QE_ModelGlb.SizeOf(glb.ImageBytes(image), out int width, out int height) && (width, height) == (texture.Width, texture.Height));
        // Several images may fit if their bytes are identical, since it makes no difference then
        // which is taken.
        if (fitting is [var first, ..] && fitting.TrueForAll(image => SameBytes(glb.ImageBytes(first), glb.ImageBytes(image))))
            return first;

        warnings?.Add(fitting.Count > 0
            ? $"texture '{texture.Name}': {fitting.Count} images of that name and size in the GLB"
            : $"texture '{texture.Name}': the GLB's image of that name is not {texture.Width}×{texture.Height}");
        return -1;
    }

    public static byte[]? ReadBackPng(Texture texture, bool linear)
    {
        // A texture that still has its pixels in memory is encoded directly. Render targets and
        // textures that dropped theirs go through a copy on the GPU.
        if (texture is not RenderTarget && !texture.DropsPixels)
            return texture.EncodePng();
        var target = new RenderTarget(texture.Width, texture.Height, linear ? TextureFormat.Rgba8 : TextureFormat.Srgb, depth: false);
        var before = Gpu.Target;
        Texture? copy = null;
        try
        {
            Gpu.SetTarget(target);
            Gpu.Copy(texture);
            copy = target.Read();
            return copy.EncodePng();
        }
        finally
        {
            // Runs after a failure as well. The earlier target is set again before the temporary
            // one is destroyed, and copy is still null if Read wasn't reached.
            if (before != null)
                Gpu.SetTarget(before);
            target.Destroy();
            QE_ModelResources.DestroyAny(copy);
        }
    }

    /// <summary>
    /// Two nulls don't count as the same, because missing bytes prove no match.
    /// </summary>
    public static bool SameBytes(byte[]? a, byte[]? b) => a != null && b != null && a.SequenceEqual(b);

    // An image without a name goes by its number.
    static List<int> ImagesNamed(string name, QE_ModelGlb glb)
    {
        List<int> images = [.. Enumerable.Range(0, glb.ImageCount).Where(image => glb.ImageName(image) == name)];
        // A real name goes first. Otherwise "image_3" is read as number 3; a name of another form
        // leaves the group empty and fails to parse.
        if (images.Count > 0 || !int.TryParse(GltfImageName.Match(name).Groups[1].Value, out int number))
            return images;
        // The numbered image has to be nameless, since one with a name of its own would have been
        // matched by that.
        return number < glb.ImageCount && glb.ImageName(number) == "" ? [number] : [];
    }

    static QE_ModelGlb? TryLoadGlb(string path, List<string> warnings)
    {
        try
        {
            return QE_ModelGlb.Load(path);
        }
        catch (Exception fault)
        {
            warnings.Add($"GLB '{path}' not read ({fault.Message}): textures read back from the GPU");
            return null;
        }
    }
}
