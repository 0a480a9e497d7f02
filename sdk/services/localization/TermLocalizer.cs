namespace Tarvik.Services;

/// <summary>Keeps the label on its node at the translation of a term, and at the font or material that a second term names.</summary>
public sealed class TermLocalizer : Component
{
    /// <summary>Stands for no term.</summary>
    public const string None = "-";

    readonly Dictionary<string, string> values = [];

    public string Term { get; private set; } = "";
    public string SecondaryTerm { get; private set; } = "";

    public void SetTerm(string primary, string secondary)
    {
        (Term, SecondaryTerm) = (primary, secondary);
        OnLocalize();
    }

    /// <summary>A value for the text's "{[name]}".</summary>
    public void SetParameterValue(string name, string value)
    {
        values[name] = value;
        OnLocalize();
    }

    public void OnLocalize()
    {
        if (!Active || Node.Get<Label>() is not { } label)
            return;
        if (Term is not ("" or None) && LocPackage.GetTranslation(Term) is { } text)
            label.Text = LocPackage.ApplyParams(text, values);
        if (LocPackage.GetTranslation(SecondaryTerm) is not { } look)
            return;
        label.Font = Resources.Load<Font>(look) ?? label.Font;
        label.Material = Resources.Load<Material>(look) ?? label.Material;
    }

    protected override void OnEnabled()
    {
        LocPackage.OnLocalize += OnLocalize;
        OnLocalize();
    }

    protected override void OnDisabled() => LocPackage.OnLocalize -= OnLocalize;
}
