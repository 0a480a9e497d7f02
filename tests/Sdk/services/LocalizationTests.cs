/*
 * Checks translated terms, durations and labels that change with the language. WithTerms fills a
 * TermSource and the list of languages, then runs the test; durations need only a language. Labels
 * remember their term and parameters, so a change of CurrentLanguage rewrites them until they are
 * let go.
 */
namespace SdkTests;

public class LocalizationTests
{
    static void WithTerms(Action test) => Rig.Run(() =>
    {
        var source = new TermSource();
        foreach (var (term, english, french) in new[]
        {
            ("hello_there", "Hi", "Salut"),
            ("Shop/Sold", "{[p0]} sold to {[who]}", "{[p0]} vendu à {[who]}"),
            ("Shop/Cat", "the cat", "le chat"),
            ("Shop/Old", "{0} left", "reste {0}"),
        })
        {
            source.Set(term, "en", english);
            source.Set(term, "fr", french);
        }
        source.Set("Shop/Sold", "ar", "{[p0]} مباع");
        Terms.Sources.Add(source);
        LocPackage.Languages = [("English", "en"), ("French", "fr"), ("Japanese", "ja"), ("Arabic", "ar")];
        test();
    });

    /// <summary>
    /// The number limits the units shown: 3725 seconds lose their last 5. A zero in the middle
    /// stays (1d 0h 5m), one at the end goes (1d 1h), less than nothing is 0s, and a limit of 0
    /// still shows one unit.
    /// </summary>
    [Theory]
    [InlineData(3725, 2, "1h 2m", "en")]
    [InlineData(3600, 2, "1h", "en")]
    [InlineData(-5, 2, "0s", "en")]
    [InlineData(90000, 3, "1d 1h", "en")]
    [InlineData(86700, 3, "1d 0h 5m", "en")]
    [InlineData(59, 0, "59s", "en")]
    [InlineData(3725, 2, "1時間2分", "ja")]
    [InlineData(3725, 2, "1时2分", "zh-CN")]
    public void ADurationIsItsLargestUnits(long seconds, int units, string text, string language) => Rig.Run(() =>
    {
        LocPackage.SetLanguage("any", language);
        Assert.Equal(text, LocTime.FormatUnits(seconds, units));
    });

    [Fact]
    public void TermsAreTranslatedFilledAndFallBack() => WithTerms(() =>
    {
        Assert.Equal(("3 left", "reste 3"), (TarvikLocManager.GetTranslation("Shop/Old", args: 3), TarvikLocManager.GetTranslation("Shop/Old", "French", null, 3)));
        // A missing term gives the fallback, then the term itself, and null gives an empty text.
        // The lone brace must come through although an argument is there to be filled in.
        Assert.Equal(("a {", "none", ""), (TarvikLocManager.GetTranslation("none", null, "a {", 3), TarvikLocManager.GetTranslation("none"), TarvikLocManager.GetTranslation(null)));
        // Text between tags is looked up as a term, in lower case with its spaces as one
        // underscore: "Hello  there" finds hello_there. "you" has no term and stays.
        Assert.Equal(" <b>Hi</b> you".Trim(), LocalizeString.Localize(" <b>Hello  there</b> you"));
        Assert.Equal(("Hi", "<i>"), (LocalizeString.Localize(" hello_there "), LocalizeString.Localize("<i>")));

        TarvikLocManager.CurrentLanguage = "Arabic";
        string numbered = TarvikLocManager.Format("Shop/Sold", null, 120);
        Assert.Contains("120", numbered);
        // In Arabic the number must not stand bare in the text, so only its presence is checked,
        // and that the plain form isn't what comes out.
        Assert.NotEqual("120 مباع", numbered);
    });

    [Fact]
    public void LabelsFollowTheLanguageUntilTheyAreLetGo() => WithTerms(() =>
    {
        var (plain, bound) = (new Node("plain").Add<Label>(), new Node("bound").Add<Label>());
        // One label has the binder and the other doesn't; both must behave alike throughout.
        bound.Node.Add<AutoI2TermBinder>();
        foreach (var label in new[] { plain, bound })
        {
            // The parameter "who" is itself a term, so it is translated along with the sentence
            // and again when the language changes.
            label.SetLocNamed("Shop/Sold", ("p0", 5), ("who", "Shop/Cat"));
            Assert.Equal("5 sold to the cat", label.Text);
        }
        TarvikLocManager.CurrentLanguage = "French";
        Assert.All([plain, bound], label => Assert.Equal("5 vendu à le chat", label.Text));

        Assert.All([plain, bound], label => label.StopTextLocalize());
        TarvikLocManager.CurrentLanguage = "English";
        // Once let go, the labels keep the French text they last showed.
        Assert.All([plain, bound], label => Assert.Equal("5 vendu à le chat", label.Text));
        plain.SetLocFallback("none", "at hand");
        Assert.Equal("at hand", plain.Text);
    });
}
