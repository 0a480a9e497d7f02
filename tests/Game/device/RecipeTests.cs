/*
 * Checks the way of a recipe from packed level text to usable values. LevelTxt unpacks and
 * verifies the envelope, Recipe parses the text inside, RecipeStore chooses among the places where
 * a recipe may lie, and RecipeBuilder turns its colours and angles into the engine's. The tests
 * without Rig.Run work on text and numbers alone; the others also need files or the log.
 */
using Newtonsoft.Json.Linq;

namespace GameTests;

public class RecipeTests
{
    // A little radio of five parts, packed by another program.
    const string Radio = """
        H4sIAAAAAAACA72Uz47TMBDGX8VrrtnSP7sV5AgSEhJ7AnFgtQfHmTYmqSeMnZZQ5RngEUAceAf2COI9+iaM06RNFwQSB1SpSj7PfPOzPZOtXCCtlJexXEOxQlIj
        Am1KuD+REUvkDFoZTyKZQ81BHpxP8C2vWbUCFp4Z7wsQpFKDnfrSsP79w7ePRthsd/ue5VKRdzK+3kqT8mKiHBwtHimdC5dBUbCWYeWMXcrYUwWRVAsPxIkyQUUp
        rxdscBNJ58lo30dhxY/X4+h8Eo15sTSgYV8uN7Yt2CKXMt7KjYwfcBkZj0fzSPIi/2sskKvIe/rh5XymZdMEF3StKf9umqgn7zA69CtlrOi1A2vH2FPtoRIClbtg
        UZH1YmMIBFrhMzgY/I17PrrsyGct+UV4P7BPF/PkYn6HnSMG9AHswP6EkDk08iX/4dxd6AM3/XU//37IizHM0+kp6GQ0GYK2VTvO55pgI++Wd63KpTIsUnfYm9Oq
        4KRJ8ztA1zkFxEH189loygAX0xOC6X8kGAKw+BqT4Jsa8vXTYH1oqYQwB9tp+7ZhlaBUhobz1TXUcs/vVRnGbaGKIuFZOyrehEseM3SBvLVxw/vn0UKq20vMkEPf
        4XFUt3IdZvtVK4HtHjknhbXRx4DT4W8DT74TnIFlkK9PEvTu9osSsBJmJQhGfepVvU8TG+CGfVMZ8GGNjy5sboNEBlIZDq7v2s718e7r55X48ckKZbOz3u5Fpmwu
        aqzOjiaZKst6b8Fu6yBZqDyp9pOkbNpOSR8XblbnVdvpSx5rP1hZGAuDV8JqmQ0puYK1WEO4pv6Jw/g7wmfON+SgaX4CGntf7JUFAAA=
        """;

    /// <summary>
    /// Hash and data are given separately, so that a test can spoil one and leave the other whole.
    /// </summary>
    static string Envelope(string hash, string data = Radio) =>
        new JObject { ["format"] = "velmora.level/1", ["key"] = "testbox", ["hash"] = hash, ["data"] = data }.ToString();

    [Fact]
    public void ALevelPackedElsewhereDecodes()
    {
        var radio = Recipe.Parse(LevelTxt.Decode(Envelope("c4446543e159bfcb"), out _)!)!;
        Assert.Equal(("Đài nhỏ", 5, "lid", -1f, 10),
            (radio.nameVi, radio.parts.Count, radio.Part("s1")!.screw!.holds, radio.parts[0].dist, radio.job!.spice.slips));
        // Writing, reading and writing again must give the same text, or saving a recipe would
        // change it each time.
        Assert.Equal(radio.ToJson(), Recipe.Parse(radio.ToJson())!.ToJson());
        Assert.DoesNotContain("dirtAll", radio.ToJson());
        // Newtonsoft turns such text into a date unless told not to, and the string would then
        // come back in another form.
        Assert.Equal("2020-01-02T03:04:05", (string?)Recipe.Parse("{'story':{'t':'2020-01-02T03:04:05'}}")!.story!["t"]);
    }

    [Fact]
    public void ALevelHoldsTheLeanRecipe()
    {
        // The outer $schema and members that are null are dropped, while the nested $schema and
        // the null inside the list stay. Numbers keep four decimals, with halves going to the even
        // digit: 0.00025 gives 0.0002 and 0.00035 gives 0.0004.
        string level = LevelTxt.Encode(
            "{'$schema':1,'a':{'$schema':2,'b':null},'n':[1.23456,0.00025,0.00035,2.00001,3,null],'t':'2020-01-02T03:04:05+07:00'}");
        string lean = LevelTxt.Decode(level, out var header)!;
        Assert.Equal("""{"a":{"$schema":2},"n":[1.2346,0.0002,0.0004,2,3,null],"t":"2020-01-02T03:04:05+07:00"}""", lean);
        Assert.StartsWith("""{"format":"velmora.level/1","key":null,"ver":1,"src":"sha256:""", level);
        // The hash is taken from the lean text, so a decoder can check it without the source.
        Assert.Equal(LevelTxt.Hash16(lean), header!.hash);
        // A byte order mark and Windows line ends don't count as a change of the source.
        Assert.Equal(RecipeStore.TextHash("a\nb"), RecipeStore.TextHash("\uFEFFa\r\nb"));
    }

    [Fact]
    public void ADamagedLevelIsRefusedWithOneLine() => Rig.Run(() =>
    {
        // Nine mebibytes of zeros pack into very little, so only a limit on the unpacked size can
        // stop them.
        string bomb = Convert.ToBase64String(Packing.Gzip(new byte[9 << 20], System.IO.Compression.CompressionLevel.Fastest));
        (string text, string? line)[] cases =
        [
            (Envelope("0000000000000000"), "level testbox: its .txt is damaged (the hash does not match)"),
            (Envelope("", Radio.Remove(300, 1).Insert(300, Radio[300] == 'A' ? "B" : "A")), "level testbox: its .txt is unreadable"),
            (Envelope("", Radio[..124]), "unreadable: it is cut short"),
            (Envelope("", bomb), "unreadable: it unpacks to more than"),
            (new string('[', 100_000), "level ?: its .txt is unreadable"),
            ("{'format':'velmora.recipe/1'}", null),
        ];
        foreach ((string text, string? line) in cases)
        {
            // Looks only at the lines that this case adds. A text of another format is no damaged
            // level, so it is turned down silently.
            int before = Rig.Lines.Length;
            Assert.Null(LevelTxt.Decode(text, out _));
            if (line == null)
                Assert.Empty(Rig.Lines[before..]);
            else
                Assert.Contains(line, Assert.Single(Rig.Lines[before..]).Text);
        }
        // The same data, left whole, decodes, so the refusals above come from the damage.
        Assert.NotNull(LevelTxt.Decode(Envelope(""), out _));
    });

    [Fact]
    public void EachSourceOfARecipeWinsOverTheNext() => Rig.Run(() =>
    {
        // The name tells which source a recipe came from.
        static string Named(string name) => $"{{'format':'velmora.recipe/1','key':'k','name':'{name}','parts':[]}}";
        Shelf.Put("Levels/1.txt", Shelf.Level("k", "'name':'lean'"));
        Assert.Null(RecipeStore.Find("k"));

        // The steps go from the weakest source to the strongest, and earlier files stay in place,
        // so each new name proves that its source wins. A damaged .txt falls back to the .json
        // beside it.
        Shelf.Put("Recipes/devices/k.json", Named("plain"));
        Shelf.Put("Recipes/devices/k.txt", "damaged");
        Assert.Equal("plain", RecipeStore.Find("k")!.name);

        Shelf.Put("Recipes/devices/k.txt", LevelTxt.Encode(Named("packed"), "hand"));
        Assert.Equal("packed", RecipeStore.Find("k")!.name);
        Assert.EndsWith("k.txt (txt)", RecipeStore.LastSource);

        Shelf.Put("Levels/1.txt", LevelTxt.Encode(Named("level"), "mine"));
        // The list of levels was read by the searches before, so the new level text counts only
        // after this.
        GameLevels.Reload();
        Assert.Equal("level", RecipeStore.Find("k")!.name);

        Files.Write(StudioDir.Of("official", "k.json"), Named("official"));
        Assert.Equal("official", RecipeStore.Find("k")!.name);
        // ShippedText passes over the official copy and gives the level with the hash it was
        // packed with, without changing LastSource.
        RecipeStore.ShippedText("k", out string? source, out string? hash);
        Assert.Equal(("level", "mine", "official:" + StudioDir.Of("official", "k.json")), (source, hash, RecipeStore.LastSource));
        Assert.Null(RecipeStore.Find("../official/k"));
    });

    /// <summary>
    /// The format's name must match in case and the parts may not be null. The last row has the
    /// right format but fails in parsing, so its complaint differs.
    /// </summary>
    [Theory]
    [InlineData("{'format':'Velmora.recipe/1'}", "): not velmora.recipe/1")]
    [InlineData("{'format':'velmora.recipe/1','parts':null}", "): not velmora.recipe/1")]
    [InlineData("{'format':'velmora.recipe/1','version':null}", ") unreadable: ")]
    public void WhatIsNoRecipeIsRefused(string text, string line) => Rig.Run(() =>
    {
        Assert.Null(RecipeStore.ParseFound("k", text));
        Rig.ExpectLog(line);
    });

    [Fact]
    public void ColoursAndScalesHaveSeveralForms()
    {
        var recipe = Recipe.Parse(
            "{'palette':{'Body':'#AABBCC'},'parts':[{'scale':2,'pieces':[{'scale':null},{}]},{'scale':[1,2,3]},{'scale':null}]}")!;
        // A name with $ is looked up in the palette, and one that isn't there gives null. Colours
        // come back in lower case.
        Assert.Equal(["#aabbcc", null, "#ffeedd", null], new[] { "$Body", "$none", "#FFEEDD", "" }.Select(recipe.Resolve));
        // One number scales all axes alike, a list gives one for each axis, and null leaves the
        // size as it is.
        Assert.Equal([new(2), new(1, 2, 3), Vector3.One], recipe.parts.Select(part => part.Scale3));
        // What counts is that the member is written at all: a scale of null makes a piece placed,
        // a missing one doesn't.
        Assert.Equal([true, false], recipe.parts[0].pieces.Select(piece => piece.Placed));

        // Only # and exactly six hex digits pass, in either case.
        Assert.Equal(["#80Ff00"], new[] { "#80Ff00", "#fff", "#80ff00ff", "80ff000", "# 0ff00", "" }
            .Where(text => RecipeBuilder.ParseHex(text, out _)));
        // Channels are clamped to 0 to 1 and alpha is left out: 0.5 * 255 = 127.5 rounds to 128,
        // which is 80, while 1.2 gives ff and -1 gives 00.
        Assert.Equal("#80ff00", RecipeBuilder.Hex(new Colour(0.5f, 1.2f, -1, 0.5f)));
        // Half a step of 1/255 is still the same colour and alpha doesn't matter, but a full step
        // in one channel is a difference.
        Assert.True(RecipeBuilder.SameColour(Colour.Black, new Colour(0.5f / 255, 0, 0, 0)));
        Assert.False(RecipeBuilder.SameColour(Colour.Black, new Colour(0, 0, 1f / 255)));
    }

    [Fact]
    public void ARecipeTurnsAboutXThenTheTurnedYAndIsMirrored()
    {
        // Right-handed, these two quarter turns take x to y and z to x.
        var turn = RecipeBuilder.Euler([MathF.PI / 2, MathF.PI / 2]);
        // The mirroring flips x before and after the turn. So -x enters as x and ends at y, and z
        // ends at x, which becomes -x.
        Near.Equal(Vector3.UnitY, turn * -Vector3.UnitX);
        Near.Equal(-Vector3.UnitX, turn * Vector3.UnitZ);
        // No angles mean no turn: the identity quaternion, with w last.
        Assert.Equal([0, 0, 0, 1], RecipeBuilder.ThreeQuat(null));
    }
}
