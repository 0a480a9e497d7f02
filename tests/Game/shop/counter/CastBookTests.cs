/*
 * Checks how a wanted expression becomes a pose, and how customers' pictures are held and
 * released. The first tests swap in a small cast.json before asking CastBook or Counter.PickPose;
 * the last uses the cast that Shopfront finds.
 */
namespace GameTests;

public class CastBookTests
{
    const string Art = "{w: 10, h: 20, anchor: [5, 40]}";

    const string Cast = $$$"""
        {alias: {granny: 'ada'}, files: {ada: ['calm', 'a', 'b', 'c', 'frown', 'yawn']}, cast: {ada: {ref: 40, stature: 1,
          poses: {calm: {{{Art}}}, a: {{{Art}}}, b: {{{Art}}}, c: {{{Art}}}, frown: {{{Art}}}, yawn: {{{Art}}}, undrawn: {{{Art}}} },
          expr: {neutral: 'calm', happy: ['a', 'b', 'c'], serious: 'frown', tired: 'yawn', worried: ['unknown'], shy: 'undrawn'} } } }
        """;

    /// <summary>
    /// A pose's own name is used directly, "angry" ends at the pose of serious, and "laugh" at the
    /// first of happy. "shy" leads to a pose that is missing from files, so it falls back to calm.
    /// </summary>
    [Theory]
    [InlineData(null, "calm")]
    [InlineData("b", "b")]
    [InlineData("angry", "frown")]
    [InlineData("laugh", "a")]
    [InlineData("sad", "yawn")]
    [InlineData("shy", "calm")]
    [InlineData("baffled", "calm")]
    public void AnExpressionFindsAPoseThatHasAPicture(string? want, string pose) => Rig.Run(() =>
    {
        Shopfront.Replace("Counter/cast.json", Cast);
        Assert.Equal(pose, CastBook.CastPose("ada", want));
    });

    /// <summary>
    /// Seed 4 over three poses gives index 1, which is b; as that is to be avoided, c follows. Seed
    /// -1 wraps round to the last. A lone pose is kept even when it should be avoided.
    /// </summary>
    [Theory]
    [InlineData("granny", "happy", "b", 4, "c")]
    [InlineData("granny", "happy", null, -1, "c")]
    [InlineData("ada", "serious", "frown", 0, "frown")]
    [InlineData("ada", "undrawn", null, 0, "undrawn")]
    [InlineData("ada", "baffled", null, 0, "calm")]
    [InlineData("stranger", "happy", null, 0, "happy")]
    public void TheSeedPicksAmongAnExpressionsPoses(string who, string want, string? avoid, int seed, string pose) => Rig.Run(() =>
    {
        Shopfront.Replace("Counter/cast.json", Cast);
        Assert.Equal(pose, Counter.PickPose(who, want, avoid, seed));
    });

    [Fact]
    public void AMalformedCastLeavesNoHalfOfItself() => Rig.Run(() =>
    {
        Shopfront.Replace("Counter/cast.json", Cast.Replace("'undrawn'} } }", "'undrawn'} }, bob: {ref: 'tall'} }"));
        Rig.ExpectLog("the cast can't be read");
        // Ada's entry is well formed, but bob's spoils the whole file, so she and the alias must
        // be gone as well.
        Assert.Equal((null, "granny"), (CastBook.Find("ada"), CastBook.CastId("granny")));
        Assert.Equal(1, Rig.CountLogged("the cast can't be read"));
    });

    [Fact]
    public void AStrangerIsPlayedByZoeAndHerPicturesGoWhenAnotherComes() => Rig.Run(() =>
    {
        var customers = new Shopfront().Counter.Customers;
        Rig.ExpectLog("no cast art for stranger");
        var zoe = customers.CustomerCut(new JobInfo { who = "stranger" }, "happy");
        var picture = zoe.m.Texture!;
        Assert.Equal(("zoe", "neutral"), (zoe.id, zoe.Pose));
        customers.KillCut(zoe);
        // Removing the customer keeps the picture loaded; it is released only when a customer with
        // another cast is made.
        Assert.True(picture.Alive);

        var child = customers.CustomerCut(new JobInfo { who = "zoe", cast = "toby" }, null);
        Assert.False(picture.Alive);
        Assert.True(child.stand.Y > zoe.stand.Y);
        Assert.True(customers.CustomerCut(new JobInfo { who = "zoe" }, null).m.Texture.Exists());
    });
}
