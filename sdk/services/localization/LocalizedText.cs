namespace Tarvik.Services;

/// <summary>Keeps the label on its node at the translation of a term, with values for its "{[name]}"; a fallback serves for a missing term.</summary>
public sealed class LocalizedText : Component
{
    readonly Dictionary<string, string> _params = [];

    Label? _tmp;
    string? _fallback;

    public string? Term { get; private set; }

    public Label? Tmp => _tmp = _tmp.IfAlive() ?? Node.Get<Label>();

    public void SetTerm(string? term, string? fallback = null)
    {
        (Term, _fallback) = (term, fallback);
        _params.Clear();
        Render();
    }

    /// <summary>The arguments are "p0", "p1" and so on.</summary>
    public void SetArgs(string? term, params object?[] args) => SetAll(term, TarvikLocManager.Numbered(args));

    public void SetParams(string? term, IReadOnlyDictionary<string, object?>? values) =>
        SetAll(term, values?.ToDictionary(pair => pair.Key, pair => TarvikLocManager.TextOf(pair.Value)) ?? []);

    public void SetParam(string? key, object? value)
    {
        if (string.IsNullOrEmpty(key))
            return;
        _params[key] = TarvikLocManager.TextOf(value);
        Render();
    }

    public void SetFallback(string? fallback)
    {
        _fallback = fallback;
        Render();
    }

    /// <summary>The label keeps its text.</summary>
    public void Clear()
    {
        (Term, _fallback) = (null, null);
        _params.Clear();
    }

    protected override void OnEnabled()
    {
        LocPackage.OnLocalize += Render;
        Render();
    }

    protected override void OnDisabled() => LocPackage.OnLocalize -= Render;

    void SetAll(string? term, Dictionary<string, string> values)
    {
        Term = term;
        _params.Clear();
        _params.AddAll(values);
        Render();
    }

    void Render()
    {
        if (Tmp is { } label && !string.IsNullOrEmpty(Term))
            label.Text = LocPackage.ApplyParams(LocPackage.GetTranslation(Term) ?? _fallback ?? Term, _params);
    }
}
