namespace Look;

/// <summary>"language-CODE": what a player of that language reads, on one sheet.</summary>
sealed class LanguageScene(string language) : Exhibit
{
    public LanguageScene() : this("en") { }

    public override string Name => $"language-{language}";

    public override IEnumerable<Exhibit> Variants => Lang.Open.Select(code => new LanguageScene(code));

    protected override int StripColumns => 4;

    protected override void Show()
    {
        foreach (string _ in LanguageStates.All(language))
            AddToStrip();
    }
}
