/*
 * Puts a term on a label through one of two components on its node: an AutoI2TermBinder where
 * there is one, else a LocalizedText, added if need be, which renders at once and again at a
 * language change while it is enabled. A null label makes the label methods do nothing.
 */
namespace Tarvik.Services;

/// <summary>Gives a label a term, by its binder where it has one.</summary>
public static class TMPLocalizeExtensions
{
    public static void SetLoc(this Label? tmp, string term, params object?[] args)
    {
        if (Binder(tmp) is { } binder)
            DriveBinder(binder, term, args);
        else if (args.Length > 0)
            GetOrAddLocalizedText(tmp)?.SetArgs(term, args);
        else
            GetOrAddLocalizedText(tmp)?.SetTerm(term);
    }

    public static void SetLocDefault(this Label? tmp, string term, string? defaultFormat, params object?[] args)
    {
        if (Binder(tmp) is { } binder)
        {
            // The binder never sees defaultFormat; it serves only the LocalizedText below.
            DriveBinder(binder, term, args);
            return;
        }
        var text = GetOrAddLocalizedText(tmp);
        // SetArgs leaves the fallback of an earlier call in place, so SetFallback must follow to
        // replace it, and renders again. With the arguments "x" and 5, a defaultFormat of "{[p0]}:
        // {[p1]}" shows "x: 5" when the term is missing.
        text?.SetArgs(term, args);
        text?.SetFallback(defaultFormat);
    }

    public static void SetLocFallback(this Label? tmp, string term, string? fallback)
    {
        if (Binder(tmp) is { } binder)
            binder.SetTerm(term);
        else
            GetOrAddLocalizedText(tmp)?.SetTerm(term, fallback);
    }

    public static void SetLocNamed(this Label? tmp, string term, IReadOnlyDictionary<string, object?>? prms)
    {
        if (Binder(tmp) is not { } binder)
        {
            GetOrAddLocalizedText(tmp)?.SetParams(term, prms);
            return;
        }
        binder.SetTerm(term);
        binder.SetParams(prms);
    }

    /// <summary>Of two values for one name, the later counts.</summary>
    public static void SetLocNamed(this Label? tmp, string term, params (string Name, object? Value)[] prms) =>
        tmp.SetLocNamed(term, prms.GroupBy(pair => pair.Name).ToDictionary(group => group.Key, group => group.Last().Value));

    public static void ClearLoc(this Label? tmp) => tmp?.Node.Get<LocalizedText>()?.Clear();

    /// <summary>From now on the label's text is the caller's.</summary>
    public static void StopTextLocalize(this Label? tmp)
    {
        if (tmp == null)
            return;
        if (Binder(tmp) is { Term: not TermLocalizer.None } binder)
            binder.SetTerm(TermLocalizer.None);
        // Without a term, LocalizedText skips its render at a language change, so the caller's
        // text stays.
        tmp.ClearLoc();
        // The second term is handed back unchanged, so font and material still follow the
        // language.
        if (tmp.Node.Get<TermLocalizer>() is { Term: not ("" or TermLocalizer.None) } localizer)
            localizer.SetTerm(TermLocalizer.None, localizer.SecondaryTerm);
    }

    /// <summary>
    /// Without arguments SetArgs isn't called at all; Refresh comes last, when term and arguments
    /// are both in place.
    /// </summary>
    public static void DriveBinder(AutoI2TermBinder binder, string term, params object?[] args)
    {
        binder.SetTerm(term);
        if (args.Length > 0)
            binder.SetArgs(args);
        binder.Refresh();
    }

    static AutoI2TermBinder? Binder(Label? tmp) => tmp?.Node.Get<AutoI2TermBinder>();

    static LocalizedText? GetOrAddLocalizedText(Label? tmp) => tmp?.Node.GetOrAdd<LocalizedText>();
}
