using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Velmora.Device;

partial class KitMesh
{
    /// <summary>The range of a number that needs none.</summary>
    public const float Unbounded = 1_000_000;

    /// <summary>
    /// What a kind reads its parameters from. A value of the wrong type takes the default, one out of range the limit; nothing is said.
    /// </summary>
    public sealed class Ctx(JObject? p, string? slotHex, bool hasSlot)
    {
        public readonly JObject p = p ?? [];
        public readonly string? slotHex = slotHex;
        public readonly bool hasSlot = hasSlot;

        /// <summary>What a kind could not do as asked; they become the shape's warning.</summary>
        public readonly List<string> notes = [];

        /// <summary>None for JSON null too.</summary>
        public JToken? T(string k) => p[k] is { Type: not JTokenType.Null } value ? value : null;

        public bool Has(string k) => T(k) != null;

        public float F(string k, float d, float min = -Unbounded, float max = Unbounded)
        {
            float value = T(k) switch
            {
                { Type: JTokenType.Integer or JTokenType.Float } number => (float)number,
                { Type: JTokenType.String } text when
                    float.TryParse((string?)text, NumberStyles.Float, CultureInfo.InvariantCulture, out float read) => read,
                _ => d,
            };
            return Math.Clamp(float.IsFinite(value) ? value : d, min, max);
        }

        /// <summary>Halves go to the even neighbour.</summary>
        public int I(string k, int d, int min, int max) => Math.Clamp(Maths.RoundEven(F(k, d)), min, max);

        public bool B(string k, bool d) => T(k) switch
        {
            { Type: JTokenType.Boolean } flag => (bool)flag,
            { Type: JTokenType.Integer } number => (double)number != 0,
            _ => d,
        };

        [return: System.Diagnostics.CodeAnalysis.NotNullIfNotNull(nameof(d))]
        public string? S(string k, string? d) => T(k) switch
        {
            null => d,
            { Type: JTokenType.String } text => (string)text!,
            var other => other.ToString(Formatting.None),
        };

        /// <summary>0xRRGGBB, written as "#rrggbb".</summary>
        public int Col(string k, int d) => RecipeBuilder.ParseHex(S(k, null), out var colour) ? Hex(colour) : d;

        public JArray? A(string k) => T(k) as JArray;

        /// <summary>The look of the main surfaces: the slot's, or the colour under <paramref name="k"/>.</summary>
        public KitMat Main(int defHex, float rough, float metal, string k = "color") =>
            hasSlot ? KitMat.Slot : KitMat.Mat(Col(k, defHex), rough, metal);
    }
}
