namespace Velmora.Player;

// The records of the catalogue. Colours are "#rrggbb".
public static partial class Cosmetics
{
    public enum MatStyle { Solid, Linear, Radial, Split, Stripes, Dots, Check, Wood, Denim, Felt, Stars }

    public enum PaintFx { None, Glitter, Metallic, Pearl, Chrome, Holo, Glow }

    public enum PropFx { None, Metallic, Pearl, Gloss, Carbon }

    public enum ShaftFinish { Steel, Chrome, BlackOxide, Gold, RoseGold, Titanium, Rainbow }

    public enum KitMetal { Steel, Chrome, Gold, Bronze, Black, Lilac }

    /// <summary>Something that the player owns one by one.</summary>
    public abstract class Item(string key, string vi, string en, int coins, int ads)
    {
        public readonly string key = key, vi = vi, en = en;

        /// <summary>The rewarded adverts that unlock it; 0 when none do.</summary>
        public readonly int ads = ads;

        /// <summary>Its cash price; 0 when it isn't sold for cash.</summary>
        public int coins { get; internal set; } = coins;

        /// <summary>The jobs that must be done before it is offered.</summary>
        public int opens { get; internal set; }

        public abstract string Kind { get; }
        public string Id => field ??= $"{Kind}:{key}";
        public bool Free => coins < 1 && ads < 1;
        public string Term => field ??= $"Shop/{char.ToUpperInvariant(Kind[0])}{Kind[1..]}/{key.Replace(':', '_')}";
        public string Name => Lang.T(Term, en);

        /// <summary>The name for use inside a sentence.</summary>
        public string Word => Lang.Word(Term, en);

        /// <summary>The shop's tab that offers it.</summary>
        public string Tab => field ??= Kind + "s";
    }

    public sealed class Mat(string key, string vi, string en, int coins, int ads, MatStyle style, params string[] cols)
        : Item(key, vi, en, coins, ads)
    {
        public readonly MatStyle style = style;
        public readonly string[] cols = cols;

        /// <summary>Of the pattern, in degrees.</summary>
        public float angle { get; init; }

        /// <summary>It shows a finished picture, named by <see cref="art"/> or else its key, not one drawn from its colours.</summary>
        public bool print { get; init; }

        public string art { get; init; } = "";

        public override string Kind => "mat";
        public string swatch => cols[0];
        public int price => coins;

        /// <summary>Toned down, so that the mat stays behind what lies on it.</summary>
        public Colour[] Colors => field ??= [.. cols.Select(Hex).Select(OnBench)];

        static Colour OnBench(Colour colour)
        {
            var (hue, saturation, value) = colour.ToHsv();
            return Colour.FromHsv(hue, Softened(saturation, above: 0.45f, by: 0.5f), Softened(value, above: 0.42f, by: 0.35f));
        }

        static float Softened(float amount, float above, float by) => amount > above ? above + (amount - above) * by : amount;
    }

    public sealed class Paint(string key, string vi, string en, int coins, int ads, string css, PaintFx fx = PaintFx.None, int baseIx = -1)
        : Item(key, vi, en, coins, ads)
    {
        public readonly string css = css;
        public readonly PaintFx fx = fx;

        /// <summary>The bench's base colour that it also counts as for a customer; -1 for none.</summary>
        public readonly int baseIx = baseIx;

        public override string Kind => "paint";
        public int Hex24 => Convert.ToInt32(css.TrimStart('#'), 16);
        public Vector4 FxVector => FxOf(fx);
    }

    /// <summary>A look for one prop; its key is the prop's, a colon and a word.</summary>
    public sealed class PropSkin(
        string key, string vi, string en, int coins, int ads, string css, PropFx fx = PropFx.None, string grip = "",
        ShaftFinish shaft = ShaftFinish.Steel) : Item(key, vi, en, coins, ads)
    {
        public readonly string prop = key.Split(':')[0], css = css, grip = grip;
        public readonly PropFx fx = fx;
        public readonly ShaftFinish shaft = shaft;

        public override string Kind => "prop";
        public bool Original => css == "";
    }

    /// <summary>One set of colours for all cleaning tools.</summary>
    public sealed class Kit(string key, string vi, string en, int coins, int ads) : Item(key, vi, en, coins, ads)
    {
        public string main = "", handle = "", dark = "", light = "", bristle = "", foam = "", pad = "";
        public PropFx fx;
        public KitMetal metal;

        public override string Kind => "kit";
        public bool Original => main == "";
        public string Picture => "Shop/kits/kit_" + key;
    }

    /// <summary>A pack of stickers. Adverts never unlock one.</summary>
    public readonly record struct Pack(string key, string vi, string en, string icon, int price, int opens = 0)
    {
        public string Term => "Shop/Pack/" + key;
        public string Name => Lang.T(Term, en);
        public string Word => Lang.Word(Term, en);
    }

    /// <summary>One line of a list of what opens: an item or a pack, the tab and card that show it, and its text.</summary>
    public readonly record struct Opening(Item? item, Pack? pack, string tab, string card, string name)
    {
        /// <summary>The player hasn't seen it in the shop yet.</summary>
        public bool StillNew => pack is { } stickers ? IsNew(stickers) : IsNew(item);

        public bool Owned => pack is { } stickers ? OwnsPack(stickers.key) : Owns(item!);
    }
}
