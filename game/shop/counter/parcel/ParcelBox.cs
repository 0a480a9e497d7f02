/*
 * Builds a closed parcel that holds something of a given radius, from a model and a JSON object
 * with its measures. CardboardBox fills in the sizes, finds flaps, twine and strips in the model
 * by the names in that data, has BoxDress put tape, stickers and label on, adds the inner light
 * and collects the renderers. The model's node carries the scale, so what is measured inside it
 * stays in the model's units.
 */
using Newtonsoft.Json.Linq;

namespace Velmora.Shop;

/// <summary>Makes a parcel from the box's model and its measures.</summary>
public static class ParcelBox
{
    public const float BoxGlowRange = 1.3f, BoxGlowPower = 0.3f;

    const string Path = "Counter/parcel";

    static JObject? parcelJ;

    static ParcelBox() => App.Stopped += () => parcelJ = null;

    /// <param name="r">The radius of what it is to hold.</param>
    /// <param name="contents">For its label; the picture stays the caller's.</param>
    /// <param name="measures">Instead of those that are shipped.</param>
    public static Parcel CardboardBox(float r, Node? parent, Texture? contents = null, JObject? measures = null)
    {
        // Only the shipped measures are cached; those that are passed in leave the cache alone.
        var box = measures ?? (parcelJ ??= UiKit.Json(Path) ?? throw new FileNotFoundException(Path + " is missing"));
        float Measure(string name) => (float)box[name]!;
        // With a measured r of 3 and 0.6 asked for, the scale is 0.2.
        float scale = r / Measure("r"), wall = Measure("t");

        // One flap with an axis is enough to set the rim, and Parcel.Open picks its way of moving
        // all the flaps by rim > 0. The light's power grows with the square of r and its range
        // with r: twice the radius gives four times the power.
        var parcel = new Parcel(new Node("parcel", parent))
        {
            h = scale * Measure("h"),
            w = Measure("w"),
            hh = Measure("h"),
            lidTop = Measure("lidTop"),
            innerW = scale * (Measure("w") - 2 * wall),
            innerD = scale * (Measure("d") - 2 * wall),
            rim = box["flaps"]!.Any(flap => flap["axis"] != null) ? Measure("h") + wall / 2 : 0,
            glowPower = r * r * BoxGlowPower,
        };
        var inst = CounterArt.Copy(Path, parcel.root) ?? new Node("box", parcel.root);
        inst.LocalScale = new Vector3(scale);
        parcel.flaps = [.. box["flaps"]!.Select(flap => FlapOf(flap, inst, wall))];
        parcel.twine = inst.FindDeep("twine");
        // The side comes from the order in the data: the first two strips fly to one side, the
        // rest to the other.
        parcel.strips = [.. (box["strips"] ?? new JArray()).Select((strip, i) => new Parcel.Strip(
            inst.FindDeep((string)strip["name"]!), i < 2 ? -1 : 1, (float)strip["position"]![0]!, (float)strip["position"]![2]!))];
        // BoxDress works out its own measures from w, hh and lidTop as it is made, so these must
        // be set by now.
        var dress = new BoxDress(parcel, inst, Measure("d"));
        if ((string?)box["seam"] == "x")
            dress.Dress();
        if (contents != null)
            dress.ShowContents(contents);

        parcel.glow = new Node("box glow", parcel.root) { LocalPosition = Vector3.Up * 1.15f * parcel.h }.Add(new Light
        {
            Colour = new Colour(1, 0.95f, 0.86f),
            CastsShadows = false,
            Range = BoxGlowRange * r,
            Intensity = 0,
            Enabled = false,
        });
        // Gathered after dressing, and with the inactive ones, so that tape, stickers and the
        // hidden cut pieces are among them.
        parcel.renderers = inst.AllUnder<MeshRenderer>(inactiveToo: true);
        var shade = inst.FindDeep("blob")?.AllUnder<MeshRenderer>(inactiveToo: true) ?? [];
        shade.ForEach(static renderer => renderer.Shadows = ShadowCasting.Off);
        parcel.sides = [.. parcel.renderers.Except(shade)];
        // Needs flaps, glow and sides in place: it lays the flaps in their closed pose and turns
        // the sides' shadows on.
        parcel.Open(0);
        return parcel;
    }

    /// <summary>
    /// The name decides: "flapL" in front makes it a lid flap, "_n1" at the end makes its sign -1.
    /// A missing node is logged and stays null, and Parcel.Open passes over it.
    /// </summary>
    static Parcel.Flap FlapOf(JToken flap, Node inst, float wall)
    {
        string name = (string)flap["name"]!;
        var node = inst.FindDeep(name);
        if (node == null)
            Log.Warn("[counter] parcel node missing: " + name);
        bool isL = name.StartsWith("flapL", StringComparison.Ordinal);
        return new Parcel.Flap(
            node, name.EndsWith("_n1", StringComparison.Ordinal) ? -1 : 1, isL, (string?)flap["axis"] == "x", (float)flap["position"]![1]!,
            isL && flap["axis"] == null ? 0.8f * wall : 0, node?.LocalPosition ?? Vector3.Zero);
    }
}
