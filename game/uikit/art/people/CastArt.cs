/*
 * Describes the customers as data and turns them into textures. Paths gives a lazy painter for
 * each person and pose: a Stance is made for the pair, and Figure draws it with the person's
 * traits. EyesShut and HandsOf paint only a rectangle of such a picture, through the same Paint,
 * so the piece fits over the whole pixel for pixel. All of them share one frame, in which the chin
 * lies at pixel (352, 384) and a figure's unit is 2.56 pixels.
 */
using static Velmora.UIKit.Hairdos;
using static Velmora.UIKit.Headgear;
using static Velmora.UIKit.Person;
using static Velmora.UIKit.Stance;
using static Velmora.UIKit.Wardrobe;

namespace Velmora.UIKit;

/// <summary>The customers' pictures, one for each pose. Their measures and statures stand in content/Counter/cast.json.</summary>
public static class CastArt
{
    /// <summary>A head is 256 pixels high.</summary>
    public const int Width = 704, Height = 896;

    /// <summary>The pose of who leaves with something in their arms.</summary>
    public const string Carrying = "carrying";

    const float Density = 2.56f, ChinY = 150;

    /// <summary>The part of a picture that a blink changes. It lies on a grid, so that its mips are those of the whole picture.</summary>
    const int EyesWidth = 176, EyesHeight = 112, Grid = 8;

    /// <summary>
    /// Toby uses it as it is with both hands; claire moves only the wrist, to reach her camera's
    /// strap.
    /// </summary>
    static readonly Arm OnStrap = new(new(66, 116), new(36, 98), Hands.Grip, 236, Turned: true);

    /// <summary>
    /// The first argument is the Id, which names the picture folder and is what the lookups search
    /// for. It must be unique: Array.Find would stop at the first of two, and their paths would
    /// clash. The order of the traits counts as well, since they run as listed and, within one
    /// layer of the Figure, what is added later is painted over what came before.
    /// </summary>
    internal static readonly Person[] People =
    [
        new("walter", "#F0B99B", "#ECE4D6", "#7F8A4C", new(48, 52, 17, 14, 11.5f, 64, 72), new(45, 35, 17),
            Bald, Walrus, RoundGlasses("#A87B2E"), OpenOver("#F7EAD0", 104), Buttons("#C9903F", 120), Pocket(38, 82),
            ShirtCollar("#F7EAD0"), BowTie("#C2513C"))
        {
            Age = Years.Old, Nose = Noses.Ball, Brows = "#ECE4D6", Cuff = "#66733A", Habit = (Hanging, OnBelly),
        },
        new("hanh", "#E3AB7C", "#8B8790", "#8A5A86", new(38, 51, 15, 13, 11.5f, 50, 58), new(45, 34, 15),
            HairPin("#7FB59A"), Bun(6, -116, 22, 19), Parted, Studs("#7FB59A"), Flowered("#F6DFD8"), Buttons("#E9C46F", 58),
            VNeck("#E9C46F"))
        {
            Age = Years.Old, Cuff = "#E9C46F", Habit = (OnBelly with { Wrist = new(26, 138) }, OnBelly with { Wrist = new(28, 134) }),
        },
        new("lan", "#E8B488", "#D3CFD4", "#CF8A8C", new(37, 48, 13.5f, 11.5f, 10, 45, 50), new(43, 31, 13),
            Bob, Buttons(Pigment.Cream, 52), RoundCollar(Pigment.Cream), TapeMeasure)
        {
            Age = Years.Old, Lashes = true, Cuff = Pigment.Cream, Habit = (Hanging, Gripping with { Wrist = new(38, 112) }),
        },
        new("khai", "#D0925F", "#3D3236", "#4F6F9A", new(47, 50, 18, 15.5f, 13, 58, 58), new(45, 37, 19),
            Cropped, Beard, Bib("#D9A466", 58, 32), ShirtCollar("#5F80AC"))
        {
            Nose = Noses.Long, Sleeve = Sleeves.Short, Habit = (Holding(Belongings.Cup), Hanging),
        },
        new("amara", "#8A5236", "#3A2526", "#CF5D62", new(40, 45, 13.5f, 11.5f, 9.8f, 46, 48), new(42.5f, 28, 11),
            BigCurls, Headscarf("#F0B544", "#CF5D62"), Hoops, Bib("#476A8F", 80, 27), RollNeck)
        {
            Nose = Noses.Wide, Lashes = true, Habit = (Hanging, OnHip),
        },
        new("zoe", "#F3C39C", "#A9532F", "#3D8D8A", new(42, 47, 15, 12.5f, 10, 49, 53), new(44, 29, 11),
            Plait("#E0704D"), Freckles, CycleCap("#F0B544", "#E0704D"), ChestBand("#F6E6C6"), ZipCollar("#F0B544"), Sash("#E0704D"))
        {
            Cuff = "#F6E6C6", Habit = (Hanging, Gripping with { Wrist = new(24, 118) }),
        },
        new("toby", "#B9774A", "#3F2A25", "#E9A13B", new(34, 45, 12, 10, 8.4f, 38, 40), new(45, 32, 13),
            ShortCurls, Stripes(Pigment.Cream, 132, 18, 6), CrewNeck(Pigment.Cream), Straps("#4F7F58", 10))
        {
            Age = Years.Child, Sleeve = Sleeves.Short, Cuff = Pigment.Cream, Habit = (OnStrap, OnStrap),
        },
        new("milo", "#F5C7A4", "#D0772F", "#B04A38", new(34, 45, 12, 10, 8.6f, 38, 39), new(44, 30, 12),
            Tufts, Freckles, FlatCap("#94805E"), Straps("#5E4634", 6), ShirtCollar(Pigment.Cream))
        {
            Age = Years.Child, Sleeve = Sleeves.Rolled, Cuff = Pigment.Cream,
            Habit = (Holding(Belongings.RolledPaper), OnHip),
        },
        new("an", "#F1CBA6", "#34303F", "#37426F", new(37, 49, 14, 12, 10.5f, 45, 50), new(43, 28, 10),
            LongFringe, Starry("#F3DA8C"), HugeScarf("#F3E3BE", "#E2A845"))
        {
            Lashes = true, Habit = (Holding(Belongings.StarBook), Hanging),
        },
        new("kiki", "#EDB990", "#5A3550", "#EC96B0", new(39, 48, 15.5f, 14, 11, 49, 52), new(44, 30, 11),
            Bun(-40, -108, 21, 21), Bun(40, -108, 21, 21), Bangs, Flower("#8FDAD0"), Hood(Pigment.Cream))
        {
            Lashes = true, Habit = (Holding(Belongings.Gamepad), Hanging),
        },
        new("lyra", "#C58A62", "#E9DDC4", "#504C55", new(42, 46, 14, 11.5f, 9.8f, 47, 46), new(42, 29, 10),
            Quiff, Studs("#C9C2B8"), OpenOver("#EFE4CF", 260), Lapels, Headphones("#E8833F"))
        {
            Nose = Noses.Long, Lashes = true, HeavyLids = true, Habit = (Holding(Belongings.Record), Hanging),
        },
        new("tung", "#D9A274", "#3A3234", "#5C7A6E", new(46, 52, 17, 14.5f, 12, 56, 57), new(44, 35, 17),
            Temples, Stubble, Beanie("#B9683F"), Pocket(-28, 72), Pocket(28, 72), ZipCollar("#C9C2B8"), Belongings.CatOnShoulder)
        {
            Nose = Noses.Wide, HeavyLids = true, OtherHanded = true, Habit = (Holding(Belongings.Torch), Hanging),
        },
        new("hector", "#DE9C74", "#B9B4B0", "#F6EFE0", new(50, 49, 19, 16, 13, 62, 56), new(45, 39, 24),
            Temples, Stubble, CaptainsCap("#2F4670"), Stripes("#2F4670", 34, 17, 7), Neckerchief("#C9503C"))
        {
            Age = Years.Old, Nose = Noses.Wide, Brows = "#B9B4B0", Sleeve = Sleeves.Rolled, Habit = (OnHip, OnHip),
        },
        new("vera", "#F2C6A8", "#6B4030", "#AE8232", new(35, 48, 12, 10, 8.8f, 39, 40), new(40, 25, 8),
            Pencil, Bun(2, -120, 20, 22), SweptUp, PointedGlasses("#8E2F34"), OpenOver(Pigment.Cream, 84), Buttons("#6B4030", 98),
            RoundCollar("#FFFAEE"))
        {
            Nose = Noses.Long, Lashes = true, Cuff = "#FFFAEE", Habit = (Holding(Belongings.MarkBook), Hanging),
        },
        new("claire", "#F7D0B4", "#DDA955", "#AE97CF", new(39, 46, 13.5f, 11.5f, 10, 45, 49), new(43, 28, 10),
            Waves, Beret("#6E4A72"), CrewNeck(Pigment.Cream), Belongings.CameraOnStrap)
        {
            Lashes = true, Habit = (OnStrap with { Wrist = new(42, 120) }, OnStrap with { Wrist = new(42, 120) }),
        },
        new("phuc", "#E2A877", "#3D3236", "#93CDB0", new(49, 52, 18, 15.5f, 12.5f, 70, 82), new(48, 38, 19),
            Temples, Pencilled, PaperHat("#E8606A"), Buttons("#FFFAEE", 52), ShirtCollar("#FFFAEE"), Towel("#E8606A"))
        {
            Nose = Noses.Wide, Sleeve = Sleeves.Short, Cuff = "#FFFAEE",
            Habit = (Holding(Belongings.Lollipop), Hanging),
        },
        new("vy", "#EBB78C", "#3B2B2E", "#86BFE3", new(39, 46, 13.5f, 11.5f, 9.6f, 45, 47), new(43, 28, 10),
            Ponytail, SweptUp, Flower("#FFF1E4"), Studs(Pigment.Gold), Pocket(24, 124), VNeck("#FFFAEE"), FobWatch)
        {
            Lashes = true, Sleeve = Sleeves.Short, Cuff = "#FFFAEE", Habit = (Hanging, OnHeart),
        },
    ];

    public static IEnumerable<string> Ids => People.Select(person => person.Id);

    /// <summary>
    /// Must give the same names as Paths, which builds its own list from the moods and Carrying. A
    /// new mood enters both by itself and adds seventeen pictures, one per person.
    /// </summary>
    public static IEnumerable<string> Poses => Enum.GetValues<Moods>().Select(NameOf).Append(Carrying);

    /// <summary>
    /// Stances are worked out while the sequence is walked, but the costly painting waits until a
    /// Paint is called. Walking it again makes new stances and new painters; nothing is cached
    /// here.
    /// </summary>
    internal static IEnumerable<(string Path, Func<Texture> Paint)> Paths =>
        from person in People
        from pose in Enum.GetValues<Moods>().Select(mood => (Name: NameOf(mood), Stance: Stance.Of(person, mood)))
            .Append((Name: Carrying, Stance: Stance.Carrying(person)))
        select (PathOf(person.Id, pose.Name), (Func<Texture>)(() => Paint(person, pose.Stance, new Rect(0, 0, Width, Height))));

    public static string PathOf(string id, string pose) => $"Counter/Tex/cast/{id}/{pose}";

    /// <summary>The eyes' part of a pose's picture, and how to paint it with shut eyes, on any thread; none when they never open.</summary>
    public static (Rect Part, Func<Texture> Paint)? EyesShut(string id, string pose)
    {
        // A name that fits no mood falls back to Happy, which the next check turns into null. This
        // is how the carrying pose, which is no mood, gets no blink.
        var mood = Enum.GetValues<Moods>().FirstOrDefault(mood => NameOf(mood) == pose, Moods.Happy);
        if (mood is Moods.Happy or Moods.Laugh || Array.Find(People, person => person.Id == id) is not { } person)
            return null;
        // Only the eyes differ from the open picture. Lean, tilt and turn must stay the same, or
        // the patch would not match what surrounds it.
        var stance = Stance.Of(person, mood) with { EyesShut = true };
        // Turns the point between the eyes, given in units from the chin, into pixels of the whole
        // picture.
        var middle = Density * Figure.EyesOf(person, stance) + new Vector2(Width / 2, Density * ChinY);
        // The corner is rounded to the grid, and as 176 and 112 are multiples of 8, the far edges
        // lie on it too. Eyes in the middle at x = 352 give a left edge of 264. A turn of 1 on a
        // head of the usual width moves them by 23.04 pixels, and 287.04 is rounded to 288.
        var part = new Rect(OnGrid(middle.X - EyesWidth / 2), OnGrid(middle.Y - EyesHeight / 2), EyesWidth, EyesHeight);
        return (part, () => Paint(person, stance, part));
    }

    /// <summary>The part of the carrying pose that has the hands, and how to paint them alone: they lie before what they hold.</summary>
    public static (Rect Part, Func<Texture> Paint)? HandsOf(string id)
    {
        // In the figure's units: Half to either side of the middle, Top and Bottom downwards from
        // the chin.
        const float Half = 84, Top = 84, Bottom = 152;
        if (Array.Find(People, person => person.Id == id) is not { } person)
            return null;
        // Each edge is rounded by itself, so the size is a multiple of 8 as well. Left and right
        // come to 136 and 568, top and bottom to 600 and 776: a part of 432 by 176 pixels.
        var part = Rect.FromEdges(
            OnGrid(Width / 2 - Density * Half), OnGrid(Density * (ChinY + Top)), OnGrid(Width / 2 + Density * Half),
            OnGrid(Density * (ChinY + Bottom)));
        // Takes the same stance as the full carrying picture, so the hands coincide with those
        // painted there. DrawHands applies the lean itself, runs no traits and leaves out an arm
        // that holds something.
        return (part, () => Paint(part, paint => Figure.DrawHands(paint, person, Stance.Carrying(person))));
    }

    /// <summary>How far down that pose's picture the middle of the hands lies.</summary>
    public static float HandsY(string id) =>
        Density * (ChinY + Stance.Round.Wrist.Y * (Array.Find(People, person => person.Id == id)?.Age == Person.Years.Child ? 0.9f : 1));

    /// <summary>
    /// Goes to the nearest multiple of 8, up or down, so a part may shift by up to 4 pixels from
    /// where it was asked for.
    /// </summary>
    static float OnGrid(float pixels) => Grid * MathF.Round(pixels / Grid);

    static string NameOf(Moods mood) => mood.ToString().ToLowerInvariant();

    static Texture Paint(Person person, Stance stance, Rect part) => Paint(part, paint => Figure.Draw(paint, person, stance));

    /// <summary>
    /// Paints a rectangle, given in pixels of the whole picture, as a texture of its own. Picture
    /// takes its size in units, hence the division: the whole comes to 275 by 350, the eyes to
    /// 68.75 by 43.75.
    /// </summary>
    static Texture Paint(Rect part, Action<Gouache> draw) =>
        Scenery.Picture(part.Width / Density, part.Height / Density, Density, paint =>
        {
            paint.OutlineWidth = Figure.Outline;
            // Puts the origin at the chin as seen from the part's corner. For the whole picture
            // that is (137.5, 150); for the hands it is about (84.4, -84.4), above the texture, so
            // the figure is drawn in its usual place and only the part's window onto it moves.
            using (paint.At((Width / 2 - part.X) / Density, ChinY - part.Y / Density))
                draw(paint);
        });
}
