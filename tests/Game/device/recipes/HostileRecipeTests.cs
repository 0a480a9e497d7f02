/*
 * Feeds broken and extreme recipes to Recipes.Load, which must either build a device or return
 * null and leave a line in the log. Each test starts from a fresh parse of the manual's recipe,
 * changes some of it and loads it inside Rig.Run. Rig.Lines then shows what was logged. The last
 * test makes its changes at random from a seed, with the values in Nasty.
 */
using Newtonsoft.Json.Linq;

namespace GameTests;

public class HostileRecipeTests
{
    /// <summary>
    /// Numbers are chosen for their overflow too: 1e30 fits a float but its square doesn't, and
    /// 1e308 fits only a double.
    /// </summary>
    static readonly JToken[] Nasty =
    [
        JValue.CreateNull(), -1, 0, 1e30, 1e308, int.MaxValue, "", "../../secret", "$body", "#ff00", "NaN", true, new JArray(),
        new JObject(), new JArray(1e20, -1e20), new JArray("a", 1), new string('x', 100_000),
        new JArray(Enumerable.Repeat((object)0, 10_000)),
    ];

    [Theory]
    [InlineData("'after':['shade']", "foot", "waits for itself")]
    [InlineData("'after':['foot']", "foot", "waits for itself")]
    [InlineData("'after':['board']", "shade", "waits for itself")]
    [InlineData("'id':'../foot'", "foot", "is no id for a part")]
    [InlineData("'id':null", "foot", "is no id for a part")]
    [InlineData("'id':'shade'", "foot", "two parts have the id shade")]
    [InlineData("'pos':[0,1e30,0]", "foot", "without measure")]
    [InlineData("'scale':1e30", "foot", "without measure")]
    public void WhatCouldNeverBePlayedIsRefusedInOneLine(string change, string part, string complaint) => Rig.Run(() =>
    {
        // The merge needs both settings: by default Json.NET would append to the old 'after' array
        // instead of replacing it, and would skip the null in 'id':null.
        var recipe = JObject.Parse(Recipes.FromTheManual);
        // With s0 waiting for foot, and foot for shade, the loop closes through the order that the
        // recipe has itself. A part that names itself is a loop of one.
        if (complaint == "waits for itself")
            recipe.Part("s0")["after"] = new JArray("foot");
        ((JObject)recipe.Part(part)).Merge(JObject.Parse($"{{{change}}}"),
            new() { MergeArrayHandling = MergeArrayHandling.Replace, MergeNullValueHandling = MergeNullValueHandling.Merge });
        Assert.Null(Recipes.Load(recipe));
        Assert.Contains(complaint, Assert.Single(Rig.Lines).Text);
    });

    [Fact]
    public void APartMayBeCalledWhateverItsMakerSpeaks() => Rig.Run(() =>
    {
        var recipe = JObject.Parse(Recipes.FromTheManual);
        recipe.Part("foot")["id"] = "chân đế 1";
        Assert.NotNull(Recipes.Load(recipe));
    });

    [Fact]
    public void ThousandsOfPiecesAreRefused() => Rig.Run(() =>
    {
        var recipe = JObject.Parse(Recipes.FromTheManual);
        // The count comes from RecipeCheck, so the test follows when the limit changes.
        recipe.Part("foot")["pieces"] = new JArray(Enumerable.Repeat(new JObject { ["kind"] = "box" }, RecipeCheck.MostPieces));
        Assert.Null(Recipes.Load(recipe));
        Assert.Contains("pieces", Assert.Single(Rig.Lines).Text);
    });

    [Fact]
    public void PiecesThatTakeTooLongAreGivenUp() => Rig.Run(() =>
    {
        Rig.ExpectLog("too long");
        var usual = KitStub.Patience;
        // Patience is static and shared, so the usual value is put back at the end.
        KitStub.Patience = TimeSpan.FromMilliseconds(100);
        var recipe = JObject.Parse(Recipes.FromTheManual);
        // Different seeds give different boards, so no piece can profit from one made before.
        recipe.Part("foot")["pieces"] = new JArray(Enumerable.Range(0, 1000).Select(i => JObject.Parse($"{{kind:'board',p:{{seed:{i}}}}}")));
        Assert.Null(Recipes.Load(recipe));
        Assert.Contains("too long", Assert.Single(Rig.Lines).Text);
        KitStub.Patience = usual;
    });

    /// <summary>Any value may be anything: the recipe is then built, or refused with a line in the log.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void MutatedRecipesNeitherCrashNorHang(int seed) => Rig.Run(() =>
    {
        Rig.ExpectLog("[Studio] recipe");
        var random = new Random(seed);
        int built = 0;
        for (int i = 0; i < 60; i++)
        {
            var recipe = JObject.Parse(Recipes.FromTheManual);
            for (int changes = random.Next(1, 5); changes > 0; changes--)
            {
                // Listed anew for each change, since a replacement alters the tree. Properties are
                // left out because only their values are replaced, and the top "key" and "format"
                // stay as they are.
                JToken[] values = [.. recipe.Descendants().Where(token => token is not JProperty && token.Path is not ("key" or "format"))];
                // The clone keeps later changes, which may hit a child of an inserted array, out
                // of the shared list.
                values[random.Next(values.Length)].Replace(Nasty[random.Next(Nasty.Length)].DeepClone());
            }
            var start = ThreadTime.Now;
            // Lines pile up over the rounds, so only those after this count belong to the present
            // recipe.
            int before = Rig.Lines.Length;
            if (Recipes.Load(recipe) is { } device)
            {
                built++;
                Assert.True(float.IsFinite(device.data.radius), recipe.ToString());
            }
            else
            {
                Assert.NotEmpty(Rig.Lines[before..]);
            }
            Assert.True((ThreadTime.Now - start).TotalSeconds < 5, recipe.ToString());
        }
        // Of 60 recipes at least 10 must be built and at least one refused, or the test would
        // exercise one outcome only.
        Assert.InRange(built, 10, 59);
    });
}
