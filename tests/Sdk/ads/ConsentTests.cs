/*
 * Checks two parts of the consent handling: the start-up question to the player, and the reading
 * of a stored consent string. In the first, a Form is put in as the network's consent service and
 * acts out one course of events per row, while the test listens for the completion event and then
 * looks at the saved keys and the flushed records. The slow start runs against the local ad
 * network instead. The parser tests build their own strings bit by bit with Encode and Bits, so
 * the expected vendors and purposes can be read off the call.
 */
using Tarvik.Ads;
using Tarvik.Analytics;

namespace SdkTests;

public class ConsentTests
{
    /// <summary>
    /// The columns are the course of events, the events heard after eight seconds, the two saved
    /// flags as "required agreed", and the permission values reported. "none" stands for a consent
    /// key that was never saved, which differs from a saved False: a dismissed form saves "True
    /// False", a failed one saves nothing.
    /// </summary>
    [Theory]
    [InlineData("not required", "complete", "False False", "")]
    [InlineData("agreed", "complete", "False True", "granted")]
    [InlineData("refused", "complete", "False True", "denied")]
    [InlineData("dismissed", "complete", "True False", "")]
    [InlineData("update fails", "complete", "none", "")]
    [InlineData("form fails", "complete", "none", "")]
    [InlineData("answers late", "complete", "none", "")]
    [InlineData("no such service", "complete", "none", "")]
    public void ItAlwaysEndsAndKeepsTheAnswer(string how, string events, string kept, string reported) => Rig.Run(() =>
    {
        using var time = new FakeTime();
        using var platform = new FakePlatform();
        Layer.Start();
        AdNetworks.Consent = how == "no such service" ? null : new Form(how);
        List<string> heard = [];
        GameEvent<bool>.Register(TarvikUMP.TARVIK_UMP_COMPLETE, _ => heard.Add("complete"));
        TarvikUMP.AutoCreate();
        Rig.Seconds(4);
        // After four seconds only the late answer may still be open. By eight seconds its
        // completion must have come too, so the wait isn't left hanging on the service.
        Assert.Equal(how == "answers late", heard.Count == 0);
        Rig.Seconds(4);
        Assert.Equal(events, string.Join(' ', heard));
        bool required = SaveLoadHandler.Load(TarvikUMP.TARVIK_UMP_IS_IN_EUROPE, false);
        bool agreed = SaveLoadHandler.Load(TarvikUMP.TARVIK_UMP_HAS_CONSENT, false);
        // Load gives the default of false for a missing key, so ExistsKey is needed to tell "not
        // agreed" from "never answered".
        Assert.Equal(kept, SaveLoadHandler.ExistsKey(TarvikUMP.TARVIK_UMP_HAS_CONSENT) ? $"{required} {agreed}" : "none");
        Assert.Equal(reported, string.Join(' ', platform.Flushed("permission_ads_consent").Select(record => record["permissionValue"])));
    });

    [Fact]
    public void ASlowStartCostsNobodyTheQuestion() => Rig.Run(() =>
    {
        Layer.Start();
        var network = LocalAdNetwork.Start(new LocalAdScript { consentRequired = true });
        TarvikUMP.AutoCreate();
        // Three frames of six seconds each make a long stretch of clock time with hardly a chance
        // for the network to answer in between. A time limit that went by the clock alone would
        // give up here, and the status and saved flag checked below would be missing.
        Clock.FixedStep = 6;
        Rig.Frames(3);
        Clock.FixedStep = 1f / 60;
        Rig.Seconds(1);
        Assert.Equal(ConsentStatus.Required, network.Consent.Status);
        Assert.True(SaveLoadHandler.Load(TarvikUMP.TARVIK_UMP_IS_IN_EUROPE, false));
    });

    [Fact]
    public void AConsentStringIsRead()
    {
        // Purposes 1 and 4; vendors 2 and 5 to 7 as ranges.
        string ranges = Encode(
            "100100000000000000000000", Bits(7, 16) + "1" + Bits(2, 12) + "0" + Bits(2, 16) + "1" + Bits(5, 16) + Bits(7, 16));
        // The text after the dot is a further segment, which must not disturb what is read from
        // the first.
        var consents = TCStringParser.Parse(ranges + ".AAAA");
        // Numbers outside the encoded ones are asked for on purpose: 0 and everything above 7 must
        // give false and not throw.
        Assert.Equal([2, 5, 6, 7], Enumerable.Range(0, 20).Where(consents.HasVendorConsent));
        // This runs from -1 to 28, past both ends of the 24 purpose bits.
        Assert.Equal([1, 4], Enumerable.Range(-1, 30).Where(consents.HasPurposeConsent));
        Assert.True(TCStringParser.AllowsPersonalisedAds(consents, 6));
        Assert.False(TCStringParser.AllowsPersonalisedAds(consents, 3));

        // Here the vendors come as one bit each: the highest number is 3, the "0" says that no
        // ranges follow, and "101" gives vendors 1 and 3. Vendor 1 is still refused personalised
        // adverts below, as only purpose 4 is granted and purpose 1 is not.
        consents = TCStringParser.Parse(Encode("000100000000000000000000", Bits(3, 16) + "0" + "101"));
        Assert.Equal([1, 3], Enumerable.Range(0, 20).Where(consents.HasVendorConsent));
        Assert.False(TCStringParser.AllowsPersonalisedAds(consents, 1));
        Assert.False(TCStringParser.AllowsPersonalisedAds(TCStringParser.Parse(""), 1));
        // Twenty characters hold 120 bits, and the purposes start only at bit 152, so a cut string
        // must throw rather than pass for a refusal.
        Assert.ThrowsAny<Exception>(() => TCStringParser.Parse(ranges[..20]));
        Assert.ThrowsAny<Exception>(() => TCStringParser.Parse("AAAAA"));
    }

    /// <summary>
    /// PadLeft only lengthens. A value that needs more than count digits would come out longer and
    /// shift all fields behind it.
    /// </summary>
    static string Bits(int value, int count) => Convert.ToString(value, 2).PadLeft(count, '0');

    /// <summary>
    /// The fields lie at fixed places: 6 bits of version and 146 of zeros put the purposes at bit
    /// 152, and their 24 bits with 37 more zeros put the vendors at bit 213. Purposes must
    /// therefore be exactly 24 digits long.
    /// </summary>
    static string Encode(string purposes, string vendors)
    {
        string bits = Bits(2, 6) + new string('0', 146) + purposes + new string('0', 37) + vendors;
        // Rounds up to whole octets, since each chunk below becomes one byte. The bit-field string
        // has 213 + 20 = 233 bits and is filled to 240; without this its last chunk would be read
        // as a smaller number.
        bits = bits.PadRight((bits.Length + 7) / 8 * 8, '0');
        byte[] bytes = [.. bits.Chunk(8).Select(octet => Convert.ToByte(new string(octet), 2))];
        // Consent strings use the URL-safe Base64 alphabet without padding.
        return Convert.ToBase64String(bytes).TrimEnd('=').Replace('+', '-').Replace('/', '_');
    }

    sealed class Form(string how) : IConsent
    {
        /// <summary>
        /// Only a form that was answered moves this on to Obtained. A dismissed or failed one
        /// leaves it at Required.
        /// </summary>
        public ConsentStatus Status { get; private set; } = how is "not required" ? ConsentStatus.NotRequired : ConsentStatus.Required;

        public void Update(Action<string?> done)
        {
            if (how == "answers late")
                Routines.Start(Later());
            else
                done(how == "update fails" ? "no connection" : null);

            System.Collections.IEnumerator Later()
            {
                // Six seconds lie between the test's two looks at four and at eight, so the answer
                // comes while the test still runs.
                yield return Wait.Seconds(6);
                done(null);
            }
        }

        public void ShowFormIfRequired(Action<string?> dismissed)
        {
            // A service that answers too late must not bring up its form in the middle of the
            // game.
            Assert.NotEqual("answers late", how);
            // Obtained means that the player has answered, not that they agreed. The strings from
            // ReadString make that difference.
            if (how is "agreed" or "refused")
                Status = ConsentStatus.Obtained;
            dismissed(how == "form fails" ? "no form" : null);
        }

        public string ReadString(string key) => how switch { "agreed" => "1111", "refused" => "1110", _ => "" };
    }
}
