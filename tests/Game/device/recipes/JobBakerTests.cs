/*
 * Checks the values that a loaded recipe ends up with: sizes, distances, job and faults. Bake
 * loads a recipe, insists that it was accepted and hands back its DeviceData. Some tests change a
 * copy of a base made of boxes, others measure the manual's recipe, which is built of pieces. The
 * last one asks JobBaker for puzzles directly, by words alone, with no device.
 */
using Newtonsoft.Json.Linq;

namespace GameTests;

public class JobBakerTests
{
    static DeviceData Bake(JObject recipe)
    {
        var device = Recipes.Load(recipe);
        Assert.NotNull(device);
        return device.data;
    }

    /// <summary>With values that the editing tool has worked out, and that nothing here would measure.</summary>
    static JObject WithKnownValues()
    {
        var recipe = Recipes.OnBoxes();
        recipe["derived"] = JObject.Parse("{'radius':5.0001,'center':[7,7,7],'game':{'radius':6,'deviceScale':2,'innerOffset':[1,2,3]}}");
        // Each part gets the same derived values, unlike its real ones, so a test can tell a value
        // that was taken over from one that was measured.
        foreach (var part in recipe["parts"]!)
        {
            part["derived"] = JObject.Parse(
                "{'quat':[0,0,1,0],'box':{'min':[-1,0,0],'max':[1,2,1]},'dist0':9,'headTop':[0,5,0],'scale0':4}");
        }
        recipe["job"] = new JObject();
        return recipe;
    }

    [Fact]
    public void WhatTheToolWorkedOutCountsWhileTheShapeIsTheBases() => Rig.Run(() =>
    {
        var data = Bake(WithKnownValues());
        var lid = data.Part("lid");
        Assert.Equal((5.0001f, 7f, 9f, 2f), (data.radius, data.center![0], lid.dist, lid.box!.max![1]));
        Assert.Equal((6f, 2f), (data.game!.radius, data.game.deviceScale));

        // Three cases in one recipe: lid is moved and wants an automatic distance, s1 only wants
        // the distance, and s2 is left alone.
        var moved = WithKnownValues();
        moved.Part("lid")["pos"] = new JArray(0, 3, 0);
        moved.Part("lid")["distAuto"] = moved.Part("s1")["distAuto"] = true;
        data = Bake(moved);
        lid = data.Part("lid");
        // The box is measured from the part's own place: its lowest y is -0.3 although the lid now
        // stands at 3.
        Assert.Equal([-4, -0.3f, -3], lid.box!.min!);
        // The automatic distance is 1.1 times 0.6 plus 0.12 of the radius, so 1.26 at a radius of
        // 5. The derived scale0 of 4 no longer counts for a moved part.
        Assert.InRange(lid.dist, 1.1f * 0.6f + 0.12f * data.radius - 1e-3f, 1.1f * 0.6f + 0.12f * data.radius + 1e-3f);
        // Scale times radius stays at 2 * 5.0001, so the device appears as large as before.
        Assert.Equal(data.game!.deviceScale, 2 * 5.0001f / data.radius, 3);

        // The screw is still as in the base, but the device's size is not, and with it all that follows from it.
        Assert.Equal(4 * JobBaker.AutoDist(data.Part("s1").box!, Vector3.UnitY, data.radius), data.Part("s1").dist, 3);
        // Without distAuto the derived distance stands, even though the radius has changed.
        Assert.Equal(9, data.Part("s2").dist);
    });

    [Fact]
    public void AVariantHasItsBasesWaysAndABorrowerItsOwn() => Rig.Run(() =>
    {
        var recipe = Recipes.OnBoxes();
        // Must be baked before the ids change below, because both checks use the same recipe
        // object. Once the ids are no longer the base's, the recipe's own key is used.
        Assert.Equal(BoxDevice.Key, Bake(recipe).AssetKey);

        // The same pieces, built into parts of another thing.
        foreach (var part in recipe["parts"]!)
            part["id"] = "my" + part["id"];
        Assert.Equal("copy", Bake(recipe).AssetKey);
    });

    [Fact]
    public void ADeviceOfPiecesIsMeasured() => Rig.Run(() =>
    {
        var data = Bake(JObject.Parse(Recipes.FromTheManual));
        Assert.Equal((3, 2, 37), (data.partCount, data.screwCount, data.job));
        Assert.InRange(data.radius, 4.4f, 4.7f);
        PartData shade = data.Part("shade"), screw = data.Part("s0");
        Assert.Equal([0, 1.42f, 0], shade.pos!);
        Assert.Equal((1.6f, 3, 0.55f), (JobBaker.R4(shade.box!.max![1]), screw.turns, screw.outSeconds));
        // The top of the head is the screw's place plus the top of its box, which is relative to
        // that place.
        Assert.Equal([-2, 3.02f + screw.box!.max![1], 1.2f], screw.headTop!, (a, b) => Math.Abs(a - b) < 1e-3f);
        Assert.Equal((true, "dust", "tape"), (data.Live("board")!.broken, data.Live("shade")!.dirt, data.game!.repairs[0].game));
        Assert.Equal(("burnt lamp wire", "dây đèn bị cháy", "Dán cách điện"),
            (data.game.repairs[0].fault, data.game.repairs[0].faultVi, data.game.repairs[0].gameVi));
    });

    [Fact]
    public void AJobSaysWhatItsCustomerWants() => Rig.Run(() =>
    {
        var recipe = Recipes.OnBoxes();
        recipe["device"] = JObject.Parse("{'startTurnZ':90,'paintWhole':true,'startRot':[0,0,1]}");
        recipe["job"] = JObject.Parse("""
            {'spice':{'d':0.5,'slips':4,'wires':{'n':2}},'dirtyIds':['base','lid'],'grimeIds':['lid','board'],'brokenIds':['board'],
             'paint':[{'part':'lid','color':'#E5484D','face':'+y'},{'part':'lid','color':'#010203'}],
             'repairs':[{'id':'gone','game':'simon','tier':7}]}
            """);
        var data = Bake(recipe);
        var job = data.game!;
        // Compared as text, so the order of the properties counts too. dirty is 4, two dusty and
        // two grimy entries, with lid counted in both lists.
        Assert.Equal("""{"d":0.5,"dirty":4,"grime":2,"broken":1,"paint":true,"sticker":false,"wires":{"n":2}}""",
            job.tasks!.ToString(Newtonsoft.Json.Formatting.None));
        // A colour without a known name gets null, and so does the unknown tier 7 below.
        Assert.Equal(["cherry red", null], job.paint.Select(paint => paint.nameEn));
        // startTurnZ wins over startRot, which comes out null. 90 degrees about z give sin 45 =
        // cos 45 = 0.7071 as the last two numbers of startQuat.
        Assert.Equal((4, true, null, null), (job.mistakeLimit, job.paint[0].whole, job.repairs[0].tierVi, data.startRot));
        Assert.Equal([0, 0, 0.7071f, 0.7071f], job.startQuat!);
        // lid is in both lists, and grime wins over dust.
        Assert.Equal(["dust", "grime", "grime", null], new[] { "base", "board", "lid", "s1" }.Select(id => data.Live(id)!.dirt));
    });

    /// <summary>
    /// The games can be fewer than the hints: "cold solder joint" on a "Board" gives solder alone,
    /// while the hints add traces. "board" is found inside "Scoreboard", but "led" isn't found
    /// inside "Misled". Both results are compared in order.
    /// </summary>
    [Theory]
    [InlineData("Board", "cold solder joint", "solder", "solder traces")]
    [InlineData("", "Burnt power board", "tape", "tape solder traces")]
    [InlineData("Amplifier", null, "solder traces", "solder traces")]
    [InlineData("Scoreboard", null, "solder traces", "solder traces")]
    [InlineData("Misled fan", "won't turn", "", "")]
    [InlineData("Status LED", "flickers", "rotate", "rotate")]
    [InlineData("Plug", "corroded pin", "traces", "traces")]
    [InlineData(null, null, "", "")]
    public void WordsTellWhichPuzzleMendsAFault(string? name, string? breaks, string games, string hints)
    {
        Assert.Equal(games, string.Join(' ', JobBaker.FaultGames(name, breaks)));
        Assert.Equal(hints, string.Join(' ', JobBaker.FaultHints(name, breaks)));
    }
}
