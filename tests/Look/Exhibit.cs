using Testing;

namespace Look;

/// <summary>
/// Something to look at. A new one is a new file with a subclass; nothing lists them. It runs like a test, in a fresh run of the
/// engine, and may start and play the whole game: only the frames that it shoots are drawn.
/// </summary>
abstract class Exhibit
{
    readonly List<Texture> strip = [];
    bool hasShot;

    /// <summary>On the command line and in its files' names: "PaperSheet" and "PaperSheetScene" are "paper-sheet".</summary>
    public virtual string Name =>
        string.Concat(GetType().Name.Replace("Scene", "").Select((c, i) => i > 0 && char.IsUpper(c) ? $"-{c}" : $"{c}")).ToLowerInvariant();

    /// <summary>The scenes that this class stands for, when there is one for each of several things.</summary>
    public virtual IEnumerable<Exhibit> Variants => [this];

    /// <summary>The screen's size in pixels at scale 1.</summary>
    public virtual (int Width, int Height) Size => (Screen.DefaultWidth, Screen.DefaultHeight);

    /// <summary>The command line that the engine and the game see.</summary>
    public virtual string[] Arguments => [];

    /// <summary>How many frames of a strip stand side by side.</summary>
    protected virtual int StripColumns => 6;

    /// <summary>The "-scale" of the command line, which <see cref="Screen"/> is multiplied by already.</summary>
    protected float Scale { get; private set; }

    string Folder { get; set; } = "";

    /// <summary>Marks the files of another language than English.</summary>
    string Mark { get; set; } = "";

    /// <param name="language">For a player who hasn't picked one.</param>
    public void Run(string folder, (int Width, int Height) size, float scale, string language)
    {
        (Folder, Scale, Mark) = (folder, scale, language == "en" ? "" : "-" + language);
        Rig.Run((int)(size.Width * scale), (int)(size.Height * scale), ShowAndShoot, [.. Arguments, "-syslang", language]);
    }

    /// <summary>Builds the scene. If it neither shoots nor adds to the strip, one frame is run and shot afterwards.</summary>
    protected abstract void Show();

    /// <summary>Saves the screen as NAME.png, or as NAME-LABEL.png.</summary>
    protected void Shoot(string label = "") => Save(Rig.Picture(), label);

    /// <summary>Adds the screen, or another picture, to the strip of frames, which is saved when the scene ends.</summary>
    protected void AddToStrip(Texture? picture = null) => strip.Add(picture ?? Rig.Picture());

    /// <summary>Saves the frames gathered so far as one picture, and starts a new strip.</summary>
    protected void SaveStrip(string label = "")
    {
        const int gap = 4;
        int columns = Math.Min(StripColumns, strip.Count), rows = (strip.Count + columns - 1) / columns;
        int width = strip.Max(frame => frame.Width) + gap, height = strip.Max(frame => frame.Height) + gap;
        var sheet = new Texture(columns * width - gap, rows * height - gap);
        sheet.Edit().Fill(255);
        foreach (var (i, frame) in strip.Index())
            sheet.Write(i % columns * width, (rows - 1 - i / columns) * height, frame.Width, frame.Height, frame.Pixels);
        strip.Clear();
        Save(sheet, label);
    }

    protected void Save(Texture picture, string label = "")
    {
        string file = Path.Join(Folder, $"{Name}{Mark}{(label == "" ? "" : "-")}{label}{(Scale == 1 ? "" : $"@{Scale}x")}.png");
        File.WriteAllBytes(file, picture.EncodePng());
        Console.WriteLine(file);
        hasShot = true;
    }

    void ShowAndShoot()
    {
        Show();
        if (strip.Count > 0)
            SaveStrip(hasShot ? "strip" : "");
        if (hasShot)
            return;
        Rig.Frames();
        Shoot();
    }
}
