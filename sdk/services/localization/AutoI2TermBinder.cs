/*
 * Keeps a label's terms and parameters and passes them to TermLocalizer components on the same
 * node, adding these where needed. The localizer with a term serves words and font; one with an
 * empty term carries the material as its secondary term. Becoming active binds an unbound label,
 * and SetTerm binds again at any time. Refresh hands over the parameters and then localizes.
 */
namespace Tarvik.Services;

/// <summary>
/// Binds the label on its node to terms when it becomes active: one for the words, one for the font, one for the material. A label that is
/// bound already stays so.
/// </summary>
public sealed class AutoI2TermBinder : Component
{
    public const string MaterialNoneTerm = "MaterialOutlineNone";

    /// <summary>
    /// Values stay here over later refreshes until ClearParams, so a caller need only set what
    /// changes.
    /// </summary>
    readonly Dictionary<string, object?> _runtimeNamed = [];
    object?[] _runtimeArgs = [];

    public string Term = "";
    public string SecondaryTerm = "";
    public string MaterialTerm = "";

    /// <summary>Whether <see cref="ParamBindings"/> count.</summary>
    public bool EnableParams;

    public List<(string Key, string? Value)> ParamBindings = [];

    bool HasParams => (EnableParams && ParamBindings.Count > 0) || _runtimeArgs.Length > 0 || _runtimeNamed.Count > 0;

    /// <summary>
    /// Skips localizers with an empty term, since those are the material's; null means that no
    /// words are bound yet.
    /// </summary>
    public TermLocalizer? TryGetLocalize() => Localizers().FirstOrDefault(localizer => localizer.Term != "");

    /// <param name="secondary">None keeps the one that there is.</param>
    public void SetTerm(string? primary, string? secondary = null)
    {
        (Term, SecondaryTerm) = (primary ?? "", secondary ?? SecondaryTerm);
        Bind();
    }

    public void SetPrimaryTerm(string? primary) => SetTerm(primary);

    /// <summary>
    /// Null clears the font term here, whereas null given to SetTerm would keep it.
    /// </summary>
    public void SetSecondaryTerm(string? secondary) => SetTerm(Term, secondary ?? "");

    public void OnLocalize() => TryGetLocalize()?.OnLocalize();

    /// <summary>"p0", "p1" and so on, from the next <see cref="Refresh"/> on.</summary>
    public void SetArgs(params object?[]? args) => _runtimeArgs = args ?? [];

    public void SetParam(string? key, object? value)
    {
        if (!string.IsNullOrEmpty(key))
            SetParams(new Dictionary<string, object?> { [key] = value });
    }

    public void SetParams(IReadOnlyDictionary<string, object?>? values)
    {
        // Nothing to set also means no refresh.
        if (values is not { Count: > 0 })
            return;
        foreach (var (name, value) in values)
            _runtimeNamed[name] = value;
        Refresh();
    }

    /// <summary>
    /// Forgets the values here only; the localizer isn't touched and no refresh follows.
    /// </summary>
    public void ClearParams()
    {
        _runtimeArgs = [];
        _runtimeNamed.Clear();
    }

    public void Refresh()
    {
        var localizer = TryGetLocalize() ?? Node.Add<TermLocalizer>();
        // TryGetLocalize returns only localizers that have a term, so this is true just for one
        // added above.
        if (localizer.Term == "")
            localizer.SetTerm(Term, SecondaryTerm);
        // The order sets the precedence: bindings first, then numbered arguments, then named
        // values. A binding called "p0" is thus followed by the first of SetArgs, and that by a
        // named "p0".
        foreach (var (key, value) in EnableParams ? ParamBindings : [])
        {
            if (!string.IsNullOrWhiteSpace(key))
                localizer.SetParameterValue(key, value ?? "");
        }
        foreach (var (name, value) in TarvikLocManager.Numbered(_runtimeArgs))
            localizer.SetParameterValue(name, value);
        foreach (var (name, value) in _runtimeNamed.Where(pair => pair.Key != ""))
            localizer.SetParameterValue(name, TarvikLocManager.TextOf(value));
        localizer.OnLocalize();
    }

    protected override void OnEnabled()
    {
        // A localizer whose term is None counts as unbound. With any other term, or with no Term
        // here, the label is left alone, its material included.
        if (Term == "" || TryGetLocalize() is not (null or { Term: TermLocalizer.None }))
            return;
        Bind();
        BindMaterial();
    }

    IEnumerable<TermLocalizer> Localizers() => Node.Components.ToArray().OfType<TermLocalizer>();

    void Bind()
    {
        (TryGetLocalize() ?? Node.Add<TermLocalizer>()).SetTerm(Term, SecondaryTerm);
        // SetTerm alone doesn't hand over parameters, so a label that has some needs the refresh
        // as well.
        if (HasParams)
            Refresh();
    }

    void BindMaterial()
    {
        // An empty term marks the material's localizer, which is reused if there is one. Without a
        // material term none is added, but if one exists the label's material is taken off.
        var bound = Localizers().FirstOrDefault(localizer => localizer.Term == "");
        if (MaterialTerm is not ("" or MaterialNoneTerm))
            (bound ?? Node.Add<TermLocalizer>()).SetTerm("", MaterialTerm);
        else if (bound != null && Node.Get<Label>() is { } label)
            label.Material = null;
    }
}
