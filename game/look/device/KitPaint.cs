/*
 * Repaints a tool's materials in a kit's colours and can give them their earlier look back. Apply
 * walks the renderers under a node, RoleOf turns a piece's name or mesh size into a role, and Put
 * writes the finish for that role. Remember stores a material's values in orig the first time it
 * is asked, so it has to run before Put changes that material. Put starts from those stored
 * values, so one kit can follow another without mixing.
 */
namespace Velmora.Look;

/// <summary>Dresses a cleaning tool in the colours of a kit, each piece by its role.</summary>
public static class KitPaint
{
    const int MostRemembered = 256;

    static readonly Dictionary<Material, Finish> orig = [];

    /// <summary>
    /// Holds exact names per tool. Families of pieces such as ribs and pleats are matched by prefix
    /// in RoleOf instead.
    /// </summary>
    static readonly Dictionary<string, Dictionary<string, Role>> Roles = new()
    {
        ["airduster"] = Table(
            (Role.Main, "body"), (Role.Handle, "stripe warn"), (Role.Dark, "straw head nozzle lever"), (Role.Light, "label"),
            (Role.Metal, "foot seam0 seam1 dome cup")),
        ["wirebrush"] = Table((Role.Main, "handle"), (Role.Handle, "block neck"), (Role.Dark, "hole face"), (Role.Metal, "bristles")),
        ["minivac"] = Table(
            (Role.Main, "head grip"), (Role.Handle, "cap coupler cupbase"), (Role.Dark, "mouth neck wand brush"),
            (Role.Metal, "ring button")),
        ["scraper"] = Table((Role.Main, "blade shoulder"), (Role.MainLight, "edge"), (Role.Handle, "grip"), (Role.Dark, "hang")),
        ["spraygun"] = Table(
            (Role.Main, "body hump hook grip"), (Role.Dark, "trigger knob1 knob2 ring"),
            (Role.Metal, "cap inletnut nose nut pivot rim stem"), (Role.Brushed, "cup lid")),
        ["spraycan"] = Table((Role.Dark, "nozzle"), (Role.Metal, "foot body seam0 seam1 dome cup")),
        ["sandblock"] = Table((Role.Main, "grip"), (Role.Handle, "block")),
    };

    static KitPaint() => App.Stopped += orig.Clear;

    public enum Role { None, Main, MainLight, MainDark, Handle, Dark, Light, Metal, Brushed, Bristle, Foam, Pad }

    /// <summary>Without a kit, or with the original one, the tool gets its own look back.</summary>
    public static void Apply(Node? outer, string tool, Cosmetics.Kit? kit)
    {
        foreach (var renderer in LookUtil.RenderersUnder(outer))
        {
            // What hangs under another piece is a detail of that one.
            if (!renderer.Enabled || renderer.Node.Parent?.Get<MeshRenderer>() != null)
                continue;
            var role = RoleOf(tool, renderer);
            foreach (var material in renderer.Materials)
            {
                // Materials of another shader keep their look. Remember is an argument of Put, so
                // on a first visit it reads the values before they are painted over.
                if (role != Role.None && material?.Shader == DeviceLook.Shader)
                    Put(material, Remember(material), role, kit);
            }
        }
    }

    public static Role RoleOf(string tool, MeshRenderer r)
    {
        // These two go by mesh bounds, so resizing a model can change its role. A brush piece from
        // -0.7 to -0.4 in height is Bristle, one from -0.2 to 0.1 is Handle, and one 0.8 tall is
        // Light.
        if (tool is "brush" or "sponge")
        {
            return r.Mesh?.Bounds is not { } box ? Role.None
                : tool == "sponge" ? (box.Size.Y > 0.6f ? Role.Foam : Role.Pad)
                : box is { Min.Y: < -0.5f, Size.Y: < 0.45f } ? Role.Bristle
                : box.Size.Y > 0.6f ? Role.Light : Role.Handle;
        }
        if (!Roles.TryGetValue(tool, out var roles))
            return Role.None;
        // Cuts the name at its first dot, so "knob1.002" is looked up as "knob1"; a name that
        // starts with a dot stays whole.
        string name = r.Node.Name.IndexOf('.') is > 0 and var dot ? r.Node.Name[..dot] : r.Node.Name;
        return roles.TryGetValue(name, out var role) ? role : tool switch
        {
            "minivac" when Begins("pleat") => Role.Metal,
            "spraygun" when Begins("horn") => Role.Metal,
            "spraygun" when Begins("rib") => Role.MainDark,
            "scraper" or "sandblock" when Begins("rib") => Role.Dark,
            _ => Role.None,
        };

        bool Begins(string start) => name.StartsWith(start, StringComparison.Ordinal);
    }

    /// <summary>The values that a material had before any kit touched it.</summary>
    public static Finish Remember(Material m)
    {
        if (orig.TryGetValue(m, out var known))
            return known;
        // Reached only for a new material, so the table can hold 257 entries before DropDead is
        // called on it.
        if (orig.Count > MostRemembered)
            DeviceLook.DropDead(orig);
        return orig[m] = Finish.Of(m);
    }

    public static void Put(Material m, Finish o, Role role, Cosmetics.Kit? kit)
    {
        // The stored look goes on first and undoes an earlier kit, such as the iridescence of
        // Pearl. Without a kit, or with the original one, that is the whole job.
        o.PutOn(m);
        if (kit is not { Original: false })
            return;
        if (role is Role.Metal or Role.Brushed)
        {
            PutMetal(m, kit.metal, role == Role.Brushed ? 0.16f : 0);
            return;
        }

        // The shades are mixed in linear light: a channel of 0.5 becomes 0.65 for MainLight and
        // 0.31 for MainDark. None would get the main colour here, so Apply filters it out
        // beforehand.
        var colour = role switch
        {
            Role.Handle => Cosmetics.Hex(kit.handle),
            Role.Dark => Cosmetics.Hex(kit.dark),
            Role.Light => Cosmetics.Hex(kit.light),
            Role.Bristle => Cosmetics.Hex(kit.bristle),
            Role.Foam => Cosmetics.Hex(kit.foam),
            Role.Pad => Cosmetics.Hex(kit.pad),
            Role.MainLight => Colour.Lerp(Cosmetics.Hex(kit.main).Linear, Colour.White, 0.3f).Srgb,
            Role.MainDark => Cosmetics.Hex(kit.main).Linear.Scaled(0.62f).Srgb,
            _ => Cosmetics.Hex(kit.main),
        };
        o = o with { col = colour.WithAlpha(1) };
        // The kit's effect goes to the main roles; the others change colour alone. What an effect
        // does not name keeps its stored value.
        var finish = role is not (Role.Main or Role.MainLight or Role.MainDark) ? o : kit.fx switch
        {
            Cosmetics.PropFx.Metallic => o with { metal = 1, rough = 0.2f, clear = 0, env = 1.35f },
            Cosmetics.PropFx.Pearl => o with { metal = 0.1f, rough = 0.3f, irid = 1, iridT = 380, clear = 0.6f, clearR = 0.1f },
            Cosmetics.PropFx.Gloss => o with { metal = 0, rough = 0.18f, clear = 1, clearR = 0.05f },
            _ => o,
        };
        finish.PutOn(m);
    }

    public static void PutMetal(Material m, Cosmetics.KitMetal f, float rougher)
    {
        // Steel leaves the stored look as it is, so the extra roughness of brushed pieces is not
        // added either.
        if (f == Cosmetics.KitMetal.Steel)
            return;
        var (colour, metal, rough, mirror) = f switch
        {
            Cosmetics.KitMetal.Chrome => (0xeef1f5, 1f, 0.08f, 1.4f),
            Cosmetics.KitMetal.Gold => (0xf0c46a, 1, 0.16f, 1.35f),
            Cosmetics.KitMetal.Bronze => (0xc08a52, 1, 0.26f, 1.3f),
            Cosmetics.KitMetal.Black => (0x34363a, 0.9f, 0.32f, 1.1f),
            _ => (0xd6c8f2, 1, 0.14f, 1.35f),
        };
        // Brushed chrome ends at a roughness of 0.08 + 0.16 = 0.24.
        new Finish(Colour.Hex(colour), metal, rough + rougher, clear: 0, irid: 0, env: mirror).PutOn(m);
    }

    /// <summary>
    /// A name may appear once per tool: ToDictionary throws on a second one, and the whole class
    /// would then fail to initialise.
    /// </summary>
    static Dictionary<string, Role> Table(params (Role Role, string Names)[] rows) =>
        rows.SelectMany(row => row.Names.Split(' ').Select(name => (name, row.Role))).ToDictionary();
}
